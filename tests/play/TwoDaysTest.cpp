// Two days with the game through its real screens, by thumbs on a phone and by mouse and keys on a desktop: the
// lessons, the first levels, a chest over night, the daily gifts, a card made better, and on.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Clock.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "tests/play/GameRun.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/framework/UIInstanceMain.h"

using KTV::GameState;

namespace {

kvlib::GCore& core() { return kvlib::GCore::get(); }

class TwoDays : public testing::TestWithParam<GameRun::Hands> {
 protected:
  TwoDays() { game.hands = GetParam(); }

  // What the tutorials of the hub point at, and through each level, until it holds.
  void followHub(const std::string& what, const std::function<bool()>& holds) {
    const auto isPlaying = [] { return GameRun::state() == GameState::Gameplay; };
    while (!holds()) {
      ASSERT_TRUE(game.followArrows(what, [&] { return holds() || isPlaying(); }));
      if (isPlaying()) winLevel();
    }
  }
  void winLevel() {
    for (int tries = 0; tries < 4; ++tries) {
      ASSERT_TRUE(game.playLevel());
      const bool isWon = GameRun::state() == GameState::GameOverWon;
      ASSERT_TRUE(game.until("hub or next try", [] {
        return GameRun::state() == GameState::Hub || GameRun::state() == GameState::Gameplay;
      }));
      if (GameRun::state() == GameState::Hub) ASSERT_TRUE(game.goHome());
      if (isWon) return;
      if (GameRun::state() == GameState::Hub) ASSERT_TRUE(game.goOn());
    }
    ADD_FAILURE() << "four times lost";
  }
  void sleep() {
    engine::App::get().setPaused(true);
    base::Clock::advance(16 * 3600);
    engine::App::get().setPaused(false);
    game.pass(1);
  }

  // Taps it, again if need be, as people do who see nothing happen.
  void press(const std::string& button, const std::function<bool()>& holds) {
    EXPECT_TRUE(game.until(
        "effect of " + button,
        [&] {
          if (holds()) return true;
          if (GameRun::find(button)) game.tap(button);
          game.pass(1);
          return false;
        },
        10));
    game.savePicture("day_after_" + button);
  }

  GameRun game;
};

}  // namespace

TEST_P(TwoDays, ThroughTheRealScreens) {
  ASSERT_TRUE(game.until("controls tutorial", [] { return GameRun::state() == GameState::Gameplay; }));
  ASSERT_TRUE(game.followHints());
  ASSERT_TRUE(game.until("first level", [] { return GameRun::state() == GameState::Gameplay; }));
  winLevel();
  followHub("first rifle", [] {
    return GameRun::state() == GameState::Hub && core().hasCompletedTutorial(400) && GameRun::isOpen("Home");
  });
  EXPECT_TRUE(core().getInventory().getCardById("w_m16")->isEquipped());
  ASSERT_TRUE(game.goOn());
  winLevel();
  kvlib::SlotsMaster& slots = core().getSlotsMaster();
  const auto chest = [&] { return slots.getChestAtSlot(kvlib::ChestSlot::Slot1); };
  press("Take", [&] { return chest() != nullptr; });
  press("Unlock", [&] { return chest()->hasStartedTimer(); });
  sleep();

  press("Open", [&] { return !chest(); });
  ASSERT_TRUE(game.goHome());
  press("Daily", [] { return GameRun::isOpen("Daily"); });
  const int tokens = core().getInventory().getTokens();
  press("Take", [&] { return core().getInventory().getTokens() > tokens; });
  ASSERT_TRUE(game.goHome());

  kvlib::Inventory& inventory = core().getInventory();
  kvlib::ICard* card = nullptr;
  for (const auto& each : inventory.getAllCards()) {
    if (each->getObjectType() == kvlib::ObjectType::Weapon && each->canUpgrade()) card = each.get();
  }
  ASSERT_TRUE(card) << "the chest and the gifts make no weapon better";
  press("Weapons", [] { return GameRun::isOpen("Inventory"); });
  game.tap(engine::Assets::only<KTV::UIInstanceMain>()
               ->Screens()
               .InventoryScreen()
               ->GetCardAccessTile(card->getId())
               ->object());
  const int level = card->getLevel();
  press("Upgrade", [&] { return card->getLevel() > level; });
  ASSERT_TRUE(game.goHome());
  ASSERT_TRUE(game.goOn());
  winLevel();
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(By, TwoDays, testing::Values(GameRun::Hands::Thumbs, GameRun::Hands::MouseAndKeys),
                         [](const auto& info) { return info.index == 0 ? "Thumbs" : "MouseAndKeys"; });
