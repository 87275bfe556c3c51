#include "ui/framework/UIScreenManagerPlayerStatus.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<UIScreenManagerPlayerStatus>& type) { type.base<ScreenManagerBase>(); }
static engine::Registered<UIScreenManagerPlayerStatus> registered;

void UIScreenManagerPlayerStatus::onCreate() {
  ScreenManagerBase::onCreate();
  screens_.Find(object());
}

engine::Routine UIScreenManagerPlayerStatus::StartUp() {
  co_await engine::nextFrame();
  screens_.SetActiveAll(true);
  screens_.InitializeAll(Instance());
  co_await engine::nextFrame();
  screens_.SetActiveAll(false);
  co_await engine::finished(start(ScreenManagerBase::StartUp()));
}

}  // namespace KTV
