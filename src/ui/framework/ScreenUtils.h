#pragma once

namespace KTV {

enum class ScreenOrientation { Portrait = 0, Landscape = 1 };  // a square one is Portrait

// The shape of the screen or window now.
class ScreenUtils {
 public:
  static constexpr float WIDE = 16.0f / 9;

  static float AspectRatio();          // width by height
  static float AspectRatioReversed();  // height by width
  static KTV::ScreenOrientation ScreenOrientation();
};

}  // namespace KTV
