#include "GCore/economy/Daily.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Clock.h"
#include "base/Crypto.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {

constexpr int GOLD[] = {15, 30, 60, 120}, TOKENS[] = {30, 40, 50, 60};  // by tier; for a video twice as much

int ofTier(const int (&amounts)[4], int tier) {
  if (tier < 1 || tier > 4) throw std::runtime_error("Unknown tier: " + std::to_string(tier));
  return amounts[tier - 1];
}

using CardCounts = std::vector<std::pair<Rarity, int>>;
CardCounts getCardCounts(int tier) {
  switch (tier) {
    case 1:
      return {{Rarity::Common, 2}};
    case 2:
      return {{Rarity::Common, 6}, {Rarity::Rare, 2}};
    case 3:
      return {{Rarity::Common, 12}, {Rarity::Rare, 4}};
    case 4:
      return {{Rarity::Common, 24}, {Rarity::Rare, 8}, {Rarity::Epic, 1}};
    default:
      throw std::runtime_error("We shouldn't be here, tier: " + std::to_string(tier));
  }
}

int getTimeRequiredForReward(Daily::Reward r) {
  switch (r) {
    case Daily::Reward::Card:
      return Daily::TIME_CARD_SECONDS;
    case Daily::Reward::Gold:
      return Daily::TIME_GOLD_SECONDS;
    case Daily::Reward::Tokens:
      return Daily::TIME_TOKENS_SECONDS;
    default:
      throw std::runtime_error(std::string("Unsupported daily: ") + Daily::nameOf(r));
  }
}

}  // namespace

Daily::Daily(NativeComm::storage2::Storage2& st, InventoryInternal& inventory, GCore& core, SlotsMasterInternal& slots,
             Tallyforge& tallyforge, Action<std::string> onNotifScheduledCB)
    : st_(st),
      inventory_(inventory),
      core_(core),
      slots_(slots),
      tallyforge_(tallyforge),
      onNotifScheduledCB_(std::move(onNotifScheduledCB)) {}

const char* Daily::nameOf(Reward r) {
  constexpr const char* NAMES[] = {"Card", "Gold", "Tokens", "Special"};
  return NAMES[static_cast<int>(r)];
}

Json Daily::getData() { return objectUnder(st_, PREF_DAILY_REWARD); }

std::string Daily::getId(Reward r) {
  const std::string key = std::string(PREF_ID) + nameOf(r);
  if (const Text id = textIn(getData(), key)) return *id;
  const std::string id = base::newUuid();
  getData().set(key, id);
  return id;
}

// --- when ---

int Daily::getStartTimeSinceEpoch(Reward r) { return intIn(getData(), std::string(PREF_TIME) + nameOf(r)); }

void Daily::setStartTimeSinceEpoch(Reward r, bool fromAd, bool reset) {
  if (!fromAd) getData().set(std::string(PREF_TIME) + nameOf(r), reset ? 0 : Tallyforge::getTimeSinceEpoch());
}

Seconds Daily::getTimeLeftInternal(Reward r, bool& timeExists) {
  const int start = getStartTimeSinceEpoch(r);
  timeExists = start != 0;
  const int64_t passed = int64_t{Tallyforge::getTimeSinceEpoch()} - start;
  // A start in the future is that of a clock that was wrong: the server knows better, so let the player ask.
  if (!timeExists || passed < 0) return 0;
  return static_cast<Seconds>(std::max<int64_t>(0, getTimeRequiredForReward(r) - passed));
}

Seconds Daily::getTimeLeft(Reward r, bool& isAdTimer) {
  isAdTimer = canClaimWithAd(r);
  if (isAdTimer) return CLAIMABLE_WITH_AD_SECONDS - (base::Clock::unixSeconds() - adClaimable_.at(r));
  bool timeExists;
  return getTimeLeftInternal(r, timeExists);
}

bool Daily::canClaimWithAd(Reward r) {
  const auto claimed = adClaimable_.find(r);
  return claimed != adClaimable_.end() && base::Clock::unixSeconds() - claimed->second < CLAIMABLE_WITH_AD_SECONDS &&
         (r != Reward::Card || hasCardOffer());
}

bool Daily::canClaim(Reward r, bool& timeExists) {
  timeExists = false;
  if (r == Reward::Special) return getSpecialReward() && getSpecialPoints() >= getRequiredSpecialPoints();
  if (r == Reward::Card && !hasCardOffer()) return false;
  return getTimeLeftInternal(r, timeExists) == 0;
}

bool Daily::canClaim(Reward r) {
  bool timeExists;
  return canClaimWithAd(r) || canClaim(r, timeExists);
}

bool Daily::hasClaimableReward() {
  getCardsReward();
  bool timeExists;
  return canClaim(Reward::Card, timeExists) || canClaim(Reward::Tokens, timeExists) ||
         canClaim(Reward::Gold, timeExists) || canClaim(Reward::Special, timeExists);
}

// --- how much ---

int Daily::getDeviation(int value, float deviation) { return base::roundEven(static_cast<float>(value) * deviation); }

int Daily::getInventoryGold(bool ad, bool max) {
  const int gold = ofTier(GOLD, core_.getCurrentGameTier()) * (ad ? 2 : 1);
  const int deviation = getDeviation(gold, GOLD_DEVIATION);
  return max ? gold + deviation : gold - deviation;
}

int Daily::getInventoryTokens(bool ad, bool max) {
  const int tokens = ofTier(TOKENS, core_.getCurrentGameTier()) * (ad ? 2 : 1);
  const int deviation = getDeviation(tokens, TOKENS_DEVIATION);
  return max ? tokens + deviation : tokens - deviation;
}

void Daily::getGoldReward(int& min, int& max) {
  const bool ad = canClaimWithAd(Reward::Gold);
  min = getInventoryGold(ad, false);
  max = getInventoryGold(ad, true);
}

void Daily::getTokensReward(int& min, int& max) {
  const bool ad = canClaimWithAd(Reward::Tokens);
  min = getInventoryTokens(ad, false);
  max = getInventoryTokens(ad, true);
}

// --- the card offer ---

bool Daily::hasCardOffer() { return getData().get(PREF_CARD).size() > 0; }

std::vector<ICardMeta> Daily::getCardsMetaFromList() {
  std::vector<ICardMeta> result;
  const Json offer = getData().get(PREF_CARD);
  for (const auto& each : offer.entries()) {
    if (ICard* card = inventory_.getCardById(textIn(each.value, "i"))) {
      result.emplace_back(*card, intIn(each.value, "c"));
    }
  }
  return result;
}

std::vector<ICardMeta> Daily::getCardsReward() {
  std::vector<ICardMeta> cards = getCardsMetaFromList();
  if (cards.empty() && setCard(false)) {
    st_.commit();
    cards = getCardsMetaFromList();
  }
  return cards;
}

bool Daily::setCard(bool willGetFromAd) {
  CardCounts counts = getCardCounts(core_.getCurrentGameTier());
  std::vector<ICard*> pool;
  int count = 0;
  while (pool.empty() && !counts.empty()) {
    const auto drawn = counts.begin() + rand_.range(0, static_cast<int>(counts.size()));
    pool = inventory_.getAvailableCardsByRarity(drawn->first);
    count = drawn->second;
    counts.erase(drawn);
  }
  if (pool.empty()) {
    getData().remove(PREF_CARD);
    return false;
  }
  const ICard& card = *pool[rand_.range(0, static_cast<int>(pool.size()))];
  if (willGetFromAd) count = static_cast<int>(std::ceil(static_cast<float>(count) * 1.5f));
  const int deviation = getDeviation(count, CARDS_DEVIATION);
  count = rand_.range(std::max(1, count - deviation), count + deviation + 1);
  getData().set(PREF_CARD, Json::list({Json::object({{"i", card.getId()}, {"c", count}})}));
  return true;
}

// --- the special chest ---

std::shared_ptr<Chest> Daily::getSpecialReward() {
  return slots_.getChestAtSlot(ChestSlot::Daily2, {.previousRarity = prevSpecialRarity_});
}

int Daily::getSpecialPoints() { return intIn(getData(), PREF_POINTS); }
void Daily::setSpecialPoints(int points) { getData().set(PREF_POINTS, points); }

// Asks for the chest's record, because the first chest of the game hides all others while it is shown.
int Daily::getRequiredSpecialPoints() {
  Chest chest(slots_.getSlotData(ChestSlot::Daily2, {.previousRarity = prevSpecialRarity_}));
  const Rarity rarity = chest.getRarity();
  if (rarity > Rarity::Legendary) throw std::runtime_error(std::string("Unknown rarirty: ") + kvlib::nameOf(rarity));
  return 6 * (static_cast<int>(rarity) + 1);
}

// --- claiming ---

void Daily::claim(Reward r, ClaimCallback cb) {
  bool timeExists;
  if (!canClaim(r, timeExists)) throw std::runtime_error(std::string("Can not claim reward: ") + nameOf(r));
  if (r == Reward::Special) return claimSpecial(std::move(cb));
  // The server's yes may get lost, or the game may end before it comes. The same claim made again gets it again.
  const std::string key = std::string(PREF_CLAIM) + nameOf(r);
  Text number = textIn(getData(), key);
  if (!number) {
    getData().set(key, *(number = base::newUuid()));
    st_.commit();
  }
  const auto onAnswer = [=, this](bool isOK, bool isTooEarly) {
    if (textIn(getData(), key) != number) return cb({});  // somebody else has signed in
    if (isOK || isTooEarly) getData().remove(key);        // saved along with the reward
    if (isOK) {
      claim2(r, false, cb);
    } else {
      cb({.isTooEarly = isTooEarly});
    }
  };
  tallyforge_.checkTime(getId(r), true, timeExists, getTimeRequiredForReward(r), onAnswer, number);
}

void Daily::claimWithAd(Reward r, ClaimCallback cb) {
  if (!canClaimWithAd(r)) {
    throw std::runtime_error(std::string("Reward ") + nameOf(r) + " can not be claimed with ad");
  }
  constexpr const char* KINDS[] = {"cards", "gold", "tokens"};
  const int number = static_cast<int>(r);
  core_.showReward(
      [=, this](bool completed) {
        if (completed) {
          claim2(r, true, cb);
        } else {
          cb({});
        }
      },
      "cdr", number, 0, KINDS[number]);
}

void Daily::claim2(Reward r, bool fromAd, ClaimCallback cb) {
  DailyRewardClaimResult result{.status = true};
  if (r == Reward::Card) {
    result.cardsMeta = getCardsReward();
    for (const ICardMeta& each : result.cardsMeta) inventory_.addCardCount(each.card(), each.getCount());
    setCard(!fromAd);
    onGranted(r, fromAd, CARD_POINTS);
  } else if (r == Reward::Gold) {
    result.gold = rand_.range(getInventoryGold(fromAd, false), getInventoryGold(fromAd, true) + 1);
    inventory_.addGold(result.gold, false, false, false);
    onGranted(r, fromAd, GOLD_POINTS);
  } else {
    result.tokens = rand_.range(getInventoryTokens(fromAd, false), getInventoryTokens(fromAd, true) + 1);
    inventory_.addTokens(result.tokens, false, false, false);
    onGranted(r, fromAd, TOKENS_POINTS);
  }
  cb(result);
}

void Daily::onGranted(Reward r, bool fromAd, int points) {
  setStartTimeSinceEpoch(r, fromAd, false);
  setSpecialPoints(getSpecialPoints() + points);
  st_.commit();
  onClaimedReward(r, fromAd, 0);
}

// The points go only when the chest opened.
void Daily::claimSpecial(ClaimCallback cb) {
  const std::shared_ptr<Chest> chest = getSpecialReward();
  const Rarity rarity = chest->getRarity();
  const int price = getRequiredSpecialPoints();
  chest->openChest([=, this](bool isOpen, std::shared_ptr<ChestOpenResult> opened) {
    if (!isOpen) return cb({});
    setSpecialPoints(getSpecialPoints() - price);
    prevSpecialRarity_ = rarity;
    onClaimedReward(Reward::Special, false, opened->chestTier);
    cb({.status = true, .chestOpenResult = opened});
  });
}

void Daily::onClaimedReward(Reward r, bool fromAd, int chestTier) {
  if (fromAd) {
    adClaimable_.erase(r);
  } else if (r != Reward::Special) {
    adClaimable_[r] = base::Clock::unixSeconds();
  }
  tallyforge_.addEvent(ProgressEventType::DailyClaim, fromAd, 0,
                       chestTier > 0 ? Text(std::to_string(chestTier)) : Text(), nameOf(r));
}

// --- notifications ---

Seconds Daily::getWaitingTime(Reward r) {
  bool isAdTimer;
  const Seconds left = getTimeLeft(r, isAdTimer);
  return isAdTimer ? 0 : left;
}

bool Daily::scheduleNotifications() {
  Seconds longest = std::max(getWaitingTime(Reward::Gold), getWaitingTime(Reward::Tokens));
  if (!getCardsReward().empty()) longest = std::max(longest, getWaitingTime(Reward::Card));
  if (longest <= 0) return false;
  using Platform = NativeComm::NComm::Platform;
  const Platform platform = core_.getPlatform();
  const bool repeats = platform != Platform::iOS && platform != Platform::OSX;
  core_.getMisc().scheduleNotification("Duskmarrow", "Daily reward is ready!", N_DAILY_PARAM, static_cast<int>(longest),
                                       repeats ? N_REPEAT_TIME : 0, true, N_DAILY_ID, 1);
  if (onNotifScheduledCB_) onNotifScheduledCB_(N_DAILY_PARAM);
  return false;  // it never stands in for that of the chests
}

void Daily::stopNotifications() {
  core_.getMisc().setBadge(0);
  core_.getMisc().stopNotification({{N_DAILY_ID}});
}

void Daily::reset() { core_.askNotificationPermission(); }

}  // namespace kvlib
