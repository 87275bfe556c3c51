#pragma once

#include <utility>
#include <vector>

#include "base/Delegate.h"
#include "engine/core/Asset.h"
#include "engine/core/Object.h"

namespace KTV {

// Grows pools by one instance a frame in all, so that filling them doesn't stall the game.
class PoolExpander : public engine::Asset {
 public:
  using Callback = base::Delegate<void(engine::Object* original)>;

  // When the pool holds fewer than `size` instances, that many more are to be added: in addition to a number that is
  // pending already, or the larger of the two. Calls back once none is pending, or at once when there is nothing to do.
  void ExpandPoolPerFrame(engine::Object* original, int size, Callback cb = {}, bool additiveSize = false);
  void TryExpandPool();
  void ExpandPoolInstant(engine::Object& original, int size);
  bool IsExpandingPoolWithObject(const engine::Object& original) const;
  void AddToCallbacksOnTemplateLoad(engine::Object& original, Callback callback);
  void NotifyCallbacksOnTemplateLoad(engine::Object& original);
  void OnUpdate() { TryExpandPool(); }

 private:
  std::vector<std::pair<engine::Object*, int>> requiredSizeByTemplate_;  // in order of request
  std::vector<std::pair<engine::Object*, std::vector<Callback>>> callbacksByObject_;
};

}  // namespace KTV
