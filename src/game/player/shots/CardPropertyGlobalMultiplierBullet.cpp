/*
 * Registers itself as a multiplier of one card property on spawn and deregisters on despawn, so
 * the multiplier holds exactly as long as the object is spawned. If a player is there, a sign is
 * spawned that follows him for the same time.
 */
#include "game/player/shots/CardPropertyGlobalMultiplierBullet.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<CardPropertyGlobalMultiplierBullet>& type) {
  using T = CardPropertyGlobalMultiplierBullet;
  type.base<BulletBase>();
  type.field("globalMultiplierCardPropertyType", &T::globalMultiplierCardPropertyType_).required();
  type.field("globalMultiplierCardPropertyAmount", &T::globalMultiplierCardPropertyAmount_).required();
  type.field("signPrefab", &T::signPrefab_);
}
static engine::Registered<CardPropertyGlobalMultiplierBullet> registered;

void CardPropertyGlobalMultiplierBullet::OnSpawn() {
  BulletBase::OnSpawn();
  CardPropertyGlobalMultipliersInfo::Instance()->RegisterCardPropertyGlobalMultiplier(*this);
  PlayerStats* stats = PlayerStats::Instance();
  // Without stats, player or prefab there is no sign, but the multiplier is registered all the
  // same.
  if (engine::Object* player = stats && stats->Player() ? stats->PlayerTransform() : nullptr; player && signPrefab_) {
    sign_ = &PoolManager::Spawn(*signPrefab_, player->worldPosition());
    sign_->FollowTransform(*player);
  }
  // The despawn is booked ahead for the end of the duration. An earlier one, such as on a return
  // to the hub, passes through OnDespawn too and ends the multiplier there.
  PoolManager::Despawn(object(), CardUpgradeInfo()->GetProperty(CardPropertyType::Duration).Value());
}

void CardPropertyGlobalMultiplierBullet::OnDespawn() {
  BulletBase::OnDespawn();
  if (sign_) sign_->StopAndDespawn(false);
  sign_ = {};
  CardPropertyGlobalMultipliersInfo::Instance()->DeregisterCardPropertyGlobalMultiplier(*this);
}

}  // namespace KTV
