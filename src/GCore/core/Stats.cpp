#include "GCore/core/Stats.h"

#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "NativeComm/storage2/CloudStorage2.h"

namespace kvlib {

namespace {

constexpr const char *PREF_WINS = "w", *PREF_LOSES = "l", *PREF_LEVEL_WINS = "lw_", *PREF_LEVEL_LOSES = "ll_",
                     *PREF_ARENA_PLAYS = "arp", *PREF_AD_WATCHES = "aw", *PREF_CRYSTALS_SPENT = "csp",
                     *PREF_GOLD_SPENT = "gsp", *PREF_TOKENS_SPENT = "tsp", *PREF_PURCHASED_CRYSTALS = "pcr",
                     *PREF_ACQUIRED_CRYSTALS = "acr", *PREF_PURCHASED_GOLD = "pgl", *PREF_ACQUIRED_GOLD = "agl",
                     *PREF_PURCHASED_TOKENS = "ptok", *PREF_ACQUIRED_TOKENS = "atok", *PREF_WORLD_DIFF = "wd_",
                     *PREF_RARITY_OFFER_COUNT = "roc_", *PREF_RARITY_OFFER_VALUE = "rov_", *PREF_LEVEL_UP = "lvluppa_",
                     *PREF_MEGA_BOOSTER = "mboo_", *PREF_BOOSTER = "boo_", *PREF_ARENA_BOOSTER = "aboo_";

// Of a kind of offer: its crystal prices summed up, or the number bought.
std::string offerKey(const char* offer, bool valueKey) { return std::string(offer) + (valueKey ? "" : "o"); }

}  // namespace

Json Stats::getData() { return objectUnder(st_, PREF_STATS); }
int Stats::getIntStat(const std::string& name) { return intIn(getData(), name); }
void Stats::incr(const std::string& name, int inc) { getData().set(name, getIntStat(name) + inc); }

// --- runs and videos ---

std::string Stats::getLevelKey(bool isWin, LevelBinder& level) {
  return (isWin ? PREF_LEVEL_WINS : PREF_LEVEL_LOSES) + std::to_string(level.getTotalIndex());
}

void Stats::incrWL(bool isWin, LevelBinder& level) {
  incr(isWin ? PREF_WINS : PREF_LOSES, 1);
  incr(getLevelKey(isWin, level), 1);
}

int Stats::getWL(bool getWin, LevelBinder* level) {
  return getIntStat(level ? getLevelKey(getWin, *level) : getWin ? PREF_WINS : PREF_LOSES);
}

float Stats::getWinLoseRatio(LevelBinder* level) {
  const int wins = getWL(true, level), losses = getWL(false, level);
  return wins != 0 && losses != 0 ? static_cast<float>(wins) / static_cast<float>(losses) : static_cast<float>(wins);
}

int Stats::getLevelPlaysCount(LevelBinder* level) { return getWL(true, level) + getWL(false, level); }
void Stats::incrementArenaPlays() { incr(PREF_ARENA_PLAYS, 1); }
void Stats::incrAdWatches() { incr(PREF_AD_WATCHES, 1); }
int Stats::getAdWatches() { return getIntStat(PREF_AD_WATCHES); }

// --- currencies ---

void Stats::incrCrystalsSpent(int n) { incr(PREF_CRYSTALS_SPENT, n); }
void Stats::incrGoldSpent(int n) { incr(PREF_GOLD_SPENT, n); }
void Stats::incrTokensSpent(int n) { incr(PREF_TOKENS_SPENT, n); }
int Stats::getCrystalsSpent() { return getIntStat(PREF_CRYSTALS_SPENT); }
int Stats::getGoldSpent() { return getIntStat(PREF_GOLD_SPENT); }
int Stats::getTokensSpent() { return getIntStat(PREF_TOKENS_SPENT); }

void Stats::incrCrystalsAcquired(int n, bool purchased) {
  incr(purchased ? PREF_PURCHASED_CRYSTALS : PREF_ACQUIRED_CRYSTALS, n);
}
void Stats::incrGoldAcquired(int n, bool purchased) { incr(purchased ? PREF_PURCHASED_GOLD : PREF_ACQUIRED_GOLD, n); }
void Stats::incrTokensAcquired(int n, bool purchased) {
  incr(purchased ? PREF_PURCHASED_TOKENS : PREF_ACQUIRED_TOKENS, n);
}
int Stats::getCrystalsAcquired(bool purchased) {
  return getIntStat(purchased ? PREF_PURCHASED_CRYSTALS : PREF_ACQUIRED_CRYSTALS);
}
int Stats::getGoldAcquired(bool purchased) { return getIntStat(purchased ? PREF_PURCHASED_GOLD : PREF_ACQUIRED_GOLD); }
int Stats::getTokensAcquired(bool purchased) {
  return getIntStat(purchased ? PREF_PURCHASED_TOKENS : PREF_ACQUIRED_TOKENS);
}

// --- difficulty ---

std::string Stats::getLevelKey(LevelBinder& l, int segment) {
  return PREF_WORLD_DIFF + l.getWorldId() + "_" + std::to_string(segment);
}

void Stats::setDifficultyForLevel(LevelBinder& l, int segment, const std::string& difficulty) {
  getData().set(getLevelKey(l, segment), difficulty);
}

Text Stats::getDifficultyForLevel(LevelBinder& l, int segment) { return textIn(getData(), getLevelKey(l, segment)); }

// --- offers ---

std::string Stats::getRarityOfferKeyCount(Rarity r) {
  return PREF_RARITY_OFFER_COUNT + std::to_string(static_cast<int>(r));
}
std::string Stats::getRarityOfferKeyValue(Rarity r) {
  return PREF_RARITY_OFFER_VALUE + std::to_string(static_cast<int>(r));
}
std::string Stats::getLevelUpOfferKey(bool valueKey) { return offerKey(PREF_LEVEL_UP, valueKey); }
std::string Stats::getMegaBoosterOfferKey(bool valueKey) { return offerKey(PREF_MEGA_BOOSTER, valueKey); }
std::string Stats::getArenaBoosterOfferKey(bool valueKey) { return offerKey(PREF_ARENA_BOOSTER, valueKey); }
std::string Stats::getBoosterOfferKey(bool valueKey) { return offerKey(PREF_BOOSTER, valueKey); }

void Stats::incrRarityOfferPurchaseCountAndValue(Rarity r, int value) {
  incr(getRarityOfferKeyCount(r), 1);
  incr(getRarityOfferKeyValue(r), value);
}
void Stats::incrLevelUpOfferPurchaseCountAndValue(int value) {
  incr(getLevelUpOfferKey(true), value);
  incr(getLevelUpOfferKey(false), 1);
}
void Stats::incrMegaBoosterOfferPurchaseCountAndValue(int value) {
  incr(getMegaBoosterOfferKey(true), value);
  incr(getMegaBoosterOfferKey(false), 1);
}

int Stats::getCountValueForRarityOffer(Rarity r, bool getValue) {
  return getIntStat(getValue ? getRarityOfferKeyValue(r) : getRarityOfferKeyCount(r));
}
int Stats::getCountValueForLevelUpOffer(bool getValue) { return getIntStat(getLevelUpOfferKey(getValue)); }
int Stats::getCountValueForMegaBoosterOffer(bool getValue) { return getIntStat(getMegaBoosterOfferKey(getValue)); }
int Stats::getCountValueForArenaBoosterOffer(bool getValue) { return getIntStat(getArenaBoosterOfferKey(getValue)); }
int Stats::getCountValueForBoosterOffer(bool getValue) { return getIntStat(getBoosterOfferKey(getValue)); }

void Stats::merge(const Json& newData) {
  Json data = getData();
  for (const auto& [key, value, line] : newData.entries()) {
    if (!data.has(key)) {
      data.set(key, value);
    } else if (!key.starts_with(PREF_WORLD_DIFF)) {
      NativeComm::storage2::CloudStorage2::mergeBiggerInt(data, key, value);
    }
  }
}

}  // namespace kvlib
