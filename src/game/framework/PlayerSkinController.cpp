/*
 * Indexes the playable characters by type and by trooper, picks the one for the chosen trooper and
 * loads it a frame after creation. Later switches go through SetCurrentPlayerSkin, and a restart
 * of the game loads the current one again. Each of these loads ends in makePlayer, which hands the
 * new character to PlayerStats. Both maps point into playerSkins_, so that list must not change
 * once they are filled. The chosen trooper is asked from GCore at each lookup and not kept here.
 */
#include "game/framework/PlayerSkinController.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/economy/Troopers.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<PlayerSkinController>& type) {
  type.field("playerSkins", &PlayerSkinController::playerSkins_).required();
}
static engine::Registered<PlayerSkinController> registered;
static engine::Registered<PlayerSkinControllerInfo> registeredInfo;

namespace {

// The skin's character becomes the one that everybody reaches through the player's stats.
void makePlayer(PlayerSkin& skin) { PlayerStats::Instance()->Initialize(skin.PlayerInstance()); }

}  // namespace

void PlayerSkinController::onCreate() {
  object().keepAcrossLoads();
  // Has to come before the current skin is chosen, because GetCurrentTrooperSkin searches the maps
  // filled here.
  CachePlayerSkins();
  playerSkinControllerInfo_->Initialize(this);
  currentPlayerSkin_ = &GetCurrentTrooperSkin();
  isInitalized_ = false;
  EventsController::OnGameInitialization.add(base::method<&PlayerSkinController::onGameInitialization>(this));
  start(loadFirst());
}

void PlayerSkinController::onDestroy() {
  // The delegate is bound to this component; left in the event, it would call an object that is
  // gone.
  EventsController::OnGameInitialization.remove(base::method<&PlayerSkinController::onGameInitialization>(this));
}

void PlayerSkinController::CachePlayerSkins() {
  for (PlayerSkin& skin : playerSkins_) {
    skin.FindWhatBearsItsName();
    // emplace reports false when the key is taken, so a duplicate stops the start instead of being
    // ignored. A skin without a trooper goes into the type map only; two such skins with different
    // types don't clash, though both have an empty trooper id.
    if (!playerSkinsByPlayerSkinTypes_.emplace(skin.PlayerSkinType(), &skin).second ||
        (!skin.TrooperId().empty() && !playerSkinByTrooperId_.emplace(skin.TrooperId(), &skin).second)) {
      throw std::runtime_error("two player skins have the same type or trooper");
    }
  }
}

engine::Routine PlayerSkinController::loadFirst() {
  co_await engine::nextFrame();
  // Read after the wait, so a switch made during that frame decides which character is loaded. The
  // callback keeps this pointer, since the current skin may change again while loading.
  PlayerSkin* skin = currentPlayerSkin_;
  // The skin lives inside the controller, so the callback touches it only after the Ref has shown
  // that the controller still exists.
  skin->InitializeInstance(true, [self = base::Ref(this), skin] {
    if (!self) return;
    makePlayer(*skin);
    self->isInitalized_ = true;
  });
}

PlayerSkin& PlayerSkinController::MechSkin() const { return CheckCurrentPlayerSkin(PlayerSkinType::Mech); }
PlayerSkin& PlayerSkinController::TankSkin() const { return CheckCurrentPlayerSkin(PlayerSkinType::Tank); }
bool PlayerSkinController::IsCurrentPlayerSkinTrooper() const { return !currentPlayerSkin_->TrooperId().empty(); }

// Only Mech and Tank are exchanged for their driver, and not while a tutorial runs. A driver
// without a skin leaves the vehicle itself as the answer, with no error logged, unlike
// GetCurrentTrooperSkin.
PlayerSkin* PlayerSkinController::CurrentPlayerSkinForUltimateCheck() const {
  if (runningTutorialsInfo_->RunningTutorialsCount() > 0) return currentPlayerSkin_;
  const PlayerSkinType type = currentPlayerSkin_->PlayerSkinType();
  if (type != PlayerSkinType::Mech && type != PlayerSkinType::Tank) return currentPlayerSkin_;
  auto driver = playerSkinByTrooperId_.find(kvlib::GCore::get().getTroopers().getCurrentTrooper());
  return driver == playerSkinByTrooperId_.end() ? currentPlayerSkin_ : driver->second;
}

PlayerSkin& PlayerSkinController::GetCurrentTrooperSkin() const {
  const std::string trooper = kvlib::GCore::get().getTroopers().getCurrentTrooper();
  auto it = playerSkinByTrooperId_.find(trooper);
  return it == playerSkinByTrooperId_.end() ? instead("the trooper '" + trooper + "'") : *it->second;
}

PlayerSkin& PlayerSkinController::CheckCurrentPlayerSkin(PlayerSkinType playerSkinType) const {
  if (playerSkinType == PlayerSkinType::Brann) return GetCurrentTrooperSkin();
  auto it = playerSkinsByPlayerSkinTypes_.find(playerSkinType);
  if (it == playerSkinsByPlayerSkinTypes_.end()) return instead(engine::Enum<PlayerSkinType>::nameOf(playerSkinType));
  return *it->second;
}

// A character that content doesn't describe must not end the game: the first one steps in.
PlayerSkin& PlayerSkinController::instead(const std::string& missing) const {
  base::Log::error("There is no character for " + missing);
  // Goes through the map because this method is const and would get only a const skin from the
  // list, while the map holds pointers to changeable ones. at() finds the entry, as
  // CachePlayerSkins has entered every skin by its type. The list must hold at least one.
  return *playerSkinsByPlayerSkinTypes_.at(playerSkins_.front().PlayerSkinType());
}

void PlayerSkinController::SetCurrentPlayerSkin(PlayerSkinType playerSkinType, Action completeCB) {
  PlayerSkin& skin = CheckCurrentPlayerSkin(playerSkinType);
  // Set before loading ends: CurrentPlayerSkin() names the new skin at once, while PlayerStats
  // keeps the old character until the callback runs.
  currentPlayerSkin_ = &skin;
  skin.InitializeInstance(true, [&skin, completeCB = std::move(completeCB)] {
    makePlayer(skin);
    if (completeCB) completeCB();
  });
}

void PlayerSkinController::onGameInitialization() {
  PlayerSkin& skin = *currentPlayerSkin_;
  skin.InitializeInstance(false, [this, &skin] {
    makePlayer(skin);
    const Level* level = LevelController::Instance()->CurrentLevel();
    if (!level || level->LevelType() != LevelType::TryTrooper) return;
    Inventory& inventory = *PlayerStats::Instance()->Inventory();
    // A trial of a trooper starts with the card being tried in hand. When the inventory has no
    // weapon by that id, the weapon stays as it is.
    auto tried = inventory.WeaponsByIds().find(sceneTransitionController_->TryCardId());
    if (tried != inventory.WeaponsByIds().end()) inventory.ChangeWeapon(*tried->second);
  });
}

engine::Skeleton* PlayerSkinController::GetSkeletonAnimation(PlayerSkinType playerSkinType) const {
  const PlayerSkin* skin = nullptr;
  // Brann is looked up directly and not through GetCurrentTrooperSkin, so an unknown trooper gives
  // null here and not the first skin's skeleton.
  if (playerSkinType != PlayerSkinType::Brann) {
    skin = &CheckCurrentPlayerSkin(playerSkinType);
  } else if (auto hero = playerSkinByTrooperId_.find(kvlib::GCore::get().getTroopers().getCurrentTrooper());
             hero != playerSkinByTrooperId_.end()) {
    skin = hero->second;
  }
  const PlayerControllerBase* character = skin ? skin->PlayerInstance() : nullptr;
  engine::Skeleton* skeleton = character ? character->SkeletonAnimation() : nullptr;
  if (!skeleton) {
    // Names the first missing link of the chain from skin to character to skeleton; the caller
    // gets null in each case.
    base::Log::error(!skin ? "SKIN IS NULL" : !character ? "SKIN PLAY INSTANE IS NULL" : "NULL IS SkeletonAnimation");
  }
  return skeleton;
}

}  // namespace KTV
