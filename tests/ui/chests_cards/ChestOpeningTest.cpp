// The way of a chest from its slot until its things lie before the player. Its film strip goes into the build folder,
// under pictures/opening/.

#include <gmock/gmock.h>

#include <random>
#include <set>

#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "base/Roots.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "tests/GCore/HostedServer.h"
#include "tests/ui/store/ShopGame.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/UIConvertScreen.h"

using namespace KTV;
using kvlib::HostedServer;
using kvlib::Rarity;
using Slot = kvlib::ChestSlot;

namespace {

constexpr int GOLD = 120;  // in every chest

class ChestOpening : public testing::Test {
 protected:
  explicit ChestOpening(HubGame::Mode mode = HubGame::Mode::Nothing) : game(mode) {
    for (kvlib::ICard* each : game.core().getInventory().getCardsByType(kvlib::ObjectType::Weapon, false)) {
      each->upgradeToNextLevel();
    }
    game.open(home);
  }
  std::shared_ptr<kvlib::Chest> win(Rarity rarity) {
    auto& slots = game.core().getSlotsMasterInternal();
    return slots.createChestAtTempSlot({.rarity = rarity,
                                        .tier = 2,
                                        .gold = GOLD,
                                        .minTokens = 4,
                                        .maxTokens = 8,
                                        .tokens = 6,
                                        .slotsData = kvlib::Json::list({0, 1, 2, 3})},
                                       false, false);
  }
  void putReady(Slot slot, Rarity rarity) {
    game.core().getSlotsMasterInternal().moveChestOnSlot(slot, *win(rarity))->startTimer([](bool) {});
    game.pass(1);
    game.sleep(40 * 3600);
    home.ReloadSlotsData();
  }

  HostedServer server;
  HubGame game;
  ScreenManagerBase& manager = *game.main().Manager();
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  UIOpenChestScreen& reveal = *game.screens().Get<UIOpenChestScreen>();
};

struct ChestOpeningPictures : ChestOpening {
  ChestOpeningPictures() : ChestOpening(HubGame::forPictures()) {}
};

}  // namespace

// SCREEN=all before the program leaves them in the build folder under pictures/opening/.
TEST_F(ChestOpeningPictures, AsAFilmStrip) {
  int number = 0;
  const auto film = [&](float seconds, float step) {
    for (float t = 0; t < seconds; t += step) {
      game.pass(step);
      game.savePicture("opening/" + engine::format("{0:D3}", number++) + ".png");
    }
  };
  putReady(Slot::Slot1, Rarity::Legendary);
  film(0.1f, 0.1f);
  home.SlotsContainer()->Slot1()->OnOpenSlot();
  film(3, 0.1f);
  for (int taps = 0; taps < 12 && !reveal.IsSummaryShown(); ++taps) {
    if (taps == 3) game.savePictureOnAllShapes("opening/card");
    game.tap(reveal.object());
    film(1.2f, 0.15f);
  }
  film(2.4f, 0.3f);
  game.tap(reveal.object());
  film(0.9f, 0.3f);
  game.savePictureOnAllShapes("opening/summary");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(ChestOpening, LeavesNothingBelowThatWasOpenedBeforeTheServerAnswered) {
  UIDailyScreen& daily = *game.screens().Get<UIDailyScreen>();
  kvlib::Daily& reward = *game.core().getDailyReward();
  reward.setSpecialPoints(reward.getRequiredSpecialPoints());
  manager.ToggleScreen(&home, &daily, {}, true);
  game.pass(2);
  game.tap(*daily.object().find("Open"));
  game.pass(0.1f);
  game.tap(*game.statusBar().find("Settings"));
  game.pass(8);
  ASSERT_TRUE(manager.IsScreenOnTop(&reveal));
  for (int taps = 0; taps < 30 && reveal.IsOpen(); ++taps) {
    game.tap(reveal.object());
    game.pass(1);
  }
  EXPECT_TRUE(manager.IsScreenOnTop(&daily));
  EXPECT_EQ(manager.OpenScreensCount(), 1);
}

TEST_F(ChestOpening, LeadsHomeOnceWhenItsOfferIsDeclined) {
  UIConvertScreen& offer = *game.screens().Get<UIConvertScreen>();
  putReady(Slot::Slot1, Rarity::Rare);
  home.SlotsContainer()->Slot1()->OnOpenSlot();
  game.pass(4);
  for (int taps = 0; taps < 20 && !offer.IsOpen(); ++taps) {
    game.tap(reveal.object());
    game.pass(1.2f);
    if (reveal.IsSummaryShown()) reveal.DoubleRewards();  // dearer than what he has
  }
  game.pass(1);
  ASSERT_TRUE(manager.IsScreenOnTop(&offer));
  offer.PerformBack();
  for (int i = 0; i < 180 && !manager.IsScreenOnTop(&home); ++i) game.frames();
  EXPECT_TRUE(manager.IsScreenOnTop(&home));
  EXPECT_EQ(manager.EnqueuedScreensCount(), 0) << "a second time, above whatever he opens next";
}

TEST_F(ChestOpening, ForCrystalsIsThatOfWhichThePlayerWasAsked) {
  kvlib::InventoryInternal& inventory = game.core().getInventoryInternal();
  kvlib::SlotsMasterInternal& slots = game.core().getSlotsMasterInternal();
  inventory.addCrystals(1000, false, true, true);
  const int crystals = inventory.getCrystals();
  const auto start = [&](Slot slot) {
    slots.moveChestOnSlot(slot, *win(Rarity::Rare))->startTimer([](bool) {});
    game.pass(1);
    home.ReloadSlotsData();
  };
  const auto openElsewhere = [&] { slots.deleteChest(*slots.getChestAtSlot(Slot::Slot1)); };
  const auto agree = [&] {
    UIConfirmScreen& question = *game.screens().Get<UIConfirmScreen>();
    EXPECT_TRUE(manager.IsScreenOnTop(&question));
    game.tap(*question.object().find("Yes"));
    game.pass(3);
    EXPECT_EQ(inventory.getCrystals(), crystals);
    EXPECT_FALSE(engine::Assets::only<OpenChestHelper>()->IsOpeningChest());
    EXPECT_TRUE(manager.GetScreenOnTop()->IsInteractable());
  };

  start(Slot::Slot1);
  home.SlotsContainer()->Slot1()->OpenDetails();
  game.pass(1);
  game.screens().Get<UIChestDetailsPopupScreen>()->OnOpenChestWithCrystals();
  game.pass(1);
  openElsewhere();
  start(Slot::Slot1);  // and another one was won there
  agree();
  EXPECT_TRUE(slots.hasChestAtSlot(Slot::Slot1));
  manager.GetScreenOnTop()->PerformBack();
  game.pass(1);

  start(Slot::Slot2);
  win(Rarity::Rare);
  home.ReloadSlotsData();
  home.SlotsContainer()->TempSlot()->OnPurchaseChest();
  game.pass(1);
  openElsewhere();  // now it can wait for nothing
  agree();
  EXPECT_TRUE(slots.hasChestAtSlot(Slot::Temp));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

namespace {

// One that runs on the first slot, for a player whom the server knows.
class ChestForCrystals : public testing::Test {
 protected:
  ChestForCrystals() {
    game.card("w_pi").setSimulationParams(1, 1);
    game.reach(10);
    game.open(home);
    game.run(4);
    const auto won = slots.createChestAtTempSlot({.rarity = Rarity::Rare, .tier = 2, .gold = GOLD}, false, false);
    slots.moveChestOnSlot(Slot::Slot1, *won)->startTimer([](bool) {});
    game.pass(1);
    home.ReloadSlotsData();
  }
  void look() {
    home.SlotsContainer()->Slot1()->OpenDetails();
    game.run(1);
  }

  HostedServer server;
  ShopGame game;
  ScreenRegistry& screens = game.screens();
  UIHomeScreen& home = *screens.Get<UIHomeScreen>();
  UIChestDetailsPopupScreen& details = *screens.Get<UIChestDetailsPopupScreen>();
  kvlib::SlotsMasterInternal& slots = game.core().getSlotsMasterInternal();
};

}  // namespace

TEST_F(ChestForCrystals, OpensWithThoseThatAreBoughtForIt) {
  game.own(5, 0);
  for (int i = 0; i < 6 && slots.hasChestAtSlot(Slot::Slot1); ++i) {  // the simulated store refuses at first
    look();
    details.OnOpenChestWithCrystals();
    game.run(4);
    ASSERT_LT(game.inventory().getCrystals(), 10) << "nothing was bought in vain";
    screens.Get<UIConvertScreen>()->OnPurchaseButton();
    game.run(8);
    if (slots.hasChestAtSlot(Slot::Slot1)) game.returnTo({&home});
  }
  EXPECT_TRUE(game.isOnTop(screens.Get<UIOpenChestScreen>()));
  EXPECT_EQ(game.inventory().getGold(), GOLD);
}

TEST_F(ChestForCrystals, IsFreeWhenItsTimeIsUpBeforeHePays) {
  game.own(1000, 0);
  look();
  game.sleep(40 * 3600);
  details.OnOpenChestWithCrystals();
  game.run(3);
  EXPECT_TRUE(game.isOnTop(screens.Get<UIOpenChestScreen>()));
  EXPECT_EQ(game.inventory().getCrystals(), 1000);
}

namespace {

// Where a finger would reach a control below it.
std::vector<engine::Vec2> controls(const engine::Object& root) {
  std::vector<engine::Vec2> pixels;
  for (engine::Selectable* each : root.allInChildren<engine::Selectable>(false)) {
    if (!each->canvas() || !each->canvas()->isShown()) continue;
    const engine::Vec2 pixel = each->canvas()->camera()->worldToScreen(each->rect().worldCentre());
    const engine::Object* hit = engine::EventSystem::get().objectAt(pixel);
    while (hit && hit != &each->object()) hit = hit->parent();
    if (hit) pixels.push_back(pixel);
  }
  return pixels;
}

}  // namespace

// Fingers are quick and answers are late, lost or nonsense; screens are left in the middle of it all.
TEST_F(ChestOpening, WhateverHappensEachChestIsOpenedOnceAndNoneIsLost) {
  constexpr std::array SLOTS{Slot::Temp, Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4};
  kvlib::InventoryInternal& inventory = game.core().getInventoryInternal();
  kvlib::SlotsMasterInternal& slots = game.core().getSlotsMasterInternal();
  inventory.addCrystals(100000, false, true, true);
  const int gold = inventory.getGold();
  ScreenRegistry& screens = game.screens();
  const OpenChestHelper& pending = *engine::Assets::only<OpenChestHelper>();
  const std::vector<ScreenBase*> stage{screens.Get<UIChestDetailsPopupScreen>(), screens.Get<UIConfirmScreen>(),
                                       screens.Get<UIConvertScreen>(), screens.Get<UIOpenChestScreen>()};
  std::mt19937 random(3);
  const auto chance = [&](size_t of) { return random() % of; };
  std::set<std::shared_ptr<kvlib::ChestOpenResult>> shown;
  int won = 0;
  for (int round = 0; round < 25; ++round) {
    for (int step = 0; step < 40; ++step) {
      if (!slots.hasChestAtSlot(Slot::Temp) && chance(3) == 0 && manager.IsScreenOnTop(&home)) {
        win(static_cast<Rarity>(chance(4)));
        ++won;
        home.ReloadSlotsData();
      }
      ScreenBase* top = manager.GetScreenOnTop();
      const bool isStage = std::find(stage.begin(), stage.end(), top) != stage.end();
      std::vector<engine::Vec2> places = controls(isStage ? top->object() : home.SlotsContainer()->object());
      if (top == screens.Get<UIOpenChestScreen>()) places.push_back({640, 300});
      if (!places.empty() && chance(8) > 0) {
        const engine::Vec2 pixel = places[chance(places.size())];
        for (size_t taps = 1 + chance(4) / 2; taps > 0; --taps) {
          engine::Input::get()->touchDown(0, pixel);
          game.frames(2);
          engine::Input::get()->touchUp(0);
          game.frames(1);
        }
      } else if (top && chance(2) == 0) {
        top->PerformBack();
      } else if (chance(6) == 0) {
        engine::Assets::only<UIDeepLinkController>()->DoDeepLink(screens.Get<UIDailyScreen>());
      } else if (!top || top == screens.Get<UIDailyScreen>()) {
        manager.OpenScreen(&home, {}, true);
      }
      if (chance(10) == 0) server.setMood(static_cast<HostedServer::Mood>(chance(5)), "<html>");
      if (chance(10) == 0) game.sleep(5 * 3600);
      game.pass(chance(3) == 0 ? 1.5f : 0.1f);
      if (const auto& result = engine::Assets::only<OpenChestScreenBroker>()->ChestOpenResult) shown.insert(result);
    }
    server.setMood(HostedServer::Mood::Well);
    game.pass(30);  // as long as a silent server is waited for
    manager.CloseAllScreensAndClearQueue({});
    game.pass(1);
    game.open(home);
    game.pass(2);

    SCOPED_TRACE(round);
    size_t left = 0;
    for (const Slot slot : SLOTS) left += slots.hasChestAtSlot(slot);
    const auto doubled = std::count_if(shown.begin(), shown.end(), [](auto& each) { return each->gold > GOLD; });
    ASSERT_EQ(inventory.getGold(), gold + GOLD * (won - static_cast<int>(left) + doubled));
    ASSERT_FALSE(pending.IsOpeningChest() || pending.IsStartingChest());
    ASSERT_TRUE(UIChestAssignSlot::InteractionEnabled && home.IsInteractable());
    const auto seen = [](const engine::Object& root) { return root.allInChildren<UIChestObject>(false).size(); };
    ASSERT_EQ(seen(home.object()), left + 1);  // with the star chest
    ASSERT_EQ(seen(manager.object()), left + 1 + seen(screens.Get<UIDailyScreen>()->object()));
    ASSERT_EQ(game.statusBar().find("Gold")->getInChildren<engine::Label>()->text(),
              engine::format("{0:N0}", inventory.getGold()));
  }
  EXPECT_GT(won, 15);
}
