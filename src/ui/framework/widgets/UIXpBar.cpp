#include "ui/framework/widgets/UIXpBar.h"

#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/UIOpenChestSummarySoundPanel.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/widgets/UIDotColorImagesContainer.h"

namespace KTV {

constexpr float STEP = 0.2f;

void describe(engine::Type<UIXpBar>& type) {
  using T = UIXpBar;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("dotColorImage", &T::dotColorImage_).fromChildren().required();
  type.field("xpFillImage", &T::xpFillImage_).required();
  type.field("maxedLocString", &T::maxedLocString_);
  type.field("soundPanel", &T::soundPanel_).fromChildren().required();
  type.field("xpNumAnimator", &T::xpNumAnimator_).fromChildren().required();
}
static engine::Registered<UIXpBar> registered;

engine::Tween UIXpBar::FillWithPercentage(int, int nextLevelXp, float percentage, bool animated, float duration,
                                          Action onComplete) {
  storedNextLevelXP_ = nextLevelXp;
  if (!animated) {
    xpFillImage_->setFillAmount(percentage);
    return {};
  }
  soundPanel_->StartPlayingSound();
  return engine::tween(*xpFillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, percentage, duration)
      .ease(engine::Ease::InOutQuad)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, onComplete = std::move(onComplete)] {
        soundPanel_->StopPlayingSound();
        if (onComplete) onComplete();
      });
}

void UIXpBar::StartRankUpExperience(Action continueCB) {
  engine::tweenScale(object(), 1.1f, STEP).ease(engine::Ease::OutQuart).onComplete([this, continueCB] {
    soundPanel_->StartPlayingSound();
    if (xpFillImage_->fillAmount() == 1) return AnimateRankUpStage2(continueCB);
    engine::tween(*xpFillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, 1, STEP)
        .onComplete([this, continueCB] { AnimateRankUpStage2(continueCB); });
  });
}

void UIXpBar::AnimateRankUpStage2(Action continueCB) {
  const auto empty = [this, continueCB = std::move(continueCB)] {
    xpNumAnimator_->SetNumberAnimated(0, {}, engine::format(" / {0:N0}", storedNextLevelXP_), STEP);
    engine::tween(*xpFillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, 0, STEP)
        .onComplete([this, continueCB] {
          soundPanel_->StopPlayingSound();
          continueCB();
          engine::tweenScale(object(), 1, STEP);
        });
  };
  dotColorImage_->Animate(empty, false);
}

}  // namespace KTV
