#include "ui/home/avatars/BulkAvatarCache.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<BulkAvatarCache> registered;

void BulkAvatarCache::LoadAvatars(const std::vector<URLPlusCacheKey>& urls, Complete completeCB) {
  struct List {
    AvatarsByKey avatars;
    size_t missing;
    Complete completeCB;
  };
  if (urls.empty()) return completeCB({});
  const auto list = std::make_shared<List>(List{{}, urls.size(), std::move(completeCB)});
  for (const URLPlusCacheKey& each : urls) {
    queue_.Load(each, [list, cacheKey = each.cacheKey](Avatar avatar) {
      if (avatar) list->avatars[cacheKey] = std::move(avatar);
      if (--list->missing == 0) list->completeCB(list->avatars);
    });
  }
}

}  // namespace KTV
