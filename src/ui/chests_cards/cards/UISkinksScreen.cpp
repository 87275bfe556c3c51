/*
 * Fills a list with one tile per configured skin type and opens the details popup for the tile
 * that is pressed. The tiles are spawned on the first entry and kept, while their click handlers
 * last only from OnEnter to OnExit. A skin handed over on opening waits until the enter animation
 * is over, then opens the same popup as a press would.
 */
#include "ui/chests_cards/cards/UISkinksScreen.h"

#include <utility>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/chests_cards/cards/UISkinDetailsPopupScreen.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/SkinAccessTile.h"

namespace KTV {

void describe(engine::Type<UISkinksScreen>& type) {
  using T = UISkinksScreen;
  type.base<UIBaseMainScreen>();
  type.field("skinAccessTile", &T::skinAccessTile_).required();
  type.field("playerSkinTypes", &T::playerSkinTypes_).required();
  type.field("cardAccessTileParent", &T::cardAccessTileParent_).required();
}
static engine::Registered<UISkinksScreen> registered;

void UISkinksScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // OnExit switches it off again. There may be no corrector, so both places check.
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(true);
  Populate();
  ReloadAllSkinsEquipped();
  // Added on each entry because OnExit clears them. Without that the kept tiles would gather
  // handlers, and one press would open the popup several times.
  for (SkinAccessTile* tile : assetTiles_) {
    tile->TweenButton()->clicked().add([this, tile] { OnAccessTilePressed(*tile); });
  }
  if (const auto* skin = DataAs<PlayerSkin*>(data)) deeplinkSkin_ = *skin;
}

void UISkinksScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  // Emptied as it is read, so a later entry without a skin opens no details.
  if (PlayerSkin* skin = std::exchange(deeplinkSkin_, nullptr)) OpenDetails(skin);
}

void UISkinksScreen::Populate() {
  if (!assetTiles_.empty()) return;
  const auto& skins = playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinsByPlayerSkinTypes();
  for (const PlayerSkinType type : playerSkinTypes_) {
    SkinAccessTile& tile = PoolManager::Spawn(*skinAccessTile_, &cardAccessTileParent_->object());
    // at() throws for a configured type that the controller has no skin for.
    tile.InitWithSkin(*skins.at(type), false);
    tile.CanvasGroup().setAlpha(1);
    assetTiles_.push_back(&tile);
  }
}

void UISkinksScreen::ReloadAllSkinsEquipped() {
  for (SkinAccessTile* tile : assetTiles_) tile->ReloadSkinEquipped();
}

void UISkinksScreen::OnAccessTilePressed(SkinAccessTile& tile) { OpenDetails(tile.PlayerSkin()); }

void UISkinksScreen::OpenDetails(PlayerSkin* skin) {
  Manager()->OpenScreen(uiInstance_->Screens().Get<UISkinDetailsPopupScreen>(), skin, true);
}

void UISkinksScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  if (DragCorrector* drags = DragCorrector::Instance()) drags->setEnabled(false);
  for (SkinAccessTile* tile : assetTiles_) tile->TweenButton()->clicked().clear();
}

void UISkinksScreen::PerformBack() { sceneTransitionController_->OnToggleHomeScreen(*this); }

}  // namespace KTV
