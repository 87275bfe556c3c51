#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

// A won level.
class UIGameOverWonScreen : public UIStandInScreen {
 public:
  void TutorialHack();  // opens it with a result of the first level
};

}  // namespace KTV
