#pragma once

#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/player/DamageType.h"

namespace KTV {

struct EnemyGroupSoundConfig {
  int minAffectedEnemies = 1;
  std::string soundName = "[None]";
};
void describe(engine::Type<EnemyGroupSoundConfig>& type);

// One sound for all enemies that begin to burn, or to be electrified, at about the same time: the more, the louder.
class EnemyGroupSoundActivation : public engine::Asset {
 public:
  static constexpr float TIME_DELAY_BEFORE_SOUND = 0.5f;  // real time, in which others can join
  static constexpr float BLOCK_ENEMY_AFTER_SOUND = 3;     // game time

  void RegisterDamagedEnemy(EnemyController& enemy, DamageType damageType);
  void OnEnemyDespawn(EnemyController& enemy);
  void onDisable() override;

 private:
  friend void describe(engine::Type<EnemyGroupSoundActivation>& type);
  struct Blocked {
    base::Ref<EnemyController> enemy;
    double until;
  };
  void playGroupSound();

  engine::Only<AudioController> audioController_;
  std::vector<DamageType> damageTypes_;
  std::vector<EnemyGroupSoundConfig> enemyGroupSounds_;  // the largest groups first
  std::vector<base::Ref<EnemyController>> hurtEnemies_;  // they take themselves out when they leave
  std::vector<Blocked> blockedEnemies_;
  engine::Tween tween_;
};

}  // namespace KTV
