#include "ui/level/hud/UIArcadeProgressBar.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"

namespace KTV {

void describe(engine::Type<UIArcadeProgressBar>& type) {
  type.field("fillImage", &UIArcadeProgressBar::fillImage_).required();
}
static engine::Registered<UIArcadeProgressBar> registered;

void UIArcadeProgressBar::UpdateWithProgress(float fillAm) { fillImage_->setFillAmount(fillAm); }

}  // namespace KTV
