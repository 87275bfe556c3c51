/*
 * Shows one chest in the details popup and switches its buttons to those of the given state.
 * Initalize comes first: it picks the button group, spawns or reuses the chest, and starts the
 * timers or the shaking that the state needs. OnScreenEnter then fades the chest in, OnScreenExit
 * fades it out and stops what runs, and OnScreenExitComplete gives it back to the spawner.
 * TakeChest is the other way out, by which the chest goes to the caller instead. The loading calls
 * are passed on to the current button group, if there is one.
 */
#include "ui/chests_cards/chests/details/UIChestDetailsStatePanel.h"

#include "GCore/economy/Chest.h"
#include "GCore/economy/MetaProduct.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/details/UIChestRunningPanel.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"
#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"

namespace KTV {

constexpr float CHEST_SCALE = 0.83f, GROUP_FADE = 0.3f;

void describe(engine::Type<UIChestDetailsState>& type) {
  type.field("canvasGroup", &UIChestDetailsState::canvasGroup_).required();
  type.field("loadingPanel", &UIChestDetailsState::loadingPanel_).required();
}
static engine::Registered<UIChestDetailsState> stateRegistered;

// The buttons vanish at once, without a fade, and take no input while the spinner turns, so that a
// second press cannot come in during the work.
void UIChestDetailsState::StartLoadingWithColor(LoadingPanel::LoadingColor color) {
  canvasGroup_->setAlpha(0);
  canvasGroup_->setInteractable(false);
  loadingPanel_->StartLoadingWithColor(color);
}

void UIChestDetailsState::StopLoading(bool showCanvasGroup) {
  loadingPanel_->StopLoading();
  // Without the canvas group the buttons stay hidden and dead after the spinner has gone, until a
  // later call with true or, for the alpha alone, OnScreenEnter.
  if (!showCanvasGroup) return;
  canvasGroup_->setInteractable(true);
  engine::tweenAlpha(*canvasGroup_, 1, GROUP_FADE).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIChestDetailsState::OnScreenEnter() { canvasGroup_->setAlpha(1); }

void describe(engine::Type<ChestStateToObjects>& type) {
  type.field("state", &ChestStateToObjects::state).required();
  type.field("objects", &ChestStateToObjects::objects);
}

void describe(engine::Type<UIChestDetailsStatePanel>& type) {
  using T = UIChestDetailsStatePanel;
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("light", &T::light_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("tierText", &T::tierText_).required();
  type.field("tierStr", &T::tierStr_);
  type.field("allStatesObjects", &T::allStatesObjects_).fromChildren();
  type.field("stateToObjects", &T::stateToObjects_).required();
  type.field("chestTimer", &T::chestTimer_).required();
  type.field("eventChestTimer", &T::eventChestTimer_).required();
  type.field("runningPanel", &T::runningPanel_).fromChildren().required();
  type.field("priceText", &T::priceText_).required();
  type.field("storePriceText", &T::storePriceText_).required();
  type.field("startButtonPanel", &T::startButtonPanel_);
}
static engine::Registered<UIChestDetailsStatePanel> registered;

// The chest must be there in every state. The product is read only for STATE_PURCHASE_STORE and
// reloadCB is kept only for STATE_RUNNING, so other states may come without them. It may be called
// again while the panel is shown, as when a reload follows the end of the timer.
void UIChestDetailsStatePanel::Initalize(ChestDetailsState state, std::shared_ptr<kvlib::MetaProduct> metaProduct,
                                         Chest chest, kvlib::ChestSlot slot, Action reloadCB) {
  state_ = state;
  // Turns off the groups of all states first, so that nothing of the former state is left when the
  // new one has no group.
  for (UIChestDetailsState* each : allStatesObjects_) each->object().setActive(false);
  detailsState_ = nullptr;
  for (const ChestStateToObjects& each : stateToObjects_) {
    // Only a state with exactly one group gets buttons here: with none or with two listed,
    // detailsState_ stays null and the loading calls do nothing. If a state is listed twice, the
    // later entry decides.
    if (each.state == state) detailsState_ = each.objects.size() == 1 ? each.objects[0] : nullptr;
  }
  if (detailsState_) detailsState_->object().setActive(true);
  // A reload keeps the chest that already stands there; only its data and animation are set again
  // below.
  if (!uiChest_) SpawnChest(*chest);
  uiChest_->Initalize(chest.get());
  uiChest_->PlayIdleAnimaiton();
  light_->setColor(uiChestSpawner_->LightOf(chest->getRarity()));
  ShowTitle(*chest);

  using enum ChestDetailsState;
  // Shows a timer and hides it again at its end, before atEnd is called, because atEnd may be the
  // reload that configures this panel anew. An empty atEnd is allowed and means that nothing
  // follows.
  const auto count = [&](UIChestAssignTimer& timer, Action atEnd) {
    timer.object().setActive(true);
    timer.StartTimerWithChest(slot, chest, [&timer, atEnd = std::move(atEnd)](const auto&) {
      timer.object().setActive(false);
      if (atEnd) atEnd();
    });
  };
  switch (state) {
    case STATE_PURCHASE_TEMP:
      priceText_->setText("<sprite=3> " + std::to_string(chest->getTempSlotOpenPriceInCrystals()));
      break;
    case STATE_RUNNING:
      runningPanel_->object().setActive(true);
      runningPanel_->ConfigureWithChestData(chest, slot);
      count(*chestTimer_, std::move(reloadCB));
      break;
    case STATE_OPEN:
      // The test keeps a repeated call from starting a second routine, which would shake the chest
      // twice as often.
      if (!shake_) shake_ = start(ShakeNowAndThen());
      break;
    case STATE_PURCHASE_STORE:
      storePriceText_->setText("<sprite=3> " + metaProduct->product->price);
      break;
    case STATE_EVENTS_CHEST:
      // An event chest whose time is up shows no timer, rather than one that stands at zero.
      if (chest->getTimeLeft() > 0) {
        count(*eventChestTimer_, {});
      } else {
        eventChestTimer_->object().setActive(false);
      }
      break;
    case STATE_START:
    case STATE_INFO:
      break;
  }
}

void UIChestDetailsStatePanel::SpawnChest(kvlib::Chest& chest) {
  uiChest_ = uiChestSpawner_->Spawn(*chestPlaceholder_, CHEST_SCALE);
  uiChest_->object().setParent(&chestPlaceholder_->object(), false);
  uiChest_->Initalize(&chest);
}

void UIChestDetailsStatePanel::ShowTitle(kvlib::Chest& chest) {
  const char* term = UIChestObject::RarityToString(chest.getRarity());
  if (chest.isEventChest()) term = "chest/medals_chest";
  if (chest.isMedalsChest()) term = "chest/events_chest";
  if (chest.isXPChest()) term = "chest/xp_chest";
  if (chest.isStarChest()) term = "label/start_chest";
  titleText_->setText(engine::Texts::get(term));
  const bool hasTier = !chest.isEventChest() && !chest.isMedalsChest() && !chest.isXPChest();
  tierText_->setText(hasTier ? tierStr_.format(chest.getTier()) : "");
}

engine::Routine UIChestDetailsStatePanel::ShakeNowAndThen() {
  // The chest can be taken or despawned during the wait, so it is tested again before the shake,
  // and the loop ends by itself once it is gone.
  while (uiChest_) {
    co_await engine::seconds(UIChestAssignSlotBase::ReadyShakeWait());
    if (uiChest_) uiChest_->PlayShakeAnimation({});
  }
}

void UIChestDetailsStatePanel::OnScreenEnter(float duration) {
  if (detailsState_) detailsState_->OnScreenEnter();
  if (!uiChest_) return;
  // Starts from zero alpha, whatever an earlier fade left, so that the fade to 1 is seen in full.
  uiChest_->SkeletonGraphic().setColor(uiChest_->SkeletonGraphic().color().withAlpha(0));
  UIChestAssignSlotBase::Fade(uiChest_.get(), 1, duration);
  // OnScreenExit stops the shaking, so a ready chest that is shown again without a new Initalize
  // has to be set going here.
  if (state_ == ChestDetailsState::STATE_OPEN && !shake_) shake_ = start(ShakeNowAndThen());
}

void UIChestDetailsStatePanel::OnScreenExit(float duration) {
  UIChestAssignSlotBase::Fade(uiChest_.get(), 0, duration);
  StopAllRoutines();
}

void UIChestDetailsStatePanel::StopAllRoutines() {
  runningPanel_->StopRefreshing();
  stop(shake_);
  chestTimer_->stopAll();
  eventChestTimer_->stopAll();
}

void UIChestDetailsStatePanel::OnScreenExitComplete() {
  if (!uiChest_) return;
  // The exit fade has taken the alpha to 0. The default colour is put back before the spawner gets
  // the chest, so that it does not go back invisible.
  uiChest_->SkeletonGraphic().setColor(engine::Color());
  uiChestSpawner_->Despawn(uiChest_.get());
  uiChest_ = {};
}

// The chest passes to the caller: once the reference is cleared, OnScreenExitComplete finds
// nothing to despawn. One is spawned if none stands here, so the caller has a chest to reveal
// either way.
UIChestObject* UIChestDetailsStatePanel::TakeChest(kvlib::Chest& chest) {
  StopAllRoutines();
  if (!uiChest_) SpawnChest(chest);
  KTV::UIChestObject* taken = uiChest_.get();
  uiChest_ = {};
  return taken;
}

void UIChestDetailsStatePanel::StartLoadingWithColor(LoadingPanel::LoadingColor color) {
  if (detailsState_) detailsState_->StartLoadingWithColor(color);
}
void UIChestDetailsStatePanel::StopLoading(bool showCanvas) {
  if (detailsState_) detailsState_->StopLoading(showCanvas);
}

}  // namespace KTV
