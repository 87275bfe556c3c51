#pragma once

#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// The way to one of the screen managers, for everybody.
class UIInstanceBase : public engine::Asset {
 public:
  ScreenManagerBase* Manager() const { return manager_.get(); }  // none before it was created
  virtual void Initialize(ScreenManagerBase* manager);

 private:
  base::Ref<ScreenManagerBase> manager_;
};

}  // namespace KTV
