#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "ui/framework/Types.h"
#include "ui/framework/widgets/UIAssetLoader.h"

namespace KTV {

// Brings one of the large pieces into the screen while that is open. Every enter needs its OnScreenExit.
class UIAssetLoaderBase : public engine::Component {
 public:
  using Placed = std::function<void(UIAsset* instance)>;

  virtual void OnMessageEnter(UIAssetType assetType, Placed onCompleteCB);  // for what isn't a screen
  virtual void OnScreenEnter(UIInstanceBase* uiInstance, ScreenBase* screen, UIAssetType assetType,
                             Placed onCompleteCB);
  virtual void OnScreenExit();
  // Hands over the template itself, or none if it can't be loaded.
  void OnMapScreenEnter(const ScreenBase& screen, UIAssetType assetType, Placed cb);

 protected:
  friend void describe(engine::Type<UIAssetLoaderBase>& type);
  static UIAsset& Place(UIAsset& original, engine::UiRect& container);
  static void Remove(base::Ref<UIAsset>& placed);
  void StartLoading() const;
  void StopLoading() const;

  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Only<UIInstancePermanent> uIInstancePermanent_;
  engine::Only<UIAssetLoader> uiAssetLoader_;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::UiRect* spawnPlaceholder_ = nullptr;

 private:
  void Request(UIAssetType assetType, std::function<bool()> isWanted, Placed onCompleteCB);
  int request_ = 0;  // only the last one may still place something
  base::Ref<UIAsset> spawnedAsset_;
};
void describe(engine::Type<UIAssetLoaderBase>& type);

// The pictures behind the modes.
class UIModesAssetLoader : public UIAssetLoaderBase {
 public:
  using UIAssetLoaderBase::OnScreenEnter;
  void OnScreenEnter(ScreenBase* screen);
  void OnScreenExit() override;

 private:
  friend void describe(engine::Type<UIModesAssetLoader>& type);
  engine::CanvasGroup* contentCanvasGroup_ = nullptr;
  engine::UiRect *campaignImageContainer_ = nullptr, *endlessImageContainer_ = nullptr,
                 *defenceImageContainer_ = nullptr;
  void OnArrived();
  engine::Routine Show();
  base::Ref<UIAsset> campaignAsset_, endlessAsset_, defenceAsset_;
  int visit_ = 0, missing_ = 0;
};

class UITrooperAssetLoader : public UIAssetLoaderBase {};
void describe(engine::Type<UITrooperAssetLoader>& type);

}  // namespace KTV
