#pragma once

#include <cstdint>
#include <string_view>

#include "NativeComm/Types.h"
#include "base/OrderedMap.h"

namespace NativeComm::assets {

// Which bundles a build has, by full name with hash: a JSON object
// {name: {"hash": "<32 digits>", "size": bytes, "deps": [names]}}.
// The hash is the first half of the file's SHA-256, so that a file that was altered on its way is recognised.
class AssetBundleManifest {
 public:
  static constexpr const char* ASSET_NAME = "assetbundlemanifest";
  static std::string hashOf(std::string_view file);

  struct Entry {
    std::string hash;
    int64_t size = 0;
    std::vector<std::string> dependencies;  // direct ones
  };

  explicit AssetBundleManifest(std::string_view text);  // throws when it can't be read
  const Entry* find(std::string_view fullNameWithHash) const { return bundles_.find(fullNameWithHash); }
  const base::OrderedMap<Entry>& bundles() const { return bundles_; }

 private:
  base::OrderedMap<Entry> bundles_;
};

}  // namespace NativeComm::assets
