/*
 * Runs tutorial steps that wait for the player to tap a control. InitializeHighlight has to supply
 * the highlight; UpdateStep, called again and again while the step runs, then shows it once the
 * screens are at rest and the right one is on top. The tap comes back through onPressed, where
 * isPending decides between completing the step and showing the control once more; the kinds
 * further down bring their own tests or timing. hasStartedHighlight_ says whether this step has
 * asked for a highlight, and blocksBack_ whether it holds the Back input.
 */
#include "ui/level/tutorial/UITutorialPressButtonObjective.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/chests/row/UIChestDataManager.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UserInfo.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/tutorial/TutorialCanvasGroupHighlighter.h"

namespace KTV {

void describe(engine::Type<UITutorialPressButtonObjective>& type) {
  using T = UITutorialPressButtonObjective;
  type.base<TutorialStepBase>();
  type.field("delay", &T::delay_);
  type.field("animated", &T::animated_);
  type.field("callDelay", &T::callDelay_);
}
void describe(engine::Type<UITutorialPressDetailsButtonObjective>& type) {
  type.base<UITutorialPressButtonObjective>();
  type.field("skipToStep", &UITutorialPressDetailsButtonObjective::skipToStep_).required();
}
void describe(engine::Type<UITutorialPressOpenButtonObjective>& type) {
  type.base<UITutorialPressButtonObjective>();
  type.field("isNewChest", &UITutorialPressOpenButtonObjective::isNewChest_);
}
void describe(engine::Type<UITutorialPressSecondUpgradeButtonObjective>& type) {
  using T = UITutorialPressSecondUpgradeButtonObjective;
  type.base<UITutorialPressButtonObjective>();
  type.field("isM16", &T::isM16_);
  type.field("isGranade", &T::isGranade_);
}
void describe(engine::Type<TutorialCompleteTutorialPartWithDelayStep>& type) {
  type.base<UITutorialPressButtonObjective>();
}
void describe(engine::Type<TutorialPressButtonObjectiveInitializer>& type) {
  using T = TutorialPressButtonObjectiveInitializer;
  type.field("uiTutorialPressButtonObjective", &T::uiTutorialPressButtonObjective_).required();
  type.field("tutorialPart", &T::tutorialPart_).required();
  type.part(&T::highlight_);
}
static engine::Registered<UITutorialPressButtonObjective> registered;
static engine::Registered<UITutorialPressDetailsButtonObjective> registeredDetails;
static engine::Registered<UITutorialPressOpenButtonObjective> registeredOpen;
static engine::Registered<UITutorialPressSecondUpgradeButtonObjective> registeredUpgrade;
static engine::Registered<TutorialCompleteTutorialPartWithDelayStep> registeredDelay;
static engine::Registered<TutorialPressButtonObjectiveInitializer> registeredInitializer;

namespace {

constexpr float SHOW_AGAIN_DELAY = 3;  // seconds after a tap that came to nothing
constexpr float MOST_UNREACHABLE = 5;

std::shared_ptr<kvlib::Chest> chestAt(kvlib::ChestSlot slot) {
  return kvlib::GCore::get().getSlotsMaster().getChestAtSlot(slot);
}

}  // namespace

void UITutorialPressButtonObjective::InitializeHighlight(TutorialHighlight highlight) {
  highlight_ = std::move(highlight);
  // The pointer in highlight_ stays set whatever becomes of the object, so UpdateStep asks
  // arrowPlace_ whether it is still there.
  arrowPlace_ = highlight_.tapArrowParentTransform;
  isHighlightInitlized_ = true;
}

void UITutorialPressButtonObjective::StartStep() {
  TutorialStepBase::StartStep();
  hasStartedHighlight_ = false;
  unreachable_ = 0;
  unblockBack();  // left over from a scene that ended meanwhile
  // With blocksBack_ still true from before, this would add no blocker to the present input
  // controller.
  blockBack();
}

void UITutorialPressButtonObjective::UpdateStep() {
  if (!isHighlightInitlized_ || (highlight_.tapArrowParentTransform && !arrowPlace_)) {
    return unblockBack();  // perhaps it never comes
  }
  const UIScreenManagerMain& screens = *uiInstanceMain_->Manager();
  // A moving or queued screen may change what is on top, so nothing is judged until it has
  // settled.
  if (screens.IsAnyScreenAnimating() || screens.EnqueuedScreensCount() > 0) return;
  if (isCovered()) return letThrough();
  if (hasStartedHighlight_) {
    // A frame with an active button starts the count anew: gone for 3 seconds, back, and gone for
    // 4 never exceeds the limit of 5.
    unreachable_ = canPress() ? 0 : unreachable_ + engine::Time::realDelta();
    if (unreachable_ > MOST_UNREACHABLE) CompleteStep();
    return;
  }
  if (tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->IsHighlightDisabled()) return;
  blockBack();
  hasStartedHighlight_ = true;
  StartHighlight();
}

void UITutorialPressButtonObjective::StartHighlight() {
  engine::Sprite* overlay =
      highlight_.hasMapOverlay ? uiInstanceMain_->Screens().Get<UIWorldMapScreen>()->MapOverlay() : nullptr;
  if (overlay) highlight_.maskingSpriteRenderer = overlay;
  tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->Highlight(
      highlight_, whileRunning([this] { onPressed(); }), delay_, animated_);
}

void UITutorialPressButtonObjective::onPressed() {
  // The tap did what it was for. Otherwise the screens stay dark for 3 seconds, and then the
  // cleared flag makes UpdateStep show the highlight again.
  if (!isPending()) return CompleteStep();
  tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->StayDark();
  callLater(SHOW_AGAIN_DELAY, [this] {
    // letThrough or CompleteStep may have cleared the flag within those seconds, and then there is
    // nothing left to take down.
    if (std::exchange(hasStartedHighlight_, false))
      tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->AbandonHighlight();
  });
}

// A highlight without a button only shows something, and ends by itself.
bool UITutorialPressButtonObjective::canPress() const {
  const std::vector<TweenButton*>& buttons = highlight_.highlightButtons;
  return buttons.empty() ||
         std::any_of(buttons.begin(), buttons.end(), [](const TweenButton* each) { return each->object().isActive(); });
}

// Controls in the bar above the screens mean something only on one of them.
const ScreenBase* UITutorialPressButtonObjective::shownOn() const {
  const engine::UiRect* target = highlight_.tapArrowTargetUiRect;
  // The target's own screen comes first. A control outside the screen manager has none there, so
  // the screen of the tutorial itself counts instead.
  const engine::Object* const places[] = {target ? &target->object() : nullptr,
                                          tutorialController_ ? &tutorialController_->object() : nullptr};
  for (const engine::Object* place : places) {
    const auto* screen = place ? place->getInParents<ScreenBase>() : nullptr;
    if (screen && screen->object().getInParents<UIScreenManagerMain>()) return screen;
  }
  return nullptr;
}

// That screen isn't open, or another one has opened above it: by a tap a moment earlier, or by news from the server.
bool UITutorialPressButtonObjective::isCovered() const {
  // A screen named in the highlight wins over the one found. With neither, the step counts as not
  // covered.
  const ScreenBase* screen = highlight_.screen ? highlight_.screen : shownOn();
  return screen && !uiInstanceMain_->Manager()->IsScreenOnTop(screen);
}

// Whoever stands on another screen finds the way back by himself; then the control is shown again.
void UITutorialPressButtonObjective::letThrough() {
  unblockBack();
  // Clearing the flag is also what lets UpdateStep start the highlight again later.
  if (!std::exchange(hasStartedHighlight_, false)) return;
  tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->AbandonHighlight();
}

void UITutorialPressButtonObjective::blockBack() {
  InputController* input = InputController::Instance();  // none in a test of single screens
  // Without an input controller the flag stays false, so unblockBack removes only what was added
  // here.
  if (input && !std::exchange(blocksBack_, true)) input->AddBackInputBlocker(*this);
}

void UITutorialPressButtonObjective::unblockBack() {
  if (std::exchange(blocksBack_, false)) InputController::Instance()->RemoveBackInputBlocker(*this);
}

void UITutorialPressButtonObjective::CompleteStep() {
  unblockBack();
  // The highlighter is shared by the steps, so only one that has started a highlight takes it
  // down.
  if (isRunning() && std::exchange(hasStartedHighlight_, false)) {
    tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->AbandonHighlight();
  }
  TutorialStepBase::CompleteStep();
}

void UITutorialPressButtonObjective::AbandonStep() {
  unblockBack();
  if (isRunning() && hasStartedHighlight_) {
    tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->AbandonHighlight();
  }
  TutorialStepBase::AbandonStep();
}

// --- its kinds ---

void UITutorialPressDetailsButtonObjective::UpdateStep() {
  UITutorialPressButtonObjective::UpdateStep();
  if (!isRunning()) return;
  const std::shared_ptr<kvlib::Chest> chest = chestAt(kvlib::ChestSlot::Slot1);
  // Tested before isPending, which is also false for a chest with a started timer and highlighted
  // buttons; the step would then complete instead of skipping ahead.
  if (chest && chest->hasStartedTimer() && chest->getTimeLeft() <= 0) {
    tutorialController_->SkipToStep(*skipToStep_);
  } else if (!isPending()) {
    CompleteStep();
  }
}

bool UITutorialPressDetailsButtonObjective::isPending() const {
  const std::shared_ptr<kvlib::Chest> chest = chestAt(kvlib::ChestSlot::Slot1);
  // With buttons, the step is over once the chest's timer runs. Without them it only shows
  // something and stays pending as long as the chest is there.
  return chest && (!chest->hasStartedTimer() || highlight_.highlightButtons.empty());
}

void UITutorialPressOpenButtonObjective::StartStep() {
  UITutorialPressButtonObjective::StartStep();
  // With no chest to open there is nothing to tap. The base has already blocked Back, which
  // CompleteStep frees again.
  if (!isPending()) CompleteStep();
}

void UITutorialPressOpenButtonObjective::UpdateStep() {
  UITutorialPressButtonObjective::UpdateStep();
  if (isRunning() && !isPending()) CompleteStep();
}

bool UITutorialPressOpenButtonObjective::isPending() const {
  // An ordinary chest is looked for in Slot1; a new one waits in Temp, and counts only while
  // CanAssignSlot agrees.
  if (!isNewChest_) return chestAt(kvlib::ChestSlot::Slot1) != nullptr;
  return chestAt(kvlib::ChestSlot::Temp) && UIChestDataManager::CanAssignSlot();
}

void UITutorialPressSecondUpgradeButtonObjective::StartStep() {
  UITutorialPressButtonObjective::StartStep();
  if (!CanUpgrade()) CompleteStep();
}

bool UITutorialPressSecondUpgradeButtonObjective::CanUpgrade() const {
  // With neither flag set StartStep completes the step at once; with both set the grenade is the
  // card that counts.
  if (!isGranade_ && !isM16_) return false;
  kvlib::ICard* card = kvlib::GCore::get().getInventory().getCardById(isGranade_ ? kvlib::Inventory::GEAR_GRENADE
                                                                                 : kvlib::Inventory::WEAPON_M16);
  // Having exactly the cost is enough: 500 gold pays for an upgrade at 500.
  return card->canUpgrade() && userInfo_->Gold() >= card->getUpgradeGoldCost();
}

void TutorialCompleteTutorialPartWithDelayStep::StartStep() {
  UITutorialPressButtonObjective::StartStep();
  // The timer ends the step whether or not the highlight has been shown by then.
  engine::callAfter(callDelay_, whileRunning([this] { CompleteStep(); }))
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void TutorialCompleteTutorialPartWithDelayStep::StartHighlight() {
  // The empty callback means that a tap removes the highlight without completing the step.
  tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->Highlight(highlight_, {}, delay_, animated_);
}

void TutorialCompleteTutorialPartWithDelayStep::CompleteStep() {
  tutorialCanvasGroupHighlighterInfo_->TutorialCanvasGroupHighlighter()->AbandonHighlight();  // also one still to come
  TimeController::ExecuteDelayedAction(this, whileRunning([this] { UITutorialPressButtonObjective::CompleteStep(); }));
}

void TutorialPressButtonObjectiveInitializer::onStart() {
  // For a part that is done, the step gets no highlight from here; without one UpdateStep shows
  // nothing and leaves Back free.
  if (IsDone(tutorialPart_)) return;
  uiTutorialPressButtonObjective_->InitializeHighlight(highlight_);
}

}  // namespace KTV
