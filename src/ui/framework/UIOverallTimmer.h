#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// Darkens what lies behind the popups of the hub and keeps touches from it. While a chest is being opened it lies above
// the chest.
class UIOverallTimmer : public engine::Component {
 public:
  static engine::Only<UIOverallTimmer> Instance() { return {}; }

  void Show(float duration);
  void Hide(float duration);

  void onCreate() override;

 private:
  friend void describe(engine::Type<UIOverallTimmer>& type);
  static engine::Tween Fade(engine::Image& layer, float alpha, float duration);

  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Image* dimImage_ = nullptr;
  engine::Image* overChestImage_ = nullptr;
  float originalAlpha_ = 1;
};

}  // namespace KTV
