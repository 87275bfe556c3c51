#include "GCore/core/FBManager.h"
#include "GCore/core/MissionState.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/HostedServer.h"

namespace kvlib {
namespace {

class SharedServerTest : public CoreFixture {
 protected:
  void startChest(ChestSlot slot) {
    SlotsMasterInternal& slots = core().getSlotsMasterInternal();
    const auto made = slots.createChestAtTempSlot({.rarity = Rarity::Epic, .tier = 1}, false, false);
    slots.moveChestOnSlot(slot, *made)->startTimer([](bool ok) { EXPECT_TRUE(ok); });
    pass(2);
  }
};

TEST_F(SharedServerTest, WhoHasPlayedAloneBringsAlongWhatRunsAndWhatHeIsOwed) {
  core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, true);
  core().setTallyforgeId("10001");  // as many have
  const Text id = core().getTallyforgeId();
  EXPECT_NE(id, "10001");
  startChest(ChestSlot::Slot1);
  core().getFBManager().startMission(
      MissionType::Daily, [](auto mission, auto) { ASSERT_TRUE(mission); }, nullptr);
  pass(1);
  play("Endless1", 0, false);
  stop();

  HostedServer server;
  start();
  EXPECT_EQ(core().getTallyforgeId(), id);
  startChest(ChestSlot::Slot2);
  EXPECT_TRUE(core().getSlotsMaster().hasChestAtSlot(ChestSlot::Slot1));
  sleep(25 * 3600);
  std::shared_ptr<ChestOpenResult> owed;
  core().getFBManager().loadEndCycleRewards([&](auto rewards) { owed = rewards->consume(); });
  pass(2);
  ASSERT_TRUE(owed);
  EXPECT_GT(owed->medals, 0);
  stop();
}

}  // namespace
}  // namespace kvlib
