#pragma once

#include <string>

#include "engine/skeleton/Skeleton.h"

namespace engine {

// Draws the slots of a skeleton from one on (up to the next layer's) apart from those below, at an order of its own, so
// that something can lie between them: a held weapon between the body and the hand.
class SkeletonLayer : public Drawable {
 public:
  Rect bounds() const override;
  void draw(DrawList& list) override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Skeleton;
  friend void describe(Type<SkeletonLayer>& type);
  base::Ref<Skeleton> skeleton_;
  std::string from_;
  int slot_ = -1;
};

}  // namespace engine
