/*
 * Emits, ages, moves and draws the particles of one system. Each frame advance() first moves the
 * living with fly(), then lets emitAlong() bring new ones through add(). The public calls mostly
 * switch `emitting_` and `frozen_`, which decide whether advance() emits or does anything at all.
 * Particles live in scene coordinates or in those of the object, depending on `inWorld`, and
 * add(), fly(), bounds() and draw() must all agree on which.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/particles/Particles.h"
#include "engine/render/Picture.h"

namespace engine {
namespace {

// In seconds. simulate() cuts its time into steps no longer than this, as long as 10000 steps are
// enough: 0.05 becomes two steps of 0.025.
constexpr float LONGEST_STEP = 1.0f / 30;

float within(const ParticleRange& range) { return base::sharedRandom().range(range.from, range.to); }

// How much larger things get under this placement.
float growth(const Affine& place) {
  // The root of the area's growth, without its sign, so that mirrored objects count alike: a scale
  // of 2 by 8 gives 4.
  return std::sqrt(std::abs(place.axisX.x * place.axisY.y - place.axisX.y * place.axisY.x));
}

// Both are in the object's own units, before its placement; the direction has length 1 and add()
// multiplies it by the speed.
struct Start {
  Vec2 position, direction;
};
Start startIn(const ParticleShape& shape) {
  base::MersenneTwister& random = base::sharedRandom();
  switch (shape.kind) {
    case ParticleShape::Kind::Circle: {
      const float angle = random.range(0.0f, shape.arc) / DEGREES;
      const Vec2 out{std::cos(angle), std::sin(angle)};
      // The root spreads particles evenly over the area. Half the radius encloses a quarter of the
      // disc, and a draw of 0.25 lands just there; without the root they would crowd the centre.
      return {out * (shape.fromEdge ? shape.radius : shape.radius * std::sqrt(random.range(0.0f, 1.0f))), out};
    }
    case ParticleShape::Kind::Box:
      return {{random.range(-0.5f, 0.5f) * shape.size.x, random.range(-0.5f, 0.5f) * shape.size.y}, {1, 0}};
    default:
      return {{}, {1, 0}};
  }
}

}  // namespace

void describe(Type<ParticleSystem>& type) {
  type.base<Drawable>();
  type.part(&ParticleSystem::settings_);
}
static Registered<ParticleSystem> registered;

template <class Call>
void ParticleSystem::each(bool withChildren, Call call) {
  if (!withChildren) return call(*this);
  for (ParticleSystem* system : object().allInChildren<ParticleSystem>()) call(*system);
}

void ParticleSystem::restart() {
  time_ = owed_ = 0;
  // Otherwise the first emission would be strewn along the way the object went since it was last
  // advanced.
  before_ = object().worldPosition().xy();
}

void ParticleSystem::play(bool withChildren) {
  each(withChildren, [](ParticleSystem& system) {
    if (!system.isActive()) return;  // it could never come to its end
    // A system halted by simulate() keeps its time and its owed part, and so goes on seamlessly.
    // One that is already playing begins its round again, while its living particles stay.
    if (!system.frozen_) system.restart();
    system.frozen_ = false;
    system.emitting_ = true;
  });
}

void ParticleSystem::stop(bool withChildren) {
  each(withChildren, [](ParticleSystem& system) {
    system.frozen_ = false;
    system.emitting_ = false;
  });
}

void ParticleSystem::clear(bool withChildren) {
  // Emission ends and a frozen state is lifted before the particles go, so the next frame doesn't
  // refill the cloud.
  stop(withChildren);
  each(withChildren, [](ParticleSystem& system) { system.particles_.clear(); });
}

void ParticleSystem::simulate(float seconds, bool withChildren) {
  clear(withChildren);
  each(withChildren, [seconds](ParticleSystem& system) {
    if (!system.isActive()) return;
    system.restart();
    system.emitting_ = true;
    // At least one step, so that the division below never meets zero; the upper bound limits the
    // work for very long times.
    const int steps = std::clamp(static_cast<int>(std::ceil(seconds / LONGEST_STEP)), 1, 10000);
    for (int i = 0; i < steps; ++i) system.advance(seconds / static_cast<float>(steps));
    // Set last, because advance() returns at once while this is true.
    system.frozen_ = true;
  });
}

// A system that simulate() left standing also counts as playing if it still emits or has
// particles. Those below are asked with false, so that each answers for itself alone.
bool ParticleSystem::isPlaying(bool withChildren) const {
  if (emitting_ || !particles_.empty()) return true;
  if (!withChildren) return false;
  const std::vector<ParticleSystem*> below = object().allInChildren<ParticleSystem>();
  return std::any_of(below.begin(), below.end(), [](const ParticleSystem* system) { return system->isPlaying(false); });
}

void ParticleSystem::emit(int count, const Emission& how) {
  // New particles would hang still in a frozen system. `emitting_` is left as it is, so a stopped
  // system gives just these.
  frozen_ = false;
  for (int i = 0; i < count; ++i) add(how, {}, 0);
}

void ParticleSystem::add(const Emission& how, Vec2 shift, float age) {
  // Whatever goes beyond the limit is dropped silently and not made up for later.
  if (count() >= settings_.limit) return;
  const Start start = startIn(settings_.shape);
  Particle particle;
  particle.age = age;
  particle.life = within(settings_.lifetime);
  particle.size = within(settings_.size);
  particle.angle = within(settings_.angle);
  particle.spin = within(settings_.spin);
  particle.random = base::sharedRandom().range(0.0f, 1.0f);
  // The colour follows the share of the round that has passed, not the particle's life; the lower
  // bound avoids dividing by a duration of 0.
  particle.color =
      how.color ? *how.color : settings_.color.at(time_ / std::max(settings_.duration, 1e-3f), particle.random);
  particle.position = start.position;
  particle.velocity = start.direction * within(settings_.speed);

  const Affine& place = object().place();
  if (settings_.inWorld) {
    // A position given by the caller takes the place of the object's origin, but the shape is
    // still turned and scaled with the object.
    particle.position = place.turn(Vec3(start.position)).xy() + how.position.value_or(place.origin.xy()) + shift;
    particle.velocity = how.velocity.value_or(place.turn(Vec3(particle.velocity)).xy());
    particle.size *= growth(place);
    // An angle that counts from the flight gets its turn from the velocity in draw(), so adding
    // the object's would count it twice.
    if (!settings_.alongFlight) particle.angle += place.axisX.xy().angle();
  } else {
    // Here particles stay in the object's coordinates, so what the caller gave in the scene is
    // converted into them.
    const Affine inside = place.inverse();
    if (how.position) particle.position += inside.apply(*how.position);
    if (how.velocity) particle.velocity = inside.turn(Vec3(*how.velocity)).xy();
  }
  particle.position += particle.velocity * age;
  // A lifetime of 0 is turned away here and fly() removes those whose age reaches their life, so
  // dividing age by life is sound wherever particles are read.
  if (particle.age < particle.life) particles_.push_back(particle);
}

void ParticleSystem::advance(float seconds) {
  if (frozen_ || seconds <= 0) return;
  // Moves before emitting, because new particles already come with their own age and would
  // otherwise fly through this step twice. `before_` changes last, as emitAlong() measures the way
  // from it.
  fly(seconds);
  if (emitting_) emitAlong(seconds);
  before_ = object().worldPosition().xy();
}

void ParticleSystem::fly(float seconds) {
  // The object's placement is needed unless both particles and extra velocity are in scene
  // coordinates.
  const bool turned = settings_.inWorld != settings_.velocityInWorld || !settings_.inWorld;
  const Affine place = turned ? object().place() : Affine();
  const Affine inside = settings_.inWorld ? Affine() : place.inverse();
  Vec2 extra, pull{0, -settings_.gravity * seconds};
  if (settings_.hasVelocity) {
    extra = settings_.velocity;
    if (settings_.inWorld && !settings_.velocityInWorld) extra = place.turn(Vec3(extra)).xy();
    if (!settings_.inWorld && settings_.velocityInWorld) extra = inside.turn(Vec3(extra)).xy();
  }
  // Gravity pulls down in the scene, so a turned object needs it converted into its own axes.
  if (!settings_.inWorld) pull = inside.turn(Vec3(pull)).xy();
  std::erase_if(particles_, [&](Particle& particle) {
    particle.age += seconds;
    particle.velocity += pull;
    // The extra velocity is never stored in the particle, so it affects neither the angle along
    // the flight nor frames chosen by speed.
    particle.position += (particle.velocity + extra) * seconds;
    particle.angle += particle.spin * seconds;
    return particle.age >= particle.life;
  });
}

void ParticleSystem::emitAlong(float seconds) {
  const float length = std::max(settings_.duration, 1e-3f);
  const Vec2 way = object().worldPosition().xy() - before_;
  float left = seconds;
  // Cuts the step at the end of each round. With a duration of 1, time 0.9 and a step of 0.3, a
  // looping system runs from 0.9 to 1, then from 0 to 0.2; one that doesn't loop ends at 1.
  while (left > 0 && emitting_) {
    const float from = time_, to = std::min(from + left, length);
    left -= to - from;
    for (const ParticleBurst& burst : settings_.bursts) {
      // The start counts and the end doesn't, so a burst on the border of two steps fires once,
      // and one at time 0 fires in each round.
      if (burst.time < from || burst.time >= to) continue;
      // The added 1 lets `most` itself come up.
      const int count = base::sharedRandom().range(burst.least, burst.most + 1);
      for (int i = 0; i < count; ++i) add({}, {}, 0);
    }
    owed_ += (to - from) * settings_.rate;
    for (; owed_ >= 1; --owed_) {  // as old, and as far back on the way, as if frames were short
      // At rate 10, a step of 0.25 with nothing owed before makes 2.5 particles: they get ages
      // 0.15 and 0.05, and 0.5 stays owed. `left` adds the time that follows this part of the
      // step.
      const float age = std::min(left + (owed_ - 1) / settings_.rate, seconds);
      // A particle as old as the whole step starts where the object was before it. Those in the
      // object's coordinates move along with it and need no shift.
      add({}, settings_.inWorld ? way * (-age / seconds) : Vec2{}, age);
    }
    time_ = to;
    if (to < length) break;
    time_ = 0;
    if (!settings_.loops) emitting_ = false;
  }
}

const Picture* ParticleSystem::picture(const Particle& particle) const {
  const auto count = static_cast<float>(settings_.pictures.size());
  if (count == 0) return nullptr;
  // Whole cycles fall away below: with 2 cycles and 4 pictures, three quarters of a life give 1.5,
  // hence 0.5 and the picture at index 2.
  float share = particle.age / particle.life * settings_.cycles;
  if (settings_.frames == ParticleSettings::Frames::BySpeed) {
    const ParticleRange& speeds = settings_.frameSpeeds;
    // Kept just under 1, since a full 1 would wrap round to the first picture at top speed.
    share = clamp01((particle.velocity.length() - speeds.from) / std::max(speeds.to - speeds.from, 1e-6f)) * 0.9999f;
  }
  return settings_
      .pictures[std::min(static_cast<size_t>((share - std::floor(share)) * count), settings_.pictures.size() - 1)];
}

// A generous frame: the box around all centres, widened on each side by the largest particle size
// times the highest key of the size curve times the longest picture diagonal. That leaves room for
// every rotation.
Rect ParticleSystem::bounds() const {
  if (particles_.empty()) return {};
  Vec2 low = particles_[0].position, high = low;
  float size = 0;
  for (const Particle& particle : particles_) {
    low = {std::min(low.x, particle.position.x), std::min(low.y, particle.position.y)};
    high = {std::max(high.x, particle.position.x), std::max(high.y, particle.position.y)};
    size = std::max(size, particle.size);
  }
  float most = 0;
  for (const auto& [time, value, in, out] : settings_.sizeOverLife.keys()) most = std::max(most, value);
  float picture = 0;
  for (const Picture* each : settings_.pictures) picture = std::max(picture, each->size().length());
  // Outside a canvas a picture's measure of 100 is 1 unit: size 2, curve 1 and a diagonal of 100
  // give a margin of 2.
  const float margin = size * most * picture * (isInCanvas() ? 1 : 0.01f);
  const Rect around{low.x - margin, low.y - margin, high.x - low.x + 2 * margin, high.y - low.y + 2 * margin};
  return settings_.inWorld ? around : boundsOf(object().place(), around);
}

void ParticleSystem::draw(DrawList& list) {
  list.style(nullptr, settings_.blend);
  const Affine place = settings_.inWorld ? Affine() : object().place();
  const float unit = isInCanvas() ? 1 : 0.01f;
  for (const Particle& particle : particles_) {
    const Picture* picture = this->picture(particle);
    if (!picture) return;
    const float time = particle.age / particle.life;
    const float size = particle.size * settings_.sizeOverLife.at(time) * unit;
    // The particle's own random share is used each time, so a colour between two stays the same
    // all its life instead of flickering.
    const Color color = particle.color * settings_.colorOverLife.at(time, particle.random);
    if (size <= 0 || color.a <= 0) continue;
    const float angle = particle.angle + (settings_.alongFlight ? particle.velocity.angle() : 0);
    const Affine spot = Affine::place(Vec3(particle.position), Quat::aroundZ(angle), {size, size, 1});
    const Vec2 whole = picture->size(), pivot = picture->pivot();
    // Puts the pivot, which counts down from the top edge, on the particle's position: a picture
    // of 100 by 60 with pivot (50, 60) spans -50 to 50 across and 0 to 60 upwards.
    list.picture(*picture, place * spot, {-pivot.x, pivot.y - whole.y, whole.x, whole.y}, color);
  }
}

void ParticleSystem::onEnable() {
  Drawable::onEnable();
  Particles::systems().emplace_back(this);
  // Only itself, so that systems below follow their own setting.
  if (settings_.playsOnEnable) play(false);
}

void ParticleSystem::onDisable() {
  // Also resets the emitting and frozen states, so nothing of the old run shows up when it is
  // enabled again.
  clear(false);
  std::erase(Particles::systems(), base::Ref<ParticleSystem>(this));
  Drawable::onDisable();
}

}  // namespace engine
