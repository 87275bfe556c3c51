#include "ui/framework/UIInstancePermanent.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIInstancePermanent> registered;

void UIInstancePermanent::Initialize(ScreenManagerBase* manager) {
  UIInstanceBase::Initialize(manager);
  manager_ = dynamic_cast<UIScreenManagerMainPermanent*>(manager);
}

}  // namespace KTV
