// Chests outside the home screen: their row on a screen of its own, and the chest that opens with stars.

#include <gmock/gmock.h>

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIChestsScreen.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestAssignProgressBar.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/chests_cards/chests/row/UIStarChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIStarChestParticles.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/UIStarsManager.h"
#include "ui/level/results/UIGameOverWonScreen.h"
#include "ui/store/daily/DailyChestContainer.h"
#include "ui/store/daily/UIDailyScreen.h"

using namespace KTV;
using Slot = kvlib::ChestSlot;

namespace {

class ChestRows : public testing::Test {
 protected:
  engine::Object& add(const char* original, engine::Object& parent) {
    return engine::Template::instantiate(engine::Template::load(original), {}, {}, &parent);
  }
  void look(const char* name) {  // SCREEN=Chests before the program: leaves pictures of it
    game.savePictureOnAllShapes("screens/" + std::string(name));
  }
  HubGame game{HubGame::forPictures()};
  ScreenManagerBase& manager = *game.main().Manager();
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
};

}  // namespace

TEST_F(ChestRows, StandOnAScreenOfTheirOwn) {
  game.core().getSlotsMasterInternal().createChestAtTempSlot(
      {.rarity = kvlib::Rarity::Epic, .tier = 1, .gold = 10, .slotsData = kvlib::Json::list({0})}, false, false);
  UIChestsScreen& screen = *add("screens/Chests", manager.object()).get<UIChestsScreen>();
  screen.Initialize(&game.main());
  game.open(home);
  auto& broker = *engine::Assets::only<OpenChestScreenBroker>();
  UIChestObject* won = engine::Assets::only<UIChestSpawner>()->Spawn(engine::UiRect::of(home.object()), 1);
  ASSERT_TRUE(
      broker.OpenScreenWithClosedChest(&manager, &home, &screen, &home, screen.ChestPlaceholder(), won, {}, false));
  game.pass(2);
  ASSERT_TRUE(manager.IsScreenOnTop(&screen));
  EXPECT_THAT(screen.object().allInChildren<UIChestObject>(false), testing::ElementsAre(won));
  look("Chests");

  screen.PerformBack();
  game.pass(1);
  EXPECT_TRUE(manager.IsScreenOnTop(&home));
  EXPECT_THAT(screen.object().allInChildren<UIChestObject>(false), testing::IsEmpty());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

// As by a message that he taps on while the new chest drives away the old one.
TEST_F(ChestRows, MayBeLeftWhileOneLands) {
  game.core().getSlotsMasterInternal().createChestAtTempSlot(
      {.rarity = kvlib::Rarity::Epic, .tier = 1, .gold = 10, .slotsData = kvlib::Json::list({0})}, false, false);
  UISettingsScreen& won = *game.screens().Get<UISettingsScreen>();
  game.open(won);
  for (const float seconds : {0.2f, 0.8f, 1.2f, 1.6f, 2.2f}) {
    SCOPED_TRACE(seconds);
    UIChestObject* chest = engine::Assets::only<UIChestSpawner>()->Spawn(engine::UiRect::of(won.object()), 1);
    const auto result = std::make_shared<kvlib::EndLevelResult>(nullptr, false, 0, 0, 0, 3, true, kvlib::Rarity::Common,
                                                                1, kvlib::Text(), kvlib::Text());
    ASSERT_TRUE(engine::Assets::only<OpenChestScreenBroker>()->OpenScreenWithHalfAnimation(
        &manager, &won, &home, &won, home.ChestPlaceholder(), chest, {}, result));
    while (!home.IsOpen()) game.frames();
    game.pass(seconds);
    manager.ToggleScreen(&home, &won, {}, true);
    game.pass(4);
    EXPECT_TRUE(manager.IsScreenOnTop(&won));
    EXPECT_EQ(manager.OpenScreensCount(), 1);
    manager.ToggleScreen(&won, &home, {}, true);
    game.pass(3);
    EXPECT_TRUE(home.IsInteractable());
    EXPECT_EQ(home.SlotsContainer()->TempSlot()->object().allInChildren<UIChestObject>(false).size(), 1u);
    manager.ToggleScreen(&home, &won, {}, true);
    game.pass(1);
  }
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(ChestRows, TheStarChestCountsNewStarsAndOpensWithThem) {
  UIStarsManager& stars = *engine::Assets::only<UIStarsManager>();
  game.core().getInventoryInternal().setStars(0, 10);
  stars.SetPreplayStars(1);
  game.open(*game.screens().Get<UIGameOverWonScreen>(),
            UIGameOverWonScreenData(std::make_shared<kvlib::EndLevelResult>(nullptr, true, 0, 0, 0, 3, false,
                                                                            kvlib::Text(), kvlib::Text())));
  manager.CloseScreen(game.screens().Get<UIGameOverWonScreen>(), false);
  game.open(home);
  UIStarChestAssignSlot& slot = *home.object().getInChildren<UIStarChestAssignSlot>();
  const auto text = [&](const char* name) { return slot.object().find(name)->get<engine::Label>()->text(); };
  const auto isShown = [&](const char* name) { return slot.object().find(name)->isActive(); };
  EXPECT_EQ(text("Stars"), "8 / 10");
  EXPECT_FALSE(isShown("Open"));
  EXPECT_TRUE(slot.UIChestObject());
  game.pass(0.3f);
  EXPECT_TRUE(slot.object().getInChildren<UIStarChestParticles>()->CurrentlyAnimating());
  slot.ReceiveStars(10, 0.1f);  // they fly already
  look("StarChestReceives");
  game.pass(5);
  EXPECT_EQ(text("Stars"), "10 / 10");
  ASSERT_TRUE(isShown("Open"));
  look("StarChestReady");
  stars.SetPreplayStars(3);
  stars.OnGameOverStars(1);
  EXPECT_EQ(stars.GetPendingStars(), 0) << "he was better before";

  game.tap(*slot.object().find("Press"));
  game.pass(1);
  UIChestDetailsPopupScreen& details = *game.screens().Get<UIChestDetailsPopupScreen>();
  ASSERT_TRUE(manager.IsScreenOnTop(&details));
  EXPECT_EQ(details.object().find("Hint")->get<engine::Label>()->text(), "Its stars are won. Open it at home.");
  look("StarChestDetails");
  details.PerformBack();
  game.pass(1);
  game.tap(*slot.object().find("Open"));
  game.pass(3);
  EXPECT_TRUE(manager.IsScreenOnTop(game.screens().Get<UIOpenChestScreen>()));
  EXPECT_FALSE(slot.UIChestObject());
  EXPECT_EQ(game.core().getSlotsMaster().getChestAtSlot(Slot::Star)->getTier(), 2);  // the next one
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(ChestRows, AChestAmongTheDailyRewardsShowsWhatItHolds) {
  UIDailyScreen& daily = *game.screens().Get<UIDailyScreen>();
  game.open(daily);
  const auto original = engine::Template::read(
      "{ use: 'daily/Drop', DailyChestContainer: { rewardText: '#Amount', rewardButton: '#Take', adButton: '#Again',"
      " cooldownContainer: '#Wait', adCooldownContainer: '#Window', chestParent: '#Crate' } }",
      "chest");
  auto& container = *engine::Template::instantiate(*original, {}, {}, &daily.object()).get<DailyChestContainer>();
  container.Initalize(daily.DailyReward()->getSpecialReward());
  container.OnClaimButtonClick();  // it hasn't been earned yet
  game.pass(1);
  EXPECT_FALSE(daily.IsWaitingForResponse);
  ASSERT_TRUE(container.UIChestObject());
  container.UIChestObject()->TweenButton()->clicked().raise();
  game.pass(1);
  EXPECT_TRUE(manager.IsScreenOnTop(game.screens().Get<UIChestDetailsPopupScreen>()));
  container.DespawnOnExit();
  EXPECT_FALSE(container.UIChestObject());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(ChestRows, AfterTheLastStarsAllStarChestsAreWon) {
  game.core().getInventoryInternal().setStars(0, 90);
  const auto chest = [&] { return game.core().getSlotsMaster().getChestAtSlot(Slot::Star); };
  for (int i = 0; i < 4; ++i) chest()->openChest([](bool, const auto&) {}), game.pass(1);
  ASSERT_GT(chest()->starChestGetRequiredStars(), 90);
  game.open(home);
  engine::Object& slot = home.object().getInChildren<UIStarChestAssignSlot>()->object();
  EXPECT_TRUE(slot.find("AllWon")->isActive());
  for (const char* other : {"Stars", "Open", "Closed", "Press"}) EXPECT_FALSE(slot.find(other)->isActive()) << other;
  look("StarChestsAllWon");
}

TEST_F(ChestRows, ABarSaysHowManyStarsAreMissing) {
  const auto original =
      engine::Template::read("{ use: 'ui/Bar', UIChestAssignProgressBar: { fillImage: '#Fill' } }", "bar");
  engine::Object& bar = engine::Template::instantiate(*original, {}, {}, &home.object());
  game.core().getInventoryInternal().setStars(0, 12);
  const std::shared_ptr<kvlib::Chest> chest = game.core().getSlotsMaster().getChestAtSlot(Slot::Star);
  bar.get<UIChestAssignProgressBar>()->PopulateWithData(Slot::Star, *chest);
  EXPECT_EQ(bar.getInChildren<engine::Label>()->text(), "12/10");
  EXPECT_EQ(bar.find("Fill")->get<engine::Image>()->fillAmount(), 1);  // full, not overfull
}
