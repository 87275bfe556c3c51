#include "game/framework/analytics/DuskmarrowAnalytics.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"

namespace KTV {

static engine::Registered<DuskmarrowAnalytics> registered;

namespace {

int kindOf(const EnemyAsset* killer) { return killer ? static_cast<int>(killer->EnemyAssetType()) : -1; }
std::string textOf(const kvlib::Text& text) { return text.value_or("null"); }

}  // namespace

void DuskmarrowAnalytics::onCreate() {
  if (Instance() != this) return object().destroy();
  object().keepAcrossLoads();
}

void DuskmarrowAnalytics::OnTutorialComplete() {
  eventData = {{"after_death_xp", 0}};
  TutorialCompleted("tutorial_complete", &eventData);
}

void DuskmarrowAnalytics::OnTutorialStepComplete(TutorialStep tutorialStep) {
  eventData = {};
  LogEvent("tutorial_step_complete_" + std::to_string(static_cast<int>(tutorialStep)), &eventData);
}

void DuskmarrowAnalytics::OnTutorialDeath(Level& part, EnemyAsset* enemyAsset) {
  eventData = {{"tutorial_part", part.name()}, {"killed_by", kindOf(enemyAsset)}};
  LogEvent("on_tutorial_death", &eventData);
}

void DuskmarrowAnalytics::OnLevelCompleted(World& world, Level& level, const kvlib::Text& diff,
                                           const kvlib::Text& gt_group) {
  eventData = {{"level_diff", textOf(diff)}, {"gt_group", textOf(gt_group)}};
  LevelComplete(world.getId(), level.LevelIndex(), &eventData);
}

void DuskmarrowAnalytics::OnLevelFailed(World& world, Level& level, EnemyAsset* enemyAsset, const kvlib::Text& diff,
                                        const kvlib::Text& gt_group) {
  if (level.IsComplete()) return;
  eventData = {{"killed_by", kindOf(enemyAsset)}, {"level_diff", textOf(diff)}, {"gt_group", textOf(gt_group)}};
  LevelFail(world.getId(), level.LevelIndex(), &eventData);
}

void DuskmarrowAnalytics::OnChestAdWatched() { LogEvent("on_chest_ad_watched", nullptr); }

void DuskmarrowAnalytics::OnChestOpenWithGems(int crystals) {
  eventData = {{"crystals", crystals}};
  LogEvent("on_chest_open_gems", &eventData);
}

void DuskmarrowAnalytics::LogOpenedFromNotification(const std::string& param) {
  eventData = {{"param", param}};
  LogEvent("notification_opened", &eventData);
}

void DuskmarrowAnalytics::LogNotificationScheduled(const std::string& param) {
  eventData = {{"param", param}};
  LogEvent("notification_scheduled", &eventData);
}

}  // namespace KTV
