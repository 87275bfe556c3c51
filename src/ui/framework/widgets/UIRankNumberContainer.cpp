#include "ui/framework/widgets/UIRankNumberContainer.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<UIRankNumberContainer>& type) {
  type.field("rankNumberText", &UIRankNumberContainer::rankNumberText_).fromOwnObject().required();
}
static engine::Registered<UIRankNumberContainer> registered;

void UIRankNumberContainer::PopulateWithRank(int rank, bool animated, Action completeCB) {
  const auto show = [this, rank] { rankNumberText_->setText(std::to_string(rank)); };
  if (!animated) return show();
  engine::Object& text = rankNumberText_->object();
  engine::sequence()
      .append(engine::tweenScale(text, 1.4f, 0.3f).ease(engine::Ease::OutBack))
      .call(show)
      .append(engine::tweenScale(text, 1, 0.3f).delay(0.5f).ease(engine::Ease::OutSine))
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete(std::move(completeCB));
}

}  // namespace KTV
