/*
 * Fills the upgrade, advert, equip and purchase panels of a card's detail view. Each is handed a
 * card and switches its objects on or off to suit it. The advert and try buttons start longer
 * runs: the click changes what is on screen, then a delayed call or a screen event carries on and
 * reads the card pointer kept earlier. Those runs rely on the card outliving them and on the order
 * of their steps.
 */
#include "ui/chests_cards/cards/details/UICardDetailPanels.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/LevelAssets.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/details/CardAdGroupTestHelper.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

// AD_DELAY lies between the click and the advert, TRY_DELAY between the closed inventory and the
// change to the level.
constexpr float AD_DELAY = 1, TRY_DELAY = 0.5f;

void describe(engine::Type<UICardDetailUpgradeBtnPanel>& type) {
  using T = UICardDetailUpgradeBtnPanel;
  type.field("upgradeGoldStr", &T::upgradeGoldStr_);
  type.field("upgradeGoldText", &T::upgradeGoldText_).required();
  type.field("goldRequiredContainerRT", &T::goldRequiredContainerRT_).required();
  type.field("notEnoughCardsForUpgradeTxt", &T::notEnoughCardsForUpgradeTxt_).required();
}
static engine::Registered<UICardDetailUpgradeBtnPanel> upgradeRegistered;

// Both parts are hidden first, and a card that is not available and has no copies leaves it so.
// One not available but with 3 copies goes on: it shows the price if canUpgrade() holds, the text
// otherwise.
void UICardDetailUpgradeBtnPanel::Initalize(kvlib::ICard& card) {
  notEnoughCardsForUpgradeTxt_->object().setActive(false);
  goldRequiredContainerRT_->setActive(false);
  if (!card.isAvailable() && card.getCount() == 0) return;
  if (card.canUpgrade()) {
    goldRequiredContainerRT_->setActive(true);
    upgradeGoldText_->setText(upgradeGoldStr_.format(card.getUpgradeGoldCost()));
  } else {
    notEnoughCardsForUpgradeTxt_->object().setActive(true);
    // At the top level the text stays active but invisible. The alpha is set both ways because a
    // card shown earlier may have left it at 0.
    notEnoughCardsForUpgradeTxt_->setAlpha(card.isMaxLevel() ? 0 : 1);
  }
}

void describe(engine::Type<UICardDetailAdUpgradeBtnPanel>& type) {
  using T = UICardDetailAdUpgradeBtnPanel;
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("adButton", &T::adButton_).required();
  type.field("normalUpgradeButton", &T::normalUpgradeButton_).required();
  type.method("OnAdButtonClick", &T::OnAdButtonClick);
}
static engine::Registered<UICardDetailAdUpgradeBtnPanel> adRegistered;

void UICardDetailAdUpgradeBtnPanel::Initalize(kvlib::ICard& card, Watched onAdWatchedCB) {
  card_ = &card;
  onAdWatchedCB_ = std::move(onAdWatchedCB);
  loadingPanel_->StopLoading();
}

void UICardDetailAdUpgradeBtnPanel::OnAdButtonClick() {
  // The tween is held only during the wait, so a second click in that time starts no second
  // advert.
  if (watchADTween_) return;
  adButton_->object().setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  normalUpgradeButton_->setInteractable(false);
  watchADTween_ = engine::callAfter(AD_DELAY,
                                    [this] {
                                      watchADTween_ = {};
                                      // The callback keeps its own copy of the pointer because
                                      // Initalize may have put another card in card_ before the
                                      // advert ends. If A was watched and B is shown by then, the
                                      // loading sign and the button are still reset, but B's
                                      // callback is not called.
                                      card_->upgradeAd([this, card = card_](bool status) {
                                        adGroupTestHelper_->OnAdWatch(*card);
                                        loadingPanel_->StopLoading();
                                        normalUpgradeButton_->setInteractable(true);  // also after a skipped advert
                                        if (card == card_) onAdWatchedCB_(status);
                                      });
                                    })
                      .owner(*this)
                      .unscaled();
}

// Works only while the wait runs: once it is over, upgradeAd() has been called and nothing here
// takes it back.
void UICardDetailAdUpgradeBtnPanel::WatchADCancel() {
  watchADTween_.kill();
  watchADTween_ = {};
}

void describe(engine::Type<UICardDetailEquipPanel>& type) {
  type.field("equipButtonCont", &UICardDetailEquipPanel::equipButtonCont_).required();
  type.field("equipedRT", &UICardDetailEquipPanel::equipedRT_).required();
}
static engine::Registered<UICardDetailEquipPanel> equipRegistered;

void UICardDetailEquipPanel::onCreate() {
  equipButtonCont_->setActive(false);
  equipedRT_->setActive(false);
}

// At most one of the two shows: the button for a card that can still be equipped, the mark for one
// that is. Both stay off if the card is not available or cannot be equipped.
void UICardDetailEquipPanel::PopulateWithData(kvlib::ICard& card) {
  const bool canEquip = card.canEquip() && card.isAvailable();
  equipButtonCont_->setActive(canEquip && !card.isEquipped());
  equipedRT_->setActive(canEquip && card.isEquipped());
}

void describe(engine::Type<UICardDetailPurchasePanel>& type) {
  using T = UICardDetailPurchasePanel;
  type.field("tryButtonContainer", &T::tryButtonContainer_).required();
  type.field("tryText", &T::tryText_).required();
  type.field("tryString", &T::tryString_);
  type.method("OnPurchaseClick", &T::OnPurchaseClick);
  type.method("OnTryButtonClick", &T::OnTryButtonClick);
}
static engine::Registered<UICardDetailPurchasePanel> purchaseRegistered;

// The try button needs the caller's consent, an open inventory and a level for this card. The
// inventory counts because OnTryButtonClick() goes on only when that screen has finished closing.
void UICardDetailPurchasePanel::Initalize(kvlib::ICard& card, std::function<void(bool)> onPurchaseCB, bool canTry) {
  card_ = &card;
  onPurchaseCB_ = std::move(onPurchaseCB);
  tryText_->setText(tryString_.format(cardTileInfo_->GetCardNameText(card)));
  // Only where there is a level to try it in.
  tryButtonContainer_->setActive(canTry && uiInstanceMain_->Screens().Get<UIInventoryScreen>()->IsOpen() &&
                                 tryLevelToCardLinker_->GetTryLevel(card.getId()));
}

void UICardDetailPurchasePanel::OnPurchaseClick() {
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIConfirmScreen>(),
                                         UIConfirmScreenData(
                                             ConfirmType::CT_CRYSTALS, [](bool) {}, false, 0),
                                         true);
}

void UICardDetailPurchasePanel::OnTryButtonClick() {
  if (!tryLevelToCardLinker_->GetTryLevel(card_->getId())) return;
  uiInstancePlayerStats_->Manager()->CloseScreen(uiInstancePlayerStats_->Screens().Get<UIPlayerStatusScreen>(), true);
  uiInstanceMain_->Screens().Get<UICardDetailsPopupScreen>()->PerformBack();
  // Added before the inventory is told to close, or an end reported at once would be missed.
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UICardDetailPurchasePanel::OnInventoryClosed>(this));
  uiInstanceMain_->Manager()->CloseScreen(uiInstanceMain_->Screens().Get<UIInventoryScreen>(), true);
}

void UICardDetailPurchasePanel::OnInventoryClosed(ScreenBase* screen) {
  // The event is static and not tied to one screen, so the end of another screen must not start
  // the level.
  if (screen != uiInstanceMain_->Screens().Get<UIInventoryScreen>()) return;
  // A listener left behind would start the level again the next time the inventory closes.
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(
      base::method<&UICardDetailPurchasePanel::OnInventoryClosed>(this));
  Level* level = tryLevelToCardLinker_->GetTryLevel(card_->getId());
  LevelController::Instance()->UpdateCurrentLevel(LevelController::Instance()->TryWorld(), level);
  // The level is the one found now, but the card is read only when the delay ends.
  engine::callAfter(TRY_DELAY,
                    [this, level] { sceneTransitionController_->OnTryLevelSelected(*level, card_->getId()); })
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

}  // namespace KTV
