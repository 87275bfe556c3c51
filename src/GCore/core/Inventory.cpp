#include "GCore/core/Inventory.h"

#include <algorithm>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/Cifri.h"

namespace kvlib {

struct Inventory::CardSource {
  Func<Json> getCardsStorage;
  NativeComm::storage2::CloudLogStorage2* st;

  // What every card borrows.
  ICard::Inventory lend(Inventory& inventory) const {
    ICard::Inventory lent;
    lent.getCardsStorage = getCardsStorage;
    lent.onSpendGold = [&inventory](int gold, int xp, const std::string& item, bool pingCallback, Action<> onSuccess) {
      return inventory.doSpendGold(gold, xp, item, pingCallback, std::move(onSuccess));
    };
    lent.onUpgradeCard = [&inventory](const std::string& id, int next) { inventory.doUpgradeCard(id, next); };
    lent.onUpgradeCardAd = [&inventory](const std::string& id, int next, int xp) {
      inventory.doUpgradeCardAd(id, next, xp);
    };
    return lent;
  }

  ICard::Inventory lendToBooster(Inventory& inventory) const {
    ICard::Inventory lent = lend(inventory);
    lent.onSpendTokens = [&inventory](int tokens, int xp, const std::string& item, bool pingCallback,
                                      Action<> onSuccess) {
      return inventory.doSpendTokens(tokens, xp, item, pingCallback, std::move(onSuccess));
    };
    return lent;
  }
};

Inventory::Inventory(GCore& core, Tallyforge& tallyforge) : core_(core), tallyforge_(tallyforge) {}
Inventory::~Inventory() = default;

void Inventory::initCards(Func<Json> getCardsStorage, NativeComm::storage2::CloudLogStorage2* st) {
  using enum Rarity;
  using enum ObjectType;
  const CardSource source{std::move(getCardsStorage), st};
  addCard(WEAPON_PISTOL, Common, Weapon, source);
  addCard(WEAPON_M16, Rare, Weapon, source);
  addCard(WEAPON_SHOTGUN, Common, Weapon, source);
  addCard(WEAPON_REVOLVER, Common, Weapon, source);
  addCard(WEAPON_AK47, Legendary, Weapon, source);
  addCard(WEAPON_BURNER, Epic, Weapon, source);
  addCard(WEAPON_RIOTGUN, Common, Weapon, source);
  addCard(WEAPON_MORTAR, Rare, Weapon, source);
  addCard(WEAPON_MINIGUN, Legendary, Weapon, source);
  addCard(WEAPON_SAWGUN, Common, Weapon, source);
  addCard(WEAPON_BAZOOKA, Rare, Weapon, source);
  addCard(WEAPON_TESLAGUN, Epic, Weapon, source);
  addCard(WEAPON_RAILGUN, Epic, Weapon, source);
  addCard(WEAPON_BFG, Legendary, Weapon, source);
  addCard(GEAR_GRENADE, Epic, Gear, source);
  addCard(GEAR_MOLOTOV, Rare, Gear, source);
  addCard(GEAR_GAS_TANK, Common, Gear, source);
  addCard(GEAR_BEAR_TRAP, Common, Gear, source);
  addCard(GEAR_DUMMY, Legendary, Gear, source);
  addCard(GEAR_BOMB, Epic, Gear, source);
  addCard(GEAR_LASER_MINE, Rare, Gear, source);
  addBoosterCard(BOOSTER_VEST, Heroic, 1, source, 120, 5, 540);
  addBoosterCard(BOOSTER_SPEED, Heroic, 2, source, 60, 5, 270);
  addBoosterCard(BOOSTER_DRONE, Heroic, 3, source, 250, 5, 1125);
  addBoosterCard(BOOSTER_TURRET, Heroic, 4, source, 300, 5, 1350);
  addBoosterCard(BOOSTER_ROBOT, Heroic, 5, source, 500, 0, 0);
  addVehicleCard(VEHICLE_TANK, Heroic, 1, source, 400, 3, 1080);
  addVehicleCard(VEHICLE_MECH, Heroic, 2, source, 500, 3, 1350);
}

void Inventory::addCard(const std::string& id, Rarity rarity, ObjectType type, const CardSource& source) {
  if (getCardById(id)) throw std::runtime_error("Card already exists: " + id);
  ICard::Inventory lent = source.lend(*this);
  lent.onEquipCB = [this](ICard& card) { doEquip(card); };
  lent.onIsEquipped = [this](ICard& card) {
    return card.getId() == (card.getObjectType() == ObjectType::Weapon ? getEquippedWeaponId() : getEquippedGearId());
  };
  cards_.push_back(std::make_unique<ICard>(id, rarity, type, std::move(lent), core_, source.st));
}

void Inventory::addBoosterCard(const std::string& id, Rarity rarity, int boosterIndex, const CardSource& source,
                               int tokensCost, int multipleActivationsCount, int multipleActivationPriceInTokens) {
  if (getCardById(id)) throw std::runtime_error("Booster Card already exists: " + id);
  const ICardBooster::Prices prices{tokensCost, multipleActivationsCount, multipleActivationPriceInTokens};
  cards_.push_back(std::make_unique<ICardBooster>(id, rarity, ObjectType::Booster, boosterIndex, prices,
                                                  source.lendToBooster(*this), core_, source.st, tallyforge_));
}

void Inventory::addVehicleCard(const std::string& id, Rarity rarity, int boosterIndex, const CardSource& source,
                               int tokensCost, int multipleActivationsCount, int multipleActivationPriceInTokens) {
  if (getCardById(id)) throw std::runtime_error("Booster Card already exists: " + id);
  const ICardBooster::Prices prices{tokensCost, multipleActivationsCount, multipleActivationPriceInTokens};
  cards_.push_back(std::make_unique<ICardVehicle>(id, rarity, ObjectType::Vehicle, boosterIndex, prices,
                                                  source.lendToBooster(*this), core_, source.st, tallyforge_));
}

ICard* Inventory::getCardById(const Text& id) {
  const auto found = std::ranges::find_if(cards_, [&](const auto& card) { return card->getId() == id; });
  return found == cards_.end() ? nullptr : found->get();
}

std::vector<ICard*> Inventory::getCardsByType(ObjectType type, bool upgradeableOnly) {
  std::vector<ICard*> found;
  for (const auto& card : cards_) {
    if (card->getObjectType() != type || !card->isIncludedInBuild()) continue;
    if (!upgradeableOnly || card->canUpgrade()) found.push_back(card.get());
  }
  return found;
}

std::vector<ICard*> Inventory::getAvailableCardsByRarity(Rarity r) {
  std::vector<ICard*> found;
  for (const auto& card : cards_) {
    if (card->getRarity() == r && card->isIncludedInBuild() && card->includeInChests() && !card->useMaxLevel() &&
        card->isAvailable()) {
      found.push_back(card.get());
    }
  }
  return found;
}

bool Inventory::isRarityAvailable(Rarity r) {
  return std::ranges::any_of(cards_, [r](const auto& card) {
    return card->getRarity() == r && card->includeInChests() && card->isAvailable();
  });
}

bool Inventory::hasUpgradeableCardsOfType(ObjectType t) {
  return std::ranges::any_of(cards_, [t](const auto& c) { return c->getObjectType() == t && c->canUpgrade(); });
}

ICard* Inventory::getEquippedWeapon() {
  ICard* card = getCardById(getEquippedWeaponId());
  return card && card->isAvailable() ? card : nullptr;
}

ICard* Inventory::getEquippedGear() {
  ICard* card = getCardById(getEquippedGearId());
  return card && card->isAvailable() ? card : nullptr;
}

ICard* Inventory::tutorialGetUpgradeableWeapon() {
  ICard* weapon = getEquippedWeapon();
  return weapon && weapon->canUpgrade() && getGold() >= weapon->getUpgradeGoldCost() ? weapon : nullptr;
}

int Inventory::getXPForRank(int rank) { return Cifri::rankToXP(rank); }

bool Inventory::boostersAvailable() {
  if (core_.getCampaignDifficulty() == CampaignDifficulty::Normal) {
    LevelBinder* gate = core_.findLevelByWorldAndIndex(GCore::WORLD_1_ID, FIRST_LEVEL_WITH_BOOSTERS);
    if (!gate || gate->isLocked()) return false;
    for (const auto& card : cards_) {
      if (!card->canEquip() && !card->isAvailable()) card->upgradeToNextLevel();
    }
  }
  return true;
}

}  // namespace kvlib
