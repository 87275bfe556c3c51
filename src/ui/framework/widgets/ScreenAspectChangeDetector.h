#pragma once

#include "base/Event.h"
#include "engine/core/Component.h"
#include "ui/framework/ScreenUtils.h"

namespace KTV {

// Tells when the window gets another shape. One lives for the whole process.
class ScreenAspectChangeDetector : public engine::Component {
 public:
  static inline base::Event<ScreenOrientation> OnOrientationChanged;
  static inline base::Event<float> OnAspectChanged;  // width by height

  void onCreate() override;
  void onFrame() override;

 private:
  float lastFrameAspectRatio_ = 0;
  ScreenOrientation lastFrameScreenOrientation_ = ScreenOrientation::Portrait;
};

}  // namespace KTV
