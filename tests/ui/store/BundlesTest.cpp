// Tiles and screens for bundles that no place of the game shows yet.

#include <gmock/gmock.h>

#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "tests/ui/store/ShopGame.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/offers/SpecialOfferResultHelper.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/tiles/UIStoreArenaOfferItemPanel.h"
#include "ui/store/offers/tiles/UIStoreBaseOffer.h"
#include "ui/store/offers/tiles/UIStoreBoostersOfferItemPanel.h"
#include "ui/store/offers/tiles/UIStoreLevelUpOfferItemPanel.h"
#include "ui/store/offers/tiles/UIStoreRarityOfferItemPanel.h"
#include "ui/store/offers/tiles/UIStoreTrooperOfferItemPanel.h"
#include "ui/store/shop/UIStoreChestDetailsPopupScreen.h"

using namespace KTV;
using kvlib::StoreManager;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The parts that all of them need.
const std::string FIELDS =
    "buyButton: '#Buy', buyButtonText: '#Buy/Label', closeButtonContainer: '#Close', itemTitleText: '#Title', "
    "discountLabel: '#Saved/Label', discountStr: '-{0}%'";
const std::string PARTS = R"(
  Buy: { use: 'ui/QuietButton', text: ' ', TweenButton: {} }, Close: { rect: {}, Image: {} }, Title: { use: 'ui/Heading' },
  Saved: { rect: {}, in: { Label: { use: 'ui/Heading' } } },
  Desc: { rect: {}, UIStoreSpecialRewardDescPanel: { descText: '#Text', timer: '#Timer' }, in: { Text: { use: 'ui/Text' }, Timer: { use: 'ui/Text' } } },
)";

std::string cardWidget(const std::string& name) {
  return name + ": { rect: {}, UIStoreSpecialRewardICard: { rewardValueText: '#" + name + "/Name', cardContainer: '#" +
         name + "/Place' }, in: { Name: { use: 'ui/Heading' }, Place: { rect: {} } } },";
}

class Bundles : public testing::Test {
 protected:
  Bundles() {
    game.open(home);
    for (const char* id : {"w_m16", "w_sg", "g_mol"}) game.card(id).setSimulationParams(7, 3);
  }
  template <class T>
  T& add(const std::string& component, const std::string& fields, const std::string& parts) {
    const std::string text =
        "{ rect: { size: [900, 900] }, " + component + ": { " + fields + " }, in: { " + parts + " } }";
    templates.push_back(engine::Template::read(text, "test"));
    return *engine::Template::instantiate(*templates.back(), {}, {}, &home.object()).get<T>();
  }
  std::shared_ptr<kvlib::MetaProduct> pack(const char* id) {
    StoreManager::Catalogue packs;
    game.core().getStoreManager().initMetaProductPack(packs, nullptr, id);
    return packs[id];
  }
  kvlib::ICardMeta of(const char* id, int count = 1) { return kvlib::ICardMeta(game.card(id), count); }
  static std::string text(const engine::Component& tile, const char* name) {
    return tile.object().find(name)->getInChildren<engine::Label>()->text();
  }

  ShopGame game;
  UIHomeScreen& home = *game.screens().HomeScreen();
  UINewInAppPurchaseSuccessScreen& success = *game.screens().NewInAppPurchaseSuccessScreen();
  std::vector<std::unique_ptr<engine::Object>> templates;
};

}  // namespace

TEST_F(Bundles, ShowWhatIsInThemAndWhatTheyCost) {
  const std::string cards = cardWidget("First") + cardWidget("Second");
  auto& rarity = add<UIStoreRarityOfferItemPanel>(
      "UIStoreRarityOfferItemPanel",
      FIELDS +
          ", card1Item: '#First', card2Item: '#Second', chestsItem: '#Chests', offerBackgroundImage: '#Close', "
          "closeButtonBgrImage: '#Close', titleLabel: '#Name', descLabel: '#Name', "
          "themeSettings: [{ rarity: 'Rare', offerTitle: 'Rare things', offerDescription: 'All rare' }]",
      PARTS + cards +
          "Name: { use: 'ui/Heading' }, Chests: { rect: {}, UIStoreSpecialRewardChests: { rewardValueText: '#Kind', "
          "chestContainer: '#Chests' }, in: { Kind: { use: 'ui/Heading' } } },");
  const auto rare = pack(StoreManager::PRODUCT_LOCAL_RARITY_RARE);
  rarity.Initalize(rare, {}, {});
  EXPECT_FALSE(rarity.object().find("Second")->isActiveSelf());
  EXPECT_FALSE(rarity.object().find("Close")->isActiveSelf());
  EXPECT_EQ(text(rarity, "Name"), "All rare");
  EXPECT_EQ(text(rarity, "Buy"), engine::format("<sprite=3> {0:N0}", rare->offerPriceInCrystals));
  rarity.Initalize(pack(StoreManager::PRODUCT_LOCAL_RARITY_EPIC), {}, {});
  EXPECT_TRUE(rarity.object().find("Second")->isActiveSelf());
  EXPECT_EQ(text(rarity, "Name"), "All rare");  // no theme of its own
  rare->cardsMeta = {of("w_m16"), of("w_sg"), of("g_mol")};
  EXPECT_THROW(rarity.Initalize(rare, {}, {}), std::logic_error);

  auto& levelUp = add<UIStoreLevelUpOfferItemPanel>(
      "UIStoreLevelUpOfferItemPanel", FIELDS + ", cardsContainer: '#Cards'", PARTS + "Cards: { rect: {} },");
  rare->gold = 0;
  for (int i = 0; i < 2; ++i) levelUp.Initalize(rare, {}, {});
  EXPECT_EQ(levelUp.SpawnedCards().size(), 4u);  // the gold comes first, also when there is none
  levelUp.OnDespawn();

  auto& arena = add<UIStoreArenaOfferItemPanel>(
      "UIStoreArenaOfferItemPanel",
      "buyButton: '#Buy', buyButtonText: '#Buy/Label', card1Item: '#First', card2Item: '#Second', card3Item: '#Third'",
      PARTS + cards + cardWidget("Third"));
  arena.FormCardsProductIfNeeded({of("w_m16"), of("w_sg")});
  EXPECT_TRUE(arena.object().find("Second")->isActiveSelf());
  EXPECT_FALSE(arena.object().find("Third")->isActiveSelf());
  EXPECT_EQ(text(arena, "First"), "Assault rifle");
  EXPECT_THROW(arena.FormCardsProductIfNeeded({}), std::logic_error);
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Bundles, OfBoostersGoAlongAtOnce) {
  auto& tile = add<UIStoreBoostersOfferItemPanel>(
      "UIStoreBoostersOfferItemPanel",
      FIELDS +
          ", card1Item: '#First', card2Item: '#Second', titleLabel: '#Name', offerDescriptions: ['Only this', 'Never "
          "this']",
      PARTS + cardWidget("First") + cardWidget("Second") + "Name: { use: 'ui/Heading' },");
  const auto tank = pack(StoreManager::PRODUCT_LOCAL_MEGA_BOOSTER);
  tank->offerPriceInCrystals = 300;
  tank->cardsMeta = {of("v_t", 0).setBoosterCount(2)};
  for (const char* id : {"v_t", "v_me"}) game.card(id).setSimulationParams(1, 1);
  game.card("v_me").boosterTutorialAddActivations();
  game.card("v_me").boosterActivate();
  tile.InitalizeWithProduct(tank);
  EXPECT_EQ(text(tile, "Desc"), "Only this");

  game.own(tank->offerPriceInCrystals, 0);
  tile.QuickPurchaseProduct();
  game.answer(true);
  EXPECT_EQ(game.inventory().getCrystals(), 0);
  EXPECT_THAT(game.errors, IsEmpty());
  EXPECT_TRUE(game.card("v_t").boosterIsActive());
  EXPECT_FALSE(game.card("v_me").boosterIsActive());
  EXPECT_TRUE(game.isOnTop(&home));  // nobody waits for a reward here
}

TEST_F(Bundles, OfTheBaseAndOfHeroesAreBoughtWithCrystals) {
  kvlib::HomeBase& base = game.core().getHomeBase();
  auto& home4 = add<UIStoreBaseOffer>("UIStoreBaseOffer",
                                      FIELDS + ", titleTextStr: 'Level {0}', currentLevel: '#Now', maxLevel: '#Most'",
                                      PARTS + "Now: { use: 'ui/Heading' }, Most: { use: 'ui/Heading' },");
  const int price = base.offertGetPriceInCrystals();
  home4.Initalize(price, base.offerDiscountPercent());
  EXPECT_EQ(text(home4, "Most"), "4");
  EXPECT_EQ(text(home4, "Saved"), "-40%");
  game.own(price, 0);
  home4.PurchaseOffer();
  game.answer(true);
  game.run(0.5f);
  EXPECT_TRUE(base.isMaxLevel());
  EXPECT_TRUE(game.isOnTop(game.screens().BaseDetailsPopupScreen()));
  game.screens().BaseDetailsPopupScreen()->PerformBack();
  game.run(0.5f);

  auto& heroes =
      add<UIStoreTrooperOfferItemPanel>("UIStoreTrooperOfferItemPanel", FIELDS + ", troopers: ['#Hero1', '#Hero2']",
                                        PARTS + "Hero1: { use: 'store/Trooper' }, Hero2: { use: 'store/Trooper' },");
  kvlib::Troopers& troopers = game.core().getTroopers();
  const auto offer =
      std::make_shared<kvlib::TroopersOffer>(game.core(), troopers, std::vector<std::string>{"rivu", "ram"}, 0, "two");
  heroes.Initalize(offer);
  EXPECT_FALSE(heroes.object().find("Saved")->isActiveSelf());
  EXPECT_EQ(text(heroes, "Hero2"), "Ram");
  game.own(offer->getPriceInCrystals(), 0);
  heroes.PurchaseOffer();
  game.answer(true);
  game.run(0.5f);
  EXPECT_FALSE(troopers.isLocked("ram"));
  EXPECT_TRUE(game.isOnTop(&success));
  EXPECT_TRUE(game.returnTo({&home}));
  EXPECT_THAT(game.errors, IsEmpty());
}

// Its owner taps: something comes, and with the next tap it goes.
TEST_F(Bundles, ArePresentedOneThingAfterTheOther) {
  auto& helper = add<SpecialOfferResultHelper>("SpecialOfferResultHelper",
                                               "chestCounterText: '#Left', chestCountCanvasGroup: '#Left', "
                                               "chestPlaceholder: '#Chest', cardPlaceholder: '#Card', "
                                               "cardCanvasGroup: '#Card', trooperItem: 'store/Trooper'",
                                               R"(
      Left: { use: 'ui/Heading', CanvasGroup: {} }, Chest: { rect: {} }, Card: { rect: {}, CanvasGroup: {} }, Burst: { use: 'ui/particles/Celebration' },
      Money: { rect: {}, CanvasGroup: {}, UIPurchaseSuccessContainer: {
        productImage: '#Pile', particlesContainer: '#Money', goldParticleMover: 'results/FlyingGold', crystalsParticleMover: 'results/FlyingCrystals',
      }, in: { Pile: { rect: {}, Image: {} } } },)");
  const auto chest = [&](kvlib::Rarity rarity) {
    auto result = std::make_shared<kvlib::ChestOpenResult>();
    result->chestRarity = rarity;
    return result;
  };
  bool isOver = false;
  std::vector<std::string> seen;
  const auto tap = [&] {
    bool isDone = false;
    const Action done = [&isDone] { isDone = true; };
    if (helper.ShouldStartAnimation()) {
      helper.AnimateNextStage([&] { helper.PresetNextStage(done); });
    } else {
      helper.PresetNextStage(done);
    }
    game.run(4);
    return isDone;
  };
  const auto result = kvlib::ProductPurchaseResult::ofOffer("pack", 500, 0, {chest(kvlib::Rarity::Rare)},
                                                            {of("w_m16", 3), of("w_sg", 2)});
  helper.InitalizeWithProductPurchaseResult(result, [&] { isOver = true; });
  for (const char* thing : {"crystals", "rifle", "shotgun", "chest"}) {
    EXPECT_TRUE(tap()) << thing;
    EXPECT_TRUE(helper.ShouldStartAnimation());
    EXPECT_FALSE(isOver);
  }
  EXPECT_FALSE(helper.object().find("Left")->isActiveSelf());  // there is only one
  tap();
  EXPECT_TRUE(isOver);
  EXPECT_TRUE(game.isOnTop(game.screens().OpenChestScreen()));

  helper.Reset();
  isOver = false;
  helper.InitalizeWithTrooperIds({"ram"}, [&] { isOver = true; });
  EXPECT_TRUE(tap());
  tap();
  EXPECT_TRUE(isOver);
}

TEST_F(Bundles, AChestOfTheStoreInShort) {
  const std::string rows =
      "Common: { use: 'ui/Heading' }, Rare: { use: 'ui/Heading' }, Epic: { use: 'ui/Heading' }, Legendary: { use: "
      "'ui/Heading' },";
  templates.push_back(engine::Template::read(
      R"({ use: 'ui/Screen', UIStoreChestDetailsPopupScreen: {
        chestPlaceholder: '#Chest', goldRewardText: '#Gold', cardsRewardText: '#Total', chestTitleText: '#Title', chestTierText: '#Kind', priceText: '#Price',
        circlesLayoutElement: '#Circles', openContainer: '#OpenIt', purchaseContainer: '#BuyIt', openChestButton: '#Open', closeScreenButton: '#Close', tierLocString: 'Tier {0}',
        cardToObjects: [
          { rarity: 'Common', rarityObj: '#Common', rarityText: '#Common' }, { rarity: 'Rare', rarityObj: '#Rare', rarityText: '#Rare' },
          { rarity: 'Epic', rarityObj: '#Epic', rarityText: '#Epic' }, { rarity: 'Legendary', rarityObj: '#Legendary', rarityText: '#Legendary' },
        ],
      }, in: {
        Chest: { rect: {} }, Gold: { use: 'ui/Heading' }, Total: { use: 'ui/Heading' }, Title: { use: 'ui/Heading' }, Kind: { use: 'ui/Heading' }, Price: { use: 'ui/Heading' },
        Circles: { rect: {}, LayoutElement: {} }, OpenIt: { rect: {} }, BuyIt: { rect: {} }, Open: { use: 'ui/QuietButton' }, Close: { use: 'ui/QuietButton' },
        Wait: { use: 'screens/Loading' },)" +
          rows + "} }",
      "test"));
  ScreenManagerBase& manager = *game.main().Manager();
  auto& popup = *engine::Template::instantiate(*templates.back(), {}, {}, &manager.object())
                     .get<UIStoreChestDetailsPopupScreen>();
  popup.Initialize(&game.main());
  manager.OpenScreen(&popup, {}, true);
  game.run(0.5f);
  EXPECT_FALSE(popup.IsOpen());  // there is nothing to show

  game.core().getStoreManager().getProducts([](auto&, const auto&) {});
  game.run(1);
  const auto product = game.core().getStoreManager().getMetaProductFromLoadedProducts("c_rar");
  const int price = std::atoi(product->product->price.c_str());
  manager.OpenScreen(&popup, ChestDetailsData(product), true);
  game.run(0.5f);
  ASSERT_TRUE(game.isOnTop(&popup));
  int total = 0, kinds = 0;
  for (const char* rarity : {"Common", "Rare", "Epic", "Legendary"}) {
    if (!popup.object().find(rarity)->isActiveSelf()) continue;
    total += std::atoi(text(popup, rarity).c_str() + 1);
    ++kinds;
  }
  EXPECT_EQ(text(popup, "Total"), std::to_string(total));
  EXPECT_EQ(popup.object().find("Circles")->get<engine::LayoutElement>()->preferredWidth(), 150 * std::max(kinds, 2));

  game.own(price - 1, 0);
  popup.OnPurchaseButtonPressed();
  game.run(3);
  EXPECT_FALSE(product->isChestReadyForOpen());
  game.own(price, 0);
  popup.OnPurchaseButtonPressed();
  game.answer(true);
  EXPECT_EQ(game.inventory().getCrystals(), 0);
  EXPECT_TRUE(popup.object().find("OpenIt")->isActiveSelf());
  popup.OnOpenChestButtonPress();
  game.run(2);
  EXPECT_FALSE(product->isChestReadyForOpen());
  EXPECT_TRUE(game.isOnTop(game.screens().OpenChestScreen()));
}
