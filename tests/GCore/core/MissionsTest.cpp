/*
 * Checks timed missions, their rewards, the game modes built on them, and leaderboards with
 * Facebook names. Requests go to a routed local server that picks its answer by the request's
 * first field; the test sets answers, acts, lets time pass with pass() and then looks at
 * callbacks, stored cycles and recorded requests. Without an answer a request fails, so failures
 * are tested by leaving it out. LeaderboardsTest adds a phone that stands in for Facebook, whose
 * replies the test sends itself. Cycles can also be stored directly, with an end in the past or,
 * by a negative number, in the future.
 */
#include <mutex>

#include "GCore/core/FBManager.h"
#include "GCore/core/GTWrapper.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/RejimManager.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Http.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

using NativeComm::components::Misc;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::UnorderedElementsAre;
using Rejim = RejimManager::RejimiType;
using Rewards = std::shared_ptr<EndCycleRewards>;
constexpr MissionType Daily = MissionType::Daily, Weekly = MissionType::Weekly;

// A server that answers each kind of mission request as the test wants; without an answer the request fails.
class MissionsTest : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    core().setTallyforgeId("77");
    base::Http::route(server::LOCAL_HOST, [this](const base::HttpRequest& request) {
      std::lock_guard lock(mutex);  // several may come at once, each on a thread of its own
      requests.push_back(request.body);
      // The key is everything before the first '&', such as "r=3". A body without '&' is looked up
      // whole.
      const auto found = answers.find(request.body.substr(0, request.body.find('&')));
      return found == answers.end() ? base::HttpResponse{.error = "no answer"}
                                    : base::HttpResponse{.body = found->second};
    });
  }
  void TearDown() override {
    // The route's lambda holds this fixture, so it has to go before the fixture does.
    base::Http::route(server::LOCAL_HOST, nullptr);
    CoreFixture::TearDown();
  }
  std::vector<std::string> takeRequests() { return std::exchange(requests, {}); }

  FBManager& missions() { return core().getFBManager(); }
  int now() { return Tallyforge::getTimeSinceEpoch(); }
  // The end time "t" is absolute, counted from the moment of this call. A test that moves the
  // clock far has to build the state anew.
  std::string state(int cycle, int endsIn) {
    return R"({"w":"w_m16","g":"g_gre","c":)" + std::to_string(cycle) + R"(,"s":5,"t":)" +
           std::to_string(now() + endsIn) + "}";
  }
  void store(MissionType type, int cycle, int endedBefore, bool completed = false) {
    missions().getCycles().set(missions().getCycleName(type, cycle), record(type, cycle, endedBefore, completed));
  }
  // The field "c" tells whether the cycle is completed, "t" when it ends, "s" its number, "y" its
  // type and "p" how often it was played. Type and number also make up the key, such as c_1_3 for
  // the third weekly cycle.
  Json record(MissionType type, int cycle, int endedBefore, bool completed = false) {
    return Json::object({{"c", completed},
                         {"t", now() - endedBefore},
                         {"s", cycle},
                         {"y", static_cast<int>(type)},
                         {"p", 1},
                         {"m", 0},
                         {"l", 0}});
  }
  // The mission arrives by callback, so time has to pass before there is a result; it stays null
  // when the server doesn't answer. The second callback takes the scores that arrive later, during
  // a run.
  std::shared_ptr<MissionState> start(MissionType type) {
    std::shared_ptr<MissionState> result;
    missions().startMission(
        type, [&](auto started, auto) { result = started; }, [this](std::vector<FBScore> rows) { ranged = rows; });
    pass(0.5f);
    return result;
  }

  std::map<std::string, std::string> answers;  // by "r=<request>"
  std::vector<std::string> requests;
  std::mutex mutex;
  std::vector<FBScore> ranged;
};

TEST_F(MissionsTest, AStartMarksTheCycleAndItsResultEarnsTheMedalsOfTheBestPlace) {
  // Cycle 11 was seen and the server answers with 12, so the first start must find something new
  // and the second must not.
  missions().setCycleSeen(Daily, 11);
  answers["r=3"] = state(12, 1000);
  const int end = now() + 1000;
  const auto mission = start(Daily);
  ASSERT_TRUE(mission);
  EXPECT_EQ(mission->weapon, &card("w_m16"));
  EXPECT_EQ(mission->environmentGear, nullptr);
  EXPECT_NEAR(mission->getTimeLeft(), 1000, 1);
  EXPECT_FALSE(missions().wasLastMTypeSeen(Daily));
  EXPECT_TRUE(missions().wasCycleSeen(Daily, 12));
  // Compared as text, so the names and the order of the saved fields are fixed too.
  EXPECT_EQ(base::writeJson(missions().getCycles()),
            R"({"c_0_12":{"c":false,"t":)" + std::to_string(end) + R"(,"s":12,"y":0,"p":1,"m":0,"l":0}})");
  start(Daily);
  EXPECT_TRUE(missions().wasLastMTypeSeen(Daily));
  // A second start in the same cycle raises the play count of the existing record instead of
  // adding another one.
  EXPECT_EQ(missions().getCycle(Daily, 12).get("p"), Json(2));
  EXPECT_EQ(core().getHomeBase().getPlays(), 2);
  EXPECT_FALSE(missions().hasMedalsData());

  // The best medals stay, together with the least amount saved beside them: 30 with 3, then 20
  // changes nothing, then 40 replaces both with 40 and 4.
  for (const auto& [given, kept, least] : {std::tuple(30, 30, 3), std::tuple(20, 30, 3), std::tuple(40, 40, 4)}) {
    missions().saveMedalsForPosition(Daily, 12, given, given / 10);
    int endTime, minimum;
    EXPECT_EQ(missions().getMedalsForOldestNonCompletedCycle(Daily, endTime, minimum), kept);
    EXPECT_EQ(std::pair(endTime, minimum), std::pair(end, least));
  }
  // No weekly cycle 3 was ever stored. The call reports an error that names the key and doesn't
  // throw.
  missions().saveMedalsForPosition(Weekly, 3, 30, 3);
  EXPECT_THAT(std::exchange(errors, {}), ElementsAre(HasSubstr("c_1_3")));
}

TEST_F(MissionsTest, AnEndlessRunIsReportedEvenWhenNobodyListens) {
  answers["r=3"] = state(12, 1000);
  start(Daily);
  missions().getCycles().clear();  // as a merge during the run does
  // Without an answer to r=4 there is still a result: the distance is known, while the high score
  // and the rank keep their defaults.
  const auto alone = play("Endless1", 0, false);
  ASSERT_TRUE(alone);
  EXPECT_EQ(std::tuple(alone->distanceInMeters, alone->isHighScore, alone->leaderboardRank, alone->isNewCycle),
            std::tuple(100, false, 0, true));
  answers["r=4"] = R"({"n":1,"r":3,"m":20,"l":5})";
  const auto heard = play("Endless1", 0, false);
  ASSERT_TRUE(heard);
  EXPECT_EQ(std::tuple(heard->isHighScore, heard->leaderboardRank), std::tuple(true, 3));
  errors.clear();  // about the missing record
}

TEST_F(MissionsTest, ABadgeAnnouncesACycleThatWasNotSeen) {
  struct Case {
    std::vector<std::pair<int, int>> cycles;  // number, seconds since its end
    int seen;
    bool isNew;
  };
  // A finished cycle counts as new while its successor is unseen: with 5 ended and 5 seen, 6 is
  // still to be announced, and with 6 seen it isn't. A negative time means the cycle is still
  // running, and a running cycle alone announces nothing.
  for (const Case& each :
       {Case{{}, 0, false}, Case{{{5, 10}}, 5, true}, Case{{{5, 10}}, 6, false}, Case{{{5, -10}}, 1, false},
        Case{{{5, 10}, {6, -10}}, 5, true}, Case{{{5, 10}, {6, -10}}, 6, false}, Case{{{7, 10}, {5, 20}}, 8, false}}) {
    missions().getCycles().clear();
    for (const auto& [cycle, ended] : each.cycles) store(Weekly, cycle, ended);
    missions().setCycleSeen(Weekly, each.seen);
    EXPECT_EQ(missions().hasNewDefenseCycle(), each.isNew) << each.cycles.size() << " " << each.seen;
    // The cycles stored here are weekly and must not light the badge of the other mode.
    EXPECT_FALSE(missions().hasNewEnemyTerritoryCycle());
  }
}

TEST_F(MissionsTest, RewardsOfFinishedCyclesAreTakenOnce) {
  Rewards last;
  missions().setRewardsCallback([&](Rewards rewards) { last = rewards; });
  // Resets the last rewards first, so null means that this attempt brought none.
  const auto load = [&] {
    last = nullptr;
    missions().tryLoadRewards();
    pass(0.5f);
    return last;
  };
  // 400 seconds after its end a cycle isn't asked about yet, while 500 is enough. That is why
  // cycle 1 is absent from the request below.
  store(Daily, 1, 400);
  EXPECT_EQ(load(), nullptr) << "too early to ask";
  store(Daily, 2, 500);
  store(Weekly, 3, 600);
  store(Weekly, 4, 600);
  EXPECT_EQ(load(), nullptr) << "no answer";
  takeRequests();
  // Answers belong to the requested cycles by position: cycle 2 isn't settled yet, cycle 3 earns
  // four kinds of reward and cycle 4 a thousand gold. The fourth entry matches no requested cycle
  // and must change nothing.
  answers["r=6"] = R"([{"c":0},{"c":1,"p":2,"r":[{"t":"m","v":75},{"t":"c","v":60},{"t":"g","v":5},{"t":"x","v":7}]},
                       {"c":1,"r":[{"t":"g","v":1000}]},{"c":1,"r":[{"t":"g","v":1000}]}])";
  const Rewards first = load();
  EXPECT_THAT(takeRequests(),
              ElementsAre(HasSubstr(base::urlEncode(R"([{"c":2,"t":0},{"c":3,"t":1},{"c":4,"t":1}])"))));
  const Rewards second = load();
  ASSERT_TRUE(first && second);
  // A later load makes the earlier rewards void, so the same cycles can't be paid twice.
  EXPECT_THROW(first->consume(), std::runtime_error);

  // Cycle 4 is completed by a merge between loading and taking. Its thousand gold must then be
  // left out, so the gold below grows by 5 and not by 1005.
  missions().merge(Json::object({{"c", Json::object({{"c_1_4", record(Weekly, 4, 600, true)}})}}));  // taken elsewhere
  InventoryInternal& inventory = core().getInventoryInternal();
  const int gold = inventory.getGold(), crystals = inventory.getCrystals(), xp = inventory.getXP();
  const auto result = second->consume();
  ASSERT_TRUE(result);
  EXPECT_EQ(std::tuple(result->medals, result->crystals, result->gold, result->xp), std::tuple(75, 60, 5, 7));
  EXPECT_EQ(inventory.getMedals(), 75);
  EXPECT_EQ(inventory.getGold(), gold + 5);
  EXPECT_EQ(inventory.getCrystals(), crystals + 60);
  EXPECT_EQ(inventory.getXP(), xp + 7);
  EXPECT_EQ(missions().getCycle(Weekly, 3).get("c"), Json(true));
  // The server had no result for this cycle, so it stays open and can be asked about again.
  EXPECT_EQ(missions().getCycle(Daily, 2).get("c"), Json(false));
  EXPECT_THROW(second->consume(), std::runtime_error);
}

TEST_F(MissionsTest, MergesTheCyclesOfAnotherDevice) {
  constexpr int KEPT = FBManager::CYCLE_KEEP_DATA;
  // The ages sit right at the limit. Cycle 4 is one second past it and is dropped, although both
  // devices know it; cycle 3 is exactly at it and stays.
  store(Daily, 1, 10);
  store(Daily, 2, 10);
  store(Daily, 3, KEPT, true);
  store(Daily, 4, KEPT + 1, true);
  // Cycle 1 becomes completed, because one device says so. Cycle 2 is dropped, as the two devices
  // disagree about its end by a second. Cycles 5 and 6 are equally old and unknown here: the
  // completed one isn't taken over, the open one is. Cycle 7 is a second younger and is taken
  // although completed.
  Json other = Json::object({{"c_0_1", record(Daily, 1, 10, true)},
                             {"c_0_2", record(Daily, 2, 11)},
                             {"c_0_3", record(Daily, 3, KEPT)},
                             {"c_0_4", record(Daily, 4, KEPT + 1)},
                             {"c_0_5", record(Daily, 5, KEPT, true)},
                             {"c_0_6", record(Daily, 6, KEPT)},
                             {"c_0_7", record(Daily, 7, KEPT - 1, true)}});
  missions().getData().set("fid", "mine");
  missions().setCycleSeen(Daily, 7);
  // The Facebook id is overwritten by the other save. Of the cycles seen the bigger number counts:
  // the daily 7 stays over 3, and the weekly 4 is taken.
  missions().merge(Json::object({{"c", other}, {"fid", "theirs"}, {"pcs_0", 3}, {"pcs_1", 4}}));
  std::vector<std::string> left;
  for (const auto& each : missions().getCycles().entries()) left.push_back(each.key);
  EXPECT_THAT(left, ElementsAre("c_0_1", "c_0_3", "c_0_6", "c_0_7"));
  EXPECT_EQ(missions().getCycle(Daily, 1).get("c"), Json(true));
  EXPECT_EQ(missions().getSavedFBId(), "theirs");
  EXPECT_TRUE(missions().wasCycleSeen(Daily, 7) && missions().wasCycleSeen(Weekly, 4));
}

// --- game modes ---

TEST_F(MissionsTest, AModesMissionIsAskedForOncePerCycle) {
  RejimManager& modes = core().getRejimManager();
  std::vector<std::string> heard;
  const auto load = [&](Rejim rejim) {
    modes.loadState(rejim, [&](const RejimState& state) {
      heard.push_back((state.status ? "open " : "closed ") +
                      (state.rejim == Rejim::Campaign ? "" : std::to_string(state.getMissionState() != nullptr)));
    });
  };
  load(Rejim::Campaign);
  EXPECT_EQ(heard.back(), "open ");
  load(Rejim::DefendYourHome);
  pass(0.5f);
  EXPECT_EQ(heard.back(), "closed 0");
  answers["r=2"] = state(3, 1000);
  // The failure wasn't kept as the mode's state: the next load asks again and gets its mission.
  load(Rejim::DefendYourHome);
  pass(0.5f);
  EXPECT_EQ(heard.back(), "open 1");
  takeRequests();
  load(Rejim::DefendYourHome);
  // No time has passed since the load, so this answer comes from the mission already held.
  EXPECT_EQ(heard.size(), 4u) << "at once";
  // Takes the clock past the end of the held mission, which makes the next load ask the server
  // once more.
  base::Clock::advance(1000);
  load(Rejim::DefendYourHome);
  pass(0.5f);
  EXPECT_THAT(takeRequests(), Contains(StartsWith("r=2")).Times(1));
  EXPECT_THROW(load(static_cast<Rejim>(4)), std::runtime_error);
  EXPECT_THROW(RejimState(Rejim::Campaign, true).getMissionState(), std::runtime_error);
}

TEST_F(MissionsTest, TheLaterChoiceOfAModeWins) {
  RejimManager& modes = core().getRejimManager();
  EXPECT_EQ(modes.getCurrentRejim(), Rejim::Campaign);
  modes.setCurrentRejim(Rejim::DefendYourHome);
  const std::string stampKey = NativeComm::storage2::Storage2::timeKey("r");
  const int stamp = static_cast<int>(modes.getData().get(stampKey).asInt64());
  // The other choice is five seconds older and loses, yet its stamp is taken over. The fields come
  // in the opposite order in the next merge, so the outcome must not depend on which is read
  // first.
  modes.merge(Json::object({{"r", 2}, {stampKey, stamp - 5}}));
  EXPECT_EQ(modes.getCurrentRejim(), Rejim::DefendYourHome);
  EXPECT_EQ(modes.getData().get(stampKey), Json(stamp - 5));
  modes.merge(Json::object({{stampKey, stamp + 5}, {"r", 2}}));
  EXPECT_EQ(modes.getCurrentRejim(), Rejim::EnemyTerritories);
}

// --- leaderboards and Facebook ---

class LeaderboardsTest : public MissionsTest {
 protected:
  // Done in the constructor, so the phone has its answer ready before SetUp runs.
  LeaderboardsTest() {
    phone.answers[{NativeComm::NComm::COMP_MISC, Misc::MISC_PLATFORM_HARDWARE}] = [](const Phone::Message& question) {
      Phone::reply(question.component, Misc::R_MISC_PLATFORM_HARDWARE, question.reqId, 2, 2,
                   Json::object({{"f", 1}}));  // a phone that knows Facebook
    };
  }
  // Facebook's word; an answer goes to the latest question.
  void facebook(int command, bool ok, const Json& data) {
    // Registering an empty callback yields the next number, and the one before it belongs to the
    // game's latest question. The call uses up a number itself.
    const int question = core().getMisc().addCallbacks(std::function<void()>()) - 1;
    core().getNComm().onNativeMessage(NativeComm::NComm::COMP_MISC, Misc::R_MISC_FB_COMMAND, question, command,
                                      ok ? Misc::OK : Misc::ERROR, data);
  }
  void logIn(const char* permission) {
    facebook(Misc::FB_INIT_LOGIN, true,
             Json::object({{"a", "app"}, {"u", "f1"}, {"p", Json::list({permission})}, {"t", "token"}}));
  }
  std::string load(bool friendsOnly = false) {
    // A word that the callback can't produce, so a list that hasn't come yet is told apart from
    // one that failed. The text is a member because the callback may run after load() has
    // returned.
    heard = "nothing";
    missions().loadScores(Daily, 4, friendsOnly, [this](bool ok, bool closed, auto mine, auto all) {
      heard =
          (ok ? "ok" : "failed") + std::string(closed ? " closed" : "") + " me=" + (mine ? mine->getName() : "none");
      for (const auto& row : all) heard += " " + row->getName();
    });
    pass(0.5f);
    return heard;
  }
  std::string heard;
  Phone phone;
};

TEST_F(LeaderboardsTest, ShowsNamesWhereverTheyComeFrom) {
  EXPECT_EQ(load(), "failed me=none");
  // A list of the wrong shape or a row without a player counts as a failure, just like no answer
  // at all.
  for (const char* unreadable : {"[]", R"({"a":[{"r":1}]})"}) {
    answers["r=5"] = unreadable;
    EXPECT_EQ(load(), "failed me=none");
  }
  errors.clear();
  // An id may be a number or a string. A row without a name is shown as Player_ and its id.
  answers["r=5"] = R"({"a":[{"i":5,"n":"Vera","r":1},{"i":"77","f":"f1"},{"i":"9","f":"f9"}],"c":1})";
  EXPECT_EQ(load(), "ok closed me=none Vera Player_77 Player_9");
  // Puts the player's own row right after the opening brace of the same answer.
  answers["r=5"].insert(1, R"("m":{"i":"77","f":"f1"},)");
  EXPECT_EQ(load(), "ok closed me=Player_77 Vera Player_77 Player_9");

  logIn("user_friends");
  EXPECT_EQ(load(), "nothing") << "until Facebook has answered";
  facebook(Misc::FB_GET_USER_DATA, true,
           Json::object({{"f1", Json::object({{"n", "Ann"}})}, {"f9", Json::object({{"n", "Bo"}})}}));
  EXPECT_EQ(heard, "ok closed me=Ann Vera Ann Bo");

  // At 3500 seconds the names are still remembered, so the refusal from Facebook does no harm.
  // Another 200 take them past the hour, and the rows fall back to their ids, but the list itself
  // still succeeds.
  base::Clock::advance(3500);
  load();
  facebook(Misc::FB_GET_USER_DATA, false, nullptr);
  EXPECT_EQ(heard, "ok closed me=Ann Vera Ann Bo");
  base::Clock::advance(200);
  load();
  facebook(Misc::FB_GET_USER_DATA, false, nullptr);
  EXPECT_EQ(heard, "ok closed me=Player_77 Vera Player_77 Player_9") << "an hour later they are forgotten";

  takeRequests();
  // A list of friends needs Facebook first. When that fails no score request goes out, so the
  // single request found at the end comes from the second attempt and carries the friend's id.
  load(true);
  facebook(Misc::FB_GET_FRIENDS, false, nullptr);
  EXPECT_EQ(heard, "failed me=none");
  load(true);
  facebook(Misc::FB_GET_FRIENDS, true, Json::object({{"l", Json::list({"f9"})}}));
  pass(0.5f);
  EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr(base::urlEncode(R"(["f9"])"))));
}

TEST_F(LeaderboardsTest, ScoresAroundAnEndlessRunFollowItsDistance) {
  answers["r=3"] = state(12, 1000);
  answers["r=8"] = R"([{"i":"5","n":"Vera","s":33}])";
  start(Daily);
  LevelBinder& run = level("Endless1", 0);
  takeRequests();
  run.preStartLevel([] {});
  run.setProgressRange(40);
  run.startLevel();
  // Two ranges are asked for in all, 0 to 30 and 40 to 70. Position 29 still lies in the first and
  // brings no request of its own.
  for (int position : {20, 29, 40}) run.setProgressRange(position);
  pass(0.5f);
  // Both are under way at once, and either may arrive first.
  EXPECT_THAT(takeRequests(), UnorderedElementsAre(HasSubstr("&n=0&x=30"), HasSubstr("&n=40&x=70")));
  ASSERT_EQ(ranged.size(), 1u);
  EXPECT_EQ(ranged[0].score, 33);
  answers["r=8"] = "[]";
  // Position 70 reaches the end of the second range. The answer is empty, so the callback isn't
  // called and the earlier row remains.
  run.setProgressRange(70);
  pass(0.5f);
  EXPECT_EQ(ranged.size(), 1u) << "an empty list isn't news";
  run.endLevelPhaseOne(false, 0, 0, 0, 0, 0, 0);
}

TEST_F(LeaderboardsTest, ReportsTheOutcomeOfALogin) {
  std::string outcome;
  const auto ask = [&] {
    takeEvents();
    // The first argument is the text that comes back as the error when the login works but the
    // friends permission is missing.
    missions().fbLogin("no friends", [&](bool loggedIn, const Text& error, const Text& id, bool) {
      outcome = std::string(loggedIn ? "in " : "out ") + error.value_or("-") + " " + id.value_or("-");
    });
  };
  answers["r=1"] = "1";
  ask();
  // A login that fails outright gives neither an error text nor an id. The event's first number
  // tells the three outcomes apart: 0 for failed, 1 for no friends permission, 2 for complete.
  facebook(Misc::FB_INIT_LOGIN, false, Json::object());
  EXPECT_EQ(outcome, "out - -");
  EXPECT_THAT(takeEvents(), ElementsAre("31: 0 0"));
  ask();
  logIn("public_profile");
  EXPECT_EQ(outcome, "out no friends f1");
  EXPECT_THAT(takeEvents(), ElementsAre("31: 1 0 f1"));
  ask();
  logIn("user_friends");
  // The two outcomes above are there at once; this one is checked after the server has had time to
  // answer.
  pass(0.5f);
  EXPECT_EQ(outcome, "in - f1");
  EXPECT_THAT(takeEvents(), ElementsAre("31: 2 0 f1"));
}

}  // namespace
}  // namespace kvlib
