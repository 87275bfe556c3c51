#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class Image;
class Label;
class UiRect;
}  // namespace engine

namespace KTV {

class FingerAnimationData;

enum class FingerTutorialAnimationType {
  NONE = 0,
  MOVE_ANIM,
  AIM_ANIM,
  AUTO_AIM_ANIM,
  GEAR_ANIM,
  JUMP_ANIM,
  AUTO_AIM_ANIM_RAPIDLY,
};
void describe(engine::Enum<FingerTutorialAnimationType>& names);

enum class FingerPosition { LEFT = 0, RIGHT = 1 };  // the side from which the hand comes
void describe(engine::Enum<FingerPosition>& names);

struct TutorialFingerData {
  FingerTutorialAnimationType fingerAnimType = FingerTutorialAnimationType::NONE;
  FingerAnimationData* animData = nullptr;
  FingerPosition fingerPosition = FingerPosition::LEFT;
};
void describe(engine::Type<TutorialFingerData>& type);

// A drawn hand that presses a control and slides, again and again. What it presses may move along.
class TutorialFingerAnimation : public engine::Component {
 public:
  void PlayTutorialAnimation(FingerTutorialAnimationType type);  // one that plays goes on
  void StopTutorialAnimation();
  void AnimateHandTap(float initalDealy) { AnimateWithAnimData(initalDealy, *animData_); }
  engine::UiRect& UiRect() const { return *uiRect_; }

 protected:
  friend void describe(engine::Type<TutorialFingerAnimation>& type);
  virtual void AnimateWithAnimData(float initalDealy, const FingerAnimationData& currentAnimData);

 private:
  void choose(FingerTutorialAnimationType type);
  void showCaption();
  void resetStartValues(const FingerAnimationData& data);
  void startLoop(float initialDelay);
  engine::UiRect* uiRect_ = nullptr;
  std::vector<TutorialFingerData> tutorialFingerData_;
  engine::Image* handImage_ = nullptr;
  engine::UiRect* imageContainer_ = nullptr;  // holds what moves along
  engine::Label* descText_ = nullptr;
  float leftPosX_ = 0, leftRotZ_ = 0, rightPosX_ = 0, rightRotZ_ = 0;

  engine::Tween delayTween_;
  engine::Sequence animation_;
  engine::Image* spawnedImage_ = nullptr;
  FingerTutorialAnimationType animationType_ = FingerTutorialAnimationType::NONE;
  FingerAnimationData* animData_ = nullptr;
};
void describe(engine::Type<TutorialFingerAnimation>& type);

// A hand with ways of its own for both sides.
class AimTutorialFingerAnimation : public TutorialFingerAnimation {
 private:
  friend void describe(engine::Type<AimTutorialFingerAnimation>& type);
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
};

// Plays a hint's data as soon as it is there: for whoever designs one.
class FingerTestAnimation : public engine::Component {
 public:
  void onStart() override;

 private:
  friend void describe(engine::Type<FingerTestAnimation>& type);
  void animate(float initialDelay);
  engine::Image* handImage_ = nullptr;
  FingerAnimationData* animData_ = nullptr;
};

}  // namespace KTV
