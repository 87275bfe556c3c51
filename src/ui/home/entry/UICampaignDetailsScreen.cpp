#include "ui/home/entry/UICampaignDetailsScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"

namespace KTV {

void describe(engine::Type<UICampaignDetailsScreen>& type) {
  using T = UICampaignDetailsScreen;
  type.base<UIBaseMainScreen>();
  type.field("currentLevelText", &T::currentLevelText_).required();
  type.field("difficultyText", &T::difficultyText_).required();
  type.field("nextDifficultyText", &T::nextDifficultyText_).required();
  type.field("totalLevelsText", &T::totalLevelsText_).required();
  type.field("chestTierText", &T::chestTierText_).required();
  type.field("currentLevelStr", &T::currentLevelStr_);
  type.field("difficultyStr", &T::difficultyStr_);
  type.field("nextDifficultyStr", &T::nextDifficultyStr_);
  type.field("nextDifficultyStrAlt", &T::nextDifficultyStrAlt_);
  type.field("totalLevelsStr", &T::totalLevelsStr_);
  type.field("chestTierStr", &T::chestTierStr_);
  type.field("normalStr", &T::normalStr_);
  type.field("hardStr", &T::hardStr_);
  type.field("insaneStr", &T::insaneStr_);
}
static engine::Registered<UICampaignDetailsScreen> registered;

void UICampaignDetailsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  kvlib::GCore& core = kvlib::GCore::get();
  int levels = 0;
  for (const World* world : LevelController::Instance()->Worlds()) {
    if (world->IsEnabled()) levels += static_cast<int>(world->Levels().size());
  }
  const std::string names[] = {normalStr_.get(), hardStr_.get(), insaneStr_.get()};
  const size_t difficulty = static_cast<size_t>(core.getCampaignDifficulty());
  const bool isLast = difficulty + 1 >= std::size(names);
  kvlib::LevelBinder* newest = core.getNewestLevelForType(kvlib::LevelType::Normal);
  difficultyText_->setText(difficultyStr_.format(difficulty < std::size(names) ? names[difficulty] : ""));
  currentLevelText_->setText(currentLevelStr_.format((newest ? newest->getTotalIndex() : 0) + 1));
  totalLevelsText_->setText(totalLevelsStr_.format(levels));
  chestTierText_->setText(chestTierStr_.format(core.getCurrentGameTier()));
  nextDifficultyText_->setText(isLast ? nextDifficultyStrAlt_.format(levels)
                                      : nextDifficultyStr_.format(levels, names[difficulty + 1]));
}

void UICampaignDetailsScreen::PerformBack() {
  if (!IsInteractable()) return;
  CloseSelf();
  sceneTransitionController_->OnOpenHomeScreen();
}

}  // namespace KTV
