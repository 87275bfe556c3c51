#include "NativeComm/util/CQueue.h"

#include "base/Log.h"

namespace NativeComm {

void CQueue::add(std::function<void()> action) {
  std::lock_guard lock(mutex_);
  queue_.push_back(std::move(action));
}

void CQueue::check(double now) {
  if (now - dt_ < DRAIN_INTERVAL) return;
  dt_ = now;
  std::function<void()> action;
  while (take(action)) base::guarded("main-thread queue", action.target_type(), action);
}

bool CQueue::take(std::function<void()>& action) {
  std::lock_guard lock(mutex_);
  if (queue_.empty()) return false;
  action = std::move(queue_.front());
  queue_.pop_front();
  return true;
}

void CQueue::clear() {
  std::deque<std::function<void()>> dropped;  // ends outside the lock: what an action holds may add others
  std::lock_guard lock(mutex_);
  dropped.swap(queue_);
}

}  // namespace NativeComm
