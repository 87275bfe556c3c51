#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/render/Picture.h"

namespace KTV {

// A player's portrait. Whoever shows it keeps it.
using Avatar = std::shared_ptr<engine::Picture>;
using AvatarsByKey = std::map<std::string, Avatar>;

// Where a portrait comes from, and the name under which it is kept.
struct URLPlusCacheKey {
  std::string url, cacheKey;
};

}  // namespace KTV
