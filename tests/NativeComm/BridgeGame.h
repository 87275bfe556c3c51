#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <ostream>

#include "NativeComm/BaseCore.h"
#include "NativeComm/Other.h"
#include "NativeComm/util/Runtime.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "tests/base/PrintJson.h"
#include "tests/engine/core/TestGame.h"

namespace NativeComm {

// What the game sent to the native side.
struct Message {
  int component, command, reqId, arg1, arg2;
  Json data;
  friend bool operator==(const Message&, const Message&) = default;
};
inline void PrintTo(const Message& m, std::ostream* out) {
  *out << "(" << m.component << "," << m.command << "," << m.reqId << "," << m.arg1 << "," << m.arg2 << ","
       << base::writeJson(m.data) << ")";
}

// A back-end that writes down what it is given. Alone, it never answers: the test does.
template <class BackEnd>
class Recording : public BackEnd {
 public:
  using BackEnd::BackEnd;
  void initListener() override {}
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override {
    sent.push_back({component, command, reqId, arg1, arg2, data});
    if constexpr (!std::is_same_v<BackEnd, NComm>) BackEnd::send(component, command, reqId, arg1, arg2, data);
  }
  Message last() const { return sent.empty() ? Message{} : sent.back(); }
  std::vector<Message> take() { return std::exchange(sent, {}); }

  std::vector<Message> sent;
};
using Silent = Recording<NComm>;
using Simulator = Recording<Other>;

// The platform core with a recording back-end.
template <class BackEnd>
class TestCore : public BaseCore {
 public:
  TestCore() : BaseCore(false) { setNComm(std::make_unique<BackEnd>(*this)); }
  BackEnd& native() { return static_cast<BackEnd&>(getNComm()); }

  // The native side's word.
  void receive(int component, int command, int reqId, int arg1, int arg2 = 0, const Json& data = nullptr) {
    getNComm().onNativeMessage(component, command, reqId, arg1, arg2, data);
  }
};

// A running game on the test's clock, and the lines that it logs.
class BridgeGame : public testing::Test {
 protected:
  explicit BridgeGame(Runtime::Player player = Runtime::Player::Linux) {
    base::Clock::takeOver(1'700'000'000);
    Runtime::get().player = player;
    base::Log::listen([this](base::Log::Level, const std::string& line) { log += line + "\n"; });
  }
  ~BridgeGame() override {
    base::Log::listen(nullptr);
    Runtime::get() = Runtime();
    base::Clock::release();
  }
  void pass(float seconds) { game.frames(static_cast<int>(seconds * 20), 0.05f); }

  std::string log;
  TestGame game;
};

}  // namespace NativeComm
