#pragma once

#include "ui/framework/ScreenBrokerBase.h"

namespace engine {
class Camera;
}

namespace KTV {

// Flies a reward of the world map into the screen that shows it.
class OpenMapRewardScreenBroker : public ScreenBrokerBase<MapReward> {
 public:
  void Initalize(engine::Camera* mapCamera);

 protected:
  void DoOpen(ScreenAnimated* fromScreen) override;

 private:
  friend void describe(engine::Type<OpenMapRewardScreenBroker>& type);
  CameraStatistics* cameraStats_ = nullptr;
  MapCurrencyRewardAnim* crystalsMapReward_ = nullptr;  // templates
  MapCurrencyRewardAnim* goldMapReward_ = nullptr;
  UIChestSpawner* uiChestSpawner_ = nullptr;
  base::Ref<ScreenAnimated> fromScreen_;
  base::Ref<engine::Camera> mCamera_;
};

}  // namespace KTV
