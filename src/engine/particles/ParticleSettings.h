#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/core/Content.h"
#include "engine/core/Curve.h"
#include "engine/core/Math.h"
#include "engine/render/DrawList.h"

namespace engine {

class Picture;

// A number drawn evenly between two ends. In content: 3 or [2, 4].
struct ParticleRange {
  float from = 0, to = 0;
};

// A colour of particles. In content: '#c8553d'; ['#c8553d', '#ee8a57'] for something between the two; or over time
// [[0, '#ffffff'], [1, '#ffffff00']].
struct ParticleColor {
  std::vector<std::pair<float, Color>> keys{{0.0f, Color{}}};
  bool between = false;  // drawn between the first and the second key instead of following the time
  Color at(float time, float random) const;
  static ParticleColor of(Color color) { return {{{0.0f, color}}}; }
};

struct ParticleBurst {
  float time = 0;  // seconds after the start of each round
  int16_t least = 0, most = 0;
};

// Where particles start and which way they fly: a point (along x), a disc or a part of it (outwards), or a box (along
// x). The arc begins at the x axis and opens counter-clockwise: 180 is the upper half.
struct ParticleShape {
  enum class Kind : uint8_t { Point, Circle, Box };
  Kind kind = Kind::Point;
  float radius = 0;
  float arc = 360;
  bool fromEdge = false;
  Vec2 size;
};

// What a particle system does, as content describes it. Lengths are in units of its surroundings (the world or the
// canvas) and grow with its object's scale; a particle of size 1 is as large as its picture is drawn.
struct ParticleSettings {
  float duration = 1;  // of one round of emission
  bool loops = false;
  bool playsOnEnable = false;
  float rate = 0;  // particles a second
  std::vector<ParticleBurst> bursts;
  int limit = 500;  // alive at a time

  ParticleShape shape;
  bool inWorld = true;  // they stay behind when the object moves on
  ParticleRange lifetime{1, 1};
  ParticleRange speed;
  ParticleRange size{1, 1};
  ParticleRange angle;       // degrees
  ParticleRange spin;        // degrees a second
  bool alongFlight = false;  // the angle counts from the way it flies
  ParticleColor color;

  float gravity = 0;         // downwards, in units a second, each second
  bool hasVelocity = false;  // this one on top of their own, all their life
  bool velocityInWorld = false;
  Vec2 velocity;
  ParticleColor colorOverLife;
  Curve sizeOverLife = Curve::constant(1);

  std::vector<Picture*> pictures;  // one, or the frames of a little film
  float cycles = 1;                // how often it runs through in a lifetime
  enum class Frames : uint8_t { ByLifetime, BySpeed };
  Frames frames = Frames::ByLifetime;
  ParticleRange frameSpeeds{0, 1};  // BySpeed: the first frame and the last
  Blend blend = Blend::Normal;
};

void describe(Type<ParticleSettings>& type);

template <>
struct ContentValue<ParticleRange> : detail::PlainValue<ParticleRange> {
  static void read(ParticleRange& out, const Content& in, Linker& linker);
};
template <>
struct ContentValue<ParticleColor> : detail::PlainValue<ParticleColor> {
  static void read(ParticleColor& out, const Content& in, Linker& linker);
};
template <>
struct ContentValue<ParticleBurst> : detail::PlainValue<ParticleBurst> {  // [time, count] or [time, [least, most]]
  static void read(ParticleBurst& out, const Content& in, Linker& linker);
};

}  // namespace engine
