#include "ui/home/avatars/SingleAvatarCache.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<SingleAvatarCache> registered;

Avatar SingleAvatarCache::InMemoryCache(const std::string& cacheKey) const {
  const auto found = memoryCache_.find(cacheKey);
  return found == memoryCache_.end() ? nullptr : found->second;
}

void SingleAvatarCache::LoadAvatar(const std::string& url, const std::string& cacheKey, Complete completeCB) {
  if (Avatar avatar = InMemoryCache(cacheKey)) return completeCB(cacheKey, std::move(avatar));
  queue_.Load({url, cacheKey}, [this, cacheKey, completeCB = std::move(completeCB)](Avatar avatar) {
    if (avatar) Remember(cacheKey, avatar);
    completeCB(cacheKey, std::move(avatar));
  });
}

void SingleAvatarCache::Remember(const std::string& cacheKey, const Avatar& avatar) {
  if (memoryCache_.insert_or_assign(cacheKey, avatar).second) memoryCacheKeys_.push_back(cacheKey);
  if (memoryCacheKeys_.size() <= MAX_INMEMORY_CACHE_COUNT) return;
  memoryCache_.erase(memoryCacheKeys_.front());
  memoryCacheKeys_.pop_front();
}

}  // namespace KTV
