#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/StoreState.h"

// What the store's products hold and cost, and what currencies, cards and chests are worth in crystals.
namespace kvlib {

namespace {

struct Pack {
  const char* id;
  int amount;
  int priceInCrystals;  // 0: sold for money
};

constexpr Pack CRYSTALS[] = {
    {StoreManager::PRODUCT_CRYSTALS_STACK, 100},   {StoreManager::PRODUCT_CRYSTALS_BAG, 600},
    {StoreManager::PRODUCT_CRYSTALS_BUCKET, 1400}, {StoreManager::PRODUCT_CRYSTALS_BARREL, 3200},
    {StoreManager::PRODUCT_CRYSTALS_CART, 9000},   {StoreManager::PRODUCT_CRYSTALS_PYRAMID, 20000},
};
constexpr Pack GOLD[] = {
    {StoreManager::PRODUCT_GOLD_POUCH, 750, 50},
    {StoreManager::PRODUCT_GOLD_SATCHEL, 4000, 200},
    {StoreManager::PRODUCT_GOLD_CRATE, 20000, 800},
    {StoreManager::PRODUCT_GOLD_VAULT, 75000, 2500},
};
constexpr Pack TOKENS[] = {
    {StoreManager::PRODUCT_TOKENS_BOX, 1500, 150},
    {StoreManager::PRODUCT_TOKENS_BIG_BOX, 6000, 400},
    {StoreManager::PRODUCT_TOKENS_MEGA_BOX, 25000, 1250},
};
constexpr std::pair<const char*, Rarity> CHESTS[] = {
    {StoreManager::PRODUCT_CHEST_COMMON, Rarity::Common},
    {StoreManager::PRODUCT_CHEST_RARE, Rarity::Rare},
    {StoreManager::PRODUCT_CHEST_EPIC, Rarity::Epic},
    {StoreManager::PRODUCT_CHEST_LEGENDARY, Rarity::Legendary},
};

template <size_t N>
int lookUp(const Pack (&packs)[N], int Pack::*field, const Text& id, bool throwEx, const char* message) {
  for (const Pack& pack : packs) {
    if (id == pack.id) return pack.*field;
  }
  if (throwEx) throw std::runtime_error(message + id.value_or(""));
  return -1;
}

bool contains(const std::string& id, const char* part) { return id.find(part) != std::string::npos; }

int atLeastOne(float crystals) { return std::max(static_cast<int>(std::floor(crystals)), 1); }

}  // namespace

int StoreManager::getCrystalsForProduct(const Text& id, bool throwEx) {
  return lookUp(CRYSTALS, &Pack::amount, id, throwEx, "Unknown crystals product: ");
}
int StoreManager::getGoldForProduct(const Text& id, bool throwEx) {
  return lookUp(GOLD, &Pack::amount, id, throwEx, "Unknown gold product: ");
}
int StoreManager::getPriceInCrystalsForGoldProduct(const Text& id, bool throwEx) {
  return lookUp(GOLD, &Pack::priceInCrystals, id, throwEx, "Unknown gold product: ");
}
int StoreManager::getTokensForProduct(const Text& id, bool throwEx) {
  return lookUp(TOKENS, &Pack::amount, id, throwEx, "Unknown tokens product: ");
}
int StoreManager::getPriceInCrystalsForTokensProduct(const Text& id, bool throwEx) {
  return lookUp(TOKENS, &Pack::priceInCrystals, id, throwEx, "Unknown tokens product: ");
}
int StoreManager::getPriceInCrystalsForChestProduct(const Text& id, bool throwEx) {
  for (const auto& [chest, rarity] : CHESTS) {
    if (id == chest) return Cifri::chestsGetPriceInCrystalsForChest(rarity, s_->core.getCurrentGameTier());
  }
  if (throwEx) throw std::runtime_error("Unknown chest product: " + id.value_or(""));
  return -1;
}

bool StoreManager::isCrystalsProduct(const std::string& id) { return getCrystalsForProduct(id, false) >= 0; }
bool StoreManager::isGoldProduct(const std::string& id) { return getGoldForProduct(id, false) >= 0; }
bool StoreManager::isTokensProduct(const std::string& id) { return getTokensForProduct(id, false) >= 0; }
bool StoreManager::isChestProduct(const std::string& id) {
  return std::any_of(std::begin(CHESTS), std::end(CHESTS), [&](const auto& chest) { return id == chest.first; });
}
bool StoreManager::isCrystalsFreeProduct(const std::string& id) { return id == PRODUCT_CRYSTALS_FREE; }
bool StoreManager::isFreeGoldProduct(const std::string& id) { return id == PRODUCT_GOLD_FREE; }
bool StoreManager::isCardProduct(const std::string& id) { return contains(id, "ca_"); }
bool StoreManager::isLocalOffer(const std::string& id) { return id.starts_with("loc_"); }
bool StoreManager::isPackProduct(const std::string& id) { return contains(id, "mirewake.p_"); }
bool StoreManager::isDefferedProduct(const std::string& id) { return contains(id, "mirewake.df_"); }

int StoreManager::getRoundedCrystalsPrice(int price) {
  if (price < 100) return price;
  const int step = price < 1000 ? 10 : 100;
  return price / step * step - 1;
}

// The smallest packs set the rates.
float StoreManager::getCrystalsToGoldExchangeRate() {
  return static_cast<float>(GOLD[0].amount) / static_cast<float>(GOLD[0].priceInCrystals);
}
float StoreManager::getCrystalsToTokensExchangeRate() {
  return static_cast<float>(TOKENS[0].amount) / static_cast<float>(TOKENS[0].priceInCrystals);
}
int StoreManager::getCrystalsFromGoldViaExchangeRate(int gold) {
  return atLeastOne(static_cast<float>(gold) / getCrystalsToGoldExchangeRate());
}
int StoreManager::getCrystalsFromTokensViaExchangeRate(int tokens) {
  return atLeastOne(static_cast<float>(tokens) / getCrystalsToTokensExchangeRate());
}
int StoreManager::getGoldFromCrystalsViaExchangeRate(float crystals) {
  return static_cast<int>(std::floor(getCrystalsToGoldExchangeRate() * crystals));
}

float StoreManager::getCardValueInCrystals(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return 1;
    case Rarity::Rare:
      return 5;
    case Rarity::Epic:
      return 25;
    case Rarity::Legendary:
      return 125;
    default:
      throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(rarity));
  }
}

int StoreManager::getBoosterValueInCrystals(ICard& card) {
  return getCrystalsFromTokensViaExchangeRate(card.boosterGetCostInTokens());
}

int StoreManager::getCardMetaValueInCrystals(const ICardMeta& c) {
  int value = 0;
  if (c.getBoosterCount() > 0) value += getBoosterValueInCrystals(c.card()) * c.getBoosterCount();
  if (c.getCount() > 0) {
    value += static_cast<int>(std::floor(getCardValueInCrystals(c.card().getRarity()) * c.getCount()));
  }
  return value;
}

int StoreManager::getCardsMetaValueInCrystals(const std::vector<ICardMeta>& list) {
  int value = 0;
  for (const ICardMeta& each : list) value += getCardMetaValueInCrystals(each);
  return value;
}

int StoreManager::getProductValueInCrystals(MetaProduct& product) {
  int value = product.crystals + getCardsMetaValueInCrystals(product.cardsMeta);
  if (product.gold > 0) value += getCrystalsFromGoldViaExchangeRate(product.gold);
  if (product.cardMeta) value += getCardMetaValueInCrystals(*product.cardMeta);
  if (product.chestCount > 0) {
    const std::shared_ptr<Chest> chest = product.chest();
    value += Cifri::chestsGetPriceInCrystalsForChest(chest->getRarity(), chest->getTier()) * product.chestCount;
  }
  return value;
}

}  // namespace kvlib
