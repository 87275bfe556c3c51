#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

class LevelObstacleRegister;

// Something in the scenery that stands in the way.
class LevelObstacle : public engine::Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  engine::Only<LevelObstacleRegister> levelObstacleRegister_;
};

// Tells whoever walks whether something stands in the way.
class LevelObstacleRegister : public engine::Asset {
 public:
  void RegisterObstacle(LevelObstacle& obstacle);
  void DeregisterObstacle(LevelObstacle& obstacle);
  bool HasNearbyObstacle(engine::Vec3 position);  // the first one to the left of it is used up

 private:
  std::vector<LevelObstacle*> obstacles_;
};

}  // namespace KTV
