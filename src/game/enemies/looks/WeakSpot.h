#pragma once

#include <functional>

#include "engine/core/Component.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/looks/WeakSpotPosition.h"
#include "game/framework/Types.h"

namespace KTV {

class PoolableBurstParticleSystem;

// A small figure on a part of an enemy that opens and closes during the fight. While it's open, hits on armour reach
// it, too. It lies below a follower of one of the enemy's bones, which shows and hides it.
class WeakSpot : public engine::Component {
 public:
  KTV::WeakSpotPosition WeakSpotPosition() const { return weakSpotPosition_; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  engine::Collider* WeakSpotCollider() const { return weakSpotCollider_; }       // on while it is open
  bool IsActive() const { return object().isActive() && isShown_ && !isDead_; }  // open

  void OnSpawn();
  void OnDespawn();
  void Initialize();  // on those enemies that have it
  void Show();
  void ShowInstant();
  void Hide();
  void Hit(bool isDamagePerSecond);
  void Die(EnemyController* enemyController, std::function<void(EnemyController*)> deathCallback);  // may be none

  void onCreate() override;

 private:
  friend void describe(engine::Type<WeakSpot>& type);
  bool isOpen() const { return isShown_ && !isDead_; }
  bool open();
  void close();
  void onAnimationComplete(engine::TrackEntry& entry);

  KTV::WeakSpotPosition weakSpotPosition_ = KTV::WeakSpotPosition::Default;
  std::string idleBaseAnimationName_ = "idle", passiveAnimationName_ = "closed", deathAnimationName_ = "destroyed";
  std::string activeInAnimationName_ = "open_in", activeAnimationName_ = "open", activeOutAnimationName_ = "open_out";
  std::string activeHitAnimationName_ = "hit", activeDeathAnimationName_ = "destroy";
  PoolableBurstParticleSystem* explosionParticleSystem_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::BoneFollower* parentBoneFollower_ = nullptr;
  engine::Collider* weakSpotCollider_ = nullptr;

  bool isDead_ = false, isShown_ = false;
  bool isDying_ = false;  // until its last animation is complete
  base::Ref<EnemyController> deathCallbackEnemyController_;
  std::function<void(EnemyController*)> deathCallback_;
};

}  // namespace KTV
