/*
 * Keeps a list of the targets inside a trigger and passes each of them a hit in every gameplay
 * frame. Entering the trigger adds a target through StartChainHit; leaving it, despawning or
 * switching the detector off removes it through EndChainHit. Damage and knockback are worked out
 * on request, scaled to the length of the current frame. The count of bleeding targets,
 * fleshHits_, is kept next to the list and decides over the flesh sound and the camera shake.
 */
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<MeleeHitDetectorPerSecond>& type) {
  using T = MeleeHitDetectorPerSecond;
  type.base<MeleeHitDetector>();
  type.field("playerDamageType", &T::playerDamageType_);
  type.field("ignoreInteractableTypes", &T::ignoreInteractableTypes_);
  type.field("knockback", &T::knockback_);
  type.field("knockbackDistance", &T::knockbackDistance_);
  type.field("knockbackTimeScale", &T::knockbackTimeScale_);
  type.field("knockbackCurve", &T::knockbackCurve_);
  type.field("hittableTimeScale", &T::hittableTimeScale_);
  type.field("isScaledWhenRotated", &T::isScaledWhenRotated_);
  type.field("verticalRotationScale", &T::verticalRotationScale_);
}
static engine::Registered<MeleeHitDetectorPerSecond> registered;

void MeleeHitDetectorPerSecond::onCreate() {
  // Copied once into a set, so duplicates fall away and later changes to ignoreInteractableTypes_
  // have no effect on which targets are skipped.
  ignoreInteractableTypesLookup_.insert(ignoreInteractableTypes_.begin(), ignoreInteractableTypes_.end());
}

void MeleeHitDetectorPerSecond::onTriggerEnter(engine::Collider& collider) {
  if (IByPlayerChainHittable* hittable = interactablesInfo_->GetPlayerChainHittable(collider)) {
    StartChainHit(*hittable, collider);
  }
}

void MeleeHitDetectorPerSecond::onTriggerExit(engine::Collider& collider) {
  // No check of the type is needed here: EndChainHit returns early for a target that was never
  // chained.
  if (IByPlayerChainHittable* hittable = interactablesInfo_->GetPlayerChainHittable(collider)) EndChainHit(*hittable);
}

// Compares addresses, so an entry whose target is gone matches nothing. The result points into the
// vector and is valid only until the next entry is added or erased.
const MeleeHitDetectorPerSecond::Chained* MeleeHitDetectorPerSecond::chained(
    const IByPlayerChainHittable& hittable) const {
  for (const Chained& each : hittableCollidersByHittables_) {
    if (each.hittable.get() == &hittable) return &each;
  }
  return nullptr;
}

bool MeleeHitDetectorPerSecond::bleeds(const IByPlayerChainHittable& hittable) const {
  return !hittable.IsArmored() && isFlesh(hittable.OwnerObject());
}

void MeleeHitDetectorPerSecond::StartChainHit(IByPlayerChainHittable& hittable, engine::Collider& collider) {
  // A target has one entry at most. A second collider of the same target is turned away here, so
  // the start is reported once per chain.
  if (ignoreInteractableTypesLookup_.count(hittable.InteractableType()) || chained(hittable)) return;
  if (!collider.isEnabled()) return;
  // Only the step from 0 to 1 starts the sound. A second bleeding target takes the count from 1 to
  // 2 and leaves the sound as it is.
  if (bleeds(hittable) && fleshHits_++ == 0) {
    audioController_->PlaySoundGroupAndForget(fleshHitSound_, &object(), true);
  }
  if (PlayerControllerBase* player = PlayerStats::Instance()->Player()) player->OnMeleeDetectorTriggerEnter(hittable);
  // Entered before the target is told, so that a call back into GetDamage or EndChainHit from
  // OnChainHitStarted already finds the entry.
  hittableCollidersByHittables_.push_back({&hittable, &collider});
  hittable.OnChainHitStarted(*this, hitPositionOn(collider), playerDamageType_);
}

void MeleeHitDetectorPerSecond::EndChainHit(IByPlayerChainHittable& hittable) {
  // Erasing comes first and doubles as the check: if exit, despawn and disable report the same
  // target, only the first gets past here and the end is reported once.
  if (!std::erase_if(hittableCollidersByHittables_, [&](const Chained& e) { return e.hittable.get() == &hittable; })) {
    return;
  }
  hittable.OnChainHitEnded(*this, playerDamageType_);
  // Without chains there can be no bleeding target, so the count is set to 0 outright. This also
  // clears a count that drifted because IsArmored changed its answer during a chain.
  if (hittableCollidersByHittables_.empty()) {
    fleshHits_ = 0;
  } else if (bleeds(hittable)) {
    --fleshHits_;
  }
  if (fleshHits_ <= 0) audioController_->StopSoundGroup(fleshHitSound_, &object(), false);
}

void MeleeHitDetectorPerSecond::onFrame() {
  if (gameController_->GameState() != GameState::Gameplay) return;
  std::erase_if(hittableCollidersByHittables_, [](const Chained& each) { return !each.hittable; });
  hittableCollidersByHittablesTemp_ = hittableCollidersByHittables_;  // a hit may end any chain
  for (const Chained& each : hittableCollidersByHittablesTemp_) {
    // The copy may hold chains that an earlier hit in this loop has ended. Asking the live list
    // again keeps such a target from getting an update after its end.
    if (each.hittable && chained(*each.hittable)) UpdateChainHittable(*each.hittable, each.collider.get());
  }
  if (fleshHits_ > 0 && cameraShakeConfig_) cameraShakeConfig_->Shake();
}

void MeleeHitDetectorPerSecond::UpdateChainHittable(IByPlayerChainHittable& hittable, engine::Collider* collider) {
  // A target whose collider is switched off stays chained but takes no hits until the collider is
  // on again.
  if (!collider || !collider->isEnabled()) return;
  hittable.OnChainHitUpdate(*this, hitPositionOn(*collider), object().worldRotation(), playerDamageType_);
}

// The card's damage counts per unit of time: 30 with a frame of 0.02 gives 0.6 for this frame.
float MeleeHitDetectorPerSecond::GetOriginalDamage() const { return cardDamage() * TimeController::DeltaTime(); }

// Shares the frame's damage among the chained parts of one owner, so an enemy isn't hurt more for
// having more parts inside: 0.6 with three parts gives 0.2 for each. The lower bound of 1 avoids a
// division by zero when the owner has no part in the list.
float MeleeHitDetectorPerSecond::GetDamage(const engine::Object* owner) const {
  const auto parts =
      std::count_if(hittableCollidersByHittables_.begin(), hittableCollidersByHittables_.end(),
                    [&](const Chained& each) { return each.hittable && &each.hittable->OwnerObject() == owner; });
  return GetOriginalDamage() / static_cast<float>(std::max<ptrdiff_t>(parts, 1));
}

float MeleeHitDetectorPerSecond::GetKnockbackInstant(float enemyX) const {
  const PlayerControllerBase* player = PlayerStats::Instance()->Player();
  if (knockback_ <= 0 || !player) return 0;
  // The sign of the distance gives the direction and its size the place on the curve. With a
  // knockbackDistance_ of 5, enemies at 2.5 and -2.5 both read the curve at 0.5, but are pushed
  // right and left.
  const float way = enemyX - player->Position().x;
  const float strength =
      knockbackCurve_.at(std::abs(way) / knockbackDistance_) * knockback_ * TimeController::DeltaTime();
  return way >= 0 ? strength : -strength;
}

// A flame that points up or down is longer than one that points forward.
void MeleeHitDetectorPerSecond::UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale) {
  MeleeHitDetector::UpdateTransform(position, rotation, localScale);
  if (!isScaledWhenRotated_) return;
  const bool facesRight = PlayerStats::Instance()->IsFacingInDirection(CharacterFaceDirection::Right);
  // Facing left turns the sign, so forward is an angle of 0 either way. The clamp keeps rounding
  // errors out of acos, which yields NaN beyond 1 or -1.
  const float cosine = std::clamp(object().right().x * (facesRight ? 1.0f : -1.0f), -1.0f, 1.0f);
  const float t = engine::clamp01(std::acos(cosine) * engine::DEGREES / 90);
  // Smoothstep from 1 to the vertical scale, replacing the x that was passed in. At 45 degrees t
  // is 0.5, the polynomial gives 0.5, and a scale of 1.5 yields 1.25.
  localScale.x = engine::lerp(1, verticalRotationScale_, 3 * t * t - 2 * t * t * t);
  object().setScale(localScale);
}

void MeleeHitDetectorPerSecond::onDisable() {
  // A copy, because EndChainHit erases from the list while this loop runs.
  const std::vector<Chained> all = hittableCollidersByHittables_;
  for (const Chained& each : all) {
    if (each.hittable) EndChainHit(*each.hittable);
  }
  hittableCollidersByHittables_.clear();
}

void MeleeHitDetectorPerSecond::OnDespawn() {
  fleshHits_ = 0;
  // Undoes the stretch of UpdateTransform before the object is used again.
  object().setScale(1);
}

}  // namespace KTV
