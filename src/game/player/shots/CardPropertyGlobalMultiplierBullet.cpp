#include "game/player/shots/CardPropertyGlobalMultiplierBullet.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<CardPropertyGlobalMultiplierBullet>& type) {
  using T = CardPropertyGlobalMultiplierBullet;
  type.base<BulletBase>();
  type.field("globalMultiplierCardPropertyType", &T::globalMultiplierCardPropertyType_).required();
  type.field("globalMultiplierCardPropertyAmount", &T::globalMultiplierCardPropertyAmount_).required();
}
static engine::Registered<CardPropertyGlobalMultiplierBullet> registered;

void CardPropertyGlobalMultiplierBullet::OnSpawn() {
  BulletBase::OnSpawn();
  CardPropertyGlobalMultipliersInfo::Instance()->RegisterCardPropertyGlobalMultiplier(*this);
  PoolManager::Despawn(object(), CardUpgradeInfo()->GetProperty(CardPropertyType::Duration).Value());
}

void CardPropertyGlobalMultiplierBullet::OnDespawn() {
  BulletBase::OnDespawn();
  CardPropertyGlobalMultipliersInfo::Instance()->DeregisterCardPropertyGlobalMultiplier(*this);
}

}  // namespace KTV
