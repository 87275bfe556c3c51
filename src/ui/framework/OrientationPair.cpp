/*
 * Picks one of two objects by the current orientation of the screen and reads such a pair from
 * content.
 */
#include "ui/framework/OrientationPair.h"

#include "engine/core/Type.h"
#include "ui/framework/ScreenUtils.h"

namespace KTV {

// Reading and copying go by these fields, so a new member of the pair has to be described here or
// both leave it out.
void describe(engine::Type<OrientationPair>& type) {
  type.field("portrait", &OrientationPair::PortraitObject);
  type.field("landscape", &OrientationPair::LandscapeObject);
}

static bool isLandscape() { return ScreenUtils::ScreenOrientation() == ScreenOrientation::Landscape; }

// Asked anew at each call, so the answer should not be kept across a turn of the screen.
engine::Object* OrientationPair::SameOrientationObject() const {
  return isLandscape() ? LandscapeObject : PortraitObject;
}

engine::Object* OrientationPair::DifferentOrientationObject() const {
  return isLandscape() ? PortraitObject : LandscapeObject;
}

}  // namespace KTV

namespace engine {

using Pair = KTV::OrientationPair;

void ContentValue<Pair>::read(Pair& out, const Content& in, Linker& linker) {
  if (in.value.isObject()) return detail::readFields(typeOf<Pair>(), &out, in, linker);
  // A value that is no object is read twice, which makes both pointers name the same thing.
  ContentValue<Object*>::read(out.PortraitObject, in, linker);
  ContentValue<Object*>::read(out.LandscapeObject, in, linker);
}

void ContentValue<Pair>::copy(const Pair& from, Pair& to, const Remap& remap) {
  detail::copyFields(typeOf<Pair>(), &from, &to, remap);
}

}  // namespace engine
