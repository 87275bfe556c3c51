#pragma once

#include <string>

#include "engine/core/Only.h"
#include "ui/framework/UIInstanceBase.h"
#include "ui/framework/UIScreenManagerMain.h"

namespace KTV {

// The way to the screens of the hub and their popups:
//
//   uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIStoreScreen>(), UIStoreScreenData(...),
//   true);
class UIInstanceMain : public UIInstanceBase {
 public:
  static constexpr const char *PURCHASE_HOME_LOCATION = "home", *PURCHASE_STORE_LOCATION = "store",
                              *PURCHASE_GAME_OVER_LOCATION = "gm", *PURCHASE_MAP_LOCATION = "map",
                              *PURCHASE_TROOPERS_LOCATION = "ts", *BASE_SCREEN_LOCATION = "bs",
                              *INVENTORY_SCREEN_LOCATION = "is";

  static inline bool isMetric = false;  // distances are shown in metres
  static inline bool isActive = false;  // the screens are ready and the hub is shown: widgets may update

  UIScreenManagerMain* Manager() const { return dynamic_cast<UIScreenManagerMain*>(UIInstanceBase::Manager()); }
  engine::Only<KTV::UINotificationManager> UINotificationManager() const { return {}; }
  engine::Only<KTV::UIInAppManager> UIInAppManager() const { return {}; }

  bool OpenDailyScreenOnLaunch = false;

  std::string GetPurchaseLocation() const;  // one of the constants, by the screens that are open
  bool CanShowMissionReward() const;
  void UpdateChestsAlpha(float alpha, float duration) const;  // of the home screen and the timelines
  void UnloadMap() const;                                     // whichever there is
  static std::string ConvertNumberTOK(int num);               // 9,999 and 10K

 private:
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
};

}  // namespace KTV
