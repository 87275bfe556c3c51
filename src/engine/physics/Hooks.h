#pragma once

#include "engine/core/World.h"
#include "engine/physics/Collider.h"

namespace engine {

// Calls a hook on the components of the object that hears for the collider, as long as the collider stays switched on.
template <class Call>
void callHooks(Collider& collider, Hook hook, const char* name, const Call& call) {
  const auto& components = collider.hearer().components();
  for (size_t i = 0; i < components.size() && collider.isActive(); ++i) {
    Component& component = *components[i];
    if (component.isActive() && component.type().has(hook)) World::guarded(component, name, call);
  }
}

}  // namespace engine
