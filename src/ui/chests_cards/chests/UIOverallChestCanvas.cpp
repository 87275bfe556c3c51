/*
 * Binds the component to the canvas on its own object, which has to have one.
 */
#include "ui/chests_cards/chests/UIOverallChestCanvas.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"

namespace KTV {

void describe(engine::Type<UIOverallChestCanvas>& type) {
  type.field("canvas", &UIOverallChestCanvas::canvas_).fromOwnObject().required();
}
static engine::Registered<UIOverallChestCanvas> registered;

}  // namespace KTV
