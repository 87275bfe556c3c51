/*
 * Gives enemies their weapons, fires and removes them, and lets volleys of weapons fall from above
 * the camera. The first command works on one weapon slot of the enemy, chosen by weaponType_, and
 * fills it from SpawnDatabase if it is empty. The second prepares its pool in ExecuteInternal and
 * drops one volley per OnExplicitUpdate. Between volleys it remembers the last centre for each
 * enemy, which nextCentre reads and replaces and Dispose forgets.
 */
#include "game/enemies/commands/WeaponCommands.h"

#include <cmath>

#include "base/Random.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolExpander.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Enum<WeaponActivationType>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<WeaponAttachControlCommand>& type) {
  type.base<EnemyCommand>();
  type.field("type", &WeaponAttachControlCommand::type_);
  type.field("weaponType", &WeaponAttachControlCommand::weaponType_);
  type.field("weaponAssetType", &WeaponAttachControlCommand::weaponAssetType_);
  type.field("randomWeaponAssetType", &WeaponAttachControlCommand::randomWeaponAssetType_);
  type.field("attachForBoneName", &WeaponAttachControlCommand::attachForBoneName_);
  type.field("fireDynamicWeaponBehaviour", &WeaponAttachControlCommand::fireDynamicWeaponBehaviour_);
  type.field("attachToMaster", &WeaponAttachControlCommand::attachToMaster_);
  type.field("registerAsSpawnedMinion", &WeaponAttachControlCommand::registerAsSpawnedMinion_);
}
static engine::Registered<WeaponAttachControlCommand> registeredWeaponAttachControl;

void describe(engine::Type<AttackWeaponFromCeilingCommand>& type) {
  type.base<EnemyCommand>();
  type.field("weaponAssetType", &AttackWeaponFromCeilingCommand::weaponAssetType_).required();
  type.field("weaponPoolExpansionCount", &AttackWeaponFromCeilingCommand::weaponPoolExpansionCount_);
  type.field("dynamicWeaponBehaviour", &AttackWeaponFromCeilingCommand::dynamicWeaponBehaviour_);
  type.field("weaponsInAttack", &AttackWeaponFromCeilingCommand::weaponsInAttack_);
  type.field("weaponsOffsetFrom", &AttackWeaponFromCeilingCommand::weaponsOffsetFrom_);
  type.field("weaponsOffsetTo", &AttackWeaponFromCeilingCommand::weaponsOffsetTo_);
}
static engine::Registered<AttackWeaponFromCeilingCommand> registeredAttackWeaponFromCeiling;

void WeaponAttachControlCommand::ExecuteInternal(EnemyController* enemy) {
  switch (type_) {
    case WeaponActivationType::Equip:
      equip(*enemy);
      break;
    case WeaponActivationType::EquipAndFire:
      equip(*enemy);
      // Firing needs a weapon in the slot, so equip comes first. It leaves a weapon that is there
      // already, which is then the one fired.
      [[fallthrough]];
    case WeaponActivationType::Fire:
      enemy->FireWeapon(weaponType_, fireDynamicWeaponBehaviour_);
      break;
    case WeaponActivationType::Drop:
      enemy->DropWeapon(weaponType_);
      break;
    case WeaponActivationType::Despawn:
      enemy->DespawnWeapon(weaponType_);
      break;
  }
}

void WeaponAttachControlCommand::equip(EnemyController& enemy) const {
  // A filled slot is left alone; replacing its weapon here would lose the enemy's hold on the old
  // one.
  if (enemy.GetWeapon(weaponType_)) return;
  EnemyAssetType kind = weaponAssetType_;
  // A fixed kind wins over the list, which is used just when the kind is NONE.
  if (kind == EnemyAssetType::NONE && !randomWeaponAssetType_.empty()) {
    kind = RandomUtils::GetRandomElement(randomWeaponAssetType_);
  }
  EnemyWeaponController* weapon = SpawnDatabase::Instance()->SpawnEnemyWeapon(kind, {});
  if (!weapon) return;
  // Switched off before the weapon is attached, as it is spawned at the origin and not yet at its
  // bone. Nothing in this method switches it on again.
  weapon->ActivateCollider(false);
  weapon->Initialize(&enemy, &enemy, EnemyWeaponBehaviour::Attached, attachForBoneName_, nullptr);
  // Some weapons are enemies as well. Just those can become minions; for others the lookup gives
  // null and the block is skipped.
  EnemyController* minion = attachToMaster_ ? weapon->get<EnemyController>() : nullptr;
  if (minion) {
    enemy.AddEnemyKilledListener(*minion);
    // A minion's own weapon goes to the topmost master, as with spawned enemies.
    minion->SetMaster(enemy.Master() ? enemy.Master() : &enemy);
    if (registerAsSpawnedMinion_) enemy.SpawnedInfo()->RegisterMinion(*enemy.EnemyAsset(), *minion->EnemyAsset());
  }
  enemy.SetWeapon(weaponType_, weapon);
}

void AttackWeaponFromCeilingCommand::ExecuteInternal(EnemyController*) {
  EnemyAsset* weapon = assetLoader_->LoadEnemyAsset(weaponAssetType_);
  // Fills the pool ahead of the volleys, so that spawning finds weapons ready. No weapon falls
  // yet.
  if (weapon) poolExpander_->ExpandPoolPerFrame(&weapon->object(), weaponPoolExpansionCount_);
}

// The next volley falls beside the last one as long as the player stays near that, so that standing still is no help.
float AttackWeaponFromCeilingCommand::nextCentre(EnemyController& enemy) {
  // Draws anew on every call, so the distance that counts as near and the shift that follows are
  // two different numbers.
  const auto offset = [this] { return base::sharedRandom().range(weaponsOffsetFrom_.x, weaponsOffsetTo_.x); };
  const float player = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const float* last = attackOffsetByEnemy_.find(&enemy);
  float centre = player;
  // With the last centre at 10, the player at 10.5 and draws of 2 and then 3, the distance of 0.5
  // is near enough and the centre moves to 10 + 1.5 = 11.5, on the player's side. Beyond the first
  // draw, or with no earlier volley, it is the player's own x.
  if (last && std::abs(*last - player) <= offset()) {
    centre = player < *last ? *last - offset() / 2 : *last + offset() / 2;
  }
  return attackOffsetByEnemy_[&enemy] = centre;
}

void AttackWeaponFromCeilingCommand::OnExplicitUpdate(EnemyController* enemy) {
  const float centre = nextCentre(*enemy);
  const float top = sceneEnvironmentInfo_->SceneEnvironment()->JustAboveCameraCeilingPosition();
  // One weapon falls at the centre and a pair for each further step. With 5 the steps are 0, 1 and
  // 2, which makes 1 + 2 + 2 = 5 weapons; 4 gives the same 5, as the half is rounded down.
  for (int i = 0; i <= weaponsInAttack_ / 2; ++i) {
    for (const float side : {1.0f, -1.0f}) {
      // At step 0 both sides are the same spot, so the second is left out.
      if (i == 0 && side < 0) continue;
      // The distance grows with the step: offsets from 2 to 3 give 2 to 3 at step 1 and 4 to 6 at
      // step 2. Each side has its own draw, so pairs needn't be symmetric.
      const float x = base::sharedRandom().range(weaponsOffsetFrom_.x, weaponsOffsetTo_.x) * static_cast<float>(i);
      const float y = base::sharedRandom().range(weaponsOffsetFrom_.y, weaponsOffsetTo_.y);
      // The height varies around top + weaponsOffsetTo_.y. For offsets from 1 to 3 that is top +
      // 3, give or take 1 to 3, so the lowest weapon starts at top itself and not in view. This
      // holds as long as y is neither negative nor above the upper offset.
      const float up = RandomUtils::GetBoolRandomValue() ? y : -y;
      EnemyWeaponController* weapon = SpawnDatabase::Instance()->SpawnEnemyWeapon(
          weaponAssetType_, {centre + side * x, top + weaponsOffsetTo_.y + up});
      // Ends the whole volley, not just this weapon; those spawned before it keep falling.
      if (!weapon) return;
      weapon->Initialize(nullptr, enemy, EnemyWeaponBehaviour::Static, "", nullptr);
      // The weapon is initialized as static and set moving afterwards, with the collider on last,
      // when place and behaviour are settled.
      weapon->ToDynamic(dynamicWeaponBehaviour_);
      weapon->ActivateCollider(true);
    }
  }
}

void AttackWeaponFromCeilingCommand::Dispose(EnemyController* enemy) {
  // Without an entry the next volley starts at the player again.
  attackOffsetByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

}  // namespace KTV
