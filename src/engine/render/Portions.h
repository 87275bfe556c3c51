#pragma once

#include "engine/render/DrawState.h"

namespace engine {

// Hands the batches of a pass to the driver in portions that it draws fast.
//
// A graphics chip takes them as they come. Where there is none, the driver (llvmpipe) draws upright rectangles five
// times faster than anything else, but only in places where a portion of its work holds nothing else: landscapes,
// lights and the interface must not share one with the figures between them. It also wants
// - textures and screen with blue first (Texture.cpp) and few indices at once,
// - programs that take texture() in full precision at most times one factor, the same for all pixels. It would mistake
//   a factor that differs between corners; anything but a product, like max(), keeps it from trying.
class Portions {
 public:
  explicit Portions(const DrawList::State::Pass& pass);
  void draw(const DrawList::State::Batch& batch);

 private:
  void begin();
  float pixels_;       // that a square world unit takes
  float upright_ = 0;  // pixels
  bool leans_ = false;
};

}  // namespace engine
