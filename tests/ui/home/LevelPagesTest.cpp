// What shows levels without the map: pages to leaf through and the card of one level. Nothing leads to them yet.

#include <gmock/gmock.h>

#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "tests/ui/home/MapGame.h"
#include "ui/home/UIStarsManager.h"
#include "ui/home/entry/UILevelInfoPopupScreen.h"
#include "ui/home/levels/UILevelTitleTransitionsContainer.h"
#include "ui/home/levels/UILevelTransitionsContainer.h"
#include "ui/home/levels/UILevelsContainer.h"
#include "ui/home/map/MapRewardCurrency.h"

using namespace KTV;

TEST(LevelPages, TurnFromOneWorldToTheNextAndBack) {
  MapGame game;
  game.win("Act1", 2);
  engine::Object& object = engine::Template::instantiate(engine::Template::load("levels/Pages"));
  object.setParent(&game.main().Manager()->object());
  auto& pages = *object.getInChildren<UILevelTransitionsContainer>();
  auto& titles = *object.getInChildren<UILevelTitleTransitionsContainer>();
  const std::vector<World*>& worlds = LevelController::Instance()->Worlds();
  LevelController::Instance()->UpdateCurrentLevel(worlds[0], worlds[0]->Levels()[2]);
  pages.PopulateWithWorlds(worlds, 0, 0, worlds[0]->Levels()[2]);
  titles.PopulateWithWorlds(worlds);
  EXPECT_FALSE(pages.HasPrevPage());
  EXPECT_EQ(pages.GetCurrentLevelsContainer()->World(), worlds[0]);

  bool isOther = false;
  pages.OnNextPage(isOther);
  EXPECT_TRUE(isOther);
  titles.OnNextPage();
  pages.OnNextPage(isOther);  // while it turns
  EXPECT_FALSE(isOther);
  game.pass(1);
  EXPECT_EQ(pages.CurrentWorldIx(), 1);
  EXPECT_EQ(titles.CurrentIx(), 1);
  int shown = 0;
  for (const auto* page : object.allInChildren<UILevelsContainer>(false)) shown += page->World() == worlds[1];
  EXPECT_EQ(shown, 1);

  for (int i = 0; i < 10; ++i) {
    pages.OnNextPage(isOther);
    game.pass(0.5f);
  }
  EXPECT_EQ(pages.CurrentWorldIx(), 4) << "the last one";
  pages.OnPrevPage(isOther);
  EXPECT_TRUE(isOther);
  EXPECT_EQ(pages.CurrentWorldIx(), 3);
  game.pass(1);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(LevelInfo, TellsWhatTheLevelGave) {
  MapGame game;
  game.win("Act2", 1, 2);
  engine::Object& object = engine::Template::instantiate(engine::Template::load("screens/LevelInfo"));
  object.setParent(&game.main().Manager()->object());
  auto& screen = *object.get<UILevelInfoPopupScreen>();
  screen.Initialize(&game.main());
  World* world = game.world("Act2");
  game.open(screen, UILevelInfoPopupScreenData(world, world->Levels()[0]));
  EXPECT_EQ(object.find("Number")->get<engine::Label>()->text(),
            std::to_string(world->Levels()[0]->LevelTotalIndex() + 1));
  EXPECT_EQ(object.find("World")->get<engine::Label>()->text(), "Bell Marsh");
  EXPECT_NE(object.find("Word")->get<engine::Label>()->text(), "");
  screen.PerformBack();
  game.pass(1);
  EXPECT_FALSE(screen.IsOpen());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(MapRewards, SayHowMuchTheyAre) {
  MapGame game;
  engine::Object& object = engine::Template::instantiate(engine::Template::load("map/GoldReward"));
  object.setParent(&game.main().Manager()->object());
  auto reward = std::make_shared<kvlib::LevelCompletedMapReward>();
  reward->rewardType = kvlib::LevelCompletedMapReward::RewardType::Gold;
  reward->count = 2500;
  object.get<MapRewardCurrency>()->Initalize(reward);
  game.pass(0.1f);
  EXPECT_EQ(object.find("Amount")->get<engine::Label>()->text(), "+2500");
}
