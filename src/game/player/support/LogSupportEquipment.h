#pragma once

#include "engine/tween/Tween.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

class MeleeHitDetectorPerHit;

// A log on a rope that swings through the enemies when it is hit, and falls out of sight.
class LogSupportEquipmentTweener : public SupportEquipmentBase {
 public:
  static constexpr float SWING_FIRST_DURATION = 0.7f, SWING_SECOND_DURATION = 0.5f, FALL_DURATION = 0.5f;

  bool IsAlive() const override { return !hasSwingStarted_; }
  void onCreate() override;
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<LogSupportEquipmentTweener>& type);
  void OnHit(engine::Vec3 hitPosition) override;

 private:
  void swing();
  void finish();

  engine::Object *rotationPivotTransform_ = nullptr, *logBodyTransform_ = nullptr;
  engine::Object* tie_ = nullptr;  // holds it aside until it is hit
  MeleeHitDetectorPerHit* meleeHitDetector_ = nullptr;
  engine::Object* activationHitParticleSystem_ = nullptr;
  engine::Vec3 logBodyInitialLocalPosition_;
  engine::Quat logBodyInitialLocalRotation_, rotationPivotInitialLocalRotation_;
  bool hasSwingStarted_ = false;
  engine::Tween swingSequence_;
};
void describe(engine::Type<LogSupportEquipmentTweener>& type);

// Content knows the log by this name, too.
class LogSupportEquipmentPhysics : public LogSupportEquipmentTweener {
 private:
  friend void describe(engine::Type<LogSupportEquipmentPhysics>& type);
};

}  // namespace KTV
