/*
 * Shows a star chest's progress as a filled bar and as a count of stars.
 */
#include "ui/chests_cards/chests/row/UIChestAssignProgressBar.h"

#include "GCore/economy/Chest.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<UIChestAssignProgressBar>& type) {
  type.field("timerUILabel", &UIChestAssignProgressBar::timerUILabel_).fromChildren().required();
  type.field("fillImage", &UIChestAssignProgressBar::fillImage_).required();
}
static engine::Registered<UIChestAssignProgressBar> registered;

void UIChestAssignProgressBar::PopulateWithData(kvlib::ChestSlot slot, kvlib::Chest& chest) {
  currentSlot_ = slot;
  const int stars = chest.starChestGetCurrentStars(), required = chest.starChestGetRequiredStars();
  // The divisor is at least 1, so a requirement of 0 does not divide by zero. 3 of 10 stars fill
  // 0.3 of the bar; 12 of 10 fill it whole while the label still reads 12/10.
  fillImage_->setFillAmount(engine::clamp01(static_cast<float>(stars) / static_cast<float>(std::max(required, 1))));
  timerUILabel_->format("{0}/{1}", stars, required);
}

}  // namespace KTV
