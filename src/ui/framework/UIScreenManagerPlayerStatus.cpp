#include "ui/framework/UIScreenManagerPlayerStatus.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIScreenManagerPlayerStatus>& type) { type.base<ScreenManagerBase>(); }
static engine::Registered<UIScreenManagerPlayerStatus> registered;

void UIScreenManagerPlayerStatus::onCreate() {
  ScreenManagerBase::onCreate();
  screens_.Find(object());
}

engine::Routine UIScreenManagerPlayerStatus::StartUp() { return StartUpWith(screens_); }

}  // namespace KTV
