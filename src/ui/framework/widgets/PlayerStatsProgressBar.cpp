/*
 * Shows a percentage as the fill of an image, beside a picture of the goodie ahead, and pulses
 * when full. OnHomeScreenEnter starts the pulse, each round starts the next one from its
 * completion callback, and OnHomeScreenExit ends the chain. Fill and picture are looked at only on
 * entering, so they must be set before that.
 */
#include "ui/framework/widgets/PlayerStatsProgressBar.h"

#include "GCore/economy/TimelineGoodie.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"

namespace KTV {

namespace {

constexpr float FILL_DURATION = 0.3f;
constexpr float STEP = 0.1f;

}  // namespace

void describe(engine::Type<PlayerStatsProgressBar>& type) {
  using T = PlayerStatsProgressBar;
  type.field("zoomUiRect", &T::zoomUiRect_).fromOwnObject().required();
  type.field("overlayImage", &T::overlayImage_).required();
  type.field("progressImage", &T::progressImage_).required();
  type.field("miniImage", &T::miniImage_).required();
  type.field("miniOvalImage", &T::miniOvalImage_).required();
  type.field("cardSprite", &T::cardSprite_);
  type.field("cardColor", &T::cardColor_);
  type.field("boosterSprite", &T::boosterSprite_);
  type.field("boosterColor", &T::boosterColor_);
  type.field("chestSprite", &T::chestSprite_);
  type.field("chestColor", &T::chestColor_);
  type.field("trooperSprite", &T::trooperSprite_);
  type.field("trooperColor", &T::trooperColor_);
  type.field("goldSprite", &T::goldSprite_);
  type.field("goldColor", &T::goldColor_);
}
static engine::Registered<PlayerStatsProgressBar> registered;

void PlayerStatsProgressBar::Initalize(int progress) {
  oldValue_ = progress;
  // 45 percent becomes 0.45. Without the cast the integer division would give 0 for everything
  // from 0 to 99.
  UpdateBar(static_cast<float>(progress) / 100);
}

void PlayerStatsProgressBar::UpdateBar(float progress) { progressImage_->setFillAmount(progress); }

void PlayerStatsProgressBar::UpdateBarAnimated(int progress) {
  oldValue_ = progress;
  engine::tween(*progressImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount,
                static_cast<float>(progress) / 100, FILL_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void PlayerStatsProgressBar::UpdateTargetImage(const kvlib::TimelineGoodie* timelineGoodie) {
  miniImage_->object().setActive(timelineGoodie != nullptr);
  if (!timelineGoodie) return miniOvalImage_->object().setActive(false);
  using Type = kvlib::TimelineGoodie::GoodieType;
  const auto show = [this](engine::Picture* picture, engine::Color color) {
    miniImage_->setPicture(picture);
    // Comes after setPicture, since the size is taken from the picture just set.
    miniImage_->setNativeSize();
    miniOvalImage_->setColor(color);
  };
  switch (timelineGoodie->getType()) {
    case Type::Chest:
      return show(chestSprite_, chestColor_);
    case Type::Gold:
      return show(goldSprite_, goldColor_);
    case Type::Trooper:
      return show(trooperSprite_, trooperColor_);
    case Type::CardUpgrade:
      return show(boosterSprite_, boosterColor_);
    case Type::CardUnlock:
    case Type::Rank:
      return show(cardSprite_, cardColor_);
  }
}

// --- full: it asks to be tapped ---

void PlayerStatsProgressBar::OnHomeScreenEnter() {
  if (progressImage_->fillAmount() >= 1) StartBounce();
}

void PlayerStatsProgressBar::StartBounce() {
  // A second start would overwrite bounceTween_, and the first chain would run on with nothing
  // left to kill it. A hidden picture means there is no goodie ahead, as at maximum progress,
  // where the bar is full as well.
  if (isBouncing_ || !miniImage_->object().isActiveSelf()) return;
  isBouncing_ = true;
  bounceTween_ = Bunce();
}

// Builds one round: six steps of 0.1 seconds, 0.6 in all. The overlay goes to 0.3 and back to 0
// three times, while the scale swings less and less: 1.04, 0.96, 1.02, 0.98, 1.01, 1. The last
// step is the state of rest, so the next round starts clean.
engine::Sequence PlayerStatsProgressBar::Bunce() {
  const engine::Sequence bounce = engine::sequence();
  const std::pair<float, float> steps[] = {{0.3f, 1.04f}, {0, 0.96f}, {0.3f, 1.02f}, {0, 0.98f}, {0.3f, 1.01f}, {0, 1}};
  for (const auto& [alpha, scale] : steps) {
    bounce.append(engine::tweenAlpha(*overlayImage_, alpha, STEP));
    // Joined, not appended, so that the scale moves together with the alpha of the same step.
    bounce.join(engine::tweenScale(zoomUiRect_->object(), scale, STEP));
  }
  // The pause is drawn anew for each round, so two full bars do not keep beating in step.
  bounce.delay(base::sharedRandom().range(0.4f, 1.5f))
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this] { bounceTween_ = Bunce(); });
  return bounce;
}

void PlayerStatsProgressBar::StopBounce() {
  if (bounceTween_.running()) {
    bounceTween_.kill();
    // A kill can land in the middle of a step, with the overlay half lit and the scale at 1.03, so
    // the state of rest is put back by hand.
    overlayImage_->setAlpha(0);
    zoomUiRect_->object().setScale(1);
  }
  isBouncing_ = false;
}

void PlayerStatsProgressBar::OnHomeScreenExit() { StopBounce(); }

}  // namespace KTV
