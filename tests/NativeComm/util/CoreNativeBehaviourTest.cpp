/*
 * Drives the static queue and timers of CoreNativeBehaviour through simulated game time, then
 * native messages and web requests through a core. Work handed to the static calls is carried out
 * only while a TestCore exists, so most tests create one first and then let time pass. Actions
 * leave their number in a shared list, whose order is what the tests compare. The web tests add a
 * local TLS server and collect answers in a second list.
 */
#include <thread>

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Http.h"
#include "base/Tasks.h"
#include "engine/core/Time.h"
#include "tests/NativeComm/BridgeGame.h"
#include "tests/base/TlsServer.h"

namespace NativeComm {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CoreNativeBehaviourTest : public BridgeGame {
 protected:
  // The number is copied but the list is reached through the fixture, so an action must not run
  // after the fixture is gone.
  Action<> note(int number) {
    return [=, this] { ran.push_back(number); };
  }
  std::vector<int> ran;
};

TEST_F(CoreNativeBehaviourTest, WithoutTheHiddenObjectEverythingIsDropped) {
  // Both calls come before the core exists. They are dropped, not saved up: the core created
  // afterwards finds nothing to run.
  CoreNativeBehaviour::run(note(1));
  CoreNativeBehaviour::waitForSeconds(0, note(2));
  TestCore<Silent> core;
  pass(1);
  EXPECT_THAT(ran, ElementsAre());
}

TEST_F(CoreNativeBehaviourTest, TheQueueIsDrainedFourTimesASecond) {
  TestCore<Silent> core;
  // The actions are queued from another thread. Joining it before time passes fixes their order
  // and leaves the running of them to the game's frames.
  std::thread([&] {
    CoreNativeBehaviour::run(note(1));
    CoreNativeBehaviour::run([] { throw std::runtime_error("broken"); });
    // This action queues another while the queue is being drained. The new one still runs in the
    // same drain, but behind note(2), hence 1, 2, 3.
    CoreNativeBehaviour::run([&] { CoreNativeBehaviour::run(note(3)); });
    CoreNativeBehaviour::run(note(2));
  }).join();
  pass(0.05f);
  EXPECT_THAT(ran, ElementsAre(1, 2, 3));
  EXPECT_THAT(log, HasSubstr("broken"));
  CoreNativeBehaviour::run(note(4));
  // After 0.2 s the quarter second since the last drain is not over, so note(4) still waits.
  // Another 0.1 s takes it past that point.
  pass(0.2f);
  EXPECT_EQ(ran.size(), 3u);
  pass(0.1f);
  EXPECT_EQ(ran.size(), 4u);
}

TEST_F(CoreNativeBehaviourTest, TimersRunInTheOrderOfTheirEnds) {
  TestCore<Silent> core;
  CoreNativeBehaviour::waitForSeconds(2, note(3));
  // Three timers end at the same moment. They run in the order they were started, and the one that
  // throws does not keep note(2) from running.
  CoreNativeBehaviour::waitForSeconds(1, note(1));
  CoreNativeBehaviour::waitForSeconds(1, [] { throw std::runtime_error("broken"); });
  CoreNativeBehaviour::waitForSeconds(1, note(2));
  CoreNativeBehaviour::waitForSeconds(0, [&] {
    note(0)();
    // A timer of 0 s started inside a timer waits for the next frame, so 10 is missing after the
    // first frame and there after the second. Otherwise an action that restarts itself could hold
    // up a frame for good.
    CoreNativeBehaviour::waitForSeconds(0, note(10));
  });
  game.frames(1, engine::Time::fixedStep());
  EXPECT_THAT(ran, ElementsAre(0));
  game.frames(1, engine::Time::fixedStep());
  EXPECT_THAT(ran, ElementsAre(0, 10));
  pass(1);
  EXPECT_THAT(ran, ElementsAre(0, 10, 1, 2));
  pass(1);
  EXPECT_THAT(ran, ElementsAre(0, 10, 1, 2, 3));
}

TEST_F(CoreNativeBehaviourTest, TheDevicesClockMayBeChanged) {
  TestCore<Silent> core;
  pass(1);
  // The wall clock goes back a day after the core has already been running. The queue must still
  // be drained within the next half second, not when the old time is reached again.
  base::Clock::setWall(base::Clock::unixSeconds() - 86'400);
  CoreNativeBehaviour::waitForSeconds(2, note(2));
  CoreNativeBehaviour::run(note(1));
  pass(0.5f);
  EXPECT_THAT(ran, ElementsAre(1)) << "back: nothing waits a day longer";
  base::Clock::setWall(base::Clock::unixSeconds() - 86'400);
  // The timer of 2 s has now waited 0.5 + 1.3 = 1.8 s, in spite of the second jump back. The next
  // 0.3 s makes it 2.1 s and it runs.
  pass(1.3f);
  EXPECT_EQ(ran.size(), 1u);
  pass(0.3f);
  EXPECT_THAT(ran, ElementsAre(1, 2));
  CoreNativeBehaviour::waitForSeconds(3000, note(3));
  // A jump forward does count: 3600 s is more than the 3000 s asked for, so the timer is due at
  // once.
  base::Clock::setWall(base::Clock::unixSeconds() + 3600);
  pass(0.05f);
  EXPECT_THAT(ran, ElementsAre(1, 2, 3)) << "forward: it is due";
}

TEST_F(CoreNativeBehaviourTest, AnActionMayEndTheCore) {
  auto core = std::make_unique<TestCore<Silent>>();
  // The first timer destroys the core while its timers are being run. The second, due at the same
  // moment, must not run any more, nor may it turn up in the next core.
  CoreNativeBehaviour::waitForSeconds(0, [&] { core.reset(); });
  CoreNativeBehaviour::waitForSeconds(0, note(1));
  pass(1);
  EXPECT_THAT(ran, ElementsAre());
  TestCore<Silent> next;
  CoreNativeBehaviour::run(note(2));
  pass(1);
  EXPECT_THAT(ran, ElementsAre(2));
}

TEST_F(CoreNativeBehaviourTest, OnlyWholeMessagesReachTheHub) {
  struct Listener : components::BaseComp {
    using BaseComp::BaseComp;
    // The component number is not among the arguments, so the 6 is written in to match the "co" of
    // the messages sent below.
    void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override {
      heard.push_back({6, command, reqId, arg1, arg2, data});
    }
    std::vector<Message> heard;
  };
  struct Core : TestCore<Silent> {
    std::unique_ptr<components::BaseComp> getCustComponent(int comp, NComm& nc) override {
      return std::make_unique<Listener>(comp, nc);
    }
  } core;
  CoreNativeBehaviour* behaviour = core.getNComm().getBH();
  // Each text has one flaw: empty, not an object, "d" or "a1" missing, 1.0 where a whole number is
  // needed, 2^32 in a 32-bit field, or a list as "d". A null "d" is fine, a missing one is not.
  for (const char* broken :
       {"", "7", "[]", R"({"co":6,"c":1,"r":1,"a1":1,"a2":1})", R"({"co":6,"c":1,"r":1,"a2":1,"d":null})",
        R"({"co":6,"c":1,"r":1.0,"a1":1,"a2":1,"d":null})", R"({"co":6,"c":1,"r":1,"a1":1,"a2":4294967296,"d":null})",
        R"({"co":6,"c":1,"r":1,"a1":1,"a2":1,"d":[]})"}) {
    // Cleared each time, so that every text must produce its own log line.
    log.clear();
    behaviour->onNativeMessage(broken);
    EXPECT_THAT(log, HasSubstr("unreadable native message")) << broken;
  }
  behaviour->onNativeMessage(R"({"co":6,"c":2,"r":3,"a1":-4,"a2":2147483647,"d":null})");
  // The order of the keys does not matter. The 1 in the expected list is an int64_t because the
  // parser gives whole numbers that kind.
  behaviour->onNativeMessage(R"({"d":{"k":[1]},"a2":5,"a1":4,"r":3,"c":2,"co":6})");
  EXPECT_THAT(static_cast<Listener&>(core.getCust()).heard,
              ElementsAre(Message{6, 2, 3, -4, 2147483647, nullptr},
                          Message{6, 2, 3, 4, 5, Json::object({{"k", Json::list({int64_t{1}})}})}));
}

// --- requests over the web, against a real server ---

class WebRequestTest : public CoreNativeBehaviourTest {
 protected:
  // The pages use the server member only when a request arrives, by which time it is constructed.
  // The certificate is then handed to Http, without which requests to this server would fail.
  WebRequestTest()
      : server("IP:127.0.0.1", [this](httplib::Server& pages) {
          pages.Get("/who", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("X-Who"), "text/plain");
          });
          pages.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("Content-Type") + "|" + request.body, "text/plain");
          });
          pages.Get("/silent", [this](const httplib::Request&, httplib::Response&) { server.silence(); });
          pages.Get("/endless", [this](const httplib::Request&, httplib::Response& r) { server.talkForever(r); });
        }) {
    server.writeCertificate(file);
    base::Http::setExtraCertificates(file);
  }
  ~WebRequestTest() override {
    // Both settings belong to the process, not to this fixture, and would otherwise carry over
    // into later tests.
    base::Http::setExtraCertificates("");
    base::Http::setSilenceLimit(15);
  }
  // The bytes, or "!" and the error, of the one answer that must come.
  std::string answer() {
    pass(0.1f);
    EXPECT_EQ(answers.size(), 1u);
    // The list is emptied as it is read, so the next call again expects exactly one entry.
    return answers.empty() ? "" : std::exchange(answers, {}).front();
  }
  WebResult result() {
    return [this](const Text& bytes, const Text& error) {
      // Exactly one of the two is set: bytes on success, an error on failure.
      EXPECT_NE(bytes.has_value(), error.has_value());
      answers.push_back(bytes ? *bytes : "!" + *error);
    };
  }

  std::string file = game.app.dataFolder() + "server.pem";
  TlsServer server;
  std::vector<std::string> answers;
};

TEST_F(WebRequestTest, AnswersAndErrorsComeOnce) {
  TestCore<Silent> core;
  core.wwwRequest(server.url("/who"), {}, {{"X-Who", "soldier"}}, result());
  EXPECT_EQ(answer(), "soldier");
  // /echo is served for POST only and /who for GET only, so the body argument decides the method.
  // A plain text is encoded as a whole, whereas fields keep their "=" and "&" and the order given.
  core.wwwRequest(server.url("/echo"), "a b&c", {}, result());
  EXPECT_EQ(answer(), "application/x-www-form-urlencoded|a%20b%26c");
  core.wwwRequest(server.url("/echo"), Fields{{"z", "1 2"}, {"a", "&"}}, result());
  EXPECT_EQ(answer(), "application/x-www-form-urlencoded|z=1%202&a=%26");

  core.wwwRequest(server.url("/missing"), std::nullopt, result());
  EXPECT_EQ(answer(), "!HTTP status 404");
  core.wwwRequest(server.url("/endless"), std::nullopt, result());
  EXPECT_THAT(answer(), HasSubstr("!"));
  base::Http::setSilenceLimit(0.2);
  core.wwwRequest(server.url("/silent"), std::nullopt, result());
  EXPECT_THAT(answer(), HasSubstr("!"));
  // This comes last because the server is no longer accepted from here on, and even /who ends in
  // an error.
  base::Http::setExtraCertificates("");
  core.wwwRequest(server.url("/who"), std::nullopt, result());
  EXPECT_THAT(answer(), HasSubstr("!"));
}

TEST_F(WebRequestTest, AfterTheEndNobodyIsAnswered) {
  auto core = std::make_unique<TestCore<Silent>>();
  core->wwwRequest(server.url("/who"), std::nullopt, result());
  // The core ends while the request is on its way. The callback must then stay silent, since its
  // owner may be gone.
  core.reset();
  pass(0.1f);
  EXPECT_THAT(answers, ElementsAre());
}

}  // namespace
}  // namespace NativeComm
