#pragma once

#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// The experience within a rank, with what happens when the rank rises.
class UIXpBar : public engine::Component {
 public:
  // The fill from 0 to 1. Without animation there is no callback.
  engine::Tween FillWithPercentage(int currentXP, int nextLevelXp, float percentage, bool animated, float duration,
                                   Action onComplete);
  void StartRankUpExperience(Action continueCB);
  void AnimateRankUpStage2(Action continueCB);
  engine::UiRect* UiRect() const { return uiRect_; }

 private:
  friend void describe(engine::Type<UIXpBar>& type);
  engine::UiRect* uiRect_ = nullptr;
  UIDotColorImagesContainer* dotColorImage_ = nullptr;
  engine::Image* xpFillImage_ = nullptr;
  engine::LocalText maxedLocString_;
  UIOpenChestSummarySoundPanel* soundPanel_ = nullptr;
  NumberAnimator* xpNumAnimator_ = nullptr;
  int storedNextLevelXP_ = 0;
};

}  // namespace KTV
