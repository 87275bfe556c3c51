/*
 * Shows one figure with its picture, text and gain, either at once or with the number counting up
 * while the gain fades out and back in. The gain's text is set in both cases, and its alpha
 * decides whether it is seen. Reset belongs before a new use, so that an earlier count or fade-in
 * does not run into it.
 */
#include "ui/chests_cards/cards/details/UICardDetailStatsRow.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "ui/framework/NumberAnimator.h"

namespace KTV {

constexpr float ROW_DELAY = 0.2f, FADE_OUT = 0.25f, BACK_DELAY = 0.5f, FADE_IN = 0.2f;

void describe(engine::Type<UICardDetailStatsRow>& type) {
  using T = UICardDetailStatsRow;
  type.field("imageParentObj", &T::imageParentObj_).required();
  type.field("image", &T::image_).required();
  type.field("descText", &T::descText_).required();
  type.field("valueText", &T::valueText_).fromChildren().required();
  type.field("upgradeValueText", &T::upgradeValueText_).required();
}
static engine::Registered<UICardDetailStatsRow> registered;

void UICardDetailStatsRow::Initalize(kvlib::ICard& card, const CardStat& stat, bool animated) {
  imageParentObj_->setActive(true);
  image_->setPicture(stat.icon);
  image_->setNativeSize();
  descText_->setText(stat.desc);
  // A gain of 4 gives " + 4"; 0 or less gives an empty text.
  upgradeValueText_->setText(
      stat.upgradeValue > 0 ? " " + stat.upgradeValuePrefix + " " + std::to_string(stat.upgradeValue) : "");
  const float alpha = card.canUpgrade() ? 1 : 0;
  if (!animated) {
    valueText_->SetNumberInstant(stat.value, stat.valuePrefix, stat.valuePostfix);
    upgradeValueText_->setAlpha(alpha);
    return;
  }
  valueText_->SetNumberAnimated(stat.value, stat.valuePrefix, stat.valuePostfix);
  // For pos 2 the start is 0.4: the gain fades out until 0.65, waits, and fades in from 0.9 to
  // 1.1. FADE_OUT must stay below BACK_DELAY, or both tweens would set the same alpha at once.
  const float start = static_cast<float>(stat.pos) * ROW_DELAY;
  engine::tweenAlpha(*upgradeValueText_, 0, FADE_OUT).delay(start).unscaled(TimeController::DevIgnoreUITimeScale);
  animTween_ = engine::tweenAlpha(*upgradeValueText_, alpha, FADE_IN)
                   .delay(start + BACK_DELAY)
                   .unscaled(TimeController::DevIgnoreUITimeScale)
                   .onComplete([this] { animTween_ = {}; });
}

void UICardDetailStatsRow::ForceInitalize(kvlib::ICard& card, const CardStat& stat) {
  Initalize(card, stat, false);
  // Must follow Initalize, which sets the alpha to 0 for a card that cannot be upgraded.
  upgradeValueText_->setAlpha(1);
}

void UICardDetailStatsRow::Reset() {
  animTween_.kill();
  animTween_ = {};
  valueText_->Stop();
}

}  // namespace KTV
