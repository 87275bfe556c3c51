#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "game/framework/Types.h"

namespace KTV {

// On a child of a weapon, with a trigger of its own: lets the weapon notice one more layer.
class WeaponExternalLayerDetectable : public engine::Component {
 public:
  void onEnable() override;
  void onDisable() override;
  void onTriggerEnter(engine::Collider& other) override;

 private:
  friend void describe(engine::Type<WeaponExternalLayerDetectable>& type);
  EnemyWeaponController* weaponController_ = nullptr;
  engine::Collider* extCollider_ = nullptr;
  engine::LayerMask targetLayer_;
};

}  // namespace KTV
