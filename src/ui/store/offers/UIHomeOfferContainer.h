#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// The two places of the home screen for offers. A new player sees none.
class UIHomeOfferContainer : public engine::Component {
 public:
  static constexpr int OFFER_LEVEL_LIMIT = 9;  // the newest level must lie beyond it

  void Initalize();
  void OnScreenExit();

 private:
  friend void describe(engine::Type<UIHomeOfferContainer>& type);
  UIHomeOfferPanel *firstSlotPanel_ = nullptr, *secondSlotPanel_ = nullptr;
};

}  // namespace KTV
