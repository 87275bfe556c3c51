#pragma once

#include <string>

#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

struct UINoticeScreenData {
  std::string title, text;
};

// Something that the player has to know: it stays until he has read it. Opened with a UINoticeScreenData.
class UINoticeScreen : public UIBaseMainScreen {
 public:
  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UINoticeScreen>& type);
  engine::Label *title_ = nullptr, *text_ = nullptr;
};

}  // namespace KTV
