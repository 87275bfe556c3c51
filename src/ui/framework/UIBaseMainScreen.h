#pragma once

#include "GCore/core/RejimManager.h"
#include "engine/core/Only.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/StatsState.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

// A screen of the hub. It says how the status bar looks above it.
class UIBaseMainScreen : public ScreenAnimated {
 public:
  virtual void OnCustomBrokerAnimationComplete() {}  // what was to fly into it has arrived
  virtual void OnTabSelected(int tabIx) { (void)tabIx; }

  void OnEnter(const std::any& data) override;
  void OnFocusGained() override;
  void OnFocusLost() override;

 protected:
  friend void describe(engine::Type<UIBaseMainScreen>& type);
  using Mode = kvlib::RejimManager::RejimiType;
  static Mode CurrentMode();  // what the play button starts
  // Takes no input until nothing covers this screen, not even a message; then does that, unless it was closed.
  void OnceUncovered(Action then);
  void FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) override;

  engine::Only<UIInstancePlayerStatus> playerStatusInstance_;
  StatsState statusBarState_ = StatsState::SAME;
  std::string enterSound_;
  bool hasScaleAnimation_ = false;
  bool shouldReloadStatusBar_ = true;
  engine::Only<UIInstanceMain> uiInstance_;

 private:
  void ReloadStatusBar();
  engine::Routine WaitUntilUncovered(Action then);
  bool focusLost_ = false;
};
void describe(engine::Type<UIBaseMainScreen>& type);

}  // namespace KTV
