/*
 * Reports the companion's damage per second as the gear's damage, so the per-use and per-second
 * figures inherited from GearBase build on it through the virtual GetDamage.
 */
#include "game/player/gear/AutoAimCompanionGear.h"

#include "engine/core/Type.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/companions/AutoAimCompanion.h"

namespace KTV {

void describe(engine::Type<AutoAimCompanionGear>& type) {
  type.base<ThrownGear>();
  type.field("autoAimCompanion", &AutoAimCompanionGear::autoAimCompanion_).required();
}
static engine::Registered<AutoAimCompanionGear> registered;

float AutoAimCompanionGear::GetDamage(ValueType valueType, int specificLevel) {
  return autoAimCompanion_->GetDamagePerSecond(valueType, specificLevel);
}

}  // namespace KTV
