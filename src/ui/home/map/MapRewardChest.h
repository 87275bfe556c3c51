#pragma once

#include "engine/core/Only.h"
#include "ui/home/map/MapReward.h"

namespace KTV {

// A chest, which isn't opened here.
class MapRewardChest : public MapReward {
 public:
  static constexpr float MAP_CHEST_SCALE = 0.24f;

  void Initalize(Reward mapReward) override;

 private:
  friend void describe(engine::Type<MapRewardChest>& type);
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::UiRect* chestParent_ = nullptr;
  UIChestObject* uiChestObject_ = nullptr;  // from the first reward on
};

}  // namespace KTV
