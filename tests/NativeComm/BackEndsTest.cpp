/*
 * Runs the platform layer against several back-ends. The simulator answers by itself, at once or
 * after some frames; the Android bridge is tested with a fake static method that receives messages
 * as text; a recording OSX back-end shows that native messages wait for a frame. Callbacks write
 * short texts into a list, so a single comparison checks both the answers and their order.
 */
#include "NativeComm/Android.h"
#include "NativeComm/BackEnds.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "tests/NativeComm/BridgeGame.h"

namespace NativeComm {
namespace {

using components::GameLib;
using components::Store;
using testing::ElementsAre;
using testing::IsEmpty;

// --- the stand-in for the native side ---

class SimulatorTest : public BridgeGame {
 protected:
  std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
  // Declared before core and so destroyed after it: callbacks that core still holds never outlive
  // the list.
  std::vector<std::string> heard;
  TestCore<Simulator> core;
};

TEST_F(SimulatorTest, TheStoreFailsFirst) {
  Store& store = core.getStore();
  store.initListener([this](const auto& tr) { heard.push_back(*tr->productId + std::to_string(tr->state)); }, nullptr);
  // The first round gets the failures and the second the successes, from the same store object.
  for (int i = 0; i < 2; ++i) {
    store.getStoreAvailability([this](bool on) { heard.push_back(on ? "open" : "closed"); });
    store.pay({"gems", "$1", 2});
    store.getProducts(
        {{2, "x.d_set"}, {1, "y"}}, [this](const auto& list) { heard.push_back(list.at(1)->price); },
        [this] { heard.push_back("no list"); });
    // Only one of the three answers may have come by now; the other two need the next two seconds.
    pass(1.8f);
    EXPECT_EQ(heard.size(), 1u) << "the store takes its time";
    pass(2);
    EXPECT_THAT(takeHeard(), i == 0 ? ElementsAre("closed", "gems2", "no list") : ElementsAre("open", "gems1", "$13"));
  }
}

TEST_F(SimulatorTest, AnAdEndsWithItsReward) {
  core.getAds().setRewardAdShowCB([this](bool on, bool reward) {
    heard.push_back(on ? "on" : reward ? "reward" : "-");
  });
  core.getAds().loadReward();
  EXPECT_TRUE(core.getAds().showReward());
  // The ad reports that it is showing within the call itself, before any frame has passed.
  EXPECT_THAT(takeHeard(), ElementsAre("on"));
  pass(2.1f);
  EXPECT_THAT(takeHeard(), ElementsAre("reward"));
}

TEST_F(SimulatorTest, PagesOfScores) {
  const auto ask = [&](bool friends, int skip, int limit) {
    core.getGameLib().getScores("l", friends, skip, limit, [this](bool ok, bool more, const auto& list) {
      heard.push_back(ok ? std::to_string(list->size()) + (more ? "+" : "") : "no");
    });
  };
  ask(false, 0, 10);
  ask(false, 30, 5);
  ask(true, 10, 0);
  ask(true, 10, 0);
  ask(false, 100, 5);
  ask(false, 30, INT_MAX);
  // The simulator has 32 scores, so skipping 30 leaves 2 and skipping 10 with limit 0, which means
  // no limit, leaves 22. The first question about friends fails and the same one then succeeds.
  // INT_MAX checks that skip plus limit doesn't overflow.
  EXPECT_THAT(heard, ElementsAre("10+", "2", "no", "22", "0", "2"));
}

TEST_F(SimulatorTest, SignInAndPicture) {
  core.getGameLib().initLogin([this](int status, auto&&...) { heard.push_back(std::to_string(status)); }, 1, 3);
  core.getGameLib().authenticateUser();
  core.getGameLib().authenticateUser();
  EXPECT_THAT(heard, ElementsAre("3", "2", "1"));
  // A PNG file begins with one non-text byte, so its letters start at index 1.
  EXPECT_EQ(core.getGameLib().getUserInfo()->photo->substr(1, 3), "PNG");
  EXPECT_EQ(log, "");
}

// --- the plug-in of phones, as the other end of texts ---

class AndroidTest : public BridgeGame {
 protected:
  AndroidTest() : BridgeGame(Runtime::Player::Android) {}
  // findClass is static and its lambda captures this fixture, so it must be cleared before the
  // fixture is gone.
  ~AndroidTest() override { AndroidNativeComm::findClass = nullptr; }
  std::vector<std::string> calls;
};

TEST_F(AndroidTest, MessagesCrossAsTexts) {
  // Set before the core is built, so the core finds the fake whenever it looks for the class.
  AndroidNativeComm::findClass = [this](const char* name) -> AndroidNativeComm::CallStaticMethod {
    EXPECT_STREQ(name, "com.kestrova.droidlink.DroidLink");
    return [this](const char* method, int component, int command, int reqId, int arg1, int arg2,
                  const std::string* text) {
      calls.push_back(method + std::to_string(component) + "," + std::to_string(command) + "," + std::to_string(reqId) +
                      "," + std::to_string(arg1) + "," + std::to_string(arg2) + " " + (text ? *text : "none"));
    };
  };
  BaseCore core(false);
  core.getGameLib().getScores("\xC3\xA9", false, 1, 2, [this](bool, bool, const auto& list) {
    calls.push_back(std::to_string(list->at(0).score));
  });
  core.getMisc().askConfirmOnDemand();
  // The answer has its own command number, 24 for the question 25; r carries the request id 1 that
  // leads it to the right callback.
  core.getNComm().getBH()->onNativeMessage(R"({"co":1,"c":24,"r":1,"a1":1,"a2":0,"d":{"l":[{"s":9}]}})");
  // The digit right after onMessage is the component. The accented letter crosses as an escape,
  // which keeps the text ASCII. A message without a callback has request id 0, and one without
  // data passes a null text.
  EXPECT_THAT(calls, ElementsAre(R"(onMessage1,25,1,1,2 {"l":"\u00E9","f":""})", "onMessage4,26,0,0,0 none", "9"));
}

TEST_F(AndroidTest, WithoutThePlugInTheGameGoesOn) {
  for (const bool throws : {true, false}) {
    AndroidNativeComm::findClass = nullptr;
    // An int isn't a std::exception, so only a handler that catches everything survives it. The
    // other round has no lookup at all.
    if (throws) AndroidNativeComm::findClass = [](const char*) -> AndroidNativeComm::CallStaticMethod { throw 1; };
    BaseCore core(false);
    core.getMisc().showToast("nobody sees it");
  }
  EXPECT_EQ(log, "");
}

TEST_F(AndroidTest, MessagesFromOtherThreadsWaitForTheMainOne) {
  TestCore<Recording<OSX>> core;
  core.getMisc().checkUpgraded([this](bool on) { calls.push_back(on ? "upgraded" : "same"); });
  // onMessage merely queues the text. The callback runs during a later frame, so it mustn't have
  // been called right after this line.
  core.native().onMessage(base::parseJson(R"({"co":4,"c":1,"r":1,"a1":1,"a2":0,"d":null})"));
  EXPECT_THAT(calls, IsEmpty());
  pass(0.3f);
  EXPECT_THAT(calls, ElementsAre("upgraded"));
}

TEST(BackEndChoiceTest, OnePlatformHasNone) {
  // There is no fixture here, so the test brings its own running game for the core.
  TestGame game;
  BaseCore core(true);
  EXPECT_THROW(NComm::initInstance(core, NComm::Platform::Tizen, true), std::runtime_error);
  EXPECT_THROW(NComm::initInstance(core, static_cast<NComm::Platform>(8), true), std::runtime_error);
}

}  // namespace
}  // namespace NativeComm
