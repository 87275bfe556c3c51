/*
 * Fades one look of an island in and out through its canvas group. Activating and deactivating
 * flip isActive_ at once and leave the visible part to Fade, which numbers each request and lets
 * Arrive set the final alpha and the touch flags. The locked look adds two covers, a sound and a
 * burst, then leaves by the common DeactivateState.
 */
#include "ui/home/map/MapObjectState.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Sprite.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "ui/home/map/MapObjectShaker.h"

namespace KTV {

constexpr float LOCK_JUMP = 1.3f;

void describe(engine::Type<MapObjectState>& type) {
  type.field("stateCanvasGroup", &MapObjectState::stateCanvasGroup_).fromOwnObject().required();
  type.field("shaker", &MapObjectState::shaker_);
}
static engine::Registered<MapObjectState> registered;

// Begins unseen and untouchable, since isActive_ is still false.
void MapObjectState::onCreate() { Arrive(0); }

engine::Tween MapObjectState::ActivateState(bool isCurrentWorld, bool animated, float duration, Action completeCB) {
  // A repeated call changes nothing: it gives back an empty tween, and completeCB isn't called.
  if (isActive_) return {};
  isActive_ = true;
  if (isCurrentWorld && animated && shaker_) shaker_->StartShakeAnimation();
  return ReloadState(animated, duration, std::move(completeCB));
}

// Brings the sight in line with isActive_ without changing it. Unlike the two switches it has no
// early return, so it can be called again at any time.
engine::Tween MapObjectState::ReloadState(bool animated, float duration, Action completeCB) {
  return Fade(isActive_ ? 1 : 0, animated, duration, std::move(completeCB), 0);
}

engine::Tween MapObjectState::DeactivateState(bool animated, float duration, Action completeCB, float delay) {
  if (!isActive_) return {};
  isActive_ = false;
  if (shaker_) shaker_->StopShakeAnimation();
  return VisuallyDeactivateState(animated, duration, std::move(completeCB), delay);
}

engine::Tween MapObjectState::VisuallyDeactivateState(bool animated, float duration, Action completeCB, float delay) {
  return Fade(0, animated, duration, std::move(completeCB), delay);
}

engine::Tween MapObjectState::Fade(float alpha, bool animated, float duration, Action completeCB, float delay) {
  // Each request takes a new number, and older ones fall silent. If fade 1 is still running when
  // fade 2 is asked for, its steps see 1 != 2 and neither touch the alpha nor call their
  // completeCB.
  const int fade = ++fade_;
  const auto arrive = [this, fade, alpha, completeCB = std::move(completeCB)] {
    if (fade != fade_) return;
    // The final state is set before the callback, which may thus ask for the next change.
    Arrive(alpha);
    if (completeCB) completeCB();
  };
  // Without animation the delay doesn't count: state and callback are done before this returns.
  if (!animated) return arrive(), engine::Tween();
  const auto show = [this, fade](float value) {
    if (fade == fade_) stateCanvasGroup_->setAlpha(value);
  };
  const engine::Sequence sequence = engine::sequence();
  // The start value is read from the group itself, so a fade that replaces another goes on from
  // the alpha at hand instead of jumping.
  sequence.insert(delay, engine::tween<float>(
                             *this, [this] { return stateCanvasGroup_->alpha(); }, show, alpha, duration));
  // With a delay of 0.5 and a duration of 0.3 this comes at 0.8. Until then the touch flags stay
  // as they were.
  sequence.callAt(delay + duration, arrive);
  return sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
}

void MapObjectState::Arrive(float alpha) {
  stateCanvasGroup_->setAlpha(alpha);
  stateCanvasGroup_->setInteractable(isActive_);
  stateCanvasGroup_->setBlocksTouches(isActive_);
}

// --- locked ---

void describe(engine::Type<MapObjectStateLocked>& type) {
  using T = MapObjectStateLocked;
  type.base<MapObjectState>();
  type.field("lockedCover", &T::lockedCover_).required();
  type.field("unlockedCover", &T::unlockedCover_).required();
  type.field("burst", &T::burst_);
  type.field("mapUnlockSound", &T::mapUnlockSound_);
}
static engine::Registered<MapObjectStateLocked> lockedRegistered;

engine::Tween MapObjectStateLocked::ActivateState(bool isCurrentWorld, bool animated, float duration,
                                                  Action completeCB) {
  // Stands before the base call, which returns early when already active; an earlier unlock has
  // left the other cover showing.
  ShowCover(true);
  return MapObjectState::ActivateState(isCurrentWorld, animated, duration, std::move(completeCB));
}

// The delay is also the length of the jump. With a delay of 0.5 and a duration of 0.3 the open
// lock swells for 0.5 s, then the burst plays and the fade runs until 0.8. Only the fade is in the
// tween that comes back; jump and burst run by themselves from the call on.
engine::Tween MapObjectStateLocked::PlayUnlockAnimation(bool animated, float duration, Action completeCB, float delay) {
  ShowCover(false);
  if (audioController_) audioController_->PlayUISound(mapUnlockSound_);
  if (animated) {
    engine::Object& lock = unlockedCover_->object();
    // An earlier jump left it at LOCK_JUMP, and from there nothing would be seen to grow.
    lock.setScale(1);
    engine::tweenScale(lock, LOCK_JUMP, delay)
        .ease(engine::Ease::OutElastic)
        .unscaled(TimeController::DevIgnoreUITimeScale);
    const auto burst = [this] {
      if (burst_) burst_->play();
    };
    engine::callAfter(delay, burst).owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
  }
  return DeactivateState(animated, duration, std::move(completeCB), delay);
}

void MapObjectStateLocked::ShowCover(bool isLocked) {
  lockedCover_->object().setActive(isLocked);
  unlockedCover_->object().setActive(!isLocked);
}

}  // namespace KTV
