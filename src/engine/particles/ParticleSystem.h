#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/particles/ParticleSettings.h"
#include "engine/render/Drawable.h"

namespace engine {

// A cloud of small pictures: sparks, smoke, blood, coins. Systems on the objects below it belong to it and, unless told
// otherwise, start and stop with it. They move on after all other things of a frame, and draw from the shared random
// source.
class ParticleSystem : public Drawable {
 public:
  // Also of a template. Changes count for what is emitted from now on.
  ParticleSettings& settings() { return settings_; }
  const ParticleSettings& settings() const { return settings_; }
  float duration() const { return settings_.duration; }
  float longestLife() const { return settings_.lifetime.to; }

  void play(bool withChildren = true);   // a new round from its start, or on from where simulate() stopped
  void stop(bool withChildren = true);   // emits no more; the living fly on
  void clear(bool withChildren = true);  // stops, and the living are gone
  void simulate(float seconds, bool withChildren = true);  // starts anew, runs ahead and stands still until play()
  bool isPlaying(bool withChildren = true) const;          // emits, or some are alive
  bool isEmitting() const { return emitting_; }
  int count() const { return static_cast<int>(particles_.size()); }

  // What an emission on request sets by itself, in the scene; the shape then lies around that position.
  struct Emission {
    std::optional<Vec2> position, velocity;
    std::optional<Color> color;
  };
  void emit(int count, const Emission& how = {});

  Rect bounds() const override;
  void draw(DrawList& list) override;
  void onEnable() override;
  void onDisable() override;  // clears

 private:
  friend class Particles;
  friend void describe(Type<ParticleSystem>& type);
  struct Particle {
    Vec2 position, velocity;  // in the scene, or relative to the object
    float age, life;
    float size, angle, spin;
    float random;
    Color color;
  };

  void advance(float seconds);
  void fly(float seconds);
  void emitAlong(float seconds);  // what its rate and its bursts give in this time
  void add(const Emission& how, Vec2 shift, float age);
  void restart();
  const Picture* picture(const Particle& particle) const;
  template <class Call>
  void each(bool withChildren, Call call);

  ParticleSettings settings_;
  bool emitting_ = false;
  bool frozen_ = false;
  float time_ = 0;  // in this round
  float owed_ = 0;  // parts of a particle that the rate has yet to give
  Vec2 before_;     // where it was in the last frame
  std::vector<Particle> particles_;
};

}  // namespace engine
