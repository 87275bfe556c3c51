// A day in the hub, with a server that has bad hours: who taps, goes back and is led about at random is never stuck,
// and what he owns is what the books say.
#include <random>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "base/Clock.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/input/Input.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/player/PlayerSkin.h"
#include "game/player/PlayerStats.h"
#include "tests/GCore/HostedServer.h"
#include "tests/play/Career.h"
#include "tests/play/HubVisit.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/daily/UIDailyScreen.h"

using kvlib::ProgressEventType;
using Mood = kvlib::HostedServer::Mood;

namespace {

constexpr double DAY = 24 * 3600, ROUND = 900;

class Books {
 public:
  using Balances = std::map<ProgressEventType, int64_t>;
  explicit Books(kvlib::HostedServer& server) : server_(server), known_(balances()) { read(); }

  // Every change since the last look begins where the one before ended, and the last one leaves what is there.
  void check() {
    for (const base::Json& each : read()) {
      const auto found = known_.find(static_cast<ProgressEventType>(each.get("t").asInt64()));
      if (found == known_.end()) continue;
      EXPECT_EQ(each.get("v").asInt64(), found->second) << base::writeJson(each);
      found->second = each.get("f").asInt64();
    }
    EXPECT_EQ(known_, balances());
    known_ = balances();
  }

 private:
  static Balances balances() {
    kvlib::Inventory& inventory = kvlib::GCore::get().getInventory();
    return {{ProgressEventType::Gold, inventory.getGold()},
            {ProgressEventType::Crystals, inventory.getCrystals()},
            {ProgressEventType::Tokens, inventory.getTokens()}};
  }
  // What the server has heard and what still waits; an answer that got lost makes the game say it again.
  std::vector<base::Json> read() {
    std::vector<base::Json> all = server_.takeEvents(), result;
    for (const auto& each : kvlib::GCore::get().getTallyforge().getData().entries()) all.push_back(each.value);
    for (const base::Json& each : all) {
      if (seen_.insert(base::writeJson(each)).second) result.push_back(each);
    }
    return result;
  }
  kvlib::HostedServer& server_;
  std::set<std::string> seen_;
  Balances known_;
};

}  // namespace

TEST(HubDay, NobodyIsStuckAndTheBooksBalance) {
  kvlib::HostedServer server;
  GameRun game(Game::Save::Returning);
  game.frameTime = 1.0f / 30;
  ASSERT_TRUE(game.until("hub", [] { return GameRun::isOpen("Home"); }));
  std::mt19937 random(11);
  const auto chance = [&](size_t of) { return random() % of; };
  KTV::UIInstanceMain& main = *engine::Assets::only<KTV::UIInstanceMain>();
  KTV::UIDeepLinkController& links = *engine::Assets::only<KTV::UIDeepLinkController>();
  KTV::LevelController& levels = *KTV::LevelController::Instance();

  const auto leaveLevel = [&] {
    if (GameRun::state() != KTV::GameState::Gameplay || !levels.IsPlayingCurrentLevel()) return;
    const bool wins = chance(3) > 0;
    if (!wins) KTV::PlayerStats::Instance()->CurrentHealth = 0;
    wins ? levels.CompleteCurrentLevel() : levels.FailCurrentLevel(nullptr);
  };
  const auto touch = [&](engine::Vec2 pixel) {
    engine::Input::get()->touchDown(0, pixel);
    game.pass(0.05f);
    engine::Input::get()->touchUp(0);
  };
  const auto act = [&] {
    const std::vector<engine::Vec2> buttons = GameRun::buttons();
    switch (chance(12)) {
      case 0:
        engine::Input::get()->key("escape", true);
        game.pass(0.05f);
        engine::Input::get()->key("escape", false);
        break;
      case 1:
        if (main.Manager()) {
          KTV::ScreenBase* const targets[] = {main.Screens().Get<KTV::UIDailyScreen>(),
                                              main.Screens().Get<KTV::UIHomeScreen>()};
          links.DoDeepLink(targets[chance(2)]);
        }
        break;
      case 2:
        engine::App::get().setPaused(true);
        game.pass(0.05f);
        engine::App::get().setPaused(false);
        break;
      default:
        for (size_t taps = 1 + chance(5) / 4; taps > 0; --taps) {
          touch(buttons.empty() ? engine::Vec2{640, 5} : buttons[chance(buttons.size())]);
        }
    }
    game.pass(chance(4) == 0 ? 1.5f : 0.2f);
    leaveLevel();
  };
  const auto isAtRest = [&] {
    leaveLevel();
    const KTV::ScreenBase* top = main.Manager() ? main.Manager()->GetScreenOnTop() : nullptr;
    const bool takesInput = top && top->IsInteractable() && !main.Manager()->IsAnyScreenAnimating();
    if (takesInput && GameRun::buttons().empty()) touch({640, 5});  // after a key, this only wakes the buttons
    return takesInput && !GameRun::buttons().empty();
  };

  Books books(server);
  std::set<std::string> visited;
  for (double time = 0; time < DAY && !testing::Test::HasFailure(); time += ROUND) {
    SCOPED_TRACE("after " + std::to_string(static_cast<int>(time / 60)) + " minutes");
    constexpr Mood MOODS[] = {Mood::Well, Mood::Well, Mood::Silent, Mood::Gone, Mood::Slow, Mood::Nonsense};
    server.setMood(MOODS[chance(std::size(MOODS))], "{}");
    for (int step = 0; step < 12; ++step) {
      act();
      const KTV::ScreenBase* top = main.Manager() ? main.Manager()->GetScreenOnTop() : nullptr;
      if (top) visited.insert(top->object().name());
    }
    server.setMood(Mood::Well);
    if (!game.until("screen that takes input", isAtRest, 40)) {
      const KTV::ScreenBase* top = main.Manager()->GetScreenOnTop();
      FAIL() << "stuck at " << (top ? top->object().name() : "nothing")
             << (top && top->IsInteractable() ? "" : ", which takes no input");
    }
    books.check();
    base::Clock::advance(ROUND);
    game.pass(0.5f);
  }
  EXPECT_GT(visited.size(), 12u) << testing::PrintToString(visited);
}

// From one thing that the hub sells to the next; HubVisit sees that each button takes what it says.
TEST(HubDay, ARichPlayerGetsWhatHePaysFor) {
  Career career(3);
  const std::vector<KTV::Level*> campaign = Career::campaign();
  for (size_t i = 0; i < 8; ++i) career.skip(*campaign[i]);
  kvlib::GCore& core = kvlib::GCore::get();
  kvlib::InventoryInternal& inventory = core.getInventoryInternal();
  inventory.addGold(50000, false, false, false);
  inventory.addCrystals(5000, false, false, false);
  inventory.addTokens(5000, false, false, false);
  HubVisit hub(career.game);
  ASSERT_TRUE(hub.goHome());

  EXPECT_TRUE(hub.openStoreChest());
  core.getStoreManager().getMetaProductFromLoadedProducts("c_comm")->chest()->setStoreChestReady();
  const int crystals = inventory.getCrystals();
  EXPECT_TRUE(hub.openStoreChest());
  EXPECT_EQ(inventory.getCrystals(), crystals) << "it was his already when the last game ended";
  EXPECT_TRUE(hub.buyTokens());
  for (int level = 2; level <= kvlib::HomeBase::MAX_LEVEL; ++level) EXPECT_TRUE(hub.buildBase()) << level;
  EXPECT_GT(hub.improveCards(), 0);
  EXPECT_GT(hub.buyCards([wished = 4](int) mutable { return wished-- > 0; }), 0);

  core.getTroopers().unlock({kvlib::Troopers::TROOPER_RIVU});
  EXPECT_TRUE(hub.takeNewHero());
  const auto takeVest = [&] {
    EXPECT_EQ(hub.takeAlong({inventory.getCardById(KTV::BoosterController::VEST)}, "Many"), 1);
  };
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  ASSERT_TRUE(hub.enter(*campaign[8], takeVest));
  const auto& skins = *engine::Assets::only<KTV::PlayerSkinControllerInfo>()->PlayerSkinController();
  EXPECT_EQ(skins.CurrentPlayerSkin()->TrooperId(), kvlib::Troopers::TROOPER_RIVU);
  levels.FailCurrentLevel(nullptr);
  ASSERT_TRUE(career.game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  ASSERT_TRUE(hub.tryAgain(takeVest));
  EXPECT_EQ(levels.CurrentLevel(), campaign[8]);
  EXPECT_GT(KTV::PlayerStats::Instance()->CurrentVest, 0);
  levels.CompleteCurrentLevel();
  ASSERT_TRUE(career.game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));

  hub.watchesVideos = true;
  const int videos = core.getStats().getAdWatches();
  for (int evening = 0; evening < 3; ++evening) {
    ASSERT_TRUE(hub.goHome());
    hub.openChests();
    career.game.pass(3);  // until the time of a chest runs
    base::Clock::advance(DAY);
  }
  EXPECT_GT(core.getStats().getAdWatches(), videos) << "one of his chests has everything twice";
  EXPECT_THAT(career.game.errors, testing::IsEmpty());
}
