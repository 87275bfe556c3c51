#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class LevelHelperMessages;
class UIStarReplayContainer;

struct UILevelInfoPopupScreenData {
  UILevelInfoPopupScreenData(KTV::World* world, KTV::Level* level) : World(world), Level(level) {}
  KTV::World* World;
  KTV::Level* Level;
};

// What a level gave so far, and once more into it.
class UILevelInfoPopupScreen : public UIBaseMainScreen {
 public:
  void OnReplayButtonPressed();
  void OnStarSelectedLevel(ScreenBase* screen);

  void OnEnter(const std::any& data) override;
  void PerformBack() override { CloseSelf(); }

 private:
  friend void describe(engine::Type<UILevelInfoPopupScreen>& type);
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<LevelHelperMessages> levelHelperMessages_;
  engine::Label *worldNameText_ = nullptr, *levelNumberText_ = nullptr, *objectiveText_ = nullptr;
  UIStarReplayContainer* starsContainer_ = nullptr;
  UILevelInfoPopupScreenData screenData_{nullptr, nullptr};
};

}  // namespace KTV
