#pragma once

#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// A screen of the hub that isn't written yet: says its name and lets the player go back, home if there is nothing else.
class UIStandInScreen : public UIBaseMainScreen {
 public:
  void PerformBack() override;
  void OnExit() override;

 protected:
  friend void describe(engine::Type<UIStandInScreen>& type);
  SceneTransitionController* sceneTransitionController_ = nullptr;
};
void describe(engine::Type<UIStandInScreen>& type);
template <std::derived_from<UIStandInScreen> T>
void describe(engine::Type<T>& type) {
  type.template base<UIStandInScreen>();
}

}  // namespace KTV
