#pragma once

#include <map>
#include <set>
#include <string>

#include "base/Random.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

// Plays a level as people do, by the gamepad: aims at whoever is nearest, misses, is late, steps aside for some of the
// blows. Levels are tuned by what he reaches.
class AutomaticPlayer {
 public:
  static constexpr float TICK = 0.1f;  // seconds; a thumb is no quicker
  struct Skill {
    float aim = 0.6f;        // share of his shots that hit
    float reaction = 0.35f;  // seconds until he answers what he sees
    float evasion = 0.5f;    // share of the blows that he tries to evade
    float heads = 0;         // share of his aimed shots that go for the head
    // Who holds the key or taps lets the gun aim by itself.
    enum class Fire { Aims, HoldsKey, Taps, Never } fire = Fire::Aims;
    float tapInterval = 0.5f;
    enum class Feet { Evades, FollowsArrow, Stands, Steps } feet = Feet::Evades;
    enum class Gear { Never, WhenWorthIt, Always } gear = Gear::WhenWorthIt;
  };
  struct Fight {
    bool isWon = false;
    float health = 0;  // what is left, as a fraction
    float seconds = 0;
    float firing = 0;  // share of that time
    float lonely = 0;  // share of that time with nobody in sight
    int kills = 0;
    int accuracy = 0;                              // percent of his shots
    std::map<EnemyAssetType, float> lostHealthTo;  // who stood nearest when he was hurt
    EnemyAssetType killer{};
  };

  explicit AutomaticPlayer(uint32_t seed) : random_(seed) {}
  AutomaticPlayer(uint32_t seed, Skill skill) : skill_(skill), random_(seed) {}

  void begin();  // the level that has begun
  void act();    // what he does for the next tick
  Fight end();   // lets go of the controls
  const Skill& skill() const { return skill_; }

  engine::Vec2 aimPixel, movePixel;  // where the sticks are, for who taps
  float moveRadius = 0;

 private:
  void look();
  void aim();
  void move();
  void useGear();
  void letGo();
  void steer(float direction, bool rolls);
  void drive();
  void press(const std::string& key, bool down);
  void noteHealth();
  bool happens(float chance) { return random_.range(0.0f, 1.0f) < chance; }

  Skill skill_;
  base::MersenneTwister random_;
  Fight fight_;
  int ticks_ = 0, firingTicks_ = 0, lonelyTicks_ = 0;
  std::set<std::string> heldKeys_;
  bool aimFinger_ = false, moveFinger_ = false;
  float moveFingerWay_ = 0, nextTap_ = 0;
  float time_ = 0, x_ = 0, health_ = 0;
  EnemyAsset* target_ = nullptr;  // the nearest one now
  float targetSince_ = 0;
  float weight_ = 0;  // of those on the target's side, in walkers
  float nextShotDecision_ = 0;
  bool aimsWell_ = true;
  float nextBlow_ = 0, evadesFrom_ = -1, evadesUntil_ = -1, evadesTo_ = 0;
};

}  // namespace KTV
