#pragma once

#include <map>

#include "NativeComm/assets/AssetBundleManager.h"
#include "NativeComm/assets/AssetBundleManifestInfo.h"

namespace NativeComm::assets {

// Finds out which bundle a request means, and keeps the account of all that are loaded.
class AssetBundleLoader {
 public:
  using Finished = AssetBundleManager::Finished;

  explicit AssetBundleLoader(BaseCore& core);

  // The manifest first, then the bundle. `parent` is the bundle that needs this one, or none.
  void loadInternal(const std::string& name, BundleWish wish, AssetBundleInfo::ProgressPtr progress,
                    Finished onFinished, const AssetBundleInfo* parent);
  void unload(const std::string& name, const AssetBundleInfo* parent, bool force);
  void unloadDependency(const std::string& name, const AssetBundleInfo& parent);  // nothing when it has no claim
  void onUpdate();
  void addToQueue(std::shared_ptr<AssetBundleInfo> info) { loadRegister_.push_back(std::move(info)); }

  void setDefaults(const Text& variant, const Text& lang, const Text& country);
  const Text& getDefaultVariant() const { return defaultVariant_; }
  const Text& getDefaultLang() const { return defaultLang_; }
  const Text& getDefaultCountry() const { return defaultCountry_; }
  void setOnCellDataConfirmCB(Action<> cb) { onCellDataConfirmCB_ = std::move(cb); }
  void checkCellData();  // asks once nothing else is on its way
  void askConfirmCellData();
  Text getQualityTag() const;

  BaseCore& getCore() { return core_; }
  const AssetBundleManifestInfo& getManifestInfo() const { return *manifestInfo_; }

 private:
  void readOverrides();
  std::shared_ptr<AssetBundleInfo> resolveBundle(const std::string& name, const BundleWish& wish);
  const AssetBundleMeta* chooseMeta(const std::string& name, const BundleWish& wish) const;
  static const AssetBundleMeta* filterAssetBundlesByLangAndCountry(const std::vector<const AssetBundleMeta*>& list,
                                                                   const Text& lang, const Text& country);

  BaseCore& core_;
  Text defaultVariant_, defaultLang_, defaultCountry_;
  Text overrideVariant_, overrideLang_, overrideCountry_;
  std::map<std::string, std::shared_ptr<AssetBundleInfo>> bundleInfo_;  // by base name
  std::shared_ptr<AssetBundleManifestInfo> manifestInfo_;
  std::vector<std::shared_ptr<AssetBundleInfo>> loadRegister_;  // whose files are on their way
  Action<> onCellDataConfirmCB_;
};

}  // namespace NativeComm::assets
