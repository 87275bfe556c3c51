#pragma once

#include "engine/core/Type.h"
#include "game/framework/Types.h"

namespace KTV {

enum class SpawnSide { Random = 0, Cycle = 1, Right = 2, Left = 3, Long = 4, Short = 5, Same = 6 };
void describe(engine::Enum<SpawnSide>& names);

// An entry of a wave: what to spawn, how often and on which side of the player; or gaps, as many as there would be of
// that kind.
class SpawnSettings {
 public:
  bool IsGap() const { return isGap_; }
  EnemyAssetType GetEnemyAssetType() const { return isGap_ ? EnemyAssetType{} : kind_; }
  int GetSpawnCount(Level& level) const;
  EnemyController* Spawn(Level& level, Wave& wave) const;  // may be none

 private:
  friend void describe(engine::Type<SpawnSettings>& type);
  int count_ = 0;
  SpawnSide side_ = SpawnSide::Random;
  EnemyAssetType kind_{};
  bool isGap_ = false;
};
void describe(engine::Type<SpawnSettings>& type);

}  // namespace KTV
