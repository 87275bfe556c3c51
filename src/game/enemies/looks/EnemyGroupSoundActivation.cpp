/*
 * Gathers enemies hurt by the chosen damage types for a short while and then plays one sound that
 * fits their number. The first enemy of a group starts the timer, and others join until it fires.
 * After that the whole group is blocked for some game time, so that lasting damage doesn't start
 * the sound again at once. An enemy that despawns must be reported, because both lists hold
 * references to it.
 */
#include "game/enemies/looks/EnemyGroupSoundActivation.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<EnemyGroupSoundConfig>& type) {
  type.field("minAffectedEnemies", &EnemyGroupSoundConfig::minAffectedEnemies);
  type.field("soundName", &EnemyGroupSoundConfig::soundName);
}
void describe(engine::Type<EnemyGroupSoundActivation>& type) {
  type.field("damageTypes", &EnemyGroupSoundActivation::damageTypes_);
  type.field("enemyGroupSounds", &EnemyGroupSoundActivation::enemyGroupSounds_);
}
static engine::Registered<EnemyGroupSoundActivation> registered;

template <class List, class T>
static bool holds(const List& list, const T& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

void EnemyGroupSoundActivation::RegisterDamagedEnemy(EnemyController& enemy, DamageType damageType) {
  auto blocked = std::find_if(blockedEnemies_.begin(), blockedEnemies_.end(),
                              [&](const Blocked& each) { return each.enemy == &enemy; });
  if (blocked != blockedEnemies_.end()) {
    // Blocks that have run out are removed only here, when their enemy is hurt again.
    if (blocked->until >= TimeController::GameTime()) return;
    blockedEnemies_.erase(blocked);
  }
  // An enemy counts once per group, however often it is hurt.
  if (!holds(damageTypes_, damageType) || holds(hurtEnemies_, &enemy)) return;
  hurtEnemies_.push_back(&enemy);
  // The timer is already running for the first one; starting it anew would put the sound off with
  // each enemy that joins.
  if (hurtEnemies_.size() > 1) return;
  tween_.kill();  // of a group that has gone altogether
  tween_ = engine::callAfter(TIME_DELAY_BEFORE_SOUND, [this] { playGroupSound(); }).unscaled().owner(*this);
}

void EnemyGroupSoundActivation::playGroupSound() {
  const int count = static_cast<int>(hurtEnemies_.size());
  // Takes the first entry whose minimum is reached, which is why the largest must come first: with
  // minimums 5, 3 and 1, four enemies get the entry for 3.
  auto sound = std::find_if(enemyGroupSounds_.begin(), enemyGroupSounds_.end(),
                            [&](const EnemyGroupSoundConfig& each) { return each.minAffectedEnemies <= count; });
  if (sound != enemyGroupSounds_.end()) audioController_->PlaySoundGroupAndForget(sound->soundName);
  // The group is blocked even if no entry matched and nothing was played.
  const double until = TimeController::GameTime() + BLOCK_ENEMY_AFTER_SOUND;
  for (const base::Ref<EnemyController>& enemy : hurtEnemies_) blockedEnemies_.push_back({enemy, until});
  // An empty list lets the next hurt enemy start a new timer.
  hurtEnemies_.clear();
}

void EnemyGroupSoundActivation::OnEnemyDespawn(EnemyController& enemy) {
  std::erase(hurtEnemies_, &enemy);
  std::erase_if(blockedEnemies_, [&](const Blocked& each) { return each.enemy == &enemy; });
}

void EnemyGroupSoundActivation::onDisable() {
  // Keeps a waiting sound from playing after the asset is disabled.
  tween_.kill();
  hurtEnemies_.clear();
  blockedEnemies_.clear();
}

}  // namespace KTV
