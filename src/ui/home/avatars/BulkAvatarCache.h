#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/home/avatars/AvatarQueue.h"

namespace KTV {

// The portraits of a whole list, given together.
class BulkAvatarCache : public engine::Component {
 public:
  static engine::Only<BulkAvatarCache> Instance() { return {}; }

  using Complete = std::function<void(const AvatarsByKey& avatars)>;  // those that could be had
  void LoadAvatars(const std::vector<URLPlusCacheKey>& urls, Complete completeCB);
  void CancelLoading() { queue_.Cancel(); }

 private:
  AvatarQueue queue_;
};

}  // namespace KTV
