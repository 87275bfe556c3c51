/*
 * Declares a decoy that is a shot to the pool and a friendly figure to the enemies. The shot side
 * brings it in and takes it back, and the friendly side answers where it is, where enemies can
 * attach and whether it is alive. isAlive_ links the two: it holds from Show until leave, which
 * may be well before the object is despawned.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/AudioController.h"
#include "game/player/HurtReactions.h"
#include "game/player/IFriendly.h"
#include "game/player/shots/SlidingBulletBase.h"

namespace KTV {

// A decoy: enemies near it leave the player alone and attack it. Nothing hurts it; it leaves when its time is up.
class TargetDummy : public SlidingBulletBase, public IFriendly {
 public:
  using Vec2 = engine::Vec2;
  static constexpr int IDLE_ANIMATION_LAYER = 0;
  static constexpr float TARGET_PRIORITY_DISTANCE = 6;

  float MaxRange() const override { return 0; }
  float Lifetime() const override;

  bool IsAlive() const override { return isAlive_; }
  Vec2 Position() const override { return object().worldPosition().xy(); }
  // The same distance for every dummy, whatever its card says.
  float TargetPriorityDistance() const override { return TARGET_PRIORITY_DISTANCE; }
  engine::Object* PlayerHeadCentre() const override { return playerHeadCentre_; }
  engine::Object* BiteAdjustmentTransform() const override { return biteAdjustmentTransform_; }
  engine::Object* SpiderAttachPoint() const override { return spiderAttachPoint_; }
  engine::Object* AlienAttachPoint() const override { return alienAttachPoint_; }
  // Says yes for both sides, even though the skeleton may be flipped, so no caller finds it facing
  // away.
  bool IsFacingInDirection(CharacterFaceDirection direction) const override { return true; }
  void OnHit(EnemyAsset& enemyAsset, InteractableType interactableType, int animationLayer, float damage,
             Vec2 hitPosition, Vec2 enemyPosition, DamageType damageType, Vec2 hitDirection) override;
  void OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                     bool isBlockingMovement) override;
  void OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) override;
  void OnBiteUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage, Vec2 bitePosition,
                    Vec2 enemyPosition) override;
  void OnPoisonStarted(InteractableType interactableType, int animationLayer, bool isBlockingMovement) override;
  void OnPoisonUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage, Vec2 enemyPosition,
                      DamageType damageType) override;
  void OnPoisonEnded(int animationLayer, bool isBlockingMovement) override;

  virtual void Show();
  virtual void Hide();
  void OnSpawn() override;
  void OnDespawn() override;
  // The reactions get their audio controller here, before the first spawn can expose the dummy to
  // a hit.
  void onCreate() override { hurt_.Initialize(*audioController_); }

 private:
  friend void describe(engine::Type<TargetDummy>& type);
  void leave();  // enemies can't choose it any more
  void OnHideAnimationEnd(engine::TrackEntry& entry);

  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::Only<SpawnedFriendliesInfo> spawnedFriendliesInfo_;
  // Points on the figure that are handed out as they are. The description marks them as required,
  // so the getters don't check them.
  engine::Object *biteAdjustmentTransform_ = nullptr, *playerHeadCentre_ = nullptr, *spiderAttachPoint_ = nullptr,
                 *alienAttachPoint_ = nullptr;
  std::string idleAnimationKey_, showAnimationKey_, hideAnimationKey_;
  // Holds the reactions to hits, bites and poison, and is told in OnDespawn that the dummy leaves.
  HurtReactions hurt_;
  std::string spawnSound_, despawnSound_;
  // False until the first Show, so an unused dummy in the pool doesn't pass for a living one.
  bool isAlive_ = false;
  // Set only for a lifetime above 0, and killed on despawn.
  engine::Tween hideTween_;
};

}  // namespace KTV
