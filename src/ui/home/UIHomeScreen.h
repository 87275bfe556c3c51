#pragma once

#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class ChosenHero;
class TutorialController;
class UIBaseContainer;
class UIChestSlotsContainer;
class UIHomeInventoryContainer;
class UIHomeOfferContainer;
class UIHomeOfferPresentQueue;
class UIHomeRejimContainer;
class UIHomeSelectedItemTile;
class UIInventoryButtonTile;
class UIStarChestAssignSlot;
class UIStarsManager;
class PreregOfferData;
class UITryTrooperGunData;

// The hub: the hero in his camp with his chests, the way into the next level and to all other screens. On entry it
// lands the chest that was won, then leads a new player one step on, or shows what waited for this moment. Opened with
// nothing, or with the OpenChestScreenBroker* that carries a chest.
class UIHomeScreen : public UIBaseMainScreen {
 public:
  static constexpr int TOTAL_LEVEL_IX = 10;  // the newest level with which the other modes are shown
  static inline bool IsFirstDefenceCycle = false, AfterOnlineModes = false;  // what the last level leaves to tell

  void OnWeaponsButtonPressed();
  void OnGearButtonPressed();
  void OnSkinsButtonPressed();
  void OnStoreButtonPressed();
  void OnDailyButtonPressed();
  void OnPlayButtonPressed();
  void OnShortPlayButtonClick();
  void OnArcadeButtonPressed() { IsWaitingForChest(); }
  void OpenSettings();
  void OnBaseButtonClick();
  void OnModesButtonClick();
  void OnMapButtonClick();
  void OnLeaderboardButtonClick();
  void PerformBack() override;

  static World* GetReachedWorld();
  static Level* GetReachedLevelInWorld(const World& world);
  static Level* getLatestLevel() { return GetReachedLevelInWorld(*GetReachedWorld()); }
  void StartMission();

  void SpecialOfferHandler();
  void CancelActiveOffer();
  void ReloadSlotsData();
  void ReloadAll();  // the progress of another device has come
  void ReloadOfferSlotsData();
  void UpdateChestAlphaWithDuration(float alpha, float duration, bool isOnEnter = false);
  void StartOnlineCompleteTutorial();
  bool IsTutorialRunning() const;
  bool WaitingForChestEndAnimation() const { return waitingForChestEndAnimation_; }

  engine::UiRect* HomeOfferContainerPos() const { return homeOfferContainerPos_; }  // where an offer is shown
  UIHomeInventoryContainer* HomeInventoryContainer() const { return homeInventoryContainer_; }
  engine::UiRect* ChestPlaceholder() const { return chestPlaceholder_; }
  engine::UiRect* ChestTopPlaceholder() const { return chestTopPlaceholder_; }
  engine::UiRect* ChestEventsPlaceholder() const { return chestEventsPlaceholder_; }
  UIChestSlotsContainer* SlotsContainer() const { return slotsContainer_; }
  std::shared_ptr<kvlib::MissionState> EndlessMissionState() const;
  std::shared_ptr<kvlib::MissionState> DefenceMissionState() const;

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void OnFocusGained() override;
  void OnFocusLost() override;
  void UpdateInteractableState(bool isInteractable, bool updateSelection) override;
  void OnCustomBrokerAnimationComplete() override;
  void onCreate() override;
  void onPause(bool paused) override;
  void onDestroy() override;

  // Not while another screen is on its way: what was just bought would come to lie under the next one, unseen.
  bool MayLeave() const { return IsInteractable() && Manager()->EnqueuedScreensCount() == 0 && !IsWaitingForChest(); }

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIHomeScreen>& type);
  bool IsWaitingForChest() const;  // and says so
  void Toggle(ScreenBase* screen, std::any data = {});
  void ShowMode(bool animated);
  void ShowBalances();
  void ReloadTiles(bool animated);
  UIHomeRejimContainer* ModePanel() const;
  void EnterLevel(World* world, Level* level, std::shared_ptr<kvlib::MissionState> missionState);

  engine::Routine LandChest();
  engine::Routine ShowNews();
  void PlayChestDropComplete();
  void OnEnterAnimationCompleteSteps();
  // What a new player has to learn now: nothing else goes before the first, a welcome gift before the second. None:
  // nothing, or nobody to teach it.
  TutorialController* DueTutorial() const;
  TutorialController* DueTutorialAfterOffer() const;
  void Teach(TutorialController& tutorial);
  void EndTutorials();
  void NoteWayToRifle() const;
  void OnSceneLoadStarted(SceneInfo& scene);
  TutorialController* Lesson(TutorialPart part) const;  // may be none
  bool IsTeaching(TutorialPart part) const;
  bool ShowOfferAgain();  // the one whose hero the player has tried out
  bool ShowPreregOffer();
  void ShowWhatWaited();
  void RateUs();
  void ReparentChests();

  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  ChosenHero* hero_ = nullptr;
  UIBaseContainer* base_ = nullptr;  // as it stands in the camp
  engine::UiRect *homeOfferContainerPos_ = nullptr, *chestPlaceholder_ = nullptr, *chestTopPlaceholder_ = nullptr,
                 *chestEventsPlaceholder_ = nullptr;
  UIChestSlotsContainer* slotsContainer_ = nullptr;
  UIStarChestAssignSlot* starSlot_ = nullptr;
  engine::Only<UIStarsManager> starsManager_;
  UIHomeInventoryContainer* homeInventoryContainer_ = nullptr;
  UIHomeOfferContainer* homeOfferContainer_ = nullptr;
  UIHomeOfferPresentQueue* homeOfferPresentQueue_ = nullptr;
  engine::Only<PreregOfferData> preregOfferData_;
  engine::Only<UITryTrooperGunData> tryTrooperGunData_;
  UIHomeSelectedItemTile *trooperTile_ = nullptr, *weaponTile_ = nullptr, *gearTile_ = nullptr;
  UIHomeRejimContainer *campaignRejimContainer_ = nullptr, *endlessRejimContainer_ = nullptr,
                       *defenceRejimContainer_ = nullptr;
  engine::Object* leaderboardButton_ = nullptr;
  UIInventoryButtonTile *skinsButton_ = nullptr, *weaponsButton_ = nullptr, *gearButton_ = nullptr,
                        *baseButton_ = nullptr;
  engine::CanvasGroup* playButtonCanvasGroup_ = nullptr;
  std::map<TutorialPart, TutorialController*> lessons_;
  std::string screenTransSound_;

  OpenChestScreenBroker* storedBroker_ = nullptr;
  engine::RoutineHandle landing_;
  engine::RoutineHandle news_;
  engine::Tween offerDelayTween_;
  bool chestDespawnAnimationComplete_ = true;  // until then the place still shows the chest that a new one drives away
  bool waitingForChestEndAnimation_ = false;
  bool screenOnEnterCalled_ = false;
};

}  // namespace KTV
