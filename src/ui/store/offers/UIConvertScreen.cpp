#include "ui/store/offers/UIConvertScreen.h"

#include <stdexcept>

#include "GCore/economy/QuickPurchase.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/rewards/UINewPurchaseSuccessContainer.h"
#include "ui/store/UICurrencyUpdaterData.h"
#include "ui/store/shop/StoreVisualData.h"

namespace KTV {

using Currency = kvlib::PurchaseCurrency;
constexpr float FADE_DURATION = 0.3f, SOUND_SPACING = 0.5f;
constexpr int TRIES = 3;

void describe(engine::Type<UIConvertScreen>& type) {
  using T = UIConvertScreen;
  type.base<UIBaseMainScreen>();
  type.field("purchaseSuccessContainer", &T::purchaseSuccessContainer_).fromChildren().required();
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
  type.field("globalLoadingPanel", &T::globalLoadingPanel_).required();
  type.field("buyLoadingPanel", &T::buyLoadingPanel_).required();
  type.field("generalErrorText", &T::generalErrorText_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("productNameText", &T::productNameText_).required();
  type.field("productValueText", &T::productValueText_).required();
  type.field("priceText", &T::priceText_).required();
  type.field("convertText", &T::convertText_).required();
  type.field("convertButtonText", &T::convertButtonText_).required();
  type.field("productLayout", &T::productLayout_).required();
  type.field("qpCrystalsConvertLayout", &T::qpCrystalsConvertLayout_).required();
  type.field("buyButton", &T::buyButton_).required();
  type.field("productImage", &T::productImage_).required();
  type.field("purchaseFailedText", &T::purchaseFailedText_);
  type.field("loadFailedTitle", &T::loadFailedTitle_);
  type.field("notEnoughCrystalsTitle", &T::notEnoughCrystalsTitle_);
  type.field("notEnoughGoldTitle", &T::notEnoughGoldTitle_);
  type.field("notEnoughTokensTitle", &T::notEnoughTokensTitle_);
  type.field("qpCurrencyConvertTitleGoldStr", &T::qpCurrencyConvertTitleGoldStr_);
  type.field("qpCurrencyConvertTitleTokensStr", &T::qpCurrencyConvertTitleTokensStr_);
  type.field("qpCurrencyConvertStr", &T::qpCurrencyConvertStr_);
  type.method("OnCloseScreenButtonPress", &T::OnCloseScreenButtonPress);
  type.method("OnPurchaseButton", &T::OnPurchaseButton);
  type.method("OnRetryButtonClick", &T::OnRetryButtonClick);
  type.method("OnSecondQPButtonClick", &T::OnSecondQPButtonClick);
}
static engine::Registered<UIConvertScreen> registered;

// --- coming and going ---

void UIConvertScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  UIOverallTimmer::Instance()->Show(ScreenTweenAnimationInfo()->ShowDurationPerItem());
  data_ = NeededData<UIConvertScreenData>(data);
  crystalsPurchase_ = nullptr;
  isReported_ = isBuying_ = isPaid_ = isFlying_ = false;
  titleText_->setText("");
  ResetLayoutState();
  Load(data_->quickPurchase, TRIES);
}

void UIConvertScreen::ResetLayoutState() {
  productLayout_->object().setActive(false);
  qpCrystalsConvertLayout_->object().setActive(false);
  generalErrorText_->object().setActive(false);
}

// Each purchase hears once how it ended, also when the player just goes back.
void UIConvertScreen::Report(bool success) {
  if (std::exchange(isReported_, true)) return;
  if (data_->onPurchaseChange) data_->onPurchaseChange(success);
}

void UIConvertScreen::OnCloseScreenButtonPress() { PerformBack(); }

// What is being paid for is waited for.
void UIConvertScreen::PerformBack() {
  if (!IsOpen() || isBuying_) return;
  Report(false);
  CloseSelf();
}

void UIConvertScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  ++request_;
  UIOverallTimmer::Instance()->Hide(ScreenTweenAnimationInfo()->HideDurationPerItem());
  globalLoadingPanel_->StopLoading();
  buyLoadingPanel_->StopLoading();
  purchaseSuccessContainer_->CancelOnExit();
  currencyUpdaterData_->OnQuickPurcahseScreenExit();
  metaProduct_ = nullptr;
}

void UIConvertScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  UIHomeScreen* home = uiInstance_->Screens().Get<UIHomeScreen>();
  if (Manager()->IsScreenOnTop(home)) home->OnCustomBrokerAnimationComplete();
}

// --- what covers it ---

// A store that stumbles is asked again before the player hears of it.
void UIConvertScreen::Load(const Quick& purchase, int tries) {
  globalLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  purchase->loadQuickProduct(
      [self = base::Ref(this), request = ++request_, purchase, tries](bool status, Product product, Quick crystals) {
        if (!self || request != self->request_ || !UIInstanceMain::isActive) return;
        if (!status && tries > 1) return self->Load(purchase, tries - 1);
        self->globalLoadingPanel_->StopLoading();
        if (status && crystals) {
          self->crystalsPurchase_ = std::move(crystals);
          self->ShowConversion();
        } else if (status && product) {
          self->ShowProduct(std::move(product));
        } else {
          self->ShowError();
        }
      });
}

void UIConvertScreen::ShowError() {
  titleText_->setText(loadFailedTitle_);
  generalErrorText_->object().setActive(true);
  generalErrorText_->setText(engine::Texts::get("errors/no_internet"));
}

static void FadeIn(engine::CanvasGroup& layout) {
  layout.object().setActive(true);
  layout.setAlpha(0);
  engine::tweenAlpha(layout, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIConvertScreen::ShowProduct(Product product) {
  ResetLayoutState();
  metaProduct_ = std::move(product);
  currencyUpdaterData_->OnQuickPurchaseScreenOpen(ActiveQuickPurchase(), metaProduct_);
  const std::string& id = metaProduct_->id;
  const engine::LocalText& title = StoreVisualData::IsTokenProduct(id)      ? notEnoughTokensTitle_
                                   : StoreVisualData::IsPriceInCrystals(id) ? notEnoughGoldTitle_
                                                                            : notEnoughCrystalsTitle_;
  titleText_->setText(title.format(ActiveQuickPurchase()->getMissingCurrencyForPurchase()));
  productImage_->setAlpha(1);
  productImage_->setPicture(storeVisualData_->GetSpriteFromProductId(id));
  productNameText_->setText(storeVisualData_->GetProductNameFromId(id));
  productValueText_->setText(engine::format("+{0:N0}", metaProduct_->getAmount()));
  const std::string price = metaProduct_->product->price;
  priceText_->setText(StoreVisualData::IsPriceInCrystals(id) ? "<sprite=3> " + price : price);
  buyButton_->setActive(true);
  FadeIn(*productLayout_);
}

void UIConvertScreen::ShowConversion() {
  ResetLayoutState();
  kvlib::QuickPurchase& wanted = *data_->quickPurchase;
  if (wanted.getCurrency() != Currency::Gold && wanted.getCurrency() != Currency::Tokens) {
    throw std::logic_error("Problem With Inital Currency Report");
  }
  const bool isGold = wanted.getCurrency() == Currency::Gold;
  const int missing = wanted.getMissingCurrencyForPurchase();
  titleText_->setText((isGold ? notEnoughGoldTitle_ : notEnoughTokensTitle_).format(missing));
  convertText_->setText((isGold ? qpCurrencyConvertTitleGoldStr_ : qpCurrencyConvertTitleTokensStr_).format(missing));
  convertButtonText_->setText(qpCurrencyConvertStr_.format(wanted.getMissingCurrencyInCrystals()));
  FadeIn(*qpCrystalsConvertLayout_);
}

void UIConvertScreen::OnSecondQPButtonClick() {
  if (!IsInteractable()) return;
  ResetLayoutState();
  if (crystalsPurchase_->hasSuccess()) return EndWithSuccess();
  Load(crystalsPurchase_, TRIES);  // even the crystals are missing
}

void UIConvertScreen::OnRetryButtonClick() {
  if (!IsInteractable()) return;
  ResetLayoutState();
  titleText_->setText("");
  Load(crystalsPurchase_ ? crystalsPurchase_ : data_->quickPurchase, TRIES);
}

// --- buying it ---

void UIConvertScreen::OnPurchaseButton() {
  if (!IsInteractable() || !metaProduct_ || isBuying_) return;
  isBuying_ = true;
  buyButton_->setActive(false);
  using Color = LoadingPanel::LoadingColor;
  buyLoadingPanel_->StartLoadingWithColor(StoreVisualData::IsPriceInCrystals(metaProduct_->id) ? Color::LC_PURPLE
                                                                                               : Color::LC_WHITE);
  UpdateInteractableState(false, false);
  const std::string location = uiInstance_->GetPurchaseLocation();
  const auto onPaid = [self = base::Ref(this)](bool success) {
    if (self) self->OnPurchased(success);
  };
  if (!crystalsPurchase_) return data_->quickPurchase->purchaseQuickProduct(location, onPaid);
  // The crystals only make the change possible. What the player wants is bought with what he gets for them.
  crystalsPurchase_->purchaseQuickProduct(location, [wanted = data_->quickPurchase, location, onPaid](bool success) {
    if (!success) return onPaid(false);
    wanted->purchaseQuickProduct(location, onPaid);
  });
}

void UIConvertScreen::OnPurchased(bool success) {
  if (!IsOpen()) return Report(success);
  buyLoadingPanel_->StopLoading();
  if (!success) return OnPurchaseFailed();
  isPaid_ = true;
  EndOncePaidAndLanded();
}

void UIConvertScreen::OnPurchaseFailed() {
  isBuying_ = false;
  UpdateInteractableState(true, false);
  buyButton_->setActive(true);
  const bool isToCome = ActiveQuickPurchase()->isToCome();
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(
      isToCome ? engine::Texts::get("errors/purchase_waits") : purchaseFailedText_.get(), !isToCome);
  // The pack came, but what it was for is gone: another one would be paid for nothing.
  kvlib::QuickPurchase& wanted = *data_->quickPurchase;
  const bool isCovered = wanted.getCurrency() != Currency::Money && wanted.getMissingCurrencyForPurchase() <= 0;
  if (isToCome || isCovered) PerformBack();
}

void UIConvertScreen::OnPurchaseSuccessAnimation() {
  if (!IsOpen() || !metaProduct_ || crystalsPurchase_) return;
  UIPlayerStatusScreen& bar = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  const Currency currency = data_->quickPurchase->getCurrency();
  const bool isGold = currency == Currency::Gold, isTokens = currency == Currency::Tokens;
  const engine::Vec3 target = isGold     ? bar.GetGoldTextPosition()
                              : isTokens ? bar.GetTokensTextPosition()
                                         : bar.GetCrystalsTextPosition();
  const RewardType type = isGold     ? RewardType::REWARD_GOLD
                          : isTokens ? RewardType::REWARD_TOKENS
                                     : RewardType::REWARD_CRYSTALS;
  const int count = storeVisualData_->GetParticleCountFromProductID(metaProduct_->id);
  sounds_->StartRepeatingSound(isGold ? receiveGoldSound_ : receiveCrystalsSound_,
                               purchaseSuccessContainer_->GetAnimDuration(count), SOUND_SPACING);
  isFlying_ = true;
  const auto landed = [this] {
    isFlying_ = false;
    EndOncePaidAndLanded();
  };
  purchaseSuccessContainer_->Animate(target, type, count, landed, metaProduct_->getAmount());
}

void UIConvertScreen::EndOncePaidAndLanded() {
  if (isPaid_ && !isFlying_) EndWithSuccess();
}

void UIConvertScreen::EndWithSuccess() {
  isBuying_ = false;
  UpdateInteractableState(true, false);
  Report(true);
  PerformBack();
  UIPlayerStatusScreen& status = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  status.UpdateCrystalsAmount(-1);
  status.UpdateGoldAmount(-1);
  status.UpdateTokensAmount(-1);
}

}  // namespace KTV
