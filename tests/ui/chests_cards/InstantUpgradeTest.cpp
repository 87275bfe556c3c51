// Weapons that came out of a chest are offered for an upgrade at once; other cards are passed over.

#include <gmock/gmock.h>

#include "GCore/core/ICardMeta.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/details/InstantCardUpgradeStorage.h"
#include "ui/chests_cards/cards/details/UICardInstantUpgradeScreen.h"

using namespace KTV;

TEST(InstantUpgrade, IsOfferedForWeapons) {
  HubGame game;
  ScreenManagerBase& manager = *game.main().Manager();
  const auto original = engine::Template::read(
      "{ use: 'ui/Screen', UICardInstantUpgradeScreen: { firstRow: '#First', secondRow: '#Second', cardSpawnPoint:"
      " '#Place', typeToVisualList: [{ type: 'Damage', sprite: 'ui/icons/damage', desc: '$cards/damage' }, { type:"
      " 'ClipSize', sprite: 'ui/icons/ammo', desc: '$cards/clip' }] }, in: { Body: { rect: {}, CanvasGroup: {}, in: {"
      " First: { use: 'cards/details/Stat' }, Second: { use: 'cards/details/Stat' }, Place: { rect: { size: [10, 10] }"
      " }, Wait: { use: 'screens/Loading', active: false } } } } }",
      "offer");
  auto& screen = *engine::Template::instantiate(*original, {}, {}, &manager.object()).get<UICardInstantUpgradeScreen>();
  screen.Initialize(&game.main());
  kvlib::ICard &grenade = game.card("g_gre"), &rifle = game.card("w_m16");
  rifle.upgradeToNextLevel();
  auto& storage = *engine::Assets::only<InstantCardUpgradeStorage>();
  storage.StoreBrokerData({kvlib::ICardMeta(grenade, 2), kvlib::ICardMeta(rifle, 3)});

  game.open(screen);
  game.pass(1);
  EXPECT_FALSE(manager.IsScreenOpen(&screen));
  game.open(screen);
  ASSERT_TRUE(manager.IsScreenOnTop(&screen));
  EXPECT_EQ(screen.object().getInChildren<CardAccessTile>()->CardInfo, &rifle);
  screen.UpdateStats(rifle, 3);
  EXPECT_THAT(screen.object().find("First")->find("Better")->get<engine::Label>()->text(), testing::StartsWith(" + "));
  screen.PerformBack();
  game.pass(1);
  EXPECT_FALSE(screen.object().getInChildren<CardAccessTile>());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
