/*
 * Puts a yes-or-no question to the player and hands the answer to a callback. OnEnter picks the
 * texts by the confirm type and raises the dimmer; a click records result_ and closes the screen.
 * OnExit then decides what happens to the dimmer, and the callback runs only when the exit
 * animation is over. screenData_ and result_ carry the question and its answer through these
 * steps, so both have to stay untouched until the last one.
 */
#include "ui/framework/UIConfirmScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/EnumNames.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/tutorial/UITutorialPressButtonObjective.h"

namespace KTV {

void describe(engine::Enum<ConfirmType>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<UIConfirmScreen::ConfirmTypeToString>& type) {
  type.field("confirmType", &UIConfirmScreen::ConfirmTypeToString::confirmType);
  type.field("localizedstring", &UIConfirmScreen::ConfirmTypeToString::localizedstring);
}

void describe(engine::Type<UIConfirmScreen>& type) {
  using T = UIConfirmScreen;
  type.base<UIBaseMainScreen>();
  type.field("confirmTitle", &T::confirmTitle_).required();
  type.field("confirmText", &T::confirmText_).required();
  type.field("confirmTypeToStrings", &T::confirmTypeToStrings_);
  type.field("confirmTypeToTitle", &T::confirmTypeToTitle_);
  type.field("confirmBtnText", &T::confirmBtnText_).required();
  type.field("declineBtnText", &T::declineBtnText_).required();
  type.field("normalConfirmString", &T::normalConfirmString_);
  type.field("normalDeclineString", &T::normalDeclineString_);
  type.field("exitConfirmString", &T::exitConfirmString_);
  type.field("exitDeclineString", &T::exitDeclineString_);
  type.field("transSound", &T::transSound_);
  // Not marked as required, unlike the button and rects used with it: PrepareEquipTutorial returns
  // early when there is none.
  type.field("equipTutorialObjective", &T::equipTutorialObjective_);
  type.field("equipTweenButton", &T::equipTweenButton_).required();
  type.field("equipButtonBgrRT", &T::equipButtonBgrRT_).required();
  type.field("equipButtonParentBgrRT", &T::equipButtonParentBgrRT_).required();
  type.field("wholeScreenRT", &T::wholeScreenRT_).required();
  type.field("backgroundRT", &T::backgroundRT_).required();
  type.field("secondBgrRT", &T::secondBgrRT_).required();
  // Whatever refers to the click handlers by name depends on these strings, not on the C++ method
  // names.
  type.method("OnConfirmClick", &T::OnConfirmClick);
  type.method("OnCancelClick", &T::OnCancelClick);
}
static engine::Registered<UIConfirmScreen> registered;

// Turns the two described lists into maps for lookup by type. If a type is listed twice, the later
// entry wins. OnEnter reads the maps, so this has to have run before the first question is shown.
void UIConfirmScreen::onStart() {
  for (const ConfirmTypeToString& each : confirmTypeToStrings_)
    confirmToString_[each.confirmType] = each.localizedstring;
  for (const ConfirmTypeToString& each : confirmTypeToTitle_) confirmToTitle_[each.confirmType] = each.localizedstring;
}

void UIConfirmScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  screenData_.reset();  // what was asked before must not be answered again
  // Declining is the default: OnCancelClick sets nothing, so a yes left over from the last
  // question would otherwise count again.
  result_ = false;
  UIOverallTimmer::Instance()->Show(tweenAnimationInfo_->ShowDurationPerItem());
  screenData_ = NeededData<UIConfirmScreenData>(data);
  const ConfirmType type = screenData_->confirmType;
  // Remembered for OnConfirmClick, which plays the transaction sound for these two types only.
  shouldPlaySoundOnExit_ = type == ConfirmType::CT_GOLD_STORE || type == ConfirmType::CT_CRYSTALS_STORE;

  // Both maps are read with at(), which throws for a type that has no entry, so a new ConfirmType
  // needs one in each list.
  const engine::LocalText& text = confirmToString_.at(type);
  const std::string& item = screenData_->ItemName;
  const int price = screenData_->ConfirmCrystals;
  // The placeholders shift with the data. With price 50 and item "Helmet", {0} is 50 and {1} is
  // Helmet; with price 0, {0} is Helmet. Without an item the price still comes first, even if it
  // is 0. A text must be written for the form that its type is opened with.
  confirmText_->setText(item.empty() || price > 0 ? text.format(price, item) : text.format(item));
  confirmTitle_->setText(confirmToTitle_.at(type));
  const bool isQuit = type == ConfirmType::CT_APP_QUIT;
  confirmBtnText_->setText(isQuit ? exitConfirmString_ : normalConfirmString_);
  declineBtnText_->setText(isQuit ? exitDeclineString_ : normalDeclineString_);
  PrepareEquipTutorial();
}

// Highlights the confirm button for a player who is still in the tutorial and has the M16 card
// available. Otherwise it leaves the popup as it is. The inventory is looked at only if there is
// an objective and the last tutorial step is still open.
void UIConfirmScreen::PrepareEquipTutorial() const {
  kvlib::GCore& core = kvlib::GCore::get();
  if (!equipTutorialObjective_ || core.hasCompletedTutorial(kvlib::GCore::TUTORIAL_END_STEP) ||
      !core.getInventory().getCardById(kvlib::Inventory::WEAPON_M16)->isAvailable()) {
    return;
  }
  // The arrow hangs under the button's parent background but points at the button's own, so the
  // two rects can't be swapped.
  equipTutorialObjective_->InitializeHighlight(
      {.tapArrowParentTransform = &equipButtonParentBgrRT_->object(),
       .tapArrowTargetUiRect = equipButtonBgrRT_,
       .highlightObjects = {&wholeScreenRT_->object(), &backgroundRT_->object(), &secondBgrRT_->object()},
       .highlightButtons = {equipTweenButton_}});
}

void UIConfirmScreen::OnConfirmClick() {
  // A tap that comes while the screen isn't interactable must not change the answer.
  if (!IsInteractable()) return;
  // Set before CloseSelf, because OnExit and OnExitAnimationCompleted read it.
  result_ = true;
  if (shouldPlaySoundOnExit_ && audioController_) audioController_->PlayUISound(transSound_);
  CloseSelf();
}

void UIConfirmScreen::OnCancelClick() {
  if (IsInteractable()) CloseSelf();
}

void UIConfirmScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  // The dimmer stays only after a yes to a question marked persistant, so that the screen behind
  // doesn't light up before whatever follows. A no, or a question without the mark, fades it out.
  const bool isDimmerKept = screenData_ && screenData_->persistant && result_;
  if (!isDimmerKept) UIOverallTimmer::Instance()->Hide(tweenAnimationInfo_->HideDurationPerItem());
}

void UIConfirmScreen::OnExitAnimationCompleted() {
  // The next question may open within this step and take the place of the answered one.
  const UIConfirmScreenData::UserAction answer = screenData_ ? screenData_->OnUserActionCB : nullptr;
  // Copied for the same reason as the callback: OnEnter sets result_ back to false.
  const bool result = result_;
  UIBaseMainScreen::OnExitAnimationCompleted();
  // The callback hears of a refusal too, with false; it may also be empty.
  if (answer) answer(result);
  UIHomeScreen* home = uiInstance_->Screens().Get<UIHomeScreen>();
  // Asked after the callback has run: if the answer has put another screen on top by now, the home
  // screen isn't told.
  if (Manager()->IsScreenOnTop(home)) home->OnCustomBrokerAnimationComplete();
}

}  // namespace KTV
