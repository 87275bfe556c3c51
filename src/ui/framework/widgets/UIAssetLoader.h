#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Routine.h"
#include "ui/framework/Types.h"
#include "ui/framework/widgets/UIAssetType.h"

namespace KTV {

// Where the template of one large piece is.
struct LoaderConfigForUI {
  UIAssetType assetType = UIAssetType::TROOPER_LARGE_BRANN;
  std::string path;  // of the template
};

// Loads the large pieces of the interface by their type, each of them once however many ask.
class UIAssetLoader : public engine::Asset {
 public:
  using Loaded = std::function<void(UIAsset* asset)>;

  // Hands over the template, maybe before it returns; none if it can't be loaded, which is logged. A type without a
  // path is an error.
  void LoadUIAssetAsync(UIAssetType type, Loaded cb);
  UIAsset* LoadUIAsset(UIAssetType type);
  const LoaderConfigForUI& GetUILoaderConfig(UIAssetType type) const;

  void onCreate() override;

 private:
  friend void describe(engine::Type<UIAssetLoader>& type);
  void AddToCallbacksOnUILoad(UIAssetType type, Loaded cb);
  void OnUILoaded(UIAssetType type, UIAsset* uiAsset);
  UIAsset* Named(UIAssetType type, UIAsset* uiAsset) const;

  std::vector<LoaderConfigForUI> config_;
  std::map<UIAssetType, LoaderConfigForUI> configByType_;
  std::set<UIAssetType> currentlyLoadingTypes_;
  std::map<UIAssetType, std::vector<Loaded>> callbacksByType_;
};
void describe(engine::Type<LoaderConfigForUI>& type);

}  // namespace KTV
