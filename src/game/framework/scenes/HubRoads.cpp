// The start of the game and the way to the screens of the hub.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "engine/core/ContentFailure.h"
#include "engine/core/Template.h"
#include "engine/core/Texts.h"
#include "game/framework/AudioController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/framework/scenes/ScreenFader.h"
#include "game/levels/Level.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UINoticeScreen.h"
#include "ui/framework/widgets/UIPreloaderScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/level/results/UIGameOverWonScreen.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

// --- the start of the game ---

void SceneTransitionController::OnGameInitialized(SceneInfo& scene, Action completeCB) {
  if (screenFader_) screenFader_->UpdateSortingOrder(false);
  LoadScene(scene, [this, &scene, completeCB = std::move(completeCB)] {
    const Action next = [this, &scene, completeCB] { continueFromPreloader(scene, completeCB); };
    if (UIPreloaderScreen* preloader = UIPreloaderScreen::Instance()) {
      preloader->Hide(next);
    } else {
      next();
    }
  });
}

void SceneTransitionController::continueFromPreloader(SceneInfo& scene, Action completeCB) {
  if (&scene == sceneInfoController_->TutorialScene()) {
    gameInitCB_ = std::move(completeCB);
    return fadeIntoGame();
  }
  kvlib::GCore& core = kvlib::GCore::get();
  kvlib::ICard* rifle = core.getInventory().getCardById(kvlib::Inventory::WEAPON_M16);
  if (rifle && rifle->isAvailable() && !IsDone(TutorialPart::EquipM16)) {
    Complete(TutorialPart::EquipM16);
    rifle->equip();
  }
  if (!IsDone(TutorialPart::PlaySecondLevel) && IsDone(TutorialPart::OpenChest)) {
    if (completeCB) completeCB();
    return startFirstLevel(1);
  }
  const auto later = [this](Action action) {
    engine::callAfter(homeScreenOpenDelayOnLaunch_, std::move(action)).owner(*this).unscaled();
  };
  later([this, later, completeCB = std::move(completeCB)] {
    reloadStatusBar();
    ActvateUIAmbientSound();
    OnOpenHomeScreen();
    if (completeCB) later(completeCB);
  });
}

void SceneTransitionController::startFirstLevel(size_t index) {
  LevelController& levels = *LevelController::Instance();
  World& world = *levels.Worlds().at(0);
  levels.UpdateCurrentLevel(&world, world.Levels().at(index));
  OnLevelSelected(*levels.CurrentLevel());
}

// --- the hub ---

void SceneTransitionController::OnOpenHomeScreen() {
  const bool isNew = !IsDone(TutorialPart::PlayFirstLevel);
  // Who has just signed in looks like a new player until the cloud has answered.
  const bool isKnown = !isNew || !kvlib::GCore::get().getTransactionsLog().isUserChanging();
  showLoadingText(!isKnown);
  if (isNew && isKnown) return startFirstLevel(0);
  if (!isKnown || !areMainScreensReady() || !isStatusBarReady()) {
    wait_.For(!isKnown ? "the player's save" : areMainScreensReady() ? "the status bar" : "the screens of the hub");
    TimeController::ExecuteDelayedAction(this, base::method<&SceneTransitionController::OnOpenHomeScreen>(this));
    return;
  }
  wait_.Over();
  openStatusBar();
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  UIInAppManager* purchases = uiInstanceMain_->UIInAppManager();
  if (!IsDone(TutorialPart::OpenChest)) {
    screens.Get<UIGameOverWonScreen>()->TutorialHack();
  } else if (purchases && purchases->HasPendingProductsToShow()) {
    purchases->OnHomeScreenReached();
  } else if (uiInstanceMain_->OpenDailyScreenOnLaunch) {
    uiInstanceMain_->OpenDailyScreenOnLaunch = false;
    manager.OpenScreen(screens.Get<UIDailyScreen>(), {}, true);
  } else if (const ARCADE_DL_TYPE island = std::exchange(wayBack_, {}); island != ARCADE_DL_TYPE::ADL_NONE) {
    manager.OpenScreen(screens.Get<UIArcadeMapScreen>(), UIArcadeMapScreenData(island), true);
  } else {
    manager.OpenScreen(screens.Get<UIHomeScreen>(), {}, true);
  }
}

void SceneTransitionController::OnToggleHomeScreen(ScreenBase& previousScreen) {
  if (!areMainScreensReady()) {
    TimeController::ExecuteDelayedAction(this, base::method<&SceneTransitionController::OnOpenHomeScreen>(this));
    return;
  }
  UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
  if (manager.IsScreenOpen(&previousScreen)) {
    manager.CloseScreen(&previousScreen, true);
  } else if (manager.OpenScreensCount() > 0) {
    return;  // late news has already led on from it
  }
  OnOpenHomeScreen();
}

void SceneTransitionController::OnOpenChestScreenClosed() {
  if (deepLinkController_->IsInDeepLinkState()) return;  // it chooses the next screen
  const ScreenManagerBase* manager = uiInstanceMain_->Manager();
  const bool isHomeOnItsWay = manager && manager->IsScreenEnqueued(uiInstanceMain_->Screens().Get<UIHomeScreen>());
  if (!manager || (manager->OpenScreensCount() == 0 && !isHomeOnItsWay)) {
    OnOpenHomeScreen();
  } else {
    openStatusBar();
  }
}

void SceneTransitionController::OnOpenHubFromGameOverLost() {
  loadWithText(*sceneInfoController_->HubScene(), [this] { OnOpenHomeScreen(); });
}

void SceneTransitionController::OnOpenStoreSceneFromGameOverLost() {
  loadWithText(*sceneInfoController_->HubScene(), [this] {
    whenMainScreensReady([this] {
      uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIStoreScreen>(),
                                             UIStoreScreenData(UIStoreScreenData::SECTION_GOLD), true);
    });
  });
}

void SceneTransitionController::ActvateUIAmbientSound() {
  if (!isLoadingScene_) audioController_->ActivateUISound();
}

// --- what the ways through the hub do with its screens ---

bool SceneTransitionController::areMainScreensReady() const {
  return uiInstanceMain_->Manager() && uiInstanceMain_->Manager()->IsInitialized();
}

bool SceneTransitionController::isStatusBarReady() const {
  return uiInstancePlayerStatus_->Manager() && uiInstancePlayerStatus_->Manager()->IsInitialized();
}

void SceneTransitionController::reloadStatusBar() const {
  if (isStatusBarReady()) uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->ReloadBars();
}

void SceneTransitionController::openStatusBar() const {
  if (screenFader_) screenFader_->SetInHub(true);
  ScreenManagerBase& manager = *uiInstancePlayerStatus_->Manager();
  UIPlayerStatusScreen* statusBar = uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  if (!manager.IsScreenOpen(statusBar)) manager.OpenScreen(statusBar, {}, true);
}

void SceneTransitionController::openStatusBar(const Result& result) const {
  if (screenFader_) screenFader_->SetInHub(true);
  uiInstancePlayerStatus_->Manager()->OpenScreen(uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>(),
                                                 UIPlayerStatusScreenData(result), true);
}

void SceneTransitionController::whenMainScreensReady(Action action) {
  if (areMainScreensReady()) {
    wait_.Over();
    return action();
  }
  wait_.For("the screens of the hub");
  TimeController::ExecuteDelayedAction(this, [this, action = std::move(action)] { whenMainScreensReady(action); });
}

void SceneTransitionController::showLoadingText(bool show) const {
  if (engine::Object* text = uIInstancePermanent_->Manager()->LoadingText()) text->setActive(show);
}

void SceneTransitionController::loadWithText(SceneInfo& scene, Action onComplete) {
  if (screenFader_) screenFader_->SetInHub(false);
  showLoadingText(true);
  LoadScene(scene, [this, onComplete = std::move(onComplete)] {
    showLoadingText(false);
    onComplete();
  });
}

// Its file has a mistake or is damaged, and the scene before is still there. Whoever has a camp goes back to it; for
// all others the one scene that they need can only be tried again.
void SceneTransitionController::onSceneFailed(SceneInfo& scene, Action onComplete) {
  isLoadingScene_ = false;
  const std::string& reason = engine::ContentFailure::scene;
  SceneInfo& hub = *sceneInfoController_->HubScene();
  if (&scene != &hub && IsDone(TutorialPart::PlayFirstLevel)) {
    return loadWithText(hub, [this, reason] {
      ActvateUIAmbientSound();
      whenMainScreensReady([this, reason] {
        OnOpenHomeScreen();
        UIScreenManagerMain& manager = *uiInstanceMain_->Manager();
        manager.OpenScreen(manager.object().getInChildren<UINoticeScreen>(),
                           UINoticeScreenData{engine::Texts::get("errors/damaged_level_title"),
                                              engine::Texts::format("errors/damaged_level", reason)},
                           true);
      });
    });
  }
  showLoadingText(false);
  UIPreloaderScreen* cover = UIPreloaderScreen::Instance();
  if (!cover) {  // the game has long begun
    cover = engine::Template::instantiate(engine::Template::load("screens/Preloader")).get<UIPreloaderScreen>();
    onComplete = [cover = base::Ref(cover), onComplete] {
      if (cover) cover->Hide({});
      if (onComplete) onComplete();
    };
  }
  cover->OnErrorMessage(engine::Texts::format("errors/damaged_file", reason),
                        [this, &scene, onComplete] { LoadScene(scene, onComplete); });
}

}  // namespace KTV
