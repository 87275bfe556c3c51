#pragma once

#include "engine/core/Component.h"
#include "engine/core/Curve.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace engine {
class Line;
}

namespace KTV {

// Makes a line pulse for as long as it is switched on.
class LineRendererFlasher : public engine::Component {
 public:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<LineRendererFlasher>& type);
  engine::Line* lineRenderer_ = nullptr;
  float flashDuration_ = 5;
  engine::Curve flashCurve_;
  engine::Color normalStart_, normalEnd_;
  engine::Tween flashTweener_;
};

}  // namespace KTV
