#pragma once

#include <vector>

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIStarsManager;

// Lies over an island that is seen from near: which level comes next, and off. Or back to the map, or home.
class UIWorldMapDetailsScreen : public UIBaseMainScreen {
 public:
  void OnPlayButtonPressed();
  void OnHomeScreenClick();
  void OnStarSelectedLevel(ScreenBase* screen);
  void AnimateSingleBoosterUnlock(kvlib::ICard*) {}

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIWorldMapDetailsScreen>& type);
  void ShowLevel(World* world, int levelIx);
  void StartLevel();
  engine::Routine ActiallyStartLevel();
  void EnterLevel(World& world, Level& level);

  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<UIStarsManager> starsManager_;
  engine::Label *worldText_ = nullptr, *levelText_ = nullptr, *hintText_ = nullptr;
  engine::LocalText levelStr_;            // {0} = the level's number
  std::vector<engine::LocalText> hints_;  // what each level of the campaign asks for, the first time

  World* world_ = nullptr;
  int levelIx_ = -1;
  engine::RoutineHandle levelStart_;
};

}  // namespace KTV
