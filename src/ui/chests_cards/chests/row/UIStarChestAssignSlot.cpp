/*
 * Shows the star chest as closed, ready to open or all won, and rebuilds that view from the
 * current chest in ReloadData. Pending stars are held back from the counter and from the open
 * state until ReceiveStars has let them fly; its end callback clears them and reloads. A tap on
 * the open button goes through OnOpenSlot to the base's Open, and OpenChestWithResult then reveals
 * the chest or, on failure, reloads. The spawned widget is kept across reloads and given up when
 * it is revealed or the place is emptied.
 */
#include "ui/chests_cards/chests/row/UIStarChestAssignSlot.h"

#include "GCore/economy/Chest.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/chests_cards/chests/row/UIStarChestParticles.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/framework/widgets/UIDotColorImagesContainer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIStarsManager.h"

namespace KTV {

void describe(engine::Type<UIStarChestAssignSlot>& type) {
  using T = UIStarChestAssignSlot;
  type.base<UIChestAssignSlotBase>();
  type.field("starsLabel", &T::starsLabel_).required();
  type.field("openButton", &T::openButton_).required();
  type.field("closedState", &T::closedState_).required();
  type.field("openState", &T::openState_).required();
  type.field("allWonState", &T::allWonState_).required();
  type.field("chestButton", &T::chestButton_).required();
  type.field("spawnChestObjectParent", &T::spawnChestObjectParent_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("starChestTitleLabel", &T::starChestTitleLabel_).required();
  type.field("starChestNumberStr", &T::starChestNumberStr_);
  type.field("starDotImageContainer", &T::starDotImageContainer_).fromChildren().required();
  type.field("starCountNumberAnimator", &T::starCountNumberAnimator_).fromChildren().required();
  type.field("uiStarChestParticles", &T::uiStarChestParticles_).fromChildren().required();
  type.field("homeStarsSound", &T::homeStarsSound_);
  type.method("OnContainerButtonClick", &T::OnContainerButtonClick);
  type.method("OnOpenSlot", &T::OnOpenSlot);
}
static engine::Registered<UIStarChestAssignSlot> registered;

// With 20 required stars this gives " / 20", which stands behind the number, as in "7 / 20".
static std::string outOf(kvlib::Chest& chest) { return " / " + std::to_string(chest.starChestGetRequiredStars()); }

void UIStarChestAssignSlot::onEnable() {
  if (!readyShake_) readyShake_ = start(ShakeWhileReady());
}
void UIStarChestAssignSlot::onDisable() { stop(readyShake_); }

void UIStarChestAssignSlot::ReloadData() {
  // The loop ends by itself when there is no star chest, so a reload has to start it again. The
  // test of the handle keeps two loops from running at once.
  if (!readyShake_ && isActive()) readyShake_ = start(ShakeWhileReady());
  const Chest chest = CurrentChest();
  const bool isAllWon = chest && chest->starChestIsOutOfReach();
  allWonState_->setActive(isAllWon);
  chestButton_->setActive(!isAllWon);
  starChestTitleLabel_->object().setActive(!isAllWon);
  if (!chest || isAllWon) return PopulateEmptyChestSlot();
  const int pending = starsManager_->GetPendingStars();
  starsLabel_->object().setActive(true);
  // With 12 stars of which 2 are pending, the counter shows 10.
  starCountNumberAnimator_->SetNumberInstant(GetCurrentChestStars() - pending, "", outOf(*chest));
  starChestTitleLabel_->setText(starChestNumberStr_.format(chest->getTier()));
  if (!spawnedChestObject_) {
    spawnedChestObject_ = uIChestSpawner_->Spawn(*spawnChestObjectParent_, UIChestSpawner::SCALE_HOME);
    spawnedChestObject_->Initalize(chest.get());
    spawnedChestObject_->PlayIdleAnimaiton();
    spawnedChestObject_->ClickArea()->setActive(false);  // a tap on it is one on its place
  }
  // A chest that already has enough stars stays closed while some of them still have to fly.
  ShowState(chest->canOpenStarChest() && pending == 0);
}

void UIStarChestAssignSlot::ShowState(bool isOpen) {
  openButton_->object().setActive(isOpen);
  openState_->setActive(isOpen);
  closedState_->setActive(!isOpen);
}

void UIStarChestAssignSlot::PopulateEmptyChestSlot() {
  uIChestSpawner_->Despawn(spawnedChestObject_.get());
  spawnedChestObject_ = {};
  starsLabel_->object().setActive(false);
  ShowState(false);
  // ShowState(false) has just turned the closed state on, but an empty place shows neither state.
  closedState_->setActive(false);
}

// Counts the pending stars too, which is why ReloadData subtracts them; 0 without a chest.
int UIStarChestAssignSlot::GetCurrentChestStars() const {
  const Chest chest = CurrentChest();
  return chest ? chest->starChestGetCurrentStars() : 0;
}

engine::Routine UIStarChestAssignSlot::ShakeWhileReady() {
  for (;;) {
    co_await engine::seconds(ReadyShakeWait());
    // Read again after each wait, because the chest may have been opened or replaced meanwhile.
    const Chest chest = CurrentChest();
    if (!chest || !chest->isStarChest()) co_return;
    const bool isSeen = uiInstanceMain_->Manager()->IsScreenOnTop(uiInstanceMain_->Screens().Get<UIHomeScreen>());
    if (isSeen && chest->canOpenStarChest() && spawnedChestObject_) spawnedChestObject_->PlayShakeAnimation({});
  }
}

void UIStarChestAssignSlot::UpdateChestAlphaWithDuration(float alpha, float duration) {
  Fade(spawnedChestObject_.get(), alpha, duration);
}

void UIStarChestAssignSlot::OnScreenExit() {
  openChestHelper_->CancalAllPendingOpenedChests();
  loadingPanel_->StopLoading();
  // The flag is shared by all slots; left at false, it would make OnOpenSlot ignore every tap.
  InteractionEnabled = true;
}

// --- opening it ---

void UIStarChestAssignSlot::OnContainerButtonClick() {
  if (!IsBusy()) OpenDetails();
}

void UIStarChestAssignSlot::OnOpenSlot() {
  if (IsBusy() || !InteractionEnabled) return;
  const Chest chest = CurrentChest();
  if (!chest) return;
  // The button may be out of date, so the view is brought up to date instead of opening anything.
  if (!chest->canOpenStarChest()) return ReloadData();
  Open(chest);
}

// Stopping doesn't bring the button back; ReloadData does that through ShowState.
void UIStarChestAssignSlot::ShowOpening(bool isOpening) {
  if (!isOpening) return loadingPanel_->StopLoading();
  openButton_->object().setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_GREEN);
}

void UIStarChestAssignSlot::OpenChestWithResult(const Chest& chest, const Result& result) {
  if (!result) {
    if (slotsContainer_) slotsContainer_->ReloadData();
    return ReloadData();
  }
  if (!spawnedChestObject_) {  // its screen was left meanwhile
    spawnedChestObject_ = uIChestSpawner_->Spawn(*spawnChestObjectParent_, UIChestSpawner::SCALE_HOME);
    spawnedChestObject_->Initalize(chest.get());
  }
  Reveal(*spawnedChestObject_.get(), result);
  // The widget is left to the reveal. If the reference were kept, the next ReloadData would take
  // it for the new chest's widget and spawn none.
  spawnedChestObject_ = {};
}

// --- new stars ---

void UIStarChestAssignSlot::ReceiveStars(int value, float duration) {
  const Chest chest = CurrentChest();
  const int pending = starsManager_->GetPendingStars();
  if (!chest || pending <= 0) return;
  // With a `value` of 12 and 2 pending, the counter runs to 10 and the two landings make it 11 and
  // 12. A landing sets its number at once, which also stops a count that still runs.
  starCountNumberAnimator_->SetNumberAnimated(value - pending, "", outOf(*chest), duration);
  const auto arrive = [this, shown = value - pending, of = outOf(*chest)]() mutable {
    starCountNumberAnimator_->SetNumberInstant(++shown, "", of);
    starDotImageContainer_->Animate({}, false);
  };
  uiStarChestParticles_->Animate(
      pending, arrive,
      [this] {
        // Cleared first, since ReloadData subtracts what is pending and keeps the chest closed
        // because of it. If more stars were pending than fly, this reload brings the counter to
        // the full number.
        starsManager_->ClearData();
        ReloadData();
      },
      homeStarsSound_);
}

}  // namespace KTV
