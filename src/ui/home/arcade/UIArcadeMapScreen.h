#pragma once

#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// The map of the other modes: arena, challenges and the two missions.
class UIArcadeMapScreen : public UIBaseMainScreen {
 public:
  void CloseMap(float duration, Action completeCB);

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UIArcadeMapScreen>& type);
  void Show(const UIArcadeMapScreenData& data) const;
  SceneTransitionController* sceneTransitionController_ = nullptr;
};

}  // namespace KTV
