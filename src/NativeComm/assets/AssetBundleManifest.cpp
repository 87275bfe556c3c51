/*
 * Parses the manifest's JSON into entries by bundle name, and computes the shortened hash that
 * files are compared with.
 */
#include "NativeComm/assets/AssetBundleManifest.h"

#include "NativeComm/components/Data.h"
#include "base/Crypto.h"

namespace NativeComm::assets {

// Must stay as long as HASH_LENGTH in AssetBundleMeta.cpp, which recognises the hash in a name by
// its length.
std::string AssetBundleManifest::hashOf(std::string_view file) { return base::sha256Hex(file).substr(0, 32); }

AssetBundleManifest::AssetBundleManifest(std::string_view text) {
  const Json manifest = base::parseJson(text);
  for (const Json::Entry& entry : manifest.entries()) {
    bundles_[entry.key] = {components::getText(entry.value, "hash"), entry.value.get("size").asInt64(),
                           components::getTexts(entry.value, "deps")};
  }
}

}  // namespace NativeComm::assets
