#include "GCore/core/ICard.h"

#include <algorithm>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

using NativeComm::storage2::CloudLogStorage2;
using NativeComm::storage2::CloudStorage2;

namespace {

constexpr int NO_NEXT_LEVEL = -9999;

[[noreturn]] void failOnOtherCards() { throw std::runtime_error("Operation not supported on non-booster cards"); }

}  // namespace

ICard::ICard(std::string id, Rarity rarity, ObjectType type, Inventory inventory, GCore& core,
             NativeComm::storage2::CloudLogStorage2* st)
    : id_(std::move(id)), rarity_(rarity), type_(type), inventory_(std::move(inventory)), core_(core), st_(st) {}

ICard::~ICard() = default;

// --- its record ---

Json ICard::getCardStorage() {
  Json cards = inventory_.getCardsStorage();
  return objectUnder(cards, id_);
}

void ICard::setSimulationParams(int count, int level) {
  Json record = getCardStorage();
  record.set(PREF_COUNT, count);
  record.set(PREF_LEVEL, level);
}

void ICard::mergeInternal(const Json& newData) {
  if (!newData.isObject()) return;
  Json record = getCardStorage();
  for (const auto& [key, value, line] : newData.entries()) {
    if (key == PREF_COUNT) {
      record.set(key, st_->mergeCounts(id_, getTotalCount(), intIn(newData, key)));
    } else if (key == PREF_LEVEL) {
      CloudStorage2::mergeBiggerInt(record, key, value);
    } else if (key == PREF_IS_NEW) {
      CloudStorage2::mergeBool(record, key, value, false);
    } else if (key == PREF_PURCHASED) {
      CloudStorage2::mergeBool(record, key, value, true);
    } else {
      record.set(key, value);
    }
  }
}

// --- use ---

void ICard::equip() { inventory_.onEquipCB(*this); }
bool ICard::isEquipped() { return inventory_.onIsEquipped && inventory_.onIsEquipped(*this); }
bool ICard::isAvailable() { return getLevel() > 0; }
bool ICard::isIncludedInBuild() const { return id_ != kvlib::Inventory::BOOSTER_ROBOT; }

// --- level and copies ---

int ICard::getMaxLevelForRarity(Rarity r) {
  const int rarity = static_cast<int>(r);
  return rarity >= 1 && rarity <= 4 ? 12 - 2 * rarity : 12;
}

Rarity ICard::getNextRarity(Rarity r) {
  if (r >= Rarity::Legendary) throw std::runtime_error("Legendary rarity does not have next rarity");
  return static_cast<Rarity>(static_cast<int>(r) + 1);
}

bool ICard::useMaxLevel() { return core_.isInStandardExecution() && !core_.hasCompletedTutorial(0); }

int ICard::getLevel() {
  return useMaxLevel() ? getMaxLevel() : std::clamp(intIn(getCardStorage(), PREF_LEVEL), 0, getMaxLevel());
}
int ICard::getMaxLevel() const { return getMaxLevelForRarity(rarity_); }
bool ICard::isMaxLevel() { return getLevel() >= getMaxLevel(); }
int ICard::getTotalCount() { return intIn(getCardStorage(), PREF_COUNT); }

int ICard::getCount() {
  const int total = getTotalCount(), level = getLevel();
  if (level == 1) return total - 1;
  return level == 0 || total == 0 ? total : total - Cifri::cardGetTotalCountForLevel(level);
}

int ICard::getCountForNextLevel() {
  const int level = getLevel();
  if (level >= getMaxLevel()) return NO_NEXT_LEVEL;
  return Cifri::cardGetTotalCountForLevel(level + 1) - Cifri::cardGetTotalCountForLevel(level);
}

bool ICard::canUpgrade() { return !isMaxLevel() && getCount() >= getCountForNextLevel(); }

void ICard::addCount(int count) {
  if (st_) st_->addToCount(id_, count);
  getCardStorage().set(PREF_COUNT, getTotalCount() + count);
}

// --- upgrades ---

int ICard::getUpgradeGoldCost() { return Cifri::cardGetGoldForLevel(getLevel() + 1, *this); }
int ICard::getUpgradeXP() { return Cifri::cardGetXPForLevel(getLevel() + 1, *this); }

std::shared_ptr<QuickPurchase> ICard::upgrade() {
  const int level = getLevel();
  if (isMaxLevel()) throw std::runtime_error("Card is max level: " + id_ + ", level: " + std::to_string(level));
  if (!canUpgrade()) {
    throw std::runtime_error("Not enough cards for upgrade: " + id_ + ", level: " + std::to_string(level) +
                             ", cards: " + std::to_string(getCount()) +
                             ", required cards: " + std::to_string(getCountForNextLevel()));
  }
  const int next = level + 1;
  const int price = getUpgradeGoldCost(), xp = getUpgradeXP();
  const std::string item = "up_" + id_;
  return QuickPurchase::create(&core_, price, PurchaseCurrency::Gold, item, [this, next, price, xp, item](auto&) {
    // Another purchase or a reward may have brought the level meanwhile: nobody pays for it again.
    if (getLevel() >= next) return false;
    const auto deal = core_.getInventoryInternal().onlyOnce(item + "_" + std::to_string(next));
    return inventory_.onSpendGold(price, xp, item, false, [this, next] {
      if (askedGTForUpgrade_ && !adUpgradeOp_) {
        core_.getGT().reward("up_card_r", Json::object({{"value", getValueForUpOpt(OPT_UP_GOLD, next)}}));
      }
      getCardStorage().set(PREF_LEVEL, next);
      inventory_.onUpgradeCard(id_, next);
    });
  });
}

void ICard::upgradeToNextLevel() {
  const int level = getLevel();
  if (isMaxLevel()) throw std::runtime_error("Card is max level: " + id_ + ", level: " + std::to_string(level));
  const CloudLogStorage2::Deal deal(st_, "level_" + std::to_string(level + 1));  // other devices may get it, too
  addCount(getCountForNextLevel());
  getCardStorage().set(PREF_LEVEL, level + 1);
}

// --- upgrades for a rewarded video ---

bool ICard::canUpgradeWithAd() {
  const int level = getLevel();
  const bool isLow = (rarity_ == Rarity::Common && level < 3) || (rarity_ == Rarity::Rare && level < 2);
  return disableAdUpgradeOp(isLow && canUpgrade());
}

bool ICard::disableAdUpgradeOp(bool result) {
  if (!result) adUpgradeOp_ = askedGTForUpgrade_ = false;
  return result;
}

int ICard::getValueForUpOpt(const std::string& opt, int level) {
  if (opt != OPT_UP_AD && opt != OPT_UP_GOLD) throw std::runtime_error("Unknown opt: " + opt);
  return Cifri::cardGetGoldForLevel(level, *this);
}

void ICard::checkAdUpgradeOpportunity(Action<bool> cb, bool inTutorial) {
  if (inTutorial) return cb(false);
  if (!canUpgradeWithAd()) throw std::runtime_error("Card can not be upgraded with an ad: " + id_);
  const auto alternative = [this, next = getLevel() + 1](const char* opt) {
    return GTAlt{opt, Json::object({{"value", getValueForUpOpt(opt, next)}})};
  };
  const int question = ++upgradeAdOpportunityCount_;
  core_.getGT().ask(
      "up_card", std::vector<GTAlt>{alternative(OPT_UP_AD), alternative(OPT_UP_GOLD)},
      [this, question, cb](GTAnswer& answer) {
        if (question != upgradeAdOpportunityCount_) return;
        adUpgradeOp_ = answer.getValue() == OPT_UP_AD;
        askedGTForUpgrade_ = true;
        answer.use();
        cb(adUpgradeOp_);
      },
      true);
}

void ICard::cancelCheckAdUpgradeOpportunity() { ++upgradeAdOpportunityCount_; }

void ICard::upgradeAd(Action<bool> cb) {
  if (!adUpgradeOp_) throw std::runtime_error("No ad upgrade opportunity for card: " + id_);
  core_.showReward(
      [this, cb](bool status) {
        if (status) {
          const int next = getLevel() + 1;
          if (askedGTForUpgrade_ && adUpgradeOp_) {
            core_.getGT().reward("up_card_r", Json::object({{"value", getValueForUpOpt(OPT_UP_AD, next)}}));
          }
          const int xp = Cifri::cardGetXPForLevel(next, *this);
          getCardStorage().set(PREF_LEVEL, next);
          inventory_.onUpgradeCardAd(id_, next, xp);
        }
        cb(status);
      },
      "uc", 0, 0, id_);
}

// --- what only boosters and vehicles can do ---

bool ICard::boosterIsActive() { failOnOtherCards(); }
void ICard::boosterCanBuyWithAd(Action<bool>) { failOnOtherCards(); }
void ICard::boosterTutorialAddActivations() { failOnOtherCards(); }
void ICard::boosterAddActivationsComradesLetsGiveToGive() { failOnOtherCards(); }
void ICard::boosterActivate() { failOnOtherCards(); }
void ICard::boosterDeactivate() { failOnOtherCards(); }
int ICard::boosterGetCostInTokens() { failOnOtherCards(); }
int ICard::boosterGetActivationCount() { failOnOtherCards(); }
std::shared_ptr<QuickPurchase> ICard::boosterBuyActivation(PurchaseSource) { failOnOtherCards(); }
std::shared_ptr<QuickPurchase> ICard::boosterBuyMultipleActivations(PurchaseSource) { failOnOtherCards(); }
int ICard::boosterGetMultipleActivationsCount() { failOnOtherCards(); }
int ICard::boosterGetMultipleActivationsCostInTokens() { failOnOtherCards(); }
void ICard::boosterBuyActivationWithAd(PurchaseSource, Action<bool>) { failOnOtherCards(); }
void ICard::cancelBoosterBuyActivationWithAd() { failOnOtherCards(); }

}  // namespace kvlib
