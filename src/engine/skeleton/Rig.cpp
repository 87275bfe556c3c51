/*
 * Finds rigs by name through one shared store, which loads them with RigLoader, and finds the
 * animations within a rig.
 */
#include "engine/skeleton/Rig.h"

#include <algorithm>

#include "engine/core/Resources.h"
#include "engine/skeleton/RigLoader.h"

namespace engine {
namespace {

Resources<Rig>& rigs() {
  // Built at first use, so it doesn't depend on the order in which static objects of other files
  // are set up.
  static Resources<Rig> rigs("rig", RigLoader::load, RigLoader::bare);
  return rigs;
}

}  // namespace

Rig* Rig::get(const std::string& name) { return rigs().get(name); }
void Rig::forgetAll() { rigs().clear(); }
int Rig::failures() { return rigs().failures(); }

Rig& Rig::bare() {
  static const std::unique_ptr<Rig> rig = RigLoader::bare("none");
  return *rig;
}

const Animation* Rig::animation(std::string_view name) const {
  const auto found = std::find_if(animations_.begin(), animations_.end(),
                                  [name](const auto& animation) { return animation->name() == name; });
  return found == animations_.end() ? nullptr : found->get();
}

}  // namespace engine
