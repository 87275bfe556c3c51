#include "ui/framework/UIInstancePlayerStatus.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIInstancePlayerStatus> registered;

void UIInstancePlayerStatus::Initialize(ScreenManagerBase* manager) {
  UIInstanceBase::Initialize(manager);
  manager_ = dynamic_cast<UIScreenManagerPlayerStatus*>(manager);
}

}  // namespace KTV
