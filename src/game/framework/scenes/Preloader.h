#pragma once

#include "engine/core/Component.h"

namespace engine {
class Image;
}

namespace KTV {

// The spinner of loading panels: one clockwise turn a second.
class Preloader : public engine::Component {
 public:
  static constexpr float ROTATION_SPEED = -360;  // degrees a second of game time

  engine::Image* Image() const { return image_; }
  void onFrame() override;

 private:
  friend void describe(engine::Type<Preloader>& type);
  engine::Image* image_ = nullptr;
};

}  // namespace KTV
