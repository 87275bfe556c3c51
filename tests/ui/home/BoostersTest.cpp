// What the player takes into a level, and what it makes of him.
#include <gmock/gmock.h>

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Troopers.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerSkinType.h"
#include "tests/ui/home/MapGame.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"

using namespace KTV;

// He left the siege without starting it, and the tank stays chosen for the next one.
TEST(Boosters, ATankCountsOnlyWhereItGoes) {
  MapGame game;
  game.giveFirstWeapons();
  UIBoostersScreen& screen = *game.screens().Get<UIBoostersScreen>();
  const auto damage = [&](ARCADE_DL_TYPE from, bool takesVehicles) {
    UIBoosterScreenData data(game.screens().Get<UIHomeScreen>(), from, [](auto) {});
    data.SetVehiclesEnabled(takesVehicles);
    game.open(screen, data);
    const std::string shown = screen.object().find("Damage")->find("Value")->get<engine::Label>()->text();
    game.main().Manager()->CloseScreen(&screen, false);
    game.pass(1);
    return shown;
  };
  const std::string onFoot = damage(ARCADE_DL_TYPE::ADL_HOME, false);
  kvlib::ICard& tank = *game.core().getInventory().getCardById("v_t");
  tank.upgradeToNextLevel();
  tank.boosterAddActivationsComradesLetsGiveToGive();
  tank.boosterActivate();
  EXPECT_EQ(damage(ARCADE_DL_TYPE::ADL_HOME, false), onFoot);
  EXPECT_NE(damage(ARCADE_DL_TYPE::ADL_ARENA, true), onFoot);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Though the newest one is fought on foot.
TEST(Boosters, StandBesideWhatTheChosenLevelIsPlayedWith) {
  MapGame game;
  game.giveFirstWeapons();
  UIBoostersScreen& screen = *game.screens().Get<UIBoostersScreen>();
  for (World* world : LevelController::Instance()->Worlds()) {
    for (const Level* level : world->Levels()) {
      const bool isTank = level->PlayerSkin() == PlayerSkinType::Tank;
      if (!isTank && level != world->Levels().front()) continue;
      game.open(screen,
                UIBoosterScreenData(game.screens().Get<UIHomeScreen>(), world, level->LevelIndex(), [](auto) {}));
      for (const char* each : {"Gun", "Thrown"}) EXPECT_NE(screen.object().find(each)->isActive(), isTank);
      EXPECT_EQ(screen.object().find("InTank")->isActive(), isTank);
      game.main().Manager()->CloseScreen(&screen, false);
      game.pass(1);
    }
  }
}

// In the order in which they are won.
TEST(Boosters, ShowNoLessFirepowerForALaterHero) {
  using kvlib::Troopers;
  MapGame game;
  game.giveFirstWeapons();
  UIBoostersScreen& screen = *game.screens().Get<UIBoostersScreen>();
  int before = 0;
  for (const char* hero :
       {Troopers::TROOPER_BRANN, Troopers::TROOPER_RIVU, Troopers::TROOPER_BIFF, Troopers::TROOPER_BERTA,
        Troopers::TROOPER_RAM, Troopers::TROOPER_VASKA, Troopers::TROOPER_K47}) {
    game.core().getTroopers().unlock({hero});
    game.core().getTroopers().setCurrentTrooper(hero);
    game.open(screen, UIBoosterScreenData(game.screens().Get<UIHomeScreen>(), ARCADE_DL_TYPE::ADL_HOME, [](auto) {}));
    std::string shown = screen.object().find("Damage")->find("Value")->get<engine::Label>()->text();
    std::erase(shown, ',');
    EXPECT_GE(std::stoi(shown), before) << hero;
    before = std::stoi(shown);
    game.main().Manager()->CloseScreen(&screen, false);
    game.pass(1);
  }
}

TEST(Boosters, OnlyOneVehicleComesAlong) {
  MapGame game;
  kvlib::ICard* cards[] = {game.core().getInventory().getCardById("v_t"),
                           game.core().getInventory().getCardById("v_me")};
  for (kvlib::ICard* card : cards) {
    card->upgradeToNextLevel();
    card->boosterAddActivationsComradesLetsGiveToGive();
  }
  UIBoosterScreenData data(game.screens().Get<UIHomeScreen>(), ARCADE_DL_TYPE::ADL_ARENA, [](auto) {});
  data.SetVehiclesEnabled(true);
  UIBoostersScreen& screen = *game.screens().Get<UIBoostersScreen>();
  game.open(screen, data);
  for (const char* tile : {"Tank", "Mech", "Tank"}) {
    game.tap(*screen.object().find(tile));
    game.pass(1);
    for (kvlib::ICard* card : cards) {
      const bool isChosen = card == cards[tile == std::string("Mech")];
      EXPECT_EQ(card->boosterIsActive(), isChosen) << tile;
      EXPECT_EQ(card->boosterGetActivationCount(), isChosen ? 0 : 1) << "the other one is given back";
    }
  }
}

TEST(Boosters, AskToBeBoughtOnlyOnceTheyCanBe) {
  MapGame game;
  UIBoostersScreen& screen = *game.screens().Get<UIBoostersScreen>();
  kvlib::ICard& drone = *game.core().getInventory().getCardById("b_dro");
  ASSERT_FALSE(drone.isAvailable());
  for (const bool isUnlocked : {false, true}) {
    if (isUnlocked) drone.upgradeToNextLevel();
    game.open(screen, UIBoosterScreenData(game.screens().Get<UIHomeScreen>(), ARCADE_DL_TYPE::ADL_HOME, [](auto) {}));
    EXPECT_EQ(screen.object().find("Drone")->find("Number")->isActive(), isUnlocked);
    game.main().Manager()->CloseScreen(&screen, false);
    game.pass(1);
  }
}
