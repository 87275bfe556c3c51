// The HUD as a player meets it: what it tells him of the fight, and the level that waits while he is away.
#include "engine/audio/Audio.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerStats.h"
#include "tests/play/GameRun.h"
#include "ui/level/UIMessageController.h"
#include "ui/level/scores/UIGameplayScores.h"
#include "ui/level/scores/UIGameplayScoresPanel.h"

using namespace KTV;
using engine::Assets;
using engine::Object;
using testing::IsEmpty;

namespace {

class Hud : public testing::Test {
 protected:
  Hud() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  }
  ~Hud() override { EXPECT_THAT(game.errors, IsEmpty()); }

  void enter(const char* name) {
    auto& level = *dynamic_cast<Level*>(Assets::find(std::string("worlds/") + name));
    ASSERT_TRUE(game.enter(level, game.missionOf(level)));
  }
  static float filled(const char* bar) {
    const Object* object = GameRun::find(bar);
    const Object* fill = object ? object->find("Left") : nullptr;
    if (object && !fill) fill = object->find("Frame/Left");
    if (object && !fill) fill = object->find("Fill");
    return fill && fill->isActive() ? fill->get<engine::Image>()->fillAmount() : -1;
  }
  static std::string text(const char* name) {
    const Object* object = GameRun::find(name);
    return object ? object->getInChildren<engine::Label>()->text() : "nothing";
  }
  void press(const char* key) {
    engine::Input::get()->key(key, true);
    game.pass(0.05f);
    engine::Input::get()->key(key, false);
    game.pass(0.5f);
  }

  GameRun game;
};

}  // namespace

TEST_F(Hud, ShowsWhatIsHurtFirst) {
  enter("Act1Level1");
  PlayerStats& player = *PlayerStats::Instance();
  const auto change = [&](float health, float vest, float armour) {
    EventsController::TriggerOnPlayerHealthChanged({health, health / 100, vest, vest / 100, armour, armour / 100});
    game.pass(0.5f);
  };
  EXPECT_EQ(filled("Health"), 1);
  EXPECT_EQ(filled("Vest"), -1) << "he wears none";
  change(80, 60, 30);
  EXPECT_TRUE(GameRun::find("ArmourIcon") && !GameRun::find("VestIcon") && !GameRun::find("HealthIcon"));
  game.savePicture("hud_armour");
  change(80, 60, 0);
  EXPECT_TRUE(GameRun::find("VestIcon") && !GameRun::find("ArmourIcon"));
  EXPECT_FLOAT_EQ(filled("Vest"), 0.6f);
  game.savePicture("hud_vest");
  change(45, 0, 0);
  EXPECT_TRUE(GameRun::find("HealthIcon"));
  EXPECT_FLOAT_EQ(filled("Health"), 0.45f);
  EXPECT_EQ(filled("Vest"), -1);
  EXPECT_TRUE(player.IsAlive());
}

TEST_F(Hud, ShowsWhatABossStillBears) {
  enter("Act1Level5");
  const auto boss = [] {
    const auto& enemies = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
    const auto found = std::find_if(enemies.begin(), enemies.end(), [](const EnemyAsset* enemy) {
      return enemy->object().name().find("Brute") != std::string::npos;
    });
    return found == enemies.end() ? nullptr : *found;
  };
  ASSERT_TRUE(game.until("boss", [&] { return boss(); }));
  PlayerStats& player = *PlayerStats::Instance();
  game.push("Aim", {1, 0});
  ASSERT_TRUE(game.until("damage", [&] {
    player.ResetHealth();
    return filled("Graphics") > 0 && filled("Graphics") < 0.8f;
  }));
  game.push("Aim", {});
  game.pass(1.5f);
  engine::Object& bar = *GameRun::find("Graphics")->parent();
  EXPECT_EQ(engine::UiRect::of(bar).anchoredPosition(), engine::Vec2(0, -130));
  game.savePictureOnAllShapes("hud_boss");
}

TEST_F(Hud, TellsHowMuchOfAnArenaIsDone) {
  enter("Arena1");
  game.pass(1.5f);
  game.savePicture("hud_arena_task");
  EXPECT_EQ(filled("Progress"), 0);
  const Object& line = *GameRun::find("Line");
  EXPECT_EQ(line.scale().x, 2) << "large in the middle first";
  ASSERT_TRUE(game.until("enemy", [] { return Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemiesCount() > 0; }));
  game.push("Aim", {1, 0});
  ASSERT_TRUE(game.until("damage", [] { return filled("Progress") > 0; }));
  game.push("Aim", {});
  Level& level = *LevelController::Instance()->CurrentLevel();
  EXPECT_FLOAT_EQ(filled("Progress"), level.CurrentLevelDamageDone() / level.TotalLevelHealth());
  EXPECT_EQ(line.scale().x, 1);
  game.savePicture("hud_arena");
}

TEST_F(Hud, TheSiegesTimeStaysForAMomentAfterIt) {
  enter("Defense");
  game.pass(3);
  const std::string time = text("OwnScore");
  EXPECT_EQ(time, "0:03");
  LevelController::Instance()->FailCurrentLevel(nullptr);
  game.pass(0.5f);
  EXPECT_TRUE(GameRun::find("OwnScore")) << "the HUD has gone, the time stays";
  EXPECT_FALSE(GameRun::find("Health"));
  game.pass(3.5f);
  EXPECT_FALSE(GameRun::find("OwnScore"));
}

TEST_F(Hud, ShowsTheNextFriendToOutlast) {
  const auto friendAt = [](int seconds, int rank) {
    kvlib::FBScore score(kvlib::MissionType::Weekly, base::parseJson(R"({"i": "friend"})"), {}, {});
    score.score = seconds;
    score.rank = rank;
    return score;
  };
  enter("Defense");
  Assets::only<UIGameplayScores>()->OnFBScoresCB(kvlib::MissionType::Weekly,
                                                 {friendAt(3, 12), friendAt(90, 4), friendAt(40, 7)});
  UIGameplayScoresPanel::Instance()->OnFBCallback();
  game.pass(0.5f);
  const auto rank = [] { return GameRun::find("Rank") ? text("Rank") : "nobody"; };
  EXPECT_EQ(rank(), "12");
  game.pass(4);
  EXPECT_EQ(rank(), "4") << "the next in the list's order";
  game.savePicture("hud_friend");
  LevelController::Instance()->FailCurrentLevel(nullptr);
  game.pass(0.1f);
  EXPECT_EQ(rank(), "nobody");
}

TEST_F(Hud, TheLevelWaitsForThePlayer) {
  enter("Act1Level1");
  const auto expectStandstill = [&](const std::string& when) {
    ASSERT_TRUE(GameRun::find("Continue")) << when;
    const double time = TimeController::GameTime();
    game.pass(1);
    EXPECT_EQ(TimeController::GameTime(), time) << when;
  };
  game.tap("Pause");
  game.pass(0.5f);
  game.savePicture("hud_pause");
  expectStandstill("by its button");
  game.tap("Settings");
  game.pass(0.5f);
  EXPECT_TRUE(GameRun::isOpen("Settings"));
  game.savePicture("hud_pause_settings");
  const auto hasMusic = [] {
    return engine::Audio::controller("World")->state() == engine::PlaylistController::State::Playing;
  };
  const auto isHeard = [] { return engine::Audio::volume("Master") > 0; };
  EXPECT_TRUE(hasMusic());
  for (const bool isOn : {false, true}) {
    game.tap("Sound");
    game.pass(1);
    EXPECT_EQ(hasMusic(), isOn);
    EXPECT_EQ(isHeard(), isOn);
  }
  press("escape");
  EXPECT_FALSE(GameRun::isOpen("Settings"));
  expectStandstill("after the settings");
  press("escape");
  EXPECT_FALSE(GameRun::find("Continue"));

  engine::App::get().setPaused(true);  // he looks at something else
  game.pass(1);
  EXPECT_FALSE(isHeard());
  engine::App::get().setPaused(false);
  game.pass(0.1f);
  expectStandstill("when he comes back");
  EXPECT_TRUE(isHeard());
  press("return");  // the button that is chosen goes on
  EXPECT_FALSE(GameRun::find("Continue"));
  const double time = TimeController::GameTime();
  game.pass(0.5f);
  EXPECT_GT(TimeController::GameTime(), time);
  game.savePicture("hud_keys");

  for (const bool waits : {true, false, true}) {
    press("p");
    EXPECT_EQ(GameRun::find("Continue") != nullptr, waits);
  }
  game.tap("Leave");  // the first touch after a key only wakes the buttons
  game.tap("Leave");
  ASSERT_TRUE(game.until(
      "result", [] { return GameRun::isOpen("GameOverLost"); }, 8));
  EXPECT_EQ(TimeController::PauseTimeScale, 1);
  ASSERT_TRUE(game.goHome());
}

TEST_F(Hud, AThumbCountsThatLayThereBeforeTheHeroCameIn) {
  const engine::Vec2 place{200, 300};
  engine::Input& glass = *engine::Input::get();
  ASSERT_TRUE(game.goOn());
  ASSERT_TRUE(game.until("walk into the level", [] { return GameRun::state() == GameState::GameplayInitialization; }));
  game.pass(0.5f);
  glass.touchDown(5, place);
  ASSERT_TRUE(game.until("start", [] { return GameRun::state() == GameState::Gameplay; }));
  game.pass(0.2f);
  const auto x = [] { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; };
  const float start = x();
  glass.touchMove(5, place + engine::Vec2{60, 0});
  game.pass(0.5f);
  EXPECT_GT(x(), start + 1);
  glass.touchUp(5);
  game.pass(0.5f);
  const float end = x();
  game.pass(0.5f);
  EXPECT_FLOAT_EQ(x(), end);
}

TEST_F(Hud, WhatTheLevelSaysEndsWithIt) {
  const auto isSeenInTheHub = [&](const std::string& what) {
    LevelController::Instance()->FailCurrentLevel(nullptr);
    EXPECT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
    bool isSeen = false;
    for (int i = 0; i < 50; ++i) {
      game.pass(0.1f);
      isSeen |= GameRun::find(what) != nullptr;
    }
    EXPECT_TRUE(game.goHome());
    return isSeen;
  };
  enter("Act1Level1");
  Assets::only<UIMessageControllerAccess>()->Instance()->ShowGoForwardImage(false);
  game.pass(0.1f);
  EXPECT_TRUE(GameRun::find("Forward"));
  EXPECT_FALSE(isSeenInTheHub("Forward"));
  enter("Arena1");  // its first wave is announced after 5 seconds
  game.pass(1);
  EXPECT_FALSE(isSeenInTheHub("Message"));
}

TEST_F(Hud, TheCountdownWaitsWithTheLevel) {
  enter("TryHero");
  const auto count = [] { return GameRun::find("Message") ? text("Message") : "nothing"; };
  ASSERT_TRUE(game.until(
      "countdown", [&] { return count() == "2"; }, 5));
  game.tap("Pause");
  game.pass(3);
  game.savePicture("hud_pause_countdown");
  EXPECT_EQ(count(), "2");
  game.tap("Continue");
  EXPECT_TRUE(game.until(
      "the last second", [&] { return count() == "1"; }, 2));
}
