#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "game/framework/analytics/KTVAnalytics.h"

namespace KTV {

// The game's analytics: one operation for each thing worth knowing. One lives for the whole process.
class DuskmarrowAnalytics : public KTVAnalytics {
 public:
  enum class TutorialStep {
    STEP_MOVE_CONTROL = 1,
    STEP_WEAPON1_CONTROL = 2,
    STEP_WEAPON2_CONTROL = 3,
    STEP_GEAR_CONTROL = 4,
  };

  static engine::Only<DuskmarrowAnalytics> Instance() { return {}; }

  void OnTutorialComplete();
  void OnTutorialStepComplete(TutorialStep tutorialStep);
  void OnTutorialDeath(Level& part, EnemyAsset* enemyAsset);  // the killer may be unknown
  void OnLevelCompleted(World& world, Level& level, const kvlib::Text& diff, const kvlib::Text& gt_group);
  void OnLevelFailed(World& world, Level& level, EnemyAsset* enemyAsset, const kvlib::Text& diff,
                     const kvlib::Text& gt_group);
  void OnChestAdWatched();
  void OnChestOpenWithGems(int crystals);
  void LogOpenedFromNotification(const std::string& param);
  void LogNotificationScheduled(const std::string& param);

  bool LogAmmoOffered = false;
  bool LogUpgradeOffered = false;

  void onCreate() override;

 private:
};

}  // namespace KTV
