/*
 * Watches the event system's selection and raises an event in the frame where it differs from the
 * remembered one; the selection found at the start raises none.
 */
#include "game/framework/input/NavigationController.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/ui/EventSystem.h"

namespace KTV {

static engine::Registered<NavigationController> registered;

void NavigationController::onStart() { previousSelectedObject_ = engine::EventSystem::get().selected(); }

void NavigationController::onFrame() {
  engine::Object* selected = engine::EventSystem::get().selected();
  engine::Object* previous = previousSelectedObject_.get();
  if (selected == previous) return;
  // Stored before listeners run, so a selection they make is seen as a new change next frame.
  previousSelectedObject_ = selected;
  OnSelectedObjectChanged.raise(previous, selected);
}

}  // namespace KTV
