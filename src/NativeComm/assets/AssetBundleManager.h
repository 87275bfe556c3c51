#pragma once

#include <memory>

#include "NativeComm/Types.h"
#include "NativeComm/assets/AssetBundle.h"

namespace NativeComm::assets {

class AssetBundleLoader;

// Loads bundles by base name, with the bundles that they need, in the variant, language and country that fit: from the
// install, from a delivered asset pack or from the web.
class AssetBundleManager {
 public:
  // The bundle, or none for one that counts as loaded without content, or an error.
  using Finished = std::function<void(Bundle bundle, Text error)>;
  using Names = std::vector<std::string>;  // base names

  explicit AssetBundleManager(BaseCore& core);
  ~AssetBundleManager();

  void setDefaults(const Text& variant, const Text& lang, const Text& country);
  void setOnCellDataConfirmCB(Action<> cb);  // a download waits for Wi-Fi: may it use mobile data?
  void askConfirmCellData();
  Text getQualityTag() const;
  void onUpdate();  // once a frame

  // `onProgress` gets the percentage of everything that this request downloads, whenever it changes.
  void load(const std::string& name, const Names& ignoreDependencyBundles, const Names& extractBundles,
            Action<int> onProgress, Finished onFinished);
  void load(const std::string& name, const Names& ignoreDependencyBundles, const Names& extractBundles,
            const Text& variant, Action<int> onProgress, Finished onFinished);
  void load(const std::string& name, const Names& ignoreDependencyBundles, const Names& extractBundles,
            const Text& variant, const Text& lang, const Text& country, Action<int> onProgress, Finished onFinished);
  // Releases the one claim that all direct loads of a bundle share. Throws when there is none, unless forced.
  void unload(const std::string& name, bool force);

 private:
  std::unique_ptr<AssetBundleLoader> loader_;
};

}  // namespace NativeComm::assets
