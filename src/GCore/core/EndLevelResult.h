#pragma once

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"

namespace kvlib {

// The account of a finished run that the result screens present.
class EndLevelResult {
 public:
  EndLevelResult(LevelBinderInterface* level, int xp, bool previouslyCompleted);
  EndLevelResult(LevelBinderInterface* level, int xp, bool previouslyCompleted, int durationSeconds, int meters,
                 bool isHighScore, int leaderboardRank, int medals, bool isNewCycle);
  EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int crystals, int gold,
                 std::vector<ICardMeta> cardsReward, int durationSeconds, int meters, bool isHighScore,
                 int leaderboardRank, int medals, bool isNewCycle);
  EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int gold, int crystals, int stars,
                 bool hasNewChest, Rarity prevChestRarity, int prevChestTier, Text difficulty, Text gtGroup);
  EndLevelResult(LevelBinderInterface* level, bool previouslyCompleted, int xp, int gold, int crystals, int stars,
                 bool hasNewChest, Text difficulty, Text gtGroup);

  bool hadChestAtTempSlot(Rarity& rarity, int& tier) const;
  bool hasFinishedCampaign(bool& hasNewDifficulty) const;
  void setFinishedCampaign(bool hasNewDifficulty);

  LevelBinderInterface* level = nullptr;
  int xp = 0, gold = 0, crystals = 0, stars = 0, medals = 0;
  bool hasNewChest = false;
  bool previouslyCompleted = false;
  Text difficulty, gtGroup;
  std::vector<ICardMeta> cardsReward;  // empty: none
  int duration = 0;                    // seconds
  int distanceInMeters = 0;
  bool isHighScore = false;
  int leaderboardRank = 0;
  bool isNewCycle = false;
  bool hadPrevChest = false;
  Rarity prevChestRarity = Rarity::Common;
  int prevChestTier = 0;
  bool finishedCampaigh = false;
  bool hasNewDifficulty = false;
};

}  // namespace kvlib
