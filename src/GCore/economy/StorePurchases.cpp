#include <cstdio>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/MetaProductBoosterOffer.h"
#include "GCore/economy/MetaProductCard.h"
#include "GCore/economy/MetaProductLevelUpOffer.h"
#include "GCore/economy/MetaProductRarityOffer.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/StoreState.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Clock.h"
#include "base/Log.h"

// How products are bought, credited and reported.
namespace kvlib {

namespace {

using Kind = ProductPurchaseResult::Kind;
using NativeComm::storage2::CloudLogStorage2;

constexpr int PAYMENT_SECONDS = 60;  // that a player waits: one that somebody has to approve can take days
constexpr int PAYMENT_STEP = 5;

constexpr const char* PREF_CREDITED = "paid_";          // + the store's number of a purchase: it was credited
constexpr const char* PREF_OFFER_IN_PAYMENT = "offp_";  // + product id: the offer that is sold under it

// A simulated store gives all its purchases one number, but no receipts.
Text creditedKey(const StoreManager::StoreTransaction* transaction) {
  if (!transaction || !transaction->containerId || !(transaction->token || transaction->receipt)) return {};
  return PREF_CREDITED + *transaction->containerId;
}

// "1.02:03:04.5000000": days and fractions only when there are any.
std::string durationText(Seconds duration) {
  const int64_t ticks = std::llround(duration * base::Clock::TICKS_PER_SECOND);
  const int64_t seconds = ticks / base::Clock::TICKS_PER_SECOND, fraction = ticks % base::Clock::TICKS_PER_SECOND;
  const int days = static_cast<int>(seconds / 86400);
  const int hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
  char time[48], fractionText[16];
  std::snprintf(time, sizeof time, "%02d:%02d:%02d", hours, minutes, static_cast<int>(seconds % 60));
  std::snprintf(fractionText, sizeof fractionText, ".%07d", static_cast<int>(fraction));
  return (days > 0 ? std::to_string(days) + "." : "") + time + (fraction != 0 ? fractionText : "");
}

}  // namespace

void StoreManager::initStore(ResultCallback cb) {
  if (s_->inappCB) throw std::runtime_error("initStore already called");
  s_->inappCB = std::move(cb);
  s_->platform.onInitInAppCallback();
}

void StoreManager::setCallCrystalsGoldCBOnPurchaseSuccess() { s_->crystalsGoldCBOnPurchaseSuccess = true; }
bool StoreManager::isInPurchaseFlow() const { return s_->inPurchaseFlow.has_value(); }
void StoreManager::setPurchaseAnalytics(Action<const StoreProduct&, Text, Text> record) {
  s_->purchaseAnalytics = std::move(record);
}

// --- buying ---

void StoreManager::purchase(std::shared_ptr<MetaProduct> product, const std::string& location, ResultCallback cb) {
  s_->oneShot = {product->id, std::move(cb)};
  purchase(std::move(product), location);
}

void StoreManager::purchase(std::shared_ptr<MetaProduct> product, const std::string& location) {
  const std::string id = product->id;
  s_->purchaseLocation[id] = location;
  if (product->isFree()) {
    if (!product->canPurchaseProduct()) {
      throw std::runtime_error("Can NOT claim free product. There is still time left. Product: " + id +
                               ", seconds left: " + base::writeJson(product->getTimeLeft()));
    }
    product->tryPurchaseFreeProduct([this, product, id](bool claimed) {
      s_->loadedProducts[id] = product;  // a new catalogue may have come during the video
      onInAppCallback(claimed, id, false, nullptr);
    });
    return;
  }
  if (isLocalOffer(id)) s_->loadedProducts[id] = product;
  if (isGoldProduct(id) || isTokensProduct(id) || isCardProduct(id) || isLocalOffer(id) || isChestProduct(id)) {
    return onInAppCallback(true, id, false, nullptr);
  }
  auto* offer = dynamic_cast<MetaProductOffer*>(product.get());
  if (offer && offer->canConsumeWithoutPurchase()) return onOfferPurchased(id, *offer);
  s_->inPurchaseFlow = id;
  s_->platform.onBuyProduct(product->product);
  awaitPayment(id, ++s_->payments, PAYMENT_SECONDS);
}

// In small steps: while he types in his card, the game rests below the platform's sheet, and that is no waiting.
void StoreManager::awaitPayment(const std::string& id, int payment, int secondsLeft) {
  if (payment != s_->payments || s_->inPurchaseFlow != id) return;
  if (secondsLeft <= 0) return letPaymentWait(id);
  NativeComm::CoreNativeBehaviour::waitForSeconds(PAYMENT_STEP,
                                                  [=, this] { awaitPayment(id, payment, secondsLeft - PAYMENT_STEP); });
}

void StoreManager::setOfferInPayment(const std::string& productId, BaseOffer& offer) {
  storage().set(PREF_OFFER_IN_PAYMENT + productId, offer.getOfferData().copy());
  commit();
}

void StoreManager::onInAppOutProduct(const std::string& id, const std::string&) {
  s_->purchaseLocation[id] = "out";
  s_->platform.onBuyOutProduct();
}

void StoreManager::letPaymentWait(const std::string& id) {
  s_->inPurchaseFlow = std::nullopt;
  const Result result = refuse(id, false);
  result->isToCome = true;
  report(result);
}

// --- results ---

void StoreManager::callOnInAppCallbackFromAppStore(bool status, const std::string& id, bool restored,
                                                   std::shared_ptr<StoreTransaction> transaction, Action<> credited) {
  // Some failures name no product: then it's the one that the player waits for. Others are late, and he may be paying
  // for something else by now.
  const bool isAwaited = s_->inPurchaseFlow && (id.empty() || id == s_->inPurchaseFlow);
  const std::string product = isAwaited ? *std::exchange(s_->inPurchaseFlow, std::nullopt) : id;
  tryLoadProducts([=, this](Catalogue*) {
    if (settle(status, product, restored, transaction, isAwaited) && credited) credited();
  });
}

// The platform's store hands out a paid purchase again until it is finished. So the purchase is credited and saved
// first, together with its number, and finished last: wherever the game ends, it is credited once.
bool StoreManager::settle(bool status, const std::string& id, bool restored,
                          std::shared_ptr<StoreTransaction> transaction, bool isAwaited) {
  const Text key = status ? creditedKey(transaction.get()) : Text();
  if (key && boolIn(storage().getData(), *key)) {
    if (isAwaited) report(refuse(id, restored));  // the player didn't pay again
    return isSaved();                             // it may have found no room when it was credited
  }
  if (key) storage().set(*key, true);
  // Nothing can be written while the save of a player who has just signed in is read.
  const bool canSave = !key || storage().get(*key, false);
  Result result;
  const bool isSettled = canSave && base::guarded("crediting a purchase", [&] {
                           // Another device may be handed the same purchase before it hears of this.
                           const auto deal = s_->inventory.onlyOnce(key.value_or(""));
                           result = status ? credit(id, restored, transaction) : refuse(id, restored);
                         });
  if (!isSettled) {
    if (key) storage().set(*key, nullptr);
    if (isAwaited) report(refuse(id, restored));  // it comes again
    return false;
  }
  // Who hears of crystals may spend them at once, which is not a part of this purchase. An offer is only granted then.
  const auto next = s_->inventory.onlyOnce(isDefferedProduct(id) ? key.value_or("") : "");
  if (result) base::guarded("reporting a purchase", [&] { report(result); });
  return !status || isSaved();
}

void StoreManager::takePaidCrystals(const Json& otherSave) {
  for (const auto& [key, isCredited, line] : otherSave.entries()) {
    if (!key.starts_with(PREF_CREDITED) || isCredited != Json(true) || boolIn(storage().getData(), key)) continue;
    const int crystals = CloudLogStorage2::getDealValue(otherSave, key, InventoryInternal::CRYSTALS_INDEX);
    if (crystals <= 0) continue;
    storage().set(key, true);
    const auto deal = s_->inventory.onlyOnce(key);
    s_->inventory.addCrystals(crystals, false, false, true);
  }
}

bool StoreManager::isSaved() {
  commit();
  return s_->isEditorContext || storage().finishSaves();
}

void StoreManager::onInAppCallback(bool status, const std::string& id, bool restored,
                                   std::shared_ptr<StoreTransaction> transaction) {
  const Result result = status ? credit(id, restored, std::move(transaction)) : refuse(id, restored);
  if (result) report(result);
}

void StoreManager::report(const Result& result) {
  if (s_->oneShot && s_->oneShot->id == result->id) {
    const ResultCallback cb = std::exchange(s_->oneShot, std::nullopt)->cb;
    cb(result);
  } else if (s_->inappCB) {
    s_->inappCB(result);
  }
}

StoreManager::Result StoreManager::refuse(const std::string& id, bool restored) {
  const bool isCrystals = isCrystalsProduct(id);
  if (isCrystals) {
    s_->crystalsGoldCBOnPurchaseSuccess = false;
    addCrystalsEvent(false, id);
  } else if (isPackProduct(id) || isDefferedProduct(id)) {
    addPackEvent(false, id, 0);
  }
  return ProductPurchaseResult::ofCurrency(false, id, restored, 0,
                                           isCrystals ? std::optional(Kind::Crystals) : std::nullopt);
}

// --- crediting ---

StoreManager::Result StoreManager::credit(const std::string& id, bool restored,
                                          std::shared_ptr<StoreTransaction> transaction) {
  if (transaction && !restored && s_->core.getPlatform() != NativeComm::NComm::Platform::Other) {
    logInAppProduct(id, transaction);
  }
  if (isCrystalsProduct(id)) return creditCrystals(id, restored);
  if (isCrystalsFreeProduct(id) || isFreeGoldProduct(id)) return creditFreeProduct(id, restored);
  if (isGoldProduct(id)) return creditGold(id, restored);
  if (isTokensProduct(id)) return creditTokens(id, restored);
  if (isChestProduct(id)) return creditChest(id, restored);
  if (isPackProduct(id)) return creditPack(id, restored);
  if (isLocalOffer(id)) return creditLocalOffer(id);
  if (isDefferedProduct(id)) return creditDeferred(id, restored);
  if (isCardProduct(id)) return creditCard(id);
  throw std::runtime_error("Unhandled inApp: " + id);
}

StoreManager::Result StoreManager::creditCrystals(const std::string& id, bool restored) {
  const int crystals = getCrystalsForProduct(id, true);
  const bool pingCallback = std::exchange(s_->crystalsGoldCBOnPurchaseSuccess, false);
  addCrystalsEvent(true, id);
  s_->inventory.addCrystals(crystals, pingCallback, true, true);
  return ProductPurchaseResult::ofCurrency(true, id, restored, crystals, Kind::Crystals);
}

StoreManager::Result StoreManager::creditFreeProduct(const std::string& id, bool restored) {
  const std::shared_ptr<MetaProduct> product = getMetaProductFromLoadedProducts(id);
  if (!product) throw std::runtime_error("Unhandled inApp: " + id);
  const int reward = product->getAmount();
  const bool isCrystals = isCrystalsFreeProduct(id);
  const auto deal = s_->inventory.onlyOnce(product->getPeriodKey());
  if (isCrystals) {
    addCrystalsEvent(true, id);
    s_->inventory.addCrystals(reward, false, true, false);
  } else {
    s_->tallyforge.addEvent(ProgressEventType::PurchaseGold, 1, s_->inventory.getCrystals(), {}, id);
    s_->inventory.addGold(reward, false, true, false);
  }
  product->onPurchasedFreeProduct();
  return ProductPurchaseResult::ofCurrency(true, id, restored, reward, isCrystals ? Kind::Crystals : Kind::Gold);
}

bool StoreManager::payCrystals(int price, const std::string& id, ProgressEventType event) {
  const int crystals = s_->inventory.getCrystals();
  s_->tallyforge.addEvent(event, crystals >= price, crystals, {}, id);
  return s_->inventory.spendCrystals(price, id, false);
}

StoreManager::Result StoreManager::creditGold(const std::string& id, bool restored) {
  const int gold = getGoldForProduct(id, true);
  const bool paid = payCrystals(getPriceInCrystalsForGoldProduct(id, true), id, ProgressEventType::PurchaseGold);
  if (paid) s_->inventory.addGold(gold, std::exchange(s_->crystalsGoldCBOnPurchaseSuccess, false), true, true);
  return ProductPurchaseResult::ofCurrency(paid, id, restored, gold, Kind::Gold);
}

StoreManager::Result StoreManager::creditTokens(const std::string& id, bool restored) {
  const int tokens = getTokensForProduct(id, true);
  const bool paid = payCrystals(getPriceInCrystalsForTokensProduct(id, true), id, ProgressEventType::PurchaseTokens);
  if (paid) s_->inventory.addTokens(tokens, std::exchange(s_->crystalsGoldCBOnPurchaseSuccess, false), true, true);
  return ProductPurchaseResult::ofCurrency(paid, id, restored, tokens, Kind::Tokens);
}

StoreManager::Result StoreManager::creditChest(const std::string& id, bool restored) {
  const std::shared_ptr<MetaProduct> product = getMetaProductFromLoadedProducts(id);
  const std::shared_ptr<Chest> chest = product ? product->chest() : nullptr;
  const auto deal = s_->inventory.onlyOnce(chest ? chest->getId() : "");
  // One that was paid and still waits isn't sold again.
  const bool paid = chest && !chest->isStoreChestReadyForOpen() &&
                    s_->inventory.spendCrystals(getPriceInCrystalsForChestProduct(id, true), id, false);
  if (paid) {
    chest->setStoreChestReady();
    commit();
  }
  return ProductPurchaseResult::ofChest(paid, id, restored, paid ? chest : nullptr);
}

StoreManager::Result StoreManager::creditCard(const std::string& id) {
  const std::shared_ptr<MetaProduct> entry = getMetaProductFromLoadedProducts(id);
  if (!entry) throw std::runtime_error("Unhandled inApp: " + id);
  auto& product = dynamic_cast<MetaProductCard&>(*entry);
  const Seconds timeLeft = product.getTimeLeft();
  // Sold out, or the day has just ended and another card has taken the place of the one that the player saw.
  if (timeLeft <= 0 || !product.product || !product.cardMeta) {
    return ProductPurchaseResult::ofCard(false, id, nullptr, 0);
  }
  ICard& card = product.cardMeta->card();
  const int count = product.cardMeta->getCount(), price = product.getPriceInGold();
  const int gold = s_->inventory.getGold();
  const Json data = Json::object({{"c", card.getId()},
                                  {"i", std::to_string(product.getIteration())},
                                  {"p", std::to_string(price)},
                                  {"t", durationText(timeLeft)}});
  s_->tallyforge.addEvent(ProgressEventType::PurchaseCardOffer, gold >= price, gold, base::writeJson(data), id);
  const auto deal = s_->inventory.onlyOnce(product.getPeriodKey() + "_" + card.getId());
  const bool paid = s_->inventory.spendGold(price, id + "_" + card.getId(), true, [&] {
    s_->inventory.addCardCount(card, count);
    product.finalize();
  });
  return ProductPurchaseResult::ofCard(paid, id, &card, count);
}

StoreManager::Result StoreManager::creditPack(const std::string& id, bool restored) {
  if (id == PRODUCT_PACK_PREREG) {
    onPreregOffer();  // the player claims it later
    return {};
  }
  auto offer = std::dynamic_pointer_cast<MetaProductOffer>(getMetaProductFromLoadedProducts(id));
  if (!offer) {
    Catalogue packs;
    initMetaProductPack(packs, nullptr, id);
    offer = std::dynamic_pointer_cast<MetaProductOffer>(packs[id]);
  }
  if (!offer) throw std::runtime_error("Unhandled inApp: " + id);
  const Result result = creditOffer(id, *offer);
  result->restored = restored;
  return result;
}

StoreManager::Result StoreManager::creditLocalOffer(const std::string& id) {
  const auto offer = std::dynamic_pointer_cast<MetaProductOffer>(getMetaProductFromLoadedProducts(id));
  if (!offer) throw std::runtime_error("Unhandled inApp: " + id);
  if (!s_->inventory.spendCrystals(offer->offerPriceInCrystals, id, false)) {
    return ProductPurchaseResult::plain(false, id, false);
  }
  return creditOffer(id, *offer);
}

// The buyer grants it. When the game ended in between, there is none, and what was saved before the payment tells.
StoreManager::Result StoreManager::creditDeferred(const std::string& id, bool restored) {
  if (s_->oneShot && s_->oneShot->id == id) return ProductPurchaseResult::plain(true, id, restored);
  OfferManager& manager = s_->core.getOfferManager();
  const Json bought = storage().get(PREF_OFFER_IN_PAYMENT + id);
  const Json shown = manager.getOfferDataForType(OfferType::GoldCrystalsTokens);
  const bool isStillShown = shown.get(BaseOffer::PREF_OFFER_TIME) == bought.get(BaseOffer::PREF_OFFER_TIME);
  const auto offer = std::dynamic_pointer_cast<GoldCrystalsTokensOffer>(
      BaseOffer::loadOffer(manager, isStillShown ? shown : bought.copy()));
  if (!offer || offer->getProductId() != id) throw std::runtime_error("Nothing is known of the offer bought as " + id);
  offer->grant();
  return ProductPurchaseResult::ofCurrency(true, id, restored, offer->getOfferCurrencyValue(), Kind::Crystals);
}

// --- offers ---

void StoreManager::onOfferPurchased(const std::string& id, MetaProductOffer& offer) { report(creditOffer(id, offer)); }

StoreManager::Result StoreManager::creditOffer(const std::string& id, MetaProductOffer& offer) {
  Stats& stats = s_->core.getStats();
  const int price = offer.offerPriceInCrystals;
  if (dynamic_cast<MetaProductRarityOffer*>(&offer)) {
    stats.incrRarityOfferPurchaseCountAndValue(offer.offerRarity, price);
  } else if (dynamic_cast<MetaProductBoosterOffer*>(&offer)) {
    stats.incrMegaBoosterOfferPurchaseCountAndValue(price);
  } else if (dynamic_cast<MetaProductLevelUpOffer*>(&offer)) {
    stats.incrLevelUpOfferPurchaseCountAndValue(price);
  }
  addPackEvent(true, id, offer.offerDiscount);
  const int crystals = offer.crystals, gold = offer.gold;
  const std::vector<ICardMeta> cards = offer.cardsMeta;
  offer.finalize();  // a level-up offer chooses its next cards here

  if (crystals > 0) s_->inventory.addCrystals(crystals, false, false, true);
  if (gold > 0) s_->inventory.addGold(gold, false, false, true);
  for (const ICardMeta& each : cards) {
    if (each.getCount() > 0) s_->inventory.addCardCount(each.card(), each.getCount());
    if (each.getBoosterCount() > 0) {
      dynamic_cast<ICardBooster&>(each.card()).addActivations(each.getBoosterCount(), 0, PurchaseSource::StoreOffer);
    }
  }

  // An opened chest leaves its slot, so all copies are taken before.
  std::vector<std::shared_ptr<Chest>> chests;
  if (offer.chestCount > 0) chests.push_back(offer.chest());
  while (static_cast<int>(chests.size()) < offer.chestCount) chests.push_back(chests.front()->createOpenableCopy());
  std::vector<std::shared_ptr<ChestOpenResult>> opened;
  s_->slotsMaster.openInDeal([&] {
    for (const auto& chest : chests) {
      chest->openChest([&](bool isOpen, std::shared_ptr<ChestOpenResult> result) {  // answers at once
        if (!isOpen) throw std::runtime_error("Could not open offer chest");
        opened.push_back(std::move(result));
      });
    }
  });
  commit();
  return ProductPurchaseResult::ofOffer(id, crystals, gold, std::move(opened), cards);
}

// --- events and analytics ---

std::string StoreManager::getPriceText(const std::string& id) {
  const std::shared_ptr<MetaProduct> product = getMetaProductFromLoadedProducts(id);
  return product && product->product ? product->product->price : "";
}

void StoreManager::addCrystalsEvent(bool status, const std::string& id) {
  const Json data = Json::object({{"p", getPriceText(id)}, {"s", getPurchaseLocation(id)}});
  s_->tallyforge.addEvent(ProgressEventType::PurchaseCrystals, status, 0, base::writeJson(data), id);
}

void StoreManager::addPackEvent(bool status, const std::string& id, int discount) {
  const Json data = Json::object({{"p", getPriceText(id)}, {"d", discount}});
  s_->tallyforge.addEvent(ProgressEventType::PurchasePack, status, 0, base::writeJson(data), id);
}

void StoreManager::logInAppProduct(const std::string& id, std::shared_ptr<StoreTransaction> transaction) {
  const auto log = [this, id, transaction] {
    const std::shared_ptr<MetaProduct> product = getMetaProductFromLoadedProducts(id);
    if (product && product->product) logInAppProduct2(*product->product, *transaction);
  };
  if (s_->productsLoadedSuccessfuly) return log();
  getProducts([log](Catalogue&, const Text& error) {
    if (!error) log();
  });
}

void StoreManager::logInAppProduct2(const StoreProduct& product, const StoreTransaction& transaction) {
  using NativeComm::NComm;
  if (!s_->purchaseAnalytics || product.unformattedPrice == 0 || !std::isfinite(product.unformattedPrice) ||
      !product.currencyCode) {
    return;
  }
  const NComm::Platform platform = s_->core.getPlatform();
  const bool takesReceipt = platform == NComm::Platform::iOS ||
                            (platform == NComm::Platform::Android &&
                             s_->core.getStoreVariant() == NativeComm::components::Misc::PLATFORM_VARIANT_PLAY);
  s_->purchaseAnalytics(product, takesReceipt ? transaction.token : Text(),
                        takesReceipt ? transaction.receipt : Text());
}

}  // namespace kvlib
