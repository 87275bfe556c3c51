/*
 * Holds the level's two ends and the objects that block the way, and answers questions about
 * positions and distances along x. Level objects register themselves or are registered by others,
 * and each query reads their current positions. The outer limits ignore blockers and skin width,
 * while the blocking positions take both into account.
 */
#pragma once

#include <limits>
#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// How far the player can walk: between the ends of the level, and up to whoever stands in the way.
class PlayerMovementBoundsInfo : public engine::Asset {
 public:
  // The lowest float is minus the maximum, since numeric_limits<float>::min() is the smallest
  // positive normal value.
  static constexpr float LOWEST = -std::numeric_limits<float>::max(), HIGHEST = std::numeric_limits<float>::max();

  float LeftOuterLimitPositionX() const;
  float RightOuterLimitPositionX() const;
  float GetOuterLeftBlockingPositionX(float referencePositionX) const;
  float GetOuterRightBlockingPositionX(float referencePositionX) const;
  float GetOuterLeftBlockingPositionX() const;  // seen from the player
  float GetOuterRightBlockingPositionX() const;
  // x is also the reference that decides which blockers count as left. The result is negative when
  // x is already inside a blocker's distance.
  float GetDistanceToOuterLeftBlockingPositionX(float x) const { return x - GetOuterLeftBlockingPositionX(x); }
  float GetDistanceToOuterRightBlockingPositionX(float x) const { return GetOuterRightBlockingPositionX(x) - x; }
  float GetDistanceToLeftEnvironmentEndPositionX(float x) const { return x - LeftOuterLimitPositionX(); }
  float GetDistanceToRightEnvironmentEndPositionX(float x) const { return RightOuterLimitPositionX() - x; }
  float GetDistanceToEnvironmentCenterPositionX(float x) const;

  void RegisterTransform(engine::Object& blocker, float blockingDistance);
  void DeregisterTransform(engine::Object& blocker);
  void RegisterLeftEnvironmentEndTransform(engine::Object* end) { leftOuterLimitTransform_ = end; }
  void RegisterRightEnvironmentEndTransform(engine::Object* end) { rightOuterLimitTransform_ = end; }
  void ForceMoveRightEnvironmentEndTransformPositionX(float positionX);

 private:
  float skinWidth() const;
  struct Blocker {
    base::Ref<engine::Object> transform;
    float blockingDistance;
  };
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  // Removal needs nothing but the id, so it works whatever the state of the reference.
  std::map<int32_t, Blocker> movementBlockingBoundsData_;  // by the object's id
  base::Ref<engine::Object> leftOuterLimitTransform_, rightOuterLimitTransform_;
};

}  // namespace KTV
