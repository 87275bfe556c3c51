#pragma once

#include <optional>

#include "ui/framework/ScreenData.h"
#include "ui/home/map/UIMapScreen.h"

namespace KTV {

// The map of the other ways to fight: arena, challenges and the two missions.
class UIArcadeMapScreen : public UIMapScreen {
 public:
  static UIArcadeMapScreenData News();  // opens what can be fought in since the last visit
  static void MarkSeen(const UIArcadeMapScreenData& news);

  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 protected:
  void OnMapLoadedComplete() override;

 private:
  friend void describe(engine::Type<UIArcadeMapScreen>& type);
  std::optional<UIArcadeMapScreenData> sd_;
};

}  // namespace KTV
