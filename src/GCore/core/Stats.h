#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The player's running counters. None of its operations commits.
class Stats {
 public:
  static constexpr const char* PREF_STATS = "sta";
  explicit Stats(NativeComm::storage2::Storage2& st) : st_(st) {}

  void incr(const std::string& name, int inc);
  int getIntStat(const std::string& name);
  Json getData();

  void incrWL(bool isWin, LevelBinder& level);
  int getWL(bool getWin, LevelBinder* level);  // of all levels when none is given, as the next two
  float getWinLoseRatio(LevelBinder* level);
  int getLevelPlaysCount(LevelBinder* level);
  std::string getLevelKey(bool isWin, LevelBinder& level);
  void incrementArenaPlays();
  void incrAdWatches();
  int getAdWatches();

  void incrCrystalsSpent(int n);
  void incrGoldSpent(int n);
  void incrTokensSpent(int n);
  void incrCrystalsAcquired(int n, bool purchased);
  void incrGoldAcquired(int n, bool purchased);
  void incrTokensAcquired(int n, bool purchased);
  int getCrystalsSpent();
  int getGoldSpent();
  int getTokensSpent();
  int getCrystalsAcquired(bool purchased);
  int getGoldAcquired(bool purchased);
  int getTokensAcquired(bool purchased);

  void setDifficultyForLevel(LevelBinder& l, int segment, const std::string& difficulty);
  Text getDifficultyForLevel(LevelBinder& l, int segment);
  std::string getLevelKey(LevelBinder& l, int segment);

  void incrRarityOfferPurchaseCountAndValue(Rarity r, int value);
  int getCountValueForRarityOffer(Rarity r, bool getValue);
  std::string getRarityOfferKeyCount(Rarity r);
  std::string getRarityOfferKeyValue(Rarity r);
  void incrLevelUpOfferPurchaseCountAndValue(int value);
  void incrMegaBoosterOfferPurchaseCountAndValue(int value);
  int getCountValueForLevelUpOffer(bool getValue);
  int getCountValueForMegaBoosterOffer(bool getValue);
  int getCountValueForArenaBoosterOffer(bool getValue);
  int getCountValueForBoosterOffer(bool getValue);
  std::string getLevelUpOfferKey(bool valueKey);
  std::string getMegaBoosterOfferKey(bool valueKey);
  std::string getArenaBoosterOfferKey(bool valueKey);
  std::string getBoosterOfferKey(bool valueKey);

  void merge(const Json& newData);

 private:
  NativeComm::storage2::Storage2& st_;
};

}  // namespace kvlib
