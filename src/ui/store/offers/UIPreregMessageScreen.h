#pragma once

#include "engine/core/Routine.h"
#include "ui/framework/UIBasePermenantScreen.h"

namespace KTV {

class UIAssetLoaderBase;

// Tells those who signed up before the game was out that something waits for them, and goes by itself.
class UIPreregMessageScreen : public UIBasePermenantScreen {
 public:
  static constexpr float DURATION = 5;  // seconds after the last request

  void OpenScreenWithPreregMessage();

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override { CloseSelf(); }

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIPreregMessageScreen>& type);
  engine::Routine HideScreenWithDelay();
  engine::Image* bgrImageToFade_ = nullptr;
  UIAssetLoaderBase* assetLoaderBase_ = nullptr;
  engine::RoutineHandle hide_;
};
void describe(engine::Type<UIPreregMessageScreen>& type);

}  // namespace KTV
