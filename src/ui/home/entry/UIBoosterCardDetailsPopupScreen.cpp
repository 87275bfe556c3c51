#include "ui/home/entry/UIBoosterCardDetailsPopupScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/BoosterController.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/BoosterDataTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f, AD_DELAY = 1, AFTER_PURCHASE = 0.4f;

void describe(engine::Type<BoosterToDesc>& type) {
  type.field("boosterId", &BoosterToDesc::boosterId);
  type.field("desc", &BoosterToDesc::desc);
}

void describe(engine::Type<UIBoosterCardDetailsPopupScreen>& type) {
  using T = UIBoosterCardDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("tilePlaceholder", &T::tilePlaceholder_).required();
  type.field("tmpBoosterName", &T::tmpBoosterName_).required();
  type.field("tmpBoosterDesc", &T::tmpBoosterDesc_).required();
  type.field("buyContainer", &T::buyContainer_).required();
  type.field("buyText", &T::buyText_).required();
  type.field("buyFiveText", &T::buyFiveText_).required();
  type.field("buyForGoldLocalizedString", &T::buyForGoldLocalizedString_);
  type.field("equipBoosterSound", &T::equipBoosterSound_);
  type.field("unequipBoosterSound", &T::unequipBoosterSound_);
  type.field("buyBoosterSound", &T::buyBoosterSound_);
  type.field("buyBoosterParticleSystem", &T::buyBoosterParticleSystem_).fromChildren().required();
  type.field("adsContainer", &T::adsContainer_).required();
  type.field("loadingPanel", &T::loadingPanel_).required();
  type.field("totalLoadingPanel", &T::totalLoadingPanel_).required();
  type.field("itemsCanvasGroup", &T::itemsCanvasGroup_).required();
  type.field("descriptions", &T::descriptions_);
  type.field("onePeaceText", &T::onePeaceText_).required();
  type.field("fivePeaceText", &T::fivePeaceText_).required();
  type.field("levelTxt", &T::levelTxt_).required();
  type.field("onePeaceString", &T::onePeaceString_);
  type.field("fivePeaceString", &T::fivePeaceString_);
  type.field("levelStr", &T::levelStr_);
  type.method("BuyBooster", &T::BuyBooster);
  type.method("BuyFiveBoosters", &T::BuyFiveBoosters);
  type.method("OnBoosterAdWatch", &T::OnBoosterAdWatch);
  type.method("PerformBack", &T::PerformBack);
}
static engine::Registered<UIBoosterCardDetailsPopupScreen> registered;

void UIBoosterCardDetailsPopupScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  buyBoosterParticleSystem_->object().setActive(false);
}

void UIBoosterCardDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  ++request_;
  itemsCanvasGroup_->setInteractable(true);
  loadingPanel_->StopLoading();
  totalLoadingPanel_->StopLoading();
  card_ = NeededData<kvlib::ICard*>(data);
  levelTxt_->setText(levelStr_.format(card_->getLevel()));
  uICardSpawner_->DespawnDataCard(dataTile_);  // opened again before the last one had quite gone
  dataTile_ = &uICardSpawner_->SpawnBoosterDataCard(card_->getId(), &tilePlaceholder_->object());
  dataTile_->Initialize(*card_, false, false);
  fivePeaceText_->setText(fivePeaceString_.format(card_->boosterGetMultipleActivationsCount(),
                                                  cardTileInfo_->GetCardMultipleNameText(*card_)));
  onePeaceText_->setText(onePeaceString_.format(cardTileInfo_->GetCardNameText(*card_)));
  buyBoosterParticleSystem_->object().setActive(false);
  UpdateBoosterData();
}

void UIBoosterCardDetailsPopupScreen::UpdateBoosterData() {
  tmpBoosterName_->setText(cardTileInfo_->GetCardNameText(*card_));
  for (const BoosterToDesc& each : descriptions_) {
    if (each.boosterId == card_->getId()) tmpBoosterDesc_->setText(each.desc);
  }
  buyContainer_->setActive(card_->isAvailable());
  if (card_->isAvailable()) {
    buyText_->setText(buyForGoldLocalizedString_.format(card_->boosterGetCostInTokens()));
    buyFiveText_->setText(buyForGoldLocalizedString_.format(card_->boosterGetMultipleActivationsCostInTokens()));
  }
  UpdateAdContainer();
}

void UIBoosterCardDetailsPopupScreen::UpdateAdContainer() {
  adsContainer_->setActive(false);
  if (!card_->isAvailable()) return;
  itemsCanvasGroup_->setInteractable(false);
  itemsCanvasGroup_->setAlpha(0);
  totalLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  card_->boosterCanBuyWithAd([self = base::Ref(this), request = request_](bool canBuy) {
    if (!self || request != self->request_) return;
    self->totalLoadingPanel_->StopLoading();
    self->itemsCanvasGroup_->setInteractable(true);
    engine::tweenAlpha(*self->itemsCanvasGroup_, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
    self->adsContainer_->setActive(canBuy);
  });
}

// --- more of it ---

kvlib::PurchaseSource UIBoosterCardDetailsPopupScreen::GetPurchaseSource() const {
  ScreenRegistry& screens = uiInstance_->Screens();
  if (Manager()->IsScreenOpen(screens.Get<UIGameOverLostScreen>())) return kvlib::PurchaseSource::GameOverScreen;
  const bool isOnMap = Manager()->IsScreenOpen(screens.Get<UIWorldMapDetailsScreen>()) ||
                       Manager()->IsScreenOpen(screens.Get<UIWorldMapScreen>());
  return isOnMap ? kvlib::PurchaseSource::MapScreen : kvlib::PurchaseSource::None;
}

void UIBoosterCardDetailsPopupScreen::Buy(Offer offer) {
  if (!IsInteractable()) return;
  std::shared_ptr<kvlib::QuickPurchase> purchase = (card_->*offer)(GetPurchaseSource());
  if (purchase->hasSuccess()) return BoosterPurchaseSuccess();
  const auto onChange = [self = base::Ref(this)](bool succeeded) {
    if (self && succeeded) self->BoosterPurchaseSuccess();
  };
  const auto beforeStore = [self = base::Ref(this)] {
    if (self) self->uiInstance_->UnloadMap();
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConvertScreen>(),
                        UIConvertScreenData(std::move(purchase), false, onChange, beforeStore), true);
}

void UIBoosterCardDetailsPopupScreen::BoosterPurchaseSuccess() {
  UIPlayerStatusScreen& status = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  status.UpdateGoldAmount(-1);
  status.UpdateCrystalsAmount(-1);
  status.UpdateTokensAmount(-1);
  if (dataTile_) {
    dataTile_->Initialize(*card_, false, false);
    UpdateInteractableState(false, false);
    buyBoosterParticleSystem_->object().setActive(true);
    buyBoosterParticleSystem_->play();
    audioController_->PlayUISound(buyBoosterSound_);
    dataTile_->AnimateBounceBig(true, {}, [this] {
      engine::callAfter(AFTER_PURCHASE, [this] {
        if (IsOpen()) UpdateInteractableState(true, false);  // he may want another one
      }).owner(*this);
    });
  }
  if (!card_->boosterIsActive() && card_->boosterCanActivate()) Activate();
}

void UIBoosterCardDetailsPopupScreen::Activate() {
  card_->boosterActivate();
  const bool isTank = card_->getId() == BoosterController::TANK;
  if (isTank || card_->getId() == BoosterController::MECH) {
    kvlib::ICard* other =
        kvlib::GCore::get().getInventory().getCardById(isTank ? BoosterController::MECH : BoosterController::TANK);
    if (other->boosterIsActive()) other->boosterDeactivate();
  }
  PlayEquipBoosterSound();
}

void UIBoosterCardDetailsPopupScreen::EquipBooster(Action equipComplete) {
  Activate();
  UpdateInteractableState(false, false);
  dataTile_->AnimateBounceBig(
      true, [this] { dataTile_->Initialize(*card_, false, false); },
      [this, equipComplete = std::move(equipComplete)] {
        UpdateInteractableState(true, false);
        if (equipComplete) equipComplete();
      });
}

void UIBoosterCardDetailsPopupScreen::PlayEquipBoosterSound() const {
  audioController_->PlayUISound(equipBoosterSound_);
}
void UIBoosterCardDetailsPopupScreen::PlayUnequipBoosterSound() const {
  audioController_->PlayUISound(unequipBoosterSound_);
}

void UIBoosterCardDetailsPopupScreen::OnBoosterAdWatch() {
  if (!IsInteractable()) return;
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  itemsCanvasGroup_->setInteractable(false);
  adsContainer_->setActive(false);
  adWatchTween_ = engine::callAfter(AD_DELAY, [this] {
    adWatchTween_ = {};
    card_->boosterBuyActivationWithAd(GetPurchaseSource(), [self = base::Ref(this), request = request_](bool status) {
      if (!self || request != self->request_) return;
      self->itemsCanvasGroup_->setInteractable(true);
      self->loadingPanel_->StopLoading();
      self->UpdateBoosterData();
      if (status) self->BoosterPurchaseSuccess();
    });
  });
  adWatchTween_.owner(*this);
}

// --- leaving ---

void UIBoosterCardDetailsPopupScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  ++request_;
  kvlib::GCore::get().cancelRewardLoad();
  card_->cancelBoosterBuyActivationWithAd();
  adWatchTween_.kill();
  UIBoostersScreen* boosters = uiInstance_->Screens().Get<UIBoostersScreen>();
  if (Manager()->IsScreenOpen(boosters)) boosters->ReloadData();
}

void UIBoosterCardDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  uICardSpawner_->DespawnDataCard(std::exchange(dataTile_, nullptr));
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->ReloadData();
}

}  // namespace KTV
