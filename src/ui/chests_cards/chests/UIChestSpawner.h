#pragma once

#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "ui/framework/Types.h"

namespace KTV {

// Hands out the chests of the menus. Whoever takes one dresses it.
class UIChestSpawner : public engine::Asset {
 public:
  static constexpr int DEFAULT_POOL_SIZE = 5;
  static constexpr float SCALE_XLARGE = 1.5f, SCALE_LARGE = 0.9f, SCALE_NORMAL = 0.75f, SCALE_SMALL = 0.6f,
                         SCALE_XSMALL = 0.5f, SCALE_HOME = 0.52f;

  void Initialize();
  void OnUIDestroy();
  UIChestObject* Spawn(engine::UiRect& parent, float scale);
  void Despawn(UIChestObject* chest);  // may be none
  engine::Color LightOf(kvlib::Rarity rarity) const { return lights_.at(static_cast<size_t>(rarity)); }

 private:
  friend void describe(engine::Type<UIChestSpawner>& type);
  UIChestObject* pfbChest_ = nullptr;
  std::vector<engine::Color> lights_;  // in which chests and cards stand, by rarity
};

}  // namespace KTV
