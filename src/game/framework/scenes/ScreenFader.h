#pragma once

#include <optional>

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace engine {
class Canvas;
class Image;
}  // namespace engine

namespace KTV {

// Night over the whole screen, below the interface or above it.
class ScreenFader : public engine::Component {
 public:
  using Action = std::function<void()>;

  void UpdateSortingOrder(bool isAboveUI);
  void SetInHub(bool isInHub);  // there it's plain dusk: the night would flash between two screens
  void CreateFadeInTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback);  // to black
  void CreateFadeOutTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback);
  void CreateFadeTweener(float targetAlpha, float delay, float duration, Action onStartCallback,
                         Action onCompleteCallback);
  // Whoever waits for a fade-out gets his answer now: the next fade begins where this one has come to.
  void EndFadeOut();

 private:
  friend void describe(engine::Type<ScreenFader>& type);
  void startFadeOut();
  int defaultSortingOrder_ = 50;
  int aboveUISortingOrder_ = 150;
  engine::Canvas* canvas_ = nullptr;
  engine::Image* fadeImage_ = nullptr;
  engine::Image* duskImage_ = nullptr;

  struct FadeOut {
    float delay, duration;
    Action onStart, onComplete;
  };
  std::optional<FadeOut> fadeOut_;  // asked for and not yet complete
  engine::Tween tween_, duskTween_;
};

}  // namespace KTV
