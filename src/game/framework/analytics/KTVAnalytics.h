#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "game/framework/analytics/AnalyticsSink.h"

namespace KTV {

// Wraps each kind of analytics event and adds the build's version to its data. Sends nothing on the platform `Other`.
class KTVAnalytics : public engine::Component {
 public:
  using EventData = AnalyticsSink::EventData;

  void TutorialCompleted(const std::string& tutorialName, EventData* eventData);
  void TutorialStart(const std::string& tutorialName);
  void LevelComplete(const std::string& levelID, int index, EventData* eventData);
  void LevelComplete(const std::string& levelID, EventData* eventData);
  void LevelFail(const std::string& levelID, int index, EventData* eventData);
  void GameStart(EventData* eventData);
  void GameOver(const std::string& levelID, EventData* eventData);
  void AchievementEarned(const std::string& achievementID, EventData* eventData);
  void SocialShare(const std::string& shareType, const std::string& socialNetwork, EventData* eventData);
  void SocialShareAccept(const std::string& shareType, const std::string& socialNetwork, EventData* eventData);
  void OnAdCompleted(bool rewarded, const std::string& adProvider);
  void OnAdCanceled(const std::string& adProvider);
  void OnAdOffered();
  void OnAdButtonClicked(const std::string& placementId, const std::string& adProvider, EventData* eventData);
  void LogEvent(const std::string& eventName, EventData* eventData);  // may be none
  void OnAppLaunch(EventData* eventData);
  void OnAppExit(EventData* eventData);

  static void AddDefaultComponents(EventData& d);
  static std::string GetVersion();
  static bool IsPlayingInEditor();  // or on a platform without a service

  void onDestroy() override;

 protected:
  EventData eventData;  // of the last event; cleared before each one

 private:
  static void send(const std::string& kind, const EventData& about, EventData* eventData);
};

}  // namespace KTV
