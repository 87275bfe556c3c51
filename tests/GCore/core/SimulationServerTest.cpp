#include "GCore/core/SimulationServer.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>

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
  for (const std::string length : {std::string("\0\0", 2), std::string("\1\x80", 2)}) {
    Tool tool(server.getPort());
    tool.send(length + "junk");
    EXPECT_EQ(nextJob(), Text());
  }
  Tool tool(server.getPort());
  tool.send(frame("job"));
  EXPECT_EQ(nextJob(), "job");
}

}  // namespace
}  // namespace kvlib::Papka::Simulation
