/*
 * Takes a screen through opening and closing. Entering shows the canvas with input off, the end of
 * the enter animation turns input on, and the canvas goes dark only when the exit animation is
 * over. These steps report to the manager, which then starts waiting screens or wakes the one
 * below. The rest picks what is selected for keys and swaps objects when the orientation changes.
 * Initialize must come before the steps, since the manager is reached through the instance that it
 * stores.
 */
#include "ui/framework/ScreenBase.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/UIInstanceBase.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"

namespace KTV {

void describe(engine::Type<ScreenBase>& type) {
  using T = ScreenBase;
  type.field("isPopup", &T::isPopup_);
  type.field("alwaysFocusDefaultSelectable", &T::alwaysFocusDefaultSelectable_);
  type.field("defaultSelectablePair", &T::defaultSelectablePair_);
  type.field("toggledByOrientationPairs", &T::toggledByOrientationPairs_);
  type.field("selectablePairs", &T::selectablePairs_);
  type.field("screenCanvas", &T::screenCanvas_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
}

void ScreenBase::Initialize(UIInstanceBase* uiInstance) { uiInstance_ = uiInstance; }

ScreenManagerBase* ScreenBase::Manager() const { return uiInstance_->Manager(); }

// Before Initialize there is no instance, so the first test answers false and keeps Manager() from
// following a null pointer.
bool ScreenBase::IsOpen() const { return uiInstance_ && Manager() && Manager()->IsScreenOpen(this); }

void ScreenBase::CloseSelf() {
  if (IsOpen()) Manager()->CloseScreen(this, true);  // an answer may come when all screens are closed already
}

// An empty std::any reports typeid(void) as its type, which is how missing data is told from data
// of the wrong kind.
void ScreenBase::failData(const std::type_info& type) const {
  const std::string given = type == typeid(void) ? "without its data" : std::string("with a ") + type.name();
  throw std::logic_error(object().name() + " can't be opened " + given);
}

// --- the steps ---

void ScreenBase::OnEnter(const std::any&) {
  Manager()->TriggerOnOpenScreenAnimationStarted(this);
  screenCanvas_->setEnabled(true);
  // Input stays off until OnEnterAnimationCompleted, so taps don't act on a screen that is still
  // coming in.
  UpdateInteractableState(false, false);
  OnEnterAddListeners();
}

void ScreenBase::OnExit() {
  Manager()->TriggerOnCloseScreenAnimationStarted(this);
  UpdateInteractableState(false, false);
}

// Without an animation the end follows in the same call. An override has to reach
// OnEnterAnimationCompleted in its own time: until then IsAnimating stays true and the manager
// queues further requests.
void ScreenBase::PlayEnterAnimation() { OnEnterAnimationCompleted(); }

void ScreenBase::PlayExitAnimation() { OnExitAnimationCompleted(); }

void ScreenBase::OnEnterAnimationCompleted() {
  // Cleared before the manager hears of it, because the manager then looks at its queue and would
  // still count this screen as moving.
  IsAnimating = false;
  UpdateInteractableState(true, true);
  Manager()->TriggerOnOpenScreenAnimationEnded(this);
}

void ScreenBase::OnExitAnimationCompleted() {
  IsAnimating = false;
  screenCanvas_->setEnabled(false);
  OnExitRemoveListeners();
  // Told last, since the manager may open the next screen within this call. By then this one is
  // unseen and no longer listens.
  Manager()->TriggerOnCloseScreenAnimationEnded(this);
}

// --- input ---

bool ScreenBase::IsInteractable() const { return canvasGroup_->isInteractable(); }

void ScreenBase::SetCanvasActive(bool active) {
  screenCanvas_->setEnabled(active);
  screenCanvas_->setTouchable(active);
}

// Without an input controller a pointer is assumed, so the screen stays touchable.
static bool hasPointer() {
  const InputController* input = InputController::Instance();
  return !input || InputController::IsTouchOrMouse(input->InputType());
}

void ScreenBase::UpdateInteractableState(bool isInteractable, bool updateSelection) {
  if (isInteractable && !Manager()->IsScreenOnTop(this)) return;  // covered: it wakes when it is uncovered
  canvasGroup_->setInteractable(isInteractable);
  // With keys or a controller the group is interactable while the canvas takes no touches.
  screenCanvas_->setTouchable(isInteractable && hasPointer());
  if (isInteractable && updateSelection) UpdateSelection(true, false);
}

void ScreenBase::OnInputTypeChanged(InputType, InputType current) {
  screenCanvas_->setTouchable(InputController::IsTouchOrMouse(current) && IsInteractable());
}

void ScreenBase::UpdatePreviousSelectable(engine::Object* selectable) { previousSelectable_ = selectable; }

// With alwaysFocusDefaultSelectable_ set, (true, false) goes to the default object, while (true,
// true) still returns to the previous one. If there is no previous one, the default is taken in
// either case.
void ScreenBase::UpdateSelection(bool selectPreviousSelectable, bool forcePreviousSelectable) {
  const bool mayBePrevious = !alwaysFocusDefaultSelectable_ || forcePreviousSelectable;
  engine::Object* selectable = mayBePrevious && selectPreviousSelectable ? previousSelectable_.get() : nullptr;
  if (!selectable) selectable = beginningForKeys();
  Manager()->SetCurrentSelectedGameObject(selectable);
}

engine::Object* ScreenBase::beginningForKeys() const { return defaultSelectablePair_.SameOrientationObject(); }

// --- orientation and kind of input, while it is open ---

void ScreenBase::OnEnterAddListeners() {
  ScreenAspectChangeDetector::OnOrientationChanged.add(base::method<&ScreenBase::UpdateOrientation>(this));
  // The listener only hears of later changes, and a closed screen doesn't listen, so the present
  // orientation is applied once by hand.
  UpdateOrientation(ScreenUtils::ScreenOrientation());
  InputController::OnInputTypeChanged.add(base::method<&ScreenBase::OnInputTypeChanged>(this));
  if (const InputController* input = InputController::Instance()) {
    OnInputTypeChanged(input->InputType(), input->InputType());
  }
}

void ScreenBase::OnExitRemoveListeners() {
  ScreenAspectChangeDetector::OnOrientationChanged.remove(base::method<&ScreenBase::UpdateOrientation>(this));
  InputController::OnInputTypeChanged.remove(base::method<&ScreenBase::OnInputTypeChanged>(this));
}

void ScreenBase::UpdateOrientation(ScreenOrientation) {
  for (const OrientationPair& pair : toggledByOrientationPairs_) {
    // Off comes before on, so an object that served both orientations would end up active.
    if (engine::Object* other = pair.DifferentOrientationObject()) other->setActive(false);
    if (engine::Object* same = pair.SameOrientationObject()) same->setActive(true);
  }
  for (const OrientationPair& pair : selectablePairs_) {
    engine::Object* other = pair.DifferentOrientationObject();
    if (!other) continue;
    if (engine::EventSystem::get().selected() == other) {
      Manager()->SetCurrentSelectedGameObject(pair.SameOrientationObject());
    }
    // The remembered object moves along too; otherwise the next UpdateSelection could return to
    // one that belongs to the other orientation.
    if (previousSelectable_.get() == other) UpdatePreviousSelectable(pair.SameOrientationObject());
  }
}

}  // namespace KTV
