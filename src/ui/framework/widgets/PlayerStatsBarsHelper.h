#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// The two timelines of the status bar: experience and medals.
class PlayerStatsBarsHelper : public engine::Component {
 public:
  void Initalize();
  void ReloadXPTimeline();
  void ReloadMedalsTimeline();
  void UpdateXPBarAnimated();
  void UpdateMedalsBarAnimated();
  void UpdateXpProgressWithValue(float value, int progress);  // the fill, from 0 to 1, and the number
  void UpdateMedalsprogressWithValue(float value, int progress);
  void OnHomeScreenEnter();
  void OnHomeScreenExit();
  engine::Object& XpBarTransform() const;  // where rewards fly to
  engine::Object& MedalsBarTransform() const;

 private:
  friend void describe(engine::Type<PlayerStatsBarsHelper>& type);
  NumberAnimator *xpNumberAnimator_ = nullptr, *medalsNumberAnimator_ = nullptr;
  PlayerStatsProgressBar *xpProgressBar_ = nullptr, *medalsProgressBar_ = nullptr;
};

}  // namespace KTV
