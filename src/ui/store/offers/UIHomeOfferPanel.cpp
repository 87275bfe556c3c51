#include "ui/store/offers/UIHomeOfferPanel.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "base/Log.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/UIXpCacheData.h"
#include "ui/store/offers/OfferTime.h"
#include "ui/store/offers/OfferToDataHelper.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Enum<UIOfferType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<UIOfferData>& type) {
  type.field("offerType", &UIOfferData::offerType).required();
  type.field("textBgrColor", &UIOfferData::textBgrColor);
  type.field("offerBgr", &UIOfferData::offerBgr);
}
void describe(engine::Type<UIHomeOfferPanel>& type) {
  using T = UIHomeOfferPanel;
  type.field("homeOfferPresentQueue", &T::homeOfferPresentQueue_).fromParents();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("bgrImage", &T::bgrImage_).required();
  type.field("textBgr", &T::textBgr_).required();
  type.field("icardLayout", &T::icardLayout_).required();
  type.field("timeText", &T::timeText_).required();
  type.field("buyButton", &T::buyButton_).required();
  type.field("priceText", &T::priceText_).required();
  type.field("offerLayouts", &T::offerLayouts_).required();
  type.method("OnOfferClick", &T::OnOfferClick);
  type.method("OnPurchaseClick", &T::OnPurchaseClick);
}
static engine::Registered<UIHomeOfferPanel> registered;

// --- what is offered ---

void UIHomeOfferPanel::Initalize(kvlib::OfferSlot slot) {
  stop(announcement_);
  stop(countdown_);
  slot_ = slot;
  object().parent()->setActive(false);
  canvasGroup_->setAlpha(0);
  canvasGroup_->setInteractable(false);
  canvasGroup_->setBlocksTouches(false);
  offerType_ = UIOfferType::NONE;
  offer_ = nullptr;
  kvlib::GCore::get().getOfferManager().getOfferAtSlot(slot,
                                                       [this](std::shared_ptr<kvlib::BaseOffer> offer, bool isNew) {
                                                         if (offer && offer->getOfferType() != kvlib::OfferType::None)
                                                           Show(std::move(offer), isNew);
                                                       });
}

static UIOfferType GetOfferRarityType(const kvlib::ICard* card) {
  switch (card ? card->getRarity() : kvlib::Rarity::Common) {
    case kvlib::Rarity::Rare:
      return UIOfferType::OFFER_CARD_UP_RARE;
    case kvlib::Rarity::Epic:
      return UIOfferType::OFFER_CARD_UP_EPIC;
    case kvlib::Rarity::Legendary:
      return UIOfferType::OFFER_CARD_UP_LEGENDARY;
    default:
      return UIOfferType::OFFER_CARD_UP_COMMON;
  }
}

UIOfferType UIHomeOfferPanel::OfferTypeOf(kvlib::BaseOffer& offer) {
  switch (offer.getOfferType()) {
    case kvlib::OfferType::GoldCrystalsTokens: {
      const OfferToDataHelper::Currencies currencies = OfferToDataHelper::GetOfferCurrencies(offer);
      if (currencies.crystals > 0) return UIOfferType::OFFER_CRYSTALS;
      if (currencies.gold > 0) return UIOfferType::OFFER_GOLD;
      return currencies.tokens > 0 ? UIOfferType::OFFER_TOKENS : UIOfferType::NONE;
    }
    case kvlib::OfferType::Chests:
      return dynamic_cast<kvlib::ChestsOffer&>(offer).getRarity() == kvlib::Rarity::Legendary
                 ? UIOfferType::OFFER_LEGENDARY_CHESTS
                 : UIOfferType::OFFER_EPIC_CHESTS;
    case kvlib::OfferType::TrooperGun: {
      const kvlib::Text trooper = dynamic_cast<kvlib::TrooperGunOffer&>(offer).getTrooperId();
      return trooper == "k47"     ? UIOfferType::OFFER_GUN_TROOPER_1
             : trooper == "vaska" ? UIOfferType::OFFER_GUN_TROOPER_2
                                  : UIOfferType::OFFER_GUN_TROOPER_3;
    }
    case kvlib::OfferType::WeaponUp:
    case kvlib::OfferType::LevelUp:
      return GetOfferRarityType(OfferToDataHelper::GetUpgradeOfferReward(offer));
    default:
      base::Log::error("E ne... :" + offer.getOfferId());
      return UIOfferType::NONE;
  }
}

void UIHomeOfferPanel::Show(std::shared_ptr<kvlib::BaseOffer> offer, bool isNew) {
  offer_ = std::move(offer);
  object().parent()->setActive(true);
  offerType_ = OfferTypeOf(*offer_);
  InitOfferLayout();
  // What costs money is looked at first: only there the store says how much.
  buyButton_->setActive(offerType_ != UIOfferType::OFFER_CRYSTALS);
  priceText_->setText(engine::format("{0:N0}", offer_->getPriceInCrystals()));
  engine::tweenAlpha(*canvasGroup_, 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  canvasGroup_->setInteractable(true);
  canvasGroup_->setBlocksTouches(true);
  if (!uiInstance_->Manager() || !isActive()) return;
  countdown_ = start(CountDown());
  announcement_ = start(Announce(isNew));
}

void UIHomeOfferPanel::InitOfferLayout() {
  const auto layout = std::find_if(offerLayouts_.begin(), offerLayouts_.end(),
                                   [this](const UIOfferData& each) { return each.offerType == offerType_; });
  const bool hasLayout = layout != offerLayouts_.end();
  engine::Picture* picture = hasLayout ? layout->offerBgr : nullptr;
  bgrImage_->setPicture(picture);
  bgrImage_->object().setActive(picture != nullptr);
  if (hasLayout) textBgr_->setColor(layout->textBgrColor);
  bgrImage_->setNativeSize();
  const kvlib::ICard* card = OfferToDataHelper::GetUpgradeOfferReward(*offer_);
  icardLayout_->object().setActive(card != nullptr);
  if (card) InitICardLayout(*card);
}

// Gear stands in the middle; the muzzle of a weapon points at the edge, however long it is.
void UIHomeOfferPanel::InitICardLayout(const kvlib::ICard& card) {
  const engine::Vec2 place{card.getObjectType() == kvlib::ObjectType::Gear ? 0.5f : 1.0f, 0.5f};
  icardLayout_->setPicture(cardTileInfo_->GetCardSpriteById(card.getId()));
  icardLayout_->rect().setPivot(place);
  icardLayout_->rect().setAnchors(place);
  icardLayout_->rect().setAnchoredPosition({});
  icardLayout_->setNativeSize();
}

engine::Routine UIHomeOfferPanel::CountDown() {
  while (offer_ && offer_->getTimeLeft() > 0) {
    timeText_->setText(OfferTime(offer_->getTimeLeft()));
    co_await engine::realSeconds(1);
  }
  // Not from within this routine, which that stops.
  TimeController::ExecuteDelayedAction(this, [this] { Initalize(slot_); });
}

engine::Routine UIHomeOfferPanel::Announce(bool isNew) {
  UIScreenManagerMain* manager = uiInstance_->Manager();
  co_await engine::waitWhile([manager] { return manager->IsAnyScreenAnimating(); });
  co_await engine::nextFrame();
  const bool isBusy = openChestHelper_->IsOpeningChest() || openChestHelper_->IsStartingChest();
  if (isBusy || !isNew || !homeOfferPresentQueue_ ||
      manager->IsScreenOpen(uiInstance_->Screens().Get<UISpecialOfferScreen>())) {
    co_return;
  }
  homeOfferPresentQueue_->OnOfferShow(offerType_, offer_, this);
}

void UIHomeOfferPanel::OnScreenExit() {
  stop(countdown_);
  stop(announcement_);
  offer_ = nullptr;
}

void UIHomeOfferPanel::OnOfferClick() {
  ScreenRegistry& screens = uiInstance_->Screens();
  UIHomeScreen* home = screens.Get<UIHomeScreen>();
  if (offerType_ == UIOfferType::NONE || !offer_ || !home->MayLeave()) return;
  openOfferScreenBroker_->Open(uiInstance_->Manager(), home, screens.Get<UISpecialOfferScreen>(), nullptr,
                               home->HomeOfferContainerPos(), this);
}

// --- bought without a look at it ---

void UIHomeOfferPanel::OnPurchaseClick() {
  if (!offer_) return;
  const int price = offer_->getPriceInCrystals();
  if (userInfo_->Crystals() < price) return Buy(*offer_);  // the convert screen covers the gap
  // Another one may hang there before he has answered.
  const auto answer = [self = base::Ref(this), offer = offer_](bool confirmed) {
    if (self && confirmed) self->Buy(*offer);
  };
  uiInstance_->Manager()->OpenScreen(
      uiInstance_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(ConfirmType::CT_CRYSTALS, answer, false, price, OfferToDataHelper::GetOfferName(*offer_)),
      true);
}

void UIHomeOfferPanel::Buy(kvlib::BaseOffer& offer) {
  canvasGroup_->setInteractable(false);
  qp_ = offer.purchase();
  if (qp_->hasSuccess()) return OnFinalPurchaseSuccess(true);
  const auto onChange = [self = base::Ref(this)](bool succeeded) {
    if (self) self->OnFinalPurchaseSuccess(succeeded);
  };
  uiInstance_->Manager()->OpenScreen(uiInstance_->Screens().Get<UIConvertScreen>(),
                                     UIConvertScreenData(qp_, true, onChange, {}), true);
}

void UIHomeOfferPanel::OnFinalPurchaseSuccess(bool success) {
  if (!success) return canvasGroup_->setInteractable(true);
  const RewardData reward = OfferToDataHelper::GetRewardDataFromOffer(*qp_->getBaseOffer(), *xpCacheData_);
  UIPlayerStatusScreen& status = *uiInstancePlayerStats_->Screens().Get<UIPlayerStatusScreen>();
  if (reward.Crystals() == 0) status.UpdateCrystalsAmount(-1);
  if (reward.Gold() == 0) status.UpdateGoldAmount(-1);
  if (reward.Tokens() == 0) status.UpdateTokensAmount(-1);
  uiInstance_->Manager()->OpenScreen(uiInstance_->Screens().Get<UINewInAppPurchaseSuccessScreen>(), reward, true);
  Initalize(slot_);
}

}  // namespace KTV
