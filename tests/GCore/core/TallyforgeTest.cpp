#include <mutex>

#include "GCore/core/FBScore.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Tallyforge.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "base/Http.h"
#include "server/GameServer.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;
using Type = ProgressEventType;

// A core that has just started, and a server that answers what the test wants.
class TallyforgeTest : public CoreFixture {
 protected:
  void SetUp() override {
    start(Until::CoreInited);
    takeEvents();
    base::Http::route(server::LOCAL_HOST, [this](const base::HttpRequest& request) {
      std::lock_guard lock(mutex);  // several may come at once, each on a thread of its own
      requests.push_back(request.url.substr(request.url.rfind('/') + 1) + "?" + request.body);
      return answer(request);
    });
  }

  Tallyforge& tally() { return core().getTallyforge(); }
  Text id() { return core().getTallyforgeId(); }

  void replyWith(const std::string& text) {
    answer = [text](const base::HttpRequest&) { return base::HttpResponse{.body = text}; };
  }
  void fail() {
    answer = [](const base::HttpRequest&) { return base::HttpResponse{.error = "no answer in time"}; };
  }
  std::vector<std::string> takeRequests() { return std::exchange(requests, {}); }
  // The event package or chest request that went out last.
  Json lastPackage() {
    if (requests.empty()) return nullptr;
    const auto form = base::Http::parseForm(requests.back().substr(requests.back().find('?') + 1));
    EXPECT_EQ(form.at(0).first, "j");
    return base::parseJson(form.at(0).second);
  }
  std::vector<int64_t> waiting() {  // the "v" of each event
    std::vector<int64_t> result;
    for (const auto& each : tally().getData().entries()) result.push_back(each.value.get("v").asInt64());
    return result;
  }
  void earn(int value) { tally().addEvent(Type::Gold, value, value + 1); }

  std::mutex mutex;
  std::vector<std::string> requests;
  std::function<base::HttpResponse(const base::HttpRequest&)> answer;
};

using Values = std::vector<int64_t>;

TEST_F(TallyforgeTest, EventsLeaveAWhileAfterTheLastOne) {
  replyWith(R"({"s":1,"i":"77"})");
  tally().setVersion("1.2");
  const int64_t now = Tallyforge::getTimeSinceEpoch();
  earn(1);
  pass(2);
  tally().addEvent(Type::Equip, 0, 0, "w_pi", "w_sg");
  tally().addEvent(Type::Equip, 0, 5, "w_pi", "w_sg");  // the same moment and change
  pass(2.5);
  EXPECT_TRUE(requests.empty());
  pass(1.5);
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(base::writeJson(lastPackage()),
            "{\"p\":7,\"g\":13,\"e\":\"1.2\",\"l\":[{\"t\":2,\"i\":" + std::to_string(now) +
                ",\"v\":1,\"f\":2,\"e\":\"1.2\"},{\"t\":4,\"i\":" + std::to_string(now + 2) +
                ",\"v\":0,\"f\":0,\"d\":\"w_pi\",\"p\":\"w_sg\",\"e\":\"1.2\"}]}");
  EXPECT_EQ(waiting(), Values{});
  EXPECT_EQ(id(), "77");

  replyWith(R"({"s":1,"i":null})");
  takeRequests();
  earn(3);
  pass(89);
  EXPECT_TRUE(requests.empty());
  pass(2);
  EXPECT_EQ(lastPackage().get("i"), Json("77"));
  EXPECT_FALSE(lastPackage().has("g"));
  EXPECT_EQ(id(), "77");
}

TEST_F(TallyforgeTest, OnlyWhatWasSentIsRemoved) {
  replyWith(R"({"s":1})");
  for (int value : {1, 2, 3}) earn(value);
  tally().sendEventsOnPause();
  earn(4);
  // Meanwhile another device's copy takes the document's place: it lacks 2, and has more.
  Json other = tally().getData().copy();
  other.removeAt(1);
  Json five = other.at(0).copy();
  five.set("v", 5);
  other.push(five);
  core().getTransactionsLog().set("evnt", base::parseJson(base::writeJson(other)));
  pass(1);
  EXPECT_EQ(waiting(), (Values{4, 5}));
}

TEST_F(TallyforgeTest, ASilentServerIsAskedLessOftenAndTheListStaysShort) {
  fail();
  for (int i = 0; i < 1200; ++i) earn(i);
  EXPECT_EQ(waiting().size(), 1000u);
  EXPECT_EQ(waiting().back(), 1199);
  pass(3600);
  EXPECT_LT(requests.size(), 50u);
  EXPECT_GT(requests.size(), 20u);
  replyWith("{}");
  tally().sendEventsOnPause();
  pass(1);
  EXPECT_EQ(waiting().size(), 1000u) << "not accepted";
  replyWith(R"({"s":1,"i":"77"})");
  pass(100);
  EXPECT_EQ(waiting(), Values{});
}

TEST_F(TallyforgeTest, MergesTheListOfAnotherDevice) {
  earn(1);
  earn(2);
  Json other = tally().getData().copy();
  Json three = other.at(0).copy();
  three.set("v", 3);
  other.push(three);
  tally().merge(other);
  EXPECT_EQ(waiting(), (Values{1, 2, 3}));
  tally().getData().clear();
  tally().merge(other);
  EXPECT_EQ(waiting(), (Values{1, 2, 3}));
}

TEST_F(TallyforgeTest, AChestRequestWaitsForTheUploadUnderWay) {
  tally().setVersion("1.2");
  std::vector<std::string> results;
  const auto start = [&](const char* chest) {
    tally().sendChestRequest(chest, 2, "{}", [&results, chest](int status, const Json& chests) {
      results.push_back(chest + std::to_string(status) + base::writeJson(chests));
      throw std::runtime_error("a screen that has gone");
    });
  };
  fail();
  earn(1);
  tally().sendEventsOnPause();
  start("one");
  EXPECT_THROW(start("two"), std::runtime_error);
  pass(1);
  EXPECT_EQ(results, (std::vector<std::string>{"one0null"}));
  ASSERT_EQ(requests.size(), 2u) << "the upload itself waits";
  EXPECT_EQ(base::writeJson(lastPackage()), R"({"p":7,"g":13,"e":"1.2","k":{"i":"one","s":2,"p":"{}"}})");

  replyWith(R"({"s":1,"d":{"2_x":"{}"},"i":"77"})");
  start("two");
  pass(1);
  EXPECT_EQ(results.back(), R"(two1{"2_x":"{}"})");
  EXPECT_EQ(id(), "77");
  replyWith(R"({"s":1})");  // without the list of chests
  start("three");
  pass(1);
  EXPECT_EQ(results.back(), "three0null");
  pass(200);  // and the events follow
  EXPECT_EQ(waiting(), Values{});
  EXPECT_EQ(std::exchange(errors, {}).size(), 3u);
}

TEST_F(TallyforgeTest, AnIdAndChestsStayWithThePlayerWhoAsked) {
  answer = [this](const base::HttpRequest&) {  // the main thread waits meanwhile
    core().getTransactionsLog().getData().set(GCore::PREF_TALLYFORGE_ID, "of another player");
    return base::HttpResponse{.body = R"({"s":1,"i":"77","d":{}})"};
  };
  earn(1);
  pass(4);
  EXPECT_EQ(id(), "of another player");
  EXPECT_EQ(waiting(), Values{});

  core().setTallyforgeId("78");
  int status = -1;
  tally().sendChestRequest("one", 2, "{}", [&](int given, const Json&) { status = given; });
  pass(1);
  EXPECT_EQ(status, 0);
  EXPECT_EQ(id(), "of another player");
}

// --- one answer for each question ---

template <class T>
std::string show(const T& value) {
  return base::writeJson(Json(value));
}
std::string show(const std::shared_ptr<MissionState>& state) {
  return state ? std::to_string(state->cycle) + "/" + std::to_string(state->seed) + "/" +
                     std::to_string(state->getEndTimeSeconds()) + "/" + std::to_string(state->rewards.size())
               : "none";
}
std::string show(const std::optional<std::vector<FBScore>>& scores) {
  std::string result = scores ? "" : "none";
  for (const FBScore& score : scores.value_or(std::vector<FBScore>())) result += score.getName() + ";";
  return result;
}

struct Question {
  std::string name;
  std::function<void(Tallyforge&, std::vector<std::string>& answers)> ask;
  std::string request;  // without what is enciphered or new each time
  std::string secret;
  std::string reply, answer, failure;
};

// A callback that writes down what it is told.
auto noteIn(std::vector<std::string>& answers) {
  return [&answers](const auto&... results) {
    std::string text;
    ((text += (text.empty() ? "" : " ") + show(results)), ...);
    answers.push_back(text);
  };
}

std::vector<Question> questions() {
  using T = Tallyforge;
  using Answers = std::vector<std::string>;
  const auto daily = MissionType::Daily;
  const Json friends = Json::list({"8", "9"});
  return {
      {"may I watch an ad", [](T& t, Answers& a) { t.watchAd("c1", 900, noteIn(a)); }, "complexity.php?a=c1&t=900", "",
       R"({"s":0,"t":30})", "false 30", "false 0"},
      {"open a chest", [](T& t, Answers& a) { t.openChest("c1", 60, noteIn(a)); }, "complexity.php?d=c1&t=60&i=77", "",
       R"({"s":1,"d":{}})", "2 {} 0", "0 null 0"},
      {"open a chest early", [](T& t, Answers& a) { t.openChest("c1", 60, noteIn(a)); },
       "complexity.php?d=c1&t=60&i=77", "", R"({"s":0,"t":5})", "1 null 5", "0 null 0"},
      {"claim", [](T& t, Answers& a) { t.checkTime("g", true, true, 3600, noteIn(a)); }, "time.php?i=g&t=3597&r=1", "",
       "1", "true false", "false false"},
      {"first claim", [](T& t, Answers& a) { t.checkTime("g", false, false, 3600, noteIn(a)); }, "time.php?i=g&t=0", "",
       "0", "false true", "false false"},
      {"Facebook id", [](T& t, Answers& a) { t.saveFacebookId("f1", noteIn(a)); }, "missions.php?r=1&p=7",
       R"({"i":"77","f":"f1"})", "1", "true", "false"},
      {"mission", [=](T& t, Answers& a) { t.loadMissionState(daily, false, noteIn(a)); }, "missions.php?r=2&t=0&i=77",
       "", R"({"c":4,"s":5,"t":1700009999,"r":[{"t":"g","v":1}]})", "4/5/1700009999/1", "none"},
      {"scores", [=](T& t, Answers& a) { t.loadScores(daily, 4, friends, noteIn(a)); },
       "missions.php?r=5&i=77&t=0&c=4&f=%5B%228%22%2C%229%22%5D", "", R"({"a":[]})", R"({"a":[]} "77")",
       R"(null "77")"},
      {"rewards", [](T& t, Answers& a) { t.loadCycleRewards("[1]", false, noteIn(a)); },
       "missions.php?r=6&i=77&j=%5B1%5D&n=1", "", R"([{"c":0}])", R"([{"c":0}])", "null"},
      {"push token", [](T& t, Answers& a) { t.saveFIRToken("tok", noteIn(a)); }, "missions.php?r=7&i=77&t=tok", "", "1",
       "true", "false"},
      {"scores in a range", [=](T& t, Answers& a) { t.loadRangeScores(daily, 4, 30, 60, "f1", nullptr, noteIn(a)); },
       "missions.php?r=8&i=77&b=f1&t=0&c=4&n=30&x=60", "", R"([{"i":"5","n":"Vera"},{"i":6}])", "Vera;Player_6;",
       "none"},
      {"name", [](T& t, Answers& a) { t.saveSociaServicesData("Vera", noteIn(a)); }, "missions.php?r=9&p=7",
       R"({"i":"77","n":"Vera"})", "1", "true", "false"},
      {"timeline rank", [](T& t, Answers& a) { t.saveTimelineRank(TimelineType::Medals, 3, noteIn(a)); },
       "missions.php?r=10&p=7", R"({"i":"77","t":2,"r":3})", "1", "true", "false"},
      {"result", [=](T& t, Answers& a) { t.endMission(daily, 4, "game", 250, noteIn(a), false); },
       "missions.php?r=4&p=7", R"({"g":"game","s":250})", R"({"n":1,"r":3,"m":20,"l":5})", "true 3 20 5",
       "false 0 0 0"},
  };
}

TEST_F(TallyforgeTest, EveryQuestionGetsOneAnswerWhateverTheServerDoes) {
  core().setTallyforgeId("77");
  for (const Question& question : questions()) {
    SCOPED_TRACE(question.name);
    std::vector<std::string> answers;
    replyWith(question.reply);
    question.ask(tally(), answers);
    pass(0.1f);
    EXPECT_THAT(answers, ElementsAre(question.answer));
    ASSERT_EQ(requests.size(), 1u);
    std::string request = takeRequests()[0];
    if (!question.secret.empty()) {
      const size_t secret = request.find("&e=");
      ASSERT_NE(secret, std::string::npos);
      const std::string text = base::Http::parseForm(request.substr(secret + 1))[0].second;
      EXPECT_EQ(server::decipher(text, GCore::settings().requestKeyText), question.secret);
      request.resize(secret);
    }
    EXPECT_EQ(request, question.request);

    const auto hearFailure = [&] {
      answers.clear();
      question.ask(tally(), answers);
      pass(0.1f);
      EXPECT_THAT(answers, ElementsAre(question.failure));
    };
    for (const char* wrong : {"", "{", "7", "null", "<html>"}) {
      replyWith(wrong);
      hearFailure();
    }
    fail();
    hearFailure();
    takeRequests();
  }
  errors.clear();  // about what couldn't be read
}

TEST_F(TallyforgeTest, APlayerWithoutAnIdHearsAtOnceWhatNeedsOne) {
  int count = 0;
  for (const Question& question : questions()) {
    if (question.request.find("i=77") == std::string::npos && question.secret.find("77") == std::string::npos) continue;
    std::vector<std::string> answers;
    question.ask(tally(), answers);
    EXPECT_EQ(answers.size(), 1u) << question.name;
    ++count;
  }
  pass(0.1f);
  EXPECT_TRUE(requests.empty());
  EXPECT_EQ(count, 10);
}

TEST_F(TallyforgeTest, AResultThatWasLostFollowsTheNextOne) {
  const auto finish = [&](const char* game) {
    tally().endMission(
        MissionType::Daily, 4, game, 250, [](bool, int, int, int) {}, true);
    pass(0.5f);
    return takeRequests().size();
  };
  fail();
  EXPECT_EQ(finish("one"), 1u);
  replyWith("{}");
  EXPECT_EQ(finish("two"), 1u);
  replyWith(R"({"n":0,"r":3,"m":20,"l":5})");
  EXPECT_EQ(finish("three"), 3u);
  EXPECT_EQ(finish("four"), 1u);
  fail();
  finish("five");
  core().setTallyforgeId("77");
  replyWith(R"({"t":9,"c":4,"s":1,"n":0,"r":3,"m":20,"l":5})");
  tally().loadMissionState(MissionType::Daily, false, [](const auto& state) { EXPECT_TRUE(state); });
  pass(0.5f);
  EXPECT_EQ(takeRequests().size(), 2u) << "also before the next mission";
  answer = [](const base::HttpRequest&) { return base::HttpResponse{.status = 400}; };
  finish("six");
  replyWith(R"({"n":0,"r":3,"m":20,"l":5})");
  EXPECT_EQ(finish("seven"), 1u) << "what was refused would be refused again";
  errors.clear();  // no such mission was ever started here
}

TEST_F(TallyforgeTest, TheChecksAndTheCipherAreThoseOfTheServer) {
  GCore::Settings& settings = GCore::settings();
  const GCore::Settings before = settings;
  settings.requestKeyText = "0123456789abcdef0123456789abcdef0123456789abcdef0123456789abcdef";
  EXPECT_EQ(tally().encryptString(R"({"g":"00000000-0000-4000-8000-000000000000","s":250})"),
            "L/B51uSQI/RuZknFVNP3XGRjS61Aa3UHnHg19KlFOdLCaoo2zWBYpFBR+sGG3rq1lsRuvCFVZzf4sjzJJ83dvA==");
  settings.adSalt = "c";
  settings.adDigits = {1, 30};
  replyWith("{}");
  tally().watchAd("ab", 0, [](bool, int) {});
  pass(0.1f);
  EXPECT_EQ(requests.back(), "complexity.php?a=ab&c=072");  // of 900150983cd24fb0d6963f7d28e17f72
  settings = before;
}

TEST_F(TallyforgeTest, TwoTapsTakeNothingTwice) {
  core().setTallyforgeId("77");
  std::vector<std::string> answers;
  replyWith("1");
  for (int i = 0; i < 2; ++i) tally().checkTime("g", true, false, 3600, noteIn(answers));
  pass(0.1f);
  EXPECT_EQ(answers, (std::vector<std::string>{"false false", "true false"}));
  answers.clear();
  replyWith(R"({"s":1})");
  for (int i = 0; i < 2; ++i) tally().openChest("c", 0, noteIn(answers));
  pass(0.1f);
  EXPECT_EQ(answers, (std::vector<std::string>{"0 null 0", "2 null 0"}));
  tally().openChest("c", 0, noteIn(answers));
  pass(0.1f);
  EXPECT_EQ(answers.back(), "2 null 0");
}

TEST_F(TallyforgeTest, PlaysWithTheServerInTheProcess) {
  server::GameServer::startInProcess(folder(), GCore::settings().requestKeyText);
  std::vector<std::string> answers;
  const auto hear = [&] {
    pass(0.5f);
    return answers.empty() ? "nothing" : std::exchange(answers, {}).back();
  };
  earn(1);
  pass(4);
  ASSERT_TRUE(id());
  EXPECT_EQ(waiting(), Values{});

  tally().sendChestRequest("c1", 2, R"({"m":1})", noteIn(answers));
  EXPECT_THAT(hear(), testing::HasSubstr(R"("2_c1":"{\"m\":1}"})"));
  tally().openChest("c1", 3600, noteIn(answers));
  EXPECT_THAT(hear(), testing::StartsWith("1 null 3"));
  base::Clock::advance(3600);
  tally().openChest("c1", 3600, noteIn(answers));
  EXPECT_EQ(hear(), "2 null 0");

  std::shared_ptr<MissionState> mission;
  tally().loadMissionState(MissionType::Weekly, true, [&](const auto& state) { mission = state; });
  pass(0.5f);
  ASSERT_TRUE(mission);
  EXPECT_GT(mission->getEndTimeSeconds(), Tallyforge::getTimeSinceEpoch());
  tally().endMission(MissionType::Weekly, mission->cycle, *mission->gameId, 5000, noteIn(answers), true);
  EXPECT_EQ(hear(), "true 1 240 40");
  tally().saveSociaServicesData("Vera", noteIn(answers));
  EXPECT_EQ(hear(), "true");
  tally().loadRangeScores(MissionType::Weekly, mission->cycle, 0, 1000, {}, nullptr, noteIn(answers));
  EXPECT_GT(hear().size(), 100u);
  server::GameServer::stopInProcess();
}

TEST_F(TallyforgeTest, AnAnswerAfterTheEndReachesNobody) {
  core().setTallyforgeId("77");
  replyWith(R"({"s":1,"d":{}})");
  std::vector<std::string> answers;
  earn(1);
  tally().sendEventsOnPause();
  for (const Question& question : questions()) question.ask(tally(), answers);
  tally().sendChestRequest("one", 2, "{}", noteIn(answers));
  answers.clear();  // of those that were refused at once
  stop();
  start(Until::CoreMade);
  pass(1);
  EXPECT_TRUE(answers.empty());
}

}  // namespace
}  // namespace kvlib
