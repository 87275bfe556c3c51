#include <gmock/gmock.h>

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "tests/GCore/CoreGame.h"
#include "tests/GCore/Phone.h"

using KTV::AnalyticsSink;
using KTV::DuskmarrowAnalytics;
using testing::ElementsAre;

namespace {

std::string text(const AnalyticsSink::EventData& data) {
  std::string result;
  for (const auto& [key, value] : data) result += " " + key + "=" + base::writeJson(value);
  return result;
}

struct Notes : AnalyticsSink {
  explicit Notes(std::vector<std::string>& lines) : lines(lines) {}
  void sendStandard(const std::string& kind, const EventData& about, const EventData* data) override {
    lines.push_back(kind + text(about) + " |" + (data ? text(*data) : " nothing"));
  }
  void sendCustom(const std::string& name, const EventData* data) override {
    lines.push_back(name + " |" + (data ? text(*data) : " nothing"));
  }
  void sendPurchase(const std::string& productId, double, const std::string&, const std::optional<std::string>&,
                    const std::optional<std::string>&) override {
    lines.push_back(productId);
  }
  void flush() override { lines.push_back("flush"); }
  std::vector<std::string>& lines;
};

class AnalyticsTest : public testing::Test {
 protected:
  AnalyticsTest() { AnalyticsSink::install(std::make_unique<Notes>(lines)); }
  ~AnalyticsTest() override { AnalyticsSink::install(nullptr); }
  std::vector<std::string> lines;
};

TEST_F(AnalyticsTest, EveryEventHasItsData) {
  kvlib::Phone phone;
  kvlib::CoreGame game;
  game.start(kvlib::CoreGame::Until::CoreInited);
  const std::string version = " version=" + base::writeJson(kvlib::GCore::get().getBuildVersion());
  DuskmarrowAnalytics& analytics = engine::Object::create("Analytics").add<DuskmarrowAnalytics>();
  engine::Object& second = engine::Object::create("Second");
  second.add<DuskmarrowAnalytics>();
  EXPECT_TRUE(second.isDestroyed());
  EXPECT_EQ(DuskmarrowAnalytics::Instance(), &analytics);

  KTV::World world;
  KTV::Level level;
  level.SetLevelIndex(3);
  analytics.OnTutorialComplete();
  analytics.OnTutorialStepComplete(DuskmarrowAnalytics::TutorialStep::STEP_GEAR_CONTROL);
  analytics.OnTutorialDeath(level, nullptr);
  analytics.OnLevelCompleted(world, level, "hard", std::nullopt);
  analytics.OnChestAdWatched();
  analytics.OnChestOpenWithGems(12);
  analytics.LogOpenedFromNotification("chest");
  EXPECT_THAT(
      lines,
      ElementsAre("tutorial_complete tutorial_id=\"tutorial_complete\" | after_death_xp=0" + version,
                  "tutorial_step_complete_4 |" + version,
                  "on_tutorial_death | killed_by=-1 tutorial_part=\"\"" + version,
                  "level_complete level_index=3 level_name=\"\" | gt_group=\"null\" level_diff=\"hard\"" + version,
                  "on_chest_ad_watched | nothing", "on_chest_open_gems | crystals=12" + version,
                  "notification_opened | param=\"chest\"" + version));
}

TEST_F(AnalyticsTest, ADesktopSendsNothing) {
  kvlib::CoreGame game;
  game.start(kvlib::CoreGame::Until::CoreInited);
  engine::Object::create("Analytics").add<DuskmarrowAnalytics>().OnTutorialComplete();
  EXPECT_THAT(lines, ElementsAre());
}

}  // namespace
