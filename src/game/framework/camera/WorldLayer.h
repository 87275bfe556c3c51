#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

class WorldReaction;

// One layer of a level's scenery. Its first child holds what scrolls and repeats.
class WorldLayer : public engine::Component {
 public:
  engine::Object* Container() const { return container_; }
  const std::vector<LevelObstacle*>& Obstacles() const { return obstacles_; }
  float FirstElementRepeatOffset() const { return firstElementRepeatOffset_; }
  float RepeaterCameraOffsetX() const { return repeaterCameraOffsetX_; }

  void onConfigure() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<WorldLayer>& type);
  std::vector<LevelObstacle*> obstacles_;
  engine::Object* container_ = nullptr;
  std::vector<WorldReaction*> reactions_;
  float firstElementRepeatOffset_ = 0;
  float repeaterCameraOffsetX_ = 0;
};

}  // namespace KTV
