/*
 * Adds the three particle settings of a shot to the fields that BulletBase already describes.
 */
#include "game/player/shots/Bullet.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<Bullet>& type) {
  type.base<BulletBase>();
  type.field("particleVelocity", &Bullet::particleVelocity_);
  type.field("particleEmissionMultiplier", &Bullet::particleEmissionMultiplier_);
  type.field("particleScale", &Bullet::particleScale_);
}

}  // namespace KTV
