#include "game/framework/start/GameInitializationController.h"

#include "GCore/core/EndCycleRewards.h"
#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/framework/scenes/LongWait.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/BoosterBase.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIFacebookRequestHelper.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/level/UIMessageController.h"
#include "ui/store/UICurrencyUpdaterData.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/daily/UIDailyScreen.h"

namespace KTV {

namespace {

// Done before the player sees them: they belong to modes that explain themselves.
constexpr int SILENT_TUTORIALS[] = {650, 655, 665, 670, 675};

}  // namespace

// The game can't begin without any of them: so its scene says which one is missing.
void describe(engine::Type<GameInitializationController>& type) {
  using T = GameInitializationController;
  type.field("uiInstanceMain", &T::uiInstanceMain_).onlyAsset().required();
  type.field("UIInstancePermanent", &T::UIInstancePermanent_).onlyAsset().required();
  type.field("uiInstancePlayerStatus", &T::uiInstancePlayerStatus_).onlyAsset().required();
  type.field("uICurrencyUpdaterData", &T::uICurrencyUpdaterData_).onlyAsset().required();
  type.field("playerSkinControllerInfo", &T::playerSkinControllerInfo_).onlyAsset().required();
  type.field("runningTutorialsInfo", &T::runningTutorialsInfo_).onlyAsset().required();
  type.field("sceneTransitionController", &T::sceneTransitionController_).onlyAsset().required();
  type.field("sceneInfoController", &T::sceneInfoController_).onlyAsset().required();
  type.field("levelController", &T::levelController_).onlyAsset().required();
  type.field("gameController", &T::gameController_).onlyAsset().required();
  type.field("playerStats", &T::playerStats_).onlyAsset().required();
  type.field("audioController", &T::audioController_).onlyAsset().required();
  type.field("poolsCreator", &T::poolsCreator_).onlyAsset().required();
  type.field("boosterController", &T::boosterController_).onlyAsset().required();
  type.field("deepLinkController", &T::deepLinkController_).onlyAsset().required();
  type.field("fbRequestHelper", &T::fbRequestHelper_).onlyAsset().required();
  type.field("cameraStatistics", &T::cameraStatistics_).onlyAsset().required();
  type.field("uiMessageControllerAccess", &T::uiMessageControllerAccess_).onlyAsset().required();
  type.field("spawnDatabase", &T::spawnDatabase_).onlyAsset().required();
}
static engine::Registered<GameInitializationController> registered;

void GameInitializationController::onCreate() {
  UIInstanceMain::isMetric = engine::Texts::isMetric();
  levelController_->CacheEnabledWorlds();
  boosterController_->Initialize();

  kvlib::GCore& core = kvlib::GCore::get();
  core.setStandardExecution();

  std::vector<kvlib::WorldInterface*> worlds(levelController_->Worlds().begin(), levelController_->Worlds().end());
  worlds.insert(worlds.end(),
                {levelController_->ArenaWorld(), levelController_->ChallengesWorld(), levelController_->TryWorld(),
                 levelController_->EndlessWorld(), levelController_->DefenseWorld()});
  std::vector<kvlib::ICardDataInterface*> cards;
  const auto add = [&cards](const auto& more) { cards.insert(cards.end(), more.begin(), more.end()); };
  add(playerStats_->Inventory()->AllWeapons());
  add(playerStats_->Inventory()->AllGear());
  add(std::vector{boosterController_->VestBooster(), boosterController_->SpeedBooster(),
                  boosterController_->DroneBooster(), boosterController_->TurretBooster(),
                  boosterController_->RobotBooster()});
  add(boosterController_->Vehicles());
  core.setWorldData(worlds, cards);

  levelController_->Initialize();
}

void GameInitializationController::onStart() { start(initialize()); }

engine::Routine GameInitializationController::initialize() {
  LongWait wait;
  wait.For("the first hero");
  const PlayerSkinControllerInfo* skins = playerSkinControllerInfo_;
  co_await engine::waitUntil(
      [skins] { return skins->PlayerSkinController() && skins->PlayerSkinController()->IsInitalized(); });

  InitializeGCoreCallbacks();
  sceneTransitionController_->StartFadeTransition(false, 0, 0, false);
  hasCreatedInitialPools_ = false;
  poolsCreator_->CreateInitialPoolsCoroutine([self = base::Ref(this)] {
    if (self) self->hasCreatedInitialPools_ = true;
  });
  wait.For("the first pools and the permanent screens");
  co_await engine::waitUntil([this] {
    const ScreenManagerBase* manager = UIInstancePermanent_->Manager();
    return hasCreatedInitialPools_ && manager && manager->IsInitialized();
  });
  wait.Over();
  TransitionToGameScene();
}

void GameInitializationController::InitializeGCoreCallbacks() {
  kvlib::GCore& core = kvlib::GCore::get();
  // The core keeps these for good, and this object ends with its scene: they use what lives as long as they do.
  UIInstanceMain* main = uiInstanceMain_;
  SceneInfoController* scenes = sceneInfoController_;
  SceneTransitionController* transitions = sceneTransitionController_;

  if (core.hasGameServices()) {
    core.setGamesServicesLoginStatusCB([main](bool) {
      if (!main->Manager()) return;
      UISettingsScreen* settings = main->Screens().Get<UISettingsScreen>();
      if (main->Manager()->IsScreenOpen(settings)) settings->ReloadGameServices();
    });
  }

  const auto openedFrom = [main, game = gameController_, tutorials = runningTutorialsInfo_,
                           links = deepLinkController_](const std::string& param) {
    const GameState state = game->GameState();
    const bool inMenus = state == GameState::AppLoading || state == GameState::Hub;
    if (inMenus && tutorials->RunningTutorialsCount() == 0 && main->Manager()) {
      if (param == "daily") {
        links->DoDeepLink(main->Screens().Get<UIDailyScreen>());
      } else if (param == "c_common" || param == "c_rare" || param == "c_epic" || param == "c_legendary") {
        links->DoDeepLink(main->Screens().Get<UIHomeScreen>());
      }
    }
    if (param == "daily" && !main->Manager()) main->OpenDailyScreenOnLaunch = true;  // the hub is still to come
    DuskmarrowAnalytics::Instance()->LogOpenedFromNotification(param);
  };
  core.setNotificationCB(
      [](const std::string& param) { DuskmarrowAnalytics::Instance()->LogNotificationScheduled(param); }, openedFrom);

  const auto inHub = [scenes](auto action) {
    return [scenes, action](int amount) {
      if (scenes->IsCurrentSceneHub()) action(amount);
    };
  };
  UICurrencyUpdaterData* counters = uICurrencyUpdaterData_;
  const auto reloadBars = [status = uiInstancePlayerStatus_](int) {
    if (status->Manager()) status->Screens().Get<UIPlayerStatusScreen>()->ReloadBars();
  };
  core.setCrystalsGoldXPUpdateCB(inHub([counters](int crystals) { counters->OnUpdateCrystals(crystals); }),
                                 inHub([counters](int gold) { counters->OnUpdateGold(gold); }), inHub(reloadBars),
                                 inHub([counters](int tokens) { counters->OnUpdateTokens(tokens); }),
                                 inHub(reloadBars));

  core.setOtherSaveCallback([main] {
    if (main->Manager()) main->Screens().Get<UIHomeScreen>()->ReloadAll();
  });
  core.setSoundCallback([audio = audioController_, scenes, transitions](bool isOn) {
    audio->ActivateSound(isOn);
    audio->TriggerAudioStateChanged(isOn);
    if (scenes->IsCurrentSceneHub()) {
      transitions->ActvateUIAmbientSound();
    } else if (isOn) {
      audio->RestartWorldAmbientSound();
    }
  });

  // The home screen hands them out when it rests.
  core.getFBManager().setRewardsCallback([helper = fbRequestHelper_](std::shared_ptr<kvlib::EndCycleRewards> rewards) {
    if (rewards && rewards->isValid()) helper->StoreEndCycleRewards(std::move(rewards));
  });
}

void GameInitializationController::TransitionToGameScene() {
  kvlib::GCore& core = kvlib::GCore::get();
  const bool isTutorialDone = IsDone(TutorialPart::ControlsEnd);
  if (isTutorialDone) SceneTransitionController::setUpTimelines();
  for (int step : SILENT_TUTORIALS) core.completeTutorial(step);
  if (isTutorialDone) {
    sceneTransitionController_->OnGameInitialized(*sceneInfoController_->HubScene(),
                                                  [main = uiInstanceMain_] { InitStore(*main); });
  } else {
    InitStore(*uiInstanceMain_);
    sceneTransitionController_->OnGameInitialized(*sceneInfoController_->TutorialScene(), {});
  }
}

// This object may be gone by then.
void GameInitializationController::InitStore(UIInstanceMain& main) {
  kvlib::StoreManager& store = kvlib::GCore::get().getStoreManager();
  store.setPurchaseAnalytics(
      [](const kvlib::StoreManager::StoreProduct& product, const kvlib::Text& token, const kvlib::Text& receipt) {
        AnalyticsSink* sink = AnalyticsSink::get();
        if (sink)
          sink->sendPurchase(product.productId, product.unformattedPrice, *product.currencyCode, token, receipt);
      });
  store.initStore(
      [&main](std::shared_ptr<kvlib::ProductPurchaseResult> result) { main.UIInAppManager()->HandleInAppCB(result); });
}

void GameInitializationController::OnAllScreensClosedComplete() {
  uiInstanceMain_->Manager()->OpenScreen(uiInstanceMain_->Screens().Get<UIDailyScreen>(), {}, true);
}

}  // namespace KTV
