/*
 * Works out how far left and right the player may go. Each side starts from the registered end of
 * the level, or from an extreme float if there is none. The registered blockers on that side then
 * pull the limit in, and the current skin's extra width pulls it in once more. Nothing is cached,
 * so objects that move are measured where they stand at the call.
 */
#include "game/player/PlayerMovementBoundsInfo.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/framework/PlayerSkinController.h"
#include "game/player/PlayerStats.h"

namespace KTV {

static engine::Registered<PlayerMovementBoundsInfo> registered;

float PlayerMovementBoundsInfo::LeftOuterLimitPositionX() const {
  return leftOuterLimitTransform_ ? leftOuterLimitTransform_->worldPosition().x : LOWEST;
}
float PlayerMovementBoundsInfo::RightOuterLimitPositionX() const {
  return rightOuterLimitTransform_ ? rightOuterLimitTransform_->worldPosition().x : HIGHEST;
}

float PlayerMovementBoundsInfo::GetOuterLeftBlockingPositionX(float referencePositionX) const {
  float limit = LeftOuterLimitPositionX();
  for (const auto& [id, blocker] : movementBlockingBoundsData_) {
    // An entry whose reference is empty is passed over, but stays in the map until it is
    // deregistered.
    if (!blocker.transform) continue;
    const float x = blocker.transform->worldPosition().x;
    // With the reference at 5, a blocker at 2 with distance 1 gives a limit of 3. One at 4.5 gives
    // 5.5, which is past the reference.
    if (x <= referencePositionX) limit = std::max(limit, x + blocker.blockingDistance);
  }
  return limit + skinWidth();
}

float PlayerMovementBoundsInfo::GetOuterRightBlockingPositionX(float referencePositionX) const {
  float limit = RightOuterLimitPositionX();
  for (const auto& [id, blocker] : movementBlockingBoundsData_) {
    if (!blocker.transform) continue;
    const float x = blocker.transform->worldPosition().x;
    if (x >= referencePositionX) limit = std::min(limit, x - blocker.blockingDistance);
  }
  return limit - skinWidth();
}

float PlayerMovementBoundsInfo::GetOuterLeftBlockingPositionX() const {
  return GetOuterLeftBlockingPositionX(PlayerStats::Instance()->PlayerTransform()->worldPosition().x);
}
float PlayerMovementBoundsInfo::GetOuterRightBlockingPositionX() const {
  return GetOuterRightBlockingPositionX(PlayerStats::Instance()->PlayerTransform()->worldPosition().x);
}

float PlayerMovementBoundsInfo::GetDistanceToEnvironmentCenterPositionX(float x) const {
  // Positive when the middle lies to the right: ends at -10 and 30 with x = 4 give 6.
  return LeftOuterLimitPositionX() + (RightOuterLimitPositionX() - LeftOuterLimitPositionX()) * 0.5f - x;
}

float PlayerMovementBoundsInfo::skinWidth() const {
  const PlayerSkinController* skins = playerSkinControllerInfo_->PlayerSkinController();
  return skins && skins->CurrentPlayerSkin() ? skins->CurrentPlayerSkin()->AdditionalWidth() : 0;
}

void PlayerMovementBoundsInfo::RegisterTransform(engine::Object& blocker, float blockingDistance) {
  // Registering the same object again replaces its distance.
  movementBlockingBoundsData_[blocker.id()] = {&blocker, blockingDistance};
}

void PlayerMovementBoundsInfo::DeregisterTransform(engine::Object& blocker) {
  movementBlockingBoundsData_.erase(blocker.id());
}

void PlayerMovementBoundsInfo::ForceMoveRightEnvironmentEndTransformPositionX(float positionX) {
  // Needs a registered right end, as it is dereferenced unchecked.
  engine::Object& end = *rightOuterLimitTransform_;
  end.setWorldPosition({positionX, end.worldPosition().y, end.worldPosition().z});
}

}  // namespace KTV
