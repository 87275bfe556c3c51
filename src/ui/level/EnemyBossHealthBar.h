#pragma once

#include <array>

#include "ui/level/EnemyHealthBar.h"

namespace engine {
class Label;
class Picture;
}  // namespace engine

namespace KTV {

// The places for the bars of bosses, one below the other.
class BossHealthBarPositons {
 public:
  static constexpr int COUNT = 10;
  static constexpr float Positions(int idx) { return -130 - 87.0f * static_cast<float>(idx); }
  static constexpr float ArcadePositions(int idx) { return Positions(idx); }

  int GetPositionIdx();  // the first free one; fails when all are taken
  void ReleaseIdx(int idx) { usedPositions_.at(static_cast<size_t>(idx)) = false; }

 private:
  std::array<bool, COUNT> usedPositions_{};
};

// Stands at a place of its own on the screen and stays there until its boss is dead.
class EnemyBossHealthBar : public EnemyHealthBar {
 public:
  void Initialize(EnemyAsset& enemyAsset, float maxHealth) override;
  void OnDespawn() override;
  void onDestroy() override { ReleasePlace(); }

 protected:
  void ScheduleHideHealthBar() override {}
  void RepositionHealthBar() override {}

 private:
  friend void describe(engine::Type<EnemyBossHealthBar>& type);
  void ReleasePlace();
  static inline BossHealthBarPositons healthBarPositions_;
  engine::Picture *normalBossSprite_ = nullptr, *witchBossSprite_ = nullptr;
  engine::Label* nameText_ = nullptr;
  int usedPositionIdx_ = -1;
};

}  // namespace KTV
