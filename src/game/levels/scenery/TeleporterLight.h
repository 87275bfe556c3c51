#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {
class Light;
class Sprite;
}  // namespace engine

namespace KTV {

// The lamp of a teleporter, which flashes while that is at work.
class TeleporterLight : public engine::Component {
 public:
  static constexpr double FLASH_FREQUENCY = 0.01666666753590107;  // seconds between two changes

  void ToggleLight(bool on);
  void StartFlashing(float duration);
  void onCreate() override;

 private:
  friend void describe(engine::Type<TeleporterLight>& type);
  engine::Routine flash(float duration);
  engine::Sprite* gfxRenderer_ = nullptr;
  engine::Light* gfxLight_ = nullptr;
  engine::Object* lightHalo_ = nullptr;
  engine::Color initialGfxRendererColor_;
};

}  // namespace KTV
