#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterController;

// The strip for the boosters of a level. All of them are seen in the level itself, so it shows none.
class UIGameplayBoosters : public engine::Component {
 public:
  void Initalize();

 private:
  friend void describe(engine::Type<UIGameplayBoosters>& type);
  engine::Image *speedPlaceholder_ = nullptr, *dronePlaceholder_ = nullptr, *turretPlaceholder_ = nullptr;
  engine::Only<BoosterController> boosterController_;
};

}  // namespace KTV
