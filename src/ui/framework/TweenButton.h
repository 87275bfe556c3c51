/*
 * Declares a button that layers scale, caption colour and sound over the engine's button. The
 * overrides call the base and then add their effect, except for clicks, where the sound goes
 * first. Scale and colour have a tween each, so that one can be replaced without stopping the
 * other.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/Types.h"

namespace KTV {

// The game's button: it grows under the pointer, shrinks when pressed, colours its caption and clicks.
class TweenButton : public engine::Button {
 public:
  TweenButtonSound OnClickSound() const { return onClickSound_; }

  // While a flag is set, the factor beside it replaces the one from content. A change shows at the
  // next transition, not at once.
  bool overrideHighlightScale = false;
  float OverrideHighlightStateScaleFactor = 1;
  bool overridePressedScale = false;
  float OverridePressedScaleFactor = 1;

  void doStateTransition(State state, bool instant) override;
  void instantClearState() override;
  void onPointerEnter(engine::PointerEvent& event) override;
  void onPointerExit(engine::PointerEvent& event) override;
  void onPointerUp(engine::PointerEvent& event) override;
  void onCanvasGroupChanged() override;
  void onPointerClick(engine::PointerEvent& event) override;
  void onSubmit() override;
  void onCreate() override;

 protected:
  friend void describe(engine::Type<TweenButton>& type);
  virtual void StartScaleTween(engine::Vec3 scale, bool instant);
  virtual void PlayClickSound();

  // With none, clicks are silent.
  engine::Only<AudioControllerBase> audioControllerBase_;

 private:
  void StartTextColorTween(engine::Color color, bool instant);

  float highlightedStateScale_ = 1.1f;
  float pressedStateScale_ = 0.9f;
  engine::Graphic* textObject_ = nullptr;  // may be none
  engine::ColorBlock textObjectColorScheme_;
  TweenButtonSound onClickSound_ = TweenButtonSound::Click;
  // May be none; then nothing counts as hovered, and a highlight left from a blocked time is
  // dropped.
  engine::Only<TweenButtonHoverInfo> tweenButtonHoverInfo_;
  engine::Tween scaleTweener_, textColorTweener_;
  engine::Vec3 initialScale_{1, 1, 1};
  // The scale last aimed for, which the object reaches only when the tween ends.
  engine::Vec3 currentStateScale_{1, 1, 1};
};
void describe(engine::Type<TweenButton>& type);

}  // namespace KTV
