#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// The banner of a result: a won one swings in, that of a lost one is just there.
class UIGameOverSequencePanel : public engine::Component {
 public:
  void Reset();
  void StartSequence(int stars, Action onCompleteCB);

  void onCreate() override;

 protected:
  friend void describe(engine::Type<UIGameOverSequencePanel>& type);
  virtual void FillSequence(engine::Sequence& sequence, Action onBanner);
  void SetY(float y);
  engine::UiRect* missSuccContRT_ = nullptr;
  engine::CanvasGroup *missionSuccessContainer_ = nullptr, *continueBtnCanvasGroup_ = nullptr;
  float missionSuccessStartY_ = 0;

 private:
  engine::Tween running_;
};
void describe(engine::Type<UIGameOverSequencePanel>& type);

class UIGameOverLostSequencePanel : public UIGameOverSequencePanel {
 protected:
  void FillSequence(engine::Sequence& sequence, Action onBanner) override;
};
void describe(engine::Type<UIGameOverLostSequencePanel>& type);

}  // namespace KTV
