#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

enum class LevelSelectButtonState { Unlocked = 0, UnlockedAndFocused = 1, UnlockedAndIncomplete = 2, Locked = 3 };

// Makes the latest level's button pulse now and then.
class UILevelButtonShaker : public engine::Component {
 public:
  static constexpr float ANIMATION_DURATION = 0.3f, SHAKER_MIN_DELAY = 3, SHAKER_MAX_DELAY = 6;

  void StartShakeAnimation();
  void StopShakeAnimation();  // a pulse under way ends by itself
  engine::Sequence AnimateRewardImage(Action completeCB);

 private:
  friend void describe(engine::Type<UILevelButtonShaker>& type);
  engine::Routine Shake();
  engine::Image* buttonBgrImage_ = nullptr;
  engine::RoutineHandle shake_;
};

// The stars under a level's button.
class UILevelSelectButtonStars : public engine::Component {
 public:
  void PopulateWithStars(int stars);  // the row stays hidden
  void SetEmptyStateColor(engine::Color color) { emptyStateColor_ = color; }

 private:
  friend void describe(engine::Type<UILevelSelectButtonStars>& type);
  engine::Color emptyStateColor_;
};

// A level's numbered button on the map and in the lists.
class UILevelSelectButton : public engine::Component {
 public:
  static constexpr float STATE_CHANGE_DURATION = 0.3f;

  void SetColors(engine::Color textColor, engine::Color disabledColor);
  engine::Sequence Initialize(LevelSelectButtonState state, bool isLatestLevel, bool isInstant, int levelIx, int stars);
  engine::Sequence UpdateState(LevelSelectButtonState state, float stateChangeDuration);
  UILevelButtonShaker* Shaker() const { return shaker_; }  // may be none
  KTV::TweenButton* TweenButton() const { return tweenButton_; }

  void onDisable() override;

 private:
  friend void describe(engine::Type<UILevelSelectButton>& type);
  UILevelSelectButtonStars* levelStars_ = nullptr;
  engine::Color defaultBackgroundColor_, focusedBackgroundColor_;
  engine::Image* backgroundImage_ = nullptr;
  KTV::TweenButton* tweenButton_ = nullptr;
  engine::Label* levelText_ = nullptr;
  UILevelButtonShaker* shaker_ = nullptr;
  engine::Sequence stateChangeSequence_;
  engine::Color lockedStateColor_, normalTextColor_;
};

// Three stars, as many of them lit as were won.
class UIStarReplayContainer : public engine::Component {
 public:
  void PopulateWithStars(int stars);

 private:
  friend void describe(engine::Type<UIStarReplayContainer>& type);
  engine::Image *star1_ = nullptr, *star2_ = nullptr, *star3_ = nullptr;
  engine::Picture *onSprite_ = nullptr, *offSprite_ = nullptr;
};

}  // namespace KTV
