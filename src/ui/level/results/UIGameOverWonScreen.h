#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A won level.
class UIGameOverWonScreen : public UIStandInScreen {
 public:
  // After the first level, this screen and the chests will teach what comes next. Until they do, it counts as learnt.
  void TutorialHack();
};

}  // namespace KTV
