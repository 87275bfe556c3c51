// The balancing tool asks over the network, and the game plays by itself.
#include "GCore/core/GCore.h"
#include "GCore/core/SimulationServer.h"
#include "base/Json.h"
#include "tests/GCore/BalancingTool.h"
#include "tests/play/GameRun.h"

TEST(Simulation, PlaysTheLevelsThatTheToolAsksFor) {
  const kvlib::GCore::Settings before = kvlib::GCore::settings();
  kvlib::GCore::settings().simulationPort =  // a free one
      kvlib::Papka::Simulation::Server([](const auto&) {}, "127.0.0.1", 0).getPort();
  kvlib::GCore::simulationMode = true;
  {
    GameRun game;
    game.frameTime = 1.0f / 30;
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == KTV::GameState::Hub; }));
    kvlib::BalancingTool tool(kvlib::GCore::settings().simulationPort);
    const auto play = [&](const char* world, int level, int hitPercentage, const char* weapon = "w_m16") {
      using base::Json;
      const Json card = Json::object({{"c", 1}, {"l", 1}});
      tool.ask(base::writeJson(Json::object({{"wid", world},
                                             {"lidx", level},
                                             {"hpe", hitPercentage},
                                             {"difr", "1"},
                                             {"eqw", weapon},
                                             {"eqg", "g_gre"},
                                             {"crds", Json::object({{weapon, card}, {"g_gre", card}})}})));
      const size_t soFar = game.events.size();
      const auto hasEnded = [&] { return std::count(game.events.begin() + soFar, game.events.end(), "Hub") > 0; };
      EXPECT_TRUE(game.until("end of the run", hasEnded, 900));
      return base::parseJson(tool.answer());
    };
    const base::Json good = play("Act1", 1, 75), poor = play("Act1", 1, 20), hopeless = play("Act4", 5, 0, "w_pi");
    EXPECT_EQ(good.get("c").asInt64(), 1);
    EXPECT_NEAR(good.get("h").asInt64(), 75, 15);
    EXPECT_NEAR(poor.get("h").asInt64(), 20, 25);
    EXPECT_GT(good.get("t").asInt64(), 20);
    EXPECT_EQ(hopeless.get("c").asInt64(), 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
  }
  kvlib::GCore::simulationMode = false;
  kvlib::GCore::settings() = before;
}
