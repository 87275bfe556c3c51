#include <filesystem>

#include "GCore/economy/MetaProductCard.h"
#include "GCore/economy/MetaProductLevelUpOffer.h"
#include "GCore/economy/MetaProductOffer.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/Phone.h"
#include "tests/GCore/economy/StoreGame.h"

namespace kvlib {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::StartsWith;
using Currency = PurchaseCurrency;

constexpr const char* CRYSTALS_PACK = StoreManager::PRODUCT_CRYSTALS_STACK;

class StoreTest : public StoreGame {};

TEST_F(StoreTest, PricesEndJustBelowARoundNumber) {
  for (const auto& [price, rounded] : std::vector<std::pair<int, int>>{
           {99, 99}, {100, 99}, {457, 449}, {999, 989}, {1000, 999}, {1234, 1199}, {3750, 3699}}) {
    EXPECT_EQ(StoreManager::getRoundedCrystalsPrice(price), rounded) << price;
  }
  EXPECT_EQ(MetaProductOffer::getDiscountedPrice(1000, 25), 750);
  EXPECT_EQ(MetaProductOffer::getDiscountedPrice(10, 25), 8);
  EXPECT_EQ(MetaProductOffer::getDiscountedPrice(6, 25), 4);
  EXPECT_EQ(store().getCrystalsFromGoldViaExchangeRate(10), 1);
  EXPECT_EQ(store().getCrystalsFromGoldViaExchangeRate(30), 2);
  EXPECT_EQ(store().getGoldFromCrystalsViaExchangeRate(0.5f), 7);
}

TEST_F(StoreTest, WithoutThePlatformsStoreTheGamesOwnProductsAreStillSold) {
  Text error;
  store().getProducts([&](StoreManager::Catalogue&, const Text& text) { error = text; });
  pass(4);
  EXPECT_TRUE(error);
  EXPECT_FALSE(product(CRYSTALS_PACK));
  EXPECT_EQ(product("t_big_box")->gold, 6000);
  EXPECT_EQ(product("d_free")->getAmount(), 3);
  EXPECT_EQ(product("c_epic")->product->price, "100");
  EXPECT_TRUE(product("ca_1"));

  loadProducts();
  EXPECT_EQ(product(CRYSTALS_PACK)->crystals, 100);
}

TEST_F(StoreTest, GoldIsPaidInCrystalsOrNotGiven) {
  loadProducts();
  own(60, 0);
  takeEvents();
  store().purchase(product("g_fistful"), "shop");
  store().purchase(product("g_fistful"), "shop");
  EXPECT_EQ(crystalsAndGold(), std::pair(10, 750));
  ASSERT_EQ(purchases.size(), 2u);
  EXPECT_TRUE(purchases[0]->status && purchases[0]->isGoldProduct);
  EXPECT_FALSE(purchases[1]->status);
  EXPECT_EQ(purchases[1]->count, 750);
  EXPECT_THAT(events(), Contains("16: 1 60 g_fistful"));
  EXPECT_THAT(events(), Contains("16: 0 10 g_fistful"));
}

// --- what a purchase lacks ---

class QuickPurchaseTest : public StoreGame {
 protected:
  std::shared_ptr<QuickPurchase> sell(int price, Currency currency = Currency::Gold) {
    return QuickPurchase::create(&core(), price, currency, "thing", [=, this](QuickPurchase&) {
      const auto grant = [this] { ++sold; };
      return currency == Currency::Gold ? inventory().spendGold(price, "thing", false, grant)
                                        : inventory().doSpendTokens(price, 0, "thing", false, grant);
    });
  }
  void load(QuickPurchase& qp) {
    answered = false;
    qp.loadQuickProduct([this](bool status, std::shared_ptr<MetaProduct> pack, std::shared_ptr<QuickPurchase> other) {
      answered = status;
      found = pack ? pack->id : "";
      converted = other;
    });
    pass(4);
  }
  bool buy(QuickPurchase& qp) {
    bool done = false;
    qp.purchaseQuickProduct("test", [&](bool status) { done = status; });
    pass(4);
    return done;
  }

  int sold = 0;
  bool answered = false;
  std::string found;
  std::shared_ptr<QuickPurchase> converted;
};

TEST_F(QuickPurchaseTest, WithEnoughMoneyTheFirstQuestionPaysOnce) {
  own(0, 600);
  auto qp = sell(500);
  EXPECT_TRUE(qp->hasSuccess());
  EXPECT_TRUE(qp->hasSuccess());
  EXPECT_EQ(sold, 1);
  EXPECT_EQ(inventory().getGold(), 100);
}

TEST_F(QuickPurchaseTest, TheSmallestPackThatCoversTheRestIsBoughtWithIt) {
  loadProducts();
  own(300, 1000);
  auto qp = sell(5000);
  EXPECT_FALSE(qp->hasSuccess());
  load(*qp);
  EXPECT_EQ(found, "g_stack");
  EXPECT_TRUE(buy(*qp));
  EXPECT_EQ(sold, 1);
  EXPECT_EQ(crystalsAndGold(), std::pair(100, 0));
  EXPECT_THAT(purchases, IsEmpty()) << "only who asked hears of it";
}

TEST_F(QuickPurchaseTest, CrystalsTurnIntoExactlyTheGoldOrTokensThatAreMissing) {
  loadProducts();
  inventory().addTokens(-inventory().getTokens(), false, false, true);
  for (const auto& [currency, crystals] : {std::pair(Currency::Gold, 6), std::pair(Currency::Tokens, 10)}) {
    own(20, 0);  // the smallest pack costs 50
    sold = 0;
    auto qp = sell(100, currency);
    EXPECT_FALSE(qp->hasSuccess());
    load(*qp);
    ASSERT_TRUE(converted);
    EXPECT_EQ(converted->getPrice(), crystals);
    EXPECT_TRUE(converted->hasSuccess());
    EXPECT_TRUE(qp->hasSuccess());
    EXPECT_EQ(sold, 1);
    EXPECT_EQ(crystalsAndGold(), std::pair(20 - crystals, 0));
    EXPECT_EQ(inventory().getTokens(), 0);
  }
}

TEST_F(QuickPurchaseTest, MoneyBuysTheCrystalsThatTurnIntoTheGold) {
  loadProducts();
  own(100, 1000);
  auto qp = sell(5000);
  EXPECT_FALSE(qp->hasSuccess());
  load(*qp);
  ASSERT_TRUE(converted);
  const auto crystals = converted;
  EXPECT_EQ(crystals->getPrice(), 266);
  EXPECT_FALSE(crystals->hasSuccess());
  load(*crystals);
  EXPECT_EQ(found, StoreManager::PRODUCT_CRYSTALS_BAG);
  EXPECT_FALSE(buy(*crystals)) << "the simulated store refuses its first purchase";
  EXPECT_TRUE(buy(*crystals));
  EXPECT_EQ(crystalsAndGold(), std::pair(434, 5000));
  EXPECT_EQ(sold, 0);
  EXPECT_TRUE(buy(*qp)) << "needs no further product";
  EXPECT_EQ(sold, 1);
  EXPECT_EQ(crystalsAndGold(), std::pair(434, 0));
}

TEST_F(QuickPurchaseTest, WhatCanNotBeGrantedAfterThePurchaseIsNoSuccess) {
  loadProducts();
  own(300, 0);
  auto qp = QuickPurchase::create(&core(), 100, Currency::Gold, "gone", [](QuickPurchase&) { return false; });
  EXPECT_FALSE(qp->hasSuccess());
  load(*qp);
  EXPECT_FALSE(buy(*qp));
  EXPECT_FALSE(qp->hasSuccess());
}

// --- money ---

TEST_F(StoreTest, PaidCrystalsAreSavedBeforeTheStoreForgetsThePurchaseAndGivenOnce) {
  loadProducts();
  own(0, 0);
  const TestFolder outside;
  const std::filesystem::path atFinish = outside.path("at-finish");
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1",
                      [&] { std::filesystem::copy(folder(), atFinish, std::filesystem::copy_options::recursive); }));
  EXPECT_EQ(inventory().getCrystals(), 100);

  // The game was killed at that moment, and the store never heard that the purchase is finished.
  stop();
  std::filesystem::remove_all(folder());
  std::filesystem::rename(atFinish, folder());
  start();
  EXPECT_EQ(inventory().getCrystals(), 100);
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1"));
  EXPECT_EQ(inventory().getCrystals(), 100);
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-2"));
  EXPECT_EQ(inventory().getCrystals(), 200);
  EXPECT_EQ(purchases.size(), 2u) << "one before the end of the game, one after";
}

TEST_F(StoreTest, WhatNobodyCanCreditStaysWithThePlatformsStore) {
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(deliver("com.kestrova.mirewake.unheard", "order-1")) << "delivery " << i + 1;
  EXPECT_THAT(errors, Contains(testing::HasSubstr("Unhandled inApp: ")));
  errors.clear();
}

TEST_F(StoreTest, AListenerThatFailsDoesNotBringThePurchaseAgain) {
  loadProducts();
  own(0, 0);
  inventory().setCrystalsGoldXPUpdateCB([](int) { throw std::runtime_error("gone"); }, {}, {}, {}, {});
  store().setCallCrystalsGoldCBOnPurchaseSuccess();
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1"));
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1"));
  EXPECT_EQ(inventory().getCrystals(), 100);
  errors.clear();
}

TEST_F(StoreTest, AFailureThatNamesNoProductEndsTheWait) {
  loadProducts();
  std::shared_ptr<ProductPurchaseResult> result;
  store().purchase(product(CRYSTALS_PACK), "shop", [&](std::shared_ptr<ProductPurchaseResult> r) { result = r; });
  EXPECT_TRUE(store().isInPurchaseFlow());
  store().callOnInAppCallbackFromAppStore(false, "", false, nullptr, nullptr);
  ASSERT_TRUE(result);
  EXPECT_FALSE(result->status);
  EXPECT_FALSE(store().isInPurchaseFlow());
}

using NativeComm::components::Store;

class StoreOnPhoneTest : public StoreGame {
 protected:
  StoreOnPhoneTest() {
    phone.answers[{2, Store::STORE_GET_PRODUCTS}] = [](const Phone::Message& question) {
      const Json pack =
          base::parseJson(R"({"i":"com.kestrova.mirewake.d_set","p":"4,99","t":"","d":"","y":2,"c":"EUR","u":"4.99"})");
      Phone::reply(2, Store::R_STORE_GET_PRODUCTS, question.reqId, 1, 0, Json::object({{"l", Json::list({pack})}}));
    };
  }
  Phone phone;
};

TEST_F(StoreOnPhoneTest, WhatWasPaidIsRecorded) {
  loadProducts();
  std::vector<std::string> records;
  store().setPurchaseAnalytics([&](const StoreManager::StoreProduct& product, const Text&, const Text& receipt) {
    records.push_back(base::writeJson(product.unformattedPrice) + *product.currencyCode + receipt.value_or(""));
  });
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1"));
  EXPECT_TRUE(deliver(StoreManager::PRODUCT_PACK_PREREG, "order-2"));  // nobody pays for it
  EXPECT_THAT(records, ElementsAre("4.99EUR"));
}

TEST_F(StoreOnPhoneTest, APurchaseThatNoSaveCanTakeNowComesAgain) {
  loadProducts();
  const auto signIn = [](const char* player) {
    Phone::reply(1, NativeComm::components::GameLib::R_LOGIN, 0, 1, 0, Json::object({{"i", player}, {"n", "You"}}));
  };
  signIn("you2");  // his save is being read
  EXPECT_FALSE(deliver(CRYSTALS_PACK, "order-1"));
  pass(20);
  own(0, 0);
  EXPECT_TRUE(deliver(CRYSTALS_PACK, "order-1"));
  EXPECT_EQ(inventory().getCrystals(), 100);
}

// Whoever waits for a video hears that none comes, and who breaks one off gets nothing for it.
TEST_F(StoreOnPhoneTest, OnlyAWholeVideoPays) {
  using NativeComm::NComm;
  using NativeComm::components::Ads;
  struct Case {
    int loaded, completed;  // 1: yes
    bool isPaid;
  };
  for (const Case& each : {Case{2, 0, false}, Case{1, 0, false}, Case{1, 1, true}}) {
    phone.answers[{NComm::COMP_ADS, Ads::LOAD_REWARD}] = [&](const Phone::Message&) {
      Phone::reply(NComm::COMP_ADS, Ads::R_REWARD_AD_STATUS, 0, each.loaded);
    };
    phone.answers[{NComm::COMP_ADS, Ads::SHOW_REWARD}] = [&](const Phone::Message&) {
      Phone::reply(NComm::COMP_ADS, Ads::R_REWARD_AD_SHOW_STATUS, 0, 1);
      Phone::reply(NComm::COMP_ADS, Ads::R_REWARD_AD_SHOW_STATUS, 0, 2, each.completed);
    };
    int granted = 0;
    std::vector<bool> heard;
    const auto thing = QuickPurchase::create(&core(), 0, Currency::Ad, "thing", [&](auto&) { return ++granted > 0; });
    thing->purchaseQuickProduct("shop", [&](bool ok) { heard.push_back(ok); });
    pass(5);
    EXPECT_THAT(heard, ElementsAre(each.isPaid));
    EXPECT_EQ(granted, each.isPaid);
  }
}

TEST_F(StoreOnPhoneTest, WhenItAnswersLateTheGamesOwnWaresAreThereBefore) {
  const auto answer = phone.answers[{2, Store::STORE_GET_PRODUCTS}];
  phone.answers[{2, Store::STORE_AVAILABLE}] = [](const Phone::Message& question) {
    Phone::reply(2, Store::R_STORE_AVAILABLE, question.reqId, 1);
  };
  std::vector<Phone::Message> late;
  phone.answers[{2, Store::STORE_GET_PRODUCTS}] = [&](const Phone::Message& question) { late.push_back(question); };
  std::vector<bool> sellsCrystals;
  const auto look = [&](StoreManager::Catalogue& products, const Text&) {
    EXPECT_TRUE(products.find("g_stack"));
    sellsCrystals.push_back(products.find(CRYSTALS_PACK));
  };
  store().getProducts(look);
  pass(6);
  EXPECT_THAT(sellsCrystals, ElementsAre(false));
  answer(late.at(0));
  EXPECT_TRUE(store().getKnownProducts(look));
  EXPECT_THAT(sellsCrystals, ElementsAre(false, true));
}

TEST_F(StoreTest, AStarterPackBoughtWithMoneyGivesItsCrystalsAndChest) {
  loadProducts();
  own(0, 0);
  EXPECT_TRUE(deliver(StoreManager::PRODUCT_PACK_STARTER_2, "order-1"));
  ASSERT_EQ(purchases.size(), 1u);
  EXPECT_EQ(purchases[0]->crystalsCount, 1000);
  ASSERT_EQ(purchases[0]->chestOpenResult.size(), 1u);
  EXPECT_EQ(purchases[0]->chestOpenResult[0]->chestRarity, Rarity::Epic);
  EXPECT_GE(inventory().getCrystals(), 1000);
}

TEST_F(StoreTest, ThePackForTheRegisteredWaitsUntilItIsClaimed) {
  loadProducts();
  own(0, 0);
  EXPECT_TRUE(deliver(StoreManager::PRODUCT_PACK_PREREG, "order-1"));
  EXPECT_THAT(purchases, IsEmpty());
  EXPECT_TRUE(store().hasUnseenPreregOfferMessage());
  store().setPreregOfferMessageSeen();
  EXPECT_FALSE(store().hasUnseenPreregOfferMessage());
  EXPECT_FALSE(store().getPreregOfferReadyForConsumption());

  unlock("Act1", 4);
  const auto offer = store().getPreregOfferReadyForConsumption();
  ASSERT_TRUE(offer);
  std::shared_ptr<ProductPurchaseResult> result;
  offer->consumeWithoutPurchase("home", [&](std::shared_ptr<ProductPurchaseResult> given) { result = given; });
  ASSERT_TRUE(result && result->wasClaimed());
  EXPECT_EQ(std::pair(result->crystalsCount, result->goldCount), std::pair(700, 2000));
  ASSERT_EQ(result->chestOpenResult.size(), 1u);
  EXPECT_EQ(result->chestOpenResult[0]->chestRarity, Rarity::Rare);
  EXPECT_FALSE(store().getPreregOfferReadyForConsumption());
}

// --- chests, free products, cards, packs for crystals ---

TEST_F(StoreTest, AChestThatWaitsToBeOpenedIsNotSoldAgain) {
  loadProducts();
  own(500, 0);
  store().purchase(product("c_rar"), "shop");
  restart();
  loadProducts();
  EXPECT_TRUE(product("c_rar")->isChestReadyForOpen());
  EXPECT_TRUE(store().hasStoreNotification());
  store().purchase(product("c_rar"), "shop");
  EXPECT_EQ(inventory().getCrystals(), 440);
  ASSERT_EQ(purchases.size(), 2u);
  EXPECT_TRUE(purchases[0]->status);
  EXPECT_FALSE(purchases[1]->status);
}

TEST_F(StoreTest, AFreeGiftIsFollowedByTwoForAVideoEach) {
  loadProducts();
  own(0, 0);
  const auto gift = product("d_free");
  for (int crystals : {3, 3 + 6, 3 + 6 + 9}) {
    ASSERT_TRUE(gift->canPurchaseProduct());
    store().purchase(gift, "shop");
    pass(4);
    EXPECT_EQ(inventory().getCrystals(), crystals);
  }
  EXPECT_FALSE(gift->canPurchaseProduct());
  EXPECT_NEAR(gift->getTimeLeft(), 14400 - 12, 1);
  EXPECT_THROW(store().purchase(gift, "shop"), std::runtime_error);
  sleep(14400);
  EXPECT_TRUE(gift->canPurchaseProduct());
}

TEST_F(StoreTest, StacksOfTheDaysCardGetDearerUntilItIsSoldOut) {
  for (const auto& each : core().getInventory().getAllCards()) each->setSimulationParams(0, 0);
  card("w_rg").setSimulationParams(17, 4);  // lacks 20 for its next level
  loadProducts();
  own(0, 100000);
  const auto buyAll = [&] {
    std::vector<int> paid;
    do {
      const int before = inventory().getGold();
      store().purchase(product("ca_1"), "shop");
      paid.push_back(before - inventory().getGold());
    } while (paid.back() > 0);
    return paid;
  };
  EXPECT_THAT(buyAll(), ElementsAre(75, 83, 91, 100, 0));
  EXPECT_EQ(card("w_rg").getTotalCount(), 37);
  EXPECT_FALSE(purchases.back()->status);

  restart();
  loadProducts();
  EXPECT_FALSE(product("ca_1")->product) << "still sold out";
  sleep(86400);
  EXPECT_EQ(product("ca_1")->getTimeLeft(), 0);
  const auto cards = std::dynamic_pointer_cast<MetaProductCard>(product("ca_1"));
  cards->setCard(card("w_rg"), 26);  // six stacks of four
  cards->initStoreProduct(card("w_rg"));
  EXPECT_THAT(buyAll(), ElementsAre(60, 66, 73, 80, 88, 97, 0));
}

TEST_F(StoreTest, AnOfferForCrystalsIsPaidOnceAndGivenWhole) {
  loadProducts();
  StoreManager::Catalogue offers;
  store().initMetaProductPack(offers, nullptr, "loc_rare");
  const auto offer = offers["loc_rare"];
  const int price = offer->offerPriceInCrystals;
  own(price - 1, 0);
  EXPECT_FALSE(offer->purchase(store(), core(), "home")->hasSuccess());
  EXPECT_EQ(inventory().getCrystals(), price - 1);

  own(price, 0);
  const int vests = card("b_ve").boosterGetActivationCount();
  const auto qp = offer->purchase(store(), core(), "home");
  EXPECT_TRUE(qp->hasSuccess());
  const auto result = qp->getProductPurchaseResult();
  ASSERT_EQ(result->chestOpenResult.size(), 4u);
  int crystals = 0;
  for (const auto& each : result->chestOpenResult) crystals += each->crystals;
  EXPECT_EQ(inventory().getCrystals(), crystals);
  EXPECT_EQ(card("b_ve").boosterGetActivationCount(), vests + 10);
}

TEST_F(StoreTest, TheActiveOfferBringsSeveralCardsToHigherLevelsOnceInASession) {
  for (const auto& each : core().getInventory().getAllCards()) each->setSimulationParams(0, 0);
  card("w_sg").setSimulationParams(22, 4);
  card("w_m16").setSimulationParams(37, 5);
  card("g_mol").setSimulationParams(1, 1);
  card("g_bmb").setSimulationParams(117, 6);  // can't rise by three
  unlock("Act1", 2);
  Json save = core().getTransactionsLog().getData();
  save.set("mpmt_loc_levelup||aw", "Act1");
  save.set("mpmt_loc_levelup||al", 2);
  loadProducts();
  const auto active = [this] {
    std::shared_ptr<MetaProduct> result;
    store().getActiveOffer([&](std::shared_ptr<MetaProduct> offer) { result = std::move(offer); });
    return result;
  };
  std::shared_ptr<MetaProductLevelUpOffer> offer;
  store().tryLoadProducts([&](StoreManager::Catalogue* products) {
    store().initMetaProductPack(*products, nullptr, StoreManager::PRODUCT_LOCAL_LEVEL_UP);
    offer = std::dynamic_pointer_cast<MetaProductLevelUpOffer>((*products)[StoreManager::PRODUCT_LOCAL_LEVEL_UP]);
  });
  ASSERT_TRUE(offer);
  EXPECT_FALSE(active()) << "it holds nothing yet";
  offer->enableOffer(core().getNewSessIndex(), [](bool isOn) { EXPECT_TRUE(isOn); });
  EXPECT_EQ(active(), offer);
  EXPECT_FALSE(active());

  std::map<std::string, int> counts;
  for (const ICardMeta& each : offer->cardsMeta) counts[each.card().getId()] = each.getCount();
  EXPECT_THAT(counts, ElementsAre(Pair("g_mol", 16), Pair("w_m16", 280), Pair("w_sg", 135)));
  own(offer->offerPriceInCrystals, 0);
  EXPECT_TRUE(offer->purchase(store(), core(), "home")->hasSuccess());
  EXPECT_EQ(crystalsAndGold(), std::pair(0, 2573 + 8300 + 1079)) << "most of what the levels cost";
  EXPECT_EQ(card("w_sg").getCount(), 140);
  EXPECT_FALSE(active()) << "the next one comes with the next session";
}

TEST_F(StoreTest, OffersAreWholeWhileTheFirstChestHidesTheOthers) {
  loadProducts();
  const auto makeOffer = [this] {
    StoreManager::Catalogue offers;
    store().initMetaProductPack(offers, nullptr, "loc_rare");
    return offers["loc_rare"];
  };
  const int price = makeOffer()->offerPriceInCrystals;
  play("Act1", 0);
  SlotsMasterInternal& slots = core().getSlotsMasterInternal();
  slots.moveChestOnSlot(ChestSlot::Slot1, *slots.getChestAtSlot(ChestSlot::Temp));
  ASSERT_FALSE(slots.getChestAtSlot(ChestSlot::Star));

  const auto offer = makeOffer();
  EXPECT_EQ(offer->offerPriceInCrystals, price);
  own(price, 0);
  const auto qp = offer->purchase(store(), core(), "home");
  EXPECT_TRUE(qp->hasSuccess());
  EXPECT_EQ(qp->getProductPurchaseResult()->chestOpenResult.size(), 4u);
  EXPECT_TRUE(deliver(StoreManager::PRODUCT_PACK_STARTER_2, "order-1"));
}

}  // namespace
}  // namespace kvlib
