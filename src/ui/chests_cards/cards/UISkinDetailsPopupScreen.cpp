/*
 * Shows one skin with its texts, its ultimate's damage and its trooper, and lets the player select
 * that trooper or try it in a level. OnEnter takes the skin from the opening data, and the other
 * methods work on that pointer, so they need it to have run. Selecting blocks the screen until the
 * controller's callback comes; trying closes the screens first and starts the level from the
 * callback of that. A small panel words the progress towards a trooper's unlocking.
 */
#include "ui/chests_cards/cards/UISkinDetailsPopupScreen.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/TimelineGoodie.h"
#include "GCore/economy/Troopers.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/LevelAssets.h"
#include "game/player/PlayerSkin.h"
#include "game/player/gear/GearBase.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

// The pause between the closing of all screens and the start of the try level.
constexpr float TRY_DELAY = 0.5f;

static kvlib::Troopers& troopers() { return kvlib::GCore::get().getTroopers(); }

void describe(engine::Type<UITrooperLockedStatePanel>& type) {
  using T = UITrooperLockedStatePanel;
  type.field("lockedText", &T::lockedText_).required();
  type.field("lockedTextXPStr", &T::lockedTextXPStr_);
  type.field("lockedTextMedalsStr", &T::lockedTextMedalsStr_);
}
static engine::Registered<UITrooperLockedStatePanel> panelRegistered;

// The wording depends on the timeline that holds the trooper's unlock goodie, whose progress is
// put into the XP or the Medals text. A trooper without such a goodie gets an empty text, which
// also clears what an earlier one left.
void UITrooperLockedStatePanel::Initalize(const std::string& trooperId) {
  const kvlib::TimelineGoodie* goodie = troopers().getUnlockGoodie(trooperId);
  if (!goodie) return lockedText_->setText("");
  switch (goodie->getTimeline().getTimelineType()) {
    case kvlib::TimelineType::XP:
      return lockedText_->setText(lockedTextXPStr_.format(goodie->getTimelineProgress()));
    case kvlib::TimelineType::Medals:
      return lockedText_->setText(lockedTextMedalsStr_.format(goodie->getTimelineProgress()));
  }
  // Reached only if a timeline has a type beyond the two above; a new type needs its own case and
  // text.
  throw std::logic_error("Unknown Timeline Type");
}

void describe(engine::Type<UISkinDetailsPopupScreen>& type) {
  using T = UISkinDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("skinNameText", &T::skinNameText_).required();
  type.field("skinDescText", &T::skinDescText_).required();
  type.field("skinUltimateDescText", &T::skinUltimateDescText_).required();
  type.field("ultimateDMGText", &T::ultimateDMGText_).required();
  type.field("selectContainer", &T::selectContainer_).required();
  type.field("selectButton", &T::selectButton_).required();
  type.field("selectedText", &T::selectedText_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("lockedContainer", &T::lockedContainer_).required();
  type.field("tryButton", &T::tryButton_).required();
  type.field("lockedStatePanel", &T::lockedStatePanel_).fromChildren().required();
  type.field("trooperAssetLoader", &T::trooperAssetLoader_).fromChildren().required();
  type.method("OnSelectButtonClick", &T::OnSelectButtonClick);
  type.method("OnTryButtonClick", &T::OnTryButtonClick);
}
static engine::Registered<UISkinDetailsPopupScreen> registered;

void UISkinDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Everything below, ReloadData included, reads this pointer.
  playerSkin_ = NeededData<KTV::PlayerSkin*>(data);
  const GearBase* ultimate = playerSkin_->Ultimate();
  // A skin without an ultimate shows dashes in place of the number.
  ultimateDMGText_->setText(ultimate ? engine::format("{0:N0}", ultimate->UiUltimateDmg()) : "--");
  trooperAssetLoader_->OnScreenEnter(uiInstance_, this, playerSkin_->UITrooperDetailsAssetType(), {});
  const bool isLocked = troopers().isLocked(playerSkin_->TrooperId());
  selectContainer_->setActive(!isLocked);
  lockedContainer_->setActive(isLocked);
  lockedStatePanel_->Initalize(playerSkin_->TrooperId());
  // Depends only on whether the trooper has a try level, so a locked one can have the button too.
  tryButton_->setActive(tryLevelToCardLinker_->GetTryTrooperLevel(playerSkin_->TrooperId()) != nullptr);
  skinNameText_->setText(playerSkin_->UISkinName());
  skinDescText_->setText(playerSkin_->UISkinDesc());
  skinUltimateDescText_->setText(playerSkin_->UISkinUltimateDesc());
  ReloadData();
}

// Shows either the button or the text, never both, by whether this trooper is the current one.
void UISkinDetailsPopupScreen::ReloadData() {
  const bool isCurrent = playerSkin_->TrooperId() == troopers().getCurrentTrooper();
  selectButton_->setActive(!isCurrent);
  selectedText_->setActive(isCurrent);
}

void UISkinDetailsPopupScreen::OnSelectButtonClick() {
  if (!IsInteractable()) return;
  PlayerSkinController& skins = *playerSkinControllerInfo_->PlayerSkinController();
  // The old skin is told while it is still the current one, before the trooper and the skin are
  // changed.
  skins.CurrentPlayerSkin()->OnDeselectSkin();
  troopers().setCurrentTrooper(playerSkin_->TrooperId());
  ReloadData();
  uiInstance_->Screens().Get<UISkinksScreen>()->ReloadAllSkinsEquipped();
  audioController_->PlayUISound(playerSkin_->UISelectSound());
  UpdateInteractableState(false, false);
  // ReloadData has just shown the selected text, so both are hidden again while the loading panel
  // runs. The callback below calls ReloadData to bring the right one back.
  selectButton_->setActive(false);
  selectedText_->setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  // Looked up by trooper in the controller's own map; at() throws if it has no skin for this one.
  const PlayerSkin& chosen = *skins.PlayerSkinByTrooperId().at(playerSkin_->TrooperId());
  skins.SetCurrentPlayerSkin(chosen.PlayerSkinType(), [this] {
    loadingPanel_->StopLoading();
    ReloadData();
    // The popup may have been closed while the skin was loading, and then it isn't made
    // interactable again.
    if (IsOpen()) UpdateInteractableState(true, false);
  });
}

void UISkinDetailsPopupScreen::OnTryButtonClick() {
  Level* level = tryLevelToCardLinker_->GetTryTrooperLevel(playerSkin_->TrooperId());
  if (!level || !IsInteractable()) return;
  // The level is made current before any screen closes. The scene changes only when all of them
  // are closed and the delay is over.
  LevelController::Instance()->UpdateCurrentLevel(LevelController::Instance()->TryWorld(), level);
  playerStatusInstance_->Manager()->CloseScreen(playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>(), true);
  Manager()->CloseAllScreensAndClearQueue([this, level] {
    engine::callAfter(TRY_DELAY, [this, level] { sceneTransitionController_->OnTryLevelSelected(*level, ""); })
        .owner(*this)
        .unscaled(TimeController::DevIgnoreUITimeScale);
  });
}

// Pairs with the loader's OnScreenEnter in OnEnter. It waits for the end of the animation, so the
// loader is left alone while the popup can still be seen.
void UISkinDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  trooperAssetLoader_->OnScreenExit();
}

}  // namespace KTV
