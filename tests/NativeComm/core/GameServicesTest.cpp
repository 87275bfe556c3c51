/*
 * Runs the whole core against a recorded phone and checks how it joins single messages into longer
 * flows: waiting for a sign-in, loading achievements before reporting them, and holding Facebook
 * news back. The fixture plays the start-up through, after which a test calls the core, feeds in
 * replies and compares the commands sent and the words heard. Reading the sent messages with take
 * empties them, so a request has to be answered before that, or its number kept.
 */
#include "NativeComm/fb/FBRequestManager.h"
#include "NativeComm/storage2/Storage2.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Player = Runtime::Player;

// The start-up is through up to the first word on the sign-in.
class GameServicesTest : public BridgeGame {
 protected:
  // The replies name the request numbers of the start-up, which are counted per component: 1 to 3
  // for component 4, and 1 and 2 for component 1. A further request during the start-up would
  // shift them. The final take leaves the tests with an empty list of sent messages.
  explicit GameServicesTest(Player player = Player::Android) : BridgeGame(player) {
    core.setInitialGamesServicesLogin(false);
    core.setShouldInitGameServices(1, 3);
    core.initCore(nullptr);
    core.receive(2, 5, 1, 1);
    core.receive(4, 5, 1, 2, 2, Json::object({{"f", 1}}));
    core.receive(4, 4, 2, 1, 1);
    core.receive(1, 23, 1, 1);
    core.receive(1, 28, 2, 2);
    pass(1);
    core.receive(4, 11, 3, 2);
    core.native().take();
  }
  void login(int status, const char* data = "null", int forced = 0) {
    core.receive(1, 1, 0, status, forced, base::parseJson(data));
  }
  // The latest request of this kind gets its answer.
  void answer(int command, int reply, int arg1, int arg2 = 0, const char* data = "null") {
    for (auto it = core.native().sent.rbegin(); it != core.native().sent.rend(); ++it) {
      if (it->command != command) continue;
      // A copy, because the core may send more messages while it handles the reply, and the list
      // under the iterator would then change.
      const Message request = *it;
      core.receive(request.component, reply, request.reqId, arg1, arg2, base::parseJson(data));
      return;
    }
    FAIL() << "nothing was sent with command " << command;
  }
  // Both steps are needed before achievements can be reported: the login itself and the answer to
  // the load it sets off. Afterwards "brave" stands at 40, which later checks rely on.
  void signIn() {
    login(1, R"({"i":"me","n":"Me"})");
    answer(19, 20, 1, 0, R"({"l":[{"i":"brave","p":40}]})");
    core.native().take();
  }
  std::vector<int> sentCommands() {
    std::vector<int> result;
    for (const Message& m : core.native().take()) result.push_back(m.command);
    return result;
  }
  Action<bool> flag(const std::string& what = "") {
    // The = copies the text; what may refer to a temporary that is gone by the time the callback
    // runs.
    return [=, this](bool on) { heard.push_back(what + (on ? "yes" : "no")); };
  }
  std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }

  // Has to stand before core: members are destroyed in reverse order, so the list outlives the
  // core and the callbacks that write to it.
  std::vector<std::string> heard;
  TestCore<Silent> core;
};

TEST_F(GameServicesTest, ALeaderboardWaitsForTheSignIn) {
  login(3);
  core.native().take();
  // The first wish is the one kept: a single sign-in is asked for, and once it is through, the
  // last message shows "a", not "b". The load of the achievements comes in between, and its
  // failure doesn't hold the leaderboard up.
  core.showScores("a");
  core.showScores("b");
  core.showAchievements(flag());
  EXPECT_THAT(sentCommands(), ElementsAre(2));
  login(1, R"({"i":"me"})");
  EXPECT_THAT(sentCommands(), ElementsAre(19));
  core.receive(1, 20, 3, 2);  // the achievements fail to load
  EXPECT_EQ(core.native().last().data, Json::object({{"l", "a"}}));
  core.native().take();

  login(3);
  core.showAchievements(flag());
  login(2, R"({"z":"1"})");
  EXPECT_THAT(heard, ElementsAre("no"));
  core.showScores("c");
  EXPECT_EQ(core.native().last().command, 2) << "nothing is pending any more";
}

TEST_F(GameServicesTest, AchievementsAreReportedWhenTheyChange) {
  login(3);
  EXPECT_FALSE(core.reportAchievement("brave", {}, 50, false, flag()));
  login(1, R"({"i":"me","n":"Me"})");
  core.native().take();
  EXPECT_TRUE(core.reportAchievement("brave", {}, 50, false, flag()));
  EXPECT_THAT(sentCommands(), IsEmpty()) << "they aren't loaded yet";
  login(3);
  signIn();
  // Equal to the 40 that was loaded, so there is nothing to send. The call returns true, but its
  // callback isn't called; the one "yes" below belongs to "new".
  EXPECT_TRUE(core.reportAchievement("brave", {}, 40, false, flag()));
  EXPECT_THAT(sentCommands(), IsEmpty());
  EXPECT_TRUE(core.reportAchievement("new", {}, 100, false, flag()));
  answer(20, 22, 1);
  EXPECT_EQ(core.getAchievements()->at("new")->getProgress(), 100);
  EXPECT_THAT(heard, ElementsAre("yes"));

  core.reportAchievement("brave", {}, 60, false, flag());
  // Kept by hand, since the change of player sets off newer requests before this one is answered.
  // The late success must not raise the new player's 10 to 60.
  const int reqId = core.native().last().reqId;
  login(1, R"({"i":"you"})");
  answer(19, 20, 1, 0, R"({"l":[{"i":"brave","p":10}]})");
  core.receive(1, 22, reqId, 1);
  EXPECT_EQ(core.getAchievements()->at("brave")->getProgress(), 10) << "it was the other player's";
}

TEST_F(GameServicesTest, ToggleAndForcedChanges) {
  login(3);
  core.setGamesServicesLoginStatusCB(flag("signed in: "));
  core.gamesServicesToggleLogin([this] { heard.push_back("toggled"); });
  // The first toggle is still waiting for the sign-in, so this one is dropped together with its
  // callback.
  core.gamesServicesToggleLogin([this] { heard.push_back("never"); });
  signIn();
  EXPECT_THAT(takeHeard(), ElementsAre("toggled", "signed in: yes", "signed in: yes"));
  login(3, "null", 1);
  EXPECT_EQ(core.native().last().data.get("m"), Json("Me signed out."));
  EXPECT_THAT(takeHeard(), ElementsAre("signed in: no"));
  core.submitScore("l", 1, false);
  core.gamesServicesSendEvent("e", {}, {}, 1);
  core.gamesServicesLogout();
  // The one command is the notice "Me signed out." from above, which last left in the list. The
  // score, the event and the logout sent nothing.
  EXPECT_THAT(sentCommands(), ElementsAre(2));
}

TEST_F(GameServicesTest, ScoresComeWithOnesOwn) {
  const auto ask = [&] {
    core.getScores("l", false, 0, 5, [this](bool ok, bool more, const auto& own, const auto& scores) {
      heard.push_back(ok ? std::to_string(own->score) + " of " + std::to_string(scores->size()) + (more ? "+" : "")
                         : "no");
    });
  };
  // Two answers make one result: the player's own score and the page of scores. If either fails,
  // the callback hears a plain "no", even when the own score had already come.
  ask();
  answer(17, 19, 1, 0, R"({"s":7})");
  answer(25, 24, 1, 1, R"({"l":[{},{}]})");
  ask();
  answer(17, 19, 1, 0, R"({"s":7})");
  answer(25, 24, 2);
  ask();
  answer(17, 19, 2);
  EXPECT_THAT(heard, ElementsAre("7 of 2+", "no", "no"));
}

class SettingsSignInTest : public GameServicesTest {
 protected:
  SettingsSignInTest() : GameServicesTest(Player::IPhone) {}
};

TEST_F(SettingsSignInTest, AnErrorSendsThePlayerToTheSettings) {
  login(2);
  core.native().take();
  core.showAchievements(flag());
  core.gamesServicesToggleLogin([this] { heard.push_back("toggled"); });
  // Both callbacks are called at once, without waiting for a sign-in as in the test of the
  // leaderboards.
  EXPECT_THAT(heard, ElementsAre("no", "toggled"));
  EXPECT_THAT(sentCommands(), ElementsAre(2, 2));
}

// --- Facebook ---

TEST_F(GameServicesTest, FacebookIsHeldBackWhileTheGameAsksForSilence) {
  const auto fb = [&](int sub, int ok, const char* data) { core.receive(4, 9, 0, sub, ok, base::parseJson(data)); };
  core.setFBLoginCB([this](const auto& login) { heard.push_back(login.isLoginOK() ? "in" : "out"); },
                    [this] { heard.push_back("ask"); }, true);
  storage2::Storage2& storage = core.getMiscStorage();
  core.getFBRequestManager().setOnRequestCB(
      storage, [this](const auto& request) { heard.push_back(request.reqId); },
      [this](const auto& texts) { heard.push_back(std::to_string(texts.size()) + " texts"); },
      [](const std::string&) { return false; }, nullptr);
  fb(2, 1, R"({"a":"app","u":"me","p":[],"t":"t"})");
  fb(5, 1, "null");
  fb(6, 1, R"({"l":[{"i":"r1","n":"","fi":"f"}]})");
  fb(6, 1, R"({"l":[{"i":"r2","n":"","fi":"f"},{"i":"r3","n":"","fi":"f"}]})");
  fb(10, 1, R"({"r":"a,,b"})");
  // The login itself isn't held back; the ask, the requests and the texts are.
  EXPECT_THAT(takeHeard(), ElementsAre("in"));
  core.native().take();
  core.suppressFBAskLoginAndRequestData(false);
  // The later list replaced r1. The text "a,,b" counts as three, as the empty piece in the middle
  // is kept.
  EXPECT_THAT(takeHeard(), ElementsAre("ask", "r2", "r3", "3 texts"));
  EXPECT_EQ(core.native().last().data, Json::object({{"l", Json::list({"r2", "r3"})}}));
  core.suppressFBAskLoginAndRequestData(false);
  EXPECT_THAT(heard, IsEmpty());

  fb(10, 1, R"({"r":"a"})");
  // With nothing held back, texts are still delayed: not heard after 0.9 seconds, but heard after
  // 1.1.
  pass(0.9f);
  EXPECT_THAT(heard, IsEmpty());
  pass(0.2f);
  EXPECT_THAT(takeHeard(), ElementsAre("1 texts"));
  fb(10, 1, R"({"r":"a"})");
  core.suppressFBAskLoginAndRequestData(true);
  pass(2);
  EXPECT_THAT(heard, IsEmpty());
  // The delay ran out during the silence, so the text is heard right away, without more time
  // passing.
  core.suppressFBAskLoginAndRequestData(false);
  EXPECT_THAT(heard, ElementsAre("1 texts"));
}

TEST_F(GameServicesTest, AnInvitationSignsInFirst) {
  const auto fb = [&](const char* data) { core.receive(4, 9, 0, 2, 1, base::parseJson(data)); };
  core.setFBLoginCB(nullptr, nullptr, false);
  const auto invite = [&] {
    core.fbInvite("t", "m", [this](bool ok, const Text& error, const auto& friends, const auto&, const auto&) {
      heard.push_back(ok ? friends->at(0) : error.value_or("no"));
    });
  };
  invite();
  fb(R"({"a":"app","u":"me","p":[],"t":"t"})");
  EXPECT_THAT(takeHeard(), ElementsAre("Please allow the Friends list permission in Facebook's login dialog"));
  // The player is logged in by now but lacks user_friends, so the invitation waits for another
  // login message and sends its request after that.
  invite();
  fb(R"({"a":"app","u":"me","p":["user_friends"],"t":"t"})");
  const Message request = core.native().last();
  EXPECT_EQ(request.arg1, 1);
  core.receive(4, 9, request.reqId, 1, 1, base::parseJson(R"({"r":"id","l":["friend"]})"));
  EXPECT_THAT(takeHeard(), ElementsAre("friend"));
}

}  // namespace
}  // namespace NativeComm
