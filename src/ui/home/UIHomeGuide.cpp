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
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/arcade/UIArcadeNewsScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/store/offers/PreregOfferData.h"
#include "ui/store/offers/UIHomeOfferContainer.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UITryTrooperGunData.h"

namespace KTV {

constexpr float OFFER_DELAY = 0.5f, RATE_DELAY = 0.4f;
constexpr int RATE_FROM_LEVEL = 4;

static int NewestLevel() {
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  return newest ? newest->getTotalIndex() : 0;
}
static TutorialController* UnlessShown(TutorialController* due) { return due && !due->IsComplete() ? due : nullptr; }

TutorialController* UIHomeScreen::Lesson(TutorialPart part) const {
  const auto found = lessons_.find(part);
  return found == lessons_.end() ? nullptr : found->second;
}

bool UIHomeScreen::IsTeaching(TutorialPart part) const {
  const TutorialController* lesson = Lesson(part);
  return lesson && lesson->IsTutorialRunning();
}

bool UIHomeScreen::IsTutorialRunning() const {
  return std::any_of(lessons_.begin(), lessons_.end(), [this](const auto& each) { return IsTeaching(each.first); });
}

TutorialController* UIHomeScreen::DueTutorial() const {
  using Part = TutorialPart;
  if (!IsDone(Part::OpenChest)) return UnlessShown(Lesson(Part::OpenChest));
  if (!IsDone(Part::PlaySecondLevel)) return UnlessShown(Lesson(Part::PlaySecondLevel));
  const bool isDue = !IsDone(Part::EquipM16) && kvlib::GCore::get().getXPTimeline().hasUnseenProgress();
  return isDue ? UnlessShown(Lesson(Part::EquipM16)) : nullptr;
}

TutorialController* UIHomeScreen::DueTutorialAfterOffer() const {
  const bool isDue = !IsDone(TutorialPart::OpenModes) && NewestLevel() >= TOTAL_LEVEL_IX;
  return isDue ? UnlessShown(Lesson(TutorialPart::OpenModes)) : nullptr;
}

void UIHomeScreen::Teach(TutorialController& tutorial) {
  const std::shared_ptr<kvlib::Chest> chest =
      kvlib::GCore::get().getSlotsMaster().getChestAtSlot(kvlib::ChestSlot::Temp);
  if (chest && chest->isTutorialChest()) chest->tutorialChestResetTimer();
  UpdateInteractableState(true, true);
  tutorial.Initialize(nullptr, {}, {});
  tutorial.StartTutorial();
}

void UIHomeScreen::EndTutorials() {
  for (const auto& [part, lesson] : lessons_) {
    if (IsTeaching(part)) lesson->Abandon();
  }
}

// Whoever finds his own way into a level needs no arrow any more.
void UIHomeScreen::OnSceneLoadStarted(SceneInfo&) { EndTutorials(); }

// Who has fetched his rifle knows the way, by whichever taps he went there.
void UIHomeScreen::NoteWayToRifle() const {
  kvlib::GCore& core = kvlib::GCore::get();
  const bool hasRifle = core.getInventory().getCardById(kvlib::Inventory::WEAPON_M16)->isAvailable();
  if ((IsTeaching(TutorialPart::EquipM16) || hasRifle) && !core.getXPTimeline().hasUnseenProgress()) {
    Complete(TutorialPart::EquipM16);
  }
}

void UIHomeScreen::OnEnterAnimationCompleteSteps() {
  NoteWayToRifle();
  EndTutorials();  // what is still to be learned begins anew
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
  Manager()->OpenScreen(uiInstance_->Screens().Get<UISpecialOfferScreen>(),
                        UIOfferScreenData(tryTrooperGunData_->TryOfferType(), tryTrooperGunData_->TryOffer()), true);
  tryTrooperGunData_->Reset();
  return true;
}

bool UIHomeScreen::ShowPreregOffer() {
  return preregOfferData_->CheckDisplayOfferOnHomeScreen([this](std::shared_ptr<kvlib::MetaProduct> product) {
    if (IsTutorialRunning()) return;  // it waits for the next visit
    Manager()->OpenScreen(uiInstance_->Screens().Get<UISpecialOfferScreen>(), UIOfferScreenData(std::move(product)),
                          true);
  });
}

void UIHomeScreen::ShowWhatWaited() {
  CampaignDifficultyChangeMonitor& campaign = *sceneTransitionController_->CampaignDifficultyChangeMonitor();
  if (!IsDone(TutorialPart::ModesChooseCampaign) && IsFirstDefenceCycle) {
    IsFirstDefenceCycle = false;
    Manager()->OpenScreen(uiInstance_->Screens().Get<UIOnlineTutorialScreen>(), {}, true);
  } else if (campaign.HasCompletedCampaign()) {
    Manager()->OpenScreen(uiInstance_->Screens().Get<UICampaignCompleteScreen>(),
                          CampaignCompleteData{campaign.HasNewDifficulty()}, true);
    campaign.Reset();
  } else if (UIArcadeNewsScreen::HasNews() && runningTutorialsInfo_->RunningTutorialsCount() == 0) {
    // Whoever looked elsewhere before they were shown comes home once more while they wait.
    auto* news = Manager()->object().getInChildren<UIArcadeNewsScreen>();
    if (!Manager()->IsScreenEnqueued(news)) Manager()->OpenScreen(news, UIArcadeMapScreen::News(), true);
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
  TutorialController* lesson = Lesson(TutorialPart::ModesAfterTryMode);
  if (!lesson) return;
  lesson->Initialize(nullptr, {}, {});
  lesson->StartTutorial();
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
    if (part != TutorialPart::None && !IsDone(part)) return;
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
