/*
 * Finds the colour for a way to fight in a list of pairs that belongs to the asset.
 */
#include "ui/home/modes/RejimColorData.h"

#include "engine/core/Type.h"
#include "game/levels/CoreEnums.h"

namespace KTV {

void describe(engine::Type<RejimToColor>& type) {
  type.field("rejimiType", &RejimToColor::rejimiType);
  type.field("color", &RejimToColor::color);
}
void describe(engine::Type<RejimColorData>& type) {
  type.field("rejimToColorData", &RejimColorData::rejimToColorData_);
}
static engine::Registered<RejimColorData> registered;

engine::Color RejimColorData::GetRejimColor(kvlib::RejimManager::RejimiType type) const {
  // Goes through the list in order, so of two entries for one type the first counts.
  for (const RejimToColor& each : rejimToColorData_) {
    if (each.rejimiType == type) return each.color;
  }
  // The alpha is 1: a type without an entry is drawn in solid black and doesn't vanish.
  return {0, 0, 0, 1};
}

}  // namespace KTV
