#pragma once

#include "ui/framework/UIInstanceBase.h"
#include "ui/framework/UIScreenManagerMainPermanent.h"

namespace KTV {

// The way to the HUD of the levels and what else lies over all of the game.
class UIInstancePermanent : public UIInstanceBase {
 public:
  UIScreenManagerMainPermanent* Manager() const { return manager_.get(); }
  ScreenRegistry& Screens() const { return manager_->Screens(); }

  void Initialize(ScreenManagerBase* manager) override;

 private:
  base::Ref<UIScreenManagerMainPermanent> manager_;
};

}  // namespace KTV
