#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Delegate.h"
#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/player/shots/IPlayerDamageSource.h"

namespace engine {
class Sprite;
}

namespace KTV {

class InteractablesInfo;

// Everything that the player's weapons, gear and boosters put into a level and that then acts on its own: shots,
// explosions, traps, companions. Pooled: its spawner calls Initialize() in the pool's callback. Whatever is still there
// when a level is set up, the hub opens or a finished level has faded to black goes back to its pool.
class BulletBase : public engine::Component, public ISpawnable, public IPlayerDamageSource {
 public:
  static constexpr float DEFAULT_MAX_RANGE = 25;
  static constexpr float DISTANCE_TO_ACTUAL_FIRE_POINT = 1.3f;  // shots start so far behind the muzzle, unseen

  // These and the damage can be asked of a template, too.
  virtual float MaxRange() const = 0;
  virtual float AverageSpeed() const { return 0; }
  virtual float Lifetime() const { return 0; }
  virtual float Knockback() const;
  virtual float KnockbackTimeScale() const { return knockbackTimeScale_; }
  virtual float EnvironmentForceAmount() const;

  // `shotTime`: game time of the shot that it comes from, or 0. The callback is called once, when it goes back.
  virtual void Initialize(double shotTime, float forceMultiplier = 1, base::Delegate<void()> onDespawnCallback = {});
  void OnSpawn() override;
  void OnDespawn() override;
  DamageType GetDamageType() const override { return DamageType::Physical; }
  float GetDamage(const engine::Object* owner) const override;
  virtual float GetOriginalDamage() const;  // before it is shared among what an area effect touched
  float GetWeakSpotDamage(const engine::Object* owner) const override;

  double ShotTime() const { return shotTime_; }
  const std::string& WeaponId() const;
  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  engine::Color GfxColor() const;

  void onConfigure() override;

 protected:
  friend void describe(engine::Type<BulletBase>& type);
  // Of the template that does the work for it, an explosion or a companion's shots: its damage, knockback and force are
  // then those of this one.
  virtual const BulletBase* DamageTemplate() const { return nullptr; }
  virtual void OnGameInitializationOrHub();
  virtual void OnCherenDespawn() { OnGameInitializationOrHub(); }

  float weakSpotDamageMultiplier_ = 1;
  float knockback_ = 1;
  float knockbackTimeScale_ = 0.5f;
  float environmentForceAmount_ = 1;
  engine::LayerMask collisionLayerMask_;
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  CameraShakeConfig* cameraShakeConfig_ = nullptr;
  engine::Only<InteractablesInfo> interactablesInfo_;
  engine::Object* gfxObject_ = nullptr;
  engine::Sprite* spriteGfx_ = nullptr;
  engine::Only<AudioController> audioController_;
  // The owner of every target that an area effect has touched, one entry for each collider: they share the damage.
  // None for what deals its full damage to each.
  std::optional<std::vector<const engine::Object*>> interactablesHit_;
  float forceMultiplier_ = 1;

 private:
  CardUpgradeInfoBase& card() const;
  double shotTime_ = 0;
  base::Delegate<void()> onDespawnCallback_;
};
void describe(engine::Type<BulletBase>& type);

}  // namespace KTV
