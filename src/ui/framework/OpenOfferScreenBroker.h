#pragma once

#include "ui/framework/ScreenBrokerBase.h"

namespace KTV {

// Flies an offer of the home screen into the special offer screen.
class OpenOfferScreenBroker : public ScreenBrokerBase<UIHomeOfferPanel> {
 public:
  ScreenAnimated* FromScreen() const { return fromScreen_.get(); }
  UIHomeScreen* FromHomeScreen() const { return fromHomeScreen_.get(); }
  bool isValid() const { return isValid_; }  // a panel is out
  void Release() override;

 protected:
  void DoOpen(ScreenAnimated* fromScreen) override;
  void DoClose() override;

 private:
  base::Ref<ScreenAnimated> fromScreen_;
  base::Ref<UIHomeScreen> fromHomeScreen_;
  engine::Vec3 originalPos_;
  base::Ref<engine::Object> originalParent_;
  bool isValid_ = false;
};

}  // namespace KTV
