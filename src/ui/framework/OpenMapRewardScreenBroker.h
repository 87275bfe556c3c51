/*
 * Declares a broker whose DoOpen chooses FlyChest or FlyCurrency, both of which go through Start
 * and then Land.
 */
#pragma once

#include "engine/core/Only.h"
#include "ui/framework/ScreenBrokerBase.h"

namespace engine {
class Camera;
}
namespace kvlib {
class LevelCompletedMapReward;
}

namespace KTV {

// Flies a reward of the world map into the screen that shows it.
class OpenMapRewardScreenBroker : public ScreenBrokerBase<MapReward> {
 public:
  // Has to come before the first opening, because DoOpen uses the camera without asking whether
  // there is one.
  void Initalize(engine::Camera* mapCamera);

 protected:
  void DoOpen(ScreenAnimated* fromScreen) override;

 private:
  friend void describe(engine::Type<OpenMapRewardScreenBroker>& type);
  using Reward = std::shared_ptr<kvlib::LevelCompletedMapReward>;
  void FlyChest(const Reward& reward, engine::Vec3 from);
  void FlyCurrency(const Reward& reward, const MapCurrencyRewardAnim& original, engine::Vec3 from);
  float Duration() const;
  // The data is built by the caller, since it holds a pointer to the kind of object that flies.
  void Start(engine::Object& what, engine::Vec3 from, std::any data);
  void Land(engine::Object& what, engine::Tween growth);

  MapCurrencyRewardAnim* crystalsMapReward_ = nullptr;  // templates
  MapCurrencyRewardAnim* goldMapReward_ = nullptr;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  base::Ref<ScreenAnimated> fromScreen_;
  base::Ref<engine::Camera> mCamera_;
};

}  // namespace KTV
