/*
 * Follows the health of hooked enemies and calls their commands only when it moves to another
 * level. One subscription to the global health event serves all the enemies: the first hook adds
 * it, and disposing of the last removes it.
 */
#include "game/enemies/minds/HealthObserver.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/framework/EventsController.h"

namespace KTV {

void describe(engine::Type<HealthObserverValue>& type) {
  type.field("healthLevel", &HealthObserverValue::healthLevel);
  type.field("valueFrom", &HealthObserverValue::valueFrom);
  type.field("valueTo", &HealthObserverValue::valueTo);
}
void describe(engine::Type<HealthObserver>& type) {
  type.field("trackValues", &HealthObserver::trackValues_).required();
}
static engine::Registered<HealthObserver> registered;

// Takes the first level that reaches the percentage, so levels must be listed from low to high.
// With 30, 60 and 100, a health of 30 gives 0 and 45 gives 1; 120 is above them all and gives the
// last, 2.
int HealthObserver::GetHealthLevel(float healthPercent) const {
  const int count = static_cast<int>(trackValues_.size());
  for (int i = 0; i < count; ++i) {
    if (trackValues_[static_cast<size_t>(i)].healthLevel >= healthPercent) return i;
  }
  return count - 1;
}

const HealthObserverValue* HealthObserver::GetHealthValue(const EnemyController* enemy) const {
  const Hooked* hooked = commandsByEnemy_.find(enemy);
  return hooked && hooked->level >= 0 ? &trackValues_[static_cast<size_t>(hooked->level)] : nullptr;
}

void HealthObserver::Hook(EnemyCommand& command, EnemyController* enemy) {
  if (!enemy) return;
  // Must be tested before the enemy is added below, as an empty map is the only sign that there is
  // no subscription yet.
  if (commandsByEnemy_.empty()) {
    EventsController::OnEnemyHealthChanged.add(base::method<&HealthObserver::OnEnemyHealthChanged>(this));
  }
  Hooked* hooked = commandsByEnemy_.find(enemy);
  if (!hooked) {
    hooked = &commandsByEnemy_[enemy];
    // The level at the first hook is the starting point: commands hear of later changes, not of
    // this one.
    hooked->level = GetHealthLevel(enemy->DamageControl().CurrentGlobalHealthPercent());
  }
  std::vector<EnemyCommand*>& commands = hooked->commands;
  if (std::find(commands.begin(), commands.end(), &command) == commands.end()) commands.push_back(&command);
}

void HealthObserver::Dispose(EnemyCommand& command, EnemyController* enemy) {
  Hooked* hooked = commandsByEnemy_.find(enemy);
  if (!hooked) return;
  std::erase(hooked->commands, &command);
  if (hooked->commands.empty()) commandsByEnemy_.erase(enemy);
  if (commandsByEnemy_.empty()) {
    EventsController::OnEnemyHealthChanged.remove(base::method<&HealthObserver::OnEnemyHealthChanged>(this));
  }
}

void HealthObserver::OnEnemyHealthChanged(EnemyController& enemy) {
  Hooked* hooked = commandsByEnemy_.find(&enemy);
  if (!hooked) return;
  const int level = GetHealthLevel(enemy.DamageControl().CurrentGlobalHealthPercent());
  // The new level is stored before any command runs, so GetHealthValue already answers with it
  // during the calls.
  if (level == std::exchange(hooked->level, level)) return;
  // Goes through a copy, since a command may hook or dispose in its call and so change or erase
  // the list.
  for (EnemyCommand* command : std::vector(hooked->commands)) command->OnEnemyHealthLevelChanged(&enemy);
}

}  // namespace KTV
