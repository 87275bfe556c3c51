/*
 * Puts an animated hand over the control that a hint is about. Start leads to play, which fetches
 * a hand from the pool the first time a part is shown and keeps it for later. Gear is the
 * exception: while it cools down, a routine waits, tells the player of his mistake and shows the
 * hand once the gear is ready. Stop ends both the routine and the hand.
 */
#include "ui/level/FingerTutorial.h"

#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/TutorialFingerAnimation.h"
#include "ui/level/UIGameplayScreen.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<FingerTutorial>& type) {
  using T = FingerTutorial;
  type.field("spawnFingerAnimator", &T::spawnFingerAnimator_).required();
}
static engine::Registered<FingerTutorial> registered;

namespace {

// The share counts upwards, from 0 just after use towards 1.
constexpr float READY = 0.99f;         // of the gear's cooldown
constexpr float NEARLY_READY = 0.75f;  // who still waits by then has thrown his gear at nothing

using Part = FingerTutorialData::TutorialHelperPart;

FingerTutorialAnimationType animationOf(Part part) {
  switch (part) {
    case Part::TH_PART_MOVE:
      return FingerTutorialAnimationType::MOVE_ANIM;
    case Part::TH_PART_AIM:
      return FingerTutorialAnimationType::AIM_ANIM;
    case Part::TH_PART_TAP_SHOOT:
      return FingerTutorialAnimationType::AUTO_AIM_ANIM;
    case Part::TH_PART_GEAR:
      return FingerTutorialAnimationType::GEAR_ANIM;
    case Part::TH_PART_JUMP:
      return FingerTutorialAnimationType::JUMP_ANIM;
    case Part::TH_PART_TAP_SHOOT_RAPIDLY:
      return FingerTutorialAnimationType::AUTO_AIM_ANIM_RAPIDLY;
  }
  return FingerTutorialAnimationType::NONE;
}

engine::UiRect* placeholderOf(Part part, const UIGameplayScreen& hud) {
  switch (part) {
    case Part::TH_PART_MOVE:
      return hud.MoveFingerPlaceholder();
    case Part::TH_PART_GEAR:
      return hud.GearFingerPlaceholder();
    case Part::TH_PART_JUMP:
      return hud.JumpFingerPlaceholder();
    // Aiming and both kinds of shooting share one control, hence one place.
    default:
      return hud.AimFingerPlaceholder();
  }
}

GearBase* gear() { return PlayerStats::Instance()->Inventory()->CurrentGear(); }

}  // namespace

void FingerTutorial::Start(Part part) {
  if (part != Part::TH_PART_GEAR) return play(part);
  if (!gear()) return;
  if (gear()->CurrentCooldownPercentage() >= READY) return play(part);
  // Ends an earlier wait and hides the hand before a new wait begins, so two routines never run
  // for the gear.
  Stop(part);
  gearCheck_ = start(checkGear());
}

void FingerTutorial::play(Part part) {
  // A reference into the map, so the hand assigned below is remembered for this part.
  TutorialFingerAnimation*& animator = animators_[part];
  if (!animator) {
    engine::UiRect* place = placeholderOf(part, *uiInstancePermanent_->Screens().Get<UIGameplayScreen>());
    animator = &PoolManager::Spawn(*spawnFingerAnimator_, &place->object());
    animator->object().setScale(1);
    // PlayTutorialAnimation ignores an object that is already active, so a new hand has to start
    // inactive.
    animator->object().setActive(false);
  }
  animator->PlayTutorialAnimation(animationOf(part));
}

void FingerTutorial::Stop(Part part) {
  // The routine must end as well, or it would bring the hand back once the gear is ready.
  if (part == Part::TH_PART_GEAR) stop(gearCheck_);
  // A part that was never shown has no hand, and there is nothing to stop.
  const auto animator = animators_.find(part);
  if (animator != animators_.end()) animator->second->StopTutorialAnimation();
}

// Covers tapping and aiming; the hand for rapid tapping has its own stop.
void FingerTutorial::StopAllFireAnimations() {
  StopFireHelperAnimation();
  StopAimHelperAnimation();
}

// Whoever throws his gear away has to wait for the next one: he is told what went wrong, then shown again.
engine::Routine FingerTutorial::checkGear() {
  const FingerTutorialData* data = fingerData_;
  co_await engine::waitWhile([] { return !gear(); });
  const auto waitFor = [data](float part) {
    return engine::waitWhile([data, part] {
      // The wait also ends when the hint is no longer wanted or the gear is gone, which is why the
      // conditions are tested again after each wait.
      return data->IsStarted(Part::TH_PART_GEAR) && gear() && gear()->CurrentCooldownPercentage() <= part;
    });
  };
  co_await waitFor(NEARLY_READY);
  if (!data->IsStarted(Part::TH_PART_GEAR)) co_return;
  // Started at 0.3, the message comes just past 0.75 and the hand just past 0.99. Gear that is
  // ready by now skips the message.
  if (gear() && gear()->CurrentCooldownPercentage() < READY)
    messageControllerAccess_->Instance()->ShowTutorialGearMistake();
  co_await waitFor(READY);
  if (data->IsStarted(Part::TH_PART_GEAR)) play(Part::TH_PART_GEAR);
}

}  // namespace KTV
