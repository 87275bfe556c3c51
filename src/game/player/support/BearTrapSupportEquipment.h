/*
 * Declares support equipment that counts as alive until it snaps, and holds the ranges for the
 * throw that TrapJaws gives it. Snap sets the flag behind IsAlive, and OnSpawn clears it.
 */
#pragma once

#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

class TrapJaws;

// A bear trap that snaps when it is hit.
class BearTrapSupportEquipment : public SupportEquipmentBase {
 public:
  // Each pair bounds a random draw: the push along x lies between -2 and 2, the one along y is 0.
  static constexpr float SNAP_FORCE_MIN_X = -2, SNAP_FORCE_MAX_X = 2;
  static constexpr float SNAP_FORCE_MIN_Y = 0, SNAP_FORCE_MAX_Y = 0;
  static constexpr float SNAP_TORQUE_MIN = -1, SNAP_TORQUE_MAX = 1;
  static constexpr float SNAP_DESPAWN_DELAY = 5;

  bool IsAlive() const override { return !hasSnapped_; }
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  void OnHit(engine::Vec3 hitPosition) override;
  virtual void Snap();

 private:
  friend void describe(engine::Type<BearTrapSupportEquipment>& type);
  TrapJaws* jaws_ = nullptr;
  engine::Object* activationHitParticleSystem_ = nullptr;
  bool hasSnapped_ = false;
};

}  // namespace KTV
