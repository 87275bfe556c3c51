#pragma once

#include "engine/core/Asset.h"
#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

// The way to one of the screen managers and its screens, for everybody.
class UIInstanceBase : public engine::Asset {
 public:
  ScreenManagerBase* Manager() const { return manager_.get(); }  // none before it was created
  ScreenRegistry& Screens() const { return manager_->Screens(); }
  void Initialize(ScreenManagerBase* manager) { manager_ = manager; }

 private:
  base::Ref<ScreenManagerBase> manager_;
};

}  // namespace KTV
