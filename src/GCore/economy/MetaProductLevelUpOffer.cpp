/*
 * Picks random cards that can't be upgraded yet, works out the copies they lack and a share of the
 * gold, and sells both for crystals. enableOffer makes a new pack: it asks the group test how many
 * cards to use, picks and saves them, and only then sets the price, since the price function is
 * given this object. The constructor restores a saved pack in the same order, cards before price.
 * After a purchase, finalize reports the conversion and tries to enable the next pack at once.
 */
#include "GCore/economy/MetaProductLevelUpOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/storage2/Storage2.h"

namespace kvlib {

namespace {
constexpr const char* GOLD = "gold";
constexpr double GOLD_SHARE = 0.83;  // of what the upgrades cost
}  // namespace

MetaProductLevelUpOffer::MetaProductLevelUpOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st,
                                                 Func<int, MetaProduct&> calcPriceCrystals)
    : MetaProductOffer(std::move(id), 0, nullptr, st, 0, nullptr, 0, 0, 0, nullptr),
      core_(core),
      calcPriceCrystals_(std::move(calcPriceCrystals)) {
  // Without a saved world avLevel_ stays null, and the offer counts as unavailable.
  if (const Text world = textIn(st_->getData(), getAvWorldKey())) {
    avLevel_ = core_.findLevelByWorldAndIndex(*world, intIn(st_->getData(), getAvLevelKey()));
  }
  if (!isAvailable()) return;
  restoreState();
  initPrice();
}

void MetaProductLevelUpOffer::restoreState() {
  const Json state = st_->get(getCardsKey());
  gold = intIn(state, GOLD);
  std::vector<ICardMeta> cards;
  for (const Json::Entry& entry : state.entries()) {
    // The gold sits in the same object as the card counts, so its key must not be looked up as a
    // card id.
    if (entry.key == GOLD) continue;
    ICard* card = core_.getInventory().getCardById(entry.key);
    // An unknown card ends the restore before cardsMeta is replaced. After construction the list
    // is then still empty, which hides the offer instead of showing part of a pack.
    if (!card) return;
    cards.emplace_back(*card, intIn(state, entry.key));
  }
  cardsMeta = std::move(cards);
}

void MetaProductLevelUpOffer::saveCardsState() {
  Json state = Json::object();
  for (const ICardMeta& each : cardsMeta) state.set(each.card().getId(), each.getCount());
  state.set(GOLD, gold);
  st_->setTimedValue(getCardsKey(), state);
}

void MetaProductLevelUpOffer::initPrice() {
  setPriceInCrystals(StoreManager::getRoundedCrystalsPrice(calcPriceCrystals_(*this)));
}

bool MetaProductLevelUpOffer::isAvailable() { return avLevel_ && !avLevel_->isLocked(); }

bool MetaProductLevelUpOffer::isVisible() {
  return !cardsMeta.empty() && isAvailable() && !isFinalized() && getShowIndex() > 0;
}

void MetaProductLevelUpOffer::enableOffer(int newSessIndex, Action<bool> cb) {
  static const std::vector<std::string> alternatives = {"cn3", "cn4", "cn5"};
  core_.getGT().ask(
      "lvup_cn", alternatives,
      [this, self = shared_from_this(), newSessIndex, cb](GTAnswer& answer) {
        const CardsNum cardsNum = optToCN(answer.getValue());
        initOffer(cardsNum);
        if (cardsMeta.empty()) {
          setShowIndex(-1);
          return cb(false);
        }
        // The answer counts as used only if the pack has the size that was asked for. When
        // getUpgradeableCardsAndGold fell back to another size, the player didn't see the tested
        // variant.
        if (static_cast<int>(cardsMeta.size()) == static_cast<int>(cardsNum)) answer.use();
        removeFinalize();
        initPrice();
        setShowIndex(newSessIndex);
        cb(true);
      },
      true);
}

void MetaProductLevelUpOffer::initOffer(CardsNum cardsNum) {
  int goldForUpgrades = 0;
  cardsMeta = getUpgradeableCardsAndGold(cardsNum, goldForUpgrades);
  // With no cards found, neither the gold nor the saved state is touched; enableOffer then stores
  // -1 as show index, which hides the offer.
  if (cardsMeta.empty()) return;
  gold = goldForUpgrades;
  saveCardsState();
}

MetaProductLevelUpOffer::CardsNum MetaProductLevelUpOffer::optToCN(const Text& option) {
  return option == "cn4" ? CardsNum::Mid : option == "cn5" ? CardsNum::High : CardsNum::Low;
}

// More cards means fewer levels for each: 3 cards get 3 levels, 4 get 2 and 5 get 1.
int MetaProductLevelUpOffer::getUpgradeLevelsForCardsNum(CardsNum cardsNum) {
  const int number = static_cast<int>(cardsNum);
  if (number < 3 || number > 5) throw std::runtime_error("Unknown cards num: " + std::to_string(number));
  return 6 - number;
}

std::vector<ICard*> MetaProductLevelUpOffer::getUpgradeableCardsToLevels(CardsNum cardsNum) {
  const int levels = getUpgradeLevelsForCardsNum(cardsNum);
  std::vector<ICard*> cards;
  for (const auto& card : core_.getInventory().getAllCards()) {
    // Boosters and vehicles have no upgrades to pay for.
    if (card->canEquip() && card->isIncludedInBuild() && card->isAvailable() && !card->isMaxLevel() &&
        !card->canUpgrade() && card->getLevel() + levels <= card->getMaxLevel()) {
      cards.push_back(card.get());
    }
  }
  // Too few cards count as none, which tells getUpgradeableCardsAndGold to try another size.
  if (static_cast<int>(cards.size()) < static_cast<int>(cardsNum)) cards.clear();
  return cards;
}

std::vector<ICardMeta> MetaProductLevelUpOffer::getUpgradeableCardsAndGold(CardsNum cardsNum, int& gold) {
  // The requested size goes first, then the sizes from low to high. A request for Mid that finds
  // too few cards falls back to Low, with 3 cards and 3 levels each.
  for (CardsNum each : {cardsNum, CardsNum::Low, CardsNum::Mid, CardsNum::High}) {
    const std::vector<ICard*> cards = getUpgradeableCardsToLevels(each);
    if (!cards.empty()) return prepareMeta(cards, each, gold);
  }
  return {};
}

// Adds to gold without resetting it, so the caller has to pass in zero.
std::vector<ICardMeta> MetaProductLevelUpOffer::prepareMeta(std::vector<ICard*> cards, CardsNum cardsNum, int& gold) {
  while (static_cast<int>(cards.size()) > static_cast<int>(cardsNum)) {
    cards.erase(cards.begin() + core_.getRand().range(0, static_cast<int>(cards.size())));
  }
  const int levels = getUpgradeLevelsForCardsNum(cardsNum);
  std::vector<ICardMeta> result;
  for (ICard* card : cards) {
    const int level = card->getLevel();
    // Totals are cumulative, so their difference is what the levels cost in copies. With totals of
    // 50 now and 120 at the target, and 20 copies in hand, 50 are missing.
    const int missing =
        Cifri::cardGetTotalCountForLevel(level + levels) - Cifri::cardGetTotalCountForLevel(level) - card->getCount();
    int goldForUpgrades = 0;
    for (int next = level + 1; next <= level + levels; ++next) {
      goldForUpgrades += Cifri::cardGetGoldForLevel(next, *card);
    }
    // The share is cut to a whole number for each card before it is added: upgrades for 1050 gold
    // give 871, not 871.5.
    gold += static_cast<int>(GOLD_SHARE * goldForUpgrades);
    result.emplace_back(*card, missing);
  }
  return result;
}

void MetaProductLevelUpOffer::finalize() {
  sendConversionReward();
  MetaProductOffer::finalize();
  enableOffer(core_.getNewSessIndex(), [this](bool enabled) {
    // enableOffer has called removeFinalize, which sets the rate to 0, so the 1 must be written
    // after it.
    if (enabled) setShowRate(1);
  });
}

void MetaProductLevelUpOffer::sendConversionReward() {
  if (LevelBinder* newest = core_.getNewestLevelForType(LevelType::Normal); avLevel_ && newest) {
    const int index = avLevel_->getTotalIndex();
    const int ahead = newest->getTotalIndex() - index;
    // Two levels have a limit on how far the player may have moved on. From index 13 a newest
    // level of 19 still counts and 20 doesn't; from index 20 the last one that counts is 31.
    const bool isTooLate = (index == 13 && ahead > 6) || (index == 20 && ahead > 11);
    if (ahead >= 1 && !isTooLate) core_.getGT().reward("show_level_up_r");
  }
  core_.getGT().reward("lvup_cn_r");
}

}  // namespace kvlib
