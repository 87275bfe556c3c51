// What was bought flies to where the player will find it.

#include <gmock/gmock.h>

#include "GCore/core/ICardMeta.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/shop/UIStoreTrooperItem.h"
#include "ui/store/timelines/UITimelineClaimScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

using namespace KTV;

namespace {

// GoogleTest builds a new fixture, and with it a new HubGame, for each test, so the balances and
// open screens of one test are not the start of the next.
struct Rewards : testing::Test {
  // Thing is the component whose object flies. Both names are looked up from the root of the given
  // screen and must exist there, as the results are dereferenced unchecked.
  template <class Thing>
  void expectFlight(const ScreenBase& screen, const char* button, const char* to) {
    // The thing is looked up before the tap, since the tap may already bring up the next reward,
    // and the one to follow is the one that was on show.
    const engine::Object &root = screen.object(), &thing = root.getInChildren<Thing>()->object();
    game.tap(*root.find(button));
    game.pass(0.33f);
    // A third of a second after the tap the thing must be within 900 units of its goal. The second
    // that follows lets the flight end, so that the next call finds the next reward.
    EXPECT_LT((thing.worldPosition() - root.find(to)->worldPosition()).length(), 900) << to;
    game.pass(1);
  }
  HubGame game;
};

}  // namespace

TEST_F(Rewards, FlyToWhereTheyBelong) {
  auto& screen = *game.screens().Get<UINewInAppPurchaseSuccessScreen>();
  RewardData reward;
  reward.Initalize();
  reward.SetCards({kvlib::ICardMeta(game.card("w_m16"), 3), kvlib::ICardMeta(game.card("g_gre"), 2)});
  reward.SetTroopers({"ram"});
  game.open(screen, reward);
  game.pass(1);
  expectFlight<CardAccessTile>(screen, "Next", "Weapons");
  expectFlight<CardAccessTile>(screen, "Next", "Gear");
  expectFlight<UIStoreTrooperItem>(screen, "Next", "Heroes");
  // Three rewards take three taps: the rifle, the grenade, then the hero. After the last one the
  // screen has to close by itself.
  EXPECT_FALSE(screen.IsOpen());

  auto& single = *game.screens().Get<UIClaimDailyCardPopupScreen>();
  game.open(single, UIClaimCardScreenData(&game.card("g_mol"), 2));
  game.pass(1);
  expectFlight<UIOpenChestAssetDataTile>(single, "Tap", "Gear");
  EXPECT_FALSE(single.IsOpen());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(Rewards, LetGoOfWhoeverTapsQuickly) {
  auto& screen = *game.screens().Get<UINewInAppPurchaseSuccessScreen>();
  RewardData upgrade;
  upgrade.Initalize();
  upgrade.IsUpgradeWeapon = true;
  upgrade.SetCard(&game.card("w_m16"), -1);
  upgrade.SetXP(1200);
  // Each pace gets about 1200 frames, however fast the taps: pace 1 allows 1200 taps, pace 7
  // allows 171 taps or 1197 frames. A screen that is still open after that is stuck.
  for (int pace = 1; pace < 12; ++pace) {  // frames from one tap to the next
    game.main().Manager()->OpenScreen(&screen, upgrade, true);
    for (int i = 0; i < 1200 / pace && screen.IsOpen(); ++i) {
      game.frames(pace);
      screen.OnTap();
    }
    ASSERT_FALSE(screen.IsOpen()) << pace;
    game.pass(1);
  }
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(Rewards, OfPurchasesThatWaitedComeOneByOne) {
  using Result = kvlib::ProductPurchaseResult;
  // Purchases that arrive before the hub is open must be kept and shown singly. The token amounts,
  // 111 and 222, tell them apart on the screen.
  UIInAppManager& purchases = *game.main().UIInAppManager();
  auto& screen = *game.screens().Get<UINewInAppPurchaseSuccessScreen>();
  const auto buy = [&](int tokens) {
    purchases.HandleInAppCB(Result::ofCurrency(true, "t_box", false, tokens, Result::Kind::Tokens));
  };
  const auto expectShown = [&](const char* text) {
    game.pass(2);
    // This assertion leaves the lambda alone and not the test, so the lines after the call still
    // run when it fails.
    ASSERT_TRUE(game.main().Manager()->IsScreenOnTop(&screen));
    const auto says = testing::ResultOf([](engine::Label* each) { return each->text(); }, testing::HasSubstr(text));
    EXPECT_THAT(screen.object().allInChildren<engine::Label>(false), testing::Contains(says));
    game.main().Manager()->CloseScreen(&screen, false);
    game.pass(1);
  };
  buy(111);  // the hub isn't open yet
  buy(222);
  game.open(*game.screens().Get<UIHomeScreen>());
  EXPECT_FALSE(purchases.onInAppScreenClosed()) << "not in the store";
  // Reaching home shows the first purchase. The second has to stay in the queue until the store is
  // open, where the report of a closed purchase screen brings it up and returns true.
  purchases.OnHomeScreenReached();
  expectShown("111");
  game.main().Manager()->ToggleScreen(game.screens().Get<UIHomeScreen>(), game.screens().Get<UIStoreScreen>(), {},
                                      true);
  game.pass(1);
  EXPECT_TRUE(purchases.onInAppScreenClosed());
  expectShown("222");
  EXPECT_FALSE(purchases.onInAppScreenClosed()) << "there are no more";
}

TEST_F(Rewards, OfARoadWaitForOthers) {
  game.core().getInventoryInternal().addXP(450, false);
  game.open(*game.screens().Get<UITimelineScreen>(), TimelineScreenData(TimelineType::TL_XP));
  RewardData other;
  other.InitalizeWithCrystalsAndGoldAndTokens(0, 300, 0);
  auto& rewards = *game.screens().Get<UINewInAppPurchaseSuccessScreen>();
  game.open(rewards, other);
  // The XP has earned a reward on the road, but its claim screen may not cover the rewards already
  // on show. Five seconds give it time to do so wrongly; once the other screen closes, it must
  // come.
  game.pass(5);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(&rewards));
  game.main().Manager()->CloseScreen(&rewards, true);
  game.pass(5);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UITimelineClaimScreen>()));

  // Everything may be closed while it asks whether he takes the card along.
  game.screens().Get<UITimelineClaimScreen>()->OnScreenTap();
  game.pass(1);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIConfirmScreen>()));
  game.main().Manager()->CloseAllScreensAndClearQueue({});
  // Two seconds let whatever was still waiting for the answer run on, and it must do so without an
  // error.
  game.pass(2);
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
