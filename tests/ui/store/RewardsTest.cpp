// What was bought flies to where the player will find it.

#include <gmock/gmock.h>

#include "GCore/core/ICardMeta.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/shop/UIStoreTrooperItem.h"

using namespace KTV;

TEST(Rewards, FlyToWhereTheyBelong) {
  HubGame game;
  UINewInAppPurchaseSuccessScreen& screen = *game.screens().NewInAppPurchaseSuccessScreen();
  const engine::Object& root = screen.object();
  RewardData reward;
  reward.Initalize();
  reward.SetCards({kvlib::ICardMeta(game.card("w_m16"), 3), kvlib::ICardMeta(game.card("g_gre"), 2)});
  reward.SetTroopers({"ram"});
  game.open(screen, reward);
  game.pass(1);
  const auto expectFlight = [&](const engine::Object& thing, const char* to) {
    game.tap(*root.find("Next"));
    game.pass(0.33f);
    EXPECT_LT((thing.worldPosition() - root.find(to)->worldPosition()).length(), 900) << to;
    game.pass(1);
  };
  expectFlight(root.getInChildren<CardAccessTile>()->object(), "Weapons");
  expectFlight(root.getInChildren<CardAccessTile>()->object(), "Gear");
  expectFlight(root.getInChildren<UIStoreTrooperItem>()->object(), "Heroes");
  EXPECT_FALSE(game.main().Manager()->IsScreenOpen(&screen));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
