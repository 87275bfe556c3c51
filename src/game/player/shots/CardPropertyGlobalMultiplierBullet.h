#pragma once

#include "engine/core/Object.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/shots/BulletBase.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// Hits nothing: while it lives, for the duration of its card, one property of all cards is multiplied.
class CardPropertyGlobalMultiplierBullet : public BulletBase, public ICardPropertyGlobalMultiplier {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  CardPropertyType GlobalMultiplierCardPropertyType() const override { return globalMultiplierCardPropertyType_; }
  float GlobalMultiplierCardPropertyAmount() const override { return globalMultiplierCardPropertyAmount_; }

  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<CardPropertyGlobalMultiplierBullet>& type);
  CardPropertyType globalMultiplierCardPropertyType_ = CardPropertyType::Damage;
  float globalMultiplierCardPropertyAmount_ = 1;
  PoolableLoopedParticleSystem* signPrefab_ = nullptr;  // what the player shows of it
  engine::LifeRef<PoolableLoopedParticleSystem> sign_;
};

}  // namespace KTV
