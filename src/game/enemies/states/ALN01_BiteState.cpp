/*
 * Carries an enemy onto its target's attach point and holds it there while the bite does damage.
 * The start of the bite animation launches a tween that is stored as this enemy's data; while it
 * is there it moves the body, and once it is removed UpdateState pins the body to the point.
 * Without eatInsidePlayer the bite starts together with the leap; with it, the bite waits for an
 * animation event, and the end of the animation adds one large last bite. OnExit stops the tween
 * and ends the bite.
 */
#include "game/enemies/states/ALN01_BiteState.h"

#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<ALN01_BiteState>& type) {
  type.base<EnemyState>();
  type.field("eatInsidePlayer", &ALN01_BiteState::eatInsidePlayer_);
  type.field("biteAnimation", &ALN01_BiteState::biteAnimation_).required();
  type.field("biteBeginEventName", &ALN01_BiteState::biteBeginEventName_);
  type.field("biteDamagePerSecond", &ALN01_BiteState::biteDamagePerSecond_).required();
}
static engine::Registered<ALN01_BiteState> registered;

constexpr float SHORT_LEAP = 0.1f;  // seconds
constexpr float LAST_BITE = 1000;

// Callers check for a target first: this dereferences it unasked.
static engine::Object& attachPoint(const EnemyController& enemy) {
  return *enemy.CurrentFriendlyTarget()->AlienAttachPoint();
}

void ALN01_BiteState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  EnemyState::OnAnimationStart(enemy, trackEntry);
  if (trackEntry.name() != biteAnimation_) return;
  leap(enemy, eatInsidePlayer_ ? timeToBite(enemy, trackEntry) : SHORT_LEAP);
  if (!eatInsidePlayer_) startBiting(enemy);
}

float ALN01_BiteState::timeToBite(const EnemyController& enemy, const engine::TrackEntry& trackEntry) const {
  // A negative time means that the event was not found. The short leap then still brings the enemy
  // to the face.
  const float begin = SkeletonExtensions::KTV_GetAnimationEventTime(trackEntry, biteBeginEventName_);
  if (begin >= 0) return SkeletonExtensions::KTV_TimeScaleAdjusted(enemy, begin);
  base::Log::error("animation '" + trackEntry.name() + "' has no event '" + biteBeginEventName_ + "'");
  return SHORT_LEAP;
}

void ALN01_BiteState::leap(EnemyController& enemy, float duration) {
  if (const engine::Tween* running = GetEnemyData(enemy)) running->kill();
  // The start is fixed but the face is read anew at each step, so the leap follows a moving
  // target: from x 2 to a face at 4, half way is 3; if the face has gone on to 6, it is 4.
  const auto fly = [&enemy, start = enemy.object().worldPosition()](float way) {
    if (!enemy.CurrentFriendlyTarget()) return;
    const engine::Vec3 face = attachPoint(enemy).worldPosition();
    enemy.object().setWorldPosition(engine::lerp(start, face, engine::clamp01(way)));
  };
  AddEnemyData(
      enemy,
      engine::tweenValue(0.0f, 1.0f, duration, fly).ease(engine::Ease::OutSine).owner(enemy).onComplete([this, &enemy] {
        RemoveEnemyData(enemy);
      }));
}

void ALN01_BiteState::startBiting(EnemyController& enemy) {
  enemy.Bite().Start(InteractableType::PlayerUpperBody, enemy.object().worldPosition().xy());
}

void ALN01_BiteState::bite(EnemyController& enemy, float damage) {
  enemy.Bite().Update(damage, enemy.object().worldPosition().xy());
}

void ALN01_BiteState::OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) {
  EnemyState::OnAnimationEvent(enemy, trackEntry, e);
  if (eatInsidePlayer_ && trackEntry.name() == biteAnimation_ && e == biteBeginEventName_) startBiting(enemy);
}

void ALN01_BiteState::OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) {
  EnemyState::OnAnimationComplete(enemy, trackEntry, unblockedState);
  if (eatInsidePlayer_ && trackEntry.name() == biteAnimation_) bite(enemy, LAST_BITE);
}

void ALN01_BiteState::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  const IFriendly* target = enemy.CurrentFriendlyTarget();
  if (!enemy.CurrentState() || !target) return;
  engine::Object& body = enemy.object();
  EnemyVisualComponent& figure = *enemy.VisualComponent();
  const engine::Object& face = attachPoint(enemy);
  // Has to come before the next line: without a tween the body would jump to the new face first,
  // and the leap would have no way left.
  if (enemy.Bite().IsGoingOn() && !enemy.Bite().Holds(*target)) leap(enemy, SHORT_LEAP);  // over to a dummy, or back
  if (!GetEnemyData(enemy)) body.setWorldPosition(face.worldPosition());
  figure.SetFlipX(target->IsFacingInDirection(figure.IntrinsicFaceDirection()));
  const bool facesRight = target->IsFacingInDirection(CharacterFaceDirection::Right);
  // Half a turn is taken off for a target that faces left: a face at 30 degrees gives -150.
  const engine::Quat turned = engine::Quat::aroundZ(face.worldRotation().angle() - (facesRight ? 0.0f : 180.0f));
  const float delta = TimeController::DeltaTime();
  // The share of the turn is the frame time itself, so 0.02 s closes 2% of what is left and the
  // body lags behind the head.
  body.setWorldRotation(engine::slerp(body.worldRotation(), turned, engine::clamp01(delta)));
  bite(enemy, biteDamagePerSecond_ * delta);
}

void ALN01_BiteState::OnExit(EnemyController& enemy, EnemyState* newState) {
  // A tween left running would go on pulling the enemy to the face in its next state.
  if (const engine::Tween* running = GetEnemyData(enemy)) running->kill();
  enemy.Bite().End();
  EnemyStatefulState::OnExit(enemy, newState);
}

}  // namespace KTV
