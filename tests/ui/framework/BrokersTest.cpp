// What flies from screen to screen arrives there, and goes back to where it came from.

#include <gmock/gmock.h>

#include <filesystem>

#include "GCore/core/LevelCompletedMapReward.h"
#include "GCore/economy/BaseOffer.h"
#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"
#include "ui/framework/widgets/UIMapRewardQueue.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIOnlineTutorialScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/map/MapReward.h"
#include "ui/store/offers/UIHomeOfferPanel.h"
#include "ui/store/offers/UISpecialOfferScreen.h"

using namespace KTV;

namespace {

class Brokers : public testing::Test {
 protected:
  Brokers() { game.open(home); }
  engine::Object& add(const std::string& json5) {
    templates.push_back(engine::Template::read(json5, "test"));
    return engine::Template::instantiate(*templates.back(), {}, {}, &home.object());
  }

  HubGame game{HubGame::Mode::Memory};
  ScreenManagerBase& manager = *game.main().Manager();
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  std::vector<std::unique_ptr<engine::Object>> templates;
};

}  // namespace

TEST_F(Brokers, ACardGrowsIntoItsDetailsAndBack) {
  UIOnlineTutorialScreen& details = *game.screens().Get<UIOnlineTutorialScreen>();
  auto& broker = *engine::Assets::only<OpenCardScreenBroker>();
  templates.push_back(
      engine::Template::read("{ rect: { size: [800, 1000] }, CanvasGroup: {}, CardDataTile: {} }", "big"));
  CardAccessTile& tile =
      *add("{ rect: { left: 300, size: [288, 384] }, CanvasGroup: {}, CardAccessTile: {} }").get<CardAccessTile>();
  tile.SetDataTileTemplate(*templates.front()->get<CardDataTile>());
  engine::UiRect& place = engine::UiRect::of(*details.object().find("Content"));

  ASSERT_TRUE(broker.Open(&manager, &home, &details, nullptr, &place, &tile));
  EXPECT_FALSE(broker.Open(&manager, &home, &details, nullptr, &place, &tile));
  game.pass(0.5f);
  const CardDataTile* large = broker.DataTile();
  EXPECT_EQ(large->object().parent(), &place.object());
  EXPECT_NEAR(large->object().worldPosition().x, place.object().worldPosition().x, 1);
  EXPECT_EQ(tile.CanvasGroup().alpha(), 0);
  EXPECT_TRUE(manager.IsScreenOnTop(&details));

  EXPECT_TRUE(broker.Close());
  game.pass(0.5f);
  EXPECT_EQ(tile.CanvasGroup().alpha(), 1);
  EXPECT_FALSE(broker.DataTile());
  EXPECT_TRUE(manager.IsScreenOnTop(&home));
}

TEST_F(Brokers, AChestJumpsIntoTheScreenThatOpensIt) {
  UISettingsScreen& from = *game.screens().Get<UISettingsScreen>();
  UIOnlineTutorialScreen& opening = *game.screens().Get<UIOnlineTutorialScreen>();
  game.open(from);
  auto& broker = *engine::Assets::only<OpenChestScreenBroker>();
  auto& chests = *engine::Assets::only<UIChestSpawner>();
  engine::Object& slot = add("{ rect: { left: 600, bottom: 300, size: [270, 243] } }");
  UIChestObject& chest = *chests.Spawn(engine::UiRect::of(slot), UIChestSpawner::SCALE_HOME);
  const int others = PoolManager::GetActivePoolSize(chest.object().name()) - 1;
  chest.Initalize(kvlib::Rarity::Epic, 2);
  chest.PlayIdleAnimaiton();
  engine::UiRect& place = engine::UiRect::of(opening.object());
  int changes = 0;
  ASSERT_TRUE(broker.OpenScreenWithClosedChest(
      &manager, &from, &opening, &from, &place, &chest, [&] { ++changes; }, false));
  EXPECT_FALSE(from.IsInteractable());
  game.pass(0.1f);
  EXPECT_TRUE(manager.IsScreenOpen(&from));  // until it takes off
  game.pass(0.4f);
  std::filesystem::create_directories(base::buildPath("pictures/screens"));
  engine::Renderer::get()->savePicture(base::buildPath("pictures/screens/ChestFlight.png"));
  game.pass(1);
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(manager.IsScreenOnTop(&opening));
  EXPECT_FALSE(manager.IsScreenOpen(&from));
  EXPECT_EQ(chest.object().parent(), &opening.object());
  EXPECT_NEAR(chest.object().worldPosition().x, place.object().worldPosition().x, 1);
  EXPECT_NEAR(chest.SkeletonGraphic().object().scale().x, UIChestSpawner::SCALE_HOME, 0.01f);

  EXPECT_TRUE(broker.Close());
  game.pass(1);
  EXPECT_TRUE(manager.IsScreenOnTop(&from));
  EXPECT_TRUE(from.IsInteractable());
  EXPECT_EQ(PoolManager::GetActivePoolSize(chest.object().name()), others);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(Brokers, ChestsStandAtThePivotOfTheirPlace) {
  engine::UiRect& place = engine::UiRect::of(add("{ rect: { size: [270, 243], pivot: [0.2, 0.1] } }"));
  for (int i = 0; i <= UIChestSpawner::DEFAULT_POOL_SIZE; ++i) {  // the last ones are new
    UIChestObject& chest = *engine::Assets::only<UIChestSpawner>()->Spawn(place, UIChestSpawner::SCALE_HOME);
    game.frames();
    EXPECT_EQ(chest.object().worldPosition(), place.object().worldPosition());
  }
}

TEST_F(Brokers, AChestThatNeverArrivedLeavesNothingToTheNextOne) {
  UISettingsScreen& from = *game.screens().Get<UISettingsScreen>();
  UIOnlineTutorialScreen& opening = *game.screens().Get<UIOnlineTutorialScreen>();
  game.open(from);
  auto& broker = *engine::Assets::only<OpenChestScreenBroker>();
  auto& chests = *engine::Assets::only<UIChestSpawner>();
  engine::UiRect& slot = engine::UiRect::of(add("{ rect: { left: 600, bottom: 300, size: [270, 243] } }"));
  engine::UiRect& place = engine::UiRect::of(opening.object());
  const auto jump = [](UIChestObject& chest) { return chest.SkeletonGraphic().tracks().current(0)->name(); };
  UIChestObject& won = *chests.Spawn(slot, UIChestSpawner::SCALE_HOME);
  ASSERT_TRUE(broker.OpenScreenWithHalfAnimation(&manager, &from, &opening, nullptr, &place, &won, {}, nullptr));
  const std::string up = jump(won);
  game.frames();
  broker.Release();

  UIChestObject& closed = *chests.Spawn(slot, UIChestSpawner::SCALE_HOME);
  ASSERT_TRUE(broker.OpenScreenWithClosedChest(&manager, &from, &opening, nullptr, &place, &closed, {}, false));
  EXPECT_NE(jump(closed), up);
}

namespace {

struct NamedOffer : kvlib::BaseOffer {
  NamedOffer(kvlib::OfferManager& manager, std::string id, int seconds)
      : BaseOffer(manager, kvlib::Json::object()), id(std::move(id)) {
    setTimeLeft(seconds);
  }
  std::shared_ptr<kvlib::QuickPurchase> purchase() override { return nullptr; }
  bool initialize(const kvlib::OfferInfo&, BaseOffer*, BaseOffer*, kvlib::OfferSlot) override { return true; }
  std::string getOfferId() override { return id; }
  std::string id;
};

}  // namespace

TEST_F(Brokers, EachNewOfferShowsItselfOnceWhenTheScreenIsFree) {
  auto& queue = *home.get<UIHomeOfferPresentQueue>();
  auto& broker = *engine::Assets::only<OpenOfferScreenBroker>();
  const auto offer = [&](const std::string& id, int seconds) {
    auto& panel = *add("{ use: 'offers/HomeOffer', rect: { left: 300, size: [300, 300] } }").get<UIHomeOfferPanel>();
    queue.OnOfferShow(UIOfferType::OFFER_GOLD, std::make_shared<NamedOffer>(game.core().getOfferManager(), id, seconds),
                      &panel);
    return &panel;
  };
  UIHomeOfferPanel* first = offer("gold", 100);
  offer("short", 0);
  UIHomeOfferPanel* third = offer("chests", 100);
  offer("chests", 100);
  const engine::Vec3 place = first->object().worldPosition();
  game.pass(0.6f);
  EXPECT_TRUE(manager.IsScreenOnTop(game.screens().Get<UISpecialOfferScreen>()));
  EXPECT_EQ(broker.Obj(), first);

  ASSERT_TRUE(broker.Close());
  game.pass(1);
  EXPECT_EQ(first->object().worldPosition(), place);
  EXPECT_EQ(first->CanvasGroup().alpha(), 1);
  ASSERT_EQ(broker.Obj(), third);
  ASSERT_TRUE(broker.Close());
  game.pass(1);
  EXPECT_TRUE(manager.IsScreenOnTop(&home));
  EXPECT_FALSE(broker.isValid());
  EXPECT_FALSE(queue.HasPendingOffers());
}

TEST_F(Brokers, RewardsOfTheMapComeOneAfterTheOther) {
  using Type = kvlib::LevelCompletedMapReward::RewardType;
  std::vector<MapReward*> rewards;
  for (const Type type : {Type::Gold, Type::Chest, Type::Crystals}) {
    rewards.push_back(add("{ rect: {}, MapReward: {}, in: { Picture: { rect: {}, Image: {} } } }").get<MapReward>());
    auto reward = std::make_shared<kvlib::LevelCompletedMapReward>();
    reward->rewardType = type;
    rewards.back()->Initalize(reward);
    UIMapRewardQueue::ShowMapReward(nullptr, nullptr, rewards.back());
  }
  const auto moving = [&] {
    game.pass(0.1f);
    std::string result;
    for (MapReward* each : rewards) result += each->object().find("Picture")->scale().x == 1 ? '-' : 'x';
    game.pass(0.5f);
    return result;
  };
  EXPECT_EQ(moving(), "x--");
  UIMapRewardQueue::OnCloseChestsScreen();  // no chest of its own
  EXPECT_EQ(moving(), "---");
  UIMapRewardQueue::OnMapRewardAnimationCompleted();
  EXPECT_EQ(moving(), "-x-");
  UIMapRewardQueue::OnCloseChestsScreen();
  EXPECT_EQ(moving(), "--x");
  UIMapRewardQueue::OnMapRewardAnimationCompleted();
}
