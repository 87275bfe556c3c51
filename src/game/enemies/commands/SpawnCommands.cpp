/*
 * Brings further enemies, weapons and spikes into play on behalf of an enemy, and keeps the books
 * on its minions. A spawning command first settles kind and place, then asks SpawnDatabase for the
 * object, and gives up quietly if it gets none. What it gets must be initialized before it is told
 * to warn or to attack. The commands that place weapons take their position from PlaceAtCommand
 * and save it afterwards for others to read. Two maps by enemy outlast a single call, the last
 * kind drawn and the spike raised, and Dispose clears them.
 */
#include "game/enemies/commands/SpawnCommands.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/weapons/Spike01Controller.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/SpawnDatabase.h"

namespace KTV {

void describe(engine::Type<SpawnEnemyCommand>& type) {
  type.base<EnemyCommand>();
  type.field("spawnAtBoneName", &SpawnEnemyCommand::spawnAtBoneName_);
  type.field("spawnSide", &SpawnEnemyCommand::spawnSide_);
  type.field("spawnSideFromEnemyForward", &SpawnEnemyCommand::spawnSideFromEnemyForward_);
  type.field("enemyAssetTypes", &SpawnEnemyCommand::enemyAssetTypes_).required();
  type.field("isMinion", &SpawnEnemyCommand::isMinion_);
  type.field("registerAsSpawnedMinion", &SpawnEnemyCommand::registerAsSpawnedMinion_);
  type.field("registerNewEnemyWithinKillListener", &SpawnEnemyCommand::registerNewEnemyWithinKillListener_);
}
static engine::Registered<SpawnEnemyCommand> registeredSpawnEnemy;

void describe(engine::Type<SpawnEnemyAtPositionCommand>& type) {
  type.base<PlaceAtCommand>();
  type.field("enemyAssetTypes", &SpawnEnemyAtPositionCommand::enemyAssetTypes_).required();
  type.field("telegraphLoopedParticleSystem", &SpawnEnemyAtPositionCommand::telegraphLoopedParticleSystem_);
  type.field("timeBeforeAttack", &SpawnEnemyAtPositionCommand::timeBeforeAttack_);
}
static engine::Registered<SpawnEnemyAtPositionCommand> registeredSpawnEnemyAtPosition;

void describe(engine::Type<SpawnSpike01AtPositionCommand>& type) {
  type.base<PlaceAtCommand>();
  type.field("enemyAssetType", &SpawnSpike01AtPositionCommand::enemyAssetType_);
  type.field("spikeHeight", &SpawnSpike01AtPositionCommand::spikeHeight_);
  type.field("autoDespawn", &SpawnSpike01AtPositionCommand::autoDespawn_);
  type.field("telegraphLoopedParticleSystem", &SpawnSpike01AtPositionCommand::telegraphLoopedParticleSystem_);
  type.field("timeBeforeAttack", &SpawnSpike01AtPositionCommand::timeBeforeAttack_);
}
static engine::Registered<SpawnSpike01AtPositionCommand> registeredSpawnSpikeAtPosition;

void describe(engine::Type<SetSpawnEnemiesAfterDeathCommand>& type) {
  type.base<EnemyCommand>();
  type.field("spawnCount", &SetSpawnEnemiesAfterDeathCommand::spawnCount_);
}
static engine::Registered<SetSpawnEnemiesAfterDeathCommand> registeredSetSpawnEnemiesAfterDeath;

void describe(engine::Type<ClearSpawnedMinionsCommand>& type) { type.base<EnemyCommand>(); }
static engine::Registered<ClearSpawnedMinionsCommand> registeredClearSpawnedMinions;

// Never the same kind twice in a row when there are several.
EnemyAssetType SpawnEnemyCommand::nextKind(EnemyController& enemy) {
  const int count = static_cast<int>(enemyAssetTypes_.size());
  // A single entry needs no draw. Otherwise the upper end is left out, so the index stays within
  // the list.
  int index = count == 1 ? 0 : base::sharedRandom().range(0, count);
  const int* last = lastSpawnByEnemy_.find(&enemy);
  // On a repeat the next index is taken, or the one before at the end of the list. With three
  // entries, 0 after 0 becomes 1, and 2 after 2 becomes 1. The neighbour is thus likelier than the
  // others: after 0, two of three draws lead to 1. Indices are compared, not kinds, so a kind that
  // is listed twice can follow itself.
  if (last && *last == index && count > 1) index = index + 1 < count ? index + 1 : index - 1;
  lastSpawnByEnemy_[&enemy] = index;
  return enemyAssetTypes_.at(static_cast<size_t>(index));
}

engine::Vec3 SpawnEnemyCommand::place(EnemyController& enemy, EnemyAssetType kind) const {
  // A named bone goes before everything else; side, direction and kind are then not looked at.
  if (!spawnAtBoneName_.empty()) {
    return SkeletonExtensions::KTV_GetBonePosition(enemy.SkeletonAnimation()->bone(spawnAtBoneName_));
  }
  SpawnSide side = spawnSide_;
  if (spawnSideFromEnemyForward_) {
    // The direction of the figure replaces spawnSide_. An x of exactly zero counts as right.
    side = enemy.VisualComponent()->GetForwardVector().x < 0 ? SpawnSide::Left : SpawnSide::Right;
  }
  // The place at a side depends on the looks of the enemy to come, not of the one that spawns it.
  EnemyVisualConfiguration* looks =
      enemy.VisualDatabase() ? enemy.VisualDatabase()->GetEnemyVisualConfiguration(kind) : nullptr;
  if (!looks) return enemy.object().worldPosition();  // the level doesn't know that kind
  return SpawnDatabase::Instance()->GetEnemySpawnPosition(*looks, side);
}

void SpawnEnemyCommand::ExecuteInternal(EnemyController* enemy) {
  // The kind is drawn once and kept, because the place is worked out for it and nextKind would
  // draw another. The draw is remembered even if the spawning then fails.
  const EnemyAssetType kind = nextKind(*enemy);
  EnemyController* spawned = SpawnDatabase::Instance()->SpawnEnemy(kind, place(*enemy, kind));
  if (!spawned) return;
  IEnemyKillListener* wave = enemy->WaveKillListener();
  spawned->Initialize(wave, EnemySpawnSource::AnotherEnemy, enemy->VisualDatabase(), WeakSpotPosition::Default);
  // The wave has to hear of the newcomer, as it didn't plan for it. An enemy without a wave
  // listener skips this.
  if (registerNewEnemyWithinKillListener_ && wave) wave->OnAdditionalEnemiesSpawned(1);
  if (!isMinion_) return;
  enemy->AddEnemyKilledListener(*spawned);
  // Masters don't form chains. If A spawns B and B spawns C, C gets A as its master, though it is
  // B that is set to hear of C's death.
  spawned->SetMaster(enemy->Master() ? enemy->Master() : enemy);
  if (registerAsSpawnedMinion_) enemy->SpawnedInfo()->RegisterMinion(*enemy->EnemyAsset(), *spawned->EnemyAsset());
}

void SpawnEnemyCommand::Dispose(EnemyController* enemy) {
  // Forgets the last kind, so the first draw after this is free to give any of them.
  lastSpawnByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

void SpawnEnemyAtPositionCommand::ExecuteInternal(EnemyController* enemy) {
  const EnemyAssetType kind = RandomUtils::GetRandomElement(enemyAssetTypes_);
  // Kept in a variable since each call of GetPosition draws anew; a second call could save a place
  // where the weapon doesn't stand.
  const engine::Vec3 position = GetPosition(*enemy);
  EnemyWeaponController* weapon = SpawnDatabase::Instance()->SpawnEnemyWeapon(kind, position);
  // Without a weapon no position is saved either, so the register isn't changed by this run.
  if (!weapon) return;
  weapon->Initialize(nullptr, enemy, EnemyWeaponBehaviour::Static, "", nullptr);
  if (telegraphLoopedParticleSystem_) weapon->TelegraphAttack(*telegraphLoopedParticleSystem_);
  weapon->Attack(timeBeforeAttack_);
  SavePosition(*enemy, position);
}

void SpawnSpike01AtPositionCommand::ExecuteInternal(EnemyController* enemy) {
  const engine::Vec3 position = GetPosition(*enemy);
  auto* spike =
      dynamic_cast<Spike01Controller*>(SpawnDatabase::Instance()->SpawnEnemyWeapon(enemyAssetType_, position));
  // The cast gives null both for a failed spawn and for a weapon that isn't a spike, so one test
  // covers the two.
  if (!spike) return;
  spike->Initialize(spikeHeight_, enemy, EnemyWeaponBehaviour::Static, autoDespawn_);
  if (telegraphLoopedParticleSystem_) spike->TelegraphAttack(*telegraphLoopedParticleSystem_);
  spike->Attack(timeBeforeAttack_);
  SavePosition(*enemy, position);
  // A spike is remembered just for a command that lasts, because Dispose hides what it finds here.
  // An instantaneous one leaves its spike standing. If there is an entry already, the first spike
  // stays in it.
  if (!IsInstantaneous(enemy) && !spikeByEnemy_.contains(enemy)) spikeByEnemy_[enemy] = spike;
}

void SpawnSpike01AtPositionCommand::Dispose(EnemyController* enemy) {
  // The entry may be missing, or its reference may have gone empty because the spike is no more,
  // so both are tested before hiding.
  if (const auto* spike = spikeByEnemy_.find(enemy); spike && *spike) (*spike)->ForceHide();
  spikeByEnemy_.erase(enemy);
  PlaceAtCommand::Dispose(enemy);
}

void SetSpawnEnemiesAfterDeathCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->SetWillSpawnEnemyAfterDeath(spawnCount_);
}

void ClearSpawnedMinionsCommand::ExecuteInternal(EnemyController* enemy) {
  // Clears the list kept under this enemy's asset, the same key under which SpawnEnemyCommand
  // registers minions. It doesn't touch the minions themselves here.
  enemy->SpawnedInfo()->ClearRegisteredMinions(*enemy->EnemyAsset());
}

}  // namespace KTV
