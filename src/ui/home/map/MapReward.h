#pragma once

#include <memory>

#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace kvlib {
class LevelCompletedMapReward;
}

namespace KTV {

// A reward that lies on the world map, with a word about it.
class MapReward : public engine::Component {
 public:
  using Reward = std::shared_ptr<kvlib::LevelCompletedMapReward>;
  static constexpr float ANIMATION_DURATION = 0.1f;

  virtual void Initalize(Reward mapReward);
  void PrepareForZoom();  // hides the words
  engine::Sequence AnimateRewardImage(Action completeCB);
  const Reward& GCoreMapReward() const { return mapReward_; }
  engine::CanvasGroup* CanvasGroup() const { return canvasGroup_; }

  void onStart() override;

 protected:
  friend void describe(engine::Type<MapReward>& type);
  engine::Image* rewardImage_ = nullptr;
  engine::Label* rewardText_ = nullptr;  // may be none
  engine::LocalText rewardTextMsg_;
  engine::CanvasGroup* canvasGroup_ = nullptr;

 private:
  Reward mapReward_;
};
void describe(engine::Type<MapReward>& type);

// The picture that flies for gold and crystals.
class MapCurrencyRewardAnim : public engine::Component {
 public:
  engine::Image* RewardImage() const { return rewardImage_; }
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }

 private:
  friend void describe(engine::Type<MapCurrencyRewardAnim>& type);
  engine::Image* rewardImage_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
};

// Makes a place where a reward lies pulse now and then.
class MapRewardShaker : public engine::Component {
 public:
  static constexpr float ANIMATION_DURATION = 0.3f;

  void StartShakeAnimation();
  void StopShakeAnimation() { stop(repeat_); }  // a pulse under way ends by itself
  engine::Sequence AnimateRewardImage(Action completeCB);

 private:
  engine::Routine Repeat();
  engine::RoutineHandle repeat_;
};

}  // namespace KTV
