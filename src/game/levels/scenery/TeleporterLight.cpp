/*
 * Switches a lamp's light, halo and sprite colour together, and can flicker them at random for a
 * set time. StartFlashing starts a routine that calls ToggleLight on the way and once more at the
 * end.
 */
#include "game/levels/scenery/TeleporterLight.h"

#include "engine/core/Type.h"
#include "engine/render/Light.h"
#include "engine/render/Sprite.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/RandomUtils.h"

namespace KTV {

void describe(engine::Type<TeleporterLight>& type) {
  type.field("gfxRenderer", &TeleporterLight::gfxRenderer_).required();
  type.field("gfxLight", &TeleporterLight::gfxLight_).required();
  type.field("lightHalo", &TeleporterLight::lightHalo_).required();
  type.method("ToggleLight", &TeleporterLight::ToggleLight);
  type.method("StartFlashing", &TeleporterLight::StartFlashing);
}
static engine::Registered<TeleporterLight> registered;

// Has to be read before the first ToggleLight, which overwrites the sprite's colour.
void TeleporterLight::onCreate() { initialGfxRendererColor_ = gfxRenderer_->color(); }

void TeleporterLight::ToggleLight(bool on) {
  gfxLight_->object().setActive(on);
  lightHalo_->setActive(on);
  gfxRenderer_->setColor(on ? initialGfxRendererColor_ : engine::Color{0.5f, 0.5f, 0.5f, 1});
}

void TeleporterLight::StartFlashing(float duration) { start(flash(duration)); }

engine::Routine TeleporterLight::flash(float duration) {
  const double end = TimeController::GameTime() + duration;
  double lastFlash = 0;
  while (TimeController::GameTime() < end) {
    if (TimeController::GameTime() > lastFlash + FLASH_FREQUENCY) {
      // Each pick is independent, so the same state may come up several times running.
      ToggleLight(RandomUtils::GetBoolRandomValue());
      lastFlash = TimeController::GameTime();
    }
    // Gives the frame back; without it the loop would never see the game time move on.
    co_await engine::nextFrame();
  }
  // The last random pick may have been off, so the lamp is left lit in any case.
  ToggleLight(true);
}

}  // namespace KTV
