/*
 * Carries a chest from where it stands into the screen that opens it, and changes the screens in
 * mid-jump. Three ways in set the state of the flight and then call Open; DoOpen moves the chest
 * to the transition canvas and plays its jump. The figure's animation drives the rest: its start
 * begins the first scaling, its jump event calls ChangeScreens, and its end calls OnArrived, which
 * puts the chest under its target as soon as no screen moves. Closing fades the figure out and
 * then releases the chest to its pool.
 */
#include "ui/framework/OpenChestScreenBroker.h"

#include "GCore/core/EndLevelResult.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

namespace {

// The first three are scales of the chest's figure, not of the object that holds it; the last is a
// duration.
constexpr float IN_SLOT = 0.52f, OPENED = 0.9f, UP_CLOSE = 1.5f, COLOR_DURATION = 0.1f;

}  // namespace

void describe(engine::Type<OpenChestScreenBroker>& type) {
  using T = OpenChestScreenBroker;
  // The handlers recognise a jump by comparing with these three names, which is why content has to
  // give them; the sounds are optional.
  type.field("jumpClosedAnimaitonName", &T::jumpClosedAnimaitonName_).required();
  type.field("jumpUpAnimaitonName", &T::jumpUpAnimaitonName_).required();
  type.field("jumpStartEvent", &T::jumpStartEvent_).required();
  type.field("chestJumpSound", &T::chestJumpSound_);
  type.field("openChestSound", &T::openChestSound_);
}
static engine::Registered<OpenChestScreenBroker> registered;

// --- ways in ---

bool OpenChestScreenBroker::OpenScreenWithOpenedChest(ScreenManagerBase* manager, ScreenAnimated* fromScreen,
                                                      ScreenAnimated* openScreen, ScreenAnimated* closeScreen,
                                                      engine::UiRect* objTargetParent, UIChestObject* chest,
                                                      std::shared_ptr<kvlib::ChestOpenResult> chestOpenResult) {
  // Also refused while a chest still stands in the same open screen. The refused chest goes to the
  // pool here, so the caller must not use it after false; the other two ways in return false and
  // leave the chest alone.
  if (IsBusy() || (Obj() && manager->IsScreenOpen(openScreen))) {
    PoolManager::Despawn(chest->object());
    return false;
  }
  isEventsChest_ = false;
  // Makes the first scaling end at OPENED instead of IN_SLOT.
  chestOpened_ = true;
  ChestOpenResult = std::move(chestOpenResult);
  onChangeScreenCB_ = nullptr;
  PlaySound(openChestSound_);
  return Open(manager, fromScreen, openScreen, closeScreen, objTargetParent, chest);
}

bool OpenChestScreenBroker::OpenScreenWithHalfAnimation(ScreenManagerBase* manager, ScreenAnimated* fromScreen,
                                                        ScreenAnimated* openScreen, ScreenAnimated* closeScreen,
                                                        engine::UiRect* objTargetParent, UIChestObject* chest,
                                                        Action onChangeScreenCB,
                                                        std::shared_ptr<kvlib::EndLevelResult> endLevelResult) {
  // Checked before anything is stored, since the fields below still belong to the flight that is
  // under way.
  if (IsBusy()) return false;
  endLevelResult_ = std::move(endLevelResult);
  isEventsChest_ = false;
  chestOpened_ = false;
  // DoOpen uses this name up, so it has to be set again for another such flight.
  overrideAnimationName_ = jumpUpAnimaitonName_;
  onChangeScreenCB_ = std::move(onChangeScreenCB);
  PlaySound(chestJumpSound_);
  return Open(manager, fromScreen, openScreen, closeScreen, objTargetParent, chest);
}

bool OpenChestScreenBroker::OpenScreenWithClosedChest(ScreenManagerBase* manager, ScreenAnimated* fromScreen,
                                                      ScreenAnimated* openScreen, ScreenAnimated* closeScreen,
                                                      engine::UiRect* objTargetParent, UIChestObject* chest,
                                                      Action onChangeScreenCB, bool isEventsChest) {
  if (IsBusy()) return false;
  endLevelResult_ = nullptr;
  isEventsChest_ = isEventsChest;
  chestOpened_ = false;
  onChangeScreenCB_ = std::move(onChangeScreenCB);
  PlaySound(chestJumpSound_);
  return Open(manager, fromScreen, openScreen, closeScreen, objTargetParent, chest);
}

void OpenChestScreenBroker::PlaySound(const std::string& sound) const {
  if (ac_) ac_->PlayUISound(sound);
}

bool OpenChestScreenBroker::HadChestAtTempSlot() {
  // Without a level result the answer is false, and the old rarity and tier keep the values they
  // had.
  return endLevelResult_ && endLevelResult_->hadChestAtTempSlot(oldTempSlotRarity_, oldTempSlotTier_);
}

// --- the flight ---

void OpenChestScreenBroker::DoOpen(ScreenAnimated* fromScreen) {
  fromScreen_ = fromScreen;
  fromScreen->UpdateInteractableState(false, false);
  // Tells OnArrived whether the jump has already changed the screens.
  areScreensChanged_ = false;
  // The handlers have to be in place before the jump is played below, or its start could be
  // missed.
  Listen(true);
  UIChestObject& chest = *Obj();
  engine::Object& canvas = uiInstanceMain_->Manager()->ChestTransitionCanvas()->object();
  chest.object().setParent(&canvas);
  // It stays as large as it is seen, but from now on its figure is measured like in the place where it will stand.
  const float before = chest.object().scale().x;
  // World scales are divided to get a scale local to the canvas: a target at 0.5 on a canvas at
  // 0.25 gives 2.
  const float there = objTargetParent_->object().worldScale().x / canvas.worldScale().x;
  chest.object().setScale(there);
  engine::Object& figure = chest.SkeletonGraphic().object();
  // Makes up for the new scale of the parent. With before 1, there 0.5 and a figure at 0.8, the
  // figure becomes 1.6, and 1.6 * 0.5 is the 0.8 seen until now.
  figure.setScale(figure.scale().x * before / there);
  // For this flight only, also if it is cut short.
  const std::string instead = std::exchange(overrideAnimationName_, {});
  // A name of nothing but spaces counts as no override.
  const bool isOverridden = instead.find_first_not_of(' ') != std::string::npos;
  chest.PlayJumpAnimationWithEndPos(isOverridden ? instead : jumpClosedAnimaitonName_,
                                    objTargetParent_->object().worldPosition(), !isOverridden, isOverridden,
                                    [this] { OnArrived(); });
}

void OpenChestScreenBroker::OnAnimationStarted(engine::TrackEntry& entry) {
  // The upward jump gets no first scaling; its figure is scaled only from ChangeScreens on.
  if (!Obj() || entry.name() != jumpClosedAnimaitonName_) return;
  engine::Skeleton& graphic = Obj()->SkeletonGraphic();
  const float duration = Obj()->JumpAnimationEventTimes().start;
  // Scaling lasts until the take-off. The colour is quicker but never outlasts it: a take-off at
  // 0.3 gives it 0.1, one at 0.05 gives it 0.05.
  tween_ = engine::sequence()
               .insert(0, engine::tweenScale(graphic.object(), chestOpened_ ? OPENED : IN_SLOT, duration))
               .insert(0, engine::tweenColor(graphic, engine::Color(), std::min(duration, COLOR_DURATION)))
               .unscaled(TimeController::DevIgnoreUITimeScale);
}

void OpenChestScreenBroker::OnAnimationEvent(engine::TrackEntry& entry, const std::string& event) {
  // Both kinds of jump count here, unlike in OnAnimationStarted, because either one has to change
  // the screens.
  const bool isJump = entry.name() == jumpClosedAnimaitonName_ || entry.name() == jumpUpAnimaitonName_;
  if (Obj() && isJump && event == jumpStartEvent_) ChangeScreens();
}

void OpenChestScreenBroker::ChangeScreens() {
  // Set before any screen is touched, so that OnArrived does not change them a second time.
  areScreensChanged_ = true;
  // The take-off's tween scales the same figure as the one started below, so it has to go first.
  ReleaseTween();
  if (closeScreen_ && !screenManager_->IsScreenOpen(closeScreen_.get())) closeScreen_ = nullptr;  // he has left it
  // With whatever he opened above it while the server took its time: it would stay below all others, out of his reach.
  while (closeScreen_ && screenManager_->IsScreenOpen(closeScreen_.get())) {
    // Closes from the top down until closeScreen_ itself is closed. If it was not open to begin
    // with, it was set to null above and nothing is closed.
    screenManager_->CloseScreen(screenManager_->GetScreenOnTop(), true);
  }
  // This broker is the screen's data, through which the screen can reach the chest and its result.
  screenManager_->OpenScreen(openScreen_.get(), this, true);
  if (onChangeScreenCB_) onChangeScreenCB_();
  // The opened screen or the callback may have let the chest go, and then there is no figure left
  // to scale.
  if (!Obj()) return;
  const bool isUpClose =
      openScreen_ == static_cast<ScreenAnimated*>(uiInstanceMain_->Screens().Get<UIOpenChestScreen>());
  const UIChestObject::EventTimes& times = Obj()->JumpAnimationEventTimes();
  // Takes the rest of the jump: with start 0.3 and end 1.1 the scaling lasts 0.8. When it is done
  // the figure has nothing more to tell, so the handlers are removed.
  tween_ =
      engine::tweenScale(Obj()->SkeletonGraphic().object(), isUpClose ? UP_CLOSE : IN_SLOT, times.end - times.start)
          .unscaled(TimeController::DevIgnoreUITimeScale)
          .onComplete([this] { Listen(false); });
}

void OpenChestScreenBroker::OnArrived() {
  if (!areScreensChanged_) ChangeScreens();  // a figure whose jump says nothing must not keep the player here
  ReparentWhenIdle();
  // Other kinds of screen are not told about the arrival.
  auto* screen = dynamic_cast<UIBaseMainScreen*>(openScreen_.get());
  if (screen) screen->OnCustomBrokerAnimationComplete();
}

void OpenChestScreenBroker::ReparentWhenIdle() {
  if (!Obj() || !objTargetParent_) return;
  // While a screen still moves or waits in the queue the chest stays on the transition canvas, and
  // this method is called again later. The checks above are repeated then, as the chest or its
  // target may have gone in the meantime.
  if (uiInstanceMain_->Manager()->IsAnyScreenAnimating() || screenManager_->IsScreenEnqueued(openScreen_.get())) {
    TimeController::ExecuteDelayedAction(this, base::method<&OpenChestScreenBroker::ReparentWhenIdle>(this));
  } else if (screenManager_->IsScreenOpen(openScreen_.get())) {
    Obj()->object().setParent(&objTargetParent_->object());
  } else {
    Release();  // somebody has closed all screens meanwhile
  }
}

void OpenChestScreenBroker::Listen(bool listens) {
  if (!Obj()) return;
  engine::Tracks& tracks = Obj()->SkeletonGraphic().tracks();
  // Removing comes first in both cases, so listening twice does not leave a handler registered
  // twice.
  tracks.start.remove(base::method<&OpenChestScreenBroker::OnAnimationStarted>(this));
  tracks.event.remove(base::method<&OpenChestScreenBroker::OnAnimationEvent>(this));
  if (!listens) return;
  tracks.start.add(base::method<&OpenChestScreenBroker::OnAnimationStarted>(this));
  tracks.event.add(base::method<&OpenChestScreenBroker::OnAnimationEvent>(this));
}

void OpenChestScreenBroker::RemoveEventOnAnimationComplete() { Listen(false); }

// --- and back ---

void OpenChestScreenBroker::DoClose() {
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  // The slots are reloaded only if the home screen is open at this moment.
  if (uiInstanceMain_->Manager()->IsScreenOpen(home)) {
    home->ReloadSlotsData();
    home->SpecialOfferHandler();
  }
  if (Obj()) {
    const float duration = openScreen_->ScreenTweenAnimationInfo()->HideDurationPerItem();
    // The fade leaves the pooled figure invisible; ReleaseWithoutClose, reached through Release,
    // gives it its colour back.
    tween_ = engine::tweenColor(Obj()->SkeletonGraphic(), engine::Color().withAlpha(0), duration)
                 .unscaled(TimeController::DevIgnoreUITimeScale)
                 .onComplete([this] { Release(); });
  }
  ScreenBrokerBase::DoClose();
}

// Gives the chest back without the base's Release, and does nothing to the chest if there is none.
// ChestOpenResult and the level result are kept.
void OpenChestScreenBroker::ReleaseWithoutClose() {
  fromScreen_ = nullptr;
  isEventsChest_ = false;
  UIChestObject* chest = Obj();
  if (!chest) return;
  // Needs the chest still at hand. Otherwise a figure taken from the pool again would go on
  // calling this broker.
  Listen(false);
  chest->SkeletonGraphic().setColor(engine::Color());
  PoolManager::Despawn(chest->object());
}

// The chest is despawned before the base's Release runs, because ReleaseWithoutClose finds it
// through Obj().
void OpenChestScreenBroker::Release() {
  ReleaseWithoutClose();
  ScreenBrokerBase::Release();
}

}  // namespace KTV
