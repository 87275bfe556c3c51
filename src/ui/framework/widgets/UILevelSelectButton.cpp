#include "ui/framework/widgets/UILevelSelectButton.h"

#include "base/Random.h"
#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

// --- the pulse of the latest level ---

void describe(engine::Type<UILevelButtonShaker>& type) {
  type.field("buttonBgrImage", &UILevelButtonShaker::buttonBgrImage_).fromOwnObject().required();
}
static engine::Registered<UILevelButtonShaker> shakerRegistered;

void UILevelButtonShaker::StartShakeAnimation() {
  if (!shake_ && object().isActive()) shake_ = start(Shake());
}

engine::Routine UILevelButtonShaker::Shake() {
  while (true) {
    co_await engine::seconds(base::sharedRandom().range(SHAKER_MIN_DELAY, SHAKER_MAX_DELAY));
    AnimateRewardImage({});
  }
}

void UILevelButtonShaker::StopShakeAnimation() { stop(shake_); }

engine::Sequence UILevelButtonShaker::AnimateRewardImage(Action completeCB) {
  engine::Object& background = buttonBgrImage_->object();
  const engine::Sequence pulse = engine::sequence();
  for (const float scale : {1.2f, 0.9f, 1.4f, 1.0f}) {
    pulse.append(engine::tweenScale(background, scale, ANIMATION_DURATION).ease(engine::Ease::OutQuad));
  }
  pulse.onComplete(std::move(completeCB));
  return pulse;
}

// --- stars ---

void describe(engine::Type<UILevelSelectButtonStars>& type) {
  using T = UILevelSelectButtonStars;
  type.field("emptyStateColor", &T::emptyStateColor_);
}
static engine::Registered<UILevelSelectButtonStars> starsRegistered;

void UILevelSelectButtonStars::PopulateWithStars(int) { object().setActive(false); }

void describe(engine::Type<UIStarReplayContainer>& type) {
  using T = UIStarReplayContainer;
  type.field("star1", &T::star1_).required();
  type.field("star2", &T::star2_).required();
  type.field("star3", &T::star3_).required();
  type.field("onSprite", &T::onSprite_);
  type.field("offSprite", &T::offSprite_);
}
static engine::Registered<UIStarReplayContainer> replayRegistered;

void UIStarReplayContainer::PopulateWithStars(int stars) {
  star1_->setPicture(stars >= 1 ? onSprite_ : offSprite_);
  star2_->setPicture(stars >= 2 ? onSprite_ : offSprite_);
  star3_->setPicture(stars >= 3 ? onSprite_ : offSprite_);
}

// --- the button ---

void describe(engine::Type<UILevelSelectButton>& type) {
  using T = UILevelSelectButton;
  type.field("levelStars", &T::levelStars_).fromChildren().required();
  type.field("defaultBackgroundColor", &T::defaultBackgroundColor_);
  type.field("focusedBackgroundColor", &T::focusedBackgroundColor_);
  type.field("backgroundImage", &T::backgroundImage_).fromOwnObject().required();
  type.field("tweenButton", &T::tweenButton_).fromOwnObject().required();
  type.field("levelText", &T::levelText_).fromChildren().required();
  type.field("shaker", &T::shaker_).fromChildren();
}
static engine::Registered<UILevelSelectButton> registered;

void UILevelSelectButton::SetColors(engine::Color textColor, engine::Color disabledColor) {
  lockedStateColor_ = disabledColor;
  normalTextColor_ = textColor;
  levelText_->setColor(textColor);
  levelStars_->SetEmptyStateColor(disabledColor);
}

engine::Sequence UILevelSelectButton::Initialize(LevelSelectButtonState state, bool isLatestLevel, bool isInstant,
                                                 int levelIx, int stars) {
  levelStars_->PopulateWithStars(stars);
  levelText_->setText(std::to_string(levelIx + 1));
  if (isLatestLevel && shaker_) shaker_->StartShakeAnimation();
  return UpdateState(state, isInstant ? 0 : STATE_CHANGE_DURATION);
}

engine::Sequence UILevelSelectButton::UpdateState(LevelSelectButtonState state, float stateChangeDuration) {
  stateChangeSequence_.kill();
  stateChangeSequence_ = engine::sequence();
  stateChangeSequence_.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
  engine::Color background = defaultBackgroundColor_, text = normalTextColor_;
  switch (state) {
    case LevelSelectButtonState::Unlocked:
    case LevelSelectButtonState::UnlockedAndIncomplete:
      break;
    case LevelSelectButtonState::UnlockedAndFocused:
      background = focusedBackgroundColor_;
      text = engine::Color();
      break;
    case LevelSelectButtonState::Locked:
      background = lockedStateColor_;
      break;
    default:
      throw std::invalid_argument(
          engine::format("Unknown {0}: {1}", "LevelSelectButtonState", static_cast<int>(state)));
  }
  tweenButton_->setInteractable(state != LevelSelectButtonState::Locked);
  stateChangeSequence_.insert(0, engine::tweenColor(*backgroundImage_, background, stateChangeDuration))
      .insert(0, engine::tweenColor(*levelText_, text, stateChangeDuration))
      .insert(0, engine::tweenScale(backgroundImage_->object(), 1, stateChangeDuration))
      .insert(0, engine::tweenScale(levelText_->object(), 1, stateChangeDuration));
  return stateChangeSequence_;
}

void UILevelSelectButton::onDisable() {
  if (shaker_) shaker_->StopShakeAnimation();
}

}  // namespace KTV
