// What was bought flies to where the player will find it.

#include <gmock/gmock.h>

#include "GCore/core/ICardMeta.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"
#include "ui/framework/ScreenData.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/shop/UIStoreTrooperItem.h"

using namespace KTV;

namespace {

struct Rewards : testing::Test {
  template <class Thing>
  void expectFlight(const ScreenBase& screen, const char* button, const char* to) {
    const engine::Object &root = screen.object(), &thing = root.getInChildren<Thing>()->object();
    game.tap(*root.find(button));
    game.pass(0.33f);
    EXPECT_LT((thing.worldPosition() - root.find(to)->worldPosition()).length(), 900) << to;
    game.pass(1);
  }
  HubGame game;
};

}  // namespace

TEST_F(Rewards, FlyToWhereTheyBelong) {
  auto& screen = *game.screens().NewInAppPurchaseSuccessScreen();
  RewardData reward;
  reward.Initalize();
  reward.SetCards({kvlib::ICardMeta(game.card("w_m16"), 3), kvlib::ICardMeta(game.card("g_gre"), 2)});
  reward.SetTroopers({"ram"});
  game.open(screen, reward);
  game.pass(1);
  expectFlight<CardAccessTile>(screen, "Next", "Weapons");
  expectFlight<CardAccessTile>(screen, "Next", "Gear");
  expectFlight<UIStoreTrooperItem>(screen, "Next", "Heroes");
  EXPECT_FALSE(screen.IsOpen());

  auto& single = *game.screens().ClaimDailyCardPopupScreen();
  game.open(single, UIClaimCardScreenData(&game.card("g_mol"), 2));
  game.pass(1);
  expectFlight<UIOpenChestAssetDataTile>(single, "Tap", "Gear");
  EXPECT_FALSE(single.IsOpen());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
