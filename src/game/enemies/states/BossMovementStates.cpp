/*
 * Changes the x position of large enemies, either in one step before a fall or gradually along an
 * animation. The fall state places the enemy on entry and shows a warning at the same x until the
 * fall animation starts or the state is left. The leap states record a start, a way and the
 * playing track when their animation starts, and each update derives the position from these
 * three. TranslateOnXState only replaces how the way is chosen and which sign it gets. The records
 * are kept per enemy and erased when the animation completes or the state is left.
 */
#include "game/enemies/states/BossMovementStates.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/SceneEnvironment.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<BS01_FallHigh>& type) {
  type.base<EnemyState>();
  type.field("jumpInCenter", &BS01_FallHigh::jumpInCenter_);
  type.field("telegraphParticleFall", &BS01_FallHigh::telegraphParticleFall_);
  type.field("fallAnimationName", &BS01_FallHigh::fallAnimationName_).required();
  type.field("fallOffset", &BS01_FallHigh::fallOffset_);
}
static engine::Registered<BS01_FallHigh> registeredFallHigh;

void describe(engine::Type<BS01_LowJumpState>& type) {
  type.base<EnemyState>();
  type.field("offsetFromLimit", &BS01_LowJumpState::offsetFromLimit_);
  type.field("animationOfInterest", &BS01_LowJumpState::animationOfInterest_).required();
  type.field("translateCurve", &BS01_LowJumpState::translateCurve_).required();
  type.field("translateDistanceFrom", &BS01_LowJumpState::translateDistanceFrom_);
  type.field("translateDistanceTo", &BS01_LowJumpState::translateDistanceTo_);
  type.field("maintainDistanceFromPlayer", &BS01_LowJumpState::maintainDistanceFromPlayer_);
  type.field("distanceFromPlayer", &BS01_LowJumpState::distanceFromPlayer_);
}
static engine::Registered<BS01_LowJumpState> registeredLowJump;

void describe(engine::Type<TranslateOnXState>& type) {
  type.base<BS01_LowJumpState>();
  type.field("environmentLimitTarget", &TranslateOnXState::environmentLimitTarget_).required();
}
static engine::Registered<TranslateOnXState> registeredTranslateOnX;

namespace {

float forwardX(const EnemyController& enemy) { return enemy.VisualComponent()->GetForwardVector().x; }

void moveToX(EnemyController& enemy, float x) {
  const engine::Vec3 place = enemy.object().worldPosition();
  enemy.object().setWorldPosition({x, place.y, place.z});
}

}  // namespace

// Lands at the limit behind the enemy's back. With limits at -8 and 8 and an offset of 2, an enemy
// that faces right lands at -6, one that faces left at 6. A negative offset counts as 0, so it
// can't push the landing point beyond the limit.
float BS01_FallHigh::landingX(const EnemyController& enemy) const {
  if (jumpInCenter_) return 0;
  const float inwards = std::max(fallOffset_, 0.0f);
  return forwardX(enemy) > 0 ? playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX() + inwards
                             : playerMovementBoundsInfo_->GetOuterRightBlockingPositionX() - inwards;
}

void BS01_FallHigh::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  const float x = landingX(enemy);
  // The enemy is moved at once, not when the fall animation starts, so body and warning share one
  // x.
  moveToX(enemy, x);
  if (!telegraphParticleFall_) return;
  const float ceiling = sceneEnvironmentInfo_->SceneEnvironment()->CeilingPosition();
  AddEnemyData(enemy, &PoolManager::Spawn(*telegraphParticleFall_, engine::Vec3{x, ceiling}));
}

void BS01_FallHigh::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  EnemyState::OnAnimationStart(enemy, trackEntry);
  if (trackEntry.name() == fallAnimationName_) stopWarning(enemy);
}

void BS01_FallHigh::stopWarning(EnemyController& enemy) {
  // Runs at the start of the fall and again on exit. The data may be missing, or the particle
  // system it refers to may be gone; both are passed over.
  if (const auto* warning = GetEnemyData(enemy); warning && *warning) (*warning)->StopAndDespawn(false);
  RemoveEnemyData(enemy);
}

void BS01_FallHigh::OnExit(EnemyController& enemy, EnemyState* newState) {
  stopWarning(enemy);
  EnemyStatefulState::OnExit(enemy, newState);
}

void BS01_LowJumpState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  if (trackEntry.name() == animationOfInterest_) OnAnimationOfInterestStart(enemy, trackEntry);
  EnemyState::OnAnimationStart(enemy, trackEntry);
}

void BS01_LowJumpState::OnAnimationOfInterestStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  const float x = enemy.object().worldPosition().x;
  float translate = 0;
  if (maintainDistanceFromPlayer_) {
    const float player = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
    // Signed way to a point on the side where the enemy already is: player at 0, enemy at 5 and
    // distance 3 give -2, so it ends at 3. An enemy that is too near moves away by the same sum.
    translate = player + (player < x ? distanceFromPlayer_ : -distanceFromPlayer_) - x;
  } else {
    const float room = forwardX(enemy) > 0 ? playerMovementBoundsInfo_->GetDistanceToRightEnvironmentEndPositionX(x)
                                           : playerMovementBoundsInfo_->GetDistanceToLeftEnvironmentEndPositionX(x);
    const float wanted = base::sharedRandom().range(translateDistanceFrom_, translateDistanceTo_);
    // A length along the facing direction, cut so that the offset to the end of the surroundings
    // remains: with room 5 and offset 2, a wanted 4 becomes 3. If the room is smaller than the
    // offset, the result is negative and the enemy goes backwards.
    translate = std::min(wanted, room - offsetFromLimit_);
  }
  jumpDataByEnemy_[&enemy] = {x, translate, &trackEntry};
}

// The way to a distance from the player has its sign already; the other one is a length and takes
// its sign from the facing. That is read in each update, so a turn in mid-leap would mirror the
// way.
float BS01_LowJumpState::GetTranslateOrientation(const EnemyController& enemy) const {
  return maintainDistanceFromPlayer_ ? 1 : forwardX(enemy);
}

// Reckons from the recorded start instead of adding steps, so frame times leave no error and a
// second call in a frame does no harm. From 5 with a way of -2, a curve value of 0.5 gives 4.
void BS01_LowJumpState::translate(EnemyController& enemy) {
  const JumpTranslateData* data = jumpDataByEnemy_.find(&enemy);
  if (!data || !data->trackEntry) return;
  const float length = data->trackEntry->animation().length();
  // An animation without length counts as finished, which also avoids a division by zero.
  const float progress = length > 0 ? engine::clamp01(data->trackEntry->animationTime() / length) : 1;
  const float done = engine::clamp01(translateCurve_.at(progress));
  moveToX(enemy, data->oldPosX + data->translate * GetTranslateOrientation(enemy) * done);
}

void BS01_LowJumpState::UpdateState(EnemyController& enemy, float deltaTime) {
  // Moves first, because the base update can leave the state, and OnExit erases the record that
  // the move needs.
  translate(enemy);
  EnemyState::UpdateState(enemy, deltaTime);
}

void BS01_LowJumpState::OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry,
                                            bool unblockedState) {
  const bool isOver = trackEntry.name() == animationOfInterest_;
  if (isOver) translate(enemy);  // the last bit, whatever the length of the frames
  EnemyState::OnAnimationComplete(enemy, trackEntry, unblockedState);
  if (isOver) jumpDataByEnemy_.erase(&enemy);
}

void BS01_LowJumpState::OnExit(EnemyController& enemy, EnemyState* newState) {
  // The key is the enemy's address: an old record would move the same enemy again on its next
  // visit, before its leap has begun.
  jumpDataByEnemy_.erase(&enemy);
  EnemyState::OnExit(enemy, newState);
}

void TranslateOnXState::OnAnimationOfInterestStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  const float left = playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX();
  const float right = playerMovementBoundsInfo_->GetOuterRightBlockingPositionX();
  // The part is measured from the limit behind the enemy. With limits -8 and 8 and a target of
  // 0.75, the way is 12: facing right it ends at 4, facing left at -4.
  const float way = (right - left) * environmentLimitTarget_;
  // The offset counts just for a leap over practically the full range: at target 1 and offset 2,
  // the enemy stops at 6 instead of 8.
  const float kept = environmentLimitTarget_ > 0.99f ? offsetFromLimit_ : 0;
  const float target = forwardX(enemy) > 0 ? left + way - kept : right - way + kept;
  const float x = enemy.object().worldPosition().x;
  // The difference carries its sign, which is why GetTranslateOrientation gives 1 here whatever
  // the facing.
  jumpDataByEnemy_[&enemy] = {x, target - x, &trackEntry};
}

}  // namespace KTV
