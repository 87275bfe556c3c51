#pragma once

#include <memory>

#include "engine/core/Asset.h"
#include "ui/framework/ScreenData.h"

namespace KTV {

// The offer whose hero the player is trying out: the home screen shows it again when he comes back.
class UITryTrooperGunData : public engine::Asset {
 public:
  using Offer = std::shared_ptr<kvlib::BaseOffer>;
  void Initalize(UIOfferType tryOfferType, Offer tryOffer) {
    tryOfferType_ = tryOfferType;
    tryOffer_ = std::move(tryOffer);
  }
  void Reset() { Initalize(UIOfferType::NONE, nullptr); }
  bool HasTryOffer() const { return tryOfferType_ != UIOfferType::NONE; }
  UIOfferType TryOfferType() const { return tryOfferType_; }
  const Offer& TryOffer() const { return tryOffer_; }

 private:
  UIOfferType tryOfferType_ = UIOfferType::NONE;
  Offer tryOffer_;
};

}  // namespace KTV
