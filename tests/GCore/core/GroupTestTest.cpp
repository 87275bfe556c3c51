/*
 * Checks how the game deals with its A/B test service. The fixture hands the core a Listening
 * wrapper that writes the calls it gets into the fixture's own vector; the tests then drive the
 * core and compare what was heard. Attributes go through a static member instead, because the
 * wrapper itself now belongs to the core. The last test looks at the signing key of a plain
 * GTWrapper.
 */
#include "GCore/core/GTWrapper.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Stats.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;

// An A/B service that writes down what it is told.
class Listening : public GTWrapper {
 public:
  explicit Listening(std::vector<std::string>& heard) : heard_(heard) {}
  void init(const std::string&, bool testMode, bool requiresConsent, bool hasConsent, int timeout) override {
    heard_.push_back("init " + base::writeJson(Json::list({testMode, requiresConsent, hasConsent, timeout})));
  }
  void setGdprConsent(bool hasConsent) override { heard_.push_back(hasConsent ? "consent" : "no consent"); }
  void reward(const std::string& reward) override { heard_.push_back(reward); }
  void setAttributes(const Json& d) override { attributes = d; }
  // Static, so a test can read it without a pointer to the wrapper. It holds what the latest
  // setAttributes call brought.
  static inline Json attributes;

 private:
  std::vector<std::string>& heard_;
};

class GroupTestTest : public CoreFixture {
 protected:
  void SetUp() override {
    start(Until::StandardExecution);
    core().setGTWrapper(std::make_unique<Listening>(heard));
    core().setWorldData({worlds[0].get(), worlds[1].get()}, {});
  }
  std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
  std::vector<std::string> heard;
};

TEST_F(GroupTestTest, ASessionGoesOnAfterAShortBreak) {
  EXPECT_THAT(takeHeard(), ElementsAre("init [true,true,true,3000]"));
  // The limit is inclusive: 90 and 119 seconds away bring no message, exactly 120 brings one.
  for (const double away : {90.0, 119.0, 120.0}) {
    pause();
    base::Clock::advance(away);
    resume();
    EXPECT_EQ(takeHeard().size(), away < 120 ? 0u : 1u) << away;
  }
  core().onConsentChanged(true);
  EXPECT_THAT(takeHeard(), ElementsAre("consent")) << "as the platform says";
}

TEST_F(GroupTestTest, TheFirstAlternativeIsTheAnswerAndComesAtOnce) {
  std::string answer;
  // The answer is checked right after ask() returns, so the callback has to run inside the call.
  const auto note = [&](GTAnswer& given) { answer = given.getValue() + "/" + given.getTreatment(); };
  core().getGT().ask("lvup_cn", std::vector<std::string>{"cn3", "cn4"}, note, true);
  EXPECT_EQ(answer, "cn3/");
  core().getGT().ask("up_card", std::vector<GTAlt>{{"uads", {}}, {"ugold", {}}}, note, true);
  EXPECT_EQ(answer, "uads/");
}

TEST_F(GroupTestTest, TheServiceKnowsThePlayer) {
  core().getGT().reward("x");
  // Keys about the last level are absent, not zero, until a level has been played.
  EXPECT_FALSE(Listening::attributes.has("last_lv"));
  EXPECT_FALSE(Listening::attributes.has("nla"));
  EXPECT_EQ(Listening::attributes.get("gold"), Json(200));

  play("Act1", 0);
  core().getGT().reward("x");
  const std::pair<const char*, Json> expected[] = {
      {"stars", 3},     {"xp", 25},          {"ins_ref", ""},         {"nl", 1},
      {"wl", 1.0f},     {"curr_lv", 0},      {"curr_lv_p", 1},        {"last_lv", 0},
      {"last_lv_p", 1}, {"last_lv_c", true}, {"last_lv_d", "normal"}, {"slot_l_1", false},
      {"slot_c_2", 0},  {"ro_2_c", 0},       {"booster_arena_v", 0},  {"off_lvlu_c", 0},
      {"ad_w", 0},
  };
  for (const auto& [key, value] : expected) EXPECT_EQ(Listening::attributes.get(key), value) << key;
}

TEST_F(GroupTestTest, APhonesKeyComesFromItsPackage) {
  int questions = 0;
  GTWrapper::packageSignatures = [&](GTWrapper::SignatureQuery query) {
    ++questions;
    if (query == GTWrapper::SignatureQuery::SigningCertificates) throw std::runtime_error("an old phone");
    return std::vector<std::string>{"abc", "other"};
  };
  GTWrapper phone;
  // The first question throws and the second is answered, which makes two. The second round adds
  // none, so the key is remembered. It is the hash of the first signature in the list.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(phone.getAPKSignKey(), base::sha256Hex("abc"));
  EXPECT_EQ(questions, 2);
  GTWrapper::packageSignatures = nullptr;
  EXPECT_EQ(GTWrapper().getAPKSignKey(), GCore::settings().requestKeyText);
}

}  // namespace
}  // namespace kvlib
