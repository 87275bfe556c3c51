#pragma once

#include <memory>
#include <set>

#include "NativeComm/assets/AssetBundle.h"
#include "NativeComm/assets/AssetBundleMeta.h"
#include "NativeComm/assets/AssetBundleProgress.h"
#include "NativeComm/assets/FileRequest.h"

namespace NativeComm::assets {

class AssetBundleLoader;

// What a request asks for beside the bundle's name; it holds for the bundles that this one needs as well.
struct BundleWish {
  Text variant, lang, country;
  std::vector<std::string> ignoreDependencyBundles;  // count as loaded without being loaded
  std::vector<std::string> extractBundles;           // install-packed files that go into the bundle cache
  std::vector<std::string> neededFor;                // base names of the bundles that wait for this one
};

// One bundle: whether it is loaded, who asked for it and who waits for it.
class AssetBundleInfo : public std::enable_shared_from_this<AssetBundleInfo> {
 public:
  static constexpr const char* DIRECT_REQUEST = "..";  // the game's own claim, beside those of other bundles
  using Loaded = Action<Text>;                         // gets the error, or none
  using ProgressPtr = std::shared_ptr<AssetBundleProgress>;

  AssetBundleInfo(AssetBundleLoader& bundleLoader, AssetBundleMeta meta)
      : bundleLoader_(bundleLoader), meta_(std::move(meta)) {}
  virtual ~AssetBundleInfo() = default;

  // `loaded` is called at once when the bundle is there. Begins to load it unless that is under way.
  void addCallbacks(Loaded loaded, ProgressPtr progress, const BundleWish& wish, const AssetBundleInfo* parent);
  // Takes a requester's claim back: the game's own when `parent` is none. True when the bundle is gone now. Throws when
  // there was no such claim, unless forced.
  virtual bool unload(const AssetBundleInfo* parent, bool force);
  // Once a frame while files are on their way. True when that is over, in whatever way.
  virtual bool checkLoad();
  void fail(const std::string& error) { setFinished(nullptr, error); }

  bool hasLoadingStarted() const { return loadingStarted_; }
  bool isInLoading() const { return inLoading_; }
  bool isInLoadingDependencies() const { return inLoadingDependencies_; }
  bool hasLoadingError() const { return hadLoadingError_; }
  bool mustConfirmCellDataDownload() const { return waitingForWifi_; }
  bool isRequestedBy(const AssetBundleInfo& parent) const { return parentDependencies_.contains(parent.meta_.name); }
  const Bundle& getAssetBundle() const { return bundle_; }
  const AssetBundleMeta& getAssetBundleMeta() const { return meta_; }

 protected:
  virtual void load(const BundleWish& wish, const ProgressPtr& progress);
  void startRequest(std::unique_ptr<FileRequest> request);
  void setFinished(Bundle bundle, Text error);
  std::unique_ptr<FileRequest> takeDoneRequest();  // none while it runs

  AssetBundleLoader& bundleLoader_;

 private:
  void loadDependencies(const std::vector<std::string>& names, BundleWish wish, const ProgressPtr& progress);
  void loadItself(const BundleWish& wish);
  void loadInternal(const BundleWish& wish);
  void loadFromWeb();
  void loadAssetPack();
  void openAssetPack();
  std::string packTag() const;
  bool hasLegacyDelivery() const { return meta_.demandMethod == AssetBundleMeta::LOAD_DEMAND_LEGACY; }
  void reportProgress(int percent);

  AssetBundleMeta meta_;
  Bundle bundle_;
  std::set<std::string> parentDependencies_;  // base names of the bundles that need it, and DIRECT_REQUEST
  std::vector<Loaded> loadedCBs_;
  std::vector<ProgressPtr> progressCBs_;
  std::unique_ptr<FileRequest> request_;
  bool isWebRequest_ = false;
  bool noProgressReport_ = false;
  bool mustUnloadOnDemandResource_ = false;
  Text onDemandPath_;          // where the fetched asset pack lies
  bool isNoneLoaded_ = false;  // counts as loaded without a bundle
  bool waitingForWifi_ = false;
  bool inLoading_ = false;
  bool inLoadingDependencies_ = false;
  bool hadLoadingError_ = false;
  bool loadingStarted_ = false;
};

}  // namespace NativeComm::assets
