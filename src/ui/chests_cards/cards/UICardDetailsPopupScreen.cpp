/*
 * Runs the screen for one card: it picks the card and its tile on entry, fills the stats and
 * actions panels, and answers upgrades, equips and purchases. The card comes either through a
 * broker, which supplies the tile too, or alone, and then a tile is spawned and remembered in
 * ownTile_. Both ways end in ReloadData, which binds the actions panel's callbacks to this screen.
 * What changes here is passed on to the inventory screen, so that its tiles agree.
 */
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"

#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/details/CardAdGroupTestHelper.h"
#include "ui/chests_cards/cards/details/UICardDetailActionsPanel.h"
#include "ui/chests_cards/cards/details/UICardDetailPanels.h"
#include "ui/chests_cards/cards/details/UICardDetailStatsPanel.h"
#include "ui/chests_cards/cards/details/UICardDetailUpgradeAnimator.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

using kvlib::GCore;

void describe(engine::Type<UICardDetailsPopupScreen>& type) {
  using T = UICardDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("upgradeAnimator", &T::upgradeAnimator_).fromChildren().required();
  type.field("tilePlaceholder", &T::tilePlaceholder_).required();
  type.field("manualTilePlaceholder", &T::manualTilePlaceholder_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("statsPanel", &T::statsPanel_).fromChildren().required();
  type.field("actionsPanel", &T::actionsPanel_).fromChildren().required();
  type.field("actionsPanelCanvasGroup", &T::actionsPanelCanvasGroup_).required();
  type.field("adUpgradeBtnPanel", &T::adUpgradeBtnPanel_).fromChildren().required();
}
static engine::Registered<UICardDetailsPopupScreen> registered;

void UICardDetailsPopupScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  upgradeAnimator_->OnScreenInitalize();
}

void UICardDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // OnPurchaseCB fades this panel to 0, so each opening starts by making it opaque.
  actionsPanelCanvasGroup_->setAlpha(1);
  const auto& screenData = NeededData<UICardDetailsScreenData>(data);
  cardBroker_ = screenData.cardBroker;
  if (cardBroker_) {
    card_ = cardBroker_->Obj()->CardInfo;
    dataTile_ = cardBroker_->DataTile();
  } else {
    card_ = screenData.card;
    // On a first opening ownTile_ is null and the despawn does nothing.
    cardSpawner_->DespawnDataCard(std::exchange(ownTile_, nullptr));  // opened again before it had quite gone
    dataTile_ = ownTile_ = &cardSpawner_->SpawnDataCard(card_->getRarity(), &manualTilePlaceholder_->object());
    dataTile_->Initialize(*card_, false, false);
  }
  const char* kind = card_->getObjectType() == kvlib::ObjectType::Gear ? "label/gear" : "label/weapon";
  titleText_->setText(CardTileInfo::GetRarityText(*card_) + " " + engine::Texts::get(kind));
  upgradeAnimator_->Initialize(*card_, *dataTile_);
  actionsPanel_->UpgradeButton()->setInteractable(true);
  adGroupTestHelper_->OnScreenEnter(*card_);
  ReloadData();
}

// Needs card_ and dataTile_, which OnEnter sets before calling it. A purchase runs it again with
// the same pair.
void UICardDetailsPopupScreen::ReloadData() {
  dataTile_->Initialize(*card_, false, false);
  statsPanel_->Initalize(*card_, false);
  actionsPanel_->Initalize(
      *card_, [this](bool success, bool fromAd) { UpgradeCardCB(success, fromAd); },
      [this](kvlib::ICard& card) { EquipCardCB(card); }, [this](bool success) { OnPurchaseCB(success); });
}

void UICardDetailsPopupScreen::UpgradeCardCB(bool success, bool) {
  if (!IsOpen()) return;  // an advert's late answer
  if (!success) return actionsPanel_->ReloadData();
  Complete(TutorialPart::UpgradeCardLvl5);
  if (card_->getId() == kvlib::Inventory::GEAR_GRENADE) Complete(TutorialPart::UpgradeGranade);
  // The buttons change at once, while the rest of the panel and the inventory tile wait for the
  // animation's callback.
  ReloadButtons();
  upgradeAnimator_->AnimateUpgrade(*statsPanel_, [this] {
    actionsPanel_->ReloadData();
    uiInstance_->Screens().Get<UIInventoryScreen>()->ReloadSingleCardView(*card_);
  });
}

void UICardDetailsPopupScreen::ReloadButtons() {
  actionsPanel_->ReloadUpgradeButtonPanel(*card_);
  const bool canUpgrade = card_->canUpgrade(), withAd = card_->canUpgradeWithAd();
  // This line can only enable the button. For a card that can't be upgraded it stays as it was.
  if (canUpgrade) actionsPanel_->UpgradeButton()->setInteractable(true);
  // All three conditions must hold. If the card can be upgraded with an advert but the helper
  // refuses one, the button is disabled while its container is left alone.
  actionsPanel_->AdButton()->setInteractable(canUpgrade && withAd && adGroupTestHelper_->CanWatchAd());
  if (!withAd) actionsPanel_->AdContainer()->setActive(false);
}

void UICardDetailsPopupScreen::EquipCardCB(kvlib::ICard&) {
  // Equipping refreshes all inventory tiles, not just this card's. The false leaves their alpha
  // untouched.
  dataTile_->ReloadIsNew();
  uiInstance_->Screens().Get<UIInventoryScreen>()->ReloadData(false);
}

void UICardDetailsPopupScreen::OnPurchaseCB(bool success) {
  if (!success) return;
  engine::ParticleSystem& burst = *upgradeAnimator_->CardUpgradePS();
  burst.object().setActive(true);
  burst.play();
  engine::tweenAlpha(*actionsPanelCanvasGroup_, 0, 0.1f).unscaled(TimeController::DevIgnoreUITimeScale);
  // The panels are reloaded from the bounce's callback, not at once. The actions panel then waits
  // 0.4 seconds and fades in over 0.5, so it is fully back 0.9 seconds after the reload.
  dataTile_->AnimateBounceBig(true, {}, [this] {
    ReloadData();
    engine::tweenAlpha(*actionsPanelCanvasGroup_, 1, 0.5f).delay(0.4f).unscaled(TimeController::DevIgnoreUITimeScale);
  });
}

void UICardDetailsPopupScreen::PerformBack() {
  if (!cardBroker_) return CloseSelf();
  // The broker is taken out of cardBroker_ before closing, so an OnExit reached from within Close
  // would find none to release. If Close refuses, it is put back and a later back press can try
  // again.
  OpenCardScreenBroker* broker = std::exchange(cardBroker_, nullptr);
  if (!broker->Close()) cardBroker_ = broker;
}

void UICardDetailsPopupScreen::OnExit() {
  // Marked before the inventory tile is reloaded below, so that the tile is drawn from the new
  // state.
  card_->setCardAlreadySeen();
  upgradeAnimator_->OnScreenExit();  // while the card is still there
  // A broker is still held here when the screen is left by a way other than PerformBack.
  if (OpenCardScreenBroker* broker = std::exchange(cardBroker_, nullptr)) broker->Release();
  UIBaseMainScreen::OnExit();
  GCore::get().cancelRewardLoad();
  adUpgradeBtnPanel_->WatchADCancel();
  uiInstance_->Screens().Get<UIInventoryScreen>()->ReloadSingleCardView(*card_);
  actionsPanel_->UpgradeButton()->setInteractable(true);
}

void UICardDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  adGroupTestHelper_->OnScreenExit();
  adGroupTestHelper_->CancelCheckAdUpgradeOpportunity(*card_);
  upgradeAnimator_->OnScreenExitAnimationComplete();
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->ReloadData();
  // The tile spawned for a card without a broker is returned here and not in OnExit, so that it
  // stays in view while the screen animates away.
  cardSpawner_->DespawnDataCard(std::exchange(ownTile_, nullptr));
}

}  // namespace KTV
