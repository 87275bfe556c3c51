#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "engine/core/Content.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/physics/Physics.h"
#include "game/framework/Types.h"

namespace KTV {

enum class TempBufferSize { SingleItem = 1, Large = 256 };
enum class PlayerTargetPosition {
  PlayerCenterGround = 0,
  PlayerHead = 1,
  PlayerHeadSpider = 2,
  PlayerCenterGroundWithCompensation = 3,
};
enum class CharacterFaceDirection { Left = 0, Right = 1 };
void describe(engine::Enum<PlayerTargetPosition>& names);
void describe(engine::Enum<CharacterFaceDirection>& names);

// Small helpers of the levels.
class Utils {
 public:
  // Buffers for physics queries, kept for the next one, so that a query takes no memory.
  static std::span<engine::RayHit> GetRaycastTempBuffer(TempBufferSize tempBufferSize);
  static void ReleaseRaycastTempBuffer(std::span<engine::RayHit> raycastTempBuffer);
  static std::span<engine::Collider*> GetColliderTempBuffer(TempBufferSize tempBufferSize);
  static void ReleaseColliderTempBuffer(std::span<engine::Collider*> colliderTempBuffer);

  static int ExtractSingleLayerId(engine::LayerMask layerMask);  // the lowest one; 0 for an empty mask
  static bool KTV_ContainsLayer(engine::LayerMask layerMask, int layer);
  static engine::Vec3 GetFriendlyTargetPosition(const IFriendly& friendly, PlayerTargetPosition targetPosition);
  // Whether the point lies behind the object.
  static bool LookAt(const engine::Object& transform, CharacterFaceDirection faceDirection, engine::Vec3 lookAtPoint);
  static bool IsUpsideDown(const engine::Object& transform);
  static engine::Vec3 GetRandomPointOnCircle(engine::Vec3 center, float radius, float ang);  // degrees
  static int GetWhiteSpaceCount(std::string_view s);
  static int GetNonWhiteSpaceCount(std::string_view s);  // of 16-bit text units
};

enum class StringComparison { Ordinal, OrdinalIgnoreCase };  // the latter for Latin letters

// Conversions, and what a text holds.
class KTVUtils {
 public:
  static engine::Vec2 ToVec2(engine::Vec3 vector3) { return vector3.xy(); }
  static engine::Vec3 ToVec3(engine::Vec2 vector2, float z) { return {vector2, z}; }
  static bool Contains(std::optional<std::string_view> source, std::string_view toCheck, StringComparison comparison);
};

// What the game runs on.
class SystemInfoWrapper {
 public:
  static constexpr bool IsAndroid() {
#ifdef __ANDROID__
    return true;
#else
    return false;
#endif
  }
  static constexpr bool IsVulkan() { return false; }  // the renderer speaks OpenGL ES everywhere
};

// An object's local placement, to be given back to it.
class TransformInfo {
 public:
  explicit TransformInfo(const engine::Object& transform);
  void UpdateTransform(engine::Object& transform) const;

  engine::Vec3 LocalPosition;
  engine::Quat LocalRotation;
  engine::Vec3 LocalScale;
};

// For co_await: waits until that much smoothed frame time has passed.
class SmoothedTimeWait {
 public:
  explicit SmoothedTimeWait(float targetTime) : targetTime_(targetTime) {}
  bool KeepWaiting();  // asked once a frame
  auto operator co_await() const {
    return engine::waitWhile([wait = *this]() mutable { return wait.KeepWaiting(); });
  }

 private:
  float currentTime_ = 0;
  float targetTime_;
};

}  // namespace KTV
