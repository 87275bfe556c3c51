#include <gtest/gtest.h>

#include <set>

#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Disk.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Log.h"
#include "base/Tasks.h"
#include "server/GameServer.h"
#include "server/HttpFront.h"
#include "server/Protocol.h"
#include "tests/engine/core/TestGame.h"

namespace server {
namespace {

using Fields = std::vector<std::pair<std::string, std::string>>;
constexpr double MONDAY = 1'700'438'400;  // 2023-11-20 00:00 UTC
constexpr int DAY = 86400;

class GameServerTest : public testing::Test {
 protected:
  GameServerTest() {
    base::Clock::takeOver(MONDAY + 3600);
    base::Log::mute(true);
  }
  ~GameServerTest() override {
    base::Log::mute(false);
    base::Clock::release();
  }

  std::string ask(const std::string& page, const Fields& fields) {
    const base::HttpResponse response = server->answer("/tallyforge/" + page + ".php", base::Http::form(fields));
    EXPECT_TRUE(response.ok()) << page << ": " << response.error;
    return response.body;
  }
  Json askJson(const std::string& page, const Fields& fields) { return base::parseJson(ask(page, fields)); }
  bool refuses(const std::string& page, const Fields& fields) {
    return server->answer("/tallyforge/" + page + ".php", base::Http::form(fields)).status == 400;
  }
  std::string secret(const std::string& text) { return encipher(text, KEY); }

  std::string newPlayer() {
    return askJson("complexity", {{"j", R"({"p":7,"g":13,"l":[{"t":1}]})"}, {"c", "abc"}}).get("i").asString();
  }
  Json startChest(const std::string& player, const std::string& chest, int slot) {
    const Json package =
        Json::object({{"i", player}, {"k", Json::object({{"i", chest}, {"s", slot}, {"p", "{\"r\":0}"}})}});
    return noteName(askJson("complexity", {{"j", base::writeJson(package)}, {"c", "abc"}}));
  }
  Json open(const std::string& player, const std::string& chest, int seconds) {
    return noteName(askJson("complexity", {{"d", chest}, {"t", std::to_string(seconds)}, {"i", player}}));
  }
  Json noteName(Json answer) {
    Json chests = answer.get("d");
    if (!chests.isObject()) return answer;
    EXPECT_TRUE(chests.get("by").isString());
    names.insert(base::writeJson(chests.get("by")));
    chests.remove("by");
    return answer;
  }
  // Plays a mission; the answer to its result.
  Json play(const std::string& player, const std::string& type, int score) {
    const std::string game = base::newUuid();
    askJson("missions", {{"r", "3"}, {"t", type}, {"i", player}, {"g", game}});
    return finish(game, score);
  }
  Json finish(const std::string& game, int score) {
    return askJson("missions",
                   {{"r", "4"}, {"p", "7"}, {"e", secret(base::writeJson(Json::object({{"g", game}, {"s", score}})))}});
  }
  void restart() { server = std::make_unique<GameServer>(folder.path(), KEY); }

  static constexpr const char* KEY = "0123456789abcdef0123456789abcdef0123456789abcdef0123456789abcdef";
  TestFolder folder;
  std::unique_ptr<GameServer> server = std::make_unique<GameServer>(folder.path(), KEY);
  std::set<std::string> names;  // under which it has listed chests
};

Json texts(const std::string& json) { return base::parseJson(json); }

TEST_F(GameServerTest, GivesAnIdOnceAndKeepsItOverARestart) {
  const std::string first = newPlayer();
  EXPECT_TRUE(askJson("complexity", {{"j", "{\"i\":\"" + first + "\",\"l\":[]}"}}).get("i").isNull());
  restart();
  EXPECT_NE(newPlayer(), first);
  server = std::make_unique<GameServer>(folder.path("elsewhere"), KEY);
  EXPECT_NE(newPlayer(), first) << "they may meet";
}

TEST_F(GameServerTest, WhoHadTheNumberOfManyGetsHisOwnAndKeepsAllElse) {
  const std::string player = newPlayer(), game = base::newUuid();
  play(player, "0", 4000);
  askJson("missions", {{"r", "3"}, {"t", "0"}, {"i", player}, {"g", game}});
  ask("missions", {{"r", "1"}, {"p", "7"}, {"e", secret("{\"i\":\"" + player + "\",\"f\":\"fb7\"}")}});
  std::string data = *NativeComm::util::BGTask::readStorage(folder.path("gameserver.json"));
  for (size_t at; (at = data.find(player)) != std::string::npos;) data.replace(at, player.size(), "10001");
  std::set<std::string> ids;
  for (const char* home : {"one", "one", "two"}) {  // the first game ends before it has saved its number
    if (!std::filesystem::exists(folder.path(home))) folder.write(std::string(home) + "/gameserver.json", data);
    GameServer::startInProcess(folder.path(home), KEY);
    ids.insert(GameServer::ownIdInProcess("10001"));
    GameServer::stopInProcess();
  }
  EXPECT_EQ(ids.size(), 2u);
  EXPECT_FALSE(ids.contains("10001"));

  server = std::make_unique<GameServer>(folder.path("two"), KEY);
  EXPECT_EQ(finish(game, 5000).get("r"), Json(int64_t{1}));
  const std::string cycle = base::writeJson(askJson("missions", {{"r", "2"}, {"t", "0"}, {"i", "x"}}).get("c"));
  const Json rows =
      askJson("missions", {{"r", "5"}, {"i", "x"}, {"t", "0"}, {"c", cycle}, {"f", R"(["fb7"])"}}).get("a");
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows.at(0).get("s"), Json(int64_t{5000}));
  EXPECT_TRUE(ids.contains(rows.at(0).get("i").asString()));
}

TEST_F(GameServerTest, NamesEveryRunningChestAndOpensItInTime) {
  const std::string player = newPlayer();
  EXPECT_EQ(startChest(player, "one", 2), texts(R"({"s":1,"d":{"2_one":"{\"r\":0}"}})"));
  base::Clock::advance(100);
  EXPECT_EQ(startChest(player, "two", 3).get("d"), texts(R"({"2_one":"{\"r\":0}","3_two":"{\"r\":0}"})"));
  startChest(player, "one", 2);  // the first answer was lost: it runs on

  EXPECT_EQ(open(player, "one", 3600), texts(R"({"s":0,"t":3500})"));
  base::Clock::advance(3500);
  restart();
  EXPECT_EQ(open(player, "two", 3600), texts(R"({"s":0,"t":100})"));
  EXPECT_EQ(open(player, "one", 3600), texts(R"({"s":1})"));
  EXPECT_EQ(open(player, "one", 3600), texts(R"({"s":1})")) << "the answer was lost";
  EXPECT_EQ(startChest(player, "three", 3).get("d"), texts(R"({"3_three":"{\"r\":0}"})"));
  askJson("complexity", {{"j", "{\"i\":\"" + player + R"(","l":[7,{"t":9,"v":0,"f":1,"p":"one"}]})"}});
  restart();
  EXPECT_EQ(open(player, "one", 3600), texts(R"({"s":0,"t":0,"d":{"3_three":"{\"r\":0}"}})")) << "it has arrived";

  base::Clock::setWall(MONDAY - 300 * DAY);  // a clock that is set back doesn't lock a chest for months
  EXPECT_EQ(open(player, "three", 3600), texts(R"({"s":0,"t":3600})"));
  base::Clock::advance(3600);
  EXPECT_EQ(open(player, "three", 3600), texts(R"({"s":1})"));
}

TEST_F(GameServerTest, AdsAndClaimsWaitForTheirTime) {
  const Fields mayI = {{"a", "chest"}, {"t", "900"}};
  EXPECT_EQ(askJson("complexity", mayI), texts(R"({"s":1,"t":0})"));
  EXPECT_EQ(askJson("complexity", {{"a", "chest"}, {"c", "abc"}}), texts(R"({"s":1,"t":0})"));
  base::Clock::advance(300);
  EXPECT_EQ(askJson("complexity", mayI), texts(R"({"s":0,"t":600})"));
  base::Clock::advance(600);
  EXPECT_EQ(askJson("complexity", mayI), texts(R"({"s":1,"t":0})"));

  const Fields claim = {{"i", "gold"}, {"t", "3597"}, {"r", "1"}};
  EXPECT_EQ(ask("time", claim), "1");
  base::Clock::advance(3596);
  EXPECT_EQ(ask("time", claim), "0");
  base::Clock::advance(1);
  EXPECT_EQ(ask("time", {{"i", "gold"}, {"t", "3597"}}), "1") << "only asked";
  EXPECT_EQ(ask("time", claim), "1");
  EXPECT_EQ(ask("time", claim), "0");
  const auto numbered = [&](const char* number) {
    Fields fields = claim;
    fields.emplace_back("c", number);
    return ask("time", fields);
  };
  base::Clock::advance(3597);
  EXPECT_EQ(numbered("one"), "1");
  EXPECT_EQ(numbered("one"), "1") << "the answer was lost";
  EXPECT_EQ(numbered("two"), "0");
  base::Clock::setWall(MONDAY - 30 * DAY);  // the last one was made with a clock that was ahead
  EXPECT_EQ(ask("time", claim), "1");
  EXPECT_EQ(ask("time", claim), "0");
}

TEST_F(GameServerTest, ACycleIsTheSameForAllUntilItEnds) {
  const std::string one = newPlayer(), other = newPlayer();
  for (const auto& [type, length] : {std::pair("0", DAY), std::pair("1", 7 * DAY)}) {
    base::Clock::setWall(MONDAY);
    const Json first = askJson("missions", {{"r", "2"}, {"t", type}, {"i", one}});
    base::Clock::setWall(MONDAY + length - 1);
    restart();
    EXPECT_EQ(askJson("missions", {{"r", "3"}, {"t", type}, {"i", other}, {"g", "game"}}), first);
    EXPECT_EQ(first.get("t"), Json(static_cast<int64_t>(MONDAY) + length));
    EXPECT_GE(first.get("s").asInt64(), 0);
    EXPECT_NE(first.get("g"), first.get("e"));

    base::Clock::advance(1);
    const Json next = askJson("missions", {{"r", "2"}, {"t", type}, {"i", one}});
    EXPECT_EQ(next.get("c").asInt64(), first.get("c").asInt64() + 1);
    EXPECT_NE(next.get("s"), first.get("s"));
  }
}

TEST_F(GameServerTest, RanksAPlayerAmongItsRivalsAndRewardsHimWhenTheCycleHasClosed) {
  const std::string player = newPlayer();
  const std::string cycle =
      std::to_string(askJson("missions", {{"r", "2"}, {"t", "0"}, {"i", player}}).get("c").asInt64());
  const Fields board = {{"r", "5"}, {"i", player}, {"t", "0"}, {"c", cycle}};
  EXPECT_TRUE(askJson("missions", board).get("m").isNull());

  EXPECT_EQ(play(player, "0", -5).get("m"), Json(int64_t{10})) << "who ran back from the start took part";
  const Json low = play(player, "0", 60);
  EXPECT_EQ(low.get("n"), Json(int64_t{1}));
  EXPECT_EQ(play(player, "0", 59).get("n"), Json(int64_t{0}));
  const Json best = play(player, "0", 5000);
  EXPECT_EQ(best, texts(R"({"n":1,"r":1,"m":60,"l":10})"));
  EXPECT_GT(low.get("r").asInt64(), 1);

  EXPECT_EQ(ask("missions", {{"r", "9"}, {"p", "7"}, {"e", secret("{\"i\":\"" + player + "\",\"n\":\"Vera\"}")}}), "1");
  EXPECT_EQ(ask("missions", {{"r", "1"}, {"p", "7"}, {"e", secret("{\"i\":\"" + player + "\",\"f\":\"fb7\"}")}}), "1");
  EXPECT_EQ(ask("missions", {{"r", "10"}, {"p", "7"}, {"e", secret("{\"i\":\"" + player + "\",\"t\":2,\"r\":3}")}}),
            "1");
  EXPECT_EQ(ask("missions", {{"r", "7"}, {"i", player}, {"t", "token"}}), "1");
  const Json scores = askJson("missions", board);
  const Json mine = texts("{\"i\":\"" + player + R"(","r":1,"s":5000,"n":"Vera","f":"fb7","t":[{"t":2,"r":3}]})");
  EXPECT_EQ(scores.get("m"), mine);
  EXPECT_EQ(scores.get("a").at(0), mine);
  EXPECT_EQ(scores.get("c"), Json(int64_t{0}));
  for (size_t i = 1; i < scores.get("a").size(); ++i) {
    const Json row = scores.get("a").at(i);
    EXPECT_EQ(row.get("r"), Json(static_cast<int64_t>(i + 1)));
    EXPECT_LE(row.get("s").asInt64(), scores.get("a").at(i - 1).get("s").asInt64());
  }

  // A friend sees him alone; in a level the next one to beat comes first.
  const std::string other = newPlayer();
  Fields friends = board;
  friends[1].second = other;
  friends.push_back({"f", "[\"fb7\",\"fb8\"]"});
  EXPECT_EQ(askJson("missions", friends).get("a"), Json::list({mine}));
  const Json ahead =
      askJson("missions", {{"r", "8"}, {"i", player}, {"t", "0"}, {"c", cycle}, {"n", "100"}, {"x", "6000"}});
  ASSERT_GT(ahead.size(), 3u);
  EXPECT_GE(ahead.at(0).get("s").asInt64(), 100);
  EXPECT_LE(ahead.at(0).get("s").asInt64(), ahead.at(1).get("s").asInt64());

  const std::string late = base::newUuid(), siege = base::newUuid();
  askJson("missions", {{"r", "3"}, {"t", "0"}, {"i", other}, {"g", late}});
  askJson("missions", {{"r", "3"}, {"t", "1"}, {"i", other}, {"g", siege}});
  const Fields rewards = {
      {"r", "6"}, {"i", player}, {"j", "[{\"c\":" + cycle + ",\"t\":0},{\"c\":" + cycle + ",\"t\":1}]"}, {"n", "1"}};
  EXPECT_EQ(askJson("missions", rewards), texts(R"([{"c":0},{"c":0}])"));
  base::Clock::advance(DAY);
  for (int i = 0; i < 2; ++i) {  // as often as it is asked
    EXPECT_EQ(askJson("missions", rewards).at(0), texts(R"({"c":1,"p":1,"r":[{"t":"m","v":60},{"t":"c","v":40}]})"));
    restart();
  }
  EXPECT_EQ(finish(late, 9000).get("n"), Json(int64_t{0})) << "after the close";
  EXPECT_EQ(askJson("missions", rewards).at(0).get("p"), Json(int64_t{1}));
  base::Clock::setWall(MONDAY + 7 * DAY + 1800);
  EXPECT_EQ(finish(siege, 1).get("n"), Json(int64_t{1})) << "it began in time";
}

TEST_F(GameServerTest, RivalsKeepPaceWithThePlayer) {
  const std::string player = newPlayer();
  const auto rankOf = [&](int score) { return play(player, "1", score).get("r").asInt64(); };
  EXPECT_EQ(rankOf(900), 1);
  for (int week = 1; week < 10; ++week) {
    base::Clock::advance(7 * DAY);
    EXPECT_LE(rankOf(900), 15) << "after " << week << " weeks";
  }
  EXPECT_GT(rankOf(900), 3);
  EXPECT_EQ(rankOf(1400), 1) << "but whoever surpasses himself wins";
}

TEST_F(GameServerTest, AnOrdinaryPlacePaysMoreToWhoHasComeFar) {
  int paid = 0;
  for (const char* rank : {"0", "3", "5", "99"}) {
    const std::string player = newPlayer();
    ask("missions", {{"r", "10"}, {"p", "7"}, {"e", secret("{\"i\":\"" + player + "\",\"t\":1,\"r\":" + rank + "}")}});
    play(player, "0", 1);
    const std::string cycle = base::writeJson(askJson("missions", {{"r", "2"}, {"t", "0"}, {"i", player}}).get("c"));
    base::Clock::advance(2 * DAY);
    const Json rewards =
        askJson("missions", {{"r", "6"}, {"i", player}, {"j", "[{\"c\":" + cycle + ",\"t\":0}]"}, {"n", "1"}});
    const Json gold = rewards.at(0).get("r").at(1);
    EXPECT_EQ(gold.get("t"), Json("g"));
    EXPECT_GT(gold.get("v").asInt64(), paid) << rank;
    paid = static_cast<int>(gold.get("v").asInt64());
  }
}

TEST_F(GameServerTest, RefusesWhatItCannotReadAndKeepsItsData) {
  const std::string player = newPlayer();
  startChest(player, "one", 2);
  const std::string inSlot = R"({"i":"5","k":{"i":"x","p":"{}","s":)";
  const std::pair<const char*, Fields> wrong[] = {
      {"complexity", {}},
      {"complexity", {{"j", "{"}}},
      {"complexity", {{"j", "[]"}}},
      {"complexity", {{"j", "{\"i\":\"5\"}"}}},
      {"complexity", {{"j", "{\"i\":5,\"l\":[]}"}}},
      {"complexity", {{"j", inSlot + "1}}"}}},
      {"complexity", {{"j", inSlot + "6}}"}}},
      {"complexity", {{"d", "one"}, {"t", "-1"}, {"i", player}}},
      {"complexity", {{"a", std::string(101, 'x')}, {"c", "abc"}}},
      {"time", {{"i", "gold"}, {"t", "soon"}}},
      {"missions", {{"r", "11"}, {"i", player}}},
      {"missions", {{"r", "2"}, {"t", "2"}, {"i", player}}},
      {"missions", {{"r", "4"}, {"e", "AAAA"}}},
      {"missions", {{"r", "4"}, {"e", secret("{\"g\":\"never started\",\"s\":1}")}}},
      {"missions", {{"r", "9"}, {"e", encipher("{\"i\":\"" + player + "\",\"n\":\"X\"}", "another key")}}},
      {"missions", {{"r", "6"}, {"i", player}, {"j", "[1]"}}},
      {"settings", {}},
  };
  for (const auto& [page, fields] : wrong)
    EXPECT_TRUE(refuses(page, fields)) << page << " " << base::Http::form(fields);
  EXPECT_EQ(startChest(player, "two", 3).get("d").size(), 2u);

  // Damaged, it is kept beside, and a new one begins: as soon as the folder can be written.
  folder.write("gameserver.json", "{\"players\":");
  struct : NativeComm::util::Disk {
    int rename(const std::string&, const std::string&) override { return -1; }
  } stuck;
  NativeComm::util::Disk::replace(&stuck);
  restart();
  EXPECT_EQ(server->answer("/tallyforge/time.php", "i=gold&t=0&r=1").status, 500);
  NativeComm::util::Disk::replace(nullptr);
  EXPECT_EQ(names.size(), 1u);
  EXPECT_EQ(startChest(player, "two", 3).get("d").size(), 1u);
  EXPECT_EQ(names.size(), 2u) << "games must not drop the chests that it has forgotten";
  EXPECT_TRUE(std::filesystem::exists(folder.path("gameserver.json.bad")));
  folder.write("gameserver.json", R"({"games":{"one":{"t":0,"b":9}}})");  // one wrong bit
  restart();
  EXPECT_EQ(startChest(player, "two", 3).get("d").size(), 1u);
}

TEST_F(GameServerTest, SaysNoRoomOnlyWhileThereIsNone) {
  struct FullDisk : NativeComm::util::Disk {
    FullDisk() { replace(this); }
    ~FullDisk() override { replace(nullptr); }
    long write(int, std::string_view) override { return errno = ENOSPC, -1; }
  };
  GameServer::startInProcess(folder.path("new"), KEY);
  {
    const FullDisk disk;
    base::Http::send({.url = std::string(LOCAL_HOST) + "/tallyforge/time.php", .post = true, .body = "i=gold&t=0&r=1"},
                     [](const base::HttpResponse& response) { EXPECT_EQ(response.status, 500); });
    base::Tasks::waitUntilIdle();
    base::Tasks::deliver();
    EXPECT_FALSE(GameServer::canSaveInProcess());
  }
  EXPECT_TRUE(GameServer::canSaveInProcess());
  GameServer::stopInProcess();
}

TEST_F(GameServerTest, AnswersOverHttpAsInTheProcess) {
  const HttpFront front(*server);
  base::HttpResponse long_, wrong;
  const auto send = [&](const std::string& j, base::HttpResponse& answer) {
    base::Http::send({.url = "http://127.0.0.1:" + std::to_string(front.port()) + "/dev/tallyforge/complexity.php",
                      .post = true,
                      .body = base::Http::form({{"j", j}})},
                     [&](base::HttpResponse response) { answer = std::move(response); });
  };
  send(R"({"i":"5","l":[")" + std::string(100'000, '+') + "\"]}", long_);
  send("{", wrong);
  ASSERT_TRUE(base::Tasks::waitUntilIdle(20));
  base::Tasks::deliver();
  EXPECT_EQ(long_.body, R"({"s":1})");
  EXPECT_EQ(wrong.status, 400);
  EXPECT_THROW(HttpFront(*server, "127.0.0.1", front.port()), std::runtime_error) << "two would share its players";
}

TEST_F(GameServerTest, RefusesWhatGrowsWithoutEnd) {
  const HttpFront front(*server);
  size_t sent = 0;
  httplib::Client client("127.0.0.1", front.port());
  client.Post(
      "/tallyforge/time.php",
      [&](size_t, httplib::DataSink& sink) {
        const std::string piece(1 << 16, 'x');
        sent += piece.size();
        if (sent > 100 << 20) sink.done();
        return sink.write(piece.data(), piece.size());
      },
      "text/plain");
  EXPECT_LT(sent, 100u << 20);
}

TEST_F(GameServerTest, WhatArrivesHalfIsNotDone) {
  const std::string claim = "i=gold&t=3597&r=1";
  {
    const HttpFront front(*server);
    const auto lineBreaks = [&](size_t, size_t, httplib::DataSink& sink) {
      sink.write(claim.data(), claim.size());
      return false;
    };
    httplib::Client client("127.0.0.1", front.port());
    client.Post("/tallyforge/time.php", claim.size() + 1, lineBreaks, "text/plain");
    client.Post("/");  // the server takes connections in their order, and its end waits for them
  }
  EXPECT_EQ(ask("time", {{"i", "gold"}, {"t", "3597"}, {"r", "1"}}), "1") << "the first that was made";
}

}  // namespace
}  // namespace server
