/*
 * Holds the longer calculations for rotations, placements and damped motion. Angles are passed in
 * degrees and become radians only around the trigonometric calls. Rotations are taken to be
 * quaternions of length 1, and in products of rotations or placements the right factor applies
 * first.
 */
#include "engine/core/Math.h"

namespace engine {

namespace {

float wrapped(float degrees) {  // into [0, 360)
  const float result = std::fmod(degrees, 360.0f);
  const float positive = result < 0 ? result + 360.0f : result;
  // A tiny negative angle such as -0.000001 plus 360 rounds to exactly 360 in a float, which is
  // outside the range.
  return positive >= 360.0f ? 0.0f : positive;
}

Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float dot3(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

Quat Quat::aroundX(float degrees) {
  // A quaternion holds the sine and cosine of half the angle, so 180 degrees gives x = 1 and w =
  // 0, but for rounding.
  const float half = degrees / DEGREES / 2;
  return {std::sin(half), 0, 0, std::cos(half)};
}

Quat Quat::aroundY(float degrees) {
  const float half = degrees / DEGREES / 2;
  return {0, std::sin(half), 0, std::cos(half)};
}

Quat Quat::aroundZ(float degrees) {
  const float half = degrees / DEGREES / 2;
  return {0, 0, std::sin(half), std::cos(half)};
}

Quat Quat::euler(Vec3 degrees) { return aroundY(degrees.y) * aroundX(degrees.x) * aroundZ(degrees.z); }

Vec3 Quat::eulerAngles() const {
  // For a turn about z alone, the angles about x and y stay exactly 0. At 90 degrees z equals w,
  // atan2 gives 45, and doubling restores 90.
  if (x == 0 && y == 0) return {0, 0, wrapped(2 * std::atan2(z, w) * DEGREES)};
  const float sinX = -2 * (y * z - w * x);
  // This begins about a quarter of a degree from the pole. There only the difference or sum of the
  // other two angles is known: euler({90, 50, 20}) reads back as about (90, 30, 0), the same
  // rotation.
  if (std::abs(sinX) > 0.99999f) {  // looks straight up or down: the turn about z is part of the one about y
    const float aboutY = std::atan2(-2 * (x * z - w * y), 1 - 2 * (y * y + z * z));
    return {wrapped(std::copysign(90.0f, sinX)), wrapped(aboutY * DEGREES), 0};
  }
  return {wrapped(std::asin(sinX) * DEGREES),
          wrapped(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y)) * DEGREES),
          wrapped(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)) * DEGREES)};
}

float Quat::angle() const { return eulerAngles().z; }

Quat operator*(Quat a, Quat b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 operator*(Quat q, Vec3 v) {
  const Vec3 axis{q.x, q.y, q.z};
  // A short form of q * v * inverse that holds only for length 1. A quarter turn about z takes (1,
  // 0, 0) to t = (0, 1.41, 0), and the sum below is (0, 1, 0).
  const Vec3 t = 2 * cross(axis, v);
  return v + q.w * t + cross(axis, t);
}

Quat slerp(Quat a, Quat b, float t) {
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  if (cosine < 0) {  // the shorter way round
    // A quaternion and its negative are the same rotation, so the flip changes the path but not
    // the end.
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  t = clamp01(t);
  float fromA = 1 - t;
  float fromB = t;
  // For nearly equal rotations sin(angle) nears 0 and the division would fail. They keep the plain
  // weights, and the scaling to length 1 below corrects the result.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine);
    fromA = std::sin(fromA * angle) / std::sin(angle);
    fromB = std::sin(fromB * angle) / std::sin(angle);
  }
  const Quat mixed{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                   a.w * fromA + b.w * fromB};
  const float length = std::sqrt(mixed.x * mixed.x + mixed.y * mixed.y + mixed.z * mixed.z + mixed.w * mixed.w);
  return {mixed.x / length, mixed.y / length, mixed.z / length, mixed.w / length};
}

Vec3 slerp(Vec3 a, Vec3 b, float t) {
  const float lengthA = a.length(), lengthB = b.length(), least = 1e-6f;
  t = clamp01(t);
  // A vector without length has no direction to turn from or to.
  if (lengthA < least || lengthB < least) return lerp(a, b, t);
  a = a / lengthA;
  b = b / lengthB;
  const float cosine = std::clamp(a.x * b.x + a.y * b.y + a.z * b.z, -1.0f, 1.0f);
  Vec3 side = b - a * cosine;  // at a right angle to the start
  if (side.length() < least) {
    if (cosine > 0) return a * lerp(lengthA, lengthB, t);
    // The first choice vanishes for a start along z, the second for one along x, so the size of z
    // picks the usable one.
    side = std::abs(a.z) < 0.9f ? Vec3{-a.y, a.x, 0} : Vec3{0, -a.z, a.y};  // opposite: any way round will do
  }
  const float angle = std::acos(cosine) * t;
  return (a * std::cos(angle) + side * (std::sin(angle) / side.length())) * lerp(lengthA, lengthB, t);
}

Rect Rect::united(const Rect& o) const {
  // A rectangle without size still counts as a point: uniting with a default Rect stretches the
  // result to (0, 0).
  const float left = std::min(x, o.x);
  const float bottom = std::min(y, o.y);
  return {left, bottom, std::max(x + width, o.x + o.width) - left, std::max(y + height, o.y + o.height) - bottom};
}

Affine Affine::place(Vec3 position, Quat rotation, Vec3 scale) {
  if (rotation.x == 0 && rotation.y == 0) {  // flat, as nearly everything is
    // The double-angle formulas give the full turn without trigonometric calls: z = w = 0.7071
    // yields cosine 0 and sine 1.
    const float cosine = rotation.w * rotation.w - rotation.z * rotation.z;
    const float sine = 2 * rotation.w * rotation.z;
    return {{cosine * scale.x, sine * scale.x, 0}, {-sine * scale.y, cosine * scale.y, 0}, {0, 0, scale.z}, position};
  }
  return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
}

Affine Affine::inverse() const {
  constexpr float FLAT = 1e-12f;
  Vec3 a = axisX, b = axisY, c = axisZ;
  // An axis scaled to nothing would make the volume 0. It is replaced by a unit vector at right
  // angles to the other two, or by its own default axis if those span no plane. Later lines use
  // the axes already replaced.
  if (dot3(a, a) < FLAT) a = dot3(cross(b, c), cross(b, c)) < FLAT ? Vec3{1, 0, 0} : cross(b, c) / cross(b, c).length();
  if (dot3(b, b) < FLAT) b = dot3(cross(c, a), cross(c, a)) < FLAT ? Vec3{0, 1, 0} : cross(c, a) / cross(c, a).length();
  if (dot3(c, c) < FLAT) c = dot3(cross(a, b), cross(a, b)) < FLAT ? Vec3{0, 0, 1} : cross(a, b) / cross(a, b).length();
  const float volume = dot3(a, cross(b, c));
  // Axes can still lie in one plane, for instance two parallel ones; then only the shift is
  // undone.
  if (volume == 0) return {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, -origin};
  // These are the rows of the inverse. Affine stores columns, so the return below swaps rows and
  // columns.
  const Vec3 rowX = cross(b, c) / volume, rowY = cross(c, a) / volume, rowZ = cross(a, b) / volume;
  return {{rowX.x, rowY.x, rowZ.x},
          {rowX.y, rowY.y, rowZ.y},
          {rowX.z, rowY.z, rowZ.z},
          {-dot3(rowX, origin), -dot3(rowY, origin), -dot3(rowZ, origin)}};
}

Affine operator*(const Affine& parent, const Affine& child) {
  // Axes are directions and must not pick up the parent's origin; the child's origin is a point
  // and must.
  return {parent.turn(child.axisX), parent.turn(child.axisY), parent.turn(child.axisZ), parent.apply(child.origin)};
}

float angleBetween(float from, float to) {
  // From 350 to 10 the difference -340 wraps to 20; from 10 to 350 it is 340, which becomes -20.
  const float turn = wrapped(to - from);
  return turn > 180 ? turn - 360 : turn;
}

float smoothDamp(float from, float to, float& velocity, float smoothTime, float delta) {
  Vec2 flat{velocity, 0};
  const float result = smoothDamp(Vec2{from, 0}, Vec2{to, 0}, flat, smoothTime, delta).x;
  velocity = flat.x;
  return result;
}

Vec2 smoothDamp(Vec2 from, Vec2 to, Vec2& velocity, float smoothTime, float delta) {
  // Without time passing the velocity is left as it was.
  if (delta <= 0) return from;
  const float omega = 2 / std::max(0.0001f, smoothTime);
  const float x = omega * delta;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to e^-x
  const Vec2 away = from - to;
  const Vec2 push = (velocity + omega * away) * delta;
  velocity = (velocity - omega * push) * decay;
  const Vec2 result = to + (away + push) * decay;
  // A positive product means the result lies beyond the target as seen from the start: going from
  // 0 to 10, a result of 10.5 gives 10 * 0.5 = 5, so the motion ends at 10 with no velocity.
  if (dot(to - from, result - to) > 0) {  // never past the target
    velocity = {};
    return to;
  }
  return result;
}

}  // namespace engine
