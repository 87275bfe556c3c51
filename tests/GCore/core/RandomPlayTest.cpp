#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Http.h"
#include "base/Random.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

// Whatever a player does, the books must balance.
class RandomPlayTest : public CoreFixture {
 protected:
  using Type = ProgressEventType;

  void SetUp() override { begin(); }
  void begin() {
    start();
    base::Http::route(server::LOCAL_HOST, [](const base::HttpRequest&) {  // so that the events stay here
      return base::HttpResponse{.error = "closed"};
    });
  }
  void act() {
    Inventory& inventory = core().getInventory();
    InventoryInternal& internal = core().getInventoryInternal();
    const auto& cards = inventory.getAllCards();
    ICard& card = *cards[random.range(0, static_cast<int>(cards.size()))];
    const auto buy = [](const std::shared_ptr<QuickPurchase>& purchase) { purchase->hasSuccess(); };
    switch (random.range(0, 10)) {
      case 0:
      case 1:
      case 2: {
        LevelBinder* played = core().getNewestLevelForType(LevelType::Normal);
        if (random.range(0, 3) == 0) {
          const StandInWorld& world = *worlds[random.range(0, 7)];
          played = &level(world.id, random.range(0, static_cast<int>(world.levels.size())));
        }
        if (played->isLocked()) return;
        play(played->getWorldId(), played->getIndex(), random.range(0, 4) > 0, random.range(1, 4));
        return;
      }
      case 3:
        if (card.canUpgrade()) buy(card.upgrade());
        return;
      case 4:
        if (card.isBooster() && card.isAvailable()) buy(card.boosterBuyActivation(PurchaseSource::MapScreen));
        return;
      case 5:
        if (!core().getHomeBase().isMaxLevel()) buy(core().getHomeBase().purchaseUpgrade());
        return;
      case 6:
        internal.spendCrystals(random.range(0, 400), "something", true);
        return;
      case 7:
        internal.addGold(random.range(0, 300), false, true, false);
        if (card.canEquip()) internal.addCardCount(card, random.range(0, 30));
        return;
      case 8:
        internal.addTokens(random.range(0, 50), false, true, true);
        return;
      default:
        if (random.range(0, 3) > 0) return;
        core().getTransactionsLog().commit();
        pass(2);  // an older copy in the cloud would bring back events that were counted
        stop();
        if (random.range(0, 2) == 0) takeOtherPhone();
        begin();
    }
  }
  void takeOtherPhone() {  // it has what he left there, and hears of the rest from the cloud
    const std::string here = folder(), there = otherFiles.path("there"), aside = otherFiles.path("aside");
    std::filesystem::rename(here, aside);
    std::filesystem::create_directories(there);
    std::filesystem::rename(there, here);
    std::filesystem::rename(aside, there);
  }
  std::map<Type, int> balances() {
    Inventory& inventory = core().getInventory();
    return {{Type::Gold, inventory.getGold()},
            {Type::Crystals, inventory.getCrystals()},
            {Type::Tokens, inventory.getTokens()},
            {Type::XP, inventory.getXP()},
            {Type::Stars, inventory.getTotalStars()}};
  }

  Phone phone;
  TestFolder otherFiles;
  base::MersenneTwister random{20250615};
};

TEST_F(RandomPlayTest, EveryChangeIsInTheEventsAndNobodyOwes) {
  core().completeTutorial(0);
  std::map<Type, int> known = balances();
  takeEvents();
  for (int step = 0; step < 400; ++step) {
    SCOPED_TRACE(step);
    act();
    for (const auto& each : core().getTallyforge().getData().entries()) {
      const auto found = known.find(static_cast<Type>(each.value.get("t").asInt64()));
      if (found == known.end()) continue;
      ASSERT_EQ(each.value.get("v").asInt64(), found->second) << base::writeJson(each.value);
      found->second = static_cast<int>(each.value.get("f").asInt64());
      ASSERT_GE(found->second, 0);
    }
    ASSERT_EQ(known, balances());
    core().getTallyforge().getData().clear();
    pass(1);
  }

  int stars = 0;
  for (const auto& [key, value, line] : core().getWorldData().getData().entries()) {
    if (key.ends_with(WorldData::PREF_STARS)) stars += static_cast<int>(value.asInt64());
  }
  EXPECT_EQ(core().getInventory().getTotalStars(), stars);
  EXPECT_GT(stars, 10);

  // The cloud gives back what it was given: nothing but the times of changes may differ afterwards.
  const auto document = [&] {
    Json result = core().getTransactionsLog().getData().copy();
    for (const auto& each : core().getTransactionsLog().getData().entries()) {
      if (each.key.starts_with("t+")) result.remove(each.key);
    }
    return base::writeJson(result);
  };
  core().getTransactionsLog().commit();
  pass(2);
  const std::string before = document();
  phone.saveElsewhere(*phone.savedGame);
  core().getTransactionsLog().commit();
  pass(3);
  EXPECT_EQ(document(), before);
}

}  // namespace
}  // namespace kvlib
