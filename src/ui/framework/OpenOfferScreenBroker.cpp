/*
 * Flies the offer panel itself, not a copy, towards the offer screen and back. DoOpen notes the
 * panel's place and parent, opens the screen and lets the panel grow and vanish on the way;
 * DoClose brings it back to the noted place, restores its parent and releases it.
 */
#include "ui/framework/OpenOfferScreenBroker.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/offers/UIHomeOfferPanel.h"

namespace KTV {

constexpr float OPEN_DURATION = 0.4f, FADE_BACK_DURATION = 0.2f, LARGE = 1.4f;

static engine::Registered<OpenOfferScreenBroker> registered;

void OpenOfferScreenBroker::DoOpen(ScreenAnimated* fromScreen) {
  fromScreen_ = fromScreen;
  // Null if the offer was opened from another screen; the flight then heads for the target parent
  // instead.
  fromHomeScreen_ = dynamic_cast<UIHomeScreen*>(fromScreen);
  isValid_ = true;
  UIHomeOfferPanel& panel = *Obj();
  // Noted before the screen opens and the panel moves, as DoClose has no other way to find the
  // place again.
  originalPos_ = panel.object().worldPosition();
  originalParent_ = panel.object().parent();
  screenManager_->OpenScreen(openScreen_.get(), UIOfferScreenData(panel.OfferType(), panel.Offer()), true);
  const engine::UiRect& anchor = fromHomeScreen_ ? *fromHomeScreen_->HomeOfferContainerPos() : *objTargetParent_;
  Fly(engine::sequence()
          .insert(0, engine::tweenScale(panel.object(), LARGE, OPEN_DURATION))
          .insert(0, engine::tweenWorldPosition(panel.object(), anchor.object().worldPosition(), OPEN_DURATION))
          .insert(0, engine::tweenAlpha(panel.CanvasGroup(), 0, OPEN_DURATION)),
      {});
}

void OpenOfferScreenBroker::DoClose() {
  const engine::Sequence flight = engine::sequence();
  if (UIHomeOfferPanel* panel = Obj()) {
    const float duration = openScreen_->ScreenTweenAnimationInfo()->HideDurationPerItem();
    panel->CanvasGroup().setAlpha(0);
    // The panel travels back unseen and appears at the end: a duration of 0.5 starts the fade at
    // 0.3, one below 0.2 starts it at 0.
    flight.insert(0, engine::tweenWorldPosition(panel->object(), originalPos_, duration))
        .insert(0, engine::tweenScale(panel->object(), 1, duration))
        .insert(std::max(duration - FADE_BACK_DURATION, 0.0f),
                engine::tweenAlpha(panel->CanvasGroup(), 1, FADE_BACK_DURATION));
  }
  Fly(flight, [this] {
    // Done while Obj() still has the panel, so before Release.
    if (Obj() && originalParent_) Obj()->object().setParent(originalParent_.get());
    Release();
  });
  ScreenBrokerBase::DoClose();
}

void OpenOfferScreenBroker::Release() {
  ScreenBrokerBase::Release();
  isValid_ = false;
}

}  // namespace KTV
