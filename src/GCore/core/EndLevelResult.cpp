#include "GCore/core/EndLevelResult.h"

namespace kvlib {

EndLevelResult::EndLevelResult(LevelBinderInterface* level, int xp, bool previouslyCompleted)
    : level(level), xp(xp), previouslyCompleted(previouslyCompleted) {}

EndLevelResult::EndLevelResult(LevelBinderInterface* level, int xp, bool previouslyCompleted, int durationSeconds,
                               int meters, bool isHighScore, int leaderboardRank, int medals, bool isNewCycle)
    : level(level),
      xp(xp),
      medals(medals),
      previouslyCompleted(previouslyCompleted),
      duration(durationSeconds),
      distanceInMeters(std::max(meters, 0)),
      isHighScore(isHighScore),
      leaderboardRank(leaderboardRank),
      isNewCycle(isNewCycle) {}

EndLevelResult::EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int crystals, int gold,
                               std::vector<ICardMeta> cardsReward, int durationSeconds, int meters, bool isHighScore,
                               int leaderboardRank, int medals, bool isNewCycle)
    : EndLevelResult(level, xp, previouslyCompleted, durationSeconds, meters, isHighScore, leaderboardRank, medals,
                     isNewCycle) {
  this->cardsReward = std::move(cardsReward);
  this->gold = gold;
  this->crystals = crystals;
}

EndLevelResult::EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int gold, int crystals,
                               int stars, bool hasNewChest, Rarity prevChestRarity, int prevChestTier, Text difficulty,
                               Text gtGroup)
    : EndLevelResult(level, previouslyCompleted, xp, gold, crystals, stars, hasNewChest, std::move(difficulty),
                     std::move(gtGroup)) {
  hadPrevChest = true;
  this->prevChestRarity = prevChestRarity;
  this->prevChestTier = prevChestTier;
}

EndLevelResult::EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int gold, int crystals,
                               int stars, bool hasNewChest, Text difficulty, Text gtGroup)
    : level(level),
      xp(xp),
      gold(gold),
      crystals(crystals),
      stars(stars),
      hasNewChest(hasNewChest),
      previouslyCompleted(previouslyCompleted),
      difficulty(std::move(difficulty)),
      gtGroup(std::move(gtGroup)) {}

bool EndLevelResult::hadChestAtTempSlot(Rarity& rarity, int& tier) const {
  rarity = prevChestRarity;
  tier = prevChestTier;
  return hadPrevChest;
}

bool EndLevelResult::hasFinishedCampaign(bool& hasNewDifficulty) const {
  hasNewDifficulty = this->hasNewDifficulty;
  return finishedCampaigh;
}

void EndLevelResult::setFinishedCampaign(bool hasNewDifficulty) {
  finishedCampaigh = true;
  this->hasNewDifficulty = hasNewDifficulty;
}

}  // namespace kvlib
