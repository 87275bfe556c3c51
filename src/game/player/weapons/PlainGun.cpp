#include "game/player/weapons/PlainGun.h"

#include "base/Rounding.h"
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/AudioController.h"
#include "game/framework/CameraStatistics.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PoolManager.h"
#include "game/framework/TimeController.h"
#include "game/levels/GameplayStats.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<PlainGun>& type) {
  type.base<WeaponBase>();
  type.field("cameraStatistics", &PlainGun::cameraStatistics_).onlyAsset().required();
  type.field("interval", &PlainGun::interval_);
  type.field("flash", &PlainGun::flash_);
  type.field("trail", &PlainGun::trail_);
}
static engine::Registered<PlainGun> registered;

constexpr float RANGE = 16;
constexpr float SHOT_SEEN = 0.06f;  // seconds

void PlainGun::Equip() {
  isEquipped_ = true;
  engine::Skeleton& hero = *PlayerStats::Instance()->SkeletonAnimation();
  if (!hero.rig().animation("rifle_idle")) return;  // a vehicle, which has no hands
  if (!skin_.empty()) hero.wear(skin_);
  hero.tracks().set(PlayerStats::Instance()->WeaponAnimationLayer(), "rifle_idle");
}

void PlainGun::Unequip() {
  isEquipped_ = isAttacking_ = false;
  engine::Skeleton& hero = *PlayerStats::Instance()->SkeletonAnimation();
  if (!skin_.empty()) hero.takeOff(skin_);
  hero.tracks().setEmpty(PlayerStats::Instance()->WeaponAnimationLayer());
}

void PlainGun::UpdateWeapon() {
  if (LevelController::Instance()->GameController()->GameState() != GameState::Gameplay) return;
  PlayerStats& player = *PlayerStats::Instance();
  const InputInformation& input = player.InputInformation();
  const bool wasAttacking = std::exchange(isAttacking_, input.HasFireInput() && player.IsAlive());
  if (!isAttacking_) {
    if (wasAttacking) {
      aim({1, 0});
      player.SkeletonAnimation()->tracks().set(player.WeaponAnimationLayer(), "rifle_idle");
    }
    return;
  }
  engine::Vec2 direction = input.AimDirection();
  if (direction == engine::Vec2()) {
    direction.x = player.IsFacingInDirection(CharacterFaceDirection::Right) ? 1.0f : -1.0f;
  }
  if (direction.x != 0) player.SetFacingDirection(direction.x > 0);
  aim({std::abs(direction.x), direction.y});
  if (TimeController::GameTime() >= nextShotTime_) fire(direction);
}

void PlainGun::aim(engine::Vec2 direction) {
  engine::Skeleton& hero = *PlayerStats::Instance()->SkeletonAnimation();
  const float angle = PlayerStats::Instance()->PlayerAimAngle = direction.angle();
  hero.bone("aim_torso").setAngle(angle * 0.35f);
  hero.bone("aim_arms").setAngle(angle * 0.65f);
  hero.bone("aim_head").setAngle(angle * 0.25f);
}

void PlainGun::fire(engine::Vec2 direction) {
  nextShotTime_ = TimeController::GameTime() + interval_;
  engine::Tracks& tracks = PlayerStats::Instance()->SkeletonAnimation()->tracks();
  tracks.set(PlayerStats::Instance()->WeaponAnimationLayer(), "rifle_attack").setMix(0);  // no shot at the ground
  tracks.queue(PlayerStats::Instance()->WeaponAnimationLayer(), "rifle_aim", true);
  if (audioController_) audioController_->PlayPlayerSound(attackSound_);

  GameplayAccuracyStats& accuracy = *LevelController::Instance()->GameplayAccuracyStats();
  accuracy.AddNewShot(getId());
  showShot(direction);
  engine::RayHit hits[16];
  static const uint32_t enemies = engine::Layers::mask({"EnemyBody"});
  const int count = engine::Physics::castRay(WeaponAimPoint(), direction, RANGE, enemies, hits);
  for (int i = 0; i < count; ++i) {
    EnemyController* enemy = hits[i].collider->object().getInParents<EnemyController>();
    if (!enemy || !enemy->IsAlive() || !isInSight(hits[i].point)) continue;
    accuracy.AddNewHit(getId(), TimeController::GameTime());
    enemy->TakeDamage(cardUpgradeInfo_->GetProperty(CardPropertyType::Damage).Value(), hits[i].point);
    break;
  }
}

// Nobody dies before the player has seen him come.
bool PlainGun::isInSight(engine::Vec2 point) const {
  return point.x > cameraStatistics_->LeftBoundX() && point.x < cameraStatistics_->RightBoundX();
}

void PlainGun::showShot(engine::Vec2 direction) const {
  engine::Object* muzzle = PlayerStats::Instance()->FirePointTransform();
  if (!muzzle) return;
  // The barrel is where this frame's aim brings it, not where the last one left it.
  PlayerStats::Instance()->SkeletonAnimation()->refresh();
  if (auto* follower = muzzle->get<engine::BoneFollower>()) follower->place();
  if (flash_) PoolManager::Despawn(PoolManager::Spawn(*flash_, muzzle), SHOT_SEEN);
  const engine::Quat turn = engine::Quat::aroundZ(direction.angle());
  if (trail_) PoolManager::Despawn(PoolManager::Spawn(*trail_, muzzle->worldPosition(), turn), SHOT_SEEN);
}

}  // namespace KTV
