#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "ui/home/avatars/AvatarQueue.h"

namespace KTV {

// The portraits of a whole list, given together.
class BulkAvatarCache : public engine::Component {
 public:
  static BulkAvatarCache* Instance() { return instance_.get(); }

  using Complete = std::function<void(const AvatarsByKey& avatars)>;  // those that could be had
  void LoadAvatars(const std::vector<URLPlusCacheKey>& urls, Complete completeCB);
  void CancelLoading() { queue_.Cancel(); }

  void onCreate() override;

 private:
  static inline base::Ref<BulkAvatarCache> instance_;
  AvatarQueue queue_;
};

}  // namespace KTV
