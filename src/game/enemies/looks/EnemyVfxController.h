#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/DamageType.h"

namespace KTV {

class PoolableBurstParticleSystem;

// What flies and sounds when an enemy loses flesh or a part, and how hits tint it.
class EnemyVfxController : public engine::Component {
 public:
  void OnBodyPartAttachmentChangedVfx(const EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth,
                                      engine::Vec2 particlesVelocity);
  void TweenVertexColors(DamageType playerDamageType);
  void OnBlowBodyVfx(float blowArcDegrees) { (void)blowArcDegrees; }  // nothing to see

 private:
  friend void describe(engine::Type<EnemyVfxController>& type);
  EnemyController* enemyController_ = nullptr;
  engine::Only<AudioController> audioController_;
  bool colorizeSkeleton_ = true;
  SkeletonColorTweener* skeletonColorTweener_ = nullptr;
  PoolableBurstParticleSystem* blowFleshParticleSystem_ = nullptr;
  std::string blowFleshSound_;
};

}  // namespace KTV
