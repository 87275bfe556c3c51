/*
 * Collects the colliders it touches by their owner and strikes them together in one pass, so that
 * the damage can be divided among the colliders of one target. Trigger entries and the search at
 * the start of a swing both go through note(); AttackDetectedHittables() then delivers from
 * onFrame() or StopAttacking() and remembers who was hit. StartAttacking() forgets those owners,
 * which makes them targets again.
 */
#include "game/player/hits/MeleeHitDetectorPerHit.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/helpers/Utils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/CompositeMeleeHitDetectorPerHit.h"

namespace KTV {

void describe(engine::Type<MeleeHitDetectorPerHit>& type) { type.base<MeleeHitDetector>(); }
static engine::Registered<MeleeHitDetectorPerHit> registered;

static bool contains(const std::vector<engine::LifeRef<engine::Object>>& owners, const engine::Object& owner) {
  return std::any_of(owners.begin(), owners.end(), [&](const auto& each) { return each.get() == &owner; });
}

bool MeleeHitDetectorPerHit::HasHit(const engine::Object& owner) const { return contains(alreadyHitObjects_, owner); }

void MeleeHitDetectorPerHit::SetCompositeDetector(CompositeMeleeHitDetectorPerHit* composite) {
  compositeDetector_ = composite;
}

void MeleeHitDetectorPerHit::StartAttacking() {
  // This must be empty before the search, because note() turns away owners that are in it.
  // struckBetweenSwings_ is cleared last, because the search still reads it.
  alreadyHitObjects_.clear();
  touched_ = 0;
  isAttacking_ = true;
  takeWhoStandsInside();
  struckBetweenSwings_.clear();
}

void MeleeHitDetectorPerHit::StopAttacking() {
  // Delivered while isAttacking_ is still true; otherwise these owners would count as struck
  // between swings, and the next swing would pass over them at its start.
  AttackDetectedHittables();
  isAttacking_ = false;
}

// Who doesn't move tells no entry at the second swing, and a short one may begin and end between two physics steps.
void MeleeHitDetectorPerHit::takeWhoStandsInside() {
  foundInside_.clear();
  uint32_t layers = 0;
  // Builds the mask of layers that this object's layer meets: if those are 3 and 5, the bits 8 and
  // 32 give 40.
  for (int i = 0; i < 32; ++i) layers |= engine::Physics::meet(object().layer(), i) ? 1u << i : 0;
  const auto buffer = Utils::GetColliderTempBuffer(TempBufferSize::Large);
  const int count = engine::Physics::overlap(*detectionCollider_, layers, buffer);
  for (engine::Collider* collider : buffer.first(static_cast<size_t>(count))) {
    const IByPlayerHittable* target = interactablesInfo_->GetPlayerHittable(*collider);
    // Who was struck after the last swing ended isn't struck again just because a new one begins.
    if (!target || contains(struckBetweenSwings_, target->OwnerObject())) continue;
    note(*collider);
    foundInside_.emplace_back(collider);
  }
  Utils::ReleaseColliderTempBuffer(buffer);
}

void MeleeHitDetectorPerHit::onTriggerEnter(engine::Collider& collider) {
  // An entry for a collider that the search has already noted is swallowed once. If the same
  // collider enters again later, it counts as a new touch.
  if (std::erase(foundInside_, base::Ref<engine::Collider>(&collider)) == 0) note(collider);
}

void MeleeHitDetectorPerHit::note(engine::Collider& collider) {
  const IByPlayerHittable* target = interactablesInfo_->GetPlayerHittable(collider);
  if (!target) return;
  engine::Object& owner = target->OwnerObject();
  if (HasHit(owner)) return;
  // Only the first touched_ entries are valid; those behind them are kept for reuse. With 3
  // entries and touched_ at 2, a new owner takes the third, and the next one after it makes the
  // vector grow.
  const auto end = hittablesByObject_.begin() + static_cast<ptrdiff_t>(touched_);
  auto found = std::find_if(hittablesByObject_.begin(), end, [&](const Touched& e) { return e.owner.get() == &owner; });
  if (found == end) {
    if (touched_ == hittablesByObject_.size()) hittablesByObject_.emplace_back();
    found = hittablesByObject_.begin() + static_cast<ptrdiff_t>(touched_++);
    found->owner = engine::LifeRef<engine::Object>(&owner);
    found->colliders.clear();
  }
  found->colliders.emplace_back(&collider);
}

float MeleeHitDetectorPerHit::GetDamage(const engine::Object* owner) const {
  for (size_t i = 0; i < touched_; ++i) {
    const Touched& each = hittablesByObject_[i];
    // With 30 damage and three colliders noted for this owner, each gets 10. An owner that isn't
    // noted, or none at all, gets the full amount.
    if (owner && each.owner.get() == owner) return GetOriginalDamage() / static_cast<float>(each.colliders.size());
  }
  return GetOriginalDamage();
}

void MeleeHitDetectorPerHit::AttackDetectedHittables() {
  if (touched_ == 0 || isDelivering_) return;  // a hit may stop the attack that it belongs to
  isDelivering_ = true;
  bool hasMetFlesh = false;
  for (size_t i = 0; i < touched_; ++i) {
    engine::Object* owner = hittablesByObject_[i].owner.get();
    if (!owner) continue;
    // An owner that the composite reports as hit isn't struck here, but is still remembered below,
    // so this detector passes over it for the rest of the swing.
    if (!compositeDetector_ || !compositeDetector_->HasHit(*owner)) strike(*owner, i, hasMetFlesh);
    alreadyHitObjects_.emplace_back(owner);
    if (!isAttacking_) struckBetweenSwings_.emplace_back(owner);
  }
  if (hasMetFlesh && cameraShakeConfig_) cameraShakeConfig_->Shake();
  // Reset only after the loop, because GetDamage() needs the entries while the hits are being
  // delivered.
  touched_ = 0;
  isDelivering_ = false;
}

void MeleeHitDetectorPerHit::strike(const engine::Object& owner, size_t index, bool& hasMetFlesh) {
  hasMetFlesh = hasMetFlesh || isFlesh(owner);
  // A hit may start a new swing, which resets touched_, or note further colliders, which can move
  // the vector. So both bounds are checked anew at each step, and entries are reached by index.
  for (size_t i = 0; index < touched_ && i < hittablesByObject_[index].colliders.size(); ++i) {
    engine::Collider* collider = hittablesByObject_[index].colliders[i].get();
    IByPlayerHittable* target = collider ? interactablesInfo_->GetPlayerHittable(*collider) : nullptr;
    // A collider may have vanished or been disabled since it was noted, even by an earlier hit of
    // this pass.
    if (!target || !collider->isEnabled()) continue;
    base::guarded("blow", typeid(*target), [&] { target->OnMeleeHit(*this, hitPositionOn(*collider)); });
    if (hasMetFlesh) OnDamageToEnemy.raise();
  }
}

}  // namespace KTV
