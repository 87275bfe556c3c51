#pragma once

#include <memory>

#include "engine/core/Component.h"
#include "ui/framework/ScreenData.h"

namespace KTV {

// An offer on the home screen. Still without its looks.
class UIHomeOfferPanel : public engine::Component {
 public:
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  UIOfferType OfferType() const { return offerType_; }
  std::shared_ptr<kvlib::BaseOffer> Offer() const { return offer_; }

 private:
  friend void describe(engine::Type<UIHomeOfferPanel>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
  UIOfferType offerType_ = UIOfferType::NONE;
  std::shared_ptr<kvlib::BaseOffer> offer_;
};

}  // namespace KTV
