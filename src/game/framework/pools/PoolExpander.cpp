/*
 * Spreads the filling of pools over frames. Requests wait in a list in the order they came, and
 * TryExpandPool, run once a frame, adds one instance for the foremost. When nothing more is
 * pending for that template, its entry goes and its callbacks are told. Requests are matched by
 * the template's address, but the size of a pool is asked for by name.
 */
#include "game/framework/pools/PoolExpander.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

using engine::Object;

static engine::Registered<PoolExpander> registered;

namespace {

template <class List>
auto find(List& list, const Object& original) {
  return std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.first == &original; });
}

}  // namespace

void PoolExpander::ExpandPoolPerFrame(Object* original, int size, Callback cb, bool additiveSize) {
  // The present size only decides whether anything is to be done. A pool of 3 that is asked for 5
  // gets 5 more and ends at 8.
  if (!original || PoolManager::GetPoolSize(original->name()) >= size) {
    if (cb) cb(original);
    return;
  }
  auto pending = find(requiredSizeByTemplate_, *original);
  if (pending == requiredSizeByTemplate_.end()) {
    requiredSizeByTemplate_.emplace_back(original, size);
  } else {
    // With 4 pending and a size of 6, the additive way leaves 10 pending and the other 6.
    pending->second = additiveSize ? pending->second + size : std::max(pending->second, size);
  }
  AddToCallbacksOnTemplateLoad(*original, std::move(cb));
}

void PoolExpander::TryExpandPool() {
  if (requiredSizeByTemplate_.empty()) return;
  Object& original = *requiredSizeByTemplate_.front().first;
  PoolManager::ExpandPoolWithSize(original, 1);
  auto pending = find(requiredSizeByTemplate_, original);  // the new instance may have asked for more
  if (--pending->second > 0) return;
  // Goes before the callbacks run, so that a request made by one of them starts a new entry
  // instead of changing this one.
  requiredSizeByTemplate_.erase(pending);
  NotifyCallbacksOnTemplateLoad(original);
}

void PoolExpander::ExpandPoolInstant(Object& original, int size) { PoolManager::ExpandPoolToSize(original, size); }

bool PoolExpander::IsExpandingPoolWithObject(const Object& original) const {
  return find(requiredSizeByTemplate_, original) != requiredSizeByTemplate_.end();
}

void PoolExpander::AddToCallbacksOnTemplateLoad(Object& original, Callback callback) {
  if (!callback) return;
  auto entry = find(callbacksByObject_, original);
  if (entry == callbacksByObject_.end()) {
    callbacksByObject_.emplace_back(&original, std::vector<Callback>{});
    entry = std::prev(callbacksByObject_.end());
  }
  // A callback that waits for this template already is not added again, so it is called once
  // however many requests it came with.
  if (std::find(entry->second.begin(), entry->second.end(), callback) == entry->second.end()) {
    entry->second.push_back(std::move(callback));
  }
}

void PoolExpander::NotifyCallbacksOnTemplateLoad(Object& original) {
  auto entry = find(callbacksByObject_, original);
  if (entry == callbacksByObject_.end()) return;
  // Taken out first: a callback may ask for the same template again and must hear of that too.
  const std::vector<Callback> callbacks = std::move(entry->second);
  callbacksByObject_.erase(entry);
  for (const Callback& callback : callbacks) base::guarded("a pool has grown", [&] { callback(&original); });
}

}  // namespace KTV
