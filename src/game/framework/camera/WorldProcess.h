#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

class WorldProcess;

// What happens to the layers that subscribed to it when their process moves on.
class WorldReaction : public engine::Asset {
 public:
  virtual void OnInitialize(WorldProcess& prc);
  virtual void OnUpdate(WorldProcess& prc);
  virtual void OnRelease(WorldProcess& worldProcess) { (void)worldProcess; }
  virtual void Subscribe(WorldLayer& layer);
  virtual void Unsubscribe(WorldLayer& worldlayer);
  virtual void OnLayerDestroyed(WorldLayer& worldlayer) { Unsubscribe(worldlayer); }
  virtual void InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) = 0;
  virtual void UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) = 0;

 protected:
  std::vector<WorldLayer*> layers_;
};

// Something in the level that goes on and to which scenery reacts.
class WorldProcess : public engine::Asset {
 public:
  virtual void InitializeReactions();
  virtual void UpdateReactions();
  virtual void Release();

 private:
  friend void describe(engine::Type<WorldProcess>& type);
  std::vector<WorldReaction*> reactions_;
};
void describe(engine::Type<WorldProcess>& type);

// The camera's way along the level.
class WPMove : public WorldProcess {
 public:
  void Initialize(CameraStatistics& cameraStatistics);
  void OnUpdate(CameraStatistics& cameraStatistics);
  engine::Vec2 LastPosition() const { return lastPosition_; }
  engine::Vec2 DeltaTranslation() const { return lastPosition_ - initialPosition_; }
  float HalfWidth() const { return halfWidth_; }

 private:
  friend void describe(engine::Type<WPMove>& type);
  engine::Vec2 initialPosition_, lastPosition_;
  float halfWidth_ = 0;
};

}  // namespace KTV
