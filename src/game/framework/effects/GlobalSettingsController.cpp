#include "game/framework/effects/GlobalSettingsController.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<GlobalSettingsController>& type) {
  type.field("enableOverrideBloodColor", &GlobalSettingsController::enableOverrideBloodColor_);
  type.field("overrideBloodMaterialColor", &GlobalSettingsController::overrideBloodMaterialColor_);
}
static engine::Registered<GlobalSettingsController> registered;

}  // namespace KTV
