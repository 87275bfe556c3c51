#pragma once

#include <map>
#include <memory>

#include "game/framework/camera/WorldProcess.h"

namespace KTV {

// Scrolls a layer at a part of the camera's speed: 1 stays on the screen, 0 in the world.
class WRMove : public WorldReaction {
 public:
  void InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) override;
  void UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) override;

 private:
  friend void describe(engine::Type<WRMove>& type);
  engine::Vec2 followCamera_;  // only x counts
};

// Moves pieces of scenery that have left the screen on the left to the right again, so that a short strip never ends.
class WRRepeater : public WorldReaction {
 public:
  class RepeaterLayer;
  WRRepeater();
  ~WRRepeater() override;

  void Subscribe(WorldLayer& layer) override;
  void Unsubscribe(WorldLayer& worldlayer) override;
  void InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) override;
  void UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) override;

 private:
  std::map<WorldLayer*, std::unique_ptr<RepeaterLayer>> repeaterDataByLayer_;
};

// Switches a layer's obstacles on when the level starts.
class WRObstacleActivator : public WorldReaction {
 public:
  void InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) override;
  void UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) override;
};

}  // namespace KTV
