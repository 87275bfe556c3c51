/*
 * Declares the skins screen, which keeps its tiles from one visit to the next and lets other
 * screens refresh what they show as equipped.
 */
#pragma once

#include "engine/core/Only.h"
#include "game/player/PlayerSkinType.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class SkinAccessTile;

// The heroes. Opened with nothing, or with the PlayerSkin* whose details open at once.
class UISkinksScreen : public UIBaseMainScreen {
 public:
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;
  // Runs on each entry, and from the details popup when another trooper is selected.
  void ReloadAllSkinsEquipped();
  void OnAccessTilePressed(SkinAccessTile& tile);
  const std::vector<SkinAccessTile*>& AssetTiles() const { return assetTiles_; }

 protected:
  void OnEnterAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UISkinksScreen>& type);
  void Populate();
  void OpenDetails(PlayerSkin* skin);

  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  SkinAccessTile* skinAccessTile_ = nullptr;  // the template
  std::vector<PlayerSkinType> playerSkinTypes_;
  engine::UiRect* cardAccessTileParent_ = nullptr;

  // Filled once by Populate, in the order of playerSkinTypes_.
  std::vector<SkinAccessTile*> assetTiles_;
  // Set in OnEnter and taken at the end of the enter animation; null means that no details open by
  // themselves.
  PlayerSkin* deeplinkSkin_ = nullptr;
};

}  // namespace KTV
