// The way through the game as a player takes it: from the start through the hub into a level, to its end and back.
#include <malloc.h>

#include <filesystem>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Label.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/PlayerSkin.h"
#include "tests/play/GameRun.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/SkinAccessTile.h"

using KTV::GameState;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

KTV::Level& campaignLevel(size_t world, size_t level) {
  return *KTV::LevelController::Instance()->Worlds().at(world)->Levels().at(level);
}

size_t countObjects(const engine::Object& object) {
  size_t count = 1;
  for (const auto& child : object.children()) count += countObjects(*child);
  return count;
}
size_t countObjects() {
  size_t count = 0;
  engine::Scenes::eachRoot([&](engine::Object& root) { count += countObjects(root); });
  return count;
}

}  // namespace

TEST(Road, NewPlayerLearnsTheControlsAndWinsTheFirstLevel) {
  GameRun game;
  game.pass(1);
  game.savePicture("preloader");
  ASSERT_TRUE(game.until("controls tutorial", [] { return GameRun::state() == GameState::Gameplay; }));
  ASSERT_TRUE(game.followHints([] { return GameRun::find("Title") != nullptr; }));
  game.pass(1.6f);
  game.savePicture("day");
  ASSERT_TRUE(game.until("first level", [] { return GameRun::scene() == "dusk-first"; }));
  ASSERT_TRUE(game.playLevel());
  ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
  EXPECT_THAT(game.events,
              ElementsAre("scene core-init", "scene Game Init", "scene tutorial", "GameplayInitialization", "Gameplay",
                          "wave", "GameOverWon", "black", "scene dusk-first", "GameplayInitialization", "wave",
                          "Gameplay", "wave", "wave", "wave", "GameOverWon", "black", "scene hub", "Hub"));
  game.savePicture("won");
  EXPECT_TRUE(campaignLevel(0, 0).IsComplete());
  EXPECT_GE(campaignLevel(0, 0).Stars(), 1);
  EXPECT_FALSE(campaignLevel(0, 1).IsLocked());
  EXPECT_TRUE(game.goHome());
  game.pass(1);
  game.savePicture("home");
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, TheNextStartGoesOnWhereThePlayerStopped) {
  const std::string folder = testing::TempDir() + "road_next_start_" + std::to_string(getpid()) + "/";
  std::filesystem::remove_all(folder);
  {
    GameRun game(Game::Save::FirstLevel, {.data = folder});
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    EXPECT_THROW(base::FolderLock another(folder), std::runtime_error);
    KTV::LevelController::Instance()->CompleteCurrentLevel();
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
    ASSERT_TRUE(game.followArrows("open chest", [] { return kvlib::GCore::get().hasCompletedTutorial(200); }));
  }
  GameRun game(Game::Save::AsItIs, {.data = folder});
  ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
  EXPECT_EQ(KTV::LevelController::Instance()->CurrentLevel(), &campaignLevel(0, 1));
  EXPECT_TRUE(campaignLevel(0, 0).IsComplete());
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, WhoKnowsTheControlsGoesStraightIntoTheFirstLevelAndRepeatsItWhenHeFalls) {
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(game.playLevel(false));
  EXPECT_EQ(GameRun::state(), GameState::GameOverLost);
  ASSERT_TRUE(game.until("next try", [] { return GameRun::state() == GameState::GameplayInitialization; }));
  EXPECT_EQ(engine::Assets::only<KTV::SpawnedEnemiesInfo>()->SpawnedEnemiesCount(), 0) << "his killers greet him";
  ASSERT_TRUE(game.playLevel());
  EXPECT_EQ(GameRun::state(), GameState::GameOverWon);
  EXPECT_THAT(game.events,
              ElementsAre("scene core-init", "scene Game Init", "scene hub", "Hub", "scene dusk-first",
                          "GameplayInitialization", "wave", "Gameplay", "GameOverLost", "black",
                          "GameplayInitialization", "wave", "Gameplay", "wave", "wave", "wave", "GameOverWon"));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, ReturningPlayerChoosesToPlayAndComesBackToTheHub) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  ASSERT_TRUE(game.goOn());
  ASSERT_TRUE(game.playLevel(false));
  ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  EXPECT_FALSE(campaignLevel(0, 0).IsComplete());
  game.savePicture("lost");
  ASSERT_TRUE(game.goHome());
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, ThePlayerChoosesAnIslandAndALevelOnTheMap) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  game.tap("Play");
  ASSERT_TRUE(game.until(
      "the island from near", [] { return GameRun::isOpen("WorldMapDetails"); }, 5));
  game.pass(0.5f);
  game.tap("Map");
  ASSERT_TRUE(game.until(
      "the whole map", [] { return GameRun::isOpen("WorldMap"); }, 5));
  game.pass(0.5f);
  game.tap("Touch");
  ASSERT_TRUE(game.until(
      "the island again", [] { return GameRun::isOpen("WorldMapDetails"); }, 5));
  game.pass(0.5f);
  game.tap("Level1");
  ASSERT_TRUE(game.until("level", [&] {
    if (GameRun::isOpen("Boosters")) game.tap("Play");
    return GameRun::state() == GameState::Gameplay;
  }));
  EXPECT_EQ(KTV::LevelController::Instance()->CurrentLevel(), &campaignLevel(0, 0));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, ThePlayerFindsEachWayToFightAndBack) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  const auto go = [&](std::initializer_list<const char*> taps) {
    for (const char* each : taps) {
      game.pass(0.8f);
      game.tap(each);
    }
  };
  const auto fallAndGoHome = [&](const char* level) {
    EXPECT_EQ(KTV::LevelController::Instance()->CurrentLevel()->name(), level);
    game.pass(1);
    KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
    return game.until("hub", [] { return GameRun::state() == GameState::Hub; }) && game.goHome();
  };
  for (const auto& [poster, level] : {std::pair("Endless", "worlds/Endless"), std::pair("Defence", "worlds/Defense")}) {
    SCOPED_TRACE(level);
    go({"Modes", poster});
    game.savePicture(std::string("mode_") + poster);
    ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
    game.savePicture(std::string("home_") + poster);
    ASSERT_TRUE(game.goOn());
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    ASSERT_TRUE(fallAndGoHome(level));
  }
  go({"Heroes"});
  ASSERT_TRUE(game.until("heroes", [] { return GameRun::isOpen("Skins"); }));
  KTV::UISkinksScreen* heroes = engine::Assets::only<KTV::UIInstanceMain>()->Screens().Get<KTV::UISkinksScreen>();
  for (KTV::SkinAccessTile* each : heroes->object().allInChildren<KTV::SkinAccessTile>()) {
    if (each->PlayerSkin()->TrooperId() == "ram") game.tap(each->object());
  }
  go({"Try"});
  ASSERT_TRUE(game.until("start of the try-out", [] { return GameRun::state() == GameState::Gameplay; }));
  ASSERT_TRUE(fallAndGoHome("worlds/TryHero"));
  EXPECT_THAT(game.errors, IsEmpty());
}

// From the modes and from the map of the campaign; what was won or lost leads back to the island it was chosen on.
TEST(Road, ArenaAndChallengesAreFoundFoughtAndLeftLikeTheCampaign) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  for (const auto& [name, part] : engine::Enum<KTV::TutorialPart>::get().values()) {  // he has learned all of it
    if (part != KTV::TutorialPart::None) kvlib::GCore::get().completeTutorial(static_cast<int>(part));
  }
  for (const char* unlocker : {"worlds/Act1Level5", "worlds/Act2Level2", "worlds/Act3Level6"}) {
    auto& level = *dynamic_cast<KTV::Level*>(engine::Assets::find(unlocker));
    ASSERT_TRUE(game.enter(level));
    levels.CompleteCurrentLevel();
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
  }
  const auto go = [&](std::initializer_list<std::pair<const char*, const char*>> steps) {
    for (const auto& [button, screen] : steps) {
      game.pass(0.8f);
      game.tap(button);
      ASSERT_TRUE(game.until(
          screen, [&] { return GameRun::isOpen(screen); }, 10))
          << button;
      game.savePictureOnAllShapes(std::string("other_") + screen + "_" + button);
    }
  };
  const auto fight = [&](const char* name, bool wins) {
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    ASSERT_EQ(levels.CurrentLevel()->name(), name);
    game.pass(1);
    wins ? levels.CompleteCurrentLevel() : levels.FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
    bool seesPrize = !wins;
    ASSERT_TRUE(game.until(
        "the island again",
        [&] {
          if (GameRun::isOpen("ArcadeGameOverWon")) {
            const engine::Object* cards = GameRun::find("CardPlace");
            seesPrize |= GameRun::find("Pile") || (cards && !cards->children().empty());  // of gold
            game.tap("On");
          }
          return GameRun::isOpen("ArcadeMapDetails");
        },
        20));
    EXPECT_TRUE(seesPrize);
    game.pass(0.8f);
  };
  const auto press = [&](const char* island) { game.tap(*GameRun::find(island)->find("Touch")); };

  ASSERT_TRUE(game.until(
      "news", [] { return GameRun::isOpen("ArcadeNews"); }, 10));
  game.savePictureOnAllShapes("other_news");
  go({{"Go", "ArcadeMap"}});
  game.pass(2);
  press("Challenges");
  ASSERT_TRUE(game.until(
      "challenges", [] { return GameRun::isOpen("ArcadeMapDetails"); }, 10));
  game.pass(0.8f);
  game.savePictureOnAllShapes("other_challenges");
  game.tap("Play");
  fight("worlds/Challenge1", true);
  game.tap("Play");  // the next one
  fight("worlds/Challenge2", false);
  go({{"Home", "Home"},
      {"Modes", "Modes"},
      {"Arcade", "ArcadeMap"},
      {"Home", "Home"},
      {"Play", "WorldMapDetails"},
      {"Map", "WorldMap"},
      {"Arcade", "ArcadeMap"}});
  game.pass(1);
  press("Arena");
  ASSERT_TRUE(game.until(
      "arena", [] { return GameRun::isOpen("ArcadeMapDetails"); }, 10));
  go({{"Play", "Boosters"}, {"GoBack", "ArcadeMapDetails"}, {"Play", "Boosters"}});
  game.pass(0.8f);
  game.tap("Play");
  fight("worlds/Arena1", true);
  go({{"Map", "ArcadeMap"}});
  game.pass(1);
  press("Weekly");
  ASSERT_TRUE(game.until(
      "siege", [] { return GameRun::isOpen("ArcadeMapDetails"); }, 10));
  game.pass(2);  // the server has told of the mission
  go({{"Play", "Boosters"}});
  game.pass(0.8f);
  game.tap("Play");
  fight("worlds/Defense", false);
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Road, EveryKindOfLevelLeadsToItsScreen) {
  struct Ending {
    const char* level;
    bool isWon;
    const char* screen;
  };
  constexpr Ending ENDINGS[] = {
      {"worlds/Act1Level1", true, "GameOverWon"},
      {"worlds/Act1Level1", false, "GameOverLost"},
      {"worlds/Act1Level5", true, "GameOverWon"},
      {"worlds/TryHero", true, "Home"},
      {"worlds/TryHero", false, "Home"},
      {"worlds/Arena1", true, "ArcadeGameOverWon"},
      {"worlds/Endless", true, "GameOverWon"},
      {"worlds/Endless", false, "ArcadeGameOverWon"},
      {"worlds/Defense", false, "ArcadeGameOverWon"},
      {"worlds/Challenge1", true, "ArcadeGameOverWon"},
      {"worlds/Challenge1", false, "Home"},
  };
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  for (const Ending& ending : ENDINGS) {
    SCOPED_TRACE(std::string(ending.level) + (ending.isWon ? " won" : " lost"));
    auto& level = *dynamic_cast<KTV::Level*>(engine::Assets::find(ending.level));
    ASSERT_TRUE(game.enter(level, game.missionOf(level)));
    game.pass(6);
    game.savePicture(level.name().substr(7));
    ending.isWon ? levels.CompleteCurrentLevel() : levels.FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
    EXPECT_TRUE(game.until(
        ending.screen,
        [&] {
          if (GameRun::isOpen("ArcadeNews")) game.tap("Close");
          return GameRun::isOpen(ending.screen);
        },
        5));
    game.pass(1.5f);
    if (level.LevelType() == KTV::LevelType::Boss) {
      EXPECT_EQ(GameRun::find("Title")->getInChildren<engine::Label>()->text(), "Chapel Road is free");
    }
    game.savePictureOnAllShapes(level.name().substr(7) + (ending.isWon ? "_won" : "_lost"));
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

// Whoever lacks the tokens for a booster looks at what they cost, and stands on the map again where he was.
TEST(Road, FromTheBoostersTheWayLeadsBackToTheMap) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  kvlib::InventoryInternal& inventory = kvlib::GCore::get().getInventoryInternal();
  inventory.addCardCount(*inventory.getCardById("b_sp"), 1);
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  for (int i = 0; i < 3; ++i) {  // before, there are no boosters
    ASSERT_TRUE(game.goOn());
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    levels.CompleteCurrentLevel();
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
  }
  inventory.doSpendTokens(inventory.getTokens(), 0, "all", false, [] {});
  ASSERT_TRUE(game.until("boosters", [&] {
    if (GameRun::isOpen("Boosters")) return true;
    game.stepOn();
    return false;
  }));
  const auto press = [&](const char* button, const char* screen) {
    EXPECT_TRUE(game.until(
        screen,
        [&] {
          if (GameRun::isOpen(screen)) return true;
          if (GameRun::find(button)) game.tap(button);
          game.pass(0.5f);
          return false;
        },
        15))
        << button;
  };
  press("Fast", "BoosterCardDetails");
  press("One", "Convert");
  press("Close", "BoosterCardDetails");
  press("Close", "Boosters");
  press("GoBack", "WorldMapDetails");
  ASSERT_TRUE(game.goOn());
  EXPECT_THAT(game.errors, IsEmpty());
}

// What a level leaves behind would end a long evening.
TEST(Road, ThirtyLevelsLeaveNothingBehind) {
  GameRun game(Game::Save::Returning);
  size_t objects = 0, memory = 0;
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  for (int i = 1; i <= 30; ++i) {
    if (i == 6) {
      objects = countObjects();
      memory = mallinfo2().uordblks;
    }
    ASSERT_TRUE(game.goOn());
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    game.push("Aim", {1, 0});
    game.pass(5);
    game.push("Aim", {});
    KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
    ASSERT_TRUE(game.goHome());
  }
  EXPECT_LT(countObjects(), objects + 24) << "after 24 levels; a pool may have grown by chance";
  EXPECT_LT(mallinfo2().uordblks, memory + 24 * 20'000) << "bytes more after 24 levels";
  EXPECT_THAT(game.errors, IsEmpty());
}
