#include "game/levels/tutorial/HubLessons.h"

#include <algorithm>
#include <climits>

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"

namespace KTV {

namespace {

constexpr int ALL_OVER = INT_MAX;

// By the number of the level over all worlds, from 0.
constexpr std::pair<TutorialPart, int> LEVELS[] = {
    {TutorialPart::StartLvl3, 2},     {TutorialPart::OpenChestLvl3, 2},      {TutorialPart::StartLvl4, 3},
    {TutorialPart::OpenChestLvl4, 4}, {TutorialPart::UpgradeCardLvl5, 4},    {TutorialPart::StartLvl5, 4},
    {TutorialPart::OpenTimeline, 5},  {TutorialPart::StartLvl6, 5},          {TutorialPart::OpenChestLvl6, 6},
    {TutorialPart::StartLvl7, 6},     {TutorialPart::EqiupDroneBstrLvl7, 7}, {TutorialPart::startLvl9, 8},
    {TutorialPart::openChestLvl9, 9}, {TutorialPart::UpgradeGranade, 9},     {TutorialPart::EquipAllBoosters, 9},
};

int levelOf(TutorialPart part) {
  const auto found =
      std::find_if(std::begin(LEVELS), std::end(LEVELS), [&](const auto& each) { return each.first == part; });
  return found == std::end(LEVELS) ? -1 : found->second;
}

int nextLevel() {
  kvlib::GCore& core = kvlib::GCore::get();
  if (core.isTutorialOldUser() || core.getCampaignDifficulty() != kvlib::CampaignDifficulty::Normal) return ALL_OVER;
  kvlib::LevelBinder* newest = core.getNewestLevelForType(kvlib::LevelType::Normal);
  return newest ? newest->getTotalIndex() : 0;
}

}  // namespace

bool IsLessonDue(TutorialPart part) { return levelOf(part) == nextLevel(); }
bool IsLessonOver(TutorialPart part) { return levelOf(part) < nextLevel(); }

}  // namespace KTV
