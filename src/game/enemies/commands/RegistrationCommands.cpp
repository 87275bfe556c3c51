/*
 * Enters an enemy in the lists of SpawnedEnemiesInfo or takes it off them. Each of the two working
 * commands reaches that info through the enemy it runs for, hands over the enemy's asset, and lets
 * one flag from the content choose the direction. They keep nothing per enemy, so whatever enters
 * an enemy must be matched by a second command that takes it off.
 */
#include "game/enemies/commands/RegistrationCommands.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"

namespace KTV {

void describe(engine::Type<RegisterEnemyActionCommand>& type) {
  type.base<EnemyCommand>();
  type.field("registerEnemy", &RegisterEnemyActionCommand::registerEnemy_).required();
}
void describe(engine::Type<RegisterAttackingEnemyCommand>& type) {
  type.base<EnemyCommand>();
  type.field("activate", &RegisterAttackingEnemyCommand::activate_).required();
  type.field("isMeleeAttack", &RegisterAttackingEnemyCommand::isMeleeAttack_);
}
static engine::Registered<RegisterEnemyActionCommand> registered;
static engine::Registered<RegisterAttackingEnemyCommand> registeredAttacking;
static engine::Registered<RegisterAttackingBonePositionsCommand> registeredBones;

void RegisterEnemyActionCommand::ExecuteInternal(EnemyController* enemy) {
  SpawnedEnemiesInfo& info = *enemy->SpawnedInfo();
  registerEnemy_ ? info.RegisterEnemy(*enemy->EnemyAsset()) : info.DeregisterEnemy(*enemy->EnemyAsset());
}

void RegisterAttackingEnemyCommand::ExecuteInternal(EnemyController* enemy) {
  SpawnedEnemiesInfo& info = *enemy->SpawnedInfo();
  // The kind of attack counts just on entering; leaving ignores isMeleeAttack_.
  activate_ ? info.RegisterAttackingEnemy(*enemy->EnemyAsset(), isMeleeAttack_)
            : info.DeregisterAttackingEnemy(*enemy->EnemyAsset());
}

}  // namespace KTV
