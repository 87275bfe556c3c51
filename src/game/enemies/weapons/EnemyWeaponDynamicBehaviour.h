#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// How a weapon moves once it has left its owner's hand. Any number of weapons share one.
class EnemyWeaponDynamicBehaviour : public engine::Asset {
 public:
  virtual void Initialize(EnemyWeaponController& weapon) = 0;  // the weapon still knows its owner
  virtual bool OnUpdate(EnemyWeaponController& weapon) = 0;    // each frame; false: done
  virtual void Release(EnemyWeaponController& weapon) {}       // done, or the weapon is gone
};

// One that remembers something for each weapon until it lets go of it.
template <class T>
class EnemyStatefullWeaponDynamicBehaviour : public EnemyWeaponDynamicBehaviour {
 public:
  void Release(EnemyWeaponController& weapon) override { RemoveWeaponData(weapon); }

 protected:
  T GetWeaponData(const EnemyWeaponController& weapon) const {
    auto it = dataByWeapon_.find(&weapon);
    return it == dataByWeapon_.end() ? T{} : it->second;
  }
  void AddWeaponData(const EnemyWeaponController& weapon, T data) { dataByWeapon_[&weapon] = std::move(data); }
  bool RemoveWeaponData(const EnemyWeaponController& weapon) { return dataByWeapon_.erase(&weapon) > 0; }

 private:
  std::map<const EnemyWeaponController*, T> dataByWeapon_;
};

}  // namespace KTV
