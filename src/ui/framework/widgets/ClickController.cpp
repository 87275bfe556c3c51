/*
 * Counts taps and raises an event for one, two or three. One or two taps are reported only after
 * timeLimit_ has passed without another, the third at once.
 */
#include "ui/framework/widgets/ClickController.h"

#include "engine/ui/EventTrigger.h"

namespace KTV {

void describe(engine::Type<ClickController>& type) {
  using T = ClickController;
  type.field("timeLimit", &T::timeLimit_);
  type.field("onAtLeastOneClick", &T::atLeastOneClick_);
  type.field("onSingleClick", &T::singleClick_);
  type.field("onDoubleClick", &T::doubleClick_);
  type.field("onTripleClick", &T::tripleClick_);
}
static engine::Registered<ClickController> registered;

void ClickController::onStart() {
  auto* trigger = get<engine::EventTrigger>();
  if (!trigger) trigger = &object().add<engine::EventTrigger>();
  trigger->on(engine::EventTrigger::Kind::Up).add({*this, [this](engine::PointerEvent&) { onClick(); }});
}

// Taps counted before the object was hidden must not add to those made after.
void ClickController::onDisable() { clickCount_ = 0; }

static void raise(base::Event<>& event, const engine::Binding& binding) {
  if (binding) binding();
  event.raise();
}

void ClickController::onClick() {
  ++clickCount_;
  if (clickCount_ == 1) raise(onAtLeastOneClick, atLeastOneClick_);
  // Each tap restarts the wait. With 0.25 seconds, taps at 0 and 0.1 give a double click at 0.35.
  stop(delayedClick_);
  if (clickCount_ < 3) {
    delayedClick_ = start(RaiseLater(clickCount_));
  } else {
    clickCount_ = 0;
    raise(onTripleClick, tripleClick_);
  }
}

engine::Routine ClickController::RaiseLater(int clicks) {
  co_await engine::seconds(timeLimit_);
  // Cleared before the event, so that a listener already finds a new series begun.
  clickCount_ = 0;
  if (clicks == 1) {
    raise(onSingleClick, singleClick_);
  } else {
    raise(onDoubleClick, doubleClick_);
  }
}

}  // namespace KTV
