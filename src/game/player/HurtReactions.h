#pragma once

#include <map>
#include <string>

#include "engine/core/Content.h"
#include "engine/core/Object.h"
#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"
#include "game/player/DamageType.h"

namespace KTV {

class PoolableBurstParticleSystem;
class PoolableLoopedParticleSystem;

// How somebody whom enemies attack shows it: he staggers and cries out, blood flies, the camera shakes. Who is dead
// only bleeds.
class HurtReactions {
 public:
  using Vec2 = engine::Vec2;

  void Initialize(AudioController& audioController) { audioController_ = &audioController; }
  void OnHit(engine::Skeleton& figure, bool isAlive, InteractableType hitPart, int animationLayer, Vec2 hitPosition,
             DamageType damageType, Vec2 hitDirection);
  void OnHeavyBlow(engine::Skeleton& figure, int animationLayer,
                   bool isFromFront);  // he reels; who can't only flinches
  // Each enemy that bites has a track of the figure for itself.
  void OnBiteStarted(engine::Skeleton& figure, bool isAlive, EnemyAsset& enemy, InteractableType bittenPart,
                     Vec2 bitePosition);
  void OnBiteUpdate(EnemyAsset& enemy, Vec2 bitePosition);
  void OnBiteEnded(engine::Skeleton& figure, EnemyAsset& enemy);
  void OnLeave(engine::Skeleton& figure);  // whoever bites him bites no more
  void OnPoisonUpdate();
  void CryOut(engine::Skeleton& figure);

 private:
  friend void describe(engine::Type<HurtReactions>& type);
  void play(engine::Skeleton& figure, int track, InteractableType part, const std::string& top,
            const std::string& bottom, bool loop);

  CameraShakeConfig *hitShakeSettings_ = nullptr, *biteShakeSettings_ = nullptr, *poisonedShakeSettings_ = nullptr;
  std::string hitTopOrBackBottomAnimation_, hitBottomOrBackTopAnimation_;
  std::string thrownBackAnimation_, thrownForwardAnimation_;
  std::string bittenTopOrBackBottomAnimation_, bittenBottomOrBackTopAnimation_;
  PoolableLoopedParticleSystem *biteParticleSystemPrefab_ = nullptr, *alienBiteParticleSystemPrefab_ = nullptr,
                               *chainsawParticleSystemPrefab_ = nullptr;
  PoolableBurstParticleSystem* hitParticleSystemPrefab_ = nullptr;
  float hitParticleVelocityMultiplier_ = 10;
  AudioController* audioController_ = nullptr;
  std::string hurtSound_;
  std::map<int, engine::LifeRef<PoolableLoopedParticleSystem>> biteParticleSystemsByAnimationLayers_;
};
void describe(engine::Type<HurtReactions>& type);

}  // namespace KTV
