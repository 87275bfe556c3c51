#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace engine {
class Skeleton;
class UiRect;
}  // namespace engine

namespace KTV {

// A figure that shows the hero whom the player has chosen, with the weapon that he carries. It changes when its screen
// opens.
class ChosenHero : public engine::Component {
 public:
  void Dress();

  void onEnable() override { wasShown_ = false; }
  void onStart() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<ChosenHero>& type);
  engine::Skeleton* skeleton_ = nullptr;
  engine::UiRect* rect_ = nullptr;
  engine::Only<Inventory> loadout_;
  std::string animation_ = "idle";
  bool takesAim_ = true;  // else his arms do what his animation says
  bool wasShown_ = false;
};

}  // namespace KTV
