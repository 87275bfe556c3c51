/*
 * Darkens the main canvas and the status bar through their canvas groups, sets chosen objects free
 * of that through groups that ignore their parents, and puts a tap arrow beside the target.
 * Highlight does the dimming and calls raise, at once or after the delay; a click on a highlighted
 * button or trigger leads to CompleteHighlight, which undoes everything through AbandonHighlight
 * and then tells the caller. Lifted groups are remembered in lifted_ and go back to normal when
 * the canvases have faded in again, or when the next highlight begins.
 */
#include "ui/level/tutorial/TutorialCanvasGroupHighlighter.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

void describe(engine::Type<TutorialHighlight>& type) {
  using T = TutorialHighlight;
  type.field("tapArrowParentTransform", &T::tapArrowParentTransform);
  type.field("tapArrowTargetUiRect", &T::tapArrowTargetUiRect);
  type.field("tutorialTapArrowOrientation", &T::tutorialTapArrowOrientation);
  type.field("highlightObjects", &T::highlightObjects);
  type.field("highlightButtons", &T::highlightButtons);
  type.field("highlightEventTriggers", &T::highlightEventTriggers);
  type.field("disabledComponents", &T::disabledComponents);
  type.field("maskingSpriteRenderer", &T::maskingSpriteRenderer);
  type.field("hasMapOverlay", &T::hasMapOverlay);
}
void describe(engine::Type<TutorialCanvasGroupHighlighter>& type) {
  using T = TutorialCanvasGroupHighlighter;
  type.field("mainCanvas", &T::mainCanvas_).fromOwnObject().required();
  type.field("tutorialTapArrowPrefab", &T::tutorialTapArrowPrefab_).required();
  type.field("tutorialControllers", &T::tutorialControllers_).fromChildren();
}
static engine::Registered<TutorialCanvasGroupHighlighter> registered;
static engine::Registered<TutorialCanvasGroupHighlighterInfo> registeredInfo;

namespace {

constexpr float LIFTED_FADE_DURATION = 0.3f;
constexpr float REACH = 1.2f;  // of what is pointed at; a button shrinks while it is pressed

engine::Tween onUiClock(engine::Tween tween) { return tween.unscaled(TimeController::DevIgnoreUITimeScale); }

engine::CanvasGroup& groupOf(engine::Object& object) {
  engine::CanvasGroup* own = object.get<engine::CanvasGroup>();
  return own ? *own : object.add<engine::CanvasGroup>();
}

}  // namespace

void TutorialCanvasGroupHighlighter::onCreate() { tutorialCanvasGroupHighlighterInfo_->Initialize(this); }

void TutorialCanvasGroupHighlighter::onStart() {
  TimeController::ExecuteDelayedAction(this, [this] {
    for (TutorialController* tutorial : tutorialControllers_) deepLinkController_->AddTutorialController(tutorial);
  });
}

void TutorialCanvasGroupHighlighter::onDestroy() {
  showMainCanvasGroupTweener_.kill();
  maskingSpriteRendererFadeTweener_.kill();
}

void TutorialCanvasGroupHighlighter::Highlight(const TutorialHighlight& highlight, Action onHighlightComplete,
                                               float delay, bool animated) {
  // Comes before all else: it clears highlight_ and the callback, and turns the earlier
  // highlight's components back on, so that one named in both highlights ends up off.
  AbandonHighlight();
  dimMainCanvas(delay);
  highlight_ = highlight;
  onHighlightComplete_ = std::move(onHighlightComplete);
  // During the delay the canvases already refuse taps, while their fade, the lifting and the arrow
  // wait for its end.
  if (delay > 0) {
    raise_ = onUiClock(engine::callAfter(delay, [this, animated] { raise(animated); }).owner(*this));
  } else {
    raise(animated);
  }
  for (engine::Component* component : highlight_.disabledComponents) component->setEnabled(false);
  if (engine::Sprite* mask = highlight_.maskingSpriteRenderer) {
    // The earlier highlight may be fading this same mask out, and at its end would switch the
    // object off.
    maskingSpriteRendererFadeTweener_.kill();
    mask->object().setActive(true);
    maskingSpriteRendererFadeTweener_ =
        onUiClock(engine::tweenAlpha(*mask, MASKING_SPRITE_RENDERER_ALPHA, MAIN_CANVAS_FADE_DURATION).delay(delay));
  }
}

void TutorialCanvasGroupHighlighter::dimMainCanvas(float delay) {
  mainCanvasGroup_ = &groupOf(mainCanvas_->object());
  statusCanvasGroup_ = &groupOf(uiInstancePlayerStatus_->Manager()->MainCanvas()->object());
  showMainCanvasGroupTweener_.kill();  // on its way back from an earlier highlight: it turns round where it is
  // The killed tween can no longer do this at its end, so what the last highlight lifted would
  // stay above the dimming.
  resetLifted();
  setInteractable(false);
  showMainCanvasGroupTweener_ = fadeCanvases(MAIN_CANVAS_FADE_ALPHA).delay(delay);
  uIInstanceMain_->UpdateChestsAlpha(MAIN_CANVAS_FADE_ALPHA, MAIN_CANVAS_FADE_DURATION);
}

engine::Tween TutorialCanvasGroupHighlighter::fadeCanvases(float alpha) {
  // The main group's alpha is the start for both: caught at 0.7 on the way back, they go from 0.7
  // to 0.4 together.
  return onUiClock(engine::tween<float>(
      *this, [this] { return mainCanvasGroup_->alpha(); },
      [this](float value) {
        mainCanvasGroup_->setAlpha(value);
        statusCanvasGroup_->setAlpha(value);
      },
      alpha, MAIN_CANVAS_FADE_DURATION));
}

void TutorialCanvasGroupHighlighter::setInteractable(bool interactable) {
  mainCanvasGroup_->setInteractable(interactable);
  statusCanvasGroup_->setInteractable(interactable);
}

// Buttons are lifted to take taps, other objects only to be seen. Triggers get a listener but are
// not lifted by their loop.
void TutorialCanvasGroupHighlighter::raise(bool animated) {
  TutorialTapArrow& arrow = PoolManager::Spawn(*tutorialTapArrowPrefab_);
  tutorialTapArrow_ = &arrow;
  arrow.Show(*highlight_.tapArrowParentTransform, *highlight_.tapArrowTargetUiRect,
             highlight_.tutorialTapArrowOrientation);
  std::vector<engine::Object*> buttons;
  for (TweenButton* button : highlight_.highlightButtons) {
    buttons.push_back(&button->object());
    lift(button->object(), true);
    widen(button->object());
    button->clicked().add(base::method<&TutorialCanvasGroupHighlighter::CompleteHighlight>(this));
  }
  for (engine::Object* object : highlight_.highlightObjects) {
    // Lifting it a second time with false would take the taps away from the button.
    if (std::find(buttons.begin(), buttons.end(), object) != buttons.end()) continue;
    engine::CanvasGroup& group = lift(*object, false);
    if (!animated) continue;
    // Starts as dark as the canvas around it, so the object brightens from 0.4 to 1 instead of
    // jumping.
    group.setAlpha(MAIN_CANVAS_FADE_ALPHA);
    onUiClock(engine::tweenAlpha(group, 1, LIFTED_FADE_DURATION));
  }
  for (engine::EventTrigger* trigger : highlight_.highlightEventTriggers) {
    trigger->on(engine::EventTrigger::Kind::Click)
        .add(base::method<&TutorialCanvasGroupHighlighter::onTriggerClick>(this));
  }
}

// Where the arrow points at more than the button, all of that is the button: a chest counts like the word below it.
void TutorialCanvasGroupHighlighter::widen(engine::Object& button) {
  const engine::UiRect& target = *highlight_.tapArrowTargetUiRect;
  // Works only when the target is an ancestor of the button. If it is the button itself or lies
  // elsewhere, the walk ends at null and nothing is added.
  const engine::Object* above = button.parent();
  while (above && above != &target.object()) above = above->parent();
  if (!above) return;
  engine::Object& reach = button.addChild("Reach");
  reach.add<engine::Image>().setColor({0, 0, 0, 0});
  engine::UiRect& area = engine::UiRect::of(reach);
  area.setAnchors({0.5f, 0.5f});
  // A target of 200 by 100 gets an area of 240 by 120.
  area.setSize(target.size() * REACH);
  const engine::Vec2 centre = target.worldCentre();
  reach.setWorldPosition({centre.x, centre.y, button.worldPosition().z});
  widened_.emplace_back(&reach);
}

engine::CanvasGroup& TutorialCanvasGroupHighlighter::lift(engine::Object& object, bool interactable) {
  engine::CanvasGroup& group = groupOf(object);
  // resetLifted switches the group off, so a reused one has to be switched on again.
  group.setEnabled(true);
  // Without this the canvas's alpha of 0.4 and its refusal of taps would hold for the object too.
  group.setIgnoresParents(true);
  group.setInteractable(interactable);
  group.setAlpha(1);
  lifted_.push_back(&group);
  return group;
}

void TutorialCanvasGroupHighlighter::CompleteHighlight() {
  // Without an arrow there is nothing to complete, so a call during the delay or after the
  // highlight is over does nothing.
  if (!tutorialTapArrow_) return;
  // Taken out first because AbandonHighlight empties it, and called last so that the callback can
  // start the next highlight or StayDark without being undone.
  const Action done = std::exchange(onHighlightComplete_, {});
  AbandonHighlight();
  if (done) done();
}

void TutorialCanvasGroupHighlighter::StayDark() {
  // After a completed highlight no arrow is left, so this flag is what lets AbandonHighlight past
  // its first check.
  staysDark_ = true;
  // This also drops the resetLifted at the end of that fade, so the lifted objects stay bright
  // until the screens come back.
  showMainCanvasGroupTweener_.kill();
  showMainCanvasGroupTweener_ = fadeCanvases(MAIN_CANVAS_FADE_ALPHA);
  uIInstanceMain_->UpdateChestsAlpha(MAIN_CANVAS_FADE_ALPHA, MAIN_CANVAS_FADE_DURATION);
}

void TutorialCanvasGroupHighlighter::AbandonHighlight() {
  if (!tutorialTapArrow_ && !raise_ && !staysDark_) return;
  staysDark_ = false;
  raise_.kill();
  if (TutorialTapArrow* arrow = std::exchange(tutorialTapArrow_, {}).get()) arrow->Hide();
  // They stay lifted until the fade is over, but take no second tap meanwhile.
  for (engine::CanvasGroup* group : lifted_) group->setInteractable(false);
  for (const auto& reach : std::exchange(widened_, {})) {
    if (reach) reach->destroy();
  }
  const TutorialHighlight over = std::exchange(highlight_, {});
  for (TweenButton* button : over.highlightButtons) {
    button->clicked().remove(base::method<&TutorialCanvasGroupHighlighter::CompleteHighlight>(this));
  }
  for (engine::EventTrigger* trigger : over.highlightEventTriggers) {
    trigger->on(engine::EventTrigger::Kind::Click)
        .remove(base::method<&TutorialCanvasGroupHighlighter::onTriggerClick>(this));
  }
  for (engine::Component* component : over.disabledComponents) component->setEnabled(true);
  if (engine::Sprite* mask = over.maskingSpriteRenderer) {
    maskingSpriteRendererFadeTweener_.kill();
    maskingSpriteRendererFadeTweener_ = onUiClock(engine::tweenAlpha(*mask, 0, MAIN_CANVAS_FADE_DURATION));
    // The sprite itself is captured, as highlight_ is already empty.
    maskingSpriteRendererFadeTweener_.onComplete([mask] { mask->object().setActive(false); });
  }
  onHighlightComplete_ = {};
  showMainCanvas();
}

void TutorialCanvasGroupHighlighter::showMainCanvas() {
  showMainCanvasGroupTweener_.kill();
  setInteractable(true);
  showMainCanvasGroupTweener_ = fadeCanvases(1);
  // Done earlier, with the canvas still dark, the lifted objects would drop to its alpha and
  // brighten again.
  showMainCanvasGroupTweener_.onComplete([this] { resetLifted(); });
  // Those of a screen that is left fade out with it.
  if (uIInstanceMain_->Screens().Get<UIHomeScreen>()->IsOpen())
    uIInstanceMain_->UpdateChestsAlpha(1, MAIN_CANVAS_FADE_DURATION);
}

void TutorialCanvasGroupHighlighter::resetLifted() {
  for (engine::CanvasGroup* group : std::exchange(lifted_, {})) {
    group->setIgnoresParents(false);
    group->setInteractable(true);
    group->setAlpha(1);
    group->setEnabled(false);
  }
}

}  // namespace KTV
