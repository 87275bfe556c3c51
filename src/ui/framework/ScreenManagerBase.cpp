/*
 * Keeps the open screens in a stack whose last element is on top, and queues requests to open
 * while a popup is on top or a screen is moving. When a screen reports the end of its animation,
 * the queue is asked for the next request; after a close that leaves none, the uncovered screen
 * wakes. A closing screen leaves the stack at once but counts as moving until it reports. The back
 * key and changes of selection go to the top screen.
 */
#include "ui/framework/ScreenManagerBase.h"

#include "GCore/core/GCore.h"
#include "base/Log.h"
#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "game/framework/input/NavigationController.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIInstanceBase.h"

namespace KTV {

namespace {

// What a screen does on its way is its own business: if that fails, the others still open and close.
template <class Step>
void step(const ScreenBase& screen, Step run) {
  base::guarded("screen " + screen.object().name(), run);
}

void logError(const char* what, const ScreenBase& screen) {
  base::Log::error(engine::format(what, screen.object().name()));
}

}  // namespace

void describe(engine::Type<ScreenManagerBase>& type) {
  using T = ScreenManagerBase;
  type.field("survivesSceneLoads", &T::survivesSceneLoads_);
  type.field("defaultScreen", &T::defaultScreen_);
  type.field("isDefaultScreenAnimated", &T::isDefaultScreenAnimated_);
  type.field("uiInstance", &T::uiInstance_).required();
  type.field("mainCanvas", &T::mainCanvas_).fromChildren().required();
}

// --- its own life ---

void ScreenManagerBase::onCreate() {
  if (survivesSceneLoads_) object().keepAcrossLoads();
  // Comes before StartUp hands the instance to the screens, which find their manager through it.
  uiInstance_->Initialize(this);
  screens_.Find(object());
}

void ScreenManagerBase::onEnable() {
  InputController::OnInputTypeChanged.add(base::method<&ScreenManagerBase::OnInputTypeChanged>(this));
  NavigationController::OnSelectedObjectChanged.add(base::method<&ScreenManagerBase::OnSelectedObjectChanged>(this));
}

void ScreenManagerBase::onDisable() {
  InputController::OnInputTypeChanged.remove(base::method<&ScreenManagerBase::OnInputTypeChanged>(this));
  NavigationController::OnSelectedObjectChanged.remove(base::method<&ScreenManagerBase::OnSelectedObjectChanged>(this));
}

void ScreenManagerBase::onStart() { start(StartUp()); }

// Every screen is there for one frame, unseen, so that its layout has run before anybody looks at it. Drawing them
// would load the pictures of the whole game at once.
engine::Routine ScreenManagerBase::StartUp() {
  co_await engine::nextFrame();
  mainCanvas_->setVisible(false);
  screens_.SetActiveAll(true);
  screens_.InitializeAll(uiInstance_);
  co_await engine::nextFrame();
  screens_.SetActiveAll(false);
  mainCanvas_->setVisible(true);
  co_await engine::nextFrame();
  // Set before the default screen opens, so what runs during that opening already finds the
  // manager initialised.
  isInitialized_ = true;
  if (defaultScreen_) OpenScreen(defaultScreen_, {}, isDefaultScreenAnimated_);
}

void ScreenManagerBase::onFrame() { CheckForBackInput(); }

// --- questions ---

bool ScreenManagerBase::IsScreenOpen(const ScreenBase* screen) const {
  return std::find(openScreens_.begin(), openScreens_.end(), screen) != openScreens_.end();
}

bool ScreenManagerBase::IsScreenOnTop(const ScreenBase* screen) const { return screen && GetScreenOnTop() == screen; }

ScreenBase* ScreenManagerBase::GetScreenOnTop() const { return openScreens_.empty() ? nullptr : openScreens_.back(); }

bool ScreenManagerBase::IsAnyScreenAnimating() const {
  // Closing screens are no longer in openScreens_, so they need a list of their own to be counted.
  return !animatingClosingScreens_.empty() ||
         std::any_of(openScreens_.begin(), openScreens_.end(), [](ScreenBase* each) { return each->IsAnimating; });
}

// A popup on top holds requests back even when it stands still. With A open and popup P above it,
// a request for B waits until P has gone, and B then opens over A.
bool ScreenManagerBase::MustWait() const {
  return (!openScreens_.empty() && openScreens_.back()->IsPopup()) || IsAnyScreenAnimating();
}

// --- opening and closing ---

void ScreenManagerBase::OpenScreen(ScreenBase* screen, std::any screenData, bool isAnimated) {
  // Whether the screen is already open isn't asked for a queued request; that is settled when its
  // turn comes.
  if (MustWait()) return screensQueue_.AddLast(screen, std::move(screenData), isAnimated);
  if (IsScreenOpen(screen)) return logError("Screen {0} is already open", *screen);

  if (ScreenBase* covered = GetScreenOnTop()) {
    covered->UpdateInteractableState(false, false);
    step(*covered, [&] { covered->OnFocusLost(); });
  }
  // On the stack before any of its steps run, because IsOpen and IsScreenOnTop look there, and
  // input is only turned on for the top screen.
  openScreens_.push_back(screen);
  screen->IsAnimated = isAnimated;
  screen->IsAnimating = true;
  // OnEnter gets a reference to this call's own copy of the data, which is gone when OpenScreen
  // returns. A screen has to copy what it wants to keep, not store the pointer from DataAs.
  step(*screen, [&] { screen->OnEnter(screenData); });
  // One that found nothing to show may have closed itself.
  if (IsScreenOpen(screen)) step(*screen, [&] { screen->OnFocusGained(); });
  // Asked again, as OnFocusGained may have closed it too.
  if (IsScreenOpen(screen)) step(*screen, [&] { screen->PlayEnterAnimation(); });
}

void ScreenManagerBase::CloseScreen(ScreenBase* screen, bool isAnimated) {
  // One that still enters arrives first, so that all who wait for it hear of it.
  if (IsScreenOpen(screen) && screen->IsAnimating) {
    // Arriving would normally let the next request open, on top of the screen that is about to
    // close. The former value is put back afterwards, so a nested close doesn't lift the hold of
    // an outer one.
    const bool wasQueueHeld = std::exchange(isQueueHeld_, true);
    screen->CompleteAnimation();
    isQueueHeld_ = wasQueueHeld;
  }
  // This second look is needed because those who heard of the arrival may have closed the screen
  // themselves.
  if (!IsScreenOpen(screen)) return logError("Screen {0} is not open", *screen);
  // Off the stack before its last steps, so IsOpen is already false in OnFocusLost and OnExit.
  std::erase(openScreens_, screen);
  animatingClosingScreens_.push_back(screen);
  screen->IsAnimated = isAnimated;
  screen->IsAnimating = true;
  step(*screen, [&] { screen->OnFocusLost(); });
  step(*screen, [&] { screen->OnExit(); });
  // Without an animation the exit ends inside this call, and the next screen may have opened
  // before CloseScreen returns.
  step(*screen, [&] { screen->PlayExitAnimation(); });
}

void ScreenManagerBase::ToggleScreen(ScreenBase* previousScreen, ScreenBase* newScreen, std::any screenData,
                                     bool isAnimated) {
  // Queued before the close, because a close without animation looks at the queue before
  // CloseScreen returns. Added later, the request would miss that moment and the screen below
  // would wake instead.
  screensQueue_.AddFirst(newScreen, std::move(screenData), isAnimated);
  CloseScreen(previousScreen, isAnimated);
}

// True when a request opened or has to wait on, in its place: rewards are seen in the order in which they were given.
// Those for a screen that is open by now are dropped: a covered screen must not wait for them.
bool ScreenManagerBase::TryOpenScreenFromQueue() {
  // With A already open and the queue holding A, then B, the first round drops A with a logged
  // error and the second opens B. The answer is false only when the queue runs out without opening
  // anything.
  while (screensQueue_.Count() > 0) {
    if (MustWait()) return true;
    ScreenManagerQueue::Request request = screensQueue_.RemoveFirst();
    // Has to be asked before OpenScreen, after which the screen could be open in either case.
    const bool isDropped = IsScreenOpen(request.screen);
    OpenScreen(request.screen, std::move(request.data), request.isAnimated);
    if (!isDropped) return true;
  }
  return false;
}

// While an earlier call is still waiting or closing, this one is refused, and its onComplete is
// never called.
bool ScreenManagerBase::CloseAllScreensAndClearQueue(Action onComplete) {
  if (isClosingAllScreens_) return false;
  isClosingAllScreens_ = true;
  screensQueue_.ClearQueue();
  if (IsAnyScreenAnimating()) {
    start(CloseAllScreensOnceStill(std::move(onComplete)));
  } else {
    CloseAllScreensAndClearQueueInstant(onComplete);
  }
  return true;
}

engine::Routine ScreenManagerBase::CloseAllScreensOnceStill(Action onComplete) {
  co_await engine::waitWhile([this] { return IsAnyScreenAnimating(); });
  CloseAllScreensAndClearQueueInstant(onComplete);
}

// Each close takes the top off the stack at once, so the loop doesn't wait for the exit
// animations, and some may still be running when onComplete is called.
void ScreenManagerBase::CloseAllScreensAndClearQueueInstant(const Action& onComplete) {
  while (ScreenBase* top = GetScreenOnTop()) CloseScreen(top, true);
  // Cleared first, so onComplete may itself ask for all screens to be closed again.
  isClosingAllScreens_ = false;
  if (onComplete) onComplete();
}

// --- what the screens report ---

void ScreenManagerBase::TriggerOnOpenScreenAnimationStarted(ScreenBase* screen) {
  OnOpenScreenAnimationStarted.raise(screen);
}

void ScreenManagerBase::TriggerOnOpenScreenAnimationEnded(ScreenBase* screen) {
  if (isClosingAllScreens_) screen->UpdateInteractableState(false, false);  // a tap would come between
  OnOpenScreenAnimationEnded.raise(screen);
  if (!isQueueHeld_) TryOpenScreenFromQueue();
}

void ScreenManagerBase::TriggerOnCloseScreenAnimationStarted(ScreenBase* screen) {
  OnCloseScreenAnimationStarted.raise(screen);
}

void ScreenManagerBase::TriggerOnCloseScreenAnimationEnded(ScreenBase* screen) {
  // Taken off the list before the queue is asked, or MustWait would still count this screen as
  // moving.
  std::erase(animatingClosingScreens_, screen);
  OnCloseScreenAnimationEnded.raise(screen);
  // The selection may lie on the screen that has just gone. It is cleared before the top screen
  // wakes, since waking sets a new one.
  engine::EventSystem::get().select(nullptr);
  // If a request opened or still waits, the screen below stays covered; while everything is
  // closing, it shouldn't wake just to be closed.
  if (TryOpenScreenFromQueue() || isClosingAllScreens_) return;
  if (ScreenBase* top = GetScreenOnTop()) {
    top->UpdateInteractableState(true, true);
    step(*top, [&] { top->OnFocusGained(); });
  }
}

// --- keys ---

void ScreenManagerBase::CheckForBackInput() {
  ScreenBase* top = GetScreenOnTop();
  // A top screen that isn't interactable, for instance while it enters, ignores the back key.
  if (!top || !top->IsInteractable()) return;
  const InputController* input = InputController::Instance();
  if (!input || !input->HasBackInput()) return;
  if (kvlib::GCore::exists() && !kvlib::GCore::get().isBackActionEnabled()) return;  // an advert is shown
  top->PerformBack();
}

void ScreenManagerBase::OnInputTypeChanged(InputType previous, InputType current) {
  ScreenBase* top = GetScreenOnTop();
  if (!top) return;
  if (InputController::IsTouchOrMouse(previous) && InputController::IsKeyboardOrController(current)) {
    // Forced, so that keys resume at the last object even on a screen that otherwise favours its
    // default one.
    if (top->IsInteractable()) top->UpdateSelection(true, true);
  } else if (InputController::IsKeyboardOrController(previous) && InputController::IsTouchOrMouse(current)) {
    engine::EventSystem::get().select(nullptr);
  }
}

void ScreenManagerBase::OnSelectedObjectChanged(engine::Object*, engine::Object* current) {
  ScreenBase* top = GetScreenOnTop();
  // A cleared selection arrives as null and is passed over, so the remembered object survives a
  // spell of touch or mouse input.
  if (!top || !current) return;
  // This comes a frame late: the screen on which it was selected may have closed meanwhile.
  const auto* screen = current->getInParents<ScreenBase>();
  // An object that belongs to no screen is remembered for the top one as well.
  if (!screen || screen->IsOpen()) top->UpdatePreviousSelectable(current);
}

engine::Object* ScreenManagerBase::CurrentSelectedGameObject() const { return engine::EventSystem::get().selected(); }

void ScreenManagerBase::SetCurrentSelectedGameObject(engine::Object* object) {
  ScreenBase* top = GetScreenOnTop();
  if (!top) return;
  const InputController* input = InputController::Instance();
  if (input && InputController::IsKeyboardOrController(input->InputType()) && top->IsInteractable()) {
    engine::EventSystem::get().select(object);
  } else {
    // With a pointer in use, or while the top screen can't take input, the object is only
    // remembered; UpdateSelection can pick it up later.
    top->UpdatePreviousSelectable(object);
  }
}

}  // namespace KTV
