// Tiles and screens for bundles that no place of the game shows yet.

#include <gmock/gmock.h>

#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "base/Roots.h"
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

class Bundles : public testing::Test {
 protected:
  explicit Bundles(HubGame::Mode mode = HubGame::Mode::Nothing) : game(mode) {
    game.open(home);
    for (const char* id : {"w_m16", "w_sg", "g_mol"}) game.card(id).setSimulationParams(7, 3);
  }
  template <class T>
  T& add(const std::string& name, engine::Object* parent = nullptr) {
    return *engine::Template::instantiate(engine::Template::load(name), {}, {}, parent ? parent : &home.object())
                .getInChildren<T>();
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
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  UINewInAppPurchaseSuccessScreen& success = *game.screens().Get<UINewInAppPurchaseSuccessScreen>();
};

}  // namespace

TEST_F(Bundles, ShowWhatIsInThemAndWhatTheyCost) {
  auto& rarity = add<UIStoreRarityOfferItemPanel>("offers/bundles/Rarity");
  const auto rare = pack(StoreManager::PRODUCT_LOCAL_RARITY_RARE);
  rarity.Initalize(rare, {}, {});
  EXPECT_FALSE(rarity.object().find("Second")->isActiveSelf());
  EXPECT_FALSE(rarity.object().find("Close")->isActiveSelf());
  EXPECT_EQ(text(rarity, "Title"), "Rare pack");
  EXPECT_EQ(text(rarity, "Buy"), engine::format("<sprite=3> {0:N0}", rare->offerPriceInCrystals));
  rarity.Initalize(pack(StoreManager::PRODUCT_LOCAL_RARITY_EPIC), {}, {});
  EXPECT_TRUE(rarity.object().find("Second")->isActiveSelf());
  EXPECT_EQ(text(rarity, "Title"), "Epic pack");
  rare->cardsMeta = {of("w_m16"), of("w_sg"), of("g_mol")};
  EXPECT_THROW(rarity.Initalize(rare, {}, {}), std::logic_error);

  auto& levelUp = add<UIStoreLevelUpOfferItemPanel>("offers/bundles/LevelUp");
  rare->gold = 0;
  for (int i = 0; i < 2; ++i) levelUp.Initalize(rare, {}, {});
  EXPECT_EQ(levelUp.SpawnedCards().size(), 4u);  // the gold comes first, also when there is none
  levelUp.OnDespawn();

  auto& arena = add<UIStoreArenaOfferItemPanel>("offers/bundles/Arena");
  arena.FormCardsProductIfNeeded({of("w_m16"), of("w_sg")});
  EXPECT_TRUE(arena.object().find("Second")->isActiveSelf());
  EXPECT_FALSE(arena.object().find("Third")->isActiveSelf());
  EXPECT_EQ(text(arena, "First"), "Assault rifle");
  EXPECT_THROW(arena.FormCardsProductIfNeeded({}), std::logic_error);
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Bundles, OfBoostersGoAlongAtOnce) {
  auto& tile = add<UIStoreBoostersOfferItemPanel>("offers/bundles/Boosters");
  const auto tank = pack(StoreManager::PRODUCT_LOCAL_MEGA_BOOSTER);
  tank->offerPriceInCrystals = 300;
  tank->cardsMeta = {of("v_t", 0).setBoosterCount(2)};
  for (const char* id : {"v_t", "v_me"}) game.card(id).setSimulationParams(1, 1);
  game.card("v_me").boosterTutorialAddActivations();
  game.card("v_me").boosterActivate();
  tile.InitalizeWithProduct(tank);
  EXPECT_NE(text(tile, "Desc"), "A gift for the season.");  // the last one waits for its time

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
  auto& home4 = add<UIStoreBaseOffer>("offers/bundles/Base");
  const int price = base.offertGetPriceInCrystals();
  home4.Initalize(price, base.offerDiscountPercent());
  EXPECT_EQ(text(home4, "Most"), "4");
  EXPECT_EQ(text(home4, "Saved"), "-40%");
  game.own(price, 0);
  home4.PurchaseOffer();
  game.answer(true);
  game.run(0.5f);
  EXPECT_TRUE(base.isMaxLevel());
  UIBaseDetailsPopupScreen& built = *game.screens().Get<UIBaseDetailsPopupScreen>();
  EXPECT_TRUE(game.isOnTop(&built));
  EXPECT_THAT(text(built, "Level"), testing::HasSubstr("3")) << "it is built before his eyes";
  game.run(3);
  EXPECT_THAT(text(built, "Level"), testing::HasSubstr("4"));
  EXPECT_TRUE(built.IsInteractable());
  built.PerformBack();
  game.run(0.5f);

  auto& heroes = add<UIStoreTrooperOfferItemPanel>("offers/bundles/Heroes");
  kvlib::Troopers& troopers = game.core().getTroopers();
  const auto offer =
      std::make_shared<kvlib::TroopersOffer>(game.core(), troopers, std::vector<std::string>{"rivu", "ram"}, 0, "two");
  heroes.Initalize(offer);
  EXPECT_FALSE(heroes.object().find("Saved")->isActiveSelf());
  EXPECT_EQ(text(heroes, "Second"), "Ram");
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
  auto& helper = add<SpecialOfferResultHelper>("screens/PurchaseSuccess");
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
  EXPECT_FALSE(helper.object().find("More")->isActiveSelf());  // there is only one
  tap();
  EXPECT_TRUE(isOver);
  EXPECT_TRUE(game.isOnTop(game.screens().Get<UIOpenChestScreen>()));

  helper.Reset();
  isOver = false;
  helper.InitalizeWithTrooperIds({"ram"}, [&] { isOver = true; });
  EXPECT_TRUE(tap());
  tap();
  EXPECT_TRUE(isOver);
}

TEST_F(Bundles, AChestOfTheStoreInShort) {
  ScreenManagerBase& manager = *game.main().Manager();
  auto& popup =
      *engine::Template::instantiate(engine::Template::load("screens/StoreChestDetails"), {}, {}, &manager.object())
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
    total += std::atoi(text(popup, (std::string(rarity) + "/Count").c_str()).c_str() + 1);
    ++kinds;
  }
  EXPECT_EQ(text(popup, "Total"), std::to_string(total));
  EXPECT_EQ(popup.object().find("Circles")->get<engine::LayoutElement>()->preferredWidth(), 390 * std::max(kinds, 2));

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
  EXPECT_TRUE(game.isOnTop(game.screens().Get<UIOpenChestScreen>()));
}

// SCREEN=all ui_tests --gtest_filter='BundlePictures*' leaves them in the build folder under pictures/offers/.
class BundlePictures : public Bundles {
 protected:
  BundlePictures() : Bundles(HubGame::forPictures()) {}
  void draw(const std::string& name) {
    game.run(0.5f);
    game.savePictureOnAllShapes("offers/bundle_" + name);
  }
};

TEST_F(BundlePictures, OfEachKind) {
  game.open(*game.screens().Get<UISpecialOfferScreen>(), UIOfferScreenData(UIOfferType::NONE, nullptr));
  engine::Object& stage = *game.screens().Get<UISpecialOfferScreen>()->object().find("Offer");
  const auto take = [&](const char* name, engine::Component& tile) {
    draw(name);
    tile.object().destroy();
  };
  const auto rarity = [&](const char* name, const char* id) {
    auto& tile = add<UIStoreRarityOfferItemPanel>("offers/bundles/Rarity", &stage);
    tile.Initalize(pack(id), {}, {});
    take(name, tile);
  };
  rarity("rare", StoreManager::PRODUCT_LOCAL_RARITY_RARE);
  rarity("epic", StoreManager::PRODUCT_LOCAL_RARITY_EPIC);
  auto& levelUp = add<UIStoreLevelUpOfferItemPanel>("offers/bundles/LevelUp", &stage);
  const auto cards = pack(StoreManager::PRODUCT_LOCAL_RARITY_RARE);
  cards->id = StoreManager::PRODUCT_LOCAL_LEVEL_UP;
  cards->gold = 5000;
  cards->cardsMeta = {of("w_m16", 12), of("w_sg", 8), of("g_mol", 4)};
  levelUp.Initalize(cards, {}, {});
  take("level_up", levelUp);
  auto& boosters = add<UIStoreBoostersOfferItemPanel>("offers/bundles/Boosters", &stage);
  const auto mega = pack(StoreManager::PRODUCT_LOCAL_MEGA_BOOSTER);
  mega->offerPriceInCrystals = 300;
  mega->cardsMeta = {of("v_t", 0).setBoosterCount(2), of("b_tu", 0).setBoosterCount(5)};
  boosters.InitalizeWithProduct(mega);
  take("boosters", boosters);
  auto& base = add<UIStoreBaseOffer>("offers/bundles/Base", &stage);
  base.Initalize(game.core().getHomeBase().offertGetPriceInCrystals(), 40);
  take("base", base);
  auto& heroes = add<UIStoreTrooperOfferItemPanel>("offers/bundles/Heroes", &stage);
  heroes.Initalize(std::make_shared<kvlib::TroopersOffer>(game.core(), game.core().getTroopers(),
                                                          std::vector<std::string>{"rivu", "ram"}, 30, "two"));
  take("heroes", heroes);
  auto& arena = add<UIStoreArenaOfferItemPanel>("offers/bundles/Arena", &stage);
  arena.FormCardsProductIfNeeded({of("w_m16", 3), of("w_sg", 2), of("g_mol")});
  take("arena", arena);

  game.core().getStoreManager().getProducts([](auto&, const auto&) {});
  game.run(1);
  ScreenManagerBase& manager = *game.main().Manager();
  auto& popup = add<UIStoreChestDetailsPopupScreen>("screens/StoreChestDetails", &manager.object());
  popup.Initialize(&game.main());
  manager.OpenScreen(&popup, ChestDetailsData(game.core().getStoreManager().getMetaProductFromLoadedProducts("c_epic")),
                     true);
  game.run(1);
  draw("chest");
}
