#pragma once

#include "GCore/core/Types.h"
#include "GCore/economy/MetaProduct.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "base/OrderedMap.h"

namespace kvlib {

// The store: its catalogue and offers (StoreManager.cpp), its rates, prices and kinds of products (StorePrices.cpp),
// and how products are bought, credited and reported (StorePurchases.cpp).
class StoreManager {
 public:
  using StoreProduct = NativeComm::components::StoreProduct;
  using StoreTransaction = NativeComm::components::StoreTransaction;
  using ProductRequests = std::vector<NativeComm::components::StoreProductRequestInfo>;
  using NativeProducts = base::OrderedMap<std::shared_ptr<StoreProduct>>;
  using Catalogue = base::OrderedMap<std::shared_ptr<MetaProduct>>;
  using ResultCallback = Action<std::shared_ptr<ProductPurchaseResult>>;

  static constexpr const char *PRODUCT_CRYSTALS_STACK = "com.kestrova.mirewake.d_set",
                              *PRODUCT_CRYSTALS_BAG = "com.kestrova.mirewake.d_double_set",
                              *PRODUCT_CRYSTALS_BUCKET = "com.kestrova.mirewake.d_pack",
                              *PRODUCT_CRYSTALS_BARREL = "com.kestrova.mirewake.d_big_pack",
                              *PRODUCT_CRYSTALS_CART = "com.kestrova.mirewake.d_huge_pack",
                              *PRODUCT_CRYSTALS_PYRAMID = "com.kestrova.mirewake.d_vault",
                              *PRODUCT_CRYSTALS_FREE = "d_free", *PRODUCT_GOLD_POUCH = "g_fistful",
                              *PRODUCT_GOLD_SATCHEL = "g_stack", *PRODUCT_GOLD_CRATE = "g_pile",
                              *PRODUCT_GOLD_VAULT = "g_mountain", *PRODUCT_GOLD_FREE = "g_free",
                              *PRODUCT_TOKENS_BOX = "t_box", *PRODUCT_TOKENS_BIG_BOX = "t_big_box",
                              *PRODUCT_TOKENS_MEGA_BOX = "t_mega_box", *PRODUCT_CHEST_COMMON = "c_comm",
                              *PRODUCT_CHEST_RARE = "c_rar", *PRODUCT_CHEST_EPIC = "c_epic",
                              *PRODUCT_CHEST_LEGENDARY = "c_leg", *PRODUCT_CARD_SLOT_1 = "ca_1",
                              *PRODUCT_CARD_SLOT_2 = "ca_2", *PRODUCT_CARD_SLOT_3 = "ca_3",
                              *PRODUCT_CARD_SLOT_4 = "ca_4", *PRODUCT_PACK_STARTER = "com.kestrova.mirewake.p_starter",
                              *PRODUCT_PACK_STARTER_2 = "com.kestrova.mirewake.p_starter_2",
                              *PRODUCT_PACK_STARTER_3 = "com.kestrova.mirewake.p_starter_3",
                              *PRODUCT_PACK_PREREG = "com.kestrova.mirewake.p_prereg",
                              *PRODUCT_DEFFERED_PACK_CRYSTALS = "com.kestrova.mirewake.df_crystals",
                              *PRODUCT_LOCAL_RARITY_RARE = "loc_rare", *PRODUCT_LOCAL_RARITY_EPIC = "loc_epic",
                              *PRODUCT_LOCAL_RARITY_LEGENDARY = "loc_legendary",
                              *PRODUCT_LOCAL_MEGA_BOOSTER = "loc_mega_boost", *PRODUCT_LOCAL_LEVEL_UP = "loc_levelup";
  static constexpr int PREREG_OFFER_MIN_RANK = 2;

  // What the platform core does for the store.
  struct Platform {
    Action<ProductRequests, Action<std::optional<NativeProducts>, Text>> onGetProducts;
    Action<> onInitInAppCallback;
    Action<> onBuyOutProduct;
    Action<std::shared_ptr<StoreProduct>> onBuyProduct;
    Action<> onRestore;
  };
  StoreManager(GCore& core, InventoryInternal& inventory, Tallyforge& tallyforge, Platform platform,
               NativeComm::storage2::CloudLogStorage2* st, SlotsMasterInternal& slotsMaster, bool isEditorContext);
  ~StoreManager();

  // Catalogue. The catalogue lives as long as the store; its entries are replaced on every rebuild.
  void getProducts(Action<Catalogue&, Text> cb);
  // The same without a question to the platform's store, once that has answered; until then nothing, and false.
  bool getKnownProducts(const Action<Catalogue&, Text>& cb);
  void tryLoadProducts(Action<Catalogue*> cb);  // none when it can't be had
  ProductRequests getAllProducts();
  ProductRequests getConsumableInAppProducts();
  std::shared_ptr<MetaProduct> getMetaProductFromLoadedProducts(const std::string& id);
  std::string getPurchaseLocation(const std::string& id);
  std::shared_ptr<MetaProductOffer> getStarterPack(const std::string& productId, std::shared_ptr<StoreProduct> p,
                                                   Func<bool> visibilityTest);
  bool initMetaProductPack(Catalogue& results, std::shared_ptr<StoreProduct> p, const Text& id);
  static bool isLevelUnlocked(GCore& core, const char* worldId, int index);  // false when there is no such level

  // Rates, values and lookups. A lookup answers -1 for a foreign id, or fails when told to.
  static int getRoundedCrystalsPrice(int price);
  float getCrystalsToGoldExchangeRate();
  float getCrystalsToTokensExchangeRate();
  int getCrystalsFromGoldViaExchangeRate(int gold);
  int getCrystalsFromTokensViaExchangeRate(int tokens);
  int getGoldFromCrystalsViaExchangeRate(float crystals);
  float getCardValueInCrystals(Rarity rarity);
  int getBoosterValueInCrystals(ICard& card);
  int getCardMetaValueInCrystals(const ICardMeta& c);
  int getCardsMetaValueInCrystals(const std::vector<ICardMeta>& list);
  int getProductValueInCrystals(MetaProduct& product);
  int getCrystalsForProduct(const Text& id, bool throwEx);
  int getGoldForProduct(const Text& id, bool throwEx);
  int getPriceInCrystalsForGoldProduct(const Text& id, bool throwEx);
  int getTokensForProduct(const Text& id, bool throwEx);
  int getPriceInCrystalsForTokensProduct(const Text& id, bool throwEx);
  int getPriceInCrystalsForChestProduct(const Text& id, bool throwEx);
  bool isCrystalsProduct(const std::string& id);
  bool isGoldProduct(const std::string& id);
  bool isTokensProduct(const std::string& id);
  bool isChestProduct(const std::string& id);
  bool isCrystalsFreeProduct(const std::string& id);
  bool isFreeGoldProduct(const std::string& id);
  bool isCardProduct(const std::string& id);
  bool isLocalOffer(const std::string& id);
  bool isPackProduct(const std::string& id);
  bool isDefferedProduct(const std::string& id);

  // status, product, crystals that the player lacks for it
  void findBestCurrencyOffer(PurchaseCurrency currency, int amount, Action<bool, std::shared_ptr<MetaProduct>, int> cb);
  void getActiveOffer(Action<std::shared_ptr<MetaProduct>> cb);
  void cancelGetActiveOffer();
  bool hasStoreNotification();
  std::shared_ptr<MetaProductOffer> getPreregOffer();
  void onPreregOffer();
  bool hasUnseenPreregOfferMessage();
  void setPreregOfferMessageSeen();
  std::shared_ptr<MetaProductOffer> getPreregOfferReadyForConsumption();

  // Purchases.
  void initStore(ResultCallback cb);
  void purchase(std::shared_ptr<MetaProduct> product, const std::string& location);
  void purchase(std::shared_ptr<MetaProduct> product, const std::string& location, ResultCallback cb);
  // Before money is paid for an offer: what it grants is saved, should the game end before the result comes.
  void setOfferInPayment(const std::string& productId, BaseOffer& offer);
  // `credited` runs once the purchase is safe in the saved game; only then may the platform's store forget it.
  void callOnInAppCallbackFromAppStore(bool status, const std::string& id, bool restored,
                                       std::shared_ptr<StoreTransaction> transaction, Action<> credited);
  // The crystals of another save that were paid for with money, each purchase once.
  void takePaidCrystals(const Json& otherSave);
  void onInAppCallback(bool status, const std::string& id, bool restored,
                       std::shared_ptr<StoreTransaction> transaction);
  void onOfferPurchased(const std::string& id, MetaProductOffer& offer);
  void onInAppOutProduct(const std::string& id, const std::string& price);
  void setCallCrystalsGoldCBOnPurchaseSuccess();
  bool isInPurchaseFlow() const;
  // Who records paid purchases for analytics: product, token and receipt (each only where the service takes it).
  void setPurchaseAnalytics(Action<const StoreProduct&, Text, Text> record);

 private:
  using Result = std::shared_ptr<ProductPurchaseResult>;
  struct State;

  NativeComm::storage2::Storage2& storage();
  void commit();                                                         // unless in the editor context
  bool rebuildCatalogue(const std::optional<NativeProducts>& products);  // true: an offer was initialised
  void addLocalProducts(Catalogue& results);
  void addFreeProducts(Catalogue& results);
  void addChestProducts(Catalogue& results);
  Func<std::shared_ptr<Chest>> chestFor(ChestSlot slot, Rarity rarity);  // of the tier at the time of asking
  static bool initializeOffer(MetaProductOffer& offer);
  bool chooseAsActiveOffer(MetaProductOffer& offer);

  void awaitPayment(const std::string& id, int payment, int secondsLeft);
  // The result of a payment is still to come, perhaps in days: the player goes on, and gets then what he has bought.
  void letPaymentWait(const std::string& id);
  bool settle(bool status, const std::string& id, bool restored, std::shared_ptr<StoreTransaction> transaction,
              bool isAwaited);  // false: the platform's store must keep the purchase
  bool isSaved();               // all that was credited, whatever the cloud does
  Result credit(const std::string& id, bool restored, std::shared_ptr<StoreTransaction> transaction);
  Result refuse(const std::string& id, bool restored);
  Result creditCrystals(const std::string& id, bool restored);
  Result creditFreeProduct(const std::string& id, bool restored);
  bool payCrystals(int price, const std::string& id, ProgressEventType event);
  Result creditGold(const std::string& id, bool restored);
  Result creditTokens(const std::string& id, bool restored);
  Result creditChest(const std::string& id, bool restored);
  Result creditCard(const std::string& id);
  Result creditPack(const std::string& id, bool restored);
  Result creditLocalOffer(const std::string& id);
  Result creditDeferred(const std::string& id, bool restored);
  Result creditOffer(const std::string& id, MetaProductOffer& offer);
  void report(const Result& result);

  void logInAppProduct(const std::string& id, std::shared_ptr<StoreTransaction> transaction);
  void logInAppProduct2(const StoreProduct& product, const StoreTransaction& transaction);
  void addCrystalsEvent(bool status, const std::string& id);
  void addPackEvent(bool status, const std::string& id, int discount);
  std::string getPriceText(const std::string& id);

  std::unique_ptr<State> s_;
};

}  // namespace kvlib
