#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

// How far the campaign has come, how hard it is, and what follows.
class UICampaignDetailsScreen : public UIBaseMainScreen {
 public:
  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UICampaignDetailsScreen>& type);
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Label *currentLevelText_ = nullptr, *difficultyText_ = nullptr, *nextDifficultyText_ = nullptr,
                *totalLevelsText_ = nullptr, *chestTierText_ = nullptr;
  engine::LocalText currentLevelStr_, difficultyStr_, nextDifficultyStr_, nextDifficultyStrAlt_, totalLevelsStr_,
      chestTierStr_, normalStr_, hardStr_, insaneStr_;
};

}  // namespace KTV
