/*
 * Flies an object with particles to a point, reports the arrival and puts the object back at its
 * start when the flight is cut off. UIGraphParticleMover steps a routine frame by frame, and its
 * flag movementStarted_ stays set through the flight, the arrival callback and a reset. The
 * reusable one uses a tween, then fades out and resets by itself. A reset may wait for the
 * particles to die down; it then returns the object to its pool unless it is persistant. The show
 * stopper switches how the particles choose their frames.
 */
#include "ui/framework/widgets/UIGraphParticleMover.h"

#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

constexpr float REST = 0.2f;  // that the particles get on arrival

void describe(engine::Type<UIParticleGraphicMoveDesc>& type) {
  type.field("duration", &UIParticleGraphicMoveDesc::duration);
  type.field("xCurve", &UIParticleGraphicMoveDesc::xCurve);
  type.field("yCurve", &UIParticleGraphicMoveDesc::yCurve);
}
static engine::Registered<UIParticleGraphicMoveDesc> descRegistered;

void describe(engine::Type<UIGraphParticleMover>& type) {
  using T = UIGraphParticleMover;
  type.field("ps", &T::ps_).fromChildren();
  type.field("moveObj", &T::moveObj_);
  type.field("ownUiRect", &T::ownUiRect_).fromOwnObject();
  type.field("showStopper", &T::showStopper_).fromChildren();
  type.field("persistant", &T::persistant_);
}
static engine::Registered<UIGraphParticleMover> registered;

void UIGraphParticleMover::StartMovingWithEndPos(engine::Vec2 endPos, Action onComplete, bool reverted,
                                                 float multiplyDuration) {
  // A refused request is still reported as complete, so a caller that waits for the callback goes
  // on. This also holds for a request during a flight or its reset.
  if (!moveObj_ || movementStarted_ || !isActive()) {
    if (onComplete) onComplete();
    return;
  }
  if (showStopper_) showStopper_->SetSpinEnabled(true);
  onComplete_ = std::move(onComplete);
  startPos_ = moveObj_->object().worldPosition().xy();
  path_ = ParticlePath(startPos_, endPos);
  movementStarted_ = true;
  move_ = start(Move(reverted, particleMoveData_->duration * multiplyDuration));
}

engine::Routine UIGraphParticleMover::Move(bool reverted, float duration) {
  float progress = 0;
  while (progress < 1) {
    const UIParticleGraphicMoveDesc& how = *particleMoveData_;
    // Here yCurve runs along the path and xCurve aside, the other way round than in
    // UIArcadeParticleMovementData.
    moveObj_->object().setWorldPosition(path_.At(progress, how.yCurve, how.xCurve, reverted));
    // With a duration of 0.5 a frame of 0.1 adds 0.2. A duration of zero or less adds 1 and ends
    // the flight after one frame, without a division by zero.
    progress += duration > 0 ? engine::Time::delta() / duration : 1;
    co_await engine::nextFrame();
  }
  Arrive();
}

// Whoever is told may cancel, and start again: until then the flight counts as under way.
void UIGraphParticleMover::Arrive() {
  const engine::RoutineHandle own = move_;
  // Taken out before the call, because the callback may start a new flight that stores its own.
  const Action done = std::exchange(onComplete_, nullptr);
  if (done) done();
  // A different handle means that the callback has cancelled this flight, and perhaps begun
  // another, whose state must not be cleared here.
  if (move_ != own) return;
  move_ = {};
  movementStarted_ = false;
}

void UIGraphParticleMover::CancelOnExit() {
  if (!movementStarted_ || isResetting_) return;
  stop(std::exchange(move_, {}));
  // A cancelled flight reports nothing.
  onComplete_ = nullptr;
  // A persistant object goes back at once and is free for the next flight, without waiting for its
  // particles.
  if (persistant_) {
    movementStarted_ = false;
    moveObj_->object().setWorldPosition(engine::Vec3(startPos_));
    return;
  }
  // movementStarted_ stays set, so new flights are refused until EndReset, and a second cancel is
  // ignored.
  isResetting_ = true;
  if (ps_) ps_->stop();
  if (ps_ && isActive()) {
    start(ResetOnceStopped());
  } else {
    EndReset();
  }
}

engine::Routine UIGraphParticleMover::ResetOnceStopped() {
  co_await engine::waitWhile([this] { return ps_->isPlaying(); });
  EndReset();
}

void UIGraphParticleMover::EndReset() {
  moveObj_->object().setWorldPosition(engine::Vec3(startPos_));
  // Both flags are cleared before the despawn. Should that disable the object, onDisable finds
  // nothing under way and doesn't reset it a second time.
  movementStarted_ = isResetting_ = false;
  if (!persistant_) PoolManager::Despawn(object());
}

void UIGraphParticleMover::OnAnimComplete() {
  // Leaves the particles a short rest, by unscaled time, before they are stopped and switched off.
  engine::callAfter(REST,
                    [this] {
                      if (!ps_) return;
                      ps_->stop();
                      ps_->object().setActive(false);
                    })
      .owner(*this)
      .unscaled();
}

// What nobody sees any more is over: a flight has arrived, a cancelled one goes back.
void UIGraphParticleMover::onDisable() {
  if (!movementStarted_ || object().isDestroyed() || engine::App::get().isQuitting()) return;
  if (isResetting_) {
    EndReset();
  } else {
    Arrive();
  }
}

// --- out of a pool ---

void describe(engine::Type<UIReusableGraphParticleMover>& type) {
  using T = UIReusableGraphParticleMover;
  type.field("ownUiRect", &T::ownUiRect_).fromOwnObject();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("persistant", &T::persistant_);
  type.field("ps", &T::ps_).fromChildren();
  type.field("moveObj", &T::moveObj_);
}
static engine::Registered<UIReusableGraphParticleMover> reusableRegistered;

void UIReusableGraphParticleMover::StartMovingWithEndPos(engine::Vec2 endPos, Action onComplete, bool reverted,
                                                         float multiplyDuration) {
  // tween_ stands for the flight and for the fade after it, so a request during either is refused
  // and reported as complete.
  if (!moveObj_ || tween_ || isResetting_ || !isActive()) {
    if (onComplete) onComplete();
    return;
  }
  canvasGroup_->setAlpha(1);
  if (ps_ && !ps_->isPlaying()) ps_->play();
  startPos_ = moveObj_->object().worldPosition().xy();
  const ParticlePath path(startPos_, endPos);
  const auto place = [this, path, reverted](float progress) {
    const UIParticleGraphicMoveDesc& how = *particleMoveData_;
    moveObj_->object().setWorldPosition(path.At(progress, how.yCurve, how.xCurve, reverted));
  };
  tween_ = engine::tweenValue<float>(0, 1, particleMoveData_->duration * multiplyDuration, place)
               .ease(engine::Ease::OutQuad)
               .owner(*this)
               .onComplete([this, onComplete = std::move(onComplete)] {
                 // The fade takes the flight's place in tween_ before the caller is told. A
                 // callback that cancels therefore stops the fade, and one that starts again
                 // without cancelling is refused.
                 tween_ = engine::tweenAlpha(*canvasGroup_, 0, FADE_DURATION).onComplete([this] { Reset(); });
                 if (ps_) ps_->stop();
                 if (onComplete) onComplete();
               });
}

void UIReusableGraphParticleMover::CancelOnExit() {
  if (!tween_) return;
  tween_.kill();
  // A persistant mover needs no reset: it is put back and can fly again.
  if (persistant_) return PutBack();
  if (ps_) ps_->stop();
  Reset();
}

void UIReusableGraphParticleMover::OnDespawn() {
  // An idle object isn't moved, as startPos_ belongs to its last flight.
  if (!tween_ && !isResetting_) return;
  tween_.kill();
  // Also calls off a ResetOnceStopped that is still waiting, since it tests this flag when it
  // wakes.
  isResetting_ = false;
  PutBack();
}

void UIReusableGraphParticleMover::onDisable() {
  // Finishes a reset that was waiting for the particles; a flight or a fade is not touched here.
  if (isResetting_ && !object().isDestroyed()) EndReset();
}

void UIReusableGraphParticleMover::PutBack() { moveObj_->object().setWorldPosition(engine::Vec3(startPos_)); }

void UIReusableGraphParticleMover::Reset() {
  isResetting_ = true;
  if (ps_ && isActive()) {
    start(ResetOnceStopped());
  } else {
    EndReset();
  }
}

engine::Routine UIReusableGraphParticleMover::ResetOnceStopped() {
  co_await engine::waitWhile([this] { return ps_->isPlaying(); });
  // The reset may have been finished or called off during the wait, and the object must not be
  // despawned twice.
  if (isResetting_) EndReset();
}

void UIReusableGraphParticleMover::EndReset() {
  // Cleared before the despawn, so that onDisable doesn't enter here again if it is called from
  // there.
  isResetting_ = false;
  PutBack();
  if (!persistant_) PoolManager::Despawn(object());
}

// --- their spin ---

void describe(engine::Type<UIGraphParticleMoverShowStopper>& type) {
  type.field("particleStopped", &UIGraphParticleMoverShowStopper::particleStopped_);
  type.field("singleParticleSystem", &UIGraphParticleMoverShowStopper::singleParticleSystem_).fromOwnObject();
}
static engine::Registered<UIGraphParticleMoverShowStopper> stopperRegistered;

void UIGraphParticleMoverShowStopper::onEnable() {
  // With particleStopped_ set, the particles begin with frames chosen by speed, until a mover
  // turns the spin on at the start of its flight.
  if (particleStopped_ && singleParticleSystem_) {
    singleParticleSystem_->settings().frames = engine::ParticleSettings::Frames::BySpeed;
  }
}

void UIGraphParticleMoverShowStopper::SetSpinEnabled(bool spinEnabled) {
  // The switch has no effect on a system that isn't active and playing, and it isn't remembered
  // for later.
  if (!singleParticleSystem_ || !singleParticleSystem_->isActive() || !singleParticleSystem_->isPlaying()) return;
  using Frames = engine::ParticleSettings::Frames;
  singleParticleSystem_->settings().frames = spinEnabled ? Frames::ByLifetime : Frames::BySpeed;
}

}  // namespace KTV
