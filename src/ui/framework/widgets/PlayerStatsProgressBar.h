#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

// The way to the next reward of a timeline, with a small picture of it. Full, it asks for attention.
class PlayerStatsProgressBar : public engine::Component {
 public:
  void Initalize(int progress);    // percent
  void UpdateBar(float progress);  // 0 to 1
  void UpdateBarAnimated(int progress);
  void UpdateTargetImage(const kvlib::TimelineGoodie* timelineGoodie);  // may be none
  void StartBounce();
  void StopBounce();
  void OnHomeScreenEnter();
  void OnHomeScreenExit();

 private:
  friend void describe(engine::Type<PlayerStatsProgressBar>& type);
  engine::Sequence Bunce();

  engine::UiRect* zoomUiRect_ = nullptr;
  engine::Image *overlayImage_ = nullptr, *progressImage_ = nullptr, *miniImage_ = nullptr, *miniOvalImage_ = nullptr;
  engine::Picture *cardSprite_ = nullptr, *boosterSprite_ = nullptr, *chestSprite_ = nullptr, *trooperSprite_ = nullptr,
                  *goldSprite_ = nullptr;
  engine::Color cardColor_, boosterColor_, chestColor_, trooperColor_, goldColor_;
  int oldValue_ = 0;
  engine::Tween bounceTween_;
  bool isBouncing_ = false;
};

}  // namespace KTV
