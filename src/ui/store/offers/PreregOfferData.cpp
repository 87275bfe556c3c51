#include "ui/store/offers/PreregOfferData.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/Type.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/store/offers/UIPreregMessageScreen.h"

namespace KTV {

void describe(engine::Type<PreregOfferData>& type) {
  type.field("uiInstancePermanent", &PreregOfferData::uiInstancePermanent_).onlyAsset();
}
static engine::Registered<PreregOfferData> registered;

bool PreregOfferData::CheckOfferMessage() {
  kvlib::StoreManager& store = kvlib::GCore::get().getStoreManager();
  if (!store.hasUnseenPreregOfferMessage()) return false;
  uiInstancePermanent_->Manager()->OpenScreen(uiInstancePermanent_->Screens().PreregMessageScreen(), {}, true);
  store.setPreregOfferMessageSeen();
  return true;
}

}  // namespace KTV
