// Draws all tiles into the build folder, as pictures/screens/CardTiles.png.

#include <gmock/gmock.h>

#include <filesystem>

#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "tests/ui/store/ShopGame.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/BoosterDataTile.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/framework/TweenButton.h"

using namespace KTV;

namespace {

constexpr const char* SHEET = R"({
  rect: {}, Canvas: { order: 200 }, Image: { color: '#5a2750' },
  in: {
    Small: { rect: { top: -24, left: 60, right: -60, height: 720 }, HorizontalLayout: { spacing: 36 } },
    Large: { rect: { bottom: 24, left: 60, right: -60, height: 1340 }, HorizontalLayout: { spacing: 60 } },
  },
})";

class CardTiles : public testing::Test {
 protected:
  CardTiles() : game(HubGame::Mode::Memory, 1920, 1080) {
    root = &engine::Template::instantiate(*sheet);
    game.frames(2);
  }
  kvlib::ICard& card(const char* id) { return *game.core().getInventory().getCardById(id); }
  engine::Object& row(const char* name) { return *root->find(name); }

  HubGame game;
  std::unique_ptr<engine::Object> sheet = engine::Template::read(SHEET, "tiles");
  engine::Object* root = nullptr;
  UICardSpawner& spawner = *engine::Assets::only<UICardSpawner>();
};

}  // namespace

TEST_F(CardTiles, ShowWhatThePlayerHas) {
  card("w_m16").addCount(1);
  card("w_sg").addCount(400);
  for (const char* id : {"w_pi", "w_m16", "w_sg", "w_bfg"}) {
    spawner
        .SpawnCard(card(id).getRarity() == kvlib::Rarity::Heroic ? kvlib::Rarity::Legendary : card(id).getRarity(),
                   row("Small"), true)
        .Initialize(card(id), false, 0);
  }
  CardAccessTile& reward = spawner.SpawnCard(kvlib::Rarity::Rare, row("Small"), false);
  reward.Initialize(card("w_bur"), true, 12);
  EXPECT_THAT(reward.CardsCountText()->text(), testing::EndsWith("12"));
  spawner.SpawnGoldCard(row("Small")).InitializeWithGold(250, true);
  BoosterAccessTile& booster = spawner.SpawnBoosterCard("b_dro", row("Small"));
  booster.Initialize(card("b_dro"), false, 0);
  BoosterAccessTile& tank = spawner.SpawnBoosterCard("v_t", row("Small"));
  tank.Initialize(card("v_t"), true, 3);

  CardDataTile& pistol = spawner.SpawnDataCard(kvlib::Rarity::Common, &row("Large"));
  pistol.Initialize(card("w_pi"), false, false);
  CardDataTile& shotgun = spawner.SpawnDataCard(kvlib::Rarity::Legendary, &row("Large"));
  shotgun.Initialize(card("w_sg"), false, true);
  spawner.SpawnBoosterDataCard("v_me", &row("Large")).Initialize(card("v_me"), false, false);
  game.pass(0.6f);

  const std::string folder = base::buildPath("pictures/screens/");
  std::filesystem::create_directories(folder);
  engine::Renderer::get()->savePicture(folder + "CardTiles.png");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(CardTiles, BounceAndReturnCleanToTheirPool) {
  CardDataTile& tile = spawner.SpawnDataCard(kvlib::Rarity::Common, &row("Large"));
  tile.Initialize(card("w_pi"), false, false);
  int called = 0;
  tile.AnimateBounceBig(
      false, [&] { ++called; }, [&] { ++called; });
  game.pass(0.5f);
  EXPECT_EQ(called, 2);
  EXPECT_NEAR(tile.object().scale().x, 1.12f, 0.001f);
  tile.ResetUpgradeFillBar([&] { ++called; }, [&] { ++called; });
  tile.Reset();
  game.pass(2);
  EXPECT_EQ(called, 2);  // what was reset calls nobody
  EXPECT_EQ(tile.object().scale().x, 1);

  CardAccessTile& small = spawner.SpawnCard(kvlib::Rarity::Common, row("Small"), false);
  small.Initialize(card("w_pi"), false, 0);
  small.TweenButton()->clicked().add([&] { ++called; });
  small.CanvasGroup().setAlpha(0);  // as long as its card is shown large
  spawner.DespawnCard(&small);
  CardAccessTile& again = spawner.SpawnCard(kvlib::Rarity::Common, row("Small"), true);
  EXPECT_EQ(again.TweenButton()->clicked().size(), 0u);
  EXPECT_FALSE(again.TweenButton()->overridePressedScale);
  EXPECT_EQ(again.CanvasGroup().alpha(), 1);
  spawner.DespawnCard(nullptr);
  spawner.DespawnDataCard(nullptr);
}

TEST_F(CardTiles, TellWithTheNewLevelHowManyCardsTheNextOneTakes) {
  kvlib::ICard& pistol = card("w_pi");
  pistol.addCount(3);
  CardDataTile& tile = spawner.SpawnDataCard(kvlib::Rarity::Common, &row("Large"));
  tile.Initialize(pistol, false, false);
  const engine::Label& count = *tile.object().find("Count")->getInChildren<engine::Label>();
  const std::string before = count.text();
  pistol.upgradeToNextLevel();
  tile.ResetUpgradeFillBar({}, {});
  game.pass(0.6f);
  EXPECT_NE(count.text(), before);
}

TEST_F(CardTiles, AShineCrossesTheBarOfAWeaponThatCanBeImproved) {
  const auto movesFor = [&](kvlib::ICard& shown, float seconds) {
    CardDataTile& tile = spawner.SpawnDataCard(shown.getRarity(), &row("Large"));
    tile.Initialize(shown, false, false);
    const engine::UiRect& shine = engine::UiRect::of(*tile.object().find("Shine"));
    const float start = shine.anchoredPosition().x;
    bool hasMoved = false;
    for (float time = 0; time < seconds; time += 0.1f) {
      game.pass(0.1f);
      hasMoved |= shine.anchoredPosition().x != start;
    }
    return hasMoved;
  };
  card("w_sg").addCount(400);
  EXPECT_TRUE(movesFor(card("w_sg"), 2));
  EXPECT_FALSE(movesFor(card("w_pi"), 2));
}

TEST(CardDetails, CloseWithEverythingElseWhileTheirCardIsImproved) {  // a notice of the device was touched
  ShopGame game;
  game.card("w_pi").setSimulationParams(400, 1);
  game.own(0, 100000);
  UIInventoryScreen& inventory = *game.screens().Get<UIInventoryScreen>();
  game.main().Manager()->OpenScreen(&inventory, UIInventoryScreenData(UIInventoryScreenTab::Weapons), true);
  game.pass(2);
  for (CardAccessTile* tile : inventory.object().allInChildren<CardAccessTile>(false)) {
    if (tile->CardInfo == &game.card("w_pi")) game.tap(tile->object());
  }
  game.pass(2);
  const int level = game.card("w_pi").getLevel();
  game.tap(*game.screens().Get<UICardDetailsPopupScreen>()->object().find("Upgrade"));
  game.pass(0.2f);
  ASSERT_GT(game.card("w_pi").getLevel(), level);
  game.main().Manager()->CloseAllScreensAndClearQueue({});
  game.pass(2);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
