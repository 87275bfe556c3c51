/*
 * Shows the pre-registration message and offers the product that belongs to it. Both checks ask
 * the store manager and return true only if they had something to show, so a caller can go on to
 * something else on false.
 */
#include "ui/store/offers/PreregOfferData.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/MetaProductOffer.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/Type.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/store/offers/UIPreregMessageScreen.h"

namespace KTV {

static engine::Registered<PreregOfferData> registered;

bool PreregOfferData::CheckOfferMessage() {
  kvlib::StoreManager& store = kvlib::GCore::get().getStoreManager();
  if (!store.hasUnseenPreregOfferMessage()) return false;
  uiInstancePermanent_->Screens().Get<UIPreregMessageScreen>()->OpenScreenWithPreregMessage();
  // Marks the message as seen once its screen is opened, so that the next check doesn't open it
  // again.
  store.setPreregOfferMessageSeen();
  return true;
}

bool PreregOfferData::CheckDisplayOfferOnHomeScreen(const Show& showCB) {
  const std::shared_ptr<kvlib::MetaProduct> product =
      kvlib::GCore::get().getStoreManager().getPreregOfferReadyForConsumption();
  if (!product) return false;
  // Runs before this method returns, so the product has already been passed on when the caller
  // sees true.
  showCB(product);
  return true;
}

}  // namespace KTV
