#include "engine/core/Component.h"

#include "engine/core/Routines.h"
#include "engine/core/World.h"

namespace engine {

Component::~Component() {
  if (routines_) Routines::get().stopAll(*this);
}

void Component::setEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (created_) World::get().refresh(*this);
}

RoutineHandle Component::start(Routine routine) { return Routines::get().start(*this, std::move(routine)); }
void Component::stop(RoutineHandle routine) { Routines::get().stop(routine); }
void Component::stopAll() { Routines::get().stopAll(*this); }

}  // namespace engine
