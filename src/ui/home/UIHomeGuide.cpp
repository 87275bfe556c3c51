// What the player is led to next: lessons, offers and what waited for him.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "engine/ui/UiRect.h"
#include "game/framework/BoosterController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/HubLessons.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/Inventory.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotEvents.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/chests_cards/chests/row/UIStarChestAssignSlot.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"
#include "ui/home/CampaignDifficultyChangeMonitor.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIOnlineTutorialScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/level/tutorial/UITutorialPressButtonObjective.h"
#include "ui/store/offers/PreregOfferData.h"
#include "ui/store/offers/UIHomeOfferContainer.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UITryTrooperGunData.h"

namespace KTV {

constexpr float OFFER_DELAY = 0.5f, RATE_DELAY = 0.4f;
constexpr int RATE_FROM_LEVEL = 4;

static bool IsMissing(TutorialPart part) { return !kvlib::GCore::get().hasCompletedTutorial(static_cast<int>(part)); }
static int NewestLevel() {
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  return newest ? newest->getTotalIndex() : 0;
}

template <class Visit>
void UIHomeScreen::EachTutorial(Visit visit) const {
  for (TutorialController* each : {openChestTutorialController_,
                                   equipCardTutorialController_,
                                   playSecondLeveltutorialController_,
                                   startLvl3tutorialController_,
                                   openChestLvl3tutorialController_,
                                   startLvl4TutorialController_,
                                   openChestLvl4TutorialController_,
                                   startLvl5TutorialController_,
                                   upgradeCardLvl5TutorialController_,
                                   startLvl6TutorialController_,
                                   openChestLvl6TutorialController_,
                                   startLvl7TutorialController_,
                                   openTimelineTutorialController_,
                                   startLvl8TutorialController_,
                                   openChestLvl8TutorialController_,
                                   upgradeGranadeTutorialController_,
                                   startLvl9TutorialController_,
                                   openChestLvl9TutorialController_,
                                   equipAllBoosters_,
                                   openModesTutorialController_,
                                   openModesTutorialController2_}) {
    if (each) visit(*each);
  }
}

bool UIHomeScreen::IsTutorialRunning() const {
  bool isRunning = false;
  EachTutorial([&](const TutorialController& each) { isRunning |= each.IsTutorialRunning(); });
  return isRunning;
}

TutorialController* UIHomeScreen::DueTutorial() const {
  using Part = TutorialPart;
  const auto unlessShown = [](TutorialController* due) { return due && !due->IsComplete() ? due : nullptr; };
  if (IsMissing(Part::OpenChest)) return unlessShown(openChestTutorialController_);
  if (IsMissing(Part::PlaySecondLevel)) return unlessShown(playSecondLeveltutorialController_);
  if (IsMissing(Part::EquipM16) && kvlib::GCore::get().getXPTimeline().hasUnseenProgress()) {
    return unlessShown(equipCardTutorialController_);
  }
  // The chest first: the next victory's would take its place.
  return DueLesson({Part::OpenChestLvl3, Part::StartLvl3, Part::StartLvl4});
}

TutorialController* UIHomeScreen::DueTutorialAfterOffer() const {
  using Part = TutorialPart;
  if (TutorialController* lesson =
          DueLesson({Part::OpenChestLvl4, Part::UpgradeCardLvl5, Part::StartLvl5, Part::OpenTimeline, Part::StartLvl6,
                     Part::OpenChestLvl6, Part::StartLvl7, Part::EqiupDroneBstrLvl7, Part::startLvl9,
                     Part::openChestLvl9, Part::UpgradeGranade, Part::EquipAllBoosters})) {
    return lesson;
  }
  TutorialController* modes = openModesTutorialController_;
  const bool isDue = IsMissing(Part::OpenModes) && NewestLevel() >= TOTAL_LEVEL_IX;
  return isDue && modes && !modes->IsComplete() ? modes : nullptr;
}

TutorialController* UIHomeScreen::DueLesson(std::initializer_list<TutorialPart> parts) const {
  if (IsMissing(TutorialPart::EquipM16)) return nullptr;
  for (TutorialPart part : parts) {
    TutorialController* controller = ControllerOf(part);
    if (IsLessonDue(part) && controller && !taught_.count(controller) && CanLearn(part)) return controller;
  }
  return nullptr;
}

TutorialController* UIHomeScreen::ControllerOf(TutorialPart lesson) const {
  switch (lesson) {
    case TutorialPart::StartLvl3:
      return startLvl3tutorialController_;
    case TutorialPart::OpenChestLvl3:
      return openChestLvl3tutorialController_;
    case TutorialPart::StartLvl4:
      return startLvl4TutorialController_;
    case TutorialPart::OpenChestLvl4:
      return openChestLvl4TutorialController_;
    case TutorialPart::UpgradeCardLvl5:
      return upgradeCardLvl5TutorialController_;
    case TutorialPart::StartLvl5:
      return startLvl5TutorialController_;
    case TutorialPart::OpenTimeline:
      return openTimelineTutorialController_;
    case TutorialPart::StartLvl6:
      return startLvl6TutorialController_;
    case TutorialPart::OpenChestLvl6:
      return openChestLvl6TutorialController_;
    case TutorialPart::StartLvl7:
      return startLvl7TutorialController_;
    case TutorialPart::EqiupDroneBstrLvl7:
      return startLvl8TutorialController_;
    case TutorialPart::startLvl9:
      return startLvl9TutorialController_;
    case TutorialPart::openChestLvl9:
      return openChestLvl9TutorialController_;
    case TutorialPart::UpgradeGranade:
      return upgradeGranadeTutorialController_;
    case TutorialPart::EquipAllBoosters:
      return equipAllBoosters_;
    default:
      return nullptr;
  }
}

// Nobody is led to what he can't do.
bool UIHomeScreen::CanLearn(TutorialPart lesson) const {
  kvlib::GCore& core = kvlib::GCore::get();
  const std::shared_ptr<kvlib::Chest> chest = core.getSlotsMaster().getChestAtSlot(kvlib::ChestSlot::Temp);
  kvlib::ICard& grenade = *core.getInventory().getCardById(kvlib::Inventory::GEAR_GRENADE);
  const auto isAvailable = [&](const char* id) { return core.getInventory().getCardById(id)->isAvailable(); };
  switch (lesson) {
    case TutorialPart::OpenChestLvl3:  // which he pays for
      return chest && slotsContainer_->FreeSlot() &&
             core.getInventory().getCrystals() >= chest->getOpenPriceInCrystals();
    case TutorialPart::OpenChestLvl4:
    case TutorialPart::OpenChestLvl6:
    case TutorialPart::openChestLvl9:
      return chest && slotsContainer_->FreeSlot();
    case TutorialPart::UpgradeCardLvl5:
      return core.getInventory().tutorialGetUpgradeableWeapon();
    case TutorialPart::UpgradeGranade:
      return grenade.canUpgrade() && core.getInventory().getGold() >= grenade.getUpgradeGoldCost();
    case TutorialPart::EqiupDroneBstrLvl7:
      return isAvailable(BoosterController::DRONE);
    case TutorialPart::EquipAllBoosters:
      return isAvailable(BoosterController::SPEED) && isAvailable(BoosterController::VEST);
    case TutorialPart::OpenTimeline:
      return core.getXPTimeline().hasUnseenProgress();
    default:
      return true;
  }
}

void UIHomeScreen::Teach(TutorialController& tutorial) {
  const std::shared_ptr<kvlib::Chest> chest =
      kvlib::GCore::get().getSlotsMaster().getChestAtSlot(kvlib::ChestSlot::Temp);
  if (chest && chest->isTutorialChest()) chest->tutorialChestResetTimer();
  if (!IsMissing(TutorialPart::EquipM16)) taught_.insert(&tutorial);
  UpdateInteractableState(true, true);
  PointAtNextSlot();
  tutorial.Initialize(nullptr, {}, {});
  tutorial.StartTutorial();
}

// Where the new chest will go, and its time can be started.
void UIHomeScreen::PointAtNextSlot() {
  const UIChestAssignSlot* slot = slotsContainer_->FreeSlot();
  if (!slot || !unlockNewChest_) return;
  engine::Object& place = slot->object();
  unlockNewChest_->InitializeHighlight(
      {.tapArrowParentTransform = &place,
       .tapArrowTargetUiRect = &engine::UiRect::of(place),
       .tutorialTapArrowOrientation = TutorialTapArrowOrientation::Top,
       .highlightObjects = {&place},
       .highlightButtons = {slot->ChestContainer()->StateUnlock().get<TweenButton>()}});
}

// Whoever finds his own way into a level needs no arrow any more.
void UIHomeScreen::OnSceneLoadStarted(SceneInfo&) {
  EachTutorial([](TutorialController& each) {
    if (each.IsTutorialRunning()) each.Abandon();
  });
}

void UIHomeScreen::OnEnterAnimationCompleteSteps() {
  starSlot_->ReceiveStars(starSlot_->GetCurrentChestStars(), 0);
  if (ShowOfferAgain()) {
    // He comes from the hero's level and decides now.
  } else if (TutorialController* due = DueTutorial()) {
    Teach(*due);
  } else if (ShowPreregOffer()) {
    // His gift for having waited.
  } else if (TutorialController* lesson = DueTutorialAfterOffer()) {
    Teach(*lesson);
  } else {
    ShowWhatWaited();
  }
  AfterOnlineModes = false;
  TimeController::ExecuteDelayedAction(this, [this] { ReparentChests(); });
}

bool UIHomeScreen::ShowOfferAgain() {
  if (!tryTrooperGunData_->HasTryOffer()) return false;
  Manager()->OpenScreen(uiInstance_->Screens().SpecialOfferScreen(),
                        UIOfferScreenData(tryTrooperGunData_->TryOfferType(), tryTrooperGunData_->TryOffer()), true);
  tryTrooperGunData_->Reset();
  return true;
}

bool UIHomeScreen::ShowPreregOffer() {
  return preregOfferData_->CheckDisplayOfferOnHomeScreen([this](std::shared_ptr<kvlib::MetaProduct> product) {
    if (IsTutorialRunning()) return;  // it waits for the next visit
    Manager()->OpenScreen(uiInstance_->Screens().SpecialOfferScreen(), UIOfferScreenData(std::move(product)), true);
  });
}

void UIHomeScreen::ShowWhatWaited() {
  CampaignDifficultyChangeMonitor& campaign = *sceneTransitionController_->CampaignDifficultyChangeMonitor();
  if (IsMissing(TutorialPart::ModesChooseCampaign) && IsFirstDefenceCycle) {
    IsFirstDefenceCycle = false;
    Manager()->OpenScreen(uiInstance_->Screens().OnlineTutorialScreen(), {}, true);
  } else if (campaign.HasCompletedCampaign()) {
    Manager()->OpenScreen(uiInstance_->Screens().CampaignCompleteScreen(),
                          CampaignCompleteData{campaign.HasNewDifficulty()}, true);
    campaign.Reset();
  } else if (!homeOfferPresentQueue_->HasPendingOffers() || runningTutorialsInfo_->RunningTutorialsCount() > 0) {
    SpecialOfferHandler();
    RateUs();
    if (AfterOnlineModes) slotsContainer_->EventsSlot()->OnAnimateChestMedals();
  } else {
    homeOfferPresentQueue_->PresentNextOfferIfNeeded();
  }
}

void UIHomeScreen::StartOnlineCompleteTutorial() {
  UpdateInteractableState(true, true);
  if (!openModesTutorialController2_) return;
  openModesTutorialController2_->Initialize(nullptr, {}, {});
  openModesTutorialController2_->StartTutorial();
}

void UIHomeScreen::RateUs() {
  if (NewestLevel() < RATE_FROM_LEVEL) return;
  engine::callAfter(RATE_DELAY, [this] {
    if (Manager()->IsScreenOnTop(this)) kvlib::GCore::get().askRate();
  }).owner(*this);
}

// Nothing is shown of it yet; the question keeps the offers of the store fresh.
void UIHomeScreen::SpecialOfferHandler() {
  for (const auto& [name, part] : engine::Enum<TutorialPart>::get().values()) {
    if (part != TutorialPart::None && IsMissing(part)) return;
  }
  offerDelayTween_.kill();
  offerDelayTween_ = engine::callAfter(OFFER_DELAY, [this] {
    offerDelayTween_ = {};
    const bool isIdle = Manager()->IsScreenOnTop(this) && !Manager()->IsAnyScreenAnimating() && !IsTutorialRunning();
    if (isIdle) kvlib::GCore::get().getStoreManager().getActiveOffer([](auto&&) {});
  });
  offerDelayTween_.owner(*this);
}

void UIHomeScreen::CancelActiveOffer() {
  kvlib::GCore::get().getStoreManager().cancelGetActiveOffer();
  offerDelayTween_.kill();
}

void UIHomeScreen::ReloadOfferSlotsData() { homeOfferContainer_->Initalize(); }

}  // namespace KTV
