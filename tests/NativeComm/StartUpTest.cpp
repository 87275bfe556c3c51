/*
 * Follows the start-up of the platform core from initCore to the callback that starts the game.
 * The core asks the native side a chain of questions, reads the player's files, waits for cloud
 * saves and consent, then calls back and resumes. The first tests let the simulator answer and
 * look at messages, files, pauses and quitting. The later ones use a silent back-end and give each
 * answer by hand, so they can stop the chain at any point.
 */
#include <filesystem>
#include <fstream>
#include <sstream>

#include "NativeComm/components/GameLib.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string fileText(const std::string& path) {
  std::stringstream text;
  // A file that is missing or can't be opened gives an empty text, not an error.
  text << std::ifstream(path).rdbuf();
  return text.str();
}

// A simulator core with sign-in and one cloud storage set up before initCore, which counts its
// resumes and pauses.
struct Start : TestCore<Simulator> {
  Start() {
    setShouldInitGameServices(components::GameLib::PHOTO_SIZE_SMALL, 3);
    initCloudStorage("qmr_22", "a password", true, {}, false);
  }
  void onResume() override {
    ++resumes;
    BaseCore::onResume();
  }
  void onPause() override {
    // Counted before the throw, so a test can tell that a failing pause was attempted.
    ++pauses;
    if (failsToPause) throw std::runtime_error("broken");
  }
  int resumes = 0, pauses = 0;
  bool failsToPause = false;
};

class StartUpTest : public BridgeGame {};

// (component, command, request id) of each message.
std::vector<std::array<int, 3>> idsOf(const std::vector<Message>& messages) {
  std::vector<std::array<int, 3>> result;
  for (const Message& each : messages) result.push_back({each.component, each.command, each.reqId});
  return result;
}

TEST_F(StartUpTest, WalksFromAnEmptyFolderToTheGame) {
  using Ids = std::array<int, 3>;
  // The request ids count up separately for each component, and 0 marks a message that expects no
  // answer.
  std::vector<Ids> first{{2, 8, 1},  {4, 4, 1}, {4, 3, 2}, {1, 24, 1}, {1, 29, 2},
                         {4, 17, 3}, {1, 1, 0}, {1, 2, 0}, {5, 8, 0}};
  // Both rounds share one data folder: the second starts with the files that the first has left.
  for (const bool isFirst : {true, false}) {
    Start core;
    int starts = 0;
    // -1 would show that the callback never ran; 0 proves that it ran before the first onResume.
    int resumesBefore = -1;
    core.initCore([&] {
      ++starts;
      resumesBefore = core.resumes;
    });
    EXPECT_EQ(starts, 0) << "the player's files aren't read yet";
    pass(1);
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(resumesBefore, 0);
    EXPECT_EQ(core.resumes, 1);
    EXPECT_TRUE(core.requiresConsent());
    EXPECT_FALSE(core.getConsentNPA());
    // A core can be started only once.
    EXPECT_THROW(core.initCore(nullptr), std::runtime_error);

    std::vector<Message> sent = core.native().take();
    if (isFirst) {  // the sign-in that failed is told last, after the game has started
      ASSERT_FALSE(sent.empty());
      EXPECT_EQ(sent.back().command, 2);
      EXPECT_EQ(sent.back().data.get("t"), Json("Connection error!"));
      sent.pop_back();
    } else {
      // A later start sends everything but this message, and no failed sign-in follows either.
      std::erase(first, Ids{1, 2, 0});
    }
    EXPECT_EQ(idsOf(sent), first);
    EXPECT_EQ(fileText(game.app.dataFolder() + "st_msk"), R"({"__intglog":true})");
    EXPECT_FALSE(std::filesystem::exists(game.app.dataFolder() + "st_qmr_22"));
  }
  EXPECT_EQ(log, "");
}

TEST_F(StartUpTest, AFileThatCantBeReadDoesntStopIt) {
  // A directory under the file's name makes reading fail. The check at the end shows that a proper
  // file has taken its place.
  std::filesystem::create_directory(game.app.dataFolder() + "st_msk");
  Start core;
  bool started = false;
  core.initCore([&] { started = true; });
  pass(1);
  EXPECT_TRUE(started);
  EXPECT_EQ(fileText(game.app.dataFolder() + "st_msk"), R"({"__intglog":true})");
}

TEST_F(StartUpTest, AnErrorOfTheGameIsLoggedWithTheMessageThatBroughtIt) {
  Start core;
  core.initCore([] { throw std::runtime_error("no worlds"); });
  pass(1);
  // The consent message sets the game going, so an error thrown by the start callback is logged
  // with that message's numbers and doesn't escape from pass().
  EXPECT_THAT(log, HasSubstr("component 5, command 6, request 0, 1, 1, no data): no worlds"));
}

TEST_F(StartUpTest, PauseAndResume) {
  Start core;
  game.app.setFocused(false);  // before the game is there: nobody to tell, but also no first resume
  game.app.setFocused(true);
  game.app.setPaused(true);
  game.app.setPaused(false);
  core.initCore([&] { EXPECT_EQ(core.resumes, 0); });
  pass(1);
  EXPECT_EQ(core.resumes, 1);
  game.app.setFocused(false);
  // Losing focus and then being paused counts as a single pause.
  game.app.setPaused(true);
  EXPECT_EQ(core.pauses, 1);
  // Focus alone brings the resume, though the app was never told that the pause is over.
  game.app.setFocused(true);
  EXPECT_EQ(core.resumes, 2);
  EXPECT_EQ(core.pauses, 1);
}

TEST_F(StartUpTest, TheLastChangeIsWrittenBeforeTheProcessEnds) {
  Start core;
  core.initCore(nullptr);
  pass(1);
  storage2::Storage2& storage = core.getMiscStorage();
  storage.set("a", 1).commit();
  storage.set("a", 2).commit();  // waits for the one before
  // Even when onPause throws during quit, the waiting commit must reach the file, with the later
  // value 2.
  core.failsToPause = true;
  game.app.quit();
  EXPECT_EQ(fileText(game.app.dataFolder() + "st_msk"), R"({"__intglog":true,"a":2})");
  EXPECT_EQ(core.pauses, 1);
}

// --- a platform whose native side takes its time ---

class SlowStartUpTest : public BridgeGame {
 protected:
  SlowStartUpTest() : BridgeGame(Runtime::Player::Android) {}

  // Answers every question of the chain up to the player's files.
  void answerFacts(const Json& hardware = nullptr) {
    // The third argument is the id of the request being answered, counted per component, so these
    // must follow the order in which the core asks.
    core.receive(2, 5, 1, 1);
    core.receive(4, 5, 1, 2, 2, hardware);
    core.receive(4, 4, 2, 1, 1);
    core.receive(1, 23, 1, 1);
    // The first number says whether there is a cloud, so a test has to set the field before it
    // calls answerFacts.
    core.receive(1, 28, 2, cloud ? 1 : 2);
    pass(1);
    core.receive(4, 11, 3, 2);
  }
  TestCore<Silent> core;
  bool cloud = false;
  int starts = 0;
};

TEST_F(SlowStartUpTest, SaysWhatItWaitsFor) {
  core.initCore([&] { ++starts; });
  // Nothing is logged at 9.5 seconds, but at 10.5 the log names the step that is holding things
  // up.
  pass(9.5);
  EXPECT_EQ(log, "");
  pass(1);
  EXPECT_THAT(log, HasSubstr("The start-up still waits for the store"));
  answerFacts();
  // Emptied so that the next check finds only what is logged after the facts were answered.
  log.clear();
  pass(30);
  EXPECT_THAT(log, HasSubstr("consent"));
  EXPECT_EQ(starts, 0);
  // The first number says whether consent is required, and a second number of 2 turns NPA on. The
  // game starts within this call, without a frame.
  core.receive(5, 6, 0, 1, 2);
  EXPECT_EQ(starts, 1);
  EXPECT_TRUE(core.getConsentNPA());
  // The new choice replaces the old one, but the start callback isn't called again.
  core.receive(5, 6, 0, 0, 1);  // the player thinks again
  EXPECT_EQ(starts, 1);
  EXPECT_FALSE(core.requiresConsent());
  EXPECT_FALSE(core.getConsentNPA());
}

TEST_F(SlowStartUpTest, WaitsForEveryCloudSave) {
  cloud = true;
  core.setShouldInitGameServices(1, 3);
  core.initCloudStorage("a", {}, true, {}, false);
  core.initCloudStorage("b", {}, true, {}, false);
  // Each cloud storage needs a name of its own.
  EXPECT_THROW(core.initCloudStorage("a", {}, true, {}, false), std::runtime_error);
  core.initCore([&] { ++starts; });
  answerFacts();
  EXPECT_EQ(core.native().last(), (Message{1, 1, 0, 1, 3, nullptr}));
  core.receive(1, 1, 0, 1, 0, Json::object({{"i", "me"}, {"n", "Me"}}));
  EXPECT_TRUE(core.isLoggedInGameServices());
  pass(1);
  core.receive(1, 25, 0, 1, 0, Json::object({{"n", "a"}, {"i", "me"}}));
  // Consent alone isn't enough while the save of b is still out.
  core.receive(5, 6, 0, 1, 1);
  EXPECT_EQ(starts, 0);
  core.receive(1, 25, 0, 1, 0, Json::object({{"n", "b"}, {"i", "me"}}));
  // The consent is told again after the last save, and now the game starts.
  core.receive(5, 6, 0, 1, 1);
  EXPECT_EQ(starts, 1);
}

TEST_F(SlowStartUpTest, AnotherPlayerMaySignInWhileTheCloudSavesLoad) {
  cloud = true;
  core.setShouldInitGameServices(1, 3);
  core.initCloudStorage("a", {}, true, {}, false);
  core.initCloudStorage("b", {}, true, {}, false);
  core.initCore([&] { ++starts; });
  answerFacts();
  core.receive(1, 1, 0, 1, 0, Json::object({{"i", "me"}}));
  pass(1);
  core.receive(1, 25, 0, 1, 0, Json::object({{"n", "a"}, {"i", "me"}}));
  // The save of a came for the first player, and no save ever arrives for the second. The start
  // mustn't hang on that.
  core.receive(1, 1, 0, 1, 0, Json::object({{"i", "you"}}));
  pass(40);  // the cloud is silent: the game begins with the local copies
  core.receive(5, 6, 0, 1, 1);
  EXPECT_EQ(starts, 1);
}

TEST_F(SlowStartUpTest, AWatchStaysAwakeUntilTheGameIsThere) {
  core.initCore([&] { ++starts; });
  // The hardware answer with w set to 1 makes the core report a watch and keeps the screen in
  // portrait.
  answerFacts(Json::object({{"w", 1}}));
  EXPECT_TRUE(core.isPlatformWatch());
  EXPECT_TRUE(Runtime::get().portraitOnly);
  EXPECT_FALSE(Runtime::get().neverSleeps);
}

}  // namespace
}  // namespace NativeComm
