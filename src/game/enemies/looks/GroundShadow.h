#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {
class Drawable;
class Skeleton;
}  // namespace engine

namespace KTV {

// The shadow of an enemy that jumps, flies or burrows: it stays on the ground under it, smaller the higher it is, and
// goes when the enemy can't be seen.
class GroundShadow : public engine::Component {
 public:
  void onCreate() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<GroundShadow>& type);
  engine::Drawable* shadow_ = nullptr;
  engine::Skeleton* figure_ = nullptr;
  engine::Vec3 size_;
  float height_ = 0;
};

}  // namespace KTV
