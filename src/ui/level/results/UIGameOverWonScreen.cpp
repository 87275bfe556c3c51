#include "ui/level/results/UIGameOverWonScreen.h"

#include "GCore/core/GCore.h"
#include "game/framework/SceneTransitionController.h"

namespace KTV {

static engine::Registered<UIGameOverWonScreen> registered;

void UIGameOverWonScreen::TutorialHack() {
  kvlib::GCore::get().completeTutorial(200);
  sceneTransitionController_->OnOpenHomeScreen();
}

}  // namespace KTV
