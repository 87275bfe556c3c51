/*
 * Turns a stream of hit updates into one begin() and one end() on the enemy's visual component.
 * OnHitUpdate() marks the frame as hit and starts the effect if it isn't running; onLateFrame()
 * takes the mark away and finishes the effect after a frame that had none. The concrete reactions
 * register their change under their own object and deregister it with the same one.
 */
#include "game/player/hits/EnemyContinuousVFXReactions.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

void describe(engine::Type<EnemyContinuousVFXReaction>& type) {
  type.base<ContinuousVFXReaction>();
  // The methods use it without a check, so the reaction has to sit below an enemy.
  type.field("enemyController", &EnemyContinuousVFXReaction::enemyController_).fromParents();
}
void describe(engine::Type<BoneControlContinuousVFXReaction>& type) {
  type.base<EnemyContinuousVFXReaction>();
  type.field("offsetPositionY", &BoneControlContinuousVFXReaction::offsetPositionY_);
  type.field("offsetRotation", &BoneControlContinuousVFXReaction::offsetRotation_);
}
void describe(engine::Type<MotionTimeScaleContinuousVFXReaction>& type) { type.base<EnemyContinuousVFXReaction>(); }
static engine::Registered<BoneControlContinuousVFXReaction> registeredBoneControl;
static engine::Registered<MotionTimeScaleContinuousVFXReaction> registeredTimeScale;

void EnemyContinuousVFXReaction::OnHitUpdate(IVFXReactionActor&, IVFXOnActor*, MeleeHitDetectorPerSecond& detector,
                                             Vec2, engine::Quat, DamageType) {
  isHitInFrame_ = true;
  // exchange() sets the flag and returns the old value: with hits in frames 1 to 3, begin() runs
  // in frame 1 alone, and end() in the late part of frame 4.
  if (!std::exchange(isRunning_, true)) begin(*enemyController_->VisualComponent(), detector);
}

void EnemyContinuousVFXReaction::onLateFrame() {
  if (!std::exchange(isHitInFrame_, false)) finish();
}

void EnemyContinuousVFXReaction::finish() {
  // Each late frame without a hit comes through here, and onDisable() too. The flag keeps end()
  // from running without a begin() before it.
  if (std::exchange(isRunning_, false)) end(*enemyController_->VisualComponent());
}

void BoneControlContinuousVFXReaction::begin(EnemyVisualComponent& enemy, MeleeHitDetectorPerSecond&) {
  enemy.RegisterMotionBoneOffset(object(), offsetPositionY_);
  enemy.RegisterMotionBoneRotation(object(), offsetRotation_);
}
void BoneControlContinuousVFXReaction::end(EnemyVisualComponent& enemy) {
  enemy.DeregisterMotionBoneOffset(object());
  enemy.DeregisterMotionBoneRotation(object());
}

void MotionTimeScaleContinuousVFXReaction::begin(EnemyVisualComponent& enemy, MeleeHitDetectorPerSecond& detector) {
  // The scale is read once, at the start. If another detector takes over without a frame in
  // between, the first one's scale stays.
  enemy.RegisterPerTrackTimeScale(object(), detector.HittableTimeScale());
}
void MotionTimeScaleContinuousVFXReaction::end(EnemyVisualComponent& enemy) {
  enemy.DeregisterPerTrackTimeScale(object());
}

}  // namespace KTV
