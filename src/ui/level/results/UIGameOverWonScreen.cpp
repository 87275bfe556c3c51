#include "ui/level/results/UIGameOverWonScreen.h"

namespace KTV {

static engine::Registered<UIGameOverWonScreen> registered;

void UIGameOverWonScreen::TutorialHack() { Manager()->OpenScreen(this, {}, true); }

}  // namespace KTV
