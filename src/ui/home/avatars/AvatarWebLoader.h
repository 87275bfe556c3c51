#pragma once

#include <functional>
#include <optional>

#include "ui/home/avatars/Avatar.h"

namespace KTV {

// Gets players' portraits: out of the folder of those that came before, else from the web. Addresses, names and bytes
// come from strangers: a portrait takes no more than its share of memory and disk, and no file but its own.
class AvatarWebLoader {
 public:
  static constexpr int LARGEST_SIDE = 256;            // pixels; larger ones are made smaller
  static constexpr size_t LONGEST_ANSWER = 4u << 20;  // bytes
  static constexpr double LONGEST_LOADING = 30;       // seconds
  static constexpr size_t MOST_FILES = 200;           // the oldest go

  using DownloadComplete = std::function<void(Avatar)>;  // none: there is no such picture
  static void SendWebRequest(const std::string& url, const std::string& cacheKey, DownloadComplete downloadComplete);

  static std::string GetUrlCachePath(const std::string& cacheKey);
  static std::optional<std::string> CheckUrlCachePath(const std::string& cacheKey);  // none: it isn't there
};

}  // namespace KTV
