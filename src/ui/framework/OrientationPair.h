#pragma once

#include "engine/core/Content.h"
#include "engine/core/Object.h"

namespace KTV {

// Something that exists once for each orientation of the screen. In content '#Play' means the same object for both,
// { portrait: '#PlayTall', landscape: '#PlayWide' } two.
struct OrientationPair {
  engine::Object* PortraitObject = nullptr;
  engine::Object* LandscapeObject = nullptr;

  engine::Object* SameOrientationObject() const;  // as the screen stands now
  engine::Object* DifferentOrientationObject() const;
};
void describe(engine::Type<OrientationPair>& type);

}  // namespace KTV

template <>
struct engine::ContentValue<KTV::OrientationPair> {
  static void read(KTV::OrientationPair& out, const Content& in, Linker& linker);
  static void copy(const KTV::OrientationPair& from, KTV::OrientationPair& to, const Remap& remap);
};
