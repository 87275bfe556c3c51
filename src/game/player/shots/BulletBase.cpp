/*
 * Keeps what pooled shots and effects have in common: the data of their shot, their ties to game
 * events and the damage they report. OnSpawn subscribes to the events that send an object back to
 * its pool, and OnDespawn undoes this and reports the return to the spawner. Damage, knockback and
 * force are first asked of DamageTemplate, so a carrier answers with the values of what does the
 * work for it.
 */
#include "game/player/shots/BulletBase.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/CardUpgradeInfoBase.h"

namespace KTV {

void describe(engine::Type<BulletBase>& type) {
  type.field("weakSpotDamageMultiplier", &BulletBase::weakSpotDamageMultiplier_);
  type.field("knockback", &BulletBase::knockback_);
  type.field("knockbackTimeScale", &BulletBase::knockbackTimeScale_);
  type.field("environmentForceAmount", &BulletBase::environmentForceAmount_);
  type.field("collisionLayerMask", &BulletBase::collisionLayerMask_);
  type.field("cardUpgradeInfo", &BulletBase::cardUpgradeInfo_);
  type.field("cameraShakeConfig", &BulletBase::cameraShakeConfig_);
  type.field("gfxObject", &BulletBase::gfxObject_);
  type.field("spriteGfx", &BulletBase::spriteGfx_).fromChildren();
}

void BulletBase::onConfigure() {
  // Without a configured graphics object the first child serves; with no children it stays null.
  if (!gfxObject_ && !object().children().empty()) gfxObject_ = object().children().front().get();
}

void BulletBase::Initialize(double shotTime, float forceMultiplier, base::Delegate<void()> onDespawnCallback) {
  shotTime_ = shotTime;
  forceMultiplier_ = forceMultiplier;
  onDespawnCallback_ = std::move(onDespawnCallback);
}

void BulletBase::OnSpawn() {
  // Empties the list but leaves the optional set, so a pooled object that shares its damage still
  // does so in its next life.
  if (interactablesHit_) interactablesHit_->clear();
  if (cameraShakeConfig_) cameraShakeConfig_->Shake();
  EventsController::OnGameInitialization.add(base::method<&BulletBase::OnGameInitializationOrHub>(this));
  EventsController::OnGameHubLoaded.add(base::method<&BulletBase::OnGameInitializationOrHub>(this));
  EventsController::OnCherenDespawn.add(base::method<&BulletBase::OnCherenDespawn>(this));
}

void BulletBase::OnDespawn() {
  // Each subscription made in OnSpawn needs its removal here, or an object resting in the pool
  // would still be despawned by these events.
  EventsController::OnGameInitialization.remove(base::method<&BulletBase::OnGameInitializationOrHub>(this));
  EventsController::OnGameHubLoaded.remove(base::method<&BulletBase::OnGameInitializationOrHub>(this));
  EventsController::OnCherenDespawn.remove(base::method<&BulletBase::OnCherenDespawn>(this));
  // The delegate is emptied before it is called, so it cannot run a second time or linger into the
  // next use from the pool.
  std::exchange(onDespawnCallback_, {})();
}

void BulletBase::OnGameInitializationOrHub() { PoolManager::Despawn(object()); }

// --- what it does to others ---

CardUpgradeInfoBase& BulletBase::card() const {
  if (!cardUpgradeInfo_) throw std::runtime_error(object().name() + " has no card");
  return *cardUpgradeInfo_;
}

const std::string& BulletBase::WeaponId() const { return card().CardUpgradeId(); }
engine::Color BulletBase::GfxColor() const { return spriteGfx_ ? spriteGfx_->color() : engine::Color{}; }

float BulletBase::Knockback() const {
  // The call goes through the virtual method of the template, so a template that has one of its
  // own is followed in turn.
  const BulletBase* other = DamageTemplate();
  return other ? other->Knockback() : knockback_;
}

float BulletBase::EnvironmentForceAmount() const {
  const BulletBase* other = DamageTemplate();
  return other ? other->EnvironmentForceAmount() : environmentForceAmount_;
}

float BulletBase::GetOriginalDamage() const { return card().GetProperty(CardPropertyType::Damage).Value(); }

float BulletBase::GetDamage(const engine::Object* owner) const {
  if (const BulletBase* other = DamageTemplate()) return other->GetDamage(owner);
  const float damage = GetOriginalDamage();
  if (!interactablesHit_) return damage;
  const auto touched = std::count(interactablesHit_->begin(), interactablesHit_->end(), owner);
  // Shares the damage among the colliders touched of one owner: with damage 30 and three entries
  // each blow deals 10, together 30 again. An owner without an entry gets the full amount, which
  // also avoids a division by zero.
  return touched > 0 ? damage / static_cast<float>(touched) : damage;
}

float BulletBase::GetWeakSpotDamage(const engine::Object* owner) const {
  // The multiplier for weak spots then comes from the template as well, not from this object.
  if (const BulletBase* other = DamageTemplate()) return other->GetWeakSpotDamage(owner);
  return GetDamage(owner) * weakSpotDamageMultiplier_;
}

}  // namespace KTV
