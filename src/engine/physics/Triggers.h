#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Type.h"

namespace engine {

class Collider;
class Space;

// Who overlaps whom, at least one of the two a trigger: found anew on each step, compared with the step before, and
// told to both sides. It works between any two colliders, whoever moves them.
class Triggers {
 public:
  explicit Triggers(Space& space) : space_(space) {}

  void find();                      // pairs that overlap now
  void tell();                      // their hooks: who left, then who came or stayed
  void forget(Collider& collider);  // it is about to go for good: who still touches it hears so now

  size_t count() const { return pairs_.size(); }

 private:
  struct Pair {
    uint64_t key;  // the ids of both
    Collider *a, *b;
    uint32_t spellA, spellB;
    int layerA, layerB;
    bool heardA = false, heardB = false;  // that the other came
  };
  bool isInForce(const Collider* collider, uint32_t spell) const;
  void leave(Pair& pair);
  void touch(size_t index);

  Space& space_;
  std::vector<Pair> pairs_, before_;
  std::vector<Pair> left_;
};

}  // namespace engine
