/*
 * Derives the shape of the screen from its present size. Both ratios raise the divisor to at least
 * 1, so a zero side can't divide by zero.
 */
#include "ui/framework/ScreenUtils.h"

#include "engine/ui/Ui.h"

namespace KTV {

float ScreenUtils::AspectRatio() {
  const engine::Vec2 size = engine::Ui::screenSize();
  return size.x / std::max(size.y, 1.0f);
}

float ScreenUtils::AspectRatioReversed() {
  const engine::Vec2 size = engine::Ui::screenSize();
  return size.y / std::max(size.x, 1.0f);
}

ScreenOrientation ScreenUtils::ScreenOrientation() {
  // Inside the class the bare name means this method, hence the KTV:: before the enum.
  return engine::Ui::isPortrait() ? KTV::ScreenOrientation::Portrait : KTV::ScreenOrientation::Landscape;
}

}  // namespace KTV
