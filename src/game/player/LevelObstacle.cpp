#include "game/player/LevelObstacle.h"

#include <algorithm>

#include "engine/core/Object.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<LevelObstacle> registered;
static engine::Registered<LevelObstacleRegister> registeredRegister;

void LevelObstacle::onEnable() { levelObstacleRegister_->RegisterObstacle(*this); }
void LevelObstacle::onDisable() { levelObstacleRegister_->DeregisterObstacle(*this); }

void LevelObstacleRegister::RegisterObstacle(LevelObstacle& obstacle) {
  if (std::find(obstacles_.begin(), obstacles_.end(), &obstacle) == obstacles_.end()) obstacles_.push_back(&obstacle);
}

void LevelObstacleRegister::DeregisterObstacle(LevelObstacle& obstacle) { std::erase(obstacles_, &obstacle); }

bool LevelObstacleRegister::HasNearbyObstacle(engine::Vec3 position) {
  auto passed = std::find_if(obstacles_.begin(), obstacles_.end(), [&](const LevelObstacle* obstacle) {
    return obstacle->object().worldPosition().x < position.x;
  });
  if (passed == obstacles_.end()) return false;
  (*passed)->object().setActive(false);
  return true;
}

}  // namespace KTV
