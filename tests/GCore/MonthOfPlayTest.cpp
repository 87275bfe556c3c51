/*
 * Plays thirty days of the game with seeded random choices and checks the books each evening. What
 * the game shows as won or paid goes into `ledger` and `copies`; checkBooks() compares these with
 * the inventory and follows the events that reached the server from one balance to the next. Each
 * day is played in two sessions, then come the missions, the check, and a restart that must find
 * the transactions log unchanged. The ledger is carried on across restarts, so a gain or price
 * that is booked wrongly once would show on that evening and on the later ones.
 */
#include <set>

#include "GCore/core/FBManager.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "base/Random.h"
#include "tests/GCore/HostedServer.h"
#include "tests/GCore/economy/StoreGame.h"

namespace kvlib {
namespace {

using testing::IsEmpty;
using Type = ProgressEventType;
using Result = std::shared_ptr<ChestOpenResult>;

// The slots that tendChests() goes through in turn; it treats Temp and Star apart, as a source of
// chests and as a chest of its own.
constexpr ChestSlot PLAYER_SLOTS[] = {ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Slot3, ChestSlot::Slot4};

// A player from the first start until he has played for a month. Beside him runs a ledger of all that the game showed
// him as won or paid. Each evening three accounts must agree: his balances, the ledger, and the events that the server
// was sent.
class MonthOfPlayTest : public StoreGame {
 protected:
  void SetUp() override {
    // The game's shared generator and the player's own `random` are seeded separately, so the
    // player's choices don't use up numbers from the game's sequence.
    base::seedSharedRandom(20250615);
    begin();
  }
  void begin() {
    start();
    // The callback is set on the core's own manager, and stop() destroys the core, so each new
    // start has to set it again. That is why the test restarts through begin() and not through
    // start() alone.
    core().getFBManager().setRewardsCallback([this](std::shared_ptr<EndCycleRewards> rewards) {
      const Result result = rewards->consume();
      if (result) take(*result);
      cyclesRewarded += result != nullptr;
    });
  }

  // --- the ledger ---

  void got(Type type, int amount) { ledger[type] += amount; }
  void paid(Type type, int amount) { ledger[type] -= amount; }
  void gotCards(const std::vector<ICardMeta>& cards) {
    for (const ICardMeta& each : cards) copies[each.card().getId()] += each.getCount();
  }
  void take(const ChestOpenResult& result) {
    got(Type::Gold, result.gold);
    got(Type::Crystals, result.crystals);
    got(Type::Tokens, result.tokens);
    got(Type::XP, result.xp);
    got(Type::Medals, result.medals);
    gotCards(result.cardsMeta);
  }
  // Compared as a whole with `ledger` and `logs`, so the three maps must have the same keys; a
  // type added to one has to be added to all.
  std::map<Type, int> balances() {
    return {{Type::Gold, inventory().getGold()},     {Type::Crystals, inventory().getCrystals()},
            {Type::Tokens, inventory().getTokens()}, {Type::XP, inventory().getXP()},
            {Type::Medals, inventory().getMedals()}, {Type::Stars, inventory().getTotalStars()}};
  }
  std::map<std::string, int> cardsInHand() {  // boosters are no cards that chests hold
    std::map<std::string, int> result;
    for (const auto& each : inventory().getAllCards()) {
      if (each->canEquip() && each->getTotalCount() > 0) result[each->getId()] = each->getTotalCount();
    }
    return result;
  }

  // --- what he does ---

  void fight(const std::string& world, int index, bool wins, int stars) {
    const auto result = play(world, index, wins, stars);
    ASSERT_TRUE(result);
    got(Type::Gold, result->gold);
    got(Type::Crystals, result->crystals);
    got(Type::XP, result->xp);
    gotCards(result->cardsReward);
    int& best = bestStars[world + std::to_string(index)];
    // Only an improvement adds stars: 2 stars, then 3, then 1 on the same level book 2, 1 and 0.
    got(Type::Stars, std::max(0, result->stars - best));
    best = std::max(best, result->stars);
    bool isHarder = false;
    campaignsFinished += result->hasFinishedCampaign(isHarder);
    core().onCherenEkran();
  }

  void fightOn() {
    // Asked for anew at each call, since a win can open the next level.
    LevelBinder& next = *core().getNewestLevelForType(LevelType::Normal);
    fight(next.getWorldId(), next.getIndex(), random.range(0, 5) > 0, random.range(1, 4));
    if (random.range(0, 4) == 0) fight("Act1", 0, true, random.range(1, 4));
    for (const char* world : {"Challenge1", "Arena1"}) {
      // The level is looked up by type but played in `world`, which fits as long as each of these
      // types has just one world.
      LevelBinder& event = *core().getNewestLevelForType(level(world, 0).getLevelType());
      if (!event.isLocked() && random.range(0, 3) == 0) fight(world, event.getIndex(), random.range(0, 2) > 0, 0);
    }
  }

  void fightInMissions(bool isSunday) {
    for (const auto& [type, world] : {std::pair(MissionType::Daily, "Endless1"), {MissionType::Weekly, "Defense1"}}) {
      if (type == MissionType::Weekly && !isSunday) continue;
      std::shared_ptr<MissionState> mission;
      core().getFBManager().startMission(
          type, [&](auto started, auto) { mission = std::move(started); }, nullptr);
      pass(1);
      ASSERT_TRUE(mission);
      fight(world, 0, false, 0);
      // Stays 0 unless the scores come back with an entry that is the player's own, so one check
      // covers a missing answer, a missing player and too few rivals.
      int rows = 0;
      core().getFBManager().loadScores(type, mission->cycle, false,
                                       [&](bool, bool, std::shared_ptr<FBScore> mine, const auto& all) {
                                         rows = mine && mine->iAreMe() ? static_cast<int>(all.size()) : 0;
                                       });
      pass(1);
      EXPECT_GT(rows, 10) << "rivals, and the player among them";
    }
  }

  void open(Result result) {
    if (result->canDoubleCards() && random.range(0, 4) == 0) {
      const auto twice = result->doubleCards(core());
      // The price is read before the purchase. An ad costs no crystals, so only the other way is
      // booked as paid.
      const int price = twice->getPrice();
      if (twice->purchaseWillPlayAd()) {
        twice->purchaseQuickProduct("chest", [](bool) {});
        pass(3);
      } else if (twice->hasSuccess()) {
        paid(Type::Crystals, price);
      }
    }
    // Booked after the doubling, so that the cards it adds are counted too.
    take(*result);
    ++chestsOpened;
  }

  void tendChests() {
    SlotsMaster& slots = core().getSlotsMaster();
    for (const ChestSlot slot : PLAYER_SLOTS) {
      if (slots.isSlotLocked(slot)) continue;
      // A chest waiting in Temp moves to the first unlocked slot that is empty, and is then tended
      // like the others in the same round.
      if (auto chest = slots.getChestAtSlot(ChestSlot::Temp); chest && !slots.hasChestAtSlot(slot)) {
        slots.moveChestOnSlot(slot, *chest);
      }
      const auto chest = slots.getChestAtSlot(slot);
      if (!chest) continue;
      if (!chest->hasStartedTimer()) chest->startTimer([](bool ok) { EXPECT_TRUE(ok); });
      pass(4);
      if (chest->getTimeLeft() > 0 && random.range(0, 2) == 0) {
        chest->watchAd([this](bool ok) { adsForChests += ok; });
        pass(4);
      }
      if (chest->getTimeLeft() == 0) {
        chest->openChest([this](bool ok, Result result) {
          EXPECT_TRUE(ok);
          if (ok) open(result);
        });
      } else if (random.range(0, 4) == 0) {
        const int price = chest->getOpenPriceInCrystals();
        // The price is captured by value because the answer may come in the pass(1) below, when
        // this block and its variable are gone.
        chest->openChestWithCrystals([&, price](bool ok, auto, Result result) {
          if (!ok) return;
          paid(Type::Crystals, price);
          open(result);
          ++chestsBoughtOpen;
        });
      }
      pass(1);
    }
    if (const auto star = slots.getChestAtSlot(ChestSlot::Star); star && star->canOpenStarChest()) {
      star->openChest([this](bool, Result result) { open(result); });
      pass(1);
    }
  }

  void claimTimelines() {
    // The first setup hands over two cards that don't appear among the goodies below, so they are
    // booked here, only when it reports that it took place.
    if (core().getXPTimeline().initialSetup()) {
      for (const char* id : {"w_pi", "g_gre"}) ++copies[id];
    }
    for (Timeline* timeline : {&core().getXPTimeline(), &core().getMedalsTimeline()}) {
      for (TimelineGoodieOpenResult& each : timeline->setProgressSeen()) {
        ++goodies;
        switch (each.getGoodieType()) {
          case TimelineGoodie::GoodieType::Gold:
            got(Type::Gold, each.getGold());
            break;
          case TimelineGoodie::GoodieType::Chest:
            // Taken straight into the ledger and not through open(), so this chest is neither
            // doubled nor counted in chestsOpened.
            take(*each.getChestOpenResult());
            break;
          case TimelineGoodie::GoodieType::CardUnlock:
            ++copies[each.getUnlockedCard().getId()];
            break;
          default:
            break;
        }
      }
      pass(1);
    }
  }

  void claimDailyRewards() {
    Daily& daily = *core().getDailyReward();
    daily.hasClaimableReward();
    const auto onClaimed = [this](const DailyRewardClaimResult& result) {
      EXPECT_TRUE(result.status);
      got(Type::Gold, result.gold);
      got(Type::Tokens, result.tokens);
      gotCards(result.cardsMeta);
      if (result.chestOpenResult) take(*result.chestOpenResult);
      ++dailyRewards;
    };
    for (const auto reward :
         {Daily::Reward::Card, Daily::Reward::Gold, Daily::Reward::Tokens, Daily::Reward::Special}) {
      bool timeExists;
      if (!daily.canClaim(reward, timeExists)) continue;
      daily.claim(reward, onClaimed);
      pass(1);
      // After a claim the same reward may be had once more for an ad, with the same callback; each
      // success counts in dailyRewards.
      if (!daily.canClaimWithAd(reward)) continue;
      daily.claimWithAd(reward, onClaimed);
      pass(3);
    }
  }

  void upgrade() {
    for (const auto& each : inventory().getAllCards()) {
      if (!each->canUpgrade()) continue;
      // Read before the upgrade, since afterwards the card would tell the cost and XP of its next
      // level.
      const int price = each->getUpgradeGoldCost(), xp = each->getUpgradeXP();
      if (each->upgrade()->hasSuccess()) {
        paid(Type::Gold, price);
        got(Type::XP, xp);
        ++upgrades;
      }
      pass(1);
    }
    if (inventory().getEquippedWeapon() != &card("w_pi") && card("w_pi").isAvailable()) card("w_pi").equip();
  }

  void buyBoosters() {
    if (!inventory().boostersAvailable()) return;
    ICard& speed = card("b_sp");
    if (speed.boosterBuyActivation(PurchaseSource::MapScreen)->hasSuccess()) paid(Type::Tokens, 60);
    if (speed.boosterCanActivate() && !speed.boosterIsActive()) speed.boosterActivate();
    pass(1);
  }

  // A product of the store, whatever it costs; the result, or none when he can't pay.
  std::shared_ptr<ProductPurchaseResult> buy(const std::string& id) {
    // Emptied first, so that the one entry expected afterwards belongs to this purchase. A refusal
    // is reported too, with a false status, and becomes null here.
    purchases.clear();
    store().purchase(product(id), "shop");
    pass(4);
    EXPECT_EQ(purchases.size(), 1u) << id;
    return !purchases.empty() && purchases[0]->status ? purchases[0] : nullptr;
  }
  void shop(bool isPayday) {
    loadProducts();
    if (const auto crystals =
            buy(isPayday ? StoreManager::PRODUCT_CRYSTALS_BUCKET : StoreManager::PRODUCT_CRYSTALS_STACK)) {
      got(Type::Crystals, crystals->count);
      ++paidWithMoney;
    }
    if (const auto gold = buy("g_fistful")) {
      paid(Type::Crystals, store().getPriceInCrystalsForGoldProduct(Text("g_fistful"), true));
      got(Type::Gold, gold->count);
    }
    if (const auto tokens = buy("t_box")) {
      paid(Type::Crystals, store().getPriceInCrystalsForTokensProduct(Text("t_box"), true));
      got(Type::Tokens, tokens->count);
    }
    // Buying and opening are two steps: the price is booked at the purchase, the contents when the
    // chest is opened. A chest that is already ready is opened without buying another.
    if (!product("c_rar")->isChestReadyForOpen()) {
      const int price = store().getPriceInCrystalsForChestProduct(Text("c_rar"), true);
      if (buy("c_rar")) paid(Type::Crystals, price);
    }
    if (product("c_rar")->isChestReadyForOpen()) {
      product("c_rar")->chest()->openChest([this](bool, Result result) { open(result); });
    }
    while (product("d_free")->canPurchaseProduct()) {
      if (const auto gift = buy("d_free")) got(Type::Crystals, gift->count);
    }
    if (product("ca_1")->product) {
      // The price is taken from the balance itself: 500 gold before and 380 after book 120. The
      // ledger therefore can't show a wrong price here, only a wrong card or count.
      const int before = inventory().getGold();
      if (const auto bought = buy("ca_1")) {
        paid(Type::Gold, before - inventory().getGold());
        copies[bought->card->getId()] += bought->count;
      }
    }
  }

  void spendCrystals() {
    HomeBase& base = core().getHomeBase();
    if (!base.isMaxLevel()) {
      const int price = base.getNextUpgradePriceInCrystals();
      if (base.purchaseUpgrade()->hasSuccess()) paid(Type::Crystals, price);
    }
    // The slot is bought only while it is locked, so the 50 crystals are booked once.
    if (core().getSlotsMaster().isSlotLocked(ChestSlot::Slot3) &&
        core().getSlotsMaster().purchaseSlot(ChestSlot::Slot3)->hasSuccess()) {
      paid(Type::Crystals, 50);
    }
    pass(1);
    core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot1, [this](std::shared_ptr<BaseOffer> offer, bool) {
      const int price = offer->getPriceInCrystals();
      // An offer without a price in crystals is passed over before any purchase is tried.
      if (price == 0 || !offer->purchase()->hasSuccess()) return;
      paid(Type::Crystals, price);
      ++offersBought;
      if (const auto chests = std::dynamic_pointer_cast<ChestsOffer>(offer)) {
        for (const Result& each : chests->getChestsOpenResult()) take(*each);
      } else if (const auto money = std::dynamic_pointer_cast<GoldCrystalsTokensOffer>(offer)) {
        const bool isGold = money->getOfferCurrency() == OfferCurrency::Gold;
        got(isGold ? Type::Gold : Type::Tokens, money->getOfferCurrencyValue());
      }
    });
    pass(1);
  }

  void playFor(int day) {
    claimDailyRewards();
    tendChests();
    for (int i = 0; i < 3; ++i) fightOn();
    tendChests();
    claimTimelines();
    upgrade();
    buyBoosters();
    // Shopping falls on days 0, 3, 6 and so on, and the even ones among them, 0, 6, 12, are
    // paydays. Crystals are spent on days 0, 1, 3, 4 and so on, in both sessions of the day.
    if (day % 3 == 0) shop(day % 2 == 0);
    if (day % 3 <= 1) spendCrystals();
  }

  // --- the evening ---

  void checkBooks() {
    EXPECT_EQ(balances(), ledger);
    EXPECT_EQ(cardsInHand(), copies);
    // What the server accepted comes first, in order of arrival, then what still waits in the
    // core. The queue should be empty, but appending it keeps the chain of balances below whole if
    // it isn't.
    std::vector<Json> events = server.takeEvents();
    for (const auto& each : core().getTallyforge().getData().entries()) events.push_back(each.value);
    EXPECT_EQ(core().getTallyforge().getData().size(), 0u) << "the server takes them when the game is left";
    for (const Json& each : events) {
      const auto type = static_cast<Type>(each.get("t").asInt64());
      const auto logged = logs.find(type);
      if (logged != logs.end()) {
        // For a balance, v is the value before and f the value after. With gold at 200, an event
        // of v 200 and f 260 passes, and the next gold event must start from 260. A lost, repeated
        // or swapped event breaks the chain.
        EXPECT_EQ(each.get("v").asInt64(), logged->second) << base::writeJson(each);
        logged->second = static_cast<int>(each.get("f").asInt64());
      } else if (type == Type::OpenChest || type == Type::OpenStarChest) {
        // A set takes an id only once, and it is kept for the whole month, so a chest opened again
        // after a restart is found as well.
        EXPECT_TRUE(opened.insert(each.get("p").asString()).second) << "opened twice: " << base::writeJson(each);
      } else if (type == Type::TimelineGoodie) {
        const std::string what = base::writeJson(Json::list({each.get("v"), each.get("f"), each.get("d")}));
        EXPECT_TRUE(opened.insert(what).second) << "given twice: " << what;
      }
    }
    // The chain must also end at the real balances, which catches a last change that was never
    // reported.
    EXPECT_EQ(logs, balances());
  }

  HostedServer server;
  base::MersenneTwister random{20250615};
  // What a new player owns at the start. `logs` is copied from it, so it has to be declared after
  // the ledger.
  std::map<Type, int> ledger{{Type::Gold, 200}, {Type::Crystals, 100}, {Type::Tokens, 300},
                             {Type::XP, 0},     {Type::Medals, 0},     {Type::Stars, 0}};
  std::map<Type, int> logs = ledger;  // as the events tell them
  std::map<std::string, int> copies, bestStars;
  std::set<std::string> opened;
  int chestsOpened = 0, chestsBoughtOpen = 0, adsForChests = 0, goodies = 0, dailyRewards = 0, upgrades = 0;
  int paidWithMoney = 0, offersBought = 0, cyclesRewarded = 0, campaignsFinished = 0;
};

TEST_F(MonthOfPlayTest, NothingIsLostOrGivenTwice) {
  fight("Act1", 0, true, 3);  // with every card, to whet the appetite
  core().completeTutorial(0);
  claimTimelines();
  for (int day = 0; day < 30; ++day) {
    SCOPED_TRACE("day " + std::to_string(day));
    if (day == 1) core().completeTutorial(GCore::TUTORIAL_END_STEP);
    playFor(day);
    sleep(6 * 3600);
    playFor(day);
    // BEGIN is a Sunday, so days 0, 7, 14, 21 and 28 are the ones with a weekly mission.
    fightInMissions(day % 7 == 0);

    // Leaving the game is what sends the events; the two seconds give the server time to take them
    // before checkBooks() expects an empty queue.
    pause();
    resume();
    pass(2);
    checkBooks();
    const Json left = core().getTransactionsLog().getData();
    stop();
    // Started only as far as CoreInited, so that the log is compared as it was read back, before
    // the later stages of the start have run.
    start(Until::CoreInited);
    const Json found = core().getTransactionsLog().getData();
    EXPECT_EQ(found.size(), left.size());
    for (const auto& each : left.entries()) {
      EXPECT_EQ(base::writeJson(found.get(each.key)), base::writeJson(each.value)) << each.key;
    }
    stop();
    // The books are carried on, so one wrong day would make the following ones fail too; the first
    // is the one to look at.
    if (HasFailure()) return;
    // Set from BEGIN and not from the current time, so the hours played don't add up: each day
    // starts at the same time of day. It happens between stop() and begin(), while no game runs.
    base::Clock::setWall(BEGIN + (day + 1) * 86400);
    begin();
    pass(1);
  }

  // He has really seen it all.
  EXPECT_GE(campaignsFinished, 1);
  EXPECT_GT(core().getCampaignDifficulty(), CampaignDifficulty::Normal);
  // The divisors set the minimum, since whole division gives 0 below them: 49 chests / 50 is 0 and
  // fails, 50 is enough. Counts without a divisor need to have happened once.
  for (const auto& [what, count] : {std::pair("chests", chestsOpened / 50),
                                    {"bought open", chestsBoughtOpen},
                                    {"shortened by ads", adsForChests},
                                    {"goodies", goodies / 10},
                                    {"daily rewards", dailyRewards / 100},
                                    {"upgrades", upgrades / 10},
                                    {"money", paidWithMoney},
                                    {"offers", offersBought},
                                    {"cycles", cyclesRewarded / 20}}) {
    EXPECT_GT(count, 0) << what;
  }
}

}  // namespace
}  // namespace kvlib
