/*
 * Ties the particle settings to content. The describe functions bind content names to fields, and
 * the read functions turn the short forms of ranges, colours and bursts into structs, refusing
 * forms that don't fit. ParticleColor::at later picks a colour from what its reader stored, and
 * counts on the order of keys that the reader enforces.
 */
#include "engine/particles/ParticleSettings.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"

namespace engine {

static void describe(Enum<ParticleShape::Kind>& names) { nameAsInCode(names); }
static void describe(Enum<ParticleSettings::Frames>& names) { nameAsInCode(names); }

static void describe(Type<ParticleShape>& type) {
  type.field("kind", &ParticleShape::kind);
  type.field("radius", &ParticleShape::radius);
  type.field("arc", &ParticleShape::arc);
  type.field("fromEdge", &ParticleShape::fromEdge);
  type.field("size", &ParticleShape::size);
}

void describe(Type<ParticleSettings>& type) {
  using S = ParticleSettings;
  type.field("duration", &S::duration);
  type.field("loops", &S::loops);
  type.field("playsOnEnable", &S::playsOnEnable);
  type.field("rate", &S::rate);
  type.field("bursts", &S::bursts);
  type.field("limit", &S::limit);
  type.field("shape", &S::shape);
  type.field("inWorld", &S::inWorld);
  type.field("lifetime", &S::lifetime);
  type.field("speed", &S::speed);
  type.field("size", &S::size);
  type.field("angle", &S::angle);
  type.field("spin", &S::spin);
  type.field("alongFlight", &S::alongFlight);
  type.field("color", &S::color);
  type.field("gravity", &S::gravity);
  type.field("hasVelocity", &S::hasVelocity);
  type.field("velocityInWorld", &S::velocityInWorld);
  type.field("velocity", &S::velocity);
  type.field("colorOverLife", &S::colorOverLife);
  type.field("sizeOverLife", &S::sizeOverLife);
  type.field("pictures", &S::pictures);
  type.field("cycles", &S::cycles);
  type.field("frames", &S::frames);
  type.field("frameSpeeds", &S::frameSpeeds);
  type.field("blend", &S::blend);
}

// With `between`, the random share mixes the two colours and time plays no part. Otherwise the
// colour runs evenly between the keys around `time`: with keys at 0, 0.5 and 1, time 0.75 lies
// halfway between the last two.
Color ParticleColor::at(float time, float random) const {
  if (keys.empty()) return {};
  if (between) return lerp(keys.front().second, keys.back().second, random);
  // Strictly later, so a time right on a key gives that key's own colour. As times rise from key
  // to key, the division below never meets a zero gap.
  const auto next = std::find_if(keys.begin(), keys.end(), [time](const auto& key) { return key.first > time; });
  if (next == keys.begin()) return keys.front().second;
  if (next == keys.end()) return keys.back().second;
  const auto& before = *(next - 1);
  return lerp(before.second, next->second, (time - before.first) / (next->first - before.first));
}

// A single number sets both ends, so each draw gives that number. Equal ends in a list pass as
// well; [4, 2] is refused.
void ContentValue<ParticleRange>::read(ParticleRange& out, const Content& in, Linker&) {
  if (in.value.isNumber()) {
    out.from = out.to = static_cast<float>(in.number());
    return;
  }
  const auto& ends = in.list(2, 2);
  out = {static_cast<float>(in.of(ends[0]).number()), static_cast<float>(in.of(ends[1]).number())};
  if (out.from > out.to) in.fail("the smaller number comes first");
}

void ContentValue<ParticleColor>::read(ParticleColor& out, const Content& in, Linker&) {
  // A fresh ParticleColor already holds one default key, which would otherwise stay in front of
  // those read here.
  out.keys.clear();
  out.between = false;
  if (in.value.isString()) {
    out.keys.emplace_back(0.0f, detail::readColor(in));
    return;
  }
  for (const auto& entry : in.list(1)) {
    const Content key = in.of(entry);
    if (key.value.isString()) {
      // A bare colour may only follow other bare colours; the check further down refuses the
      // reverse mix.
      if (!out.between && !out.keys.empty()) key.fail("expected [time from 0 to 1, colour]");
      out.between = true;
      out.keys.emplace_back(0.0f, detail::readColor(key));
      continue;
    }
    const auto& pair = key.list(2, 2);
    const auto time = static_cast<float>(key.of(pair[0]).number());
    if (out.between || time < 0 || time > 1) key.fail("expected [time from 0 to 1, colour]");
    // Two keys at the same time are refused too, as at() divides by the gap between neighbours.
    if (!out.keys.empty() && time <= out.keys.back().first) key.fail("keys must be in order of time");
    out.keys.emplace_back(time, detail::readColor(key.of(pair[1])));
  }
  // Catches a list with one bare colour as well as one with three or more.
  if (out.between && out.keys.size() != 2) in.fail("expected two colours");
}

// A plain count fills both ends: [0.5, 10] gives exactly 10 particles half a second into the
// round.
void ContentValue<ParticleBurst>::read(ParticleBurst& out, const Content& in, Linker& linker) {
  const auto& pair = in.list(2, 2);
  out.time = static_cast<float>(in.of(pair[0]).number());
  const Content count = in.of(pair[1]);
  if (count.value.isNumber()) {
    ContentValue<int16_t>::read(out.least, count, linker);
    out.most = out.least;
  } else {
    const auto& ends = count.list(2, 2);
    ContentValue<int16_t>::read(out.least, count.of(ends[0]), linker);
    ContentValue<int16_t>::read(out.most, count.of(ends[1]), linker);
  }
  // Checked after both forms. A time at or past the duration gets through, but no round reaches
  // it.
  if (out.time < 0 || out.least < 0 || out.least > out.most) in.fail("expected [time, count] or [time, [least, most]]");
}

}  // namespace engine
