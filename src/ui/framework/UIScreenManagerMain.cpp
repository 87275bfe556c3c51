/*
 * Covers the hub with an image while the base manager starts its screens, and tells widgets
 * through UIInstanceMain::isActive when they may update.
 */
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
  // A canvas set in the description is kept; only without one are the children searched. If no
  // child is marked, it stays null.
  if (!chestTransitionCanvas_) {
    if (const auto* marked = object().getInChildren<UIOverallChestCanvas>()) chestTransitionCanvas_ = marked->Canvas();
  }
}

engine::Routine UIScreenManagerMain::StartUp() {
  UIInstanceMain::isActive = false;
  initImage_->setActive(true);
  // Waits for the whole base start-up; the cover and the flag change only after it.
  co_await engine::finished(start(ScreenManagerBase::StartUp()));
  initImage_->setActive(false);
  UIInstanceMain::isActive = true;
}

}  // namespace KTV
