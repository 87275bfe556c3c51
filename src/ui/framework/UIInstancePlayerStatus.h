#pragma once

#include "ui/framework/UIInstanceBase.h"
#include "ui/framework/UIScreenManagerPlayerStatus.h"

namespace KTV {

// The way to the status bar.
class UIInstancePlayerStatus : public UIInstanceBase {
 public:
  UIScreenManagerPlayerStatus* Manager() const { return manager_.get(); }
  ScreenRegistry& Screens() const { return manager_->Screens(); }

  void Initialize(ScreenManagerBase* manager) override;

 private:
  base::Ref<UIScreenManagerPlayerStatus> manager_;
};

}  // namespace KTV
