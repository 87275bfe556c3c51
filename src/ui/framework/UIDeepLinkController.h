#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

// Brings the player from a notification to the screen that it is about, with an empty way back, if the game is calm
// enough; otherwise it does nothing.
class UIDeepLinkController : public engine::Asset {
 public:
  void DoDeepLink(ScreenBase* screen);
  void AddTutorialController(TutorialController* tc);  // no deep link while it runs
  bool IsInDeepLinkState() const { return isInDeepLinkState_; }

 private:
  bool IsCalm(const ScreenBase* screen) const;
  void OpenTarget();
  void OnScreenAnimationEnded(ScreenBase* screen);

  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  bool isInDeepLinkState_ = false;
  base::Ref<ScreenBase> screenToOpen_;
  std::vector<base::Ref<TutorialController>> tutorialControllers_;
};

}  // namespace KTV
