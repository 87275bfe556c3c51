#pragma once

#include "engine/core/Only.h"
#include "game/player/shots/BulletBase.h"
#include "game/player/shots/ShootableEquipment.h"

namespace KTV {

class SpawnedSupportsInfo;

// Something that stands or hangs in a level until the player hits it, and then hurts the enemies around it.
class SupportEquipmentBase : public BulletBase, public ShootableEquipment {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  engine::Object& Transform() const override { return object(); }
  void ActivateSupportColliders(bool active);

  void OnSpawn() override;
  void OnDespawn() override;
  void onEnable() override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<SupportEquipmentBase>& type);
  void OnHit(engine::Vec3 hitPosition) override;  // no longer waits to be set off
  std::span<engine::Collider* const> colliders() const override { return supportColliders_; }

 private:
  engine::Only<SpawnedSupportsInfo> spawnedSupportsInfo_;
  std::vector<engine::Collider*> supportColliders_;
  std::string inSoundName_;
};
void describe(engine::Type<SupportEquipmentBase>& type);

}  // namespace KTV
