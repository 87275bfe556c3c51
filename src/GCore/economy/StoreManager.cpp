#include "GCore/economy/StoreManager.h"

#include <charconv>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/MetaProductBoosterOffer.h"
#include "GCore/economy/MetaProductCard.h"
#include "GCore/economy/MetaProductFree.h"
#include "GCore/economy/MetaProductLevelUpOffer.h"
#include "GCore/economy/MetaProductRarityOffer.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/StoreState.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Log.h"

// The catalogue, and what is looked for in it.
namespace kvlib {

using NativeComm::components::StoreProductRequestInfo;

constexpr float PRODUCTS_SECONDS = 3;

StoreManager::StoreManager(GCore& core, InventoryInternal& inventory, Tallyforge& tallyforge, Platform platform,
                           NativeComm::storage2::CloudLogStorage2* st, SlotsMasterInternal& slotsMaster,
                           bool isEditorContext)
    : s_(new State{core, inventory, tallyforge, std::move(platform), st, slotsMaster, isEditorContext}) {}

StoreManager::~StoreManager() = default;

NativeComm::storage2::Storage2& StoreManager::storage() { return s_->st ? *s_->st : s_->core.getTransactionsLog(); }

void StoreManager::commit() {
  if (!s_->isEditorContext) storage().commit();
}

bool StoreManager::isLevelUnlocked(GCore& core, const char* worldId, int index) {
  LevelBinder* level = core.findLevelByWorldAndIndex(worldId, index);
  return level && !level->isLocked();
}

// --- the catalogue ---

StoreManager::ProductRequests StoreManager::getConsumableInAppProducts() {
  ProductRequests requests;
  for (const char* id : {PRODUCT_CRYSTALS_STACK, PRODUCT_CRYSTALS_BAG, PRODUCT_CRYSTALS_BUCKET, PRODUCT_CRYSTALS_BARREL,
                         PRODUCT_CRYSTALS_CART, PRODUCT_CRYSTALS_PYRAMID}) {
    requests.emplace_back(StoreProductRequestInfo::TYPE_CONSUMABLE, id, getCrystalsForProduct(id, true));
  }
  requests.emplace_back(StoreProductRequestInfo::TYPE_CONSUMABLE, PRODUCT_PACK_PREREG);
  requests.emplace_back(StoreProductRequestInfo::TYPE_CONSUMABLE, PRODUCT_DEFFERED_PACK_CRYSTALS);
  return requests;
}

StoreManager::ProductRequests StoreManager::getAllProducts() { return getConsumableInAppProducts(); }

void StoreManager::getProducts(Action<Catalogue&, Text> cb) {
  const auto isAnswered = std::make_shared<bool>(false);
  const auto take = [=, this](const std::optional<NativeProducts>& products, Text error) {
    if (*isAnswered && !products) return;
    bool initialisedOffer = false;
    try {
      initialisedOffer = rebuildCatalogue(products);
    } catch (const std::exception& failure) {
      base::Log::error(std::string("======== EX: ") + failure.what());
      s_->productsLoadedSuccessfuly = false;
      error = failure.what();  // who asked waits for an answer, and a purchase for its crediting
    }
    if (!std::exchange(*isAnswered, true)) cb(s_->loadedProducts, error);
    if (initialisedOffer) commit();
  };
  s_->platform.onGetProducts(getAllProducts(), take);
  if (*isAnswered) return;
  // Some platform's stores never answer. What comes late is there for whoever asks next.
  NativeComm::CoreNativeBehaviour::waitForSeconds(PRODUCTS_SECONDS, [=, this] {
    if (*isAnswered) return;
    if (!s_->productsLoadedSuccessfuly) return take({}, NativeComm::BaseCore::INAPP_ERROR_CONNECT);
    *isAnswered = true;
    getKnownProducts(cb);
  });
}

bool StoreManager::rebuildCatalogue(const std::optional<NativeProducts>& products) {
  Catalogue& results = s_->loadedProducts;
  s_->productsLoadedSuccessfuly = products.has_value();
  bool initialisedOffer = false;
  if (products) {
    for (const auto& [id, product] : *products) {
      if (isPackProduct(id)) {
        initialisedOffer |= initMetaProductPack(results, product, {});
      } else {
        results[id] = std::make_shared<MetaProduct>(product, &storage(), isCrystalsProduct(id), false);
      }
    }
  }
  addLocalProducts(results);
  return initialisedOffer;
}

void StoreManager::addLocalProducts(Catalogue& results) {
  const auto addPack = [&](const char* id, int price, int amount) {
    auto product =
        std::make_shared<StoreProduct>(id, std::to_string(price), StoreProductRequestInfo::TYPE_CONSUMABLE, amount);
    results[id] = std::make_shared<MetaProduct>(product, &storage(), false, true);
  };
  for (const char* id : {PRODUCT_GOLD_POUCH, PRODUCT_GOLD_SATCHEL, PRODUCT_GOLD_CRATE, PRODUCT_GOLD_VAULT}) {
    addPack(id, getPriceInCrystalsForGoldProduct(id, true), getGoldForProduct(id, true));
  }
  for (const char* id : {PRODUCT_TOKENS_BOX, PRODUCT_TOKENS_BIG_BOX, PRODUCT_TOKENS_MEGA_BOX}) {
    addPack(id, getPriceInCrystalsForTokensProduct(id, true), getTokensForProduct(id, true));
  }
  addFreeProducts(results);
  addChestProducts(results);
  const std::pair<const char*, Rarity> cards[] = {{PRODUCT_CARD_SLOT_1, Rarity::Common},
                                                  {PRODUCT_CARD_SLOT_2, Rarity::Rare},
                                                  {PRODUCT_CARD_SLOT_3, Rarity::Epic},
                                                  {PRODUCT_CARD_SLOT_4, Rarity::Legendary}};
  for (const auto& [id, rarity] : cards) {
    results[id] = std::make_shared<MetaProductCard>(s_->core, id, rarity, &storage());
  }
}

void StoreManager::addFreeProducts(Catalogue& results) {
  static constexpr struct {
    MetaProductFree::Rewards crystals, gold;
  } tiers[] = {{{3, 6, 9}, {50, 100, 150}},
               {{4, 8, 12}, {75, 150, 225}},
               {{5, 10, 15}, {100, 200, 300}},
               {{6, 12, 18}, {150, 300, 450}}};
  const int tier = s_->core.getCurrentGameTier();
  if (tier < 1 || tier > static_cast<int>(std::size(tiers))) {
    throw std::runtime_error("Unknown tier: " + std::to_string(tier));
  }
  const auto add = [&](const char* id, const MetaProductFree::Rewards& rewards) {
    results[id] = std::make_shared<MetaProductFree>(s_->core, id, rewards, &storage());
  };
  add(PRODUCT_CRYSTALS_FREE, tiers[tier - 1].crystals);
  add(PRODUCT_GOLD_FREE, tiers[tier - 1].gold);
}

void StoreManager::addChestProducts(Catalogue& results) {
  struct Entry {
    const char* id;
    ChestSlot slot;
    Rarity rarity;
  };
  const int tier = s_->core.getCurrentGameTier();
  for (const Entry& each : {Entry{PRODUCT_CHEST_COMMON, ChestSlot::Store1, Rarity::Common},
                            Entry{PRODUCT_CHEST_RARE, ChestSlot::Store2, Rarity::Rare},
                            Entry{PRODUCT_CHEST_EPIC, ChestSlot::Store3, Rarity::Epic},
                            Entry{PRODUCT_CHEST_LEGENDARY, ChestSlot::Store4, Rarity::Legendary}}) {
    auto product =
        std::make_shared<StoreProduct>(each.id, std::to_string(getPriceInCrystalsForChestProduct(Text(each.id), true)),
                                       StoreProductRequestInfo::TYPE_CONSUMABLE);
    results[each.id] = std::make_shared<MetaProduct>(product, [this, each, tier] {
      return s_->slotsMaster.getChestAtSlot(each.slot, {.chest = {{each.rarity, tier}}});
    });
  }
}

// The game's own products follow the player's progress.
bool StoreManager::getKnownProducts(const Action<Catalogue&, Text>& cb) {
  if (!s_->productsLoadedSuccessfuly) return false;
  addLocalProducts(s_->loadedProducts);
  cb(s_->loadedProducts, {});
  return true;
}

void StoreManager::tryLoadProducts(Action<Catalogue*> cb) {
  if (s_->productsLoadedSuccessfuly) return cb(&s_->loadedProducts);
  getProducts([this, cb](Catalogue& products, Text) { cb(s_->productsLoadedSuccessfuly ? &products : nullptr); });
}

std::shared_ptr<MetaProduct> StoreManager::getMetaProductFromLoadedProducts(const std::string& id) {
  const std::shared_ptr<MetaProduct>* found = s_->loadedProducts.find(id);
  return found ? *found : nullptr;
}

std::string StoreManager::getPurchaseLocation(const std::string& id) {
  const auto found = s_->purchaseLocation.find(id);
  return found == s_->purchaseLocation.end() ? "" : found->second;
}

// --- packs and offers ---

// Doesn't ask for the chest at the slot: the first chest of the game hides all others while it is shown, but an offer
// has its price then, too, and what was paid for must be given.
Func<std::shared_ptr<Chest>> StoreManager::chestFor(ChestSlot slot, Rarity rarity) {
  return [this, slot, rarity] {
    return std::make_shared<Chest>(s_->slotsMaster, slot,
                                   ChestDescription{.chest = {{rarity, s_->core.getCurrentGameTier()}}});
  };
}

std::shared_ptr<MetaProductOffer> StoreManager::getStarterPack(const std::string& productId,
                                                               std::shared_ptr<StoreProduct> p,
                                                               Func<bool> visibilityTest) {
  std::shared_ptr<MetaProductOffer>& offer = s_->offerCache[productId];
  if (!offer) {
    const bool isPrereg = productId == PRODUCT_PACK_PREREG;
    offer = std::make_shared<MetaProductOffer>(productId, 0, std::move(p), &storage(), 0,
                                               chestFor(ChestSlot::OfferStart, Rarity::Rare), 1, isPrereg ? 700 : 500,
                                               isPrereg ? 2000 : 0, std::move(visibilityTest));
  }
  return offer;
}

bool StoreManager::initMetaProductPack(Catalogue& results, std::shared_ptr<StoreProduct> p, const Text& id) {
  const std::string productId = id ? *id : p ? p->productId : "";
  GCore& core = s_->core;
  const auto starterPack = [&](Rarity rarity, int crystals, Func<bool> visibilityTest) {
    return std::make_shared<MetaProductOffer>(productId, 0, p, &storage(), 0, chestFor(ChestSlot::OfferStart, rarity),
                                              1, crystals, 0, std::move(visibilityTest));
  };
  const auto value = [this](MetaProduct& product) { return getProductValueInCrystals(product); };
  const auto activations = [&](const char* card, int count) {
    return ICardMeta(*core.getInventory().getCardById(Text(card))).setBoosterCount(count);
  };
  const auto rarityOffer = [&](ChestSlot slot, Rarity rarity, int chests, std::vector<ICardMeta> cards) {
    return std::make_shared<MetaProductRarityOffer>(core, productId, &storage(), chestFor(slot, rarity), chests,
                                                    std::move(cards), rarity, value);
  };

  std::shared_ptr<MetaProductOffer> offer;
  if (productId == PRODUCT_PACK_STARTER) {
    offer = getStarterPack(productId, p, [this, &core] {
      return !getPreregOffer()->isInitialized() && isLevelUnlocked(core, GCore::WORLD_1_ID, 3) &&
             !isLevelUnlocked(core, GCore::WORLD_2_ID, 2);
    });
  } else if (productId == PRODUCT_PACK_STARTER_2) {
    offer = starterPack(Rarity::Epic, 1000, [&core] {
      return isLevelUnlocked(core, GCore::WORLD_2_ID, 5) && !isLevelUnlocked(core, GCore::WORLD_3_ID, 3);
    });
  } else if (productId == PRODUCT_PACK_STARTER_3) {
    offer = starterPack(Rarity::Legendary, 2000, [&core] { return isLevelUnlocked(core, GCore::WORLD_3_ID, 4); });
  } else if (productId == PRODUCT_LOCAL_RARITY_RARE) {
    offer = rarityOffer(ChestSlot::OfferRarity, Rarity::Rare, 4, {activations(Inventory::BOOSTER_VEST, 10)});
  } else if (productId == PRODUCT_LOCAL_RARITY_EPIC) {
    offer = rarityOffer(ChestSlot::OfferRarity2, Rarity::Epic, 3,
                        {activations(Inventory::BOOSTER_DRONE, 8), activations(Inventory::VEHICLE_TANK, 4)});
  } else if (productId == PRODUCT_LOCAL_RARITY_LEGENDARY) {
    offer = rarityOffer(ChestSlot::OfferRarity3, Rarity::Legendary, 2,
                        {activations(Inventory::BOOSTER_TURRET, 6), activations(Inventory::VEHICLE_MECH, 3)});
  } else if (productId == PRODUCT_LOCAL_MEGA_BOOSTER) {
    offer = std::make_shared<MetaProductBoosterOffer>(core, productId, &storage(), value);
  } else if (productId == PRODUCT_LOCAL_LEVEL_UP) {
    offer = std::make_shared<MetaProductLevelUpOffer>(core, productId, &storage(), value);
  } else {
    return false;
  }
  const bool initialised = offer->isVisible() && initializeOffer(*offer);
  results[productId] = offer;
  return initialised;
}

bool StoreManager::initializeOffer(MetaProductOffer& offer) {
  if (offer.isInitialized()) return false;
  offer.initialize();
  return true;
}

void StoreManager::getActiveOffer(Action<std::shared_ptr<MetaProduct>> cb) {
  const int index = ++s_->activeOfferIndex;
  tryLoadProducts([this, index, cb](Catalogue* products) {
    if (!products || index != s_->activeOfferIndex) return;
    bool initialised = false;
    for (const auto& [id, product] : *products) {
      const auto offer = std::dynamic_pointer_cast<MetaProductOffer>(product);
      if (!offer || !offer->canShowAsActiveOffer || !offer->isVisible()) continue;
      initialised |= initializeOffer(*offer);
      if (chooseAsActiveOffer(*offer)) return cb(offer);
    }
    if (initialised) commit();
  });
}

void StoreManager::cancelGetActiveOffer() { ++s_->activeOfferIndex; }

// Rarity and level-up offers show once in the session that they are made for, all others once in each session.
bool StoreManager::chooseAsActiveOffer(MetaProductOffer& offer) {
  const int session = s_->core.getNewSessIndex();
  const bool isShownInSession = offer.getShowIndex() == session;
  if (dynamic_cast<MetaProductRarityOffer*>(&offer) || dynamic_cast<MetaProductLevelUpOffer*>(&offer)) {
    if (!isShownInSession || offer.getShowRate() != 0) return false;
    offer.setShowRate(1);
  } else {
    if (isShownInSession) return false;
    offer.setShowIndex(session);
  }
  return true;
}

// --- the pack of those who registered before the game came out ---

std::shared_ptr<MetaProductOffer> StoreManager::getPreregOffer() {
  return getStarterPack(PRODUCT_PACK_PREREG, nullptr, nullptr);
}

void StoreManager::onPreregOffer() {
  if (initializeOffer(*getPreregOffer())) commit();
}

bool StoreManager::hasUnseenPreregOfferMessage() {
  if (s_->inventory.getRank() >= PREREG_OFFER_MIN_RANK) return false;
  const auto offer = getPreregOffer();
  return offer->isInitialized() && offer->getShowIndex() == -1;
}

void StoreManager::setPreregOfferMessageSeen() {
  if (hasUnseenPreregOfferMessage()) getPreregOffer()->setShowIndex(1);
}

std::shared_ptr<MetaProductOffer> StoreManager::getPreregOfferReadyForConsumption() {
  const auto offer = getPreregOffer();
  if (!offer->isInitialized() || offer->isFinalized() || !isLevelUnlocked(s_->core, GCore::WORLD_1_ID, 4)) return {};
  offer->setConsumeWithoutPurchase(*this);
  return offer;
}

// --- searches ---

void StoreManager::findBestCurrencyOffer(PurchaseCurrency currency, int amount,
                                         Action<bool, std::shared_ptr<MetaProduct>, int> cb) {
  tryLoadProducts([this, currency, amount, cb](Catalogue* products) {
    if (!products) return cb(false, nullptr, 0);
    int balance = 0;
    bool (StoreManager::*isOfCurrency)(const std::string&) = nullptr;
    switch (currency) {
      case PurchaseCurrency::Gold:
        balance = s_->inventory.getGold();
        isOfCurrency = &StoreManager::isGoldProduct;
        break;
      case PurchaseCurrency::Crystals:
        balance = s_->inventory.getCrystals();
        isOfCurrency = &StoreManager::isCrystalsProduct;
        break;
      case PurchaseCurrency::Tokens:
        balance = s_->inventory.getTokens();
        isOfCurrency = &StoreManager::isTokensProduct;
        break;
      default:
        throw std::runtime_error(std::string("Unknown currency: ") + nameOf(currency));
    }
    std::shared_ptr<MetaProduct> best;
    for (const auto& [id, product] : *products) {
      if (!(this->*isOfCurrency)(id) || product->getAmount() < amount - balance) continue;
      if (!best || product->getAmount() < best->getAmount()) best = product;
    }
    int requiredCrystals = 0;
    if (best && currency != PurchaseCurrency::Crystals) {
      const std::string& price = best->product->price;
      std::from_chars(price.data(), price.data() + price.size(), requiredCrystals);
      if (requiredCrystals <= s_->inventory.getCrystals()) requiredCrystals = 0;
    }
    cb(true, best, requiredCrystals);
  });
}

bool StoreManager::hasStoreNotification() {
  Catalogue products;
  addFreeProducts(products);
  addChestProducts(products);
  return std::any_of(products.begin(), products.end(), [](const auto& entry) {
    MetaProduct& product = *entry.second;
    return product.isFree() ? product.getTimeLeft() <= 0 : product.isChestReadyForOpen();
  });
}

}  // namespace kvlib
