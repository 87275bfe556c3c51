#include "tests/ui/home/MapGame.h"

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "game/framework/LevelController.h"
#include "game/levels/World.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/UIWorldMapScreen.h"

using namespace KTV;

World* MapGame::world(const std::string& id) { return LevelController::Instance()->GetWorldById(id); }

void MapGame::win(const std::string& world, int levels, int stars) {
  for (int i = 0; i < levels; ++i) {
    kvlib::LevelBinder& played = level(world, i);
    if (played.isComplete()) continue;
    bool isOver = false;
    played.preStartLevel([&] { played.startLevel(); });
    frames(3);
    played.endLevelPhaseOne(true, stars, 80, 60, 50, 10, 100);
    played.endLevelPhaseTwo([&](const auto&) { isOver = true; });
    for (int frame = 0; frame < 300 && !isOver; ++frame) frames();
  }
}

void MapGame::winAll(const std::string& world) { win(world, static_cast<int>(this->world(world)->Levels().size())); }

void MapGame::giveFirstWeapons() {
  for (const char* id :
       {kvlib::Inventory::WEAPON_PISTOL, kvlib::Inventory::WEAPON_M16, kvlib::Inventory::GEAR_GRENADE}) {
    core().getInventory().getCardById(id)->upgradeToNextLevel();
  }
}

void MapGame::openMap(std::optional<MapScreenData> data) {
  open(*screens().Get<UIWorldMapScreen>(), data ? std::any(*data) : std::any());
}

void MapGame::leaveMap() {
  for (int i = 0; i < 600 && screens().Get<UIWorldMapScreen>()->IsOpen(); ++i) {
    if (i % 30 == 0) main().Manager()->GetScreenOnTop()->PerformBack();
    frames();
  }
  pass(1);
  if (screens().Get<UIHomeScreen>()) {
    main().Manager()->CloseAllScreensAndClearQueue({});
    pass(1);
  }
}

Map& MapGame::map() const { return *Map::GetMap(); }
