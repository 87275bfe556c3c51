#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// Plays an advert; a spinner takes the place of its icon while there is none.
class UIAdsButton : public engine::Component {
 public:
  static constexpr float FADE_TIME = 0.1f;

  void Initialize();
  void OnWaitingForAd(bool isWaiting, bool animate);
  void Release();

 private:
  friend void describe(engine::Type<UIAdsButton>& type);
  TweenButton* tweenButton_ = nullptr;
  engine::CanvasGroup *preloader_ = nullptr, *playImage_ = nullptr;
  engine::Tween tween_;
};

}  // namespace KTV
