#include "ui/framework/UIScreenManagerMain.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "ui/chests_cards/chests/UIOverallChestCanvas.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<UIScreenManagerMain>& type) {
  using T = UIScreenManagerMain;
  type.base<ScreenManagerBase>();
  type.field("chestTransitionCanvas", &T::chestTransitionCanvas_);
  type.field("initImage", &T::initImage_).required();
}
static engine::Registered<UIScreenManagerMain> registered;

void UIScreenManagerMain::onCreate() {
  ScreenManagerBase::onCreate();
  screens_.Find(object());
  if (!chestTransitionCanvas_) {
    if (const auto* marked = object().getInChildren<UIOverallChestCanvas>()) chestTransitionCanvas_ = marked->Canvas();
  }
}

// Every screen is there for one frame, behind a picture, so that its layout has run before anybody looks at it. Drawing
// them would load the pictures of the whole game at once.
engine::Routine UIScreenManagerMain::StartUp() {
  UIInstanceMain::isActive = false;
  co_await engine::nextFrame();
  initImage_->setActive(true);
  MainCanvas()->setVisible(false);
  screens_.SetActiveAll(true);
  screens_.InitializeAll(Instance());
  co_await engine::nextFrame();
  screens_.SetActiveAll(false);
  MainCanvas()->setVisible(true);
  co_await engine::finished(start(ScreenManagerBase::StartUp()));
  initImage_->setActive(false);
  UIInstanceMain::isActive = true;
}

}  // namespace KTV
