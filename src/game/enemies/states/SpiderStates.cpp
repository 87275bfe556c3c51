/*
 * Drives spiders through leaping, biting, returning to the ground, jumping, falling and dying. A
 * state keeps what belongs to one enemy in data looked up by that enemy, so one state object can
 * serve several at once. Leaps and jumps are set up when their animation starts and take their
 * progress from its track entry; clinging and resetting ease by frame time instead. Each override
 * also calls its base class, and the place of that call matters where per-enemy data is in use.
 */
#include "game/enemies/states/SpiderStates.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/framework/TimeController.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<SPR01_AttackState>& type) {
  type.base<EnemyState>();
  type.field("attackAnimation", &SPR01_AttackState::attackAnimation_).required();
  type.field("trackId", &SPR01_AttackState::trackId_);
}
static engine::Registered<SPR01_AttackState> registeredAttack;

void describe(engine::Type<SPR01_AttackCeilState>& type) {
  // The base is the leap state, not EnemyState: only the turning differs, so the ceiling leap
  // relies on the same attack animation.
  type.base<SPR01_AttackState>();
  type.field("completeRotateByAnimTranslatePercent", &SPR01_AttackCeilState::completeRotateByAnimTranslatePercent_);
}
static engine::Registered<SPR01_AttackCeilState> registeredAttackCeil;

void describe(engine::Type<SPR01_BiteState>& type) {
  type.base<EnemyState>();
  type.field("biteAnimation", &SPR01_BiteState::biteAnimation_).required();
  type.field("biteDamagePerSecond", &SPR01_BiteState::biteDamagePerSecond_).required();
  type.field("rampUpDamageTime", &SPR01_BiteState::rampUpDamageTime_);
}
static engine::Registered<SPR01_BiteState> registeredBite;

// Neither field is required: the class has defaults, 15 damage per second and a ramp of 1 second.
void describe(engine::Type<SPR02_BiteState>& type) {
  type.base<EnemyState>();
  type.field("biteDamagePerSecond", &SPR02_BiteState::biteDamagePerSecond_);
  type.field("rampUpDamageTime", &SPR02_BiteState::rampUpDamageTime_);
}
static engine::Registered<SPR02_BiteState> registeredLegBite;

void describe(engine::Type<SPR01_ResetFromBiteState>& type) { type.base<EnemyState>(); }
static engine::Registered<SPR01_ResetFromBiteState> registeredResetFromBite;

void describe(engine::Type<SPR01_JumpFallState>& type) {
  using State = SPR01_JumpFallState;
  type.base<EnemyState>();
  type.field("animationOfInterest", &State::animationOfInterest_).required();
  type.field("translateCurve", &State::translateCurve_).required();
  type.field("translateToPlayerPosition", &State::translateToPlayerPosition_);
  type.field("targetPlayerPosition", &State::targetPlayerPosition_);
  type.field("translateDistanceFrom", &State::translateDistanceFrom_);
  type.field("translateDistanceTo", &State::translateDistanceTo_);
  type.field("applyRootMultiplier", &State::applyRootMultiplier_);
  type.field("rootMultiplierFrom", &State::rootMultiplierFrom_);
  type.field("rootMultiplierTo", &State::rootMultiplierTo_);
  type.field("rejump", &State::rejump_);
}
static engine::Registered<SPR01_JumpFallState> registeredJumpFall;

void describe(engine::Type<SPR01_DeathState>& type) {
  type.base<EnemyState>();
  type.field("blowUpDecision", &SPR01_DeathState::blowUpDecision_);
}
static engine::Registered<SPR01_DeathState> registeredDeath;

constexpr int MOTION_TRACK = 1;
// Also serves as the height of the ceiling: a rejump aims at a share of it.
constexpr float FALL_HEIGHT = 7.25f;      // of the animation of a fall
constexpr float JUMP_HEIGHT = 3.433841f;  // and of a jump
// Shares of the remaining way per second, multiplied by the frame time and clamped to 1.
// TURN_SPEED at 0.02 s covers 0.3 of what is left.
constexpr float TURN_SPEED = 15, CLING_SPEED = 50, RESET_SPEED = 10;
constexpr float ANGLE_ON_BACK_RIGHT = 295, ANGLE_ON_BACK_LEFT = 95;

// The target must have an attach point, as the pointer isn't checked. It is read anew on each
// call, so a moving target is followed.
static engine::Vec3 attachPoint(const IFriendly& target) { return target.SpiderAttachPoint()->worldPosition(); }

void SPR01_AttackState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  if (trackEntry.name() == attackAnimation_) {
    const engine::Animation& animation = trackEntry.animation();
    const engine::Vec2 whole = animation.travel(animation.length()) - animation.travel(0);
    // UpdateState divides by this rise, so an animation that ends as high as it began stores
    // nothing and the enemy isn't moved by it.
    if (std::abs(whole.y) > 1e-5f) {
      const engine::Object& body = enemy.object();
      attachDataByEnemy_[&enemy] = {&trackEntry, body.worldPosition(), body.worldRotation(), whole};
    } else {
      base::Log::error("animation '" + trackEntry.name() + "' doesn't rise: the enemy can't leap by it");
    }
  }
  EnemyState::OnAnimationStart(enemy, trackEntry);
}

void SPR01_AttackState::UpdateState(EnemyController& enemy, float deltaTime) {
  const SpiderAttackStateData* data = attachDataByEnemy_.find(&enemy);
  // moveToTarget and the OnUpdateInner overrides use the target unchecked and rely on this test.
  // Without a target the leap pauses where it is.
  if (data && data->trackEntry && enemy.CurrentFriendlyTarget()) {
    const engine::Animation& animation = data->trackEntry->animation();
    // Progress is measured by height, not time: if the animation's travel goes from 0.5 to 4.5 and
    // is now at 2.5, 2 of 4 have been risen and the share is 0.5.
    const float risen = animation.travel(data->trackEntry->animationTime()).y - animation.travel(0).y;
    OnUpdateInner(enemy, *data, risen / data->completeTranslation.y);
  }
  // Comes last because OnExit erases the entry `data` points to; after a call that may leave the
  // state it mustn't be used.
  EnemyState::UpdateState(enemy, deltaTime);
}

float SPR01_AttackState::moveToTarget(EnemyController& enemy, const SpiderAttackStateData& data,
                                      float translationPercent) {
  const engine::Vec3 target = attachPoint(*enemy.CurrentFriendlyTarget());
  // Starts from the stored position, not the current one, so the share isn't applied twice. The
  // clamp keeps an animation that overshoots its final height from carrying the enemy past the
  // target.
  const engine::Vec3 place = engine::lerp(data.startPosition, target, engine::clamp01(translationPercent));
  enemy.object().setWorldPosition(place);
  const float lengths = std::sqrt(target.length() * target.length() * place.length() * place.length());
  // A point at the world's origin has no direction, and the division below would fail.
  if (lengths < 1e-15f) return 0;
  // The angle lies between the directions from the world's origin to the target and to the enemy:
  // (0, 5) and (5, 0) give 90 degrees. It shrinks to 0 as the enemy arrives.
  const float cosine = (target.x * place.x + target.y * place.y + target.z * place.z) / lengths;
  // Rounding can push the cosine just past 1, for which acos gives NaN.
  return std::acos(std::clamp(cosine, -1.0f, 1.0f)) * engine::DEGREES;
}

void SPR01_AttackState::OnUpdateInner(EnemyController& enemy, const SpiderAttackStateData& data,
                                      float translationPercent) {
  const float angle = moveToTarget(enemy, data, translationPercent);
  const float length = data.trackEntry->animation().length();
  // The turn goes by the animation's time while the flight goes by its rise, so the two needn't be
  // equally far along. An animation without length counts as finished.
  const float progress = length > 0 ? engine::clamp01(data.trackEntry->animationTime() / length) : 1;
  const engine::Vec3 turned = engine::slerp(data.startRotation.eulerAngles(), engine::Vec3{0, 0, angle}, progress);
  enemy.object().setWorldRotation(engine::Quat::euler(turned));
}

void SPR01_AttackState::OnExit(EnemyController& enemy, EnemyState* newState) {
  attachDataByEnemy_.erase(&enemy);
  EnemyState::OnExit(enemy, newState);
}

void SPR01_AttackCeilState::OnUpdateInner(EnemyController& enemy, const SpiderAttackStateData& data,
                                          float translationPercent) {
  const engine::Quat turned = engine::Quat::aroundZ(moveToTarget(enemy, data, translationPercent));
  // With the limit at 0.1, a share of 0.05 is half the turn. A limit of 0 sends shares from 0 up
  // to the other branch, so they are never divided by it.
  if (translationPercent < completeRotateByAnimTranslatePercent_) {
    const float progress = engine::clamp01(translationPercent / completeRotateByAnimTranslatePercent_);
    enemy.object().setWorldRotation(engine::slerp(data.startRotation, turned, progress));
  } else {
    enemy.object().setWorldRotation(turned);
    enemy.VisualComponent()->LookAt(enemy.CurrentFriendlyTarget()->Position());
  }
}

void SPR01_BiteState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  AddEnemyData(enemy, 0);
  EnemyState::OnEnter(enemy, oldState);
}

void SPR01_BiteState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  IFriendly* target = enemy.CurrentFriendlyTarget();
  if (trackEntry.name() == biteAnimation_ && target) {
    // The bite begins with its animation, not on entry. Until then UpdateState only makes the
    // spider cling.
    enemy.Bite().Start(InteractableType::PlayerUpperBody, attachPoint(*target).xy());
  }
  EnemyState::OnAnimationStart(enemy, trackEntry);
}

void SPR01_BiteState::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  // Fetched after the base update, so that no pointer is held across a call that may leave the
  // state.
  float* seconds = GetEnemyData(enemy);
  IFriendly* target = enemy.CurrentFriendlyTarget();
  if (!seconds || !target) return;

  engine::Object& body = enemy.object();
  EnemyVisualComponent& figure = *enemy.VisualComponent();
  const engine::Vec3 back = attachPoint(*target);
  const float delta = TimeController::DeltaTime();
  // At 50 a second, a frame of 0.02 s or longer puts the spider right on the attach point; one of
  // 0.01 s covers half the gap. The clamp prevents overshooting.
  body.setWorldPosition(engine::lerp(body.worldPosition(), back, engine::clamp01(deltaTime * CLING_SPEED)));
  figure.SetFlipX(target->IsFacingInDirection(figure.IntrinsicFaceDirection()));
  const bool facesRight = target->IsFacingInDirection(CharacterFaceDirection::Right);
  const engine::Quat turned = engine::Quat::aroundZ(facesRight ? ANGLE_ON_BACK_RIGHT : ANGLE_ON_BACK_LEFT);
  body.setWorldRotation(engine::slerp(body.worldRotation(), turned, engine::clamp01(delta * TURN_SPEED)));

  // Time before the bite doesn't count, so the damage ramps up from its real start.
  if (!enemy.Bite().IsGoingOn()) return;
  *seconds += delta;
  const float ramp = rampUpDamageTime_ > 0 ? engine::clamp01(*seconds / rampUpDamageTime_) : 1;
  enemy.Bite().Update(ramp * biteDamagePerSecond_ * delta, back.xy());
}

void SPR01_BiteState::OnExit(EnemyController& enemy, EnemyState* newState) {
  // Also reached when the bite animation never started.
  enemy.Bite().End();
  EnemyStatefulState::OnExit(enemy, newState);
}

static engine::Vec2 mouth(const EnemyController& enemy) { return enemy.MouthTransform()->worldPosition().xy(); }

void SPR02_BiteState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  AddEnemyData(enemy, 0);
  // The leg bite starts on entry and is placed at the spider's own mouth; unlike the bite on the
  // back, it needs neither a target nor an animation.
  enemy.Bite().Start(InteractableType::PlayerLowerBody, mouth(enemy));
}

void SPR02_BiteState::UpdateState(EnemyController& enemy, float deltaTime) {
  float* seconds = GetEnemyData(enemy);
  if (seconds) {
    const float delta = TimeController::DeltaTime();
    *seconds += delta;
    // After 0.5 s of a 1 s ramp, 15 per second over a 0.02 s frame gives 0.5 * 15 * 0.02 = 0.15
    // damage. A ramp of 0 means full damage at once.
    const float ramp = rampUpDamageTime_ > 0 ? engine::clamp01(*seconds / rampUpDamageTime_) : 1;
    enemy.Bite().Update(ramp * biteDamagePerSecond_ * delta, mouth(enemy));
  }
  EnemyState::UpdateState(enemy, deltaTime);
}

void SPR02_BiteState::OnExit(EnemyController& enemy, EnemyState* newState) {
  enemy.Bite().End();
  EnemyStatefulState::OnExit(enemy, newState);
}

void SPR01_ResetFromBiteState::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  const float share = engine::clamp01(deltaTime * RESET_SPEED);
  engine::Object& body = enemy.object();
  const engine::Vec3 place = body.worldPosition();
  // Closes a share of the remaining height: at 0.02 s that is 0.2, so 5 becomes 4, then 3.2. From
  // 0.1 s up it lands in one step.
  body.setWorldPosition(engine::lerp(place, {place.x, 0}, share));
  body.setWorldRotation(engine::slerp(body.worldRotation(), {}, share));
}

// Does nothing for a figure without root motion.
static void setRootMotion(EnemyController& enemy, engine::Vec2 multiplier) {
  if (engine::RootMotion* motion = enemy.VisualComponent()->SkeletonRootMotion()) {
    motion->setMultiplier(MOTION_TRACK, multiplier);
  }
}

void SPR01_JumpFallState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  const float height = enemy.object().worldPosition().y;
  if (!applyRootMultiplier_) {
    // Scales the fall to end at height 0: from 3.625 the multiplier is 0.5. The sideways part is 0
    // because UpdateState moves x itself.
    setRootMotion(enemy, {0, height / FALL_HEIGHT});
    return;
  }
  const float share = base::sharedRandom().range(rootMultiplierFrom_, rootMultiplierTo_);
  // A rejump covers only what is missing: share 1 from height 3.816159 leaves 3.433841, a
  // multiplier of 1. Above the drawn height it turns negative.
  setRootMotion(enemy, {0, rejump_ ? (share * FALL_HEIGHT - height) / JUMP_HEIGHT : share});
}

float SPR01_JumpFallState::chooseTranslate(EnemyController& enemy) {
  if (const float* ofJump = translationByEnemy_.find(&enemy)) {
    // Copied before the erase, which ends the life of what `ofJump` points to. The distance is
    // thus used once.
    const float translate = *ofJump;
    translationByEnemy_.erase(&enemy);
    return translate;
  }
  const IFriendly* target = enemy.CurrentFriendlyTarget();
  if (translateToPlayerPosition_ && target) {
    const float x = Utils::GetFriendlyTargetPosition(*target, targetPlayerPosition_).x;
    // Half, since a fall that takes over this distance covers the other half: from x 4 to a player
    // at 10, 3 each. The sign is left to UpdateState, which uses the facing.
    return std::abs(x - enemy.object().worldPosition().x) / 2;
  }
  return base::sharedRandom().range(translateDistanceFrom_, translateDistanceTo_);
}

void SPR01_JumpFallState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  if (trackEntry.name() == animationOfInterest_) AddEnemyData(enemy, {chooseTranslate(enemy), 0, &trackEntry});
  EnemyState::OnAnimationStart(enemy, trackEntry);
}

void SPR01_JumpFallState::UpdateState(EnemyController& enemy, float deltaTime) {
  JumpTranslateData* data = GetEnemyData(enemy);
  if (data && data->trackEntry) {
    const float length = data->trackEntry->animation().length();
    const float progress = length > 0 ? engine::clamp01(data->trackEntry->animationTime() / length) : 1;
    const float done = data->translate * enemy.VisualComponent()->GetForwardVector().x * translateCurve_.at(progress);
    const engine::Vec3 place = enemy.object().worldPosition();
    // Adds just the progress since the last update, leaving other movement intact: with 1.5 done
    // and 1.2 completed, x changes by 0.3.
    enemy.object().setWorldPosition({place.x + done - data->completed, place.y, place.z});
    data->completed = done;
  }
  EnemyState::UpdateState(enemy, deltaTime);
}

void SPR01_JumpFallState::OnExit(EnemyController& enemy, EnemyState* newState) {
  const JumpTranslateData* data = GetEnemyData(enemy);
  auto* fall = dynamic_cast<SPR01_JumpFallState*>(newState);
  // Drops a distance that was handed over but not used. It must precede the hand-over below, which
  // would be lost if the next state were this same object.
  translationByEnemy_.erase(&enemy);
  // Only a plain fall inherits the distance; states that draw their height by chance, or rejump,
  // choose their own.
  if (data && fall && !fall->rejump_ && !fall->applyRootMultiplier_) {
    fall->translationByEnemy_[&enemy] = data->translate;
  }
  // Undoes the scaling from OnEnter, which would otherwise carry over into the next state.
  setRootMotion(enemy, {1, 1});
  EnemyStatefulState::OnExit(enemy, newState);
}

// Height 0 is the ground to which the reset state returns, so a spider standing there gets 180.
static void burst(EnemyController& enemy) { enemy.BlowUpTemp(enemy.object().worldPosition().y > 0 ? 360 : 180); }

void SPR01_DeathState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  if (!blowUpDecision_) burst(enemy);
}

void SPR01_DeathState::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  // The base update runs first and may leave the enemy without a state, hence the check. Without a
  // decision OnEnter has already burst it.
  if (enemy.CurrentState() && blowUpDecision_ && blowUpDecision_->Decide(&enemy)) burst(enemy);
}

}  // namespace KTV
