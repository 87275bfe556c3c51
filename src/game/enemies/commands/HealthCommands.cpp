/*
 * Passes orders about damage, death and health bars on to the objects that carry them out: the
 * enemy's controller, its damage control, its weapon, the pool or the gameplay screen. Each
 * command does its work in one ExecuteInternal call and keeps nothing per enemy in its own
 * members. KillAllEnemiesCommand alone works on the list of spawned enemies instead of the enemy
 * it is given.
 */
#include "game/enemies/commands/HealthCommands.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/LevelController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "ui/framework/ScreenRegistry.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<CapReceivedDamageCommand>& type) {
  type.base<EnemyCommand>();
  type.field("damagePercent", &CapReceivedDamageCommand::damagePercent_).required();
}
void describe(engine::Type<SetReducedDamageStateCommand>& type) {
  type.base<EnemyCommand>();
  type.field("applyReducedCoef", &SetReducedDamageStateCommand::applyReducedCoef_).required();
}
void describe(engine::Type<KillAllEnemiesCommand>& type) { type.base<EnemyCommand>(); }
void describe(engine::Type<AssignHealthBarToEnemyCommand>& type) {
  type.base<EnemyCommand>();
  type.field("isBoss", &AssignHealthBarToEnemyCommand::isBoss_);
}
static engine::Registered<CapReceivedDamageCommand> registeredCap;
static engine::Registered<SetReducedDamageStateCommand> registeredReduced;
static engine::Registered<OneShotKillCommand> registeredOneShot;
static engine::Registered<KillAllEnemiesCommand> registeredKillAll;
static engine::Registered<DespawnCommand> registeredDespawn;
static engine::Registered<DeactivateEnemyAsWeaponCommand> registeredAsWeapon;
static engine::Registered<AssignHealthBarToEnemyCommand> registeredAssignBar;
static engine::Registered<UpdateHealthBarCommand> registeredUpdateBar;

void CapReceivedDamageCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->DamageControl().SetCapOnHealthWithBias(damagePercent_);
}

void SetReducedDamageStateCommand::ExecuteInternal(EnemyController* enemy) {
  const Level* level = LevelController::Instance()->CurrentLevel();
  // Passes -1 both when the flag is off and when there is no current level. With the flag on and a
  // level ratio of 0.5, the enemy gets 0.5.
  enemy->SetReducedDamageMode(applyReducedCoef_ && level ? level->PreliminaryDamageRatio() : -1);
}

void OneShotKillCommand::ExecuteInternal(EnemyController* enemy) { enemy->PrepareForOneShotKill(); }

void KillAllEnemiesCommand::ExecuteInternal(EnemyController*) {
  const std::vector<EnemyAsset*> all = spawnedEnemiesInfo_->SpawnedEnemies();  // they leave it as they die
  for (const EnemyAsset* each : all) {
    // Checked at each turn and not beforehand, so an enemy that falls through an earlier death in
    // this loop is passed over. An asset without a controller is skipped too.
    if (each->IsAlive() && each->AttachedEnemyController()) each->AttachedEnemyController()->SuddenDeath();
  }
}

// Takes the enemy away through the pool, without the SuddenDeath call that KillAllEnemiesCommand
// makes.
void DespawnCommand::ExecuteInternal(EnemyController* enemy) { PoolManager::Despawn(enemy->object()); }

void DeactivateEnemyAsWeaponCommand::ExecuteInternal(EnemyController* enemy) {
  // An enemy without an attached weapon controller is left as it is.
  if (auto* weapon = enemy->EnemyAsset()->AttachedEnemyWeaponController()) weapon->DeactivateEnemyWeapon();
}

void AssignHealthBarToEnemyCommand::ExecuteInternal(EnemyController* enemy) {
  if (LevelController::Instance()->IsPlayingTutorialLevel()) return;
  // The limit itself is excluded: an enemy whose health equals the threshold gets no bar.
  if (enemy->DamageControl().CurrentGlobalHealth() <= EnemyAsset::ENABLE_HEALTH_BAR_THRESHOLD) return;
  // Has to come before the screen lookup below, which dereferences its result without a test.
  if (!uiInstancePermanent_->Manager()) return;  // a level without a screen over it
  enemy->InitializeHealthBar(*uiInstancePermanent_->Screens().Get<UIGameplayScreen>()->GetEnemyHealthBar(isBoss_));
}

void UpdateHealthBarCommand::ExecuteInternal(EnemyController* enemy) { enemy->UpdateHealthBar(); }

}  // namespace KTV
