#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// What of the base stands at a level, what comes next, and what is still far.
struct BaseLevelObjects {
  int level = 0;
  std::vector<engine::Image*> greenObjects, redObjects, blueObjects;
  std::vector<engine::Label*> textDescriptions;
};

// The picture of the player's base.
class UIBaseContainer : public engine::Component {
 public:
  void InitalizeWithLevel(int level, bool animated, Action completeCB);  // calls back only when animated
  void UpgradeLevel(Action completeCB);                                  // what comes next is built
  void CancelUpgradeAnimation() { upgradeSeq_.kill(); }

 private:
  friend void describe(engine::Type<UIBaseContainer>& type);
  engine::Color greenColor_, redColor_, blueColor_;
  std::vector<BaseLevelObjects> levelObjects_;
  const BaseLevelObjects* objects_ = nullptr;  // of the level that is shown
  engine::Sequence upgradeSeq_;
};

}  // namespace KTV
