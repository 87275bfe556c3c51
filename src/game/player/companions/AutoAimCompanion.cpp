/*
 * Runs a companion that aims and fires on its own, from spawn to despawn. A derived kind calls
 * startAiming, which starts a loop that on each frame first picks or keeps a target and then turns
 * the aim bone towards the point where a shot should meet it. Once the bone points there, Attack
 * is tried on every frame, and CanAttack holds it back to one volley per length of the attack
 * animation. Attack, idle and hide animations share one layer, so the loop has to stop before the
 * hide animation plays. Objects are pooled, so OnSpawn and OnDespawn clear what an earlier life
 * left behind.
 */
#include "game/player/companions/AutoAimCompanion.h"

#include "base/Random.h"
#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/MuzzleFlashAnimation.h"

namespace KTV {

void describe(engine::Type<AutoAimCompanion>& type) {
  using T = AutoAimCompanion;
  type.base<BulletBase>();
  type.field("attackAnimationLayer", &T::attackAnimationLayer_);
  type.field("staticAnimationLayer", &T::staticAnimationLayer_);
  type.field("aimDegreesPerSecond", &T::aimDegreesPerSecond_);
  type.field("bulletsPerShot", &T::bulletsPerShot_);
  type.field("spreadHalfAngle", &T::spreadHalfAngle_);
  type.field("canRotateDownwards", &T::canRotateDownwards_);
  type.field("bulletPrefab", &T::bulletPrefab_).required();
  type.field("aimRange", &T::aimRange_);
  type.field("muzzleFlashAnimationPrefab", &T::muzzleFlashAnimationPrefab_);
  type.field("idleAnimationKey", &T::idleAnimationKey_);
  type.field("staticAnimationKey", &T::staticAnimationKey_);
  type.field("attackAnimationKey", &T::attackAnimationKey_).required();
  type.field("hideAnimationKey", &T::hideAnimationKey_);
  type.field("aimBoneName", &T::aimBoneName_).required();
  type.field("firePointBoneNames", &T::firePointBoneNames_).required();
  type.field("firePointBackBoneNames", &T::firePointBackBoneNames_).required();
  type.field("companionSkeletonDataAsset", &T::companionSkeletonDataAsset_).required();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("aliveSound", &T::aliveSound_);
  type.field("attackSound", &T::attackSound_);
}

// How far the gun may still be off the wanted direction when it fires.
constexpr float ON_TARGET = 0.5f;  // degrees
constexpr float HALF_TURN_TOLERANCE = 0.01f;

// A zero vector has no direction, so the angle counts as 0 instead of being computed from a
// meaningless one.
static float unsignedAngle(engine::Vec2 a, engine::Vec2 b) {
  return a == engine::Vec2() || b == engine::Vec2() ? 0 : std::abs(engine::angleBetween(a.angle(), b.angle()));
}

// --- what it is worth ---

float AutoAimCompanion::Lifetime() const {
  // Without a card, or with a card that has no Duration, the answer is 0 and OnSpawn sets no
  // timer.
  const bool ends = cardUpgradeInfo_ && cardUpgradeInfo_->HasProperty(CardPropertyType::Duration);
  return ends ? cardUpgradeInfo_->GetProperty(CardPropertyType::Duration).Value() : 0;
}

// The attack animation's length is the time between attacks, so a longer animation also means
// slower fire and less damage per second.
float AutoAimCompanion::AttackSpeedUncached() const {
  return companionSkeletonDataAsset_->animation(attackAnimationKey_)->length();
}

float AutoAimCompanion::GetDamagePerSecond(CardUpgradePropertyValueType valueType, int specificLevel) const {
  const float damage =
      bulletPrefab_->CardUpgradeInfo()->GetProperty(CardPropertyType::Damage).GetValue(valueType, specificLevel);
  return damage * static_cast<float>(bulletsPerShot_) / AttackSpeedUncached();
}

int AutoAimCompanion::GetDamagePerSecondInt(CardUpgradePropertyValueType valueType, int specificLevel) const {
  return base::roundEven(GetDamagePerSecond(valueType, specificLevel));
}

// --- life ---

void AutoAimCompanion::onCreate() { attackSpeedCached_ = AttackSpeedUncached(); }

// SpawnBullets picks from both lists with the same index, so the names must be in matching order
// and the back list must be at least as long as the other.
void AutoAimCompanion::onStart() {
  aimBone_ = skeletonAnimation_->bone(aimBoneName_);
  for (const std::string& name : firePointBoneNames_) firePointBones_.push_back(skeletonAnimation_->bone(name));
  for (const std::string& name : firePointBackBoneNames_) firePointBackBones_.push_back(skeletonAnimation_->bone(name));
}

void AutoAimCompanion::OnSpawn() {
  BulletBase::OnSpawn();
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  // Clears the layer at once, since a hide or attack animation from the last life may still be on
  // it.
  tracks.setEmpty(attackAnimationLayer_, 0);
  forgetTarget();
  // The wait for the first shot counts from game time 0, so with an attack of 0.5 seconds the
  // companion may fire as soon as the game clock has passed 0.5.
  lastAttackTime_ = 0;
  // One that comes facing left is drawn mirrored, not turned.
  const engine::Vec3 turn = object().worldRotation().eulerAngles();
  // The angle is compared with a tolerance because it comes out of a conversion from a quaternion
  // and need not be exactly 180.
  const bool isTurned = std::abs(turn.y - 180) < HALF_TURN_TOLERANCE;
  if (isTurned) object().setWorldRotation(engine::Quat::euler({turn.x, 0, turn.z}));
  skeletonAnimation_->setFlipped(isTurned);
  const engine::TrackEntry* pose = tracks.current(staticAnimationLayer_);
  // A pose that is already playing goes on, instead of starting again from its first frame.
  if (!staticAnimationKey_.empty() && !(pose && pose->name() == staticAnimationKey_)) {
    tracks.set(staticAnimationLayer_, staticAnimationKey_, true);
  }
  if (Lifetime() > 0) hideTween_ = engine::callAfter(Lifetime(), [this] { Hide(); }).owner(*this);
  audioController_->PlaySoundGroupAndForget(aliveSound_, &object(), true);
}

// Stops the aim loop first, because it sets idle and attack animations on the same layer. They
// would replace the hide animation, whose end is what brings the despawn. Without a hide animation
// the object goes back to the pool at once.
void AutoAimCompanion::Hide() {
  stop(aimAtTargetCoroutine_);
  if (hideAnimationKey_.empty()) return PoolManager::Despawn(object());
  engine::TrackEntry& hide = skeletonAnimation_->tracks().set(attackAnimationLayer_, hideAnimationKey_, false);
  hide.complete.add(base::method<&AutoAimCompanion::OnHideAnimationEnd>(this));
}

void AutoAimCompanion::OnHideAnimationEnd(engine::TrackEntry& entry) {
  // Takes itself off before the object returns to the pool, so one hide leads to one despawn.
  entry.complete.remove(base::method<&AutoAimCompanion::OnHideAnimationEnd>(this));
  PoolManager::Despawn(object());
}

void AutoAimCompanion::OnDespawn() {
  BulletBase::OnDespawn();
  // If the companion is taken back early, the timer is still running and would otherwise hide it
  // in its next life.
  hideTween_.kill();
  aimBone_.setAngle(0);
  stop(aimAtTargetCoroutine_);
  audioController_->StopSoundGroup(aliveSound_, &object(), true);
}

// --- aim ---

void AutoAimCompanion::startAiming() { aimAtTargetCoroutine_ = start(AimAtTargetCoroutine()); }

// Waits a frame before the first step, so nothing is aimed or fired inside the call that starts
// it. The target is checked before the turn, so the turn works with a target confirmed in the same
// frame.
engine::Routine AutoAimCompanion::AimAtTargetCoroutine() {
  for (;;) {
    co_await engine::nextFrame();
    UpdateAimTarget();
    RotateTowardsAimTarget();
  }
}

// Also empties the velocity history, which makes the average velocity zero until new samples
// arrive.
void AutoAimCompanion::forgetTarget() {
  aimTargetEnemy_ = {};
  aimTargetCollider_ = nullptr;
  aimTargetEnemyPreviousPosition_ = {};
  previousAimTargetVelocities_.clear();
}

void AutoAimCompanion::UpdateAimTarget() {
  // A target is kept while it lives and the collider aimed at is enabled, even if another enemy
  // comes closer or this one leaves the range.
  if (aimTargetEnemy_ && aimTargetEnemy_->IsAlive() && aimTargetCollider_ && aimTargetCollider_->isEnabled()) return;
  const float x = object().worldPosition().x;
  EnemyAsset* enemy = spawnedEnemiesInfo_->GetClosestEnemy(x, true);
  // Range is measured along x only. With a range of 5, a companion at x 6 ignores an enemy at x
  // 12, however high either of them is. No farther enemy is tried instead, as the others are no
  // closer.
  if (enemy && aimRange_ > 0 && std::abs(enemy->object().worldPosition().x - x) > aimRange_) enemy = nullptr;
  const auto hit = enemy ? enemy->GetRaycastHitOnRandomBodyPart() : std::nullopt;
  // If no body part can be hit, the companion has no target for this frame and looks again on the
  // next.
  if (!hit) return forgetTarget();
  aimTargetEnemy_ = enemy;
  aimTargetCollider_ = hit->collider;
  // Starting from the enemy's present place keeps the first velocity sample from spanning the jump
  // between two targets.
  aimTargetEnemyPreviousPosition_ = enemy->object().worldPosition().xy();
}

engine::Vec2 AutoAimCompanion::GetAverageAimTargetVelocitiy() const {
  Vec2 sum;
  for (const Vec2 velocity : previousAimTargetVelocities_) sum += velocity;
  // With no samples the zero sum is returned, which avoids a division by zero and means no lead.
  return previousAimTargetVelocities_.empty() ? sum : sum / static_cast<float>(previousAimTargetVelocities_.size());
}

void AutoAimCompanion::RotateTowardsAimTarget() {
  if (!aimTargetEnemy_) {
    const engine::TrackEntry* current = skeletonAnimation_->tracks().current(attackAnimationLayer_);
    // Set only when it isn't playing yet, or the idle animation would restart on every frame.
    if (!idleAnimationKey_.empty() && !(current && current->name() == idleAnimationKey_)) {
      skeletonAnimation_->tracks().set(attackAnimationLayer_, idleAnimationKey_, true);
    }
    return;
  }

  const Vec2 enemyPosition = aimTargetEnemy_->object().worldPosition().xy();
  if (const float passed = TimeController::PreviousFrameDeltaTime(); passed > 0) {  // 0 while the game is paused
    previousAimTargetVelocities_.push_back((enemyPosition - aimTargetEnemyPreviousPosition_) / passed);
    // Keeps the latest ten samples, so that one jerky frame changes the lead only a little.
    if (previousAimTargetVelocities_.size() > AIM_TARGET_VELOCITIES_COUNT) previousAimTargetVelocities_.pop_front();
  }
  aimTargetEnemyPreviousPosition_ = enemyPosition;

  // Where the enemy will be when a shot arrives.
  const Vec2 from = aimBone_.worldPosition(), target = aimTargetCollider_->object().worldPosition().xy();
  const float speed = bulletPrefab_->AverageSpeed();
  // The lead is the average velocity times the flight time over the present distance. At distance
  // 10 and bullet speed 20 the flight takes 0.5 seconds, so an enemy moving at -2 along x is aimed
  // at 1 unit to its left. A bullet speed of 0 gives no lead.
  Vec2 lead = target + GetAverageAimTargetVelocitiy() * (speed > 0 ? distance(from, target) / speed : 0);
  const SceneEnvironment* scene = sceneEnvironmentInfo_->SceneEnvironment();
  // An enemy moving up or down quickly could otherwise put the point below height 0 or above the
  // ceiling.
  lead.y = std::clamp(lead.y, 0.0f, scene ? scene->CeilingPosition() : SceneEnvironment::CEILING_POSITION_Y);
  OnAimTargetLeadPositionAquired(from, lead);

  // Read after the hook above, since an override may flip the skeleton there.
  const float now = aimBone_.worldAngle();
  const Vec2 pointing{std::cos(now / engine::DEGREES), std::sin(now / engine::DEGREES)};
  const Vec2 way = (lead - from).normalized();
  Vec2 aim = way;
  // The sum of the two unit vectors points to the middle of the shorter arc between them. If it
  // points down, the gun would swing through the ground side, so it heads straight up first. With
  // the gun at 170 degrees and the enemy at -20, the short way of 170 degrees leads below, so the
  // gun rises until the short way leads over the top.
  if (!canRotateDownwards_ && unsignedAngle(pointing, way) > 90 && (pointing + way).y < 0) aim = {0, 1};
  const float step = aimDegreesPerSecond_ * TimeController::DeltaTime();
  // Limits the turn in both directions. At 360 degrees per second and a frame of 1/60 second, it
  // is at most 6 degrees.
  const float turn = aim == Vec2() ? 0 : std::clamp(engine::angleBetween(now, aim.angle()), -step, step);
  // The angle so far is in world terms, so the object's own turn is taken off before it is
  // converted for the bone.
  aimBone_.setAngle(aimBone_.localAngle(now + turn - object().place().axisX.xy().angle()));
  const Vec2 turned{std::cos((now + turn) / engine::DEGREES), std::sin((now + turn) / engine::DEGREES)};
  // Compares with the way to the enemy and not with aim, so passing straight up on a detour
  // doesn't fire.
  if (unsignedAngle(turned, way) < ON_TARGET) Attack();
}

// --- fire ---

bool AutoAimCompanion::CanAttack() const {
  if (gameController_->GameState() != GameState::Gameplay) return false;
  if (TimeController::GameTime() < lastAttackTime_ + attackSpeedCached_) return false;
  const Level* level = LevelController::Instance()->CurrentLevel();
  const TutorialControllerInfo* info = level ? level->TutorialControllerInfo() : nullptr;
  return !info || (info->TutorialController() && info->TutorialController()->IsComplete());
}

void AutoAimCompanion::Attack() {
  if (!CanAttack()) return;
  lastAttackTime_ = TimeController::GameTime();
  skeletonAnimation_->tracks().set(attackAnimationLayer_, attackAnimationKey_, false);
  // SpawnBullets reads positions and angles from the bones, so the skeleton must take on the new
  // aim and animation first.
  skeletonAnimation_->refresh();
  SpawnBullets();
}

void AutoAimCompanion::SpawnBullets() {
  const engine::Vec3 scale = PlayerStats::Instance()->GetAttackLocalScale();
  for (int i = 0; i < bulletsPerShot_; ++i) {
    // Bullets go round the muzzles in turn: five bullets from two muzzles use 0, 1, 0, 1, 0.
    const size_t muzzle = static_cast<size_t>(i) % firePointBones_.size();
    const engine::Quat rotation = engine::Quat::aroundZ(firePointBones_[muzzle].worldAngle());
    if (muzzleFlashAnimationPrefab_) {
      PoolManager::Spawn(*muzzleFlashAnimationPrefab_, firePointBones_[muzzle].worldPosition(), rotation,
                         [](MuzzleFlashAnimation& flash) { flash.Initialize(false); })
          .object()
          .setScale(scale);
    }
    const float spread = base::sharedRandom().range(-spreadHalfAngle_, spreadHalfAngle_);
    // The bullet starts at the back bone but takes its direction from the front one, where the
    // flash is. Each bullet draws its own spread.
    PoolManager::Spawn(*bulletPrefab_, firePointBackBones_[muzzle].worldPosition(),
                       rotation * engine::Quat::aroundZ(spread),
                       [this](BulletBase& bullet) { bullet.Initialize(ShotTime()); })
        .object()
        .setScale(scale);
  }
  audioController_->PlaySoundGroupAndForget(attackSound_, &object());
}

}  // namespace KTV
