#pragma once

#include <memory>

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace kvlib {
class LevelCompletedMapReward;
}

namespace KTV {

// A reward that lies on the world map. Still without the kinds' own looks.
class MapReward : public engine::Component {
 public:
  using Reward = std::shared_ptr<kvlib::LevelCompletedMapReward>;
  static constexpr float ANIMATION_DURATION = 0.1f;

  virtual void Initalize(Reward mapReward) { mapReward_ = std::move(mapReward); }
  engine::Sequence AnimateRewardImage(Action completeCB);
  const Reward& GCoreMapReward() const { return mapReward_; }

 private:
  friend void describe(engine::Type<MapReward>& type);
  engine::Image* rewardImage_ = nullptr;
  Reward mapReward_;
};

// The picture that flies for gold and crystals.
class MapCurrencyRewardAnim : public engine::Component {
 public:
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }

 private:
  friend void describe(engine::Type<MapCurrencyRewardAnim>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
};

}  // namespace KTV
