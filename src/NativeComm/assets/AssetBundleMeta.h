#pragma once

#include <cstdint>

#include "NativeComm/Types.h"

namespace NativeComm::assets {

// One bundle's name in its parts, and how it reaches the device. The full name is
// "name_<32 digits of its hash>.<variant>-<language>_<COUNTRY>", where all but the name may be missing.
class AssetBundleMeta {
 public:
  static constexpr const char* AB_DATA_PATH_NAME = "ab_data";
  static constexpr const char* MANIFEST_NAME = "ab_manifest";
  static constexpr const char* MANIFEST_META_NAME = "ab_manifest_meta";
  static constexpr const char* LOAD_TYPE_KEY = "ltype";
  static constexpr const char* LOAD_PATCH_KEY = "patch";
  static constexpr const char* LOAD_DEMAND_KEY = "dmet";
  static constexpr const char* LOAD_TYPE_INTERNAL = "i";
  static constexpr const char* LOAD_TYPE_DEMAND = "d";
  static constexpr const char* LOAD_TYPE_WEB = "w";
  static constexpr const char* LOAD_TYPE_NONE = "n";
  static constexpr const char* LOAD_DEMAND_LEGACY = "l";
  static constexpr const char* LOAD_DEMAND_INSTALL_TIME = "i";
  static constexpr const char* LOAD_DEMAND_FAST_FOLLOW = "f";
  static constexpr const char* LOAD_DEMAND_ON_DEMAND = "o";
  static constexpr const char* ANDROID_ON_DEMAND_ASSET_PREFIX = "k47ass_";

  AssetBundleMeta() = default;
  explicit AssetBundleMeta(const std::string& bundleName);  // throws when the name has more than one dot
  AssetBundleMeta(const std::string& bundleName, std::string deployType, Text demandMethod, bool isPatch, uint32_t crc,
                  Text tag);
  AssetBundleMeta(std::string name, Text hash, Text variant, Text lang, Text country);

  std::string fullName() const;          // without the hash: what is asked for
  std::string fullNameWithHash() const;  // in the manifest, on disk and on the web
  std::string manifestName() const;
  static std::string getGeneratedAssetBundlesPath();  // where a developer's build leaves its bundles

  std::string name;
  Text hash, variant, lang, country;
  std::string deployType;
  Text demandMethod;
  bool isPatch = false;
  uint32_t crc = 0;  // of the file; 0: not known
  Text tag;          // of the asset pack that holds it

 private:
  std::string suffix() const;
};

}  // namespace NativeComm::assets
