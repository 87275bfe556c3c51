// What flies from screen to screen arrives there, and goes back to where it came from.

#include <gmock/gmock.h>

#include "engine/core/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/PoolManager.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/home/UIHomeScreen.h"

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
  UIHomeScreen& home = *game.screens().HomeScreen();
  std::vector<std::unique_ptr<engine::Object>> templates;
};

}  // namespace

TEST_F(Brokers, ACardGrowsIntoItsDetailsAndBack) {
  UICardDetailsPopupScreen& details = *game.screens().CardDetailsPopupScreen();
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
  UIOpenChestScreen& opening = *game.screens().OpenChestScreen();
  auto& broker = *engine::Assets::only<OpenChestScreenBroker>();
  auto& chests = *engine::Assets::only<UIChestSpawner>();
  engine::Object& slot = add("{ rect: { left: 600, bottom: 300, size: [270, 243] } }");
  UIChestObject& chest = *chests.Spawn(engine::UiRect::of(slot), UIChestSpawner::SCALE_HOME);
  chest.Initalize(kvlib::Rarity::Epic, 2);
  chest.PlayIdleAnimaiton();
  engine::UiRect& place = engine::UiRect::of(opening.object());
  int changes = 0;
  ASSERT_TRUE(broker.OpenScreenWithClosedChest(
      &manager, &home, &opening, &home, &place, &chest, [&] { ++changes; }, false));
  EXPECT_FALSE(home.IsInteractable());
  game.pass(0.1f);
  EXPECT_TRUE(manager.IsScreenOpen(&home));  // until it takes off
  game.pass(0.4f);
  engine::Renderer::get()->savePicture(BUILD_ROOT "/pictures/screens/ChestFlight.png");
  game.pass(1);
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(manager.IsScreenOnTop(&opening));
  EXPECT_FALSE(manager.IsScreenOpen(&home));
  EXPECT_EQ(chest.object().parent(), &opening.object());
  EXPECT_NEAR(chest.object().worldPosition().x, place.object().worldPosition().x, 1);
  EXPECT_NEAR(chest.SkeletonGraphic().object().scale().x, 1.5f, 0.01f);

  EXPECT_TRUE(broker.Close());
  game.pass(1);
  EXPECT_TRUE(manager.IsScreenOnTop(&home));
  EXPECT_TRUE(home.IsInteractable());
  EXPECT_EQ(PoolManager::GetActivePoolSize(chest.object().name()), 0);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
