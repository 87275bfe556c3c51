#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace KTV {

enum class TimelineType { TL_XP = 0, TL_MODELS = 1 };  // experience, medals

struct TimelineScreenData {
  explicit TimelineScreenData(TimelineType timelineType) : timelineType(timelineType) {}
  TimelineType timelineType;
};

// The rewards along experience or medals.
class UITimelineScreen : public UIStandInScreen {
 public:
  void UpdateChestAlphaWithDuration(float alpha, float duration) { (void)alpha, (void)duration; }
};

}  // namespace KTV
