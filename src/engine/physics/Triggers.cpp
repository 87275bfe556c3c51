/*
 * Builds the list of overlapping pairs from the spots as the last follow left them, merges it with
 * the previous list and calls the hooks. Both lists are sorted by key, so one pass tells kept
 * pairs from ended ones; the ended wait in left_ until tell. Hooks can switch colliders off
 * midway, so pairs carry spells that are checked again before each side is told.
 */
#include "engine/physics/Triggers.h"

#include <algorithm>
#include <array>

#include "engine/physics/Collider.h"
#include "engine/physics/Hooks.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Space.h"

namespace engine {

void Triggers::find() {
  const std::vector<Space::Spot>& spots = space_.spots();

  // Of two layers that meet, the one with fewer colliders looks for the other.
  std::array<int, 32> counts{};
  for (const Space::Spot& spot : spots) {
    if (spot.proxy >= 0) ++counts[static_cast<size_t>(spot.layer)];
  }
  // Bit j of sought[i] says that colliders on layer i look for those on j. With 3 on layer 2 and
  // 50 on layer 5, sought[2] gets bit 5, and 3 queries do the work of 50.
  std::array<uint32_t, 32> sought{};
  for (int i = 0; i < 32; ++i) {
    if (!counts[i]) continue;
    for (int j = i; j < 32; ++j) {
      if (!counts[j] || !Physics::meet(i, j)) continue;
      if (counts[i] <= counts[j]) {
        sought[i] |= 1u << j;
      } else {
        sought[j] |= 1u << i;
      }
    }
  }

  std::swap(pairs_, before_);
  pairs_.clear();
  for (const Space::Spot& spot : spots) {
    if (spot.proxy < 0) continue;
    const uint32_t wanted = sought[static_cast<size_t>(spot.layer)];
    if (!wanted) continue;
    for (int slot : space_.near(spot.bounds)) {
      const Space::Spot& other = spots[static_cast<size_t>(slot)];
      // Within one layer both sides look, so only the one with the lower id reports the pair; this
      // also drops a collider that finds itself.
      if (!(wanted >> other.layer & 1) || (other.layer == spot.layer && other.id <= spot.id)) continue;
      if (!spot.trigger && !other.trigger) continue;
      if (spot.body && spot.body == other.body) continue;
      if (!spot.bounds.overlaps(other.bounds) || !spot.shape->overlaps(*other.shape)) continue;
      const Space::Spot &a = spot.id < other.id ? spot : other, &b = spot.id < other.id ? other : spot;
      pairs_.push_back(
          {static_cast<uint64_t>(a.id) << 32 | b.id, a.collider, b.collider, a.spell, b.spell, a.layer, b.layer});
    }
  }
  std::sort(pairs_.begin(), pairs_.end(), [](const Pair& a, const Pair& b) { return a.key < b.key; });

  auto old = before_.begin();
  const auto leaveUntil = [&](uint64_t key) {
    for (; old != before_.end() && old->key < key; ++old) left_.push_back(*old);
  };
  // With old keys 3, 5, 8 and new keys 5, 9, pair 3 ends before 5, 5 is matched, and 8 ends before
  // 9.
  for (Pair& pair : pairs_) {
    leaveUntil(pair.key);
    if (old == before_.end() || old->key != pair.key) continue;
    const bool same = old->spellA == pair.spellA && old->spellB == pair.spellB && old->layerA == pair.layerA &&
                      old->layerB == pair.layerB;
    if (same) {
      // Takes over the heard flags, so that tell says stay, not enter.
      pair = *old;
    } else {
      left_.push_back(*old);
    }
    ++old;
  }
  leaveUntil(UINT64_MAX);
}

void Triggers::tell() {
  for (size_t i = 0; i < left_.size(); ++i) leave(left_[i]);
  left_.clear();
  for (size_t i = 0; i < pairs_.size(); ++i) touch(i);
}

bool Triggers::isInForce(const Collider* collider, uint32_t spell) const {
  const Space::Spot* spot = collider ? space_.spotOf(*collider) : nullptr;
  return spot && spot->spell == spell;
}

void Triggers::touch(size_t index) {
  const Pair pair = pairs_[index];
  const auto tellSide = [&](Collider* self, Collider* other, bool Pair::*heard) {
    // An earlier hook may have switched either of them off.
    if (!isInForce(pair.a, pair.spellA) || !isInForce(pair.b, pair.spellB)) return;
    if (pair.*heard) {
      callHooks(*self, Hook::TriggerStay, "onTriggerStay", [&](Component& each) { each.onTriggerStay(*other); });
    } else {
      // Written to the list, not the copy, and before the hook runs: a forget reached from there
      // already counts this side as told.
      pairs_[index].*heard = true;
      callHooks(*self, Hook::TriggerEnter, "onTriggerEnter", [&](Component& each) { each.onTriggerEnter(*other); });
    }
  };
  tellSide(pair.a, pair.b, &Pair::heardA);
  tellSide(pair.b, pair.a, &Pair::heardB);
}

void Triggers::leave(Pair& pair) {
  const auto tellSide = [&](Collider* self, uint32_t spell, Collider* other, bool& heard) {
    // The flag is cleared first, so a side hears at most one exit, and none if it never heard the
    // enter.
    if (!std::exchange(heard, false) || !other || !isInForce(self, spell)) return;
    callHooks(*self, Hook::TriggerExit, "onTriggerExit", [&](Component& each) { each.onTriggerExit(*other); });
  };
  Collider *a = pair.a, *b = pair.b;
  tellSide(a, pair.spellA, b, pair.heardA);
  tellSide(b, pair.spellB, a, pair.heardB);
}

void Triggers::forget(Collider& collider) {
  for (std::vector<Pair>* list : {&pairs_, &left_}) {
    for (size_t i = 0; i < list->size(); ++i) {
      Pair pair = (*list)[i];
      if (pair.a != &collider && pair.b != &collider) continue;
      (*list)[i].a = (*list)[i].b = nullptr;
      leave(pair);
    }
  }
}

}  // namespace engine
