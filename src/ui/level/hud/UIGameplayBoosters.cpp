#include "ui/level/hud/UIGameplayBoosters.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/BoosterController.h"

namespace KTV {

void describe(engine::Type<UIGameplayBoosters>& type) {
  using T = UIGameplayBoosters;
  type.field("speedPlaceholder", &T::speedPlaceholder_).required();
  type.field("dronePlaceholder", &T::dronePlaceholder_).required();
  type.field("turretPlaceholder", &T::turretPlaceholder_).required();
}
static engine::Registered<UIGameplayBoosters> registered;

void UIGameplayBoosters::Initalize() {
  for (engine::Image* each : {speedPlaceholder_, dronePlaceholder_, turretPlaceholder_})
    each->object().setActive(false);
}

}  // namespace KTV
