#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace engine {
class Canvas;
class Image;
}  // namespace engine

namespace KTV {

// The black picture over the whole screen, below the interface or above it.
class ScreenFader : public engine::Component {
 public:
  using Action = std::function<void()>;

  void UpdateSortingOrder(bool isAboveUI);
  void CreateFadeInTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback);  // to black
  void CreateFadeOutTweener(float delay, float duration, Action onStartCallback, Action onCompleteCallback);
  void CreateFadeTweener(float targetAlpha, float delay, float duration, Action onStartCallback,
                         Action onCompleteCallback);

 private:
  friend void describe(engine::Type<ScreenFader>& type);
  int defaultSortingOrder_ = 50;
  int aboveUISortingOrder_ = 150;
  engine::Canvas* canvas_ = nullptr;
  engine::Image* fadeImage_ = nullptr;
};

}  // namespace KTV
