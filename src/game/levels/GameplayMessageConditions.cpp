/*
 * Answers yes-or-no questions about the running game for the tutorial messages: what enemies,
 * supports, boosters, gear and skin are up to at this moment. The conditions are assets that hold
 * only settings and read the live state from shared objects at each call, so nothing is remembered
 * between calls. A condition can also name a subject to be marked. Several can be joined into one
 * that is met only if all of them are.
 */
#include "game/levels/GameplayMessageConditions.h"

#include <algorithm>
#include <cmath>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/levels/Level.h"
#include "game/player/BoosterBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkin.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/support/SpawnedSupportsInfo.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

void describe(engine::Type<GameplayMessageConditionBoosterActive>& type) {
  type.field("booster", &GameplayMessageConditionBoosterActive::booster_).required();
}
void describe(engine::Type<GameplayMessageConditionBoostersLeftBehind>& type) {
  using T = GameplayMessageConditionBoostersLeftBehind;
  type.field("boosters", &T::boosters_).required();
}
void describe(engine::Type<GameplayMessageConditionAll>& type) {
  type.field("conditions", &GameplayMessageConditionAll::conditions_).required();
}
// None of these is required. Left as they are, one living enemy of any kind in sight is enough.
void describe(engine::Type<GameplayMessageConditionEnemiesInSight>& type) {
  using T = GameplayMessageConditionEnemiesInSight;
  type.field("kinds", &T::kinds_);
  type.field("count", &T::count_);
  type.field("strikesUnseen", &T::strikesUnseen_);
}
void describe(engine::Type<GameplayMessageConditionSupportNearEnemy>& type) {
  using T = GameplayMessageConditionSupportNearEnemy;
  type.field("support", &T::support_).required();
  type.field("reach", &T::reach_);
}
void describe(engine::Type<GameplayMessageConditionSupportUsed>& type) {
  using T = GameplayMessageConditionSupportUsed;
  type.field("support", &T::support_).required();
}
void describe(engine::Type<GameplayMessageConditionPlayerSkin>& type) {
  using T = GameplayMessageConditionPlayerSkin;
  type.field("playerSkin", &T::playerSkin_).required();
}
void describe(engine::Type<GameplayMessageConditionGear>& type) {
  type.field("isUltimate", &GameplayMessageConditionGear::isUltimate_);
  type.field("isInUse", &GameplayMessageConditionGear::isInUse_);
}
static engine::Registered<GameplayMessageConditionBoosterActive> registeredBoosterActive;
static engine::Registered<GameplayMessageConditionBoostersLeftBehind> registeredBoostersLeftBehind;
static engine::Registered<GameplayMessageConditionAll> registeredAll;
static engine::Registered<GameplayMessageConditionEnemiesInSight> registeredEnemies;
static engine::Registered<GameplayMessageConditionSupportNearEnemy> registeredSupport;
static engine::Registered<GameplayMessageConditionSupportUsed> registeredSupportUsed;
static engine::Registered<GameplayMessageConditionPlayerSkin> registeredSkin;
static engine::Registered<GameplayMessageConditionGear> registeredGear;

namespace {

// Not half hidden by the edge.
bool isInSight(const engine::Object& object, const CameraStatistics& camera) {
  // With the camera reaching from 10 to 30, x has to lie between 10.8 and 29.2, both excluded.
  // Only the object's origin counts, not its width or height.
  constexpr float MARGIN = 0.8f;
  const float x = object.worldPosition().x;
  return x > camera.LeftBoundX() + MARGIN && x < camera.RightBoundX() - MARGIN;
}

}  // namespace

bool GameplayMessageConditionBoosterActive::IsConditionMet() const {
  return boosterController_->IsBoosterActive(booster_->getId());
}

bool GameplayMessageConditionBoostersLeftBehind::IsConditionMet() const {
  const Level* level = LevelController::Instance()->CurrentLevel();
  if (!level || level->LevelType() != LevelType::Normal || level->PlayerSkin() == PlayerSkinType::PickupTruck)
    return false;
  // Any active booster is enough for a no, whether it is listed in boosters_ or not.
  if (!boosterController_->ActiveBoosters().empty()) return false;
  // One usable booster will do. An empty list gives false.
  return std::any_of(boosters_.begin(), boosters_.end(), [](BoosterBase* booster) {
    // Each listed booster needs a card under its id, since the card is used at once.
    kvlib::ICard* card = kvlib::GCore::get().getInventory().getCardById(booster->getId());
    return card->isAvailable() && card->boosterCanActivate();
  });
}

// An empty list counts as met. Only this question is joined: Subject() and IsDanger() keep the
// answers of the base class, null and false, whatever the single conditions would say.
bool GameplayMessageConditionAll::IsConditionMet() const {
  return std::all_of(conditions_.begin(), conditions_.end(), [](const auto* each) { return each->IsConditionMet(); });
}

bool GameplayMessageConditionEnemiesInSight::IsMeant(const EnemyAsset& enemy) const {
  return kinds_.empty() || std::find(kinds_.begin(), kinds_.end(), enemy.EnemyAssetType()) != kinds_.end();
}

bool GameplayMessageConditionEnemiesInSight::IsConditionMet() const {
  // An enemy without an attached controller counts as unseen, and so does one whose skeleton isn't
  // visible although his x already lies within the camera's range.
  const auto isSeen = [this](const EnemyAsset* enemy) {
    const EnemyController* controller = enemy->AttachedEnemyController();
    const bool isShown = controller && controller->SkeletonAnimation()->isVisible();  // some leap in from above
    return isShown && IsMeant(*enemy) && enemy->IsAlive() && isInSight(enemy->object(), *cameraStatistics_);
  };
  const std::vector<EnemyAsset*>& enemies = spawnedEnemiesInfo_->SpawnedEnemies();
  // With a count of 2, one matching enemy isn't enough, while two or three are.
  if (std::count_if(enemies.begin(), enemies.end(), isSeen) >= count_) return true;
  if (!strikesUnseen_) return false;
  const float player = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  // From here on a single attacker is enough, whatever count_ says, and he needn't be in sight.
  // Only the closest one is looked at: if his kind isn't meant, a farther one doesn't help.
  const EnemyAsset* attacker = spawnedEnemiesInfo_->GetClosestAttackingEnemy(player, false);
  return attacker && IsMeant(*attacker);
}

// IsConditionMet() is this same search, so the condition is met exactly when there is something to
// mark. The first match in the list wins, not the one closest to the player.
engine::Object* GameplayMessageConditionSupportNearEnemy::Subject() const {
  for (const auto& support : spawnedSupportsInfo_->SpawnedSupports()) {
    // Kinds are told apart by the object's name, so a spawned support has to carry the same name
    // as the configured one. Empty entries are passed over.
    if (!support || support->object().name() != support_->object().name()) continue;
    if (!isInSight(support->object(), *cameraStatistics_)) continue;
    const float x = support->object().worldPosition().x;
    const EnemyAsset* enemy = spawnedEnemiesInfo_->GetClosestEnemy(x, true);
    // The enemy may stand on either side. With the support at 20 and a reach of 4, one at 23.5 is
    // near enough and one at 24 is not.
    if (enemy && std::abs(enemy->object().worldPosition().x - x) < reach_) return &support->object();
  }
  return nullptr;
}

bool GameplayMessageConditionSupportUsed::IsConditionMet() const {
  return spawnedSupportsInfo_->HasBeenUsed(*support_);
}

bool GameplayMessageConditionPlayerSkin::IsConditionMet() const {
  return playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->PlayerSkinType() == playerSkin_;
}

// An empty slot gives false for both questions. They are separate: with isInUse_ only an attack
// under way counts, without it only readiness does.
bool GameplayMessageConditionGear::IsConditionMet() const {
  const Inventory& inventory = *PlayerStats::Instance()->Inventory();
  const GearBase* gear = isUltimate_ ? inventory.CurrentUltimate() : inventory.CurrentGear();
  return gear && (isInUse_ ? gear->IsAttacking() : gear->IsReady());
}

}  // namespace KTV
