// The offers of the home screen: each is shown, bought, refused and bought with too little.

#include <gmock/gmock.h>

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/MetaProductOffer.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/StoreManager.h"
#include "base/Roots.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "tests/ui/store/ShopGame.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/UIXpCacheData.h"
#include "ui/store/offers/OfferToDataHelper.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UIHomeOfferLargePanel.h"
#include "ui/store/offers/UIHomeOfferPanel.h"
#include "ui/store/offers/UIPreregMessageScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UITryTrooperGunData.h"

using namespace KTV;
using testing::IsEmpty;

namespace {

class Offers : public testing::Test {
 protected:
  Offers() { game.open(home); }
  void show(const ShopGame::Kind& kind) {
    game.open(special, UIOfferScreenData(kind.type, kind.offer));
    game.run(0.5f);
  }
  // The button with the price, whatever it is paid with.
  void buy() {
    for (const char* name : {"Crystals", "Money"}) {
      engine::Object* button = special.object().find("Buttons")->find(name);
      if (button->isActive()) return game.tap(*button);
    }
  }
  std::string text(const char* name) { return special.object().find(name)->getInChildren<engine::Label>()->text(); }
  // The one that hangs at home for a player who is far enough and has the crystals.
  UIHomeOfferPanel& atHome() {
    game.card("g_mol").setSimulationParams(1, 1);
    game.core().completeTutorial(650);
    game.reach(10);
    game.own(100000, 0);
    home.ReloadOfferSlotsData();
    game.run(3);
    if (game.isOnTop(&special)) special.DoClose();
    game.run(1);
    return *home.object().allInChildren<UIHomeOfferPanel>(false).at(0);
  }
  // He taps it again and again until what he bought is shown, and that must stay on top.
  void buyAndGoOnTo(engine::Object& control) {
    game.tap(atHome().object());
    game.run(2);
    ASSERT_TRUE(game.isOnTop(&special));
    buy();
    game.run(1);
    game.tap(*screens.Get<UIConfirmScreen>()->object().find("Yes"));
    ScreenBase* rewards = screens.Get<UINewInAppPurchaseSuccessScreen>();
    for (int i = 0; i < 60 && !rewards->IsOpen(); ++i) {
      game.tap(control);
      game.frames(2);
    }
    game.frames(120);
    EXPECT_EQ(game.main().Manager()->GetScreenOnTop(), rewards);
  }
  ShopGame game;
  ScreenRegistry& screens = game.screens();
  UIHomeScreen& home = *screens.Get<UIHomeScreen>();
  UISpecialOfferScreen& special = *screens.Get<UISpecialOfferScreen>();
  UIConvertScreen& convert = *screens.Get<UIConvertScreen>();
};

}  // namespace

TEST_F(Offers, EachIsBoughtOnceAndShown) {
  for (size_t i = 0; i < game.offers().size(); ++i) {
    const ShopGame::Kind kind = game.offers()[i];  // each purchase changes what the others are worth
    if (kind.type == UIOfferType::OFFER_CRYSTALS) continue;
    SCOPED_TRACE(kind.name);
    ASSERT_EQ(UIHomeOfferPanel::OfferTypeOf(*kind.offer), kind.type);
    const int price = kind.offer->getPriceInCrystals();
    ASSERT_GT(price, 0);
    game.own(price, 0);
    show(kind);
    buy();
    game.answer(false);
    EXPECT_EQ(game.inventory().getCrystals(), price);
    buy();
    game.answer(true);
    EXPECT_TRUE(kind.offer->isPurchased());
    EXPECT_LT(game.inventory().getCrystals(), price);
    game.run(1);
    EXPECT_TRUE(game.isOnTop(screens.Get<UINewInAppPurchaseSuccessScreen>()));
    EXPECT_TRUE(game.returnTo({&home}));
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Offers, WithTooFewCrystalsMoreAreOfferedAndTheOfferStays) {
  for (const ShopGame::Kind& kind : game.offers()) {
    if (kind.type == UIOfferType::OFFER_CRYSTALS) continue;
    SCOPED_TRACE(kind.name);
    game.own(kind.offer->getPriceInCrystals() - 1, 0);
    show(kind);
    buy();
    game.run(1);
    ASSERT_TRUE(game.isOnTop(&convert));
    convert.OnCloseScreenButtonPress();
    game.run(1);
    EXPECT_FALSE(kind.offer->isPurchased());
    EXPECT_EQ(game.inventory().getCrystals(), kind.offer->getPriceInCrystals() - 1);
    ASSERT_TRUE(game.isOnTop(&special));
    EXPECT_TRUE(special.object().find("Close")->get<engine::Selectable>()->isInteractable());
    special.DoClose();
    game.run(1);
    EXPECT_TRUE(game.isOnTop(&home));
  }
}

// The simulated store refuses the first question and the first purchase.
TEST_F(Offers, CrystalsAreSoldForMoney) {
  const ShopGame::Kind kind = game.offers()[2];
  const int crystals = game.inventory().getCrystals();
  for (const bool isPaid : {false, true}) {
    for (int i = 0; i < 4 && !game.isOnTop(&special); ++i) {
      show(kind);
      game.run(5);  // closes itself when the store doesn't answer
    }
    EXPECT_EQ(text("Money"), "$13");
    buy();
    game.run(1);
    special.object().find("Close")->get<engine::Selectable>();
    EXPECT_FALSE(special.IsInteractable());
    game.run(6);
    EXPECT_EQ(game.inventory().getCrystals(), crystals + (isPaid ? 1200 : 0));
    EXPECT_TRUE(game.returnTo({&home}));
  }
}

TEST_F(Offers, OneWhoseHeroWasTriedOutIsTakenUpOnce) {
  const std::vector<ShopGame::Kind> kinds = game.offers();
  show(kinds[5]);
  auto& tried = *engine::Assets::only<UITryTrooperGunData>();
  tried.Initalize(kinds[6].type, kinds[6].offer);
  special.object().getInChildren<UIHomeOfferLargePanel>()->InitalizeWithTryOffer();
  EXPECT_EQ(text("Title"), "Vaska and his gun");
  EXPECT_FALSE(tried.HasTryOffer());
}

TEST_F(Offers, ExperienceBelongsToTheOfferThatGaveIt) {
  UIXpCacheData& cache = *engine::Assets::only<UIXpCacheData>();
  const std::vector<ShopGame::Kind> kinds = game.offers();
  cache.OnPrePurchaseOffer(500);  // looked at an upgrade, bought gold
  EXPECT_EQ(OfferToDataHelper::GetRewardDataFromOffer(*kinds[0].offer, cache).XP(), 0);
  EXPECT_EQ(cache.GetCacheXP(), -1);
  cache.OnPrePurchaseOffer(500);
  EXPECT_EQ(OfferToDataHelper::GetRewardDataFromOffer(*kinds[8].offer, cache).XP(), 500);
}

TEST_F(Offers, StandOnTheHomeScreenOnceThePlayerIsFarEnough) {
  const auto panels = [&] { return home.object().allInChildren<UIHomeOfferPanel>(false); };
  game.card("g_mol").setSimulationParams(1, 1);
  game.core().completeTutorial(650);
  game.reach(9);
  home.ReloadOfferSlotsData();
  game.run(0.5f);
  EXPECT_THAT(panels(), IsEmpty());
  game.reach(10);
  home.ReloadAll();  // on another device
  game.run(3);
  ASSERT_TRUE(game.isOnTop(&special));  // a new one comes by itself
  special.DoClose();
  game.run(1);
  ASSERT_EQ(panels().size(), 1u);
  game.tap(panels()[0]->object());
  game.run(1);
  EXPECT_TRUE(game.isOnTop(&special));
  special.PerformBack();
  game.run(1);
  EXPECT_TRUE(game.isOnTop(&home));
  EXPECT_EQ(panels()[0]->CanvasGroup().alpha(), 1);
  EXPECT_FALSE(engine::Assets::only<OpenOfferScreenBroker>()->isValid());
}

TEST_F(Offers, AreBoughtStraightFromTheHomeScreen) {
  UIHomeOfferPanel& panel = atHome();
  const std::shared_ptr<kvlib::BaseOffer> offer = panel.Offer();
  ASSERT_NE(panel.OfferType(), UIOfferType::OFFER_CRYSTALS);
  game.tap(*panel.object().find("Buy"));
  game.run(1);
  game.sleep(7300);  // while he thinks about it, the next one comes
  game.run(2);
  ASSERT_NE(panel.Offer(), offer);
  EXPECT_TRUE(game.answer(true));
  EXPECT_TRUE(offer->isPurchased());
  EXPECT_EQ(game.inventory().getCrystals(), 100000 - offer->getPriceInCrystals());
  EXPECT_TRUE(game.returnTo({&home}));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Offers, BoughtBeforeTheyWereShownDontShowThemselves) {
  UISettingsScreen& settings = *screens.Get<UISettingsScreen>();
  game.open(settings);
  UIHomeOfferPanel& panel = atHome();  // it comes while he looks elsewhere
  settings.PerformBack();
  game.run(1);
  game.tap(*panel.object().find("Buy"));
  game.run(1);
  ASSERT_TRUE(game.answer(true));
  for (int i = 0; i < 40 && !game.isOnTop(&home); ++i) {
    game.tap(game.main().Manager()->GetScreenOnTop()->object());
    game.run(0.5f);
  }
  game.run(2);
  EXPECT_TRUE(game.isOnTop(&home));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Offers, ThePackOfTheEarlyMustBeTaken) {
  kvlib::StoreManager& store = game.core().getStoreManager();
  store.onPreregOffer();
  game.reach(5);
  const std::shared_ptr<kvlib::MetaProduct> pack = store.getPreregOfferReadyForConsumption();
  ASSERT_TRUE(pack);
  game.own(0, 0);
  game.open(special, UIOfferScreenData(pack));
  game.run(1);
  special.PerformBack();
  game.run(1);
  ASSERT_TRUE(game.isOnTop(&special));
  EXPECT_EQ(text("Title"), "Welcome, early recruit!");
  game.tap(*special.object().find("Buy"));
  EXPECT_TRUE(game.returnTo({&home}));
  EXPECT_GE(game.inventory().getCrystals(), 700);
  EXPECT_GE(game.inventory().getGold(), 2000);
  EXPECT_FALSE(store.getPreregOfferReadyForConsumption());
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Offers, TheMessageToTheEarlyStaysFiveSecondsAfterTheLast) {
  UIPreregMessageScreen& message = *engine::Assets::only<UIInstancePermanent>()->Screens().Get<UIPreregMessageScreen>();
  message.OpenScreenWithPreregMessage();
  game.run(3);
  message.OpenScreenWithPreregMessage();
  game.run(4.5f);
  EXPECT_TRUE(message.IsOpen());
  game.run(1);
  EXPECT_FALSE(message.IsOpen());
}

// SCREEN=all ui_tests --gtest_filter='OfferPictures*' leaves them in the build folder under pictures/offers/.
TEST(OfferPictures, OfEachKind) {
  ShopGame game(HubGame::forPictures());
  game.own(98765, 1234567, 4321);
  game.core().getStoreManager().getProducts([](auto&, const auto&) {});
  game.core().getStoreManager().getProducts([](auto&, const auto&) {});
  game.run(3);
  UISpecialOfferScreen& special = *game.screens().Get<UISpecialOfferScreen>();
  game.open(*game.screens().Get<UIHomeScreen>());
  const auto draw = [&](const std::string& name) {
    game.CoreGame::pass(4);  // the simulated store is slow
    game.frames(6);
    game.savePictureOnAllShapes("offers/" + name);
  };
  const auto take = [&](const std::string& name, UIOfferScreenData data) {
    game.open(special, std::move(data));
    draw(name);
    game.main().Manager()->CloseScreen(&special, false);
    game.frames(3);
  };
  for (const ShopGame::Kind& kind : game.offers()) take(kind.name, UIOfferScreenData(kind.type, kind.offer));
  game.core().getStoreManager().onPreregOffer();
  game.reach(5);
  take("early_bird", UIOfferScreenData(game.core().getStoreManager().getPreregOfferReadyForConsumption()));
  game.card("g_mol").setSimulationParams(1, 1);
  game.reach(16);
  kvlib::OfferManager& offers = game.core().getOfferManager();
  for (const ShopGame::Kind& kind : game.offers()) {
    offers.setOfferDataForType(kind.offer->getOfferType(), kind.offer->getOfferData());
    offers.setSlotOfferType(kvlib::OfferSlot::HomeSlot1, kind.offer->getOfferType());
    game.screens().Get<UIHomeScreen>()->ReloadOfferSlotsData();
    draw("home_" + std::string(kind.name));
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST_F(Offers, WhoGoesOnAtOnceAfterBuyingStillSeesWhatHeGot) { buyAndGoOnTo(*home.object().find("Store")); }

TEST_F(Offers, WhoTapsAChestAtOnceAfterBuyingStillSeesWhatHeGot) {
  auto& slots = game.core().getSlotsMasterInternal();
  slots.moveChestOnSlot(kvlib::ChestSlot::Slot1,
                        *slots.createChestAtTempSlot({.rarity = kvlib::Rarity::Rare, .tier = 2}, false, false));
  home.ReloadSlotsData();
  buyAndGoOnTo(*home.SlotsContainer()->Slot1()->object().find("Press"));
}
