#include "game/framework/effects/LineRendererFlasher.h"

#include "engine/core/Type.h"
#include "engine/render/Line.h"

namespace KTV {

void describe(engine::Type<LineRendererFlasher>& type) {
  type.field("lineRenderer", &LineRendererFlasher::lineRenderer_).fromOwnObject().required();
  type.field("flashDuration", &LineRendererFlasher::flashDuration_);
  type.field("flashCurve", &LineRendererFlasher::flashCurve_).required();
}
static engine::Registered<LineRendererFlasher> registered;

void LineRendererFlasher::onCreate() {
  normalStart_ = lineRenderer_->startColor();
  normalEnd_ = lineRenderer_->endColor();
}

void LineRendererFlasher::onEnable() {
  const auto show = [this](float strength) {
    lineRenderer_->setColors(normalStart_.withAlpha(normalStart_.a * strength),
                             normalEnd_.withAlpha(normalEnd_.a * strength));
  };
  flashTweener_ = engine::tweenValue<float>(1, 0, flashDuration_, show).ease(flashCurve_).endless().owner(*this);
}

void LineRendererFlasher::onDisable() { flashTweener_.kill(); }

}  // namespace KTV
