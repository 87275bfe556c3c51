/*
 * Works out a position for an enemy from random ranges and a chosen point of reference, then
 * either puts the enemy there at once or walks it there. GetPosition is shared by both commands:
 * PlaceAtCommand applies its result immediately, while MoveToPositionCommand stores it as a target
 * and approaches it in OnUpdate. An optional register, keyed by enemy and command, lets one
 * command reuse a position that another has saved. Calling GetPosition can have effects of its
 * own, since it may draw random numbers and, for one type, write to the register.
 */
#include "game/enemies/commands/PlaceAtCommand.h"

#include "base/Random.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/helpers/Utils.h"
#include "game/levels/SceneEnvironment.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

// The names are bound one by one, so a new enumerator also needs a line here to get a name.
void describe(engine::Enum<PlaceCommandTranslationType>& names) {
  using Type = PlaceCommandTranslationType;
  names.value("Absolute", Type::Absolute);
  names.value("Relative", Type::Relative);
  names.value("ReletiveToCeiling", Type::ReletiveToCeiling);
  names.value("RelativeToRightCamera", Type::RelativeToRightCamera);
  names.value("RelativeToLeftCamera", Type::RelativeToLeftCamera);
  names.value("RelativeToForwardVector", Type::RelativeToForwardVector);
  names.value("RelativeToPlayer", Type::RelativeToPlayer);
  names.value("AbsoluteToPlayer", Type::AbsoluteToPlayer);
  names.value("RelativeToPositionInRegister", Type::RelativeToPositionInRegister);
  names.value("RelativeToCameraCenter", Type::RelativeToCameraCenter);
  names.value("RelativeToRightEnvLimit", Type::RelativeToRightEnvLimit);
  names.value("RelativeToLeftEnvLimit", Type::RelativeToLeftEnvLimit);
  names.value("RelativeToEnvCenter", Type::RelativeToEnvCenter);
  names.value("AtLeastOutsideEnvBounds", Type::AtLeastOutsideEnvBounds);
}
void describe(engine::Enum<PlaceCommandObjectType>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<PlaceAtCommand>& type) {
  type.base<EnemyCommand>();
  type.field("xFrom", &PlaceAtCommand::xFrom_);
  type.field("xTo", &PlaceAtCommand::xTo_);
  type.field("yFrom", &PlaceAtCommand::yFrom_);
  type.field("yTo", &PlaceAtCommand::yTo_);
  type.field("type", &PlaceAtCommand::type_);
  type.field("objectType", &PlaceAtCommand::objectType_);
  type.field("offsetWithPositionInRegister", &PlaceAtCommand::offsetWithPositionInRegister_);
  type.field("savePositionToRegister", &PlaceAtCommand::savePositionToRegister_);
  type.field("enemyRandomRegister", &PlaceAtCommand::enemyRandomRegister_);
  type.field("registerExtractCommand", &PlaceAtCommand::registerExtractCommand_);
}
static engine::Registered<PlaceAtCommand> registeredPlaceAt;

void describe(engine::Type<MoveToPositionCommand>& type) {
  type.base<PlaceAtCommand>();
  type.field("speed", &MoveToPositionCommand::speed_);
}
static engine::Registered<MoveToPositionCommand> registeredMoveToPosition;

namespace {

// Equal ends give exactly that value without drawing, so a fixed position does not advance the
// shared generator.
float between(float from, float to) { return from == to ? from : base::sharedRandom().range(from, to); }

// These fight inside the bounds that they found when they came, whatever blocks the player since.
bool keepsItsBounds(EnemyAssetType type) {
  switch (type) {
    case EnemyAssetType::BossScorpio03:
    case EnemyAssetType::BossWitch01_Easy:
    case EnemyAssetType::BossWitch01_Medium:
    case EnemyAssetType::BossWitch01_Hard:
    case EnemyAssetType::BossWitch01_Campaign_Hard:
      return true;
    default:
      return false;
  }
}

}  // namespace

void PlaceAtCommand::ExecuteInternal(EnemyController* enemy) {
  const engine::Vec3 position = GetPosition(*enemy);
  // The skeleton's object is placed with setPosition because GetPosition takes its start from
  // position() in that case; the enemy's own object uses world positions on both sides.
  if (objectType_ == PlaceCommandObjectType::SkeletonAnimationObject) {
    enemy->SkeletonAnimation()->object().setPosition(position);
  } else {
    enemy->object().setWorldPosition(position);
  }
  SavePosition(*enemy, position);
}

void PlaceAtCommand::SavePosition(EnemyController& enemy, engine::Vec3 position) const {
  // Saving needs both the flag and a register; with either missing the position is simply not
  // recorded.
  if (!savePositionToRegister_ || !enemyRandomRegister_) return;
  enemyRandomRegister_->RegisterCommandVector(enemy, *this, position.xy());
}

engine::Vec3 PlaceAtCommand::GetPosition(EnemyController& enemy) const {
  using Type = PlaceCommandTranslationType;
  float x = between(xFrom_, xTo_);
  float y = between(yFrom_, yTo_);
  // Mirrors only the configured height, before anything from the register is added. A y of 2
  // becomes -2 when upside down, and with 5 from the register it ends as 3.
  if (Utils::IsUpsideDown(enemy.object())) y = -y;
  const auto inRegister = [&] {
    if (!enemyRandomRegister_) return engine::Vec2{};
    // Without a command to read from, this one reads what was registered under itself.
    const EnemyCommand* command = registerExtractCommand_ ? registerExtractCommand_ : this;
    return enemyRandomRegister_->GetCommandVector(enemy, *command);
  };
  if (offsetWithPositionInRegister_) {
    x += inRegister().x;
    y += inRegister().y;
  }
  const engine::Vec3 own = enemy.object().worldPosition();
  const engine::Vec3 start = objectType_ == PlaceCommandObjectType::SkeletonAnimationObject
                                 ? enemy.SkeletonAnimation()->object().position()
                                 : own;
  // This and the bounds below are functions so that the player and the blocking positions are
  // asked for only by the cases that use them.
  const auto playerX = [] { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; };
  const bool hasOwnBounds = keepsItsBounds(enemy.EnemyAssetType());
  const auto left = [&] {
    return hasOwnBounds ? enemy.EndPlayerBoundsLeftX() : playerMovementBoundsInfo_->GetOuterLeftBlockingPositionX();
  };
  const auto right = [&] {
    return hasOwnBounds ? enemy.EndPlayerBoundsRightX() : playerMovementBoundsInfo_->GetOuterRightBlockingPositionX();
  };
  switch (type_) {
    case Type::Absolute:
      // Only y is absolute here. x still counts from the start, so a start of 4 and an x of 2 give
      // 6.
      return {start.x + x, y, start.z};
    case Type::Relative:
      return {start.x + x, start.y + y, start.z};
    case Type::ReletiveToCeiling:
      return {start.x + x, sceneEnvironmentInfo_->SceneEnvironment()->CeilingPosition() + y, start.z};
    case Type::RelativeToRightCamera:
      return {cameraStatistics_->RightBoundX() + x, own.y + y, own.z};
    case Type::RelativeToLeftCamera:
      return {cameraStatistics_->LeftBoundX() + x, own.y + y, own.z};
    case Type::RelativeToForwardVector:
      // Positive x means forwards: with a forward x of -1, an x of 2 moves the enemy 2 to the
      // left.
      return {own.x + x * enemy.VisualComponent()->GetForwardVector().x, own.y + y, own.z};
    case Type::RelativeToPlayer:
      // Keeps the enemy on the side of the player where it already is, x away. With the player at
      // 10 and an x of 3, an enemy at 12 goes to 13 and one at 5 goes to 7. Standing level counts
      // as the right side, and the drawn y is not used.
      return {own.x >= playerX() ? playerX() + x : playerX() - x, own.y, own.z};
    case Type::AbsoluteToPlayer:
      return {playerX() + x, y, own.z};
    case Type::RelativeToPositionInRegister:
      return {inRegister().x + x, inRegister().y + y};
    case Type::RelativeToCameraCenter:
      return {cameraStatistics_->Position().x + x, own.y + y, own.z};
    case Type::RelativeToRightEnvLimit:
      return {right() + x, own.y + y};
    case Type::RelativeToLeftEnvLimit:
      return {left() + x, own.y + y};
    case Type::RelativeToEnvCenter:
      // The middle of both bounds, shifted by x: bounds of -6 and 10 with an x of 1 give 3.
      return {(left() + right()) / 2 + x, own.y + y};
    case Type::AtLeastOutsideEnvBounds:
      return {own.x + stepInsideBounds(enemy, x), own.y + y, own.z};
  }
  return {};
}

// Takes a negative distance to mean that the enemy is beyond that end, and brings it back until it
// is only x beyond. With x 2 and a left distance of -5 the step is 3 to the right; the same
// distance on the right gives -3. An enemy that is inside, or beyond by no more than 2, gets a
// step of 0.
float PlaceAtCommand::stepInsideBounds(EnemyController& enemy, float x) const {
  const float own = enemy.object().worldPosition().x;
  const float fromLeft = playerMovementBoundsInfo_->GetDistanceToLeftEnvironmentEndPositionX(own);
  const float fromRight = playerMovementBoundsInfo_->GetDistanceToRightEnvironmentEndPositionX(own);
  float step = 0;
  if (fromLeft < 0 && fromLeft < -x) {
    step = -x - fromLeft;
  } else if (fromRight < 0 && fromRight < -x) {
    step = x + fromRight;
  }
  // What is registered here is the step, not a position. It is written whatever
  // savePositionToRegister_ says, and a step of 0 is written too.
  if (enemyRandomRegister_) enemyRandomRegister_->RegisterCommandVector(enemy, *this, {step, 0});
  return step;
}

constexpr float CLOSE_ENOUGH = 0.03f;  // squared

// The target is fixed once, at the start. Calling GetPosition in each update would draw new random
// values and chase a moving reference.
void MoveToPositionCommand::ExecuteInternal(EnemyController* enemy) { dataByEnemy_[enemy] = GetPosition(*enemy); }

bool MoveToPositionCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  const engine::Vec3* target = dataByEnemy_.find(enemy);
  if (!target) return false;
  engine::Vec3 way = *target - enemy->object().worldPosition();
  const float distance = way.length(), step = speed_ * deltaTime;
  // Moving only when the way is longer than the step prevents overshooting, and with a step of 0
  // or more it also keeps a distance of 0 out of the division. With a distance of 5, a speed of 10
  // and 0.1 seconds, the step is 1 and the enemy covers a fifth of the way.
  if (distance > step) {
    enemy->object().setWorldPosition(enemy->object().worldPosition() + way * (step / distance));
  } else {
    enemy->object().setWorldPosition(*target);
  }
  // Measured again after the move, so that arrival ends the command in the same update. With 0.2
  // to go and a step of 0.1, the remaining 0.1 is near enough, and the enemy stays that little bit
  // short.
  way = *target - enemy->object().worldPosition();
  if (way.length() * way.length() >= CLOSE_ENOUGH) return true;
  dataByEnemy_.erase(enemy);
  return false;
}

void MoveToPositionCommand::Dispose(EnemyController* enemy) {
  // Needed when the command is cut off on its way; after an arrival the entry is already gone.
  dataByEnemy_.erase(enemy);
  PlaceAtCommand::Dispose(enemy);
}

}  // namespace KTV
