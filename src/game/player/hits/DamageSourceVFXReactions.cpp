/*
 * Passes damage on to the visual reactions registered for its type. Bullets, melee, explosions and
 * continuous hits each have their own map from damage type to a list of reactions, and each damage
 * method runs through the matching list. Continuous hits are also recorded by target, with the
 * detectors that are hitting it: a start adds a detector, a stop removes it. Dispose uses that
 * record to tell the remaining detectors that their target is gone.
 */
#include "game/player/hits/DamageSourceVFXReactions.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

static engine::Registered<DamageSourceVFXReactions> registered;

namespace {

// Files one reaction under every type it supports. Only its address is kept, so it has to outlive
// its place in the map.
template <class Reaction>
void RegisterReaction(DamageSourceVFXReactions::ReactionsByType<Reaction>& map, Reaction& reaction) {
  for (const DamageType type : reaction.SupportedDamageTypes()) {
    std::vector<Reaction*>& list = map[type];
    // Registering twice, or naming a type twice, must not play the effect twice for one hit.
    if (std::find(list.begin(), list.end(), &reaction) == list.end()) list.push_back(&reaction);
  }
}

// Null when nothing was ever registered for the type; looking it up adds no empty list.
template <class Reaction>
const std::vector<Reaction*>* reactions(const DamageSourceVFXReactions::ReactionsByType<Reaction>& map,
                                        DamageType damageType) {
  auto found = map.find(damageType);
  return found == map.end() ? nullptr : &found->second;
}

template <class Reaction, class Call>
void each(const std::vector<Reaction*>* reactions, const Call& call) {
  // A null list simply means no calls. The size is read anew at each step, so a reaction that adds
  // to this list while it runs doesn't break the loop, as it could with iterators.
  for (size_t i = 0; reactions && i < reactions->size(); ++i) call(*(*reactions)[i]);
}

}  // namespace

void DamageSourceVFXReactions::RegisterBulletReaction(BulletVFXReaction& reaction) {
  RegisterReaction(bulletReacitonsByType_, reaction);
}
void DamageSourceVFXReactions::RegisterMeleeReaction(MeleeVFXReaction& reaction) {
  RegisterReaction(meleeReacitonsByType_, reaction);
}
void DamageSourceVFXReactions::RegisterExplosionReaction(ExplosionVFXReaction& reaction) {
  RegisterReaction(explosionReacitonsByType_, reaction);
}
void DamageSourceVFXReactions::RegisterContinuousReaction(ContinuousVFXReaction& reaction) {
  // The record exists only once there is a continuous reaction; before that, hits are not tracked.
  // The check keeps a later registration from wiping the hits already recorded.
  if (!despawnListenersByHittable_) despawnListenersByHittable_.emplace();
  RegisterReaction(continuousReacitonsByType_, reaction);
}

const std::vector<BulletVFXReaction*>* DamageSourceVFXReactions::GetBulletReactions(DamageType damageType) const {
  return reactions(bulletReacitonsByType_, damageType);
}
const std::vector<MeleeVFXReaction*>* DamageSourceVFXReactions::GetMeleeReactions(DamageType damageType) const {
  return reactions(meleeReacitonsByType_, damageType);
}
const std::vector<ExplosionVFXReaction*>* DamageSourceVFXReactions::GetExplosionReactions(DamageType damageType) const {
  return reactions(explosionReacitonsByType_, damageType);
}
const std::vector<ContinuousVFXReaction*>* DamageSourceVFXReactions::GetContinuousReactions(
    DamageType damageType) const {
  return reactions(continuousReacitonsByType_, damageType);
}

void DamageSourceVFXReactions::OnBulletDamage(IVFXReactionActor& actor, Bullet& bullet, Vec2 hitPosition,
                                              Vec2 hitDirection, DamageType damageType) {
  each(GetBulletReactions(damageType), [&](BulletVFXReaction& reaction) {
    reaction.OnBulletDamage(actor, GetVFXOnActorObject(), bullet, hitPosition, hitDirection);
  });
}

void DamageSourceVFXReactions::OnMeleeDamage(IVFXReactionActor& actor, MeleeHitDetectorPerHit& detector,
                                             Vec2 hitPosition, DamageType damageType) {
  each(GetMeleeReactions(damageType), [&](MeleeVFXReaction& reaction) {
    reaction.OnMeleeDamage(actor, GetVFXOnActorObject(), detector, hitPosition);
  });
}

void DamageSourceVFXReactions::OnExplosion(IVFXReactionActor& actor, Vec2 hitPosition, DamageType damageType) {
  each(GetExplosionReactions(damageType), [&](ExplosionVFXReaction& reaction) {
    reaction.OnExplosion(actor, GetVFXOnActorObject(), hitPosition, damageType);
  });
}

// Finds the record of a target by its address, or null. The pointer leads into the container, so
// don't keep it while entries are being added.
DamageSourceVFXReactions::Chained* DamageSourceVFXReactions::chained(const IByPlayerChainHittable& hittable) {
  if (!despawnListenersByHittable_) return nullptr;
  for (Chained& each : *despawnListenersByHittable_) {
    if (each.hittable.get() == &hittable) return &each;
  }
  return nullptr;
}

void DamageSourceVFXReactions::OnContinuousHitStart(IByPlayerChainHittable& hittable,
                                                    MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                                    DamageType damageType) {
  if (despawnListenersByHittable_) {
    Chained* entry = chained(hittable);
    // The first detector to hit this target creates its entry.
    if (!entry) entry = &despawnListenersByHittable_->emplace_back(Chained{&hittable, {}});
    const base::Ref<IHittableDespawnListener> listener(&detector);
    // A repeated start from the same detector keeps one record, though the reactions below are
    // told each time.
    if (std::find(entry->listeners.begin(), entry->listeners.end(), listener) == entry->listeners.end()) {
      entry->listeners.push_back(listener);
    }
  }
  each(GetContinuousReactions(damageType),
       [&](ContinuousVFXReaction& reaction) { reaction.OnHitStarted(hittable, detector, hitPosition); });
}

void DamageSourceVFXReactions::OnContinuousHitUpdate(IVFXReactionActor& actor, MeleeHitDetectorPerSecond& detector,
                                                     Vec2 hitPosition, Quat hitRotation, DamageType damageType) {
  each(GetContinuousReactions(damageType), [&](ContinuousVFXReaction& reaction) {
    reaction.OnHitUpdate(actor, GetVFXOnActorObject(), detector, hitPosition, hitRotation, damageType);
  });
}

void DamageSourceVFXReactions::OnContinuousHitStop(IByPlayerChainHittable& hittable,
                                                   MeleeHitDetectorPerSecond& detector, DamageType damageType) {
  // Reactions hear of the end whether or not the hit was recorded.
  each(GetContinuousReactions(damageType),
       [&](ContinuousVFXReaction& reaction) { reaction.OnHitEnded(hittable, detector); });
  if (Chained* entry = chained(hittable)) {
    // Only the detector goes; the emptied entry stays and is used again at this target's next hit.
    std::erase(entry->listeners, base::Ref<IHittableDespawnListener>(&detector));
  }
}

void DamageSourceVFXReactions::Dispose() {
  if (!despawnListenersByHittable_) return;
  // Goes by index and looks the entry up again after each notice, since a listener may call
  // OnContinuousHitStop from within it and change the list being worked on.
  for (size_t i = 0; i < despawnListenersByHittable_->size(); ++i) {
    while (!(*despawnListenersByHittable_)[i].listeners.empty()) {
      const Chained& entry = (*despawnListenersByHittable_)[i];
      // A copy, because the element in the list may be erased during the call.
      const base::Ref<IHittableDespawnListener> listener = entry.listeners.front();
      // Either side may be gone already, and then there is nobody to tell or nothing to tell of.
      if (listener && entry.hittable) listener->OnHittableDespawned(*entry.hittable);
      // Removes the listener even if it did not do so itself, so the loop moves on: with two
      // detectors, the first is told and removed, then the second, and the list is empty. If it
      // was already removed, this does nothing.
      std::erase((*despawnListenersByHittable_)[i].listeners, listener);
    }
  }
}

}  // namespace KTV
