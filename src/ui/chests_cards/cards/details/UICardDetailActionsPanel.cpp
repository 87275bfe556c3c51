/*
 * Shows what can be done with one card and carries it out. Initalize stores the card and the
 * callbacks; ReloadData derives the state from the card and the advert helper, has the positions
 * component show the parts for it and fills them in. If an advert is possible but not confirmed,
 * the panel hides itself and asks, and the answer runs ReloadData again with a settled state.
 * Upgrades by purchase end in OnUpgradeCompleteCB and those by advert in OnAdWatched, and both
 * report through the same callback.
 */
#include "ui/chests_cards/cards/details/UICardDetailActionsPanel.h"

#include <stdexcept>

#include "GCore/core/ICard.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/TimelineGoodie.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/details/CardAdGroupTestHelper.h"
#include "ui/chests_cards/cards/details/UICardDetailPanels.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

constexpr float FADE_IN = 0.4f;

void describe(engine::Enum<ActionsPanelState>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<ActionsLayoutType>& type) {
  type.field("state", &ActionsLayoutType::state).required();
  type.field("objects", &ActionsLayoutType::objects);
}

void describe(engine::Type<UICardDetailActionsPositions>& type) {
  using T = UICardDetailActionsPositions;
  type.field("layoutTypes", &T::layoutTypes_).required();
  type.field("allObjects", &T::allObjects_).required();
  type.field("equipRelated", &T::equipRelated_);
  type.field("xpParticleSystem", &T::xpParticleSystem_);
}
static engine::Registered<UICardDetailActionsPositions> positionsRegistered;

// Nothing of any layout is seen until the first state is set.
void UICardDetailActionsPositions::onCreate() {
  for (const ActionsLayoutType& layout : layoutTypes_) {
    for (engine::Object* object : layout.objects) object->setActive(false);
  }
}

void UICardDetailActionsPositions::InitalizeWithState(ActionsPanelState state, kvlib::ICard& card) {
  if (xpParticleSystem_) {
    xpParticleSystem_->stop();
    xpParticleSystem_->object().setActive(false);
  }
  // All go off before the layout's own go on, since one object can belong to several layouts and
  // nothing may linger from the last state.
  for (engine::Object* object : allObjects_) object->setActive(false);
  const auto layout = std::find_if(layoutTypes_.begin(), layoutTypes_.end(),
                                   [&](const ActionsLayoutType& each) { return each.state == state; });
  // Each state that GetCurrentState can return needs an entry in layoutTypes_, even one with no
  // objects.
  if (layout == layoutTypes_.end()) throw std::logic_error("a state of the card's actions has no layout");
  for (engine::Object* object : layout->objects) object->setActive(true);
  // Must follow the layout, which could otherwise switch these objects on again.
  if (!card.canEquip()) {
    for (engine::Object* object : equipRelated_) object->setActive(false);
  }
  // The particles were stopped and hidden above, and start afresh by a delayed call each time a
  // state is set. PlayXpParticles doesn't check the pointer itself, so it is scheduled only if
  // there is one.
  if (xpParticleSystem_) {
    TimeController::ExecuteDelayedAction(this, base::method<&UICardDetailActionsPositions::PlayXpParticles>(this));
  }
}

void UICardDetailActionsPositions::PlayXpParticles() {
  xpParticleSystem_->object().setActive(true);
  xpParticleSystem_->play();
}

void describe(engine::Type<UICardDetailActionsPanel>& type) {
  using T = UICardDetailActionsPanel;
  type.field("actionPanelPos", &T::actionPanelPos_).fromOwnObject().required();
  type.field("upgradeBtnPanel", &T::upgradeBtnPanel_).fromChildren().required();
  type.field("adUpgradeBtnPanel", &T::adUpgradeBtnPanel_).fromChildren().required();
  type.field("lockedText", &T::lockedText_).required();
  type.field("lockedTextXPStr", &T::lockedTextXPStr_);
  type.field("lockedTextMedalsStr", &T::lockedTextMedalsStr_);
  type.field("xpLocString", &T::xpLocString_);
  type.field("xpRewardText", &T::xpRewardText_).required();
  type.field("equipPanel", &T::equipPanel_).fromChildren().required();
  type.field("upgradeButton", &T::upgradeButton_).required();
  type.field("adButton", &T::adButton_).required();
  type.field("adContaiener", &T::adContaiener_).required();
  type.field("equipWeaponSound", &T::equipWeaponSound_);
  type.field("equipGearSound", &T::equipGearSound_);
  type.field("upgradeSuccessSound", &T::upgradeSuccessSound_);
  type.field("xpGainSound", &T::xpGainSound_);
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("purchaseLoadingPanel", &T::purchaseLoadingPanel_).required();
  type.method("OnUpgradeCardClick", &T::OnUpgradeCardClick);
  type.method("OnEquipCardClick", &T::OnEquipCardClick);
}
static engine::Registered<UICardDetailActionsPanel> registered;

void UICardDetailActionsPanel::Initalize(kvlib::ICard& card, Upgraded onUpgradeCardCB, Equipped onEquipCardCB,
                                         Purchased onPurchaseCardCB) {
  // The card must be in place before ReloadData, which reads it throughout.
  card_ = &card;
  onUpgradeCardCB_ = std::move(onUpgradeCardCB);
  onEquipCardCB_ = std::move(onEquipCardCB);
  onPurchaseCardCB_ = std::move(onPurchaseCardCB);
  ReloadData();
  const ActionsPanelState state = GetCurrentState();
  // While the advert's answer is awaited the panel has to stay hidden, as ReloadData has just left
  // it.
  if (IsUpgradeTutorialRunning() || state == ActionsPanelState::ITEM_PURCHASE ||
      state == ActionsPanelState::ITEM_CAN_UPGRADE_WITH_AD_LOADING) {
    return;
  }
  // ReloadData doesn't touch the canvas for locked, maxed and not yet upgradable cards. Without
  // this they would stay unseen if the card before them was left hidden, waiting for its answer.
  purchaseLoadingPanel_->StopLoading();
  Allow(true);
}

// The first test that holds decides, so a locked card is never reported as maxed. If an advert is
// possible but unconfirmed, the result is the loading state; a yes turns it into
// ITEM_CAN_UPGRADE_WITH_AD, and a no clears CanLoadAd and leaves ITEM_CAN_UPGRADE.
ActionsPanelState UICardDetailActionsPanel::GetCurrentState() const {
  using enum ActionsPanelState;
  if (!card_->isAvailable()) return ITEM_LOCKED;
  if (card_->isMaxLevel()) return ITEM_MAXED;
  if (!card_->canUpgrade()) return ITEM_CANT_UPGRADE;
  if (card_->canUpgradeWithAd()) {
    if (adGroupTestHelper_->CanWatchAd()) return ITEM_CAN_UPGRADE_WITH_AD;
    if (adGroupTestHelper_->CanLoadAd()) return ITEM_CAN_UPGRADE_WITH_AD_LOADING;
  }
  return ITEM_CAN_UPGRADE;
}

void UICardDetailActionsPanel::ReloadData() {
  const ActionsPanelState state = GetCurrentState();
  // Both buttons go on before the layout is applied, so that the layout has the last word on
  // hiding them.
  upgradeButton_->object().setActive(true);
  adButton_->object().setActive(true);
  adButton_->setInteractable(adGroupTestHelper_->CanWatchAd());
  actionPanelPos_->InitalizeWithState(state, *card_);
  // A locked card has no upgrade or equip parts to fill; only its locked text matters.
  if (card_->isAvailable()) {
    ReloadUpgradeButtonPanel(*card_);
    if (card_->canUpgrade()) xpRewardText_->setText(xpLocString_.format(card_->getUpgradeXP()));
    equipPanel_->PopulateWithData(*card_);
  }
  lockedText_->setText(LockedText());
  switch (state) {
    case ActionsPanelState::ITEM_CAN_UPGRADE:
      Allow(true);
      break;
    case ActionsPanelState::ITEM_CAN_UPGRADE_WITH_AD:
      purchaseLoadingPanel_->StopLoading();
      Allow(true);
      break;
    case ActionsPanelState::ITEM_CAN_UPGRADE_WITH_AD_LOADING:
      if (!IsUpgradeTutorialRunning()) {
        purchaseLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
      }
      Allow(false);
      // Asked after Allow(false), so that the answer, however soon it comes, can show the panel
      // again.
      adGroupTestHelper_->ReloadCanLoadADState(*card_, IsUpgradeTutorialRunning(), [this] { OnAdStateKnown(); });
      break;
    default:
      break;
  }
  // Comes last because the layout may have switched the container on.
  if (IsUpgradeTutorialRunning()) adContaiener_->setActive(false);
}

// By now the helper's flags have changed, so ReloadData finds a state other than loading and
// doesn't ask again. For both answers it shows the panel.
void UICardDetailActionsPanel::OnAdStateKnown() {
  purchaseLoadingPanel_->StopLoading();
  ReloadData();
  canvasGroup_->setInteractable(true);
  engine::tweenAlpha(*canvasGroup_, 1, FADE_IN).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this] {
    canvasGroup_->setInteractable(true);
  });
}

// Hidden and blocked go together, so that an unseen panel takes no presses.
void UICardDetailActionsPanel::Allow(bool isAllowed) {
  canvasGroup_->setInteractable(isAllowed);
  canvasGroup_->setAlpha(isAllowed ? 1 : 0);
}

// Empty if no timeline goodie unlocks the card; otherwise the goodie's progress in the wording of
// its timeline.
std::string UICardDetailActionsPanel::LockedText() const {
  const kvlib::TimelineGoodie* goodie = card_->getUnlockGoodie();
  if (!goodie) return "";
  switch (goodie->getTimeline().getTimelineType()) {
    case kvlib::TimelineType::XP:
      return lockedTextXPStr_.format(goodie->getTimelineProgress());
    case kvlib::TimelineType::Medals:
      return lockedTextMedalsStr_.format(goodie->getTimelineProgress());
  }
  throw std::logic_error("Unknown Timeline Type");
}

// None other leads here.
bool UICardDetailActionsPanel::IsUpgradeTutorialRunning() const {
  return runningTutorialsInfo_->RunningTutorialsCount() > 0;
}

void UICardDetailActionsPanel::ReloadUpgradeButtonPanel(kvlib::ICard& card) {
  upgradeBtnPanel_->Initalize(card);
  upgradeButton_->setInteractable(card.canUpgrade());
  // The outcome of the advert goes through OnAdWatched to the owner's upgrade callback.
  adUpgradeBtnPanel_->Initalize(card, [this](bool status) { OnAdWatched(status); });
}

void UICardDetailActionsPanel::OnUpgradeCardClick() {
  // The card may have changed since the buttons were drawn, so a press that no longer fits only
  // refreshes them.
  if (!card_->canUpgrade() || card_->isMaxLevel()) return ReloadData();
  const std::shared_ptr<kvlib::QuickPurchase> purchase = card_->upgrade();
  // Done whatever the purchase gave, and before either way goes on: the old confirmation is
  // dropped, so the next advert upgrade has to be asked about anew.
  adGroupTestHelper_->OnAdWatch(*card_);
  if (purchase->hasSuccess()) return OnUpgradeCompleteCB(true);
  // The purchase didn't go through at once, so the convert screen takes it over and reports the
  // outcome to the same method as a direct success.
  uiInstanceMain_->Manager()->OpenScreen(
      uiInstanceMain_->Screens().Get<UIConvertScreen>(),
      UIConvertScreenData(purchase, false, [this](bool status) { OnUpgradeCompleteCB(status); }, {}), true);
}

// A failed or abandoned purchase ends here without a sound or a callback. On success the status
// bar is updated before the owner hears of it, with false for "not from an advert".
void UICardDetailActionsPanel::OnUpgradeCompleteCB(bool status) {
  if (!status) return;
  UIPlayerStatusScreen& bar = *uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  bar.UpdateGoldAmount(-1);
  bar.UpdateCrystalsAmount(-1);
  audioController_->PlayUISound(upgradeSuccessSound_);
  onUpgradeCardCB_(true, false);
}

// Callers must offer this only for an available card that isn't equipped; anything else throws
// before the card is changed. Object types other than gear and weapons are equipped without a
// sound. The equip panel is filled again before the owner's callback runs.
void UICardDetailActionsPanel::OnEquipCardClick() {
  if (!card_->isAvailable()) throw std::logic_error(card_->getId() + " :: IS NOT AVAILABLE");
  if (card_->isEquipped()) throw std::logic_error(card_->getId() + " :: Card Already Equipped");
  card_->setCardAlreadySeen();
  card_->equip();
  if (card_->getObjectType() == kvlib::ObjectType::Gear) audioController_->PlayUISound(equipGearSound_);
  if (card_->getObjectType() == kvlib::ObjectType::Weapon) audioController_->PlayUISound(equipWeaponSound_);
  equipPanel_->PopulateWithData(*card_);
  onEquipCardCB_(*card_);
}

void UICardDetailActionsPanel::OnConfirmGoToStoreScreen(bool confirmed) {
  if (!confirmed) return;
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  // The details popup lies over the inventory, so it is closed before the inventory is exchanged
  // for the store, opened at its gold section.
  uiInstanceMain_->Manager()->CloseScreen(screens.Get<UICardDetailsPopupScreen>(), true);
  uiInstanceMain_->Manager()->ToggleScreen(screens.Get<UIInventoryScreen>(), screens.Get<UIStoreScreen>(),
                                           UIStoreScreenData(UIStoreScreenData::SECTION_GOLD), true);
}

void UICardDetailActionsPanel::PlayXPSound() { audioController_->PlayUISound(xpGainSound_); }
// Drops the awaited answer, whose callback would act on this panel. It reads card_, so Initalize
// must have run before.
void UICardDetailActionsPanel::OnScreenExit() { adGroupTestHelper_->CancelCheckAdUpgradeOpportunity(*card_); }

}  // namespace KTV
