/*
 * Turns attacks on a figure into animations, sounds, particles and camera shakes, without touching
 * health. A hit is over in one call, while a bite lasts from OnBiteStarted through OnBiteUpdate to
 * OnBiteEnded. The running bites are kept in a map from animation track to particle system, with
 * the track number supplied by the biting enemy. OnLeave ends whatever bites are still in that
 * map. A dead figure gets particles and shakes, but no flinch and no cry.
 */
#include "game/player/HurtReactions.h"

#include <stdexcept>
#include <utility>

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/AudioController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"

namespace KTV {

void describe(engine::Type<HurtReactions>& type) {
  using T = HurtReactions;
  // The fields without required() may be missing from the content: shake settings are tested for
  // null before use, and an empty thrown animation makes OnHeavyBlow do nothing.
  type.field("hitShakeSettings", &T::hitShakeSettings_);
  type.field("biteShakeSettings", &T::biteShakeSettings_);
  type.field("poisonedShakeSettings", &T::poisonedShakeSettings_);
  type.field("hitTopOrBackBottomAnimation", &T::hitTopOrBackBottomAnimation_).required();
  type.field("hitBottomOrBackTopAnimation", &T::hitBottomOrBackTopAnimation_).required();
  type.field("thrownBackAnimation", &T::thrownBackAnimation_);
  type.field("thrownForwardAnimation", &T::thrownForwardAnimation_);
  type.field("bittenTopOrBackBottomAnimation", &T::bittenTopOrBackBottomAnimation_).required();
  type.field("bittenBottomOrBackTopAnimation", &T::bittenBottomOrBackTopAnimation_).required();
  type.field("biteParticleSystemPrefab", &T::biteParticleSystemPrefab_).required();
  type.field("alienBiteParticleSystemPrefab", &T::alienBiteParticleSystemPrefab_).required();
  type.field("chainsawParticleSystemPrefab", &T::chainsawParticleSystemPrefab_).required();
  type.field("hitParticleSystemPrefab", &T::hitParticleSystemPrefab_).required();
  type.field("hitParticleVelocityMultiplier", &T::hitParticleVelocityMultiplier_);
  type.field("hurtSound", &T::hurtSound_);
}

void HurtReactions::play(engine::Skeleton& figure, int track, InteractableType part, const std::string& top,
                         const std::string& bottom, bool loop) {
  // Head and upper body share one animation. A part other than these three changes nothing on the
  // track.
  if (part == InteractableType::PlayerUpperBody || part == InteractableType::PlayerHead) {
    figure.tracks().set(track, top, loop);
  } else if (part == InteractableType::PlayerLowerBody) {
    figure.tracks().set(track, bottom, loop);
  }
}

void HurtReactions::CryOut(engine::Skeleton& figure) {
  // Initialize must have run before this, as the pointer isn't tested.
  audioController_->PlaySoundGroupAndForget(hurtSound_, &figure.object(), true);
}

void HurtReactions::OnHit(engine::Skeleton& figure, bool isAlive, InteractableType hitPart, int animationLayer,
                          Vec2 hitPosition, DamageType damageType, Vec2 hitDirection) {
  if (damageType == DamageType::Physical) {
    // The direction isn't normalized here, so its length counts too: (1, 0) with the default
    // multiplier 10 gives a velocity of (10, 0), and (0.5, 0) gives (5, 0).
    PoolManager::Spawn(*hitParticleSystemPrefab_, hitPosition)
        .UpdateVelocity(hitDirection * hitParticleVelocityMultiplier_);
  }
  if (isAlive) {
    play(figure, animationLayer, hitPart, hitTopOrBackBottomAnimation_, hitBottomOrBackTopAnimation_, false);
    // The flinch plays once, and the empty entry behind it frees the layer. Without it the figure
    // would stay in the last pose of the flinch.
    figure.tracks().queueEmpty(animationLayer);
    CryOut(figure);
  }
  if (hitShakeSettings_) hitShakeSettings_->Shake();
}

void HurtReactions::OnHeavyBlow(engine::Skeleton& figure, int animationLayer, bool isFromFront) {
  const std::string& reel = isFromFront ? thrownBackAnimation_ : thrownForwardAnimation_;
  // Returns before the track is touched, so a flinch that is already playing there goes on.
  if (reel.empty()) return;
  figure.tracks().set(animationLayer, reel, false);
  figure.tracks().queueEmpty(animationLayer);
}

void HurtReactions::OnBiteStarted(engine::Skeleton& figure, bool isAlive, EnemyAsset& enemy,
                                  InteractableType bittenPart, Vec2 bitePosition) {
  const int track = enemy.AttachedEnemyController()->OnHitPlayerTrackId();
  // The track is the key of the bite. A second bite on the same track would overwrite the
  // reference to the first particle system, and nobody could stop that one any more. An enemy must
  // therefore end its bite before it starts another.
  if (biteParticleSystemsByAnimationLayers_.count(track)) throw std::logic_error("an enemy bites that bites already");
  PoolableLoopedParticleSystem* particles = biteParticleSystemPrefab_;
  if (enemy.EnemyAssetType() == EnemyAssetType::ZombieSpecialFast02) particles = chainsawParticleSystemPrefab_;
  if (enemy.EnemyAssetType() == EnemyAssetType::Alien01) particles = alienBiteParticleSystemPrefab_;
  biteParticleSystemsByAnimationLayers_[track] = &PoolManager::Spawn(*particles, bitePosition);
  // The particles are already in the map at this point, so OnBiteEnded and OnLeave clean up after
  // a bite on a dead figure as well.
  if (!isAlive) return;
  play(figure, track, bittenPart, bittenTopOrBackBottomAnimation_, bittenBottomOrBackTopAnimation_, true);
  CryOut(figure);
}

void HurtReactions::OnBiteUpdate(EnemyAsset& enemy, Vec2 bitePosition) {
  // Uses find and not operator[], which would add an empty entry for an unknown track and make the
  // next OnBiteStarted on it throw.
  const auto bite = biteParticleSystemsByAnimationLayers_.find(enemy.AttachedEnemyController()->OnHitPlayerTrackId());
  if (bite != biteParticleSystemsByAnimationLayers_.end() && bite->second) {
    bite->second->object().setWorldPosition(bitePosition);
  }
  if (biteShakeSettings_) biteShakeSettings_->Shake();
}

void HurtReactions::OnBiteEnded(engine::Skeleton& figure, EnemyAsset& enemy) {
  const int track = enemy.AttachedEnemyController()->OnHitPlayerTrackId();
  // Takes the entry out of the map and so frees the track for a new bite. A second end for the
  // same bite finds nothing and returns without emptying a track that may serve something else by
  // then.
  const auto particles = biteParticleSystemsByAnimationLayers_.extract(track);
  if (!particles) return;
  if (particles.mapped()) particles.mapped()->StopAndDespawn(false);
  figure.tracks().setEmpty(track);
}

void HurtReactions::OnLeave(engine::Skeleton& figure) {
  // The map is emptied before the loop, which walks over the old contents. Nothing called from the
  // loop can disturb the iteration, and an OnBiteEnded that comes later finds no entry and does
  // nothing.
  for (const auto& [track, particles] : std::exchange(biteParticleSystemsByAnimationLayers_, {})) {
    if (particles) particles->StopAndDespawn(true);
    figure.tracks().clear(track);
  }
}

void HurtReactions::OnPoisonUpdate() {
  if (poisonedShakeSettings_) poisonedShakeSettings_->Shake();
}

}  // namespace KTV
