#include <gmock/gmock.h>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/RejimManager.h"
#include "engine/core/Scenes.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/home/UIHomeRejimContainer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIModesScreen.h"
#include "ui/home/UISettingsScreen.h"

using namespace KTV;

// The first visit, and the server is silent: he hears of it, gets a booster of each kind, and is led back.
TEST(Modes, LeadBackToTheCampaignWhenTheOthersCantBeReached) {
  HubGame game;
  engine::Scenes::load("hub");
  game.frames(2);
  UIModesScreen& modes = *game.screens().Get<UIModesScreen>();
  game.core().getRejimManager().setCurrentRejim(kvlib::RejimManager::RejimiType::DefendYourHome);
  const int before = game.card("b_dro").boosterGetActivationCount();
  game.open(modes);
  EXPECT_TRUE(game.core().hasCompletedTutorial(650));
  EXPECT_EQ(modes.object().allInChildren<UIAsset>().size(), 3u);
  for (int i = 0; i < 60 && !game.core().hasCompletedTutorial(655); ++i) game.pass(1);
  game.pass(6);  // the message has gone
  game.pass(1);
  EXPECT_EQ(game.card("b_dro").boosterGetActivationCount(), before + 1);
  EXPECT_FALSE(game.core().hasCompletedTutorial(670));
  game.tap(*modes.object().find("Endless"));
  EXPECT_TRUE(modes.IsOpen()) << "there is one thing to do";
  game.tap(*modes.object().find("Campaign"));
  EXPECT_TRUE(game.core().hasCompletedTutorial(670));
  EXPECT_EQ(game.core().getRejimManager().getCurrentRejim(), kvlib::RejimManager::RejimiType::Campaign);
  game.pass(1);
  EXPECT_FALSE(modes.IsOpen());
  EXPECT_EQ(modes.object().allInChildren<UIAsset>().size(), 0u) << "the pictures are there only while they are seen";
}

// Whoever closed the game before he chose: both the campaign's panel and the silent server send him back now.
TEST(Modes, LeadBackOnlyOnce) {
  HubGame game;
  engine::Scenes::load("hub");
  game.frames(2);
  for (const int step : {650, 655, 665}) game.core().completeTutorial(step);
  const int before = game.card("b_dro").boosterGetActivationCount();
  game.open(*game.screens().Get<UIModesScreen>());
  game.pass(70);
  EXPECT_EQ(game.card("b_dro").boosterGetActivationCount(), before + 1);
}

TEST(Modes, DontComeAboveWhatLiesOverTheHomeScreen) {
  for (const bool isChest : {false, true}) {  // whoever closes one opens home once more
    HubGame game;
    engine::Scenes::load("hub");
    game.frames(2);
    for (const int step : {100, 200, 300, 400, 650, 655, 665, 670}) game.core().completeTutorial(step);
    ScreenManagerBase& manager = *game.main().Manager();
    UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
    ScreenBase* above = game.screens().Get<UISettingsScreen>();
    if (isChest) above = game.screens().Get<UIOpenChestScreen>();
    game.open(home);
    game.open(*above);
    game.core().getRejimManager().setCurrentRejim(kvlib::RejimManager::RejimiType::DefendYourHome);
    home.object().getInChildren<UIHomeRejimContainer>(false)->Initalize();
    game.pass(70);  // the server is silent: the mission can't be shown
    ASSERT_TRUE(manager.IsScreenOnTop(above));
    manager.CloseScreen(above, true);
    game.pass(2);
    EXPECT_TRUE(manager.IsScreenOnTop(game.screens().Get<UIModesScreen>())) << isChest;
    EXPECT_EQ(manager.OpenScreensCount(), 1) << isChest;
  }
}
