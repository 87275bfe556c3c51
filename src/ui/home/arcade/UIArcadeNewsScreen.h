#pragma once

#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// Tells once that the challenges, or the arena, are open, and leads there. Opened with the UIArcadeMapScreenData that
// says what is new.
class UIArcadeNewsScreen : public UIBaseMainScreen {
 public:
  static bool HasNews();
  void OnGo();

  void OnEnter(const std::any& data) override;
  void PerformBack() override { CloseSelf(); }

 private:
  friend void describe(engine::Type<UIArcadeNewsScreen>& type);
  engine::Label *title_ = nullptr, *story_ = nullptr;
  engine::Object *arena_ = nullptr, *challenges_ = nullptr;
  engine::LocalText arenaTitle_, arenaStory_, challengesTitle_, challengesStory_;
  UIArcadeMapScreenData news_{ARCADE_DL_TYPE::ADL_NONE};
};

}  // namespace KTV
