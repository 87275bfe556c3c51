#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/core/Component.h"
#include "game/levels/IInteractable.h"
#include "game/player/hits/IHittableDespawnListener.h"
#include "game/player/hits/VFXReaction.h"

namespace KTV {

// What an object that can be hit shows: the reactions below it, by the kind of hit and of damage. Whoever handles the
// object's hits tells this table of them, and calls Dispose() when the object leaves the level.
class DamageSourceVFXReactions : public engine::Component {
 public:
  using Vec2 = engine::Vec2;
  using Quat = engine::Quat;
  template <class Reaction>
  using ReactionsByType = std::map<DamageType, std::vector<Reaction*>>;  // each once, in order of registration

  virtual IVFXOnActor* GetVFXOnActorObject() { return nullptr; }
  virtual void OnBulletDamage(IVFXReactionActor& actor, Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection,
                              DamageType damageType);
  virtual void OnMeleeDamage(IVFXReactionActor& actor, MeleeHitDetectorPerHit& detector, Vec2 hitPosition,
                             DamageType damageType);
  virtual void OnExplosion(IVFXReactionActor& actor, Vec2 hitPosition, DamageType damageType);
  virtual void OnContinuousHitStart(IByPlayerChainHittable& hittable, MeleeHitDetectorPerSecond& detector,
                                    Vec2 hitPosition, DamageType damageType);
  virtual void OnContinuousHitUpdate(IVFXReactionActor& actor, MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                     Quat hitRotation, DamageType damageType);
  virtual void OnContinuousHitStop(IByPlayerChainHittable& hittable, MeleeHitDetectorPerSecond& detector,
                                   DamageType damageType);
  void Dispose();  // detectors that keep hitting the object let it go

  void RegisterBulletReaction(BulletVFXReaction& reaction);
  void RegisterMeleeReaction(MeleeVFXReaction& reaction);
  void RegisterExplosionReaction(ExplosionVFXReaction& reaction);
  void RegisterContinuousReaction(ContinuousVFXReaction& reaction);
  // None when there is no reaction for that kind of damage.
  const std::vector<BulletVFXReaction*>* GetBulletReactions(DamageType damageType) const;
  const std::vector<MeleeVFXReaction*>* GetMeleeReactions(DamageType damageType) const;
  const std::vector<ExplosionVFXReaction*>* GetExplosionReactions(DamageType damageType) const;
  const std::vector<ContinuousVFXReaction*>* GetContinuousReactions(DamageType damageType) const;

 private:
  struct Chained {
    base::Ref<IByPlayerChainHittable> hittable;
    std::vector<base::Ref<IHittableDespawnListener>> listeners;
  };
  Chained* chained(const IByPlayerChainHittable& hittable);
  ReactionsByType<BulletVFXReaction> bulletReacitonsByType_;
  ReactionsByType<MeleeVFXReaction> meleeReacitonsByType_;
  ReactionsByType<ExplosionVFXReaction> explosionReacitonsByType_;
  ReactionsByType<ContinuousVFXReaction> continuousReacitonsByType_;
  std::optional<std::vector<Chained>> despawnListenersByHittable_;  // none before the first continuous reaction
};

}  // namespace KTV
