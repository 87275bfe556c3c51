/*
 * Supplies the tutorial steps that prepare the player, bring in opponents, wait until they are
 * gone and show or hide the crosshair. Data fills the described fields; Initialize does what must
 * happen early, and act or StartStep does the rest. A spawn step hands itself as kill listener to
 * what it spawns and forgets that object once it is reported killed. The clearing objectives ask
 * the shared enemy and support information, not the spawn steps. Whatever they lock on the touch
 * blocker is unlocked before the base class completes or abandons the step.
 */
#include "game/levels/tutorial/TutorialFightSteps.h"

#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "game/player/BoosterBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/support/SpawnedSupportsInfo.h"
#include "game/player/support/SupportEquipmentBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<TutorialEquipPlayerStep>& type) {
  using T = TutorialEquipPlayerStep;
  type.base<TutorialStepBase>();
  type.field("weapon", &T::weapon_);
  type.field("gear", &T::gear_);
  type.field("boosters", &T::boosters_);
  type.field("equipOnInit", &T::equipOnInit_);
  type.field("equipOnStart", &T::equipOnStart_);
}
void describe(engine::Type<TutorialSetPlayerSkinStep>& type) {
  type.base<TutorialStepBase>();
  type.field("playerSkin", &TutorialSetPlayerSkinStep::playerSkin_);
}
void describe(engine::Type<TutorialSpawnInfo>& type) {
  type.field("spawnPosition", &TutorialSpawnInfo::spawnPosition);
  // The default is NONE, so the data has to say which enemy or trap to bring.
  type.field("enemyAssetType", &TutorialSpawnInfo::enemyAssetType).required();
}
void describe(engine::Type<TutorialSpawnEnemyStep>& type) {
  type.base<TutorialStepBase>();
  type.field("spawnOnInitializeAsWell", &TutorialSpawnEnemyStep::spawnOnInitializeAsWell_);
  type.part(&TutorialSpawnEnemyStep::tutorialSpawnInfo_);
}
void describe(engine::Type<TutorialClearingObjective>& type) {
  using T = TutorialClearingObjective;
  type.base<TutorialStepBase>();
  type.field("enableAimInput", &T::enableAimInput_);
  type.field("enableGearInput", &T::enableGearInput_);
  type.field("isAimLocked", &T::isAimLocked_);
  type.field("isAutoAimLocked", &T::isAutoAimLocked_);
}
// Adds no fields of its own: the lock and input switches are described once, in the base that both
// clearing objectives name.
void describe(engine::Type<TutorialKillAllEnemiesObjective>& type) { type.base<TutorialClearingObjective>(); }
void describe(engine::Type<TutorialTriggerAllSupportsObjective>& type) { type.base<TutorialClearingObjective>(); }
void describe(engine::Type<TutorialShowUICrosshairForSupportStep>& type) {
  type.base<TutorialStepBase>();
  type.field("followOffset", &TutorialShowUICrosshairForSupportStep::followOffset_);
}
void describe(engine::Type<TutorialHideUICrosshairStep>& type) { type.base<TutorialStepBase>(); }
// Each concrete step has a describe function above and a registration object here; a new step
// follows the same pair. TutorialClearingObjective has none because it is abstract.
static engine::Registered<TutorialEquipPlayerStep> registeredEquip;
static engine::Registered<TutorialSetPlayerSkinStep> registeredSkin;
static engine::Registered<TutorialSpawnEnemyStep> registeredSpawn;
static engine::Registered<TutorialKillAllEnemiesObjective> registeredKillAll;
static engine::Registered<TutorialTriggerAllSupportsObjective> registeredTriggerAll;
static engine::Registered<TutorialShowUICrosshairForSupportStep> registeredCrosshair;
static engine::Registered<TutorialHideUICrosshairStep> registeredHideCrosshair;

// --- what the player is and has ---

void TutorialEquipPlayerStep::Initialize(TutorialController& controller) {
  TutorialStepBase::Initialize(controller);
  // With both switches on, the player is equipped here and once more in act. By default only act
  // does it.
  if (equipOnInit_) equip();
}

void TutorialEquipPlayerStep::act() {
  if (equipOnStart_) equip();
}

void TutorialEquipPlayerStep::equip() const {
  // The boosters are sent at every equip, even as an empty list, whereas a null weapon or gear
  // leaves the inventory as it is.
  boosterController_->UpdateTutorialBoostersInfo(
      std::make_shared<TutorialBoostersInfo>(TutorialBoostersInfo{boosters_}));
  Inventory& inventory = *PlayerStats::Instance()->Inventory();
  if (weapon_) inventory.ChangeWeapon(*weapon_);
  if (gear_) inventory.ChangeGear(gear_);
}

void TutorialSetPlayerSkinStep::Initialize(TutorialController& controller) {
  TutorialStepBase::Initialize(controller);
  // The skin is set during initialisation, which is why act is empty.
  playerSkinControllerInfo_->PlayerSkinController()->SetCurrentPlayerSkin(playerSkin_);
}

// --- enemies ---

engine::Object* TutorialSpawnInfo::Spawn(IEnemyKillListener* killListener) const {
  SpawnDatabase& database = *SpawnDatabase::Instance();
  const engine::Vec3 place{spawnPosition.x, spawnPosition.y};
  // The same asset type may stand for an enemy or for an enemy weapon. The enemy is tried first,
  // and the weapon only when the database returns none.
  if (EnemyController* enemy = database.SpawnEnemy(enemyAssetType, place)) {
    enemy->Initialize(killListener, EnemySpawnSource::Tutorial, visualDatabase, WeakSpotPosition::Default);
    return &enemy->object();
  }
  EnemyWeaponController* weapon = database.SpawnEnemyWeapon(enemyAssetType, place);
  // Neither kind could be spawned. The caller then keeps an empty reference, so a later act tries
  // again.
  if (!weapon) return nullptr;
  weapon->Initialize(nullptr, nullptr, EnemyWeaponBehaviour::Static, "", killListener);
  return &weapon->object();
}

void TutorialSpawnInfo::CreatePool(PoolsCreator& poolsCreator, std::function<void()> done) const {
  // One object is enough, since the step spawns a new one only when it holds none.
  poolsCreator.CreatePool(enemyAssetType, 1, std::move(done));
}

void TutorialSpawnEnemyStep::CreatePools(PoolsCreator& poolsCreator, Action done) {
  tutorialSpawnInfo_.CreatePool(poolsCreator, std::move(done));
}

void TutorialSpawnEnemyStep::Initialize(TutorialController& controller) {
  TutorialStepBase::Initialize(controller);
  // An enemy spawned here is kept in spawnedEnemy_, so act does not add a second while it lives.
  if (spawnOnInitializeAsWell_) spawnedEnemy_ = tutorialSpawnInfo_.Spawn(this);
}

void TutorialSpawnEnemyStep::act() {
  // Spawns when nothing was brought earlier, when that attempt gave nothing, or when the earlier
  // enemy has gone.
  if (!spawnedEnemy_) spawnedEnemy_ = tutorialSpawnInfo_.Spawn(this);
}

void TutorialSpawnEnemyStep::OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) {
  // Compares identity, not type: the death of another enemy of the same kind leaves the reference
  // alone. Clearing it lets the next act spawn again.
  if (spawnedEnemy_.get() == &enemy.object()) spawnedEnemy_ = {};
}

// --- until nothing is left ---

void TutorialClearingObjective::StartStep() {
  TutorialStepBase::StartStep();
  if (blocker_) {
    // Both flags are written even when false, so a lock left by something else is lifted as this
    // step starts.
    blocker_->SetIsBlockingAimInput(isAimLocked_);
    blocker_->SetIsBlockingAutoAimInput(isAutoAimLocked_);
  } else if (isAimLocked_ || isAutoAimLocked_) {
    // The step still runs without a blocker; the requested locks are simply not applied.
    base::Log::error("Tutorial Blocked Is NULL When Fire Controlls Are Blocked");
  }
  InputInformation& input = PlayerStats::Instance()->InputInformation();
  // These switches only turn a control on. False leaves it as it was, and nothing here turns it
  // off again at the end.
  if (enableAimInput_) input.SetIsAimInputEnabled(true);
  if (enableGearInput_) input.SetIsGearInputEnabled(true);
}

void TutorialClearingObjective::UpdateStep() {
  // Asked anew at each update, so the step completes at the first one that finds nothing left.
  if (isCleared()) CompleteStep();
}

void TutorialClearingObjective::unlock() {
  // Only a running step lifts locks, so abandoning one that is not running cannot disturb locks
  // set by another.
  if (!isRunning() || !blocker_) return;
  blocker_->SetIsBlockingAimInput(false);
  blocker_->SetIsBlockingAutoAimInput(false);
}

void TutorialClearingObjective::CompleteStep() {
  // Comes before the base call, because unlock relies on isRunning() still being true.
  unlock();
  TutorialStepBase::CompleteStep();
}

void TutorialClearingObjective::AbandonStep() {
  // Same order as in CompleteStep, so a step broken off half way does not leave the player's
  // aiming locked.
  unlock();
  TutorialStepBase::AbandonStep();
}

bool TutorialKillAllEnemiesObjective::isCleared() const { return spawnedEnemiesInfo_->AreAllEnemiesDead(); }
bool TutorialTriggerAllSupportsObjective::isCleared() const {
  // A count of zero also holds before the first support appears, so supports must be there by the
  // first update if the step is to wait for them.
  return spawnedSupportsInfo_->SpawnedSupportsCount() == 0;
}

// --- the crosshair ---

void TutorialShowUICrosshairForSupportStep::act() {
  // Only the horizontal position is used to find the closest support. If there is none, no
  // crosshair is requested.
  const float x = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  if (SupportEquipmentBase* support = spawnedSupportsInfo_->GetClosestSupport(x)) {
    messages()->ShowCrosshair(support->object(), followOffset_);
  }
}

void TutorialHideUICrosshairStep::act() { messages()->HideCrosshair(); }

}  // namespace KTV
