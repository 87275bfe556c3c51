/*
 * Holds the screens and the target of a flight, and closes the detail screen either by toggling to
 * another or on its own. The tween doubles as the busy mark: while what Fly started is running,
 * Close refuses. Release drops the references and kills the tween.
 */
#include "ui/framework/ScreenBrokerBase.h"

#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

void ScreenBroker::Prepare(ScreenManagerBase* screenManager, ScreenAnimated* openScreen, ScreenAnimated* closeScreen,
                           engine::UiRect* objTargetParent) {
  screenManager_ = screenManager;
  openScreen_ = openScreen;
  closeScreen_ = closeScreen;
  objTargetParent_ = objTargetParent;
}

bool ScreenBroker::Close() {
  if (IsBusy()) return false;
  DoClose();
  return true;
}

void ScreenBroker::DoClose() {
  if (closeScreen_) {
    // The toggle queues closeScreen_, without data, ahead of other requests, and it opens once
    // openScreen_ has gone.
    screenManager_->ToggleScreen(openScreen_.get(), closeScreen_.get(), {}, true);
  } else if (screenManager_->IsScreenOpen(openScreen_.get())) {  // others may have closed it
    screenManager_->CloseScreen(openScreen_.get(), true);
  }
}

void ScreenBroker::Release() {
  Prepare(nullptr, nullptr, nullptr, nullptr);
  ReleaseTween();
}

void ScreenBroker::ReleaseTween() { tween_.kill(); }

void ScreenBroker::Fly(engine::Sequence flight, Action onComplete) {
  tween_ = flight.ease(engine::Ease::OutCubic)
               .owner(*this)
               .unscaled(TimeController::DevIgnoreUITimeScale)
               .onComplete(std::move(onComplete));
}

}  // namespace KTV
