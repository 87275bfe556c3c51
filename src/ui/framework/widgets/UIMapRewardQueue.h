#pragma once

#include <deque>

#include "base/Handle.h"
#include "ui/framework/Types.h"

namespace KTV {

// Plays the rewards of the world map one after the other.
class UIMapRewardQueue {
 public:
  static void ShowMapReward(OpenMapRewardScreenBroker* mapRewardScreenBroker, UIInstanceMain* uIInstanceMain,
                            MapReward* mapReward);
  static void OnMapRewardAnimationCompleted();
  static void OnCloseChestsScreen();

 private:
  static inline OpenMapRewardScreenBroker* storedMapRewardScreenBroker_ = nullptr;
  static inline UIInstanceMain* storedUIInstace_ = nullptr;
  static inline std::deque<base::Ref<MapReward>> pendingMapRewards_;
  static inline bool animationRunning_ = false;
  static inline bool isChestAnimationRunning_ = false;
};

}  // namespace KTV
