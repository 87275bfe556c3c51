/*
 * Strikes with rows of weapons at places taken from a list of patterns, first warning and then
 * attacking. Both states keep the waiting weapons and their counters in a BS01_PhaseTwoData per
 * enemy, and animation events drive them. In BS01_PhaseTwo, spikes use one event to appear and the
 * next to attack, while shots go up on one event and a clock in UpdateState then places them above
 * their targets and lets them fall. BS02_HitState hangs weapons on one event and drops them on the
 * next. Weapons leave the list when they are released, so OnExit discards just those still
 * waiting.
 */
#include "game/enemies/states/BossStrikeStates.h"

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"
#include "game/enemies/weapons/Spike01Controller.h"
#include "game/framework/pools/PoolExpander.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<BS01_PhaseTwo>& type) {
  type.base<EnemyState>();
  type.field("attackSpikesAnimationName", &BS01_PhaseTwo::attackSpikesAnimationName_);
  type.field("attackSpikesEventName", &BS01_PhaseTwo::attackSpikesEventName_);
  type.field("spikeAssetType", &BS01_PhaseTwo::spikeAssetType_);
  type.field("spikeTelegraphPrefab", &BS01_PhaseTwo::spikeTelegraphPrefab_);
  type.field("shootAnimationName", &BS01_PhaseTwo::shootAnimationName_);
  type.field("shootEventName", &BS01_PhaseTwo::shootEventName_);
  type.field("shootAssetType", &BS01_PhaseTwo::shootAssetType_);
  type.field("shootTelegraphPrefab", &BS01_PhaseTwo::shootTelegraphPrefab_);
  type.field("spikeOffsetFromBoss", &BS01_PhaseTwo::spikeOffsetFromBoss_);
  type.field("spikeWavesConfig", &BS01_PhaseTwo::spikeWavesConfig_).required();
  type.field("shootDynamicBehaviour", &BS01_PhaseTwo::shootDynamicBehaviour_);
  type.field("shootDownDynamicBehaviour", &BS01_PhaseTwo::shootDownDynamicBehaviour_);
  type.field("spawnShootWeaponCommand", &BS01_PhaseTwo::spawnShootWeaponCommand_);
}
static engine::Registered<BS01_PhaseTwo> registeredPhaseTwo;

void describe(engine::Type<BS02_HitState>& type) {
  type.base<EnemyState>();
  type.field("hitEventName", &BS02_HitState::hitEventName_).required();
  type.field("hitAssetType", &BS02_HitState::hitAssetType_).required();
  type.field("hitTelegraphPrefab", &BS02_HitState::hitTelegraphPrefab_);
  type.field("staticWeaponBehaviour", &BS02_HitState::staticWeaponBehaviour_);
  type.field("dynamicWeaponBehaviour", &BS02_HitState::dynamicWeaponBehaviour_);
  type.field("spikeWavesConfig", &BS02_HitState::spikeWavesConfig_).required();
}
static engine::Registered<BS02_HitState> registeredHit;

namespace {

// The list is emptied before the first Discard, and references whose weapon is gone are skipped.
// The positions go too, since they belong to the weapons by index.
void discardAll(BS01_PhaseTwoData& data) {
  for (const auto& weapon : std::exchange(data.projectiles, {})) {
    if (weapon) weapon->Discard();
  }
  data.attackPositions.clear();
}

float playerX() { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; }

std::vector<engine::Vec3> strikes(const EnemyController& enemy, const BS01_PhaseTwoData& data,
                                  const std::vector<SpikeConfig>& patterns, int pattern, float offsetFromBoss) {
  // Patterns repeat: with three of them, number 4 takes index 1. The list must not be empty, or
  // the modulo divides by zero.
  const SpikeConfig& config = patterns[static_cast<size_t>(pattern) % patterns.size()];
  return config.GetStrikePositions(playerX(), enemy.object().worldPosition().x, data.attackThresholdX, offsetFromBoss);
}

// Here z is a mark and not a depth: entries with z of 0.1 or more are gaps in the pattern, where
// nothing strikes.
bool isStrike(engine::Vec3 entry) { return entry.z < 0.1f; }

// Called on entry so that the pools grow before the first strike needs them. Without a weapon kind
// the warning's pool isn't grown either.
void preparePools(EnemyAssetLoader& loader, PoolExpander& expander, EnemyAssetType kind,
                  PoolableLoopedParticleSystem* warning, int count) {
  if (kind == EnemyAssetType::NONE) return;
  if (EnemyAsset* asset = loader.LoadEnemyAsset(kind)) expander.ExpandPoolPerFrame(&asset->object(), count);
  if (warning) expander.ExpandPoolPerFrame(&warning->object(), count);
}

}  // namespace

void BS01_PhaseTwo::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  // The limit on the player's side is chosen once, on entry, and stays the same if the player
  // later passes the boss. At equal x the left one is taken.
  const bool isPlayerRight = playerX() > enemy.object().worldPosition().x;
  BS01_PhaseTwoData data;
  data.attackThresholdX = isPlayerRight ? playerMovementBoundsInfo_->GetOuterRightBlockingPositionX()
                                        : playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX();
  AddEnemyData(enemy, data);
  preparePools(*assetLoader_, *poolExpander_, spikeAssetType_, spikeTelegraphPrefab_, ATTACK_SPIKES_COUNT);
  preparePools(*assetLoader_, *poolExpander_, shootAssetType_, shootTelegraphPrefab_, ATTACK_SHOOT_COUNT);
}

void BS01_PhaseTwo::OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) {
  EnemyState::OnAnimationEvent(enemy, trackEntry, e);
  BS01_PhaseTwoData* data = GetEnemyData(enemy);
  if (!data) return;
  // Event and animation must both match, so the same event name in another animation sets off
  // nothing.
  if (e == attackSpikesEventName_ && trackEntry.name() == attackSpikesAnimationName_) attackWithSpikes(enemy, *data);
  if (e == shootEventName_ && trackEntry.name() == shootAnimationName_) shoot(enemy, *data);
}

void BS01_PhaseTwo::attackWithSpikes(EnemyController& enemy, BS01_PhaseTwoData& data) {
  // Even counts raise a row, odd ones call Attack on what is in the list: 0 raises pattern 0, 1
  // attacks, 2 raises pattern 1. The count moves on before anything can fail, so a row that could
  // not be spawned doesn't upset the rhythm.
  const int state = data.spikeAttackState++;
  if (state % 2 != 0) {
    // Once told to attack, the spikes are out of the list, and leaving the state no longer
    // discards them.
    for (const auto& spike : std::exchange(data.projectiles, {})) {
      if (spike) spike->Attack(0);
    }
    return;
  }
  finishLastRow(data);
  const auto row = strikes(enemy, data, spikeWavesConfig_, state / 2, spikeOffsetFromBoss_);
  for (size_t i = 0; i < row.size(); ++i) {
    if (!isStrike(row[i])) continue;
    auto* spike =
        dynamic_cast<Spike01Controller*>(SpawnDatabase::Instance()->SpawnEnemyWeapon(spikeAssetType_, {row[i].x, 0}));
    if (!spike) return;
    spike->Initialize(SpikeHeight::High, &enemy, EnemyWeaponBehaviour::Static, true);
    // The index counts the gaps too: a row with strikes at entries 0 and 2 gets skins 0 and 2, so
    // the skin follows the place in the pattern.
    spike->SetSkin(static_cast<int>(i));
    if (spikeTelegraphPrefab_) spike->TelegraphAttack(*spikeTelegraphPrefab_);
    data.projectiles.emplace_back(spike);
  }
}

void BS01_PhaseTwo::shoot(EnemyController& enemy, BS01_PhaseTwoData& data) {
  finishLastRow(data);
  const float ceiling = sceneEnvironmentInfo_->SceneEnvironment()->CeilingPosition();
  // Uses the same patterns as the spikes but its own counter, so the two attacks go through them
  // independently.
  for (const engine::Vec3& place :
       strikes(enemy, data, spikeWavesConfig_, data.shootAttackState, spikeOffsetFromBoss_)) {
    if (!isStrike(place)) continue;
    EnemyState::ExecuteCommandArray(&enemy, {spawnShootWeaponCommand_});
    // The command is expected to put a new weapon into the primary slot for each place. The
    // pointer is fetched before firing, since the enemy may no longer hold the weapon afterwards.
    EnemyWeaponController* weapon = enemy.GetWeapon(EnemyWeaponType::Primary);
    if (!weapon) break;
    enemy.FireWeapon(EnemyWeaponType::Primary, shootDynamicBehaviour_);
    if (shootTelegraphPrefab_) weapon->TelegraphAttack(*shootTelegraphPrefab_, {place.x, ceiling});
    weapon->ActivateCollider(false);
    // Weapon and position are added as a pair, as reposition() matches them by index.
    data.projectiles.emplace_back(weapon);
    data.attackPositions.push_back(place);
  }
  ++data.shootAttackState;
  // Starts the clock that UpdateState advances; letFall() stops it by setting -1.
  data.shootAttackTime = 0;
}

void BS01_PhaseTwo::UpdateState(EnemyController& enemy, float deltaTime) {
  EnemyState::UpdateState(enemy, deltaTime);
  BS01_PhaseTwoData* data = GetEnemyData(enemy);
  // Values of -0.1 and below mean that no shot is on its way.
  if (!data || data->shootAttackTime <= -0.1f) return;
  data->shootAttackTime += deltaTime;
  // Both limits are measured from the shot, on one clock. The move happens once per row because
  // reposition() clears the positions; after a long frame, move and fall can come in the same
  // update.
  if (data->shootAttackTime > SHOOT_REPOSITION_AFTER && !data->attackPositions.empty()) reposition(*data);
  if (data->shootAttackTime > SHOOT_FIRE_AFTER_REPOSITION) letFall(*data);
}

// Out of sight, above where they will strike.
void BS01_PhaseTwo::reposition(BS01_PhaseTwoData& data) {
  const float top = sceneEnvironmentInfo_->SceneEnvironment()->JustAboveCameraCeilingPosition();
  for (size_t i = 0; i < data.projectiles.size() && i < data.attackPositions.size(); ++i) {
    const auto& weapon = data.projectiles[i];
    if (!weapon) continue;
    engine::Body& body = *weapon->WeaponRigidbody();
    // Takes away the speed and physics values of the shot, so the weapons of a row begin their
    // fall alike. They wait as Moved bodies until letFall() calls ToDynamic.
    body.stop();
    body.setKind(engine::Body::Kind::Moved);
    body.setMass(1);
    body.setDrag(0);
    body.setSpinDrag(0);
    body.setGravityScale(1);
    weapon->Obscure(true);
    weapon->object().setWorldPosition({data.attackPositions[i].x, top});
    weapon->StopTelegraphingAttack();
  }
  data.attackPositions.clear();
}

void BS01_PhaseTwo::letFall(BS01_PhaseTwoData& data) {
  // Emptying the list hands the weapons over to their fall: a later row or the end of the state
  // doesn't discard them.
  for (const auto& weapon : std::exchange(data.projectiles, {})) {
    if (!weapon) continue;
    weapon->ToDynamic(shootDownDynamicBehaviour_);
    weapon->ActivateCollider(true);
    weapon->Obscure(false);
  }
  data.shootAttackTime = -1;
}

// A shot that is still on its way falls earlier, and spikes that only warned go: the list is needed for the next row.
void BS01_PhaseTwo::finishLastRow(BS01_PhaseTwoData& data) {
  // The order matters: letFall() empties the list that reposition() walks through. If the row was
  // already moved, the positions are empty and reposition() does nothing. What discardAll() then
  // finds was never released.
  if (data.shootAttackTime > -0.1f) {
    reposition(data);
    letFall(data);
  }
  discardAll(data);
}

void BS01_PhaseTwo::OnExit(EnemyController& enemy, EnemyState* newState) {
  // Takes away raised spikes and shots that have not begun to fall.
  if (BS01_PhaseTwoData* data = GetEnemyData(enemy)) discardAll(*data);
  EnemyStatefulState::OnExit(enemy, newState);
}

void BS02_HitState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  AddEnemyData(enemy, {});
  preparePools(*assetLoader_, *poolExpander_, hitAssetType_, hitTelegraphPrefab_, ATTACK_COUNT);
}

void BS02_HitState::OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) {
  EnemyState::OnAnimationEvent(enemy, trackEntry, e);
  BS01_PhaseTwoData* data = GetEnemyData(enemy);
  // No animation name is compared, so the event counts in whichever animation of this state it
  // comes.
  if (!data || e != hitEventName_) return;
  if (data->spikeAttackState % 2 == 0) {
    hang(enemy, *data);
  } else {
    drop(*data);
  }
  // Counted after the call, because hang() derives its pattern from the old value: 0 hangs pattern
  // 0, 1 drops it, 2 hangs pattern 1.
  ++data->spikeAttackState;
}

void BS02_HitState::hang(EnemyController& enemy, BS01_PhaseTwoData& data) {
  // Clears the list first, so drop() later releases just the weapons of this row.
  discardAll(data);
  const float top = sceneEnvironmentInfo_->SceneEnvironment()->JustAboveCameraCeilingPosition();
  for (const engine::Vec3& place : strikes(enemy, data, spikeWavesConfig_, data.spikeAttackState / 2, -1)) {
    if (!isStrike(place)) continue;
    EnemyWeaponController* weapon = SpawnDatabase::Instance()->SpawnEnemyWeapon(hitAssetType_, {place.x, top});
    // A failed spawn ends the row early; the weapons already hung stay in the list and fall with
    // the next event.
    if (!weapon) return;
    weapon->Initialize(nullptr, &enemy, EnemyWeaponBehaviour::Static, "", nullptr);
    weapon->ToDynamic(staticWeaponBehaviour_);
    // Until drop() the weapon can't collide and is obscured, so the warning alone shows where it
    // will come down.
    weapon->ActivateCollider(false);
    if (hitTelegraphPrefab_) weapon->TelegraphAttack(*hitTelegraphPrefab_, {place.x, top});
    weapon->Obscure(true);
    data.projectiles.emplace_back(weapon);
  }
}

void BS02_HitState::drop(BS01_PhaseTwoData& data) {
  // As in letFall(), the released weapons leave the list and outlast the state.
  for (const auto& weapon : std::exchange(data.projectiles, {})) {
    if (!weapon) continue;
    weapon->StopTelegraphingAttack();
    weapon->ToDynamic(dynamicWeaponBehaviour_);
    weapon->ActivateCollider(true);
    weapon->Obscure(false);
  }
}

void BS02_HitState::OnExit(EnemyController& enemy, EnemyState* newState) {
  if (BS01_PhaseTwoData* data = GetEnemyData(enemy)) discardAll(*data);
  EnemyStatefulState::OnExit(enemy, newState);
}

}  // namespace KTV
