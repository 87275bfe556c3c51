#pragma once

#include "game/player/gear/ThrownGear.h"

namespace KTV {

class AutoAimCompanion;

// Gear that sends out somebody who shoots: the damage that its card shows is his.
class AutoAimCompanionGear : public ThrownGear {
 public:
  float GetDamage(ValueType valueType, int specificLevel = -1) override;

 private:
  friend void describe(engine::Type<AutoAimCompanionGear>& type);
  AutoAimCompanion* autoAimCompanion_ = nullptr;
};

}  // namespace KTV
