#pragma once

#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Image;
class Picture;
}  // namespace engine

namespace KTV {

// Behind what happens after a level: the landscape of the act in which it lies.
class ActScenery : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<ActScenery>& type);
  engine::Image* image_ = nullptr;
  std::vector<engine::Picture*> acts_;  // in the order of the worlds; levels of no act lie in the first
};

}  // namespace KTV
