#pragma once

#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

// What a place is measured from.
enum class PlaceCommandTranslationType {
  Absolute = 0,  // its own x, but the ground's y
  Relative = 1,
  ReletiveToCeiling = 2,
  RelativeToRightCamera = 3,
  RelativeToLeftCamera = 4,
  RelativeToForwardVector = 5,
  RelativeToPlayer = 6,  // on the side on which it stands already
  AbsoluteToPlayer = 7,
  RelativeToPositionInRegister = 8,
  RelativeToCameraCenter = 500,
  RelativeToRightEnvLimit = 600,
  RelativeToLeftEnvLimit = 700,
  RelativeToEnvCenter = 800,
  AtLeastOutsideEnvBounds = 1000,  // not farther out than x
};
void describe(engine::Enum<PlaceCommandTranslationType>& names);

enum class PlaceCommandObjectType { MainObject = 0, SkeletonAnimationObject = 1 };
void describe(engine::Enum<PlaceCommandObjectType>& names);

// Puts the enemy, or only its figure, somewhere else.
class PlaceAtCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 protected:
  friend void describe(engine::Type<PlaceAtCommand>& type);
  engine::Vec3 GetPosition(EnemyController& enemy) const;  // with its own draws each time
  void SavePosition(EnemyController& enemy, engine::Vec3 position) const;

 private:
  float stepInsideBounds(EnemyController& enemy, float x) const;

  float xFrom_ = 0, xTo_ = 0, yFrom_ = 0, yTo_ = 0;
  PlaceCommandTranslationType type_ = PlaceCommandTranslationType::Absolute;
  PlaceCommandObjectType objectType_ = PlaceCommandObjectType::MainObject;
  engine::Only<CameraStatistics> cameraStatistics_;
  bool offsetWithPositionInRegister_ = false;
  bool savePositionToRegister_ = false;
  EnemyRandomRegister* enemyRandomRegister_ = nullptr;
  EnemyCommand* registerExtractCommand_ = nullptr;  // whose place in the register is read; none: its own
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
};
void describe(engine::Type<PlaceAtCommand>& type);

// Moves the enemy there in a straight line.
class MoveToPositionCommand : public PlaceAtCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<MoveToPositionCommand>& type);
  float speed_ = 1;  // units a second
  ByEnemy<engine::Vec3> dataByEnemy_;
};

}  // namespace KTV
