#include "ui/store/offers/UIHomeOfferLargePanel.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/LevelAssets.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/UIXpCacheData.h"
#include "ui/store/offers/OfferTime.h"
#include "ui/store/offers/OfferToDataHelper.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UIHomeOfferPanel.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UITryTrooperGunData.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f, TRY_DELAY = 0.5f;

void describe(engine::Type<OfferToContentData>& type) {
  type.field("offerType", &OfferToContentData::offerType).required();
  type.field("titleStr", &OfferToContentData::titleStr);
  type.field("titleColor", &OfferToContentData::titleColor);
  type.field("descStr", &OfferToContentData::descStr);
  type.field("descColor", &OfferToContentData::descColor);
  type.field("closeButtonSprite", &OfferToContentData::closeButtonSprite).required();
  type.field("offerBuyButton", &OfferToContentData::offerBuyButton).required();
  type.field("backgroundColor", &OfferToContentData::backgroundColor);
}
void describe(engine::Type<UIHomeOfferLargePanel>& type) {
  using T = UIHomeOfferLargePanel;
  type.field("offerTextData", &T::offerTextData_).required();
  type.field("timerText", &T::timerText_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("descText", &T::descText_).required();
  type.field("backgroundImage", &T::backgroundImage_).required();
  type.field("discountObj", &T::discountObj_).required();
  type.field("discountText", &T::discountText_).required();
  type.field("discountStr", &T::discountStr_);
  type.field("tierString", &T::tierString_);
  type.field("buttonsCanvasGroup", &T::buttonsCanvasGroup_).required();
  type.field("crystalsButton", &T::crystalsButton_).required();
  type.field("crystalsPriceText", &T::crystalsPriceText_).required();
  type.field("realMoneyButton", &T::realMoneyButton_).required();
  type.field("realMoneyPriceText", &T::realMoneyPriceText_).required();
  type.field("loadingPanel", &T::loadingPanel_).required();
  type.field("closeButton", &T::closeButton_).required();
  type.field("closeButtonImage", &T::closeButtonImage_).required();
  type.field("tryButton", &T::tryButton_);
  type.field("uiAssetLoaderBase", &T::uiAssetLoaderBase_);
  type.method("OnPurchaseClick", &T::OnPurchaseClick);
  type.method("OnRealMoneyButtonClick", &T::OnRealMoneyButtonClick);
  type.method("OnTryButtonPressed", &T::OnTryButtonPressed);
  type.method("OnCloseButtonClick", &T::OnCloseButtonClick);
}
static engine::Registered<UIHomeOfferLargePanel> registered;

// --- what is offered ---

bool UIHomeOfferLargePanel::IsShown() const { return uiInstance_->Screens().Get<UISpecialOfferScreen>()->IsOpen(); }

void UIHomeOfferLargePanel::Initalize(UIOfferType offerType, std::shared_ptr<kvlib::BaseOffer> baseOffer) {
  if (!baseOffer) return OnCloseButtonClick();
  offerType_ = offerType;
  offer_ = std::move(baseOffer);
  loadingPanel_->StopLoading();
  InitBaseLayout();
  buttonsCanvasGroup_->setAlpha(1);
  buttonsCanvasGroup_->setInteractable(true);
  SetButtonsEnabled(true);
  if (OfferToDataHelper::GetOfferCurrencies(*offer_).crystals > 0) {
    RealMoneyButtonSetup();
  } else {
    CrystalsButtonSetup();
  }
  if (tryButton_) tryButton_->setActive(TryLevel() != nullptr);
  stop(countdown_);
  countdown_ = start(CountDown());
  if (uiAssetLoaderBase_) LoadPicture();
}

void UIHomeOfferLargePanel::InitBaseLayout() {
  const int discount = offer_->getDiscount();
  discountText_->setText(discountStr_.format(discount));
  discountObj_->setActive(discount > 0);
  crystalsButton_->object().setActive(false);
  realMoneyButton_->object().setActive(false);

  const auto content = std::find_if(offerTextData_.begin(), offerTextData_.end(),
                                    [this](const OfferToContentData& each) { return each.offerType == offerType_; });
  if (content == offerTextData_.end()) return;
  backgroundImage_->setColor(content->backgroundColor);
  const OfferToDataHelper::Currencies amount = OfferToDataHelper::GetOfferCurrencies(*offer_);
  titleText_->setText(content->titleStr.format(amount.crystals + amount.gold + amount.tokens));
  titleText_->setColor(content->titleColor);
  auto* chests = dynamic_cast<kvlib::ChestsOffer*>(offer_.get());
  descText_->setText(chests ? engine::LocalText(tierString_.format(chests->getTier())) : content->descStr);
  descText_->setColor(content->descColor);
  closeButtonImage_->setPicture(content->closeButtonSprite);
  closeButtonImage_->setNativeSize();
  content->offerBuyButton->object().setActive(true);
}

void UIHomeOfferLargePanel::InitalizeWithTryOffer() {
  Initalize(tryTrooperGunData_->TryOfferType(), tryTrooperGunData_->TryOffer());
  tryTrooperGunData_->Reset();
}

static UIAssetType PictureOf(UIOfferType offerType, kvlib::BaseOffer& offer) {
  if (auto* gun = dynamic_cast<kvlib::TrooperGunOffer*>(&offer)) {
    const kvlib::Text trooper = gun->getTrooperId();
    return trooper == "vaska" ? UIAssetType::TROOPER_VASKA_OFFER_IMAGE
           : trooper == "ram" ? UIAssetType::TROOPER_RAM_OFFER_IMAGE
                              : UIAssetType::TROOPER_K47_OFFER_IMAGE;
  }
  switch (offerType) {
    case UIOfferType::OFFER_TOKENS:
      return UIAssetType::HOME_OFFER_TOKENS_IMAGE;
    case UIOfferType::OFFER_GOLD:
      return UIAssetType::HOME_OFFER_GOLD_IMAGE;
    case UIOfferType::OFFER_EPIC_CHESTS:
      return UIAssetType::HOME_OFFER_EPIC_CHEST_IMAGE;
    case UIOfferType::OFFER_LEGENDARY_CHESTS:
      return UIAssetType::HOME_OFFER_LEGENDARY_CHEST_IMAGE;
    default:
      return UIAssetType::HOME_OFFER_CRYSTALS_IMAGE;
  }
}

void UIHomeOfferLargePanel::LoadPicture() {
  uiAssetLoaderBase_->OnScreenEnter(uiInstance_, uiInstance_->Screens().Get<UISpecialOfferScreen>(),
                                    PictureOf(offerType_, *offer_), {});
}

void UIHomeOfferLargePanel::CrystalsButtonSetup() {
  crystalsPriceText_->setText(engine::format("<sprite=3> {0:N0}", offer_->getPriceInCrystals()));
}

void UIHomeOfferLargePanel::RealMoneyButtonSetup() {
  ShowMoneyWaits(true);
  const auto onLoaded = [self = engine::LifeRef(this),
                         offer = offer_](const std::shared_ptr<kvlib::MetaProduct>& product) {
    if (!self || self->offer_ != offer) return;
    self->loadingPanel_->StopLoading();
    self->buttonsCanvasGroup_->setInteractable(true);
    if (!self->IsShown()) return;
    if (!product || !product->product) return self->CloseWithWord("errors/no_internet", true);
    self->realMoneyPriceText_->setText(product->product->price);
    engine::tweenAlpha(*self->buttonsCanvasGroup_, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  };
  dynamic_cast<kvlib::GoldCrystalsTokensOffer&>(*offer_).loadMetaProduct(onLoaded);
}

engine::Routine UIHomeOfferLargePanel::CountDown() {
  while (offer_ && offer_->getTimeLeft() > 0) {
    timerText_->setText(OfferTime(offer_->getTimeLeft()));
    co_await engine::realSeconds(1);
  }
}

void UIHomeOfferLargePanel::OnCloseButtonClick() {
  if (IsShown()) uiInstance_->Screens().Get<UISpecialOfferScreen>()->DoClose();
}

void UIHomeOfferLargePanel::OnScreenExit() {
  stop(countdown_);
  if (uiAssetLoaderBase_) uiAssetLoaderBase_->OnScreenExit();
  offer_ = nullptr;
}

// --- buying it ---

void UIHomeOfferLargePanel::SetButtonsEnabled(bool enabled) {
  crystalsButton_->setInteractable(enabled);
  closeButton_->setInteractable(enabled);
}

void UIHomeOfferLargePanel::ShowMoneyWaits(bool waits) {
  if (waits) {
    loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  } else {
    loadingPanel_->StopLoading();
  }
  buttonsCanvasGroup_->setAlpha(waits ? 0.0f : 1.0f);
  buttonsCanvasGroup_->setInteractable(!waits);
}

void UIHomeOfferLargePanel::CloseWithWord(const char* term, bool isError) {
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get(term), isError);
  OnCloseButtonClick();
}

void UIHomeOfferLargePanel::OnPurchaseClick() {
  if (!offer_) return;
  const int price = offer_->getPriceInCrystals();
  if (userInfo_->Crystals() < price) return OnPurchaseConfirmedClick(true);  // the convert screen covers the gap
  const auto answer = [self = engine::LifeRef(this)](bool confirmed) {
    if (self) self->OnPurchaseConfirmedClick(confirmed);
  };
  uiInstance_->Manager()->OpenScreen(
      uiInstance_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, false, price, OfferToDataHelper::GetOfferName(*offer_)),
      true);
}

void UIHomeOfferLargePanel::OnPurchaseConfirmedClick(bool confirmed) {
  if (!confirmed || !offer_) return;
  SetButtonsEnabled(false);
  qp_ = offer_->purchase();
  if (qp_->hasSuccess()) return OnFinalPurchaseSuccess(true);
  const auto onChange = [self = engine::LifeRef(this)](bool succeeded) {
    if (self) self->OnFinalPurchaseSuccess(succeeded);
  };
  uiInstance_->Manager()->OpenScreen(uiInstance_->Screens().Get<UIConvertScreen>(),
                                     UIConvertScreenData(qp_, true, onChange, {}), true);
}

void UIHomeOfferLargePanel::OnRealMoneyButtonClick() {
  if (!offer_) return;
  ShowMoneyWaits(true);
  UISpecialOfferScreen* screen = uiInstance_->Screens().Get<UISpecialOfferScreen>();
  screen->DisableButtonInput();  // whoever pays sees what he gets
  qp_ = offer_->purchase();
  if (qp_->hasSuccess()) {  // nothing was left to pay
    screen->EnableButtonInput();
    return OnFinalPurchaseSuccess(true);
  }
  const auto onPaid = [self = engine::LifeRef(this), screen](bool succeeded) {
    if (!self) return;
    screen->EnableButtonInput();
    if (succeeded) return self->OnFinalPurchaseSuccess(true);
    self->ShowMoneyWaits(false);
    const bool isToCome = self->qp_->isToCome();
    self->CloseWithWord(isToCome ? "errors/purchase_waits" : "errors/error_purchase", !isToCome);
  };
  qp_->loadQuickProduct([self = engine::LifeRef(this), screen, onPaid](bool status, auto&&, auto&&) {
    if (!self) return;
    if (!status) {
      screen->EnableButtonInput();
      return self->CloseWithWord("errors/no_internet", true);
    }
    self->qp_->purchaseQuickProduct(self->uiInstance_->GetPurchaseLocation(), onPaid);
  });
}

void UIHomeOfferLargePanel::OnFinalPurchaseSuccess(bool success) {
  loadingPanel_->StopLoading();
  if (!success) return SetButtonsEnabled(true);
  const RewardData reward = OfferToDataHelper::GetRewardDataFromOffer(*qp_->getBaseOffer(), *xpCacheData_);
  ScreenRegistry& screens = uiInstance_->Screens();
  screens.Get<UIHomeScreen>()->ReloadOfferSlotsData();
  OnCloseButtonClick();
  uiInstance_->Manager()->OpenScreen(screens.Get<UINewInAppPurchaseSuccessScreen>(), reward, true);
}

// --- trying out the hero ---

Level* UIHomeOfferLargePanel::TryLevel() const {
  auto* gun = dynamic_cast<kvlib::TrooperGunOffer*>(offer_.get());
  return gun ? tryLevelToCardLinker_->GetTryTrooperLevel(gun->getTrooperId().value_or("")) : nullptr;
}

void UIHomeOfferLargePanel::OnTryButtonPressed() {
  Level* level = TryLevel();
  if (!level || !uiInstance_->Screens().Get<UISpecialOfferScreen>()->IsInteractable()) return;
  tryTrooperGunData_->Initalize(offerType_, offer_);
  LevelController::Instance()->UpdateCurrentLevel(LevelController::Instance()->TryWorld(), level);
  uiInstancePlayerStats_->Manager()->CloseScreen(uiInstancePlayerStats_->Screens().Get<UIPlayerStatusScreen>(), true);
  if (offerScreenBroker_->isValid()) offerScreenBroker_->Close();
  const std::string card = dynamic_cast<kvlib::TrooperGunOffer&>(*offer_).getGun()->getId();
  // The panel goes back to its pool before the level starts.
  uiInstance_->Manager()->CloseAllScreensAndClearQueue([transition = sceneTransitionController_, level, card] {
    engine::callAfter(TRY_DELAY, [=] { transition->OnTryLevelSelected(*level, card); })
        .owner(*transition)
        .unscaled(TimeController::DevIgnoreUITimeScale);
  });
}

}  // namespace KTV
