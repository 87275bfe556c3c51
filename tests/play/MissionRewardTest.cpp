// Who plays a mission, leaves the game and comes back on the next day finds at home what it has earned.
#include <unistd.h>

#include <filesystem>

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Clock.h"
#include "engine/core/Assets.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "tests/play/GameRun.h"

TEST(MissionReward, ComesAtHomeOnTheNextDay) {
  const auto hasChest = [] { return kvlib::GCore::get().getSlotsMaster().hasChestAtSlot(kvlib::ChestSlot::Medal); };
  const std::string folder = testing::TempDir() + "mission_reward_" + std::to_string(getpid()) + "/";
  std::filesystem::remove_all(folder);
  {
    GameRun game(Game::Save::Returning, {.data = folder});
    ASSERT_TRUE(game.until("home", [] { return GameRun::isOpen("Home"); }));
    KTV::Level& endless = *dynamic_cast<KTV::Level*>(engine::Assets::find("worlds/Endless"));
    ASSERT_TRUE(game.enter(endless, game.missionOf(endless)));
    game.pass(3);
    KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == KTV::GameState::Hub; }));
    ASSERT_TRUE(game.goHome());
    EXPECT_TRUE(hasChest());
  }
  GameRun game(Game::Save::AsItIs, {.data = folder});
  base::Clock::setWall(1'750'000'000 + 26 * 3600);
  ASSERT_TRUE(game.until("reward", [] { return GameRun::isOpen("Rewards"); }));
  game.savePictureOnAllShapes("mission_reward");
  ASSERT_TRUE(game.goHome());
  EXPECT_GT(kvlib::GCore::get().getInventory().getMedals(), 0);
  EXPECT_FALSE(hasChest());
  EXPECT_THAT(game.errors, testing::IsEmpty());
  std::filesystem::remove_all(folder);
}
