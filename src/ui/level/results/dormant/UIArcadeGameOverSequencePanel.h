#pragma once

#include "ui/level/results/UIGameOverSequencePanel.h"

namespace KTV {

// A banner that shoots up from below.
class UIArcadeGameOverSequencePanel : public UIGameOverSequencePanel {
 protected:
  void FillSequence(engine::Sequence& sequence, Action onBanner) override;
};
void describe(engine::Type<UIArcadeGameOverSequencePanel>& type);

}  // namespace KTV
