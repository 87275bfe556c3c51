#include <condition_variable>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/SimulationServer.h"
#include "tests/GCore/BalancingTool.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib::Papka::Simulation {
namespace {

class SimulationServerTest : public testing::Test {
 protected:
  Text nextJob() {
    std::unique_lock lock(mutex);
    if (!came.wait_for(lock, std::chrono::seconds(5), [this] { return !jobs.empty(); })) return "nothing came";
    const Text job = jobs.front();
    jobs.erase(jobs.begin());
    return job;
  }

  std::mutex mutex;
  std::condition_variable came;
  std::vector<Text> jobs;
  Server server{[this](const Text& job) {
                  std::lock_guard lock(mutex);
                  jobs.push_back(job);
                  came.notify_all();
                },
                "127.0.0.1", 0};
};

TEST_F(SimulationServerTest, OneJobAtATimeHoweverItsBytesArrive) {
  BalancingTool tool(server.getPort());
  const std::string first(700, 'x'), bytes = BalancingTool::frame(first) + BalancingTool::frame("too early");
  tool.send(bytes.substr(0, 1));
  usleep(20000);
  tool.send(bytes.substr(1, 300));
  usleep(20000);
  tool.send(bytes.substr(301));
  EXPECT_EQ(nextJob(), first);

  server.sendJobResult("{\"c\":1}");
  EXPECT_EQ(tool.receive(9), BalancingTool::frame("{\"c\":1}"));
  tool.send(BalancingTool::frame("second"));
  EXPECT_EQ(nextJob(), "second");
}

TEST_F(SimulationServerTest, TheLatestToolGetsTheResult) {
  BalancingTool first(server.getPort());
  first.send(BalancingTool::frame("job"));
  EXPECT_EQ(nextJob(), "job");
  BalancingTool second(server.getPort());
  EXPECT_TRUE(first.isClosed());
  server.sendJobResult("result");
  EXPECT_EQ(second.receive(8), BalancingTool::frame("result"));
}

TEST_F(SimulationServerTest, AFrameWithoutALengthEndsTheConnection) {
  for (const std::string& length : {std::string("\0\0", 2), std::string("\1\x80", 2)}) {
    BalancingTool tool(server.getPort());
    tool.send(length + "junk");
    EXPECT_EQ(nextJob(), Text());
  }
  BalancingTool tool(server.getPort());
  tool.send(BalancingTool::frame("job"));
  EXPECT_EQ(nextJob(), "job");
}

// --- with the game behind it ---

class SimulationTest : public CoreFixture {
 protected:
  void SetUp() override {
    GCore::settings().simulationPort = Server([](const Text&) {}, "127.0.0.1", 0).getPort();  // a free one
    GCore::simulationMode = true;
    CoreFixture::SetUp();
    tool.emplace(GCore::settings().simulationPort);
  }
  void TearDown() override {
    tool.reset();
    stop();
    GCore::simulationMode = false;
    GCore::settings() = before;
    CoreFixture::TearDown();
  }
  void ask(const std::string& job) {
    tool->ask(job);
    for (int i = 0; i < 20; ++i) {
      usleep(2000);
      pass(0.05f);
    }
  }
  std::string answer() { return tool->answer(); }

  const GCore::Settings before = GCore::settings();
  std::optional<BalancingTool> tool;
};

constexpr const char* JOB = R"({"wid":"Act1","lidx":2,"hpe":80,"difr":"1.5","lvlv":1,"rk":3,"xp":700,"strs":9,"c":5,)"
                            R"("g":6,"eqw":"w_m16","crds":{"w_m16":{"c":20,"l":4}}})";

TEST_F(SimulationTest, PlaysWhatTheToolAsksFor) {
  ask(JOB);
  EXPECT_EQ(world("Act1").simulated, std::pair(2, 80));
  LevelBinder& played = level("Act1", 2);
  EXPECT_FLOAT_EQ(played.getDifficultyRatio(), 1.5f);
  InventoryInternal& inventory = core().getInventoryInternal();
  EXPECT_EQ(std::tuple(inventory.getXP(), inventory.getGold(), inventory.getTotalStars()), std::tuple(700, 6, 9));
  ASSERT_EQ(inventory.getEquippedWeapon(), &card("w_m16"));
  EXPECT_EQ(card("w_m16").getLevel(), 4);

  play("Act1", 2, true, 2);
  EXPECT_EQ(answer(), R"({"c":1,"s":2,"h":80,"t":60,"rh":50,"aa":10})");
  EXPECT_FLOAT_EQ(played.getDifficultyRatio(), 1);
  ask(JOB);
  play("Act1", 2, false, 2);
  EXPECT_EQ(answer(), R"({"c":0,"s":0,"h":80,"t":60,"rh":50,"aa":10})");
}

TEST_F(SimulationTest, SaysWhyAJobCannotBePlayed) {
  const auto with = [](std::string job, const std::string& from, const std::string& to) {
    return job.replace(job.find(from), from.size(), to);
  };
  ask(with(JOB, R"("lvlv":1)", R"("lvlv":2)"));
  EXPECT_EQ(answer(), R"({"er":"Act1, index: 2 versions missmatch! Client version: 2, server version: 1"})");
  for (const std::string& job : {std::string("no job"), std::string(32000, '\x01'), with(JOB, "Act1", "Act9"),
                                 with(JOB, "Act1", "Arena1"), with(JOB, "1.5", "much"), with(JOB, "eqw", "eqx")}) {
    ask(job);
    EXPECT_THAT(answer(), testing::StartsWith(R"({"er":"Remote EX: )"));
  }
  errors.clear();
}

}  // namespace
}  // namespace kvlib::Papka::Simulation
