#pragma once

#include <cstdint>

#include "engine/render/DrawState.h"
#include "engine/render/Pixels.h"
#include "engine/render/Texture.h"

namespace engine {

// Hands frames to the graphics chip.
class Painter {
 public:
  Painter();  // needs the graphics context
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  uint32_t white() const { return white_.id_; }  // the texture for plain areas
  void paint(const DrawList::State& frame);
  // Into memory of this size instead of into the window; 0 ends it.
  void useMemory(int width, int height);
  Pixels readMemory() const;

 private:
  struct Program {
    uint32_t id;
    int view, light, glowCount, glows, glowLights, overlay, line, color, tint;  // its settings
  };
  static Program link(const char* surface, const char* defines = "");
  const Program& programFor(const DrawList::State::Batch& batch, const Look& look,
                            const DrawList::State::Pass& pass) const;
  static void use(const Program& program, const Look& look, const DrawList::State::Pass& pass);
  void tintEvenly(uint32_t tint, const Vec3& light) const;

  Program bare_, even_, tinted_, plain_, dissolve_;  // the first three do a part of the fourth's work
  Texture white_;
  uint32_t noise_ = 0, vertices_ = 0, indices_ = 0;
  uint32_t memory_ = 0, memoryPixels_ = 0;
  int memoryWidth_ = 0, memoryHeight_ = 0;
};

}  // namespace engine
