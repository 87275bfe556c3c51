#include "game/framework/camera/DynamicResolutionController.h"

#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<ResolutionScaleDebug>& type) {
  type.field("resolutionScaleLabel", &ResolutionScaleDebug::resolutionScaleLabel_).fromOwnObject();
  type.field("updateInterval", &ResolutionScaleDebug::updateInterval_);
}
static engine::Registered<DynamicResolutionController> registered;
static engine::Registered<ResolutionScaleDebug> registeredDebug;

void ResolutionScaleDebug::onFrame() {
  timeleft_ -= engine::Time::delta();
  if (timeleft_ > 0) return;
  timeleft_ = updateInterval_;
  if (resolutionScaleLabel_) resolutionScaleLabel_->format("{0}", DynamicResolutionController::CurrentResolutionScale);
}

}  // namespace KTV
