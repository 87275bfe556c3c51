#pragma once

#include "game/framework/pools/ISpawnable.h"
#include "game/levels/spawners/DynamicObjectSpawnerBase.h"

namespace KTV {

class GasTankSupportEquipment;

// A gas tank that falls from the sky and waits for a shot.
class DynamicFallingBulletSpawner : public DynamicObjectSpawnerBase {
 public:
  void OnObjectDespawnedExternally() override;

 protected:
  friend void describe(engine::Type<DynamicFallingBulletSpawner>& type);
  engine::Object* SpawnObject() override;

 private:
  float fallPositionFromY_ = 15, fallPositionToY_ = 0, fallDuration_ = 1;
  float shakeAngle_ = 15;  // once it has landed
  int shakeVibrato_ = 15;
  float shakeRandomness_ = 90;
  bool shakeFadeOut_ = true;
  float shakeDuration_ = 0.45f;
  GasTankSupportEquipment* gasTankPrefab_ = nullptr;
  std::string fallSoundName_;
  engine::Sequence fallSequence_;
};
void describe(engine::Type<DynamicFallingBulletSpawner>& type);

// The same from a pool, for one tank: it goes back when the tank has gone.
class SpawnableDynamicFallingBulletSpawner : public DynamicFallingBulletSpawner, public ISpawnable {
 public:
  void OnObjectDespawnedExternally() override;
  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override {}
  void onDestroy() override {}

 private:
  friend void describe(engine::Type<SpawnableDynamicFallingBulletSpawner>& type);
  void TryAutoRespawn() override {}
};

}  // namespace KTV
