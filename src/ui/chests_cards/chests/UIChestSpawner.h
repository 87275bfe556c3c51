#pragma once

#include "engine/core/Asset.h"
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

 private:
  friend void describe(engine::Type<UIChestSpawner>& type);
  UIChestObject* pfbChest_ = nullptr;
};

}  // namespace KTV
