#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

constexpr float PI = 3.14159265358979f;
constexpr float DEGREES = 180.0f / PI;  // degrees in a radian

struct Vec2 {
  float x = 0, y = 0;

  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
  friend Vec2 operator*(float s, Vec2 a) { return a * s; }
  friend Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  Vec2& operator*=(float s) { return *this = *this * s; }
  friend bool operator==(Vec2, Vec2) = default;

  float squaredLength() const { return x * x + y * y; }
  float length() const { return std::sqrt(squaredLength()); }
  Vec2 normalized() const {  // (0, 0) when there is no direction
    const float l = length();
    return l > 1e-5f ? *this / l : Vec2{};
  }
  float angle() const { return std::atan2(y, x) * DEGREES; }  // degrees from the x axis, counter-clockwise
};
inline float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }

struct Vec3 {
  float x = 0, y = 0, z = 0;

  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  Vec2 xy() const { return {x, y}; }

  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
  friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  friend Vec3 operator*(float s, Vec3 a) { return a * s; }
  friend Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
  Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  friend bool operator==(Vec3, Vec3) = default;

  float length() const { return std::sqrt(x * x + y * y + z * z); }
};

// A rotation in space. Most turn about z; half a turn about y faces a figure left.
struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  static Quat aroundX(float degrees);
  static Quat aroundY(float degrees);
  static Quat aroundZ(float degrees);
  // Applied in the order z, x, y, as eulerAngles() reads them back.
  static Quat euler(Vec3 degrees);

  Vec3 eulerAngles() const;  // degrees in [0, 360)
  float angle() const;       // the part about z, degrees in [0, 360)
  Quat inverse() const { return {-x, -y, -z, w}; }
  friend Quat operator*(Quat a, Quat b);  // b first, then a
  friend Vec3 operator*(Quat q, Vec3 v);
  friend bool operator==(Quat, Quat) = default;
};
Quat slerp(Quat a, Quat b, float t);
Vec3 slerp(Vec3 a, Vec3 b, float t);  // turns from one direction to the other, its length changes evenly; t in 0..1

// Colour parts from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Color hex(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255.0f, static_cast<float>(rgb >> 8 & 255) / 255.0f,
            static_cast<float>(rgb & 255) / 255.0f, alpha};
  }
  Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
  friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
  friend bool operator==(Color, Color) = default;
};

// An upright rectangle: the lower left corner and the size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static Rect around(Vec2 centre, Vec2 size) { return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}; }
  Vec2 min() const { return {x, y}; }
  Vec2 max() const { return {x + width, y + height}; }
  Vec2 centre() const { return {x + width / 2, y + height / 2}; }
  Vec2 size() const { return {width, height}; }
  bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x <= x + width && p.y <= y + height; }
  bool overlaps(const Rect& o) const {
    return x <= o.x + o.width && o.x <= x + width && y <= o.y + o.height && o.y <= y + height;
  }
  Rect united(const Rect& o) const;
  friend bool operator==(const Rect&, const Rect&) = default;
};

// A placement in space: three axes and an origin. What is drawn and hit is its x and y.
struct Affine {
  Vec3 axisX{1, 0, 0}, axisY{0, 1, 0}, axisZ{0, 0, 1}, origin;

  static Affine place(Vec3 position, Quat rotation, Vec3 scale);
  Vec3 apply(Vec3 p) const { return axisX * p.x + axisY * p.y + axisZ * p.z + origin; }
  Vec3 turn(Vec3 v) const { return axisX * v.x + axisY * v.y + axisZ * v.z; }  // without the origin
  Vec2 apply(Vec2 p) const {
    return {axisX.x * p.x + axisY.x * p.y + origin.x, axisX.y * p.x + axisY.y * p.y + origin.y};
  }
  Affine inverse() const;  // flat axes count as unit ones
  friend Affine operator*(const Affine& parent, const Affine& child);
};

inline float clamp01(float v) { return std::clamp(v, 0.0f, 1.0f); }
inline float lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline Color lerp(Color a, Color b, float t) {
  return {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t), lerp(a.a, b.a, t)};
}
float angleBetween(float from, float to);  // degrees in (-180, 180]
// A critically damped approach that takes about `smoothTime`; `velocity` is kept between the calls.
float smoothDamp(float from, float to, float& velocity, float smoothTime, float delta);
Vec2 smoothDamp(Vec2 from, Vec2 to, Vec2& velocity, float smoothTime, float delta);

}  // namespace engine
