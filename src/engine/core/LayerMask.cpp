/*
 * Reads a layer mask from one name or a list of them; an empty list gives 0.
 */
#include "engine/core/LayerMask.h"

#include "engine/core/Layers.h"

namespace engine {

void ContentValue<LayerMask>::read(LayerMask& out, const Content& in, Linker&) {
  out.bits = 0;
  const auto add = [&](const Content& name) {
    const int layer = Layers::find(name.text());
    if (layer < 0) name.failUnknown("there is no layer '" + name.text() + "'", name.text(), Layers::names());
    // Repeated names change nothing; layers 0 and 3 give 1 + 8 = 9.
    out.bits |= 1u << layer;
  };
  if (!in.value.isList()) return add(in);
  for (const auto& entry : in.list()) add(in.of(entry));
}

}  // namespace engine
