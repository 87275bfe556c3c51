#pragma once

#include <functional>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class Body;
}

namespace KTV {

class CompositeMeleeHitDetectorPerHit;
class PoolableSingleCycleParticleSystem;

// What all bear traps have in common: two jaws that tremble while they lie in wait, snap through the detectors between
// them, and fling the trap away.
class TrapJaws : public engine::Component {
 public:
  // Between which pushes and turns chance decides, and when the spent trap goes back to its pool.
  struct Fling {
    engine::Vec2 least, most;
    float leastTwist, mostTwist;
    float despawnDelay;
  };

  void Open();
  void Snap(const Fling& fling);
  void Release();  // of all that runs; when the trap goes back

 private:
  friend void describe(engine::Type<TrapJaws>& type);
  static engine::Tween tremble(engine::Object& jaw, float degrees);
  void strike();
  void finish(const Fling& fling);
  void stopStriking();
  void OnDamageToEnemyDetector() { hasMadeDamageToEnemy_ = true; }

  engine::Object *leftJaw_ = nullptr, *rightJaw_ = nullptr;
  float leftInitialDeg_ = -120, leftSnapDeg_ = 0;
  float rightInitialDeg_ = -58, rightSnapDeg_ = -180;
  CompositeMeleeHitDetectorPerHit* compositeDetector_ = nullptr;
  PoolableSingleCycleParticleSystem* onKillParticleSystemPrefab_ = nullptr;
  engine::Object* onKillParticleSystemTransform_ = nullptr;
  engine::Body* mainRigidbody_ = nullptr;
  engine::Only<AudioController> audioController_;
  std::string attackSoundName_;
  engine::Tween snapSequence_, leftJawTween_, rightJawTween_, despawnTweener_;
  engine::LifeRef<PoolableSingleCycleParticleSystem> onKillParticleSystem_;
  bool hasMadeDamageToEnemy_ = false;
};

}  // namespace KTV
