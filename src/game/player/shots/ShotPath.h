#pragma once

#include <span>
#include <vector>

#include "engine/core/Object.h"
#include "engine/physics/Physics.h"
#include "game/framework/Types.h"

namespace KTV {

class Bullet;
class IByPlayerShootable;
class InteractablesInfo;

// What one shot has struck on its way, and whether it flies on.
class ShotPath {
 public:
  // Of support equipment: whoever stands that close to what the shot is aimed at doesn't stop it.
  static constexpr float MAX_SUPPORT_EQUIPMENT_PENETRATION_DISTANCE_X = 4;

  void clear();
  void aimAtSupportEquipment(std::span<const engine::RayHit> ahead, const InteractablesInfo& interactables);
  // Strikes what a ray has met, nearest first: each target once, each owner once. True: the shot ends there.
  bool strike(Bullet& shot, std::span<const engine::RayHit> met, const InteractablesInfo& interactables,
              int penetrationCount);

 private:
  bool isFree(const IByPlayerShootable& target) const;

  std::vector<const IByPlayerShootable*> hits_;
  std::vector<const engine::Object*> penetratedTargets_;
  int penetrations_ = 0;  // without the free ones
  base::Ref<engine::Object> aimedAtSupportEquipment_;
};

}  // namespace KTV
