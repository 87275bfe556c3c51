/*
 * Describes the weapon component to the type system, its skeleton field marked to come from the
 * children.
 */
#include "game/enemies/EnemyWeaponController.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"

namespace KTV {

void describe(engine::Type<EnemyWeaponController>& type) {
  type.field("skeletonAnimation", &EnemyWeaponController::skeletonAnimation_).fromChildren();
}
static engine::Registered<EnemyWeaponController> registered;

}  // namespace KTV
