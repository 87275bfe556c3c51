#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "engine/ui/EventTrigger.h"
#include "ui/level/tutorial/TutorialHighlight.h"

namespace KTV {

class TutorialCanvasGroupHighlighterInfo;

// Dims the screens of the hub and lifts out of them what the player shall tap. One at a time.
class TutorialCanvasGroupHighlighter : public engine::Component {
 public:
  static constexpr float MAIN_CANVAS_FADE_ALPHA = 0.4f;
  static constexpr float MAIN_CANVAS_FADE_DURATION = 0.2f;
  static constexpr float MASKING_SPRITE_RENDERER_ALPHA = 0.6f;

  void Highlight(const TutorialHighlight& highlight, Action onHighlightComplete, float delay, bool animated);
  void CompleteHighlight();
  void StayDark();          // after a tap that still waits for its answer: until the next highlight, or until abandoned
  void AbandonHighlight();  // the same without a word to whoever asked for it
  bool IsHighlightDisabled() const { return isHighlightDisabled_; }
  void SetIsHighlightDisabled(bool disabled) { isHighlightDisabled_ = disabled; }

  void onCreate() override;
  void onStart() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<TutorialCanvasGroupHighlighter>& type);
  void dimMainCanvas(float delay);
  engine::Tween fadeCanvases(float alpha);
  void setInteractable(bool interactable);
  void showMainCanvas();
  void raise(bool animated);
  engine::CanvasGroup& lift(engine::Object& object, bool interactable);
  void widen(engine::Object& button);
  void resetLifted();
  void onTriggerClick(engine::PointerEvent& event) { CompleteHighlight(); }

  engine::Canvas* mainCanvas_ = nullptr;
  TutorialTapArrow* tutorialTapArrowPrefab_ = nullptr;
  engine::Only<UIDeepLinkController> deepLinkController_;
  std::vector<TutorialController*> tutorialControllers_;
  engine::Only<TutorialCanvasGroupHighlighterInfo> tutorialCanvasGroupHighlighterInfo_;
  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;

  // Of the screens and of the status bar above them, which would lead away. Made on first use.
  engine::CanvasGroup *mainCanvasGroup_ = nullptr, *statusCanvasGroup_ = nullptr;
  TutorialHighlight highlight_;
  std::vector<engine::CanvasGroup*> lifted_;
  std::vector<base::Ref<engine::Object>> widened_;  // what reaches from the buttons to the arrow's target
  Action onHighlightComplete_;
  engine::Tween showMainCanvasGroupTweener_, maskingSpriteRendererFadeTweener_, raise_;
  engine::LifeRef<TutorialTapArrow> tutorialTapArrow_;  // there as long as something is highlighted
  bool isHighlightDisabled_ = false;
  bool staysDark_ = false;
};

// The way to the highlighter.
class TutorialCanvasGroupHighlighterInfo : public engine::Asset {
 public:
  KTV::TutorialCanvasGroupHighlighter* TutorialCanvasGroupHighlighter() const {
    return tutorialCanvasGroupHighlighter_.get();
  }
  void Initialize(KTV::TutorialCanvasGroupHighlighter* highlighter) { tutorialCanvasGroupHighlighter_ = highlighter; }

 private:
  base::Ref<KTV::TutorialCanvasGroupHighlighter> tutorialCanvasGroupHighlighter_;
};

}  // namespace KTV
