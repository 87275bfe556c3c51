/*
 * Moves weapons that have left their owner's hand, either by a throw or by setting them down. For
 * a throw, Initialize sets up the body and pushes it once; from then on physics carries it,
 * OnUpdate at most turns it along its path, and Release brings it to rest. Setting down is
 * finished within Initialize. Neither behaviour stores anything about a weapon, so that many can
 * share one asset.
 */
#include "game/enemies/weapons/PhysicsForceDymanicBehaviour.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/Utils.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<PhysicsForceDymanicBehaviour>& type) {
  using Behaviour = PhysicsForceDymanicBehaviour;
  type.field("mass", &Behaviour::mass_);
  type.field("linearDrag", &Behaviour::linearDrag_);
  type.field("angularDrag", &Behaviour::angularDrag_);
  type.field("gravityScale", &Behaviour::gravityScale_);
  type.field("orientTowardsMovement", &Behaviour::orientTowardsMovement_);
  type.field("spin", &Behaviour::spin_);
  type.field("useEnemyDirectionVector", &Behaviour::useEnemyDirectionVector_);
  type.field("boneDirectionVector", &Behaviour::boneDirectionVector_);
  type.field("enemyDirectionVectorMultiplierFrom", &Behaviour::enemyDirectionVectorMultiplierFrom_);
  type.field("enemyDirectionVectorMultiplierTo", &Behaviour::enemyDirectionVectorMultiplierTo_);
  type.field("minFireForce", &Behaviour::minFireForce_);
  type.field("maxFireForce", &Behaviour::maxFireForce_);
  type.field("allowForceOppositeDirection", &Behaviour::allowForceOppositeDirection_);
  type.field("useVectorToPlayer", &Behaviour::useVectorToPlayer_);
  type.field("vectorToPlayerOriginBone", &Behaviour::vectorToPlayerOriginBone_);
  type.field("vectorToPlayerMultiplierFrom", &Behaviour::vectorToPlayerMultiplierFrom_);
  type.field("vectorToPlayerMultiplierTo", &Behaviour::vectorToPlayerMultiplierTo_);
}
static engine::Registered<PhysicsForceDymanicBehaviour> registeredPhysicsForce;

void describe(engine::Type<StaticDynamicBehaviour>& type) {
  type.field("placeOnGround", &StaticDynamicBehaviour::placeOnGround_);
}
static engine::Registered<StaticDynamicBehaviour> registeredStatic;

void PhysicsForceDymanicBehaviour::Initialize(EnemyWeaponController& weapon) {
  engine::Body& body = *weapon.WeaponRigidbody();
  body.setKind(engine::Body::Kind::Dynamic);
  body.setMass(mass_);
  body.setDrag(linearDrag_);
  body.setSpinDrag(angularDrag_);
  body.setGravityScale(gravityScale_);
  const engine::Vec2 push = force(weapon);
  body.push(push);
  // The spin runs against the sign of the push, so the weapon rolls forwards: a spin of 360
  // becomes -360, clockwise, for a push to the right. A push straight up counts as one to the
  // left.
  if (spin_ != 0) body.setSpin(push.x > 0 ? -spin_ : spin_);
}

engine::Vec2 PhysicsForceDymanicBehaviour::force(const EnemyWeaponController& weapon) const {
  base::MersenneTwister& random = base::sharedRandom();
  const EnemyController* owner = weapon.Owner();
  const float along = owner ? owner->VisualComponent()->GetForwardVector().x : 0;
  // Compares only the horizontal signs, with zero counted as positive: a force of x 3 points back
  // for an owner that faces x -1.
  const auto pointsBack = [along](engine::Vec2 force) { return (force.x >= 0) != (along >= 0); };
  const auto strength = [&] {
    return random.range(enemyDirectionVectorMultiplierFrom_, enemyDirectionVectorMultiplierTo_);
  };
  // A named bone wins over all other settings, and its direction is used as the pose gives it,
  // without a check against the facing.
  if (owner && !boneDirectionVector_.empty()) {
    const engine::Bone bone = owner->SkeletonAnimation()->bone(boneDirectionVector_);
    return SkeletonExtensions::KTV_GetBoneDirection(bone).xy() * strength();
  }
  if (owner && useEnemyDirectionVector_) {
    const engine::Vec2 force = owner->object().right().xy() * strength();
    // The whole vector is turned round here, height included, unlike the fixed force below, which
    // only swaps its sides.
    return pointsBack(force) ? -force : force;
  }
  const EnemyController* creator = weapon.Creator();
  // The target comes from the creator but the origin bone from the owner, so both are needed;
  // otherwise the fixed force is used.
  const IFriendly* target = creator ? creator->CurrentFriendlyTarget() : nullptr;
  if (owner && useVectorToPlayer_ && target) {
    const engine::Bone bone = owner->SkeletonAnimation()->bone(vectorToPlayerOriginBone_);
    // The way is not normalised: from (1, 2) to a head at (7, 4) it is (6, 2), and a multiplier of
    // 0.5 makes that a push of (3, 1).
    const engine::Vec2 way = target->PlayerHeadCentre()->worldPosition().xy() - bone.worldPosition();
    return way * random.range(vectorToPlayerMultiplierFrom_, vectorToPlayerMultiplierTo_);
  }
  // One draw serves both components, so the force lies on the line between the two limits: (2, 4)
  // and (6, 8) with 0.25 give (3, 5). For an owner facing left that becomes (-3, 5), which keeps
  // the height of the throw.
  engine::Vec2 force = engine::lerp(minFireForce_, maxFireForce_, random.range(0.0f, 1.0f));
  if (owner && !allowForceOppositeDirection_ && pointsBack(force)) force.x = -force.x;
  if (owner && Utils::IsUpsideDown(owner->object())) force.y = -force.y;
  return force;
}

bool PhysicsForceDymanicBehaviour::OnUpdate(EnemyWeaponController& weapon) {
  const engine::Vec2 velocity = weapon.WeaponRigidbody()->velocity();
  // A weapon almost at rest has no usable direction and keeps its last rotation.
  if (orientTowardsMovement_ && velocity.length() > 1e-5f) {
    // Held by a figure that faced the other way, it is mirrored: then its lower end is the upper one.
    const bool isMirrored = weapon.object().scale().y < 0;
    // Flying right, at angle 0, it is turned by 90 degrees, which brings its lower end to the
    // right; a mirrored one needs -90 for the same result.
    weapon.object().setWorldRotation(engine::Quat::aroundZ(velocity.angle() + (isMirrored ? -90.0f : 90.0f)));
  }
  // The flight never ends by itself; something else has to let go of the weapon.
  return true;
}

void PhysicsForceDymanicBehaviour::Release(EnemyWeaponController& weapon) {
  // Speed left from the throw is cleared before the body leaves the physics-driven kind.
  weapon.WeaponRigidbody()->stop();
  weapon.WeaponRigidbody()->setKind(engine::Body::Kind::Moved);
}

void StaticDynamicBehaviour::Initialize(EnemyWeaponController& weapon) {
  weapon.WeaponRigidbody()->setKind(engine::Body::Kind::Moved);
  const engine::Vec3 place = weapon.object().worldPosition();
  // Ground level is height 0. Rotation and scale are reset as well, so no tilt or mirroring from
  // the hand remains.
  weapon.object().setWorldPosition({place.x, placeOnGround_ ? 0 : place.y});
  weapon.object().setWorldRotation({});
  weapon.object().setScale(1);
}

}  // namespace KTV
