// A file of the game that is damaged, or that a designer has just written wrongly: whoever plays is told what to do.
#include <fstream>
#include <sstream>

#include "base/Roots.h"
#include "engine/ui/Label.h"
#include "tests/engine/core/TestGame.h"
#include "tests/play/GameRun.h"
#include "ui/framework/widgets/UIPreloaderScreen.h"

namespace {

class DamagedFiles : public testing::Test {
 protected:
  // Before the game starts, or while it runs.
  void replace(const std::string& file, const std::string& what, const std::string& with) {
    std::stringstream text;
    text << std::ifstream(base::gamePath("content/" + file)).rdbuf();
    std::string content = text.str();
    const size_t at = content.find(what);
    ASSERT_NE(at, std::string::npos);
    folder.write(file, content.replace(at, what.size(), with));
  }
  void start(Game::Save save = Game::Save::Returning) {
    game.emplace(save, Game::Options{.extraContent = folder.path()});
  }
  static std::string text(const char* label) {
    const engine::Object* found = GameRun::find(label);
    return found ? found->getInChildren<engine::Label>()->text() : "";
  }

  TestFolder folder;
  std::optional<GameRun> game;
};

TEST_F(DamagedFiles, AMistakeInTheWorldsIsNamed) {
  replace("assets/worlds.json5", "worlds: [", "wurlds: [");
  start();
  ASSERT_TRUE(game->until("message", [] { return GameRun::find("Error"); }));
  game->pass(2);
  game->savePictureOnAllShapes("damaged_worlds");
  EXPECT_THAT(text("Text"), testing::AllOf(testing::HasSubstr("install it anew"), testing::HasSubstr("'wurlds'")));
  EXPECT_FALSE(GameRun::find("Retry")) << "it would say the same again";
}

TEST_F(DamagedFiles, TheHubComesOnceItsFileIsWhole) {
  replace("scenes/hub.json5", "in:", "inn:");
  start();
  ASSERT_TRUE(game->until("message", [] { return GameRun::find("Retry"); }));
  game->pass(2);
  replace("scenes/hub.json5", "in:", "in:");
  game->tap("Retry");
  EXPECT_TRUE(game->until("home screen", [] { return GameRun::isOpen("Home"); }));
}

TEST_F(DamagedFiles, FromALevelThatCannotBeLoadedTheWayLeadsHome) {
  replace("scenes/dusk-first.json5", "'level/Dusk'", "'level/Dosk'");
  start();
  ASSERT_TRUE(game->until("home screen", [] { return GameRun::isOpen("Home"); }));
  ASSERT_TRUE(game->followArrows("message", [] { return GameRun::isOpen("Notice"); }));
  game->savePictureOnAllShapes("damaged_level");
  EXPECT_THAT(text("Text"), testing::HasSubstr("'level/Dosk'"));
  game->tap("Read");
  ASSERT_TRUE(game->until("home screen", [] { return GameRun::isOpen("Home"); }));
  replace("scenes/dusk-first.json5", "'level/Dusk'", "'level/Dusk'");
  ASSERT_TRUE(game->goOn());
  EXPECT_TRUE(game->until("level", [] { return GameRun::state() == KTV::GameState::Gameplay; }));
}

// A new player has no home yet.
TEST_F(DamagedFiles, ANewPlayerCanTryHisFirstLevelAgain) {
  replace("scenes/dusk-first.json5", "'level/Dusk'", "'level/Dosk'");
  start(Game::Save::FirstLevel);
  ASSERT_TRUE(game->until("message", [] { return GameRun::find("Retry"); }));
  game->pass(2);
  game->savePicture("damaged_first_level");
  replace("scenes/dusk-first.json5", "'level/Dusk'", "'level/Dusk'");
  game->tap("Retry");
  EXPECT_TRUE(game->until("level", [] { return GameRun::state() == KTV::GameState::Gameplay; }));
}

}  // namespace
