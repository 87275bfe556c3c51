/*
 * Animates a button's scale and caption colour as its state changes, and plays its click sound.
 * The base button decides the state; doStateTransition turns it into a target scale and colour,
 * and the two Start methods tween there or jump at once. Pointer events also keep a shared record
 * of the hovered button, which onCanvasGroupChanged consults to tell a real hover from a stale
 * highlight.
 */
#include "ui/framework/TweenButton.h"

#include "engine/core/EnumNames.h"
#include "engine/core/InsteadOf.h"
#include "engine/ui/EventSystem.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputController.h"
#include "ui/framework/TweenButtonHoverInfo.h"

namespace KTV {

void describe(engine::Enum<TweenButtonSound>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<TweenButton>& type) {
  using T = TweenButton;
  type.base<engine::Button>();
  type.field("highlightedStateScale", &T::highlightedStateScale_);
  type.field("pressedStateScale", &T::pressedStateScale_);
  type.field("textObject", &T::textObject_);
  type.field("textObjectColorScheme", &T::textObjectColorScheme_);
  type.field("onClickSound", &T::onClickSound_);
}
static engine::Registered<TweenButton> registered;
static engine::InsteadOf<TweenButton, engine::Button> everywhere;

void TweenButton::onCreate() {
  Button::onCreate();
  // Every state's scale is a multiple of the scale the object has here, so a size given to it
  // later is lost at the next transition.
  initialScale_ = currentStateScale_ = object().scale();
}

void TweenButton::doStateTransition(State state, bool instant) {
  Button::doStateTransition(state, instant);
  engine::Vec3 scale = initialScale_;
  engine::Color color = textObjectColorScheme_.normal;
  switch (state) {
    case State::Normal:
      break;
    case State::Highlighted:
      // Factors apply to the initial scale, not the present one: from 1, a press during a hover
      // aims at 0.9, not at 1.1 * 0.9 = 0.99.
      scale = scale * (overrideHighlightScale ? OverrideHighlightStateScaleFactor : highlightedStateScale_);
      color = textObjectColorScheme_.highlighted;
      break;
    case State::Pressed:
      scale = scale * (overridePressedScale ? OverridePressedScaleFactor : pressedStateScale_);
      color = textObjectColorScheme_.pressed;
      break;
    // Selected changes only the caption; the scale returns to the initial one.
    case State::Selected:
      color = textObjectColorScheme_.selected;
      break;
    case State::Disabled:
      color = textObjectColorScheme_.disabled;
      break;
  }
  if (!object().isActive()) return;
  StartScaleTween(scale, instant);
  StartTextColorTween(color, instant);
}

void TweenButton::StartScaleTween(engine::Vec3 scale, bool instant) {
  // A tween already on its way to this scale goes on; restarting it would stretch the fade with
  // each repeated transition.
  if (!instant && scaleTweener_.running() && currentStateScale_ == scale) return;
  scaleTweener_.kill();
  currentStateScale_ = scale;
  if (instant) {
    object().setScale(scale);
  } else {
    scaleTweener_ =
        engine::tweenScale(object(), scale, colors().fadeDuration).unscaled(TimeController::DevIgnoreUITimeScale);
  }
}

void TweenButton::StartTextColorTween(engine::Color color, bool instant) {
  if (!textObject_) return;
  textColorTweener_.kill();
  if (instant) {
    textObject_->setColor(color);
  } else {
    textColorTweener_ =
        engine::tweenColor(*textObject_, color, colors().fadeDuration).unscaled(TimeController::DevIgnoreUITimeScale);
  }
}

void TweenButton::instantClearState() {
  Button::instantClearState();
  // Instant calls skip the check for a running tween, so this kills any tween and restores the
  // scale at once.
  StartScaleTween(initialScale_, true);
  StartTextColorTween(textObjectColorScheme_.normal, true);
}

// A tapped button doesn't stay selected.
void TweenButton::onPointerUp(engine::PointerEvent& event) {
  Button::onPointerUp(event);
  const InputController* input = InputController::Instance();
  // Without an input controller the input counts as touch or mouse. With other input types the
  // selection stays, as navigation starts from it.
  if (!input || InputController::IsTouchOrMouse(input->InputType())) engine::EventSystem::get().select(nullptr);
}

void TweenButton::onPointerEnter(engine::PointerEvent& event) {
  Button::onPointerEnter(event);
  if (tweenButtonHoverInfo_) tweenButtonHoverInfo_->SetHoveredButton(&object());
}

void TweenButton::onPointerExit(engine::PointerEvent& event) {
  Button::onPointerExit(event);
  if (tweenButtonHoverInfo_) tweenButtonHoverInfo_->SetHoveredButton(nullptr);
}

// What lit up under a finger while the screen took no input must not stay lit.
void TweenButton::onCanvasGroupChanged() {
  // Read before the base handles the change, to recognise the step from blocked to interactable.
  const bool wasInteractable = isInteractable();
  Button::onCanvasGroupChanged();
  const bool isHovered = tweenButtonHoverInfo_ && tweenButtonHoverInfo_->HoveredButton() == &object();
  if (wasInteractable || !isInteractable() || isHovered || state() != State::Highlighted) return;
  engine::PointerEvent left;
  // Calls the base and not the override, which would clear the hover record although it may name
  // another button by now.
  Button::onPointerExit(left);
}

void TweenButton::onPointerClick(engine::PointerEvent& event) {
  // The sound comes first because click handlers may close the screen or disable the button, and
  // PlayClickSound is silent for a button that is inactive or not interactable.
  PlayClickSound();
  Button::onPointerClick(event);
}

void TweenButton::onSubmit() {
  PlayClickSound();
  Button::onSubmit();
}

void TweenButton::PlayClickSound() {
  if (isActive() && isInteractable() && audioControllerBase_) audioControllerBase_->PlayUIClick(onClickSound_);
}

}  // namespace KTV
