#pragma once

#include "ui/home/missions/MissionTaskContainer.h"

namespace KTV {

// The mission of the week, for which one builds at home.
class WeeklyTaskContainer : public MissionTaskContainer {
 public:
  void OnBaseButtonClick();
  engine::CanvasGroup* WeeklyTaskCanvasGroup() const { return canvasGroup_; }
};
void describe(engine::Type<WeeklyTaskContainer>& type);

}  // namespace KTV
