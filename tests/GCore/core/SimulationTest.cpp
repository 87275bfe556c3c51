#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/SimulationServer.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib::Papka::Simulation {
namespace {

// The balancing tool's end of a connection.
class Tool {
 public:
  explicit Tool(int port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    const timeval limit{5, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~Tool() { close(socket_); }
  void send(const std::string& bytes) { ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  std::string receive(size_t count) {  // less when the connection ends or nothing comes
    std::string bytes(count, 0);
    const ssize_t got = recv(socket_, bytes.data(), count, MSG_WAITALL);
    bytes.resize(got > 0 ? static_cast<size_t>(got) : 0);
    return bytes;
  }
  bool isClosed() {
    char byte;
    return recv(socket_, &byte, 1, 0) == 0;
  }

 private:
  int socket_;
};

std::string frame(const std::string& text) {
  return std::string{static_cast<char>(text.size() & 0xff), static_cast<char>(text.size() >> 8)} + text;
}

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
  Tool tool(server.getPort());
  const std::string first(700, 'x'), bytes = frame(first) + frame("too early");
  tool.send(bytes.substr(0, 1));
  usleep(20000);
  tool.send(bytes.substr(1, 300));
  usleep(20000);
  tool.send(bytes.substr(301));
  EXPECT_EQ(nextJob(), first);

  server.sendJobResult("{\"c\":1}");
  EXPECT_EQ(tool.receive(9), frame("{\"c\":1}"));
  tool.send(frame("second"));
  EXPECT_EQ(nextJob(), "second");
}

TEST_F(SimulationServerTest, TheLatestToolGetsTheResult) {
  Tool first(server.getPort());
  first.send(frame("job"));
  EXPECT_EQ(nextJob(), "job");
  Tool second(server.getPort());
  EXPECT_TRUE(first.isClosed());
  server.sendJobResult("result");
  EXPECT_EQ(second.receive(8), frame("result"));
}

TEST_F(SimulationServerTest, AFrameWithoutALengthEndsTheConnection) {
  for (const std::string& length : {std::string("\0\0", 2), std::string("\1\x80", 2)}) {
    Tool tool(server.getPort());
    tool.send(length + "junk");
    EXPECT_EQ(nextJob(), Text());
  }
  Tool tool(server.getPort());
  tool.send(frame("job"));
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
    tool->send(frame(job));
    for (int i = 0; i < 20; ++i) {
      usleep(2000);
      pass(0.05f);
    }
  }
  std::string answer() {
    const std::string length = tool->receive(2);
    if (length.size() < 2) return "nothing came";
    return tool->receive(static_cast<uint8_t>(length[0]) | static_cast<uint8_t>(length[1]) << 8);
  }

  const GCore::Settings before = GCore::settings();
  std::optional<Tool> tool;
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
