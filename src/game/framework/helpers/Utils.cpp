/*
 * Gathers the levels' helpers: reusable buffers for physics queries, tests of facing and
 * placement, text counts and a frame-based wait. The buffers have an order of use: take one, run
 * the query, then give the same span back. They're kept in two stacks per element type, one for
 * each size, which grow only when all their buffers are out. Most of the rest keeps no state and
 * works from its arguments alone.
 */
#include "game/framework/helpers/Utils.h"

#include <algorithm>
#include <bit>

#include "engine/core/EnumNames.h"
#include "engine/core/Time.h"
#include "engine/core/Unicode.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Enum<PlayerTargetPosition>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<CharacterFaceDirection>& names) { engine::nameAsInCode(names); }

namespace {

// Buffers of both sizes. Those in use belong to whoever took them until they come back.
template <class T>
class BufferStacks {
 public:
  std::span<T> get(TempBufferSize size) {
    std::vector<std::unique_ptr<T[]>>& stack = size == TempBufferSize::SingleItem ? single_ : large_;
    const auto count = static_cast<size_t>(size);
    if (stack.empty()) stack.push_back(std::make_unique<T[]>(count));
    // Ownership passes to the caller here, and a buffer that isn't given back is never freed. Its
    // contents aren't cleared, so only the entries that the new query filled count.
    T* buffer = stack.back().release();
    stack.pop_back();
    return {buffer, count};
  }
  // The length alone picks the stack, and the pointer is owned again from here on. Hand back the
  // whole span as received, not a part of it, and only once.
  void release(std::span<T> buffer) { (buffer.size() == 1 ? single_ : large_).emplace_back(buffer.data()); }

 private:
  std::vector<std::unique_ptr<T[]>> single_, large_;
};
BufferStacks<engine::RayHit> raycastBuffers;
BufferStacks<engine::Collider*> colliderBuffers;

}  // namespace

std::span<engine::RayHit> Utils::GetRaycastTempBuffer(TempBufferSize tempBufferSize) {
  return raycastBuffers.get(tempBufferSize);
}

void Utils::ReleaseRaycastTempBuffer(std::span<engine::RayHit> raycastTempBuffer) {
  raycastBuffers.release(raycastTempBuffer);
}

std::span<engine::Collider*> Utils::GetColliderTempBuffer(TempBufferSize tempBufferSize) {
  return colliderBuffers.get(tempBufferSize);
}

void Utils::ReleaseColliderTempBuffer(std::span<engine::Collider*> colliderTempBuffer) {
  colliderBuffers.release(colliderTempBuffer);
}

int Utils::ExtractSingleLayerId(engine::LayerMask layerMask) {
  // Counts the zero bits below the lowest set one: 0b1100 gives 2.
  return layerMask.bits ? std::countr_zero(layerMask.bits) : 0;
}

bool Utils::KTV_ContainsLayer(engine::LayerMask layerMask, int layer) { return layerMask.has(layer); }

engine::Vec3 Utils::GetFriendlyTargetPosition(const IFriendly& friendly, PlayerTargetPosition targetPosition) {
  switch (targetPosition) {
    case PlayerTargetPosition::PlayerHead:
      return friendly.PlayerHeadCentre()->worldPosition();
    case PlayerTargetPosition::PlayerHeadSpider:
      return friendly.SpiderAttachPoint()->worldPosition();
    // Both ground targets give the same point here, the friendly's own position.
    case PlayerTargetPosition::PlayerCenterGround:
    case PlayerTargetPosition::PlayerCenterGroundWithCompensation:
      break;
  }
  return friendly.Position();
}

bool Utils::LookAt(const engine::Object& transform, CharacterFaceDirection faceDirection, engine::Vec3 lookAtPoint) {
  const float distance = lookAtPoint.x - transform.worldPosition().x;
  const bool isBehind = faceDirection == CharacterFaceDirection::Right ? distance < 0 : distance > 0;
  // Being upside down swaps front and back. Facing right with the point 3 units to the left is
  // behind, but not when turned over. A point at the same x counts as in front when upright.
  return isBehind != IsUpsideDown(transform);
}

bool Utils::IsUpsideDown(const engine::Object& transform) {
  constexpr float ROUNDING = 1e-3f;  // 450 degrees come back as a little more than 90
  const float angle = transform.worldRotation().angle();
  return angle > 90 + ROUNDING && angle < 270 - ROUNDING;
}

// Nothing is drawn here: the caller supplies the angle. 0 gives the point at +x from the centre,
// 90 the one at +y.
engine::Vec3 Utils::GetRandomPointOnCircle(engine::Vec3 center, float radius, float ang) {
  const float angle = ang / engine::DEGREES;
  return center + engine::Vec3{std::cos(angle), std::sin(angle)} * radius;
}

int Utils::GetWhiteSpaceCount(std::string_view s) {
  int count = 0;
  // nextCharacter moves `at` on by itself, so the loop has no step of its own.
  for (size_t at = 0; at < s.size();) count += engine::isWhiteSpace(engine::nextCharacter(s, at));
  return count;
}

int Utils::GetNonWhiteSpaceCount(std::string_view s) {
  // Whitespace characters take one 16-bit unit each, so the two counts can be subtracted: "a b"
  // gives 3 - 1 = 2. An emoji beyond the basic plane counts as two.
  return static_cast<int>(engine::toUtf16(s).size()) - GetWhiteSpaceCount(s);
}

bool KTVUtils::Contains(std::optional<std::string_view> source, std::string_view toCheck, StringComparison comparison) {
  if (!source) return false;
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; };
  const auto isSame = [&](char a, char b) {
    return a == b || (comparison == StringComparison::OrdinalIgnoreCase && lower(a) == lower(b));
  };
  // An empty `toCheck` is found in any text that is present. It needs its own test because in an
  // empty source the search returns the end, which otherwise means not found.
  return std::search(source->begin(), source->end(), toCheck.begin(), toCheck.end(), isSame) != source->end() ||
         toCheck.empty();
}

TransformInfo::TransformInfo(const engine::Object& transform)
    : LocalPosition(transform.position()), LocalRotation(transform.rotation()), LocalScale(transform.scale()) {}

void TransformInfo::UpdateTransform(engine::Object& transform) const {
  transform.setPosition(LocalPosition);
  transform.setRotation(LocalRotation);
  transform.setScale(LocalScale);
}

bool SmoothedTimeWait::KeepWaiting() {
  const float before = currentTime_;
  currentTime_ += engine::Time::smoothDelta();
  // Compares the time before this frame was added, so the first call always sees 0. With a target
  // of 0.03 and frames of 0.016, the calls see 0, 0.016 and 0.032, and the third ends the wait.
  return before < targetTime_;
}

}  // namespace KTV
