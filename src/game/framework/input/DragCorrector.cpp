/*
 * Scales the event system's drag threshold with the screen's pixel density while enabled, and puts
 * the initial one back when disabled. The initial value must be read on creation, before enabling
 * overwrites it.
 */
#include "game/framework/input/DragCorrector.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"

namespace KTV {

void describe(engine::Type<DragCorrector>& type) {
  type.field("baseTH", &DragCorrector::baseTH_);
  type.field("basePPI", &DragCorrector::basePPI_);
}
static engine::Registered<DragCorrector> registered;

void DragCorrector::onCreate() {
  if (Instance() != this) return object().destroy();
  initialDragThreshold_ = engine::EventSystem::get().dragThreshold();
}

void DragCorrector::onEnable() {
  const int dpi = engine::Input::get() ? static_cast<int>(engine::Input::get()->dpi()) : 0;
  // Without an input the density counts as 0, and so does the threshold; a zero `basePPI_` also
  // gives 0 instead of a division by it.
  engine::EventSystem::get().setDragThreshold(basePPI_ ? baseTH_ * dpi / basePPI_ : 0);
}

void DragCorrector::onDisable() { engine::EventSystem::get().setDragThreshold(initialDragThreshold_); }

}  // namespace KTV
