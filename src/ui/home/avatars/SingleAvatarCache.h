#pragma once

#include <deque>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/home/avatars/AvatarQueue.h"

namespace KTV {

// Portraits one by one. The last ones stay in memory.
class SingleAvatarCache : public engine::Component {
 public:
  static constexpr size_t MAX_INMEMORY_CACHE_COUNT = 30;
  static engine::Only<SingleAvatarCache> Instance() { return {}; }

  // Answers at once what is in memory; without a picture when there is none to be had.
  using Complete = std::function<void(const std::string& cacheKey, Avatar avatar)>;
  void LoadAvatar(const std::string& url, const std::string& cacheKey, Complete completeCB);
  Avatar InMemoryCache(const std::string& cacheKey) const;

 private:
  void Remember(const std::string& cacheKey, const Avatar& avatar);

  AvatarsByKey memoryCache_;
  std::deque<std::string> memoryCacheKeys_;  // the oldest first
  AvatarQueue queue_;
};

}  // namespace KTV
