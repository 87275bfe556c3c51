#pragma once

#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// What the player gets for having signed up before the game was out.
class PreregOfferData : public engine::Asset {
 public:
  bool CheckOfferMessage();  // thanks him once; whether it did so now

 private:
  friend void describe(engine::Type<PreregOfferData>& type);
  UIInstancePermanent* uiInstancePermanent_ = nullptr;
};

}  // namespace KTV
