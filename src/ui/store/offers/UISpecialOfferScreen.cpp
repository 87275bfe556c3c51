/*
 * Shows one offer across the screen, by one of two paths. OnEnter looks at the screen data: with a
 * product in it, the prereg asset is loaded and filled with that product, otherwise a panel picked
 * by offer type is spawned from the pool into offersContainer_. Closing goes through the broker
 * while that is valid, and through the screen itself when it isn't. Once the exit animation is
 * over, the panel goes back to the pool and the home screen's queue is asked for the next offer.
 */
#include "ui/store/offers/UISpecialOfferScreen.h"

#include "GCore/economy/StoreManager.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/offers/UIHomeOfferLargePanel.h"
#include "ui/store/offers/UIStoreSpecialItemPanel.h"

namespace KTV {

void describe(engine::Type<UISpecialOfferScreen>& type) {
  using T = UISpecialOfferScreen;
  type.base<UIBaseMainScreen>();
  type.field("offersContainer", &T::offersContainer_).required();
  type.field("uIAssetLoaderBase", &T::uIAssetLoaderBase_).fromChildren().required();
  type.field("generalOfferPanel", &T::generalOfferPanel_).required();
  type.field("trooperGunOfferPanel", &T::trooperGunOfferPanel_).required();
  type.field("cardOfferPanel", &T::cardOfferPanel_).required();
  type.field("offerSound", &T::offerSound_);
}
static engine::Registered<UISpecialOfferScreen> registered;

UIHomeOfferLargePanel* UISpecialOfferScreen::TemplateFor(UIOfferType offerType) const {
  if (offerType == UIOfferType::NONE) return nullptr;
  // The choice rests on the order of the enum: trooper guns lie above the cards, and the cards
  // above the general offers. The highest range is tested first, so a new value gets its panel by
  // its place in the enum.
  if (offerType >= UIOfferType::OFFER_GUN_TROOPER_1) return trooperGunOfferPanel_;
  return offerType >= UIOfferType::OFFER_CARD_UP_COMMON ? cardOfferPanel_ : generalOfferPanel_;
}

void UISpecialOfferScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  if (!offerSound_.empty()) audioController_->PlayUISound(offerSound_);
  const auto& offer = NeededData<UIOfferScreenData>(data);
  // Set anew at each entry. While it is true, PerformBack does nothing.
  mustBeClaimed_ = offer.metaProduct != nullptr;
  if (mustBeClaimed_) return ShowPreregOffer(offer.metaProduct);
  UIHomeOfferLargePanel* original = TemplateFor(offer.offerType);
  if (!original) return;
  homeOfferLargePanel_ = &PoolManager::Spawn(*original, &offersContainer_->object());
  homeOfferLargePanel_->object().setScale(1);
  // Type and offer are captured by value, because the reference into the screen data may no longer
  // hold when the action runs.
  TimeController::ExecuteDelayedAction(homeOfferLargePanel_,
                                       [panel = homeOfferLargePanel_, type = offer.offerType, offer = offer.baseOffer] {
                                         panel->Initalize(type, offer);
                                       });
}

void UISpecialOfferScreen::ShowPreregOffer(std::shared_ptr<kvlib::MetaProduct> product) {
  // Only the one prereg product is let through; another id throws before any asset is asked for.
  if (product->id != kvlib::StoreManager::PRODUCT_PACK_PREREG) {
    throw std::logic_error("E NE E ISTINA! DOIDE : " + product->id);
  }
  uIAssetLoaderBase_->OnScreenEnter(uiInstance_, this, UIAssetType::PREREG_OFFER_CONTAINER,
                                    [this, product](UIAsset* instance) {
                                      instance->object().getInChildren<UIStoreSpecialItemPanel>()->Initalize(
                                          product, [this] { DisableButtonInput(); }, [this] { EnableButtonInput(); });
                                    });
}

void UISpecialOfferScreen::DisableButtonInput() {
  if (IsOpen()) UpdateInteractableState(false, false);
}
void UISpecialOfferScreen::EnableButtonInput() {
  if (IsOpen()) UpdateInteractableState(true, false);
}

void UISpecialOfferScreen::DoClose() {
  // A second call replaces the waiting routine, so two of them never try to close the screen side
  // by side.
  stop(closing_);
  closing_ = start(CloseOnceLanded());
}

engine::Routine UISpecialOfferScreen::CloseOnceLanded() {
  // Close is tried once a frame until it returns true. The wait also ends when the screen is
  // closed or the broker turns invalid.
  while (IsOpen() && openOfferScreenBroker_->isValid() && !openOfferScreenBroker_->Close())
    co_await engine::nextFrame();
  if (IsOpen() && !openOfferScreenBroker_->isValid()) PerformBack();
}

void UISpecialOfferScreen::PerformBack() {
  if (mustBeClaimed_) return;
  if (openOfferScreenBroker_->isValid()) {
    openOfferScreenBroker_->Close();
  } else {
    CloseSelf();
  }
}

void UISpecialOfferScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  uIAssetLoaderBase_->OnScreenExit();
  if (homeOfferLargePanel_) {
    homeOfferLargePanel_->OnScreenExit();
    // The member is cleared before the panel is despawned, so a later exit finds null and doesn't
    // return the same panel twice.
    PoolManager::Despawn(std::exchange(homeOfferLargePanel_, nullptr)->object());
  }
  if (openOfferScreenBroker_->isValid()) openOfferScreenBroker_->Close();  // others have closed the screen
  TimeController::ExecuteDelayedAction(this, [this] {
    uiInstance_->Screens().Get<UIHomeScreen>()->object().get<UIHomeOfferPresentQueue>()->PresentNextOfferIfNeeded();
  });
}

}  // namespace KTV
