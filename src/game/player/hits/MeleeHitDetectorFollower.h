#pragma once

#include "engine/core/Component.h"

namespace KTV {

class MeleeHitDetector;

// Keeps a pooled detector on a moving object, for as long as that is active: the front of a truck.
class MeleeHitDetectorFollower : public engine::Component {
 public:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;
  void onQuit() override { meleeHitDetector_ = {}; }

 private:
  friend void describe(engine::Type<MeleeHitDetectorFollower>& type);
  void place();
  MeleeHitDetector* meleeHitDetectorPrefab_ = nullptr;
  engine::LifeRef<MeleeHitDetector> meleeHitDetector_;
};

}  // namespace KTV
