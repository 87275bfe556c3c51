#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

class Skeleton;

// Moves its object by the travel of the animations that a skeleton plays: the first on it or below it unless set.
// Forward is where the figure faces: it follows flips, turns and sizes.
class RootMotion : public Component {
 public:
  // How much of each track's travel counts; (1, 1) unless set.
  Vec2 multiplier(int track) const;
  void setMultiplier(int track, Vec2 multiplier);
  Vec2 delta() const { return delta_; }  // by which it moved its object in the last frame, in the scene

  Skeleton* skeleton() const { return skeleton_.get(); }
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Skeleton;
  friend void describe(Type<RootMotion>& type);
  void move();

  base::Ref<Skeleton> skeleton_;
  std::vector<Vec2> multipliers_;
  Vec2 delta_;
};

}  // namespace engine
