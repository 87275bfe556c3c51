#pragma once

#include "NativeComm/assets/AssetBundleInfo.h"
#include "NativeComm/assets/AssetBundleManifest.h"

namespace NativeComm::assets {

// The list of all bundles: first how each reaches the device, then the manifest with hashes and dependencies. It loads
// like a bundle, once, before the first of them.
class AssetBundleManifestInfo : public AssetBundleInfo {
 public:
  explicit AssetBundleManifestInfo(AssetBundleLoader& loader) : AssetBundleInfo(loader, AssetBundleMeta()) {}

  std::vector<std::string> getDependencies(const AssetBundleMeta& meta) const;  // full names with hash
  Text getAssetBundleHash(const AssetBundleMeta& meta) const;
  int64_t getSize(const AssetBundleMeta& meta) const;                                         // in bytes; 0: not known
  const base::OrderedMap<AssetBundleMeta>& getManifestMeta() const { return manifestMeta_; }  // by full name
  const std::string& getBundlesBaseUrl() const { return bundlesBaseUrl_; }
  const Text& getQualityTag() const;  // throws before the list is there

  bool unload(const AssetBundleInfo* parent, bool force) override;
  bool checkLoad() override;

 protected:
  void load(const BundleWish& wish, const ProgressPtr& progress) override;

 private:
  std::string getGeneratedManifestBundlePath() const;
  static std::string getManifestMetaPathInInstallContent();
  void loadMetaByMisc(const std::string& name);
  void onMeta(const std::string& text);
  void parseMeta(const std::string& text);
  void loadManifest();
  void onManifest(std::string bytes);

  base::OrderedMap<AssetBundleMeta> manifestMeta_;
  bool hasMeta_ = false;
  bool inManifest_ = false;  // the second of the two files is on its way
  std::optional<AssetBundleManifest> manifest_;
  std::string bundlesBaseUrl_;
  Text qualityTag_;
};

}  // namespace NativeComm::assets
