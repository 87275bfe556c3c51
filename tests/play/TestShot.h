#pragma once

#include "engine/core/Assets.h"
#include "game/enemies/EnemyController.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/shots/Bullet.h"

// A shot that does as much harm as the test wants.
class TestShot : public KTV::Bullet {
 public:
  void hit(KTV::EnemyBodyPart& part, float harm) {
    damage = harm;
    part.OnBulletHit(*this, part.object().worldPosition().xy(), {1, 0});
  }
  void kill(KTV::EnemyController& enemy) {
    hit(*enemy.GetEnemyBodyPartsByType(KTV::InteractableType::EnemyCore)->front(), 1e6f);
  }

  float damage = 1;
  float MaxRange() const override { return 1; }
  float GetDamage(const engine::Object*) const override { return damage; }
  float GetWeakSpotDamage(const engine::Object*) const override { return damage; }
  void onCreate() override {
    for (engine::Asset* asset : engine::Assets::all()) {
      if (auto* card = dynamic_cast<KTV::CardUpgradeInfoBase*>(asset)) cardUpgradeInfo_ = card;
    }
  }
};
