/*
 * Lends shared buffers for physics queries to a scope: the constructor takes one from Utils, the
 * destructor gives it back. Each query writes its results to the front of the buffer and returns a
 * view of just that part. So a view is good only until the next query on the same object, or until
 * that object dies.
 */
#pragma once

#include "game/framework/helpers/Utils.h"

namespace KTV {

// Hold one of the large shared buffers for physics queries for as long as they live.
class TempRayHits {
 public:
  TempRayHits() : hits_(Utils::GetRaycastTempBuffer(TempBufferSize::Large)) {}
  ~TempRayHits() { Utils::ReleaseRaycastTempBuffer(hits_); }
  // A copy would release the same buffer a second time.
  TempRayHits(const TempRayHits&) = delete;
  TempRayHits& operator=(const TempRayHits&) = delete;

  // What lies on that way, nearest first.
  std::span<const engine::RayHit> cast(engine::Vec2 from, engine::Vec2 direction, float length, uint32_t layers) {
    // castRay gives the number of hits; with 3 of them the view covers hits_[0] to hits_[2].
    return hits_.first(static_cast<size_t>(engine::Physics::castRay(from, direction, length, layers, hits_)));
  }

 private:
  std::span<engine::RayHit> hits_;
};

class TempColliders {
 public:
  TempColliders() : found_(Utils::GetColliderTempBuffer(TempBufferSize::Large)) {}
  ~TempColliders() { Utils::ReleaseColliderTempBuffer(found_); }
  TempColliders(const TempColliders&) = delete;
  TempColliders& operator=(const TempColliders&) = delete;

  std::span<engine::Collider* const> inCircle(engine::Vec2 centre, float radius, uint32_t layers) {
    return found_.first(static_cast<size_t>(engine::Physics::overlapCircle(centre, radius, layers, found_)));
  }
  // Searches with the shape of a collider where inCircle takes a circle; both overwrite the same
  // buffer.
  std::span<engine::Collider* const> under(const engine::Collider& collider, uint32_t layers) {
    return found_.first(static_cast<size_t>(engine::Physics::overlap(collider, layers, found_)));
  }

 private:
  std::span<engine::Collider*> found_;
};

}  // namespace KTV
