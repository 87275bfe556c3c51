// The controls tutorial as new players meet it: also those who don't listen, who fall, and who leave in the middle.
#include <unistd.h>

#include <filesystem>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "game/player/PlayerStats.h"
#include "tests/play/Trial.h"

using KTV::GameState;
using testing::IsEmpty;

namespace {

const KTV::TutorialController& controls() {
  return *dynamic_cast<KTV::TutorialControllerInfo*>(engine::Assets::find("framework/ControlsTutorial"))
              ->TutorialController();
}

bool isLearning() {
  return GameRun::scene() == "tutorial" && GameRun::state() == GameState::Gameplay && controls().IsTutorialRunning();
}

void expectAllControls() {
  const KTV::InputInformation& input = KTV::PlayerStats::Instance()->InputInformation();
  EXPECT_TRUE(input.IsAimInputEnabled() && input.IsMoveInputEnabled() && input.IsGearInputEnabled());
  const auto& blocker = *engine::Assets::only<KTV::TutorialTouchInputBlocker>();
  EXPECT_FALSE(blocker.IsBlockingAimInput() || blocker.IsBlockingAutoAimInput());
}

}  // namespace

// At each of its steps somebody presses the back key, turns to another window, and comes back.
TEST(Tutorial, GoesOnWhateverHappensMeanwhile) {
  GameRun game;
  ASSERT_TRUE(game.until("controls tutorial", isLearning));
  int step = -1;
  ASSERT_TRUE(game.followHints([&] {
    if (GameRun::scene() != "tutorial" || GameRun::state() != GameState::Gameplay || !controls().IsTutorialRunning())
      return false;
    if (std::exchange(step, controls().CurrentStepIndex()) == step) return false;
    game.savePicture("tutorial_" + std::to_string(step));
    engine::Input::get()->key("escape", true);
    game.pass(0.05f);
    engine::Input::get()->key("escape", false);
    engine::App::get().setPaused(true);
    game.pass(0.5f);
    engine::App::get().setPaused(false);
    game.pass(0.5f);
    while (GameRun::find("Continue")) {  // the level waits for him
      game.tap("Continue");
      game.pass(0.5f);
    }
    for (const char* stick : {"Aim", "Move"}) game.push(stick, {});
    engine::Input::get()->touchDown(0, {640, 300});  // back from the keys to the glass
    engine::Input::get()->touchUp(0);
    game.pass(0.05f);
    return false;
  }));
  ASSERT_TRUE(game.until("first level",
                         [] { return GameRun::scene() == "dusk-first" && GameRun::state() == GameState::Gameplay; }));
  EXPECT_TRUE(kvlib::GCore::get().hasCompletedTutorial(0));
  expectAllControls();
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Tutorial, WhoFallsTriesThatLessonAgain) {
  GameRun game;
  const auto isTutorThere = [] {
    const engine::Object* place = GameRun::find("Head");
    return place && !place->children().empty() && place->children().front()->isActive();
  };
  ASSERT_TRUE(game.until("controls tutorial", isLearning));
  for (const int lesson : {1, 2, 3, 4}) {
    SCOPED_TRACE("lesson " + std::to_string(lesson));
    const auto* enemies = engine::Assets::only<KTV::SpawnedEnemiesInfo>();
    const int learned[] = {12, 25, 50, 75};
    ASSERT_TRUE(game.followHints([&] {
      return isLearning() && kvlib::GCore::get().hasCompletedTutorial(learned[lesson - 1]) &&
             enemies->SpawnedEnemiesCount() > 0;
    }));
    KTV::PlayerStats::Instance()->CurrentHealth = 1;
    ASSERT_TRUE(game.until(
        "end", [] { return GameRun::state() == GameState::GameOverLost; }, 90));
    game.pass(1);
    EXPECT_FALSE(isTutorThere()) << "the tutor has nothing to say in the dark";
    ASSERT_TRUE(game.until("next try", isLearning));
    if (lesson == 1) EXPECT_TRUE(game.until("the tutor", isTutorThere));
    EXPECT_FALSE(controls().CurrentStepIndex() < 5) << "from the very beginning";
  }
  ASSERT_TRUE(game.followHints());
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Tutorial, WhoLeavesInTheMiddleBeginsAnewAndIsNeverLockedOut) {
  const std::string folder = testing::TempDir() + "tutorial_left" + std::to_string(getpid()) + "/";
  std::filesystem::remove_all(folder);
  for (const int part : {0, 12, 25, 75, -1}) {
    SCOPED_TRACE("after part " + std::to_string(part));
    GameRun game(Game::Save::AsItIs, {.data = folder});
    ASSERT_TRUE(game.until("controls tutorial", isLearning));
    if (part == 0) continue;
    ASSERT_TRUE(game.followHints([&] { return part > 0 && kvlib::GCore::get().hasCompletedTutorial(part); }));
    if (part < 0) {
      ASSERT_TRUE(game.until(
          "first level", [] { return GameRun::scene() == "dusk-first" && GameRun::state() == GameState::Gameplay; }));
      expectAllControls();
    }
    EXPECT_THAT(game.errors, IsEmpty());
  }
  std::filesystem::remove_all(folder);
}

// Through the hub as the arrows say, and through each level at once.
static bool followHub(GameRun& game, const std::function<bool()>& isOver) {
  while (!isOver()) {
    const auto isPlaying = [] { return GameRun::state() == GameState::Gameplay; };
    if (!game.followArrows("level", [&] { return isOver() || isPlaying(); })) return false;
    if (!isPlaying()) continue;
    KTV::LevelController::Instance()->CompleteCurrentLevel();
    if (!game.until("result", [] { return GameRun::isOpen("GameOverWon"); }) || !game.goHome()) return false;
  }
  return true;
}
static bool hasRifle() {
  if (GameRun::state() != GameState::Hub) return false;
  kvlib::GCore& core = kvlib::GCore::get();
  for (int part : {200, 300, 400}) {
    if (!core.hasCompletedTutorial(part)) return false;
  }
  return core.getInventory().getCardById("w_m16")->isEquipped();
}

TEST(Tutorial, TheHubLeadsFromTheFirstVictoryToTheFirstRifle) {
  GameRun game(Game::Save::FirstLevel);
  std::vector<std::string> pointedAt;
  ASSERT_TRUE(followHub(game, [&] {
    engine::Object* arrow = GameRun::find("Arrow");
    const std::string at = arrow ? arrow->parent()->parent()->name() : "";
    if (!arrow || (!pointedAt.empty() && pointedAt.back() == at)) return hasRifle();
    pointedAt.push_back(at);
    game.pass(0.5f);
    game.savePicture("hub_" + std::to_string(pointedAt.size()) + "_" + at);
    engine::Input::get()->key("escape", true);
    game.pass(0.05f);
    engine::Input::get()->key("escape", false);
    if (GameRun::find("Store")) game.tap("Store");
    game.pass(0.5f);
    EXPECT_TRUE(GameRun::find("Arrow")) << "there is one thing to do: " << at;
    return false;
  }));
  EXPECT_THAT(pointedAt, testing::ElementsAre("New", "Slot1", "Play", "Xp", "Yes", "Back"));
  EXPECT_THAT(game.errors, IsEmpty());
}

// Taps that come before an arrow, or once too often, lead to the same places: nothing there is dark or held back.
TEST(Tutorial, WhoIsQuickerThanTheArrowsIsNotLockedIn) {
  for (const bool isEarly : {true, false}) {
    SCOPED_TRACE(isEarly ? "before the arrow" : "twice");
    GameRun game(Game::Save::FirstLevel);
    const auto pointsAt = [](const char* name) {
      const engine::Object* arrow = GameRun::find("Arrow");
      return arrow && arrow->parent()->parent()->name() == name;
    };
    ASSERT_TRUE(followHub(game, [&] {
      return isEarly ? GameRun::isOpen("Home") && kvlib::GCore::get().hasCompletedTutorial(300) : pointsAt("Back");
    }));
    for (int taps = isEarly ? 1 : 2; taps > 0; --taps) game.tap(isEarly ? "Xp" : "Back");
    game.pass(5);
    ASSERT_TRUE(game.until("home screen", [&] {
      if (GameRun::isOpen("Home")) return true;
      game.stepOn();
      return false;
    }));
    game.pass(2);
    game.tap("Store");
    EXPECT_TRUE(game.until(
        "store", [] { return GameRun::isOpen("Store"); }, 5));
    EXPECT_TRUE(hasRifle());
  }
}

// The map that he is led to shows the level that he has won, too.
TEST(Tutorial, WhoWinsTheFirstLevelAgainIsStillLedToHisRifle) {
  GameRun game(Game::Save::FirstLevel);
  ASSERT_TRUE(followHub(game, [] { return GameRun::isOpen("WorldMapDetails"); }));
  game.tap("Level1");
  ASSERT_TRUE(game.until("first level", [] { return GameRun::state() == GameState::Gameplay; }));
  ASSERT_EQ(GameRun::scene(), "dusk-first");
  const auto newest = [] {
    return kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal)->getTotalIndex();
  };
  EXPECT_TRUE(followHub(game, [&] { return hasRifle() || newest() > 2; }));
  EXPECT_TRUE(hasRifle());
}

// What he must know from then on is told in the fight. Nobody gives him boosters for coming again, either.
TEST(Tutorial, AfterTheFirstRifleTheHubLeavesHimAlone) {
  GameRun game(Game::Save::Returning);
  ASSERT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  kvlib::GCore& core = kvlib::GCore::get();
  const auto newest = [&] { return core.getNewestLevelForType(kvlib::LevelType::Normal)->getTotalIndex(); };
  const auto boosters = [&] {
    int count = 0;
    for (const char* id : {"b_sp", "b_ve", "b_dro", "b_tu"})
      count += core.getInventory().getCardById(id)->boosterGetActivationCount();
    return count;
  };
  while (newest() < 12) {
    SCOPED_TRACE("before level " + std::to_string(newest()));
    const int before = boosters();
    ASSERT_TRUE(game.until(
        "next level",
        [&] {
          EXPECT_FALSE(GameRun::find("Arrow"));
          game.stepOn();
          return GameRun::state() != GameState::Hub;
        },
        120));
    EXPECT_EQ(boosters(), before);
    ASSERT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    KTV::LevelController::Instance()->CompleteCurrentLevel();
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Tutorial, WhoLeavesTheHubAtAnyArrowIsLedOnNextTime) {
  const std::string folder = testing::TempDir() + "hub_left" + std::to_string(getpid()) + "/";
  std::filesystem::remove_all(folder);
  int visits = 0;
  for (bool isOver = false; !isOver; ++visits) {
    SCOPED_TRACE("visit " + std::to_string(visits));
    ASSERT_LT(visits, 20);
    GameRun game(visits == 0 ? Game::Save::FirstLevel : Game::Save::AsItIs, {.data = folder});
    int arrows = 0;
    bool wasThere = false;
    ASSERT_TRUE(followHub(game, [&] {
      const bool isThere = GameRun::find("Arrow");
      arrows += isThere && !std::exchange(wasThere, isThere);
      wasThere = isThere;
      isOver = hasRifle() && kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal)->getTotalIndex() == 4;
      return isOver || arrows == 2 + visits % 4;  // gone without a word, sometimes sooner, sometimes later
    }));
    EXPECT_THAT(game.errors, IsEmpty());
  }
  std::filesystem::remove_all(folder);
}

// Nobody else takes these steps.
TEST(Tutorial, ALessonMayHaveOtherStepsThanTheGamesOwn) {
  Trial trial(R"(
    Lesson: { TutorialStepGroup: { steps: [
      { TutorialAudioStep: { playlist: 'Fight' } },
      { TutorialShowDeviceOrientationStep: { duration: 3 } },
      { TutorialShootObjective: { message: 'AimShoot' } },
      { TutorialMoveToPositionObjective: { positionX: 4 } },
      { TutorialMultipleStepMessageStart: { persistentMessageType: 'Move' } },
      { TutorialMultipleStepMessageEnd: { persistentMessageType: 'Move' } },
      { TutorialCloseForwardDynamicBarriersStep: {} },
      { TutorialOpenForwardDynamicBarriersStep: {} },
      { TutorialDisableDynamicBarriersStep: {} },
      { TutorialEquipPlayerStep: { weapon: '@weapons/shotgun', equipOnInit: true } },
      { TutorialDisableInputStep: {} },
      { TutorialShowUICrosshairForSupportStep: { followOffset: [0, 1] } },
      { TutorialDurationStep: { duration: 0.5 } },
      { TutorialTriggerAllSupportsObjective: {} },
      { TutorialHideUICrosshairStep: {} },
      { TutorialSetTimeScaleStep: { delay: 0.2 } },
      { TutorialSetTimeScaleStep: { delay: 0.2, startTimeScale: 0.5, targetTimeScale: 1 } },
      { TutorialCheckPreregStep: {} },
      { TutorialEnableInputStep: {} },
    ] } })");
  Ring& ring = trial.ring;
  const auto lesson = engine::Template::read("{ TutorialController: { stepGroups: ['@trial/Lesson'] } }", "lesson");
  auto& controller = *engine::Template::instantiate(*lesson).get<KTV::TutorialController>();
  bool isDone = false;
  controller.Initialize(nullptr, {}, [&] { isDone = true; });
  controller.StartTutorial();
  ring.pass(1.5f);
  EXPECT_TRUE(GameRun::find("Phone"));
  ring.savePicture("tutorial_phone");
  ring.push("Aim", {1, 0});
  ring.push("Move", {1, 0});
  EXPECT_TRUE(ring.until("end of the lesson", [&] { return isDone; }));
  EXPECT_FALSE(GameRun::find("Phone"));
  EXPECT_THAT(ring.errors, IsEmpty());
}
