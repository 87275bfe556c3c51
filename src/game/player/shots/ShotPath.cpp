/*
 * Decides which of the colliders on a shot's way are hit and where the shot ends. A caller first
 * lets aimAtSupportEquipment note the first such target ahead, then calls strike, once or for
 * stretch after stretch. The lists of hits and the count of penetrations last across these calls
 * until clear.
 */
#include "game/player/shots/ShotPath.h"

#include <algorithm>
#include <cmath>

#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/Bullet.h"

namespace KTV {

namespace {
template <class T>
bool contains(const std::vector<const T*>& list, const T* item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}
}  // namespace

void ShotPath::clear() {
  hits_.clear();
  penetratedTargets_.clear();
  penetrations_ = 0;
}

void ShotPath::aimAtSupportEquipment(std::span<const engine::RayHit> ahead, const InteractablesInfo& interactables) {
  // Reset here and not in clear, so a shot without equipment ahead does not keep an old aim.
  aimedAtSupportEquipment_ = {};
  for (const engine::RayHit& hit : ahead) {
    const IByPlayerShootable* target = interactables.GetPlayerShootable(*hit.collider);
    if (!target || target->InteractableType() != InteractableType::SupportEquipment) continue;
    aimedAtSupportEquipment_ = &target->OwnerObject();
    return;
  }
}

bool ShotPath::isFree(const IByPlayerShootable& target) const {
  if (target.IgnoreIsPenetrable()) return true;
  if (!aimedAtSupportEquipment_) return false;
  // Just the horizontal distance counts, to either side; height plays no part.
  const float distance = target.OwnerObject().worldPosition().x - aimedAtSupportEquipment_->worldPosition().x;
  return std::abs(distance) <= MAX_SUPPORT_EQUIPMENT_PENETRATION_DISTANCE_X;
}

bool ShotPath::strike(Bullet& shot, std::span<const engine::RayHit> met, const InteractablesInfo& interactables,
                      int penetrationCount) {
  const engine::Vec2 forward = shot.object().right().xy();
  for (const engine::RayHit& hit : met) {
    if (!hit.collider->isActive()) continue;  // an earlier hit may have switched it off
    IByPlayerShootable* target = interactables.GetPlayerShootable(*hit.collider);
    if (!target || contains<IByPlayerShootable>(hits_, target)) continue;
    const engine::Object& owner = target->OwnerObject();
    // A passed owner is done with: a second part of the same enemy is neither hit nor counted.
    if (contains(penetratedTargets_, &owner)) continue;

    hits_.push_back(target);
    target->OnBulletHit(shot, hit.point, forward);
    if (!shot.isActive()) return true;  // the hit ended the level or the like
    if (!isFree(*target)) {
      // The target that stops the shot has been hit as well. With a count of 1, the first
      // penetrable target is passed and the second ends the flight; with 0, the first does. Free
      // targets use up nothing.
      if (!target->IsPenetrable() || penetrations_ >= penetrationCount) return true;
      ++penetrations_;
    }
    penetratedTargets_.push_back(&owner);
  }
  return false;
}

}  // namespace KTV
