/*
 * Takes the player to one target screen after closing everything else. DoDeepLink first asks
 * IsCalm whether the game may be interrupted, then has the manager close all screens and open the
 * target from the callback. From then on the animation signals are watched until the target has
 * settled or is gone. isInDeepLinkState_ spans the whole path and keeps a second link from
 * starting in between, so each way out has to clear it.
 */
#include "ui/framework/UIDeepLinkController.h"

#include "engine/core/Type.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/UIMessageController.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/level/results/UIGameOverWonScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"

namespace KTV {

constexpr float DIMMER_DURATION = 0.3f;

static engine::Registered<UIDeepLinkController> registered;

// A controller that registers again isn't added twice. Entries aren't taken out here, which is why
// IsCalm tests each for null before asking it.
void UIDeepLinkController::AddTutorialController(TutorialController* tc) {
  const auto known = std::find(tutorialControllers_.begin(), tutorialControllers_.end(), tc);
  if (known == tutorialControllers_.end()) tutorialControllers_.push_back(tc);
}

void UIDeepLinkController::DoDeepLink(ScreenBase* screen) {
  if (!IsCalm(screen)) return;
  // Set before the closing starts, so that links arriving during the animations are turned down by
  // IsCalm.
  isInDeepLinkState_ = true;
  screenToOpen_ = screen;
  // Closing the screens needn't remove the dimmer: UIConfirmScreen leaves it up after a yes to a
  // persistant question. Without this the target could open under a darkened hub.
  if (UIOverallTimmer* dimmer = UIOverallTimmer::Instance()) dimmer->Hide(DIMMER_DURATION);
  ScreenManagerBase* manager = uiInstanceMain_->Manager();
  // If the manager refuses, the state is taken back at once; otherwise IsCalm would turn down all
  // later links.
  if (!manager->CloseAllScreensAndClearQueue([this] { OpenTarget(); })) isInDeepLinkState_ = false;
}

// Tells whether nothing is going on that a jump would break: no other link, chest, running
// tutorial, scene change or message being written. Any doubt about the manager counts as not calm,
// including when it has no open screen yet.
bool UIDeepLinkController::IsCalm(const ScreenBase* screen) const {
  if (isInDeepLinkState_ || openChestHelper_->IsOpeningChest() || openChestHelper_->IsStartingChest()) return false;
  const ScreenManagerBase* manager = uiInstanceMain_->Manager();
  if (!manager || manager->OpenScreensCount() == 0) return false;
  for (const base::Ref<TutorialController>& tutorial : tutorialControllers_) {
    if (tutorial && tutorial->IsTutorialRunning()) return false;
  }
  const ScreenRegistry& screens = uiInstanceMain_->Screens();
  // Tested before the Get calls below, which need the registry to be filled.
  if (!screens.ScreensInitalized() || !sceneTransitionController_->CanStartTransition()) return false;
  const UIMessageController* messages = uiMessageControllerAccess_->Instance();
  if (messages && messages->InStateWriting()) return false;
  // Results, purchase and map screens must not be closed under the player. The target is in the
  // list as well, so a link to a screen that is already open does nothing.
  const std::initializer_list<const ScreenBase*> mustBeClosed = {screens.Get<UIGameOverWonScreen>(),
                                                                 screens.Get<UIGameOverLostScreen>(),
                                                                 screens.Get<UINewInAppPurchaseSuccessScreen>(),
                                                                 screens.Get<UIWorldMapScreen>(),
                                                                 screens.Get<UIWorldMapDetailsScreen>(),
                                                                 screens.Get<UIArcadeMapScreen>(),
                                                                 screens.Get<UIArcadeMapDetailsScreen>(),
                                                                 screen};
  return std::none_of(mustBeClosed.begin(), mustBeClosed.end(),
                      [&](const ScreenBase* each) { return manager->IsScreenOpen(each); });
}

void UIDeepLinkController::OpenTarget() {
  // Subscribed before OpenScreen, so that an animation ending within that call isn't missed.
  ScreenManagerBase::OnOpenScreenAnimationEnded.add(base::method<&UIDeepLinkController::OnScreenAnimationEnded>(this));
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UIDeepLinkController::OnScreenAnimationEnded>(this));
  uiInstanceMain_->Manager()->OpenScreen(screenToOpen_.get(), {}, true);
}

// Over once the screen has arrived, found nothing to show and left again, or was dropped from the queue by somebody who
// closed everything.
void UIDeepLinkController::OnScreenAnimationEnded(ScreenBase*) {
  // The signals come for whichever screen has finished, so the argument is ignored and the
  // target's own state is asked. While it is queued or still animating, the link goes on; a
  // closing popup that ends meanwhile changes nothing.
  const ScreenManagerBase* manager = uiInstanceMain_->Manager();
  const ScreenBase* screen = screenToOpen_.get();
  const bool isArriving = screen && manager->IsScreenOpen(screen) && screen->IsAnimating;
  if (isArriving || manager->IsScreenEnqueued(screen)) return;
  // Both subscriptions go together with the flag. If one stayed, the next link would add it again.
  ScreenManagerBase::OnOpenScreenAnimationEnded.remove(
      base::method<&UIDeepLinkController::OnScreenAnimationEnded>(this));
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(
      base::method<&UIDeepLinkController::OnScreenAnimationEnded>(this));
  isInDeepLinkState_ = false;
}

}  // namespace KTV
