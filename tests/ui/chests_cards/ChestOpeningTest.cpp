// The way of a chest from its slot until its things lie before the player. Its film strip goes into the build folder,
// under pictures/opening/.

#include <gmock/gmock.h>

#include <filesystem>

#include "GCore/core/Inventory.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "base/Roots.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/home/UIHomeScreen.h"

using namespace KTV;
using kvlib::Rarity;
using Slot = kvlib::ChestSlot;

namespace {

class ChestOpening : public testing::Test {
 protected:
  explicit ChestOpening(HubGame::Mode mode = HubGame::Mode::Nothing) : game(mode) {
    for (kvlib::ICard* each : game.core().getInventory().getCardsByType(kvlib::ObjectType::Weapon, false)) {
      each->upgradeToNextLevel();
    }
    game.open(home);
  }
  void putReady(Slot slot, Rarity rarity) {
    auto& slots = game.core().getSlotsMasterInternal();
    const auto won = slots.createChestAtTempSlot({.rarity = rarity,
                                                  .tier = 2,
                                                  .gold = 120,
                                                  .minTokens = 4,
                                                  .maxTokens = 8,
                                                  .tokens = 6,
                                                  .slotsData = kvlib::Json::list({0, 1, 2, 3})},
                                                 false, false);
    slots.moveChestOnSlot(slot, *won)->startTimer([](bool) {});
    game.pass(1);
    game.sleep(40 * 3600);
    home.ReloadSlotsData();
  }

  HubGame game;
  ScreenManagerBase& manager = *game.main().Manager();
  UIHomeScreen& home = *game.screens().HomeScreen();
  UIOpenChestScreen& reveal = *game.screens().OpenChestScreen();
};

struct ChestOpeningPictures : ChestOpening {
  ChestOpeningPictures() : ChestOpening(HubGame::Mode::Memory) {}
};

}  // namespace

TEST_F(ChestOpeningPictures, AsAFilmStrip) {
  const std::string folder = base::buildPath("pictures/opening/");
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  int number = 0;
  const auto film = [&](float seconds, float step) {
    for (float t = 0; t < seconds; t += step) {
      game.pass(step);
      engine::Renderer::get()->savePicture(folder + engine::format("{0:D3}", number++) + ".png");
    }
  };
  const auto takeUpright = [&](const char* name) {
    engine::Renderer::get()->resize(720, 1280);
    game.frames(2);
    engine::Renderer::get()->savePicture(folder + name + "_portrait.png");
    engine::Renderer::get()->resize(1280, 720);
    game.frames(2);
  };
  putReady(Slot::Slot1, Rarity::Legendary);
  film(0.1f, 0.1f);
  home.SlotsContainer()->Slot1()->OnOpenSlot();
  film(3, 0.1f);
  for (int taps = 0; taps < 12 && !reveal.IsSummaryShown(); ++taps) {
    if (taps == 3) takeUpright("card");
    game.tap(reveal.object());
    film(1.2f, 0.15f);
  }
  film(2.4f, 0.3f);
  game.tap(reveal.object());
  film(0.9f, 0.3f);
  takeUpright("summary");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
