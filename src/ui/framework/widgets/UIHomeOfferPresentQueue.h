#pragma once

#include <deque>
#include <memory>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/ScreenData.h"

namespace KTV {

// An offer that waits to be shown.
struct PendingHomeOffer {
  UIOfferType uIOfferType;
  std::shared_ptr<kvlib::BaseOffer> offer;
  base::Ref<UIHomeOfferPanel> homeOfferPanel;
};

// Shows each new offer of the home screen once by itself, one at a time, when nothing else is going on.
class UIHomeOfferPresentQueue : public engine::Component {
 public:
  void OnOfferShow(UIOfferType uIOfferType, std::shared_ptr<kvlib::BaseOffer> offer, UIHomeOfferPanel* offerPanel);
  void PresentNextOfferIfNeeded();
  bool HasPendingOffers() const { return !pendingOffers_.empty(); }

 private:
  bool MayShow() const;
  void Show(UIHomeOfferPanel* offerPanel);
  engine::Routine ShowOffer(base::Ref<UIHomeOfferPanel> offerPanel);

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<OpenOfferScreenBroker> offerScreenBroker_;
  std::deque<PendingHomeOffer> pendingOffers_;
  bool offerShown_ = false;
  engine::RoutineHandle presentation_;
};

}  // namespace KTV
