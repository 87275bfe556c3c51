#pragma once

#include <map>

#include "base/Handle.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/Types.h"

namespace KTV {

// What an attack remembers of its enemy: whom it bites, and how often it has hit whom.
class CZ01_AttackData {
 public:
  int GetHitsOnFriendly(const engine::Object& friendly) const {
    auto it = hitsOnFriendly_.find(&friendly);
    return it == hitsOnFriendly_.end() ? 0 : it->second;
  }
  void AddHitOnFriendly(const engine::Object& friendly) { ++hitsOnFriendly_[&friendly]; }
  void Reset() { *this = {}; }

  engine::Bone frameBone;
  base::Ref<engine::Collider> attackOnCollider;  // that the bite holds on to
  int hitsPerAttack = 0;
  bool isBiting = false;
  float rampUpTime = 0;

 private:
  std::map<const engine::Object*, int> hitsOnFriendly_;
};

}  // namespace KTV
