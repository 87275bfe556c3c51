#include "game/framework/analytics/KTVAnalytics.h"

#include "GCore/core/GCore.h"

namespace KTV {

bool KTVAnalytics::IsPlayingInEditor() {
  return kvlib::GCore::get().getPlatform() == NativeComm::NComm::Platform::Other;
}

std::string KTVAnalytics::GetVersion() { return kvlib::GCore::get().getBuildVersion(); }

void KTVAnalytics::AddDefaultComponents(EventData& d) { d.emplace("version", GetVersion()); }

void KTVAnalytics::send(const std::string& kind, const EventData& about, EventData* eventData) {
  AnalyticsSink* sink = AnalyticsSink::get();
  if (!sink || IsPlayingInEditor()) return;
  if (eventData) AddDefaultComponents(*eventData);
  sink->sendStandard(kind, about, eventData);
}

void KTVAnalytics::TutorialCompleted(const std::string& tutorialName, EventData* eventData) {
  send("tutorial_complete", {{"tutorial_id", tutorialName}}, eventData);
}

void KTVAnalytics::TutorialStart(const std::string& tutorialName) {
  send("tutorial_start", {{"tutorial_id", tutorialName}}, nullptr);
}

void KTVAnalytics::LevelComplete(const std::string& levelID, int index, EventData* eventData) {
  send("level_complete", {{"level_name", levelID}, {"level_index", index}}, eventData);
}

void KTVAnalytics::LevelComplete(const std::string& levelID, EventData* eventData) {
  send("level_complete", {{"level_name", levelID}}, eventData);
}

void KTVAnalytics::LevelFail(const std::string& levelID, int index, EventData* eventData) {
  send("level_fail", {{"level_name", levelID}, {"level_index", index}}, eventData);
}

void KTVAnalytics::GameStart(EventData* eventData) { send("game_start", {}, eventData); }

void KTVAnalytics::GameOver(const std::string& levelID, EventData* eventData) {
  send("game_over", {{"level_name", levelID}}, eventData);
}

void KTVAnalytics::AchievementEarned(const std::string& achievementID, EventData* eventData) {
  send("achievement_unlocked", {{"achievement_id", achievementID}}, eventData);
}

void KTVAnalytics::SocialShare(const std::string& shareType, const std::string& socialNetwork, EventData* eventData) {
  send("social_share", {{"share_type", shareType}, {"social_network", socialNetwork}}, eventData);
}

void KTVAnalytics::SocialShareAccept(const std::string& shareType, const std::string& socialNetwork,
                                     EventData* eventData) {
  send("social_share_accept", {{"share_type", shareType}, {"social_network", socialNetwork}}, eventData);
}

void KTVAnalytics::OnAdCompleted(bool rewarded, const std::string& adProvider) {
  send("ad_complete", {{"rewarded", rewarded}, {"network", adProvider}}, nullptr);
}

void KTVAnalytics::OnAdCanceled(const std::string& adProvider) {
  send("ad_skip", {{"rewarded", false}, {"network", adProvider}}, nullptr);
}

void KTVAnalytics::OnAdOffered() { send("ad_offer", {{"rewarded", false}}, nullptr); }

void KTVAnalytics::OnAdButtonClicked(const std::string& placementId, const std::string& adProvider,
                                     EventData* eventData) {
  send("ad_start", {{"rewarded", false}, {"network", adProvider}, {"placement_id", placementId}}, eventData);
}

void KTVAnalytics::LogEvent(const std::string& eventName, EventData* eventData) {
  AnalyticsSink* sink = AnalyticsSink::get();
  if (!sink || IsPlayingInEditor()) return;
  if (eventData) AddDefaultComponents(*eventData);
  sink->sendCustom(eventName, eventData);
}

void KTVAnalytics::OnAppLaunch(EventData* eventData) { LogEvent("app_launch", eventData); }

void KTVAnalytics::OnAppExit(EventData* eventData) { LogEvent("app_exit", eventData); }

void KTVAnalytics::onDestroy() {
  if (AnalyticsSink* sink = AnalyticsSink::get()) sink->flush();
}

}  // namespace KTV
