/*
 * Works out which world and level the player has come to, and sets up the islands to match.
 * Initalize goes one of two ways: the campaign refreshes playButtonLevel_, passes it to the
 * islands and scrolls to the reached world, while the arcade sets up its four fixed objects and
 * scrolls to one of them. The selection queries go through selectedMapObject_, which this code
 * reads but doesn't set. A new level choice is stored, shown on the island and then announced
 * through OnChangeInSelection.
 */
#include "ui/home/map/Map.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/map/MapCanvas.h"
#include "ui/home/map/MapContainer.h"
#include "ui/home/map/MapObject.h"
#include "ui/home/map/MapObjectLevels.h"
#include "ui/home/map/MapObjectShaker.h"
#include "ui/home/map/MapObjectState.h"
#include "ui/home/map/MapRewardBooster.h"
#include "ui/home/map/MapRewardChest.h"
#include "ui/home/map/MapRewardCurrency.h"
#include "ui/home/map/MapRewardShow.h"

namespace KTV {

void describe(engine::Enum<Map::MapType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<Map::WorldToMapObjectData>& type) {
  type.field("worldID", &Map::WorldToMapObjectData::worldID);
  type.field("mapObject", &Map::WorldToMapObjectData::mapObject).required();
}
void describe(engine::Type<Map>& type) {
  type.field("mapType", &Map::mapType_);
  type.field("mapObjects", &Map::mapObjects_);
  type.field("uiMapObjects", &Map::uiMapObjects_);
  type.field("defaultMaterial", &Map::defaultMaterial_).required();
  type.field("selectedMaterial", &Map::selectedMaterial_).required();
  type.field("staticObjects", &Map::staticObjects_);
  type.field("maxLerpCoef", &Map::maxLerpCoef_);
  type.field("maxHighlightCoef", &Map::maxHighlightCoef_);
  type.field("overlay", &Map::overlay_).required();
  type.field("spawnBoosterReward", &Map::spawnBoosterReward_);
  type.field("spawnChestReward", &Map::spawnChestReward_);
  type.field("spawnGoldReward", &Map::spawnGoldReward_);
  type.field("spawnCrystalsReward", &Map::spawnCrystalsReward_);
  type.field("arenaMapObject", &Map::arenaMapObject_);
  type.field("challangeMapObject", &Map::challangeMapObject_);
  type.field("dailyMapObject", &Map::dailyMapObject_);
  type.field("weeklyMapObject", &Map::weeklyMapObject_);
  type.field("arcadeMapObjects", &Map::arcadeMapObjects_);
  type.field("arenaShaker", &Map::arenaShaker_);
  type.field("challangesShaker", &Map::challangesShaker_);
  type.field("challengesUIMapObj", &Map::challengesUIMapObj_);
  type.field("arenaUIMapObj", &Map::arenaUIMapObj_);
  type.field("dailyUIMapObj", &Map::dailyUIMapObj_);
  type.field("mapCanvas", &Map::mapCanvas_).fromOwnObject().required();
  type.field("mapContainer", &Map::mapContainer_).fromParents();
}
static engine::Registered<Map> registered;

void Map::onCreate() { CampaignInstance = this; }

World* Map::SelectedWorld() const {
  return selectedMapObject_ && selectedMapObject_->MapObjectLevels() ? selectedMapObject_->MapObjectLevels()->World()
                                                                     : nullptr;
}

// -1 stands for no island seen from near, or one without levels; SelectedWorld is null in these
// cases too.
int Map::SelectedLevelIx() const {
  return selectedMapObject_ && selectedMapObject_->MapObjectLevels()
             ? selectedMapObject_->MapObjectLevels()->SelectedLevelIx()
             : -1;
}

MapRewardShow* Map::Rewards() const {
  const MapObjectLevels* levels = selectedMapObject_ ? selectedMapObject_->MapObjectLevels() : nullptr;
  return levels ? levels->object().get<MapRewardShow>() : nullptr;
}

std::vector<MapObject*> Map::AllMapObjects() const {
  std::vector<MapObject*> all = arcadeMapObjects_;
  for (const WorldToMapObjectData& each : mapObjects_) all.push_back(each.mapObject);
  return all;
}

// --- how far the player has come ---

void Map::UpdateCurrentLevelSelectButton() {
  const std::vector<World*>& worlds = LevelController::Instance()->Worlds();
  // The first world counts as open even if it is locked, and at(0) throws when there are no
  // worlds.
  const World* open = worlds.at(0);
  for (const World* world : worlds) {
    // Stops at the first lock, so an open world behind a locked one is passed over: open, open,
    // locked, open gives the second.
    if (world->IsLocked()) break;
    open = world;
  }
  const auto& levels = open->Levels();
  // Searched from the back: with levels 0 to 3 open out of ten, this finds 3.
  const auto newest =
      std::find_if(levels.rbegin(), levels.rend(), [](const Level* level) { return !level->IsLocked(); });
  // With no open level the previous choice stays, which may be null.
  if (newest != levels.rend()) playButtonLevel_ = *newest;
}

World* Map::GetReachedWorld() const { return UIHomeScreen::GetReachedWorld(); }

// --- laying out ---

void Map::Initalize(bool animated, bool isArcade, bool isFirstTimeChallange, bool isFirstTimeArena,
                    bool isFirstTimeEvent) {
  if (isArcade) {
    InitalizeArcade(animated, isFirstTimeChallange, isFirstTimeArena, isFirstTimeEvent);
  } else {
    InitalizeCampaign(animated);
  }
}

void Map::InitalizeCampaign(bool animated) {
  UpdateCurrentLevelSelectButton();
  World* reached = GetReachedWorld();
  // Cleared before the loop, which can only raise it.
  ShouldStopDeepLink = false;
  for (const WorldToMapObjectData& each : mapObjects_) {
    World* world = LevelController::Instance()->GetWorldById(each.worldID);
    // Initalize must run for each island, so its result is gathered without leaving the loop
    // early.
    if (each.mapObject->Initalize(reached, world, playButtonLevel_, animated)) ShouldStopDeepLink = true;
  }
  // Coming from world 0 with world 1 reached, and no island having raised the flag, the map is
  // held and the island of world 1 shakes.
  if (LastPlayedWorld && LastPlayedWorld != reached && !ShouldStopDeepLink) {
    ShouldStopDeepLink = true;
    const auto island = std::find_if(mapObjects_.begin(), mapObjects_.end(), [&](const WorldToMapObjectData& each) {
      return each.worldID == reached->getId();
    });
    // A reached world without an island gives end(), which must not be dereferenced; the flag
    // stays raised even so.
    MapObjectShaker* shaker = island == mapObjects_.end() ? nullptr : island->mapObject->UnlockedState()->Shaker();
    if (shaker) shaker->StartShakeAnimation();
  }
  if (animated) kvlib::GCore::get().setWorldsSeen();
  // A negative index turns into a huge size_t, so the test below also rejects it and the map
  // doesn't scroll.
  const size_t place = static_cast<size_t>(reached->WorldIndex());
  if (place < uiMapObjects_.size()) mapCanvas_->ScrollToObject(*uiMapObjects_[place]);  // also to see it open
}

void Map::InitalizeArcade(bool animated, bool isFirstTimeChallange, bool isFirstTimeArena, bool isFirstTimeEvent) {
  // Only raised here: three false arguments leave an earlier true standing.
  if (isFirstTimeChallange || isFirstTimeArena || isFirstTimeEvent) IsInUnlockAnimation = true;
  // ScrollToObject moves at once, so the last call wins: with arena and challenge both new, the
  // map ends at the challenges. The daily object is the place when neither is new, also for a
  // first event.
  if (isFirstTimeArena) mapCanvas_->ScrollToObject(*arenaUIMapObj_);
  arenaMapObject_->Initalize(animated, isFirstTimeArena, false);
  if (isFirstTimeChallange) mapCanvas_->ScrollToObject(*challengesUIMapObj_);
  challangeMapObject_->Initalize(animated, isFirstTimeChallange, false);
  dailyMapObject_->Initalize(animated, isFirstTimeEvent, false);
  weeklyMapObject_->Initalize(animated, isFirstTimeEvent, false);
  kvlib::GCore& core = kvlib::GCore::get();
  bool isNewlyUnlocked = false;
  if (core.hasUnlockedArena()) arenaShaker_->StartShakeAnimation();
  if (core.hasUnlockedNewChallengeLevels(isNewlyUnlocked)) challangesShaker_->StartShakeAnimation();
  if (!isFirstTimeArena && !isFirstTimeChallange) mapCanvas_->ScrollToObject(*dailyUIMapObj_);
}

void Map::ReloadIslandState(MapObject* mapObject) {
  UpdateCurrentLevelSelectButton();
  MapObjectLevels* levels = mapObject->MapObjectLevels();
  const World* world = levels ? levels->World() : nullptr;
  if (!world) return;
  // A finished world of ten levels focuses on 9, an unfinished one on 0; the reached world
  // overrides both with the next level.
  int focus = world->IsComplete() ? static_cast<int>(world->Levels().size()) - 1 : 0;
  if (world->WorldIndex() == GetReachedWorld()->WorldIndex() && playButtonLevel_)
    focus = playButtonLevel_->LevelIndex();
  levels->SetSelectedLevelIxInternal(focus);
}

void Map::UpdateSelectedLevel(int levelIx) {
  World* world = SelectedWorld();
  if (!world) return;
  // levelIx must lie within the world: at() throws otherwise, also for -1, which becomes a huge
  // index.
  playButtonLevel_ = world->Levels().at(static_cast<size_t>(levelIx));
  // Must come before the event, whose level index is read back from the island's levels.
  selectedMapObject_->MapObjectLevels()->Initalize(world, levelIx);
  OnMapChangeInSelection();
}

void Map::OnMapChangeInSelection() {
  // An island without levels still raises the event, with a null world and -1.
  if (selectedMapObject_) OnChangeInSelection.raise(SelectedWorld(), SelectedLevelIx());
}

MapReward* Map::GetRewardObjectFromReward(const kvlib::LevelCompletedMapReward& reward) const {
  using Type = kvlib::LevelCompletedMapReward::RewardType;
  switch (reward.rewardType) {
    case Type::Chest:
      return spawnChestReward_;
    case Type::Gold:
      return spawnGoldReward_;
    case Type::Crystals:
      return spawnCrystalsReward_;
    case Type::Booster:
      return spawnBoosterReward_;
  }
  return nullptr;
}

}  // namespace KTV
