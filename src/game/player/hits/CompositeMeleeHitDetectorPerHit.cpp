/*
 * Joins several melee detectors into one attack. Starting links each detector to this composite
 * and stopping unlinks it, while damage events from any of them are passed on as the composite's
 * own. HasHit pools what they have struck.
 */
#include "game/player/hits/CompositeMeleeHitDetectorPerHit.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"

namespace KTV {

void describe(engine::Type<CompositeMeleeHitDetectorPerHit>& type) {
  type.field("detectors", &CompositeMeleeHitDetectorPerHit::detectors_).fromChildren();
}
static engine::Registered<CompositeMeleeHitDetectorPerHit> registered;

void CompositeMeleeHitDetectorPerHit::onEnable() {
  for (MeleeHitDetectorPerHit* detector : detectors_) {
    detector->OnDamageToEnemy.add(base::method<&CompositeMeleeHitDetectorPerHit::raiseDamageToEnemy>(this));
  }
}

void CompositeMeleeHitDetectorPerHit::onDisable() {
  for (MeleeHitDetectorPerHit* detector : detectors_) {
    // Mirrors onEnable; otherwise enabling again would raise the event twice for one hit.
    detector->OnDamageToEnemy.remove(base::method<&CompositeMeleeHitDetectorPerHit::raiseDamageToEnemy>(this));
  }
}

void CompositeMeleeHitDetectorPerHit::StartAttacking() {
  for (MeleeHitDetectorPerHit* detector : detectors_) {
    // Linked before the attack starts, so a detector that hits at once already knows its group.
    detector->SetCompositeDetector(this);
    detector->StartAttacking();
  }
}

void CompositeMeleeHitDetectorPerHit::StopAttacking() {
  for (MeleeHitDetectorPerHit* detector : detectors_) {
    detector->StopAttacking();
    // Unlinked only after stopping, so the detector still has its group while it finishes.
    detector->SetCompositeDetector(nullptr);
  }
}

void CompositeMeleeHitDetectorPerHit::ActivateDetectors(bool active) {
  for (MeleeHitDetectorPerHit* detector : detectors_) detector->object().setActive(active);
}

bool CompositeMeleeHitDetectorPerHit::HasHit(const engine::Object& owner) const {
  // A target struck by one detector counts as struck for all; with no detectors the answer is
  // false. Each detector must answer for itself here, as asking the composite back would never
  // end.
  return std::any_of(detectors_.begin(), detectors_.end(),
                     [&](const MeleeHitDetectorPerHit* detector) { return detector->HasHit(owner); });
}

}  // namespace KTV
