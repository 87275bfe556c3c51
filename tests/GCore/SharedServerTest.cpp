#include "GCore/core/FBManager.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Tallyforge.h"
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
  void runMission(int metres) {
    FBManager& missions = core().getFBManager();
    missions.startMission(
        MissionType::Daily, [](auto, auto) {}, nullptr);
    pass(1);
    const auto mission = missions.getLastMissionState();
    ASSERT_TRUE(mission);
    core().getTallyforge().endMission(
        mission->missionType, mission->cycle, *mission->gameId, metres,
        [&, mission](bool, int, int medals, int least) {
          missions.saveMedalsForPosition(mission->missionType, mission->cycle, medals, least);
        },
        true);
    pass(1);
  }
  std::shared_ptr<ChestOpenResult> reward() {
    std::shared_ptr<ChestOpenResult> result;
    core().getFBManager().loadEndCycleRewards([&](auto rewards) { result = rewards->consume(); });
    pass(2);
    return result;
  }
};

TEST_F(SharedServerTest, WhoHasPlayedAloneBringsAlongWhatRunsAndWhatHeIsOwed) {
  core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, true);
  core().setTallyforgeId("10001");  // as many have
  const Text id = core().getTallyforgeId();
  EXPECT_NE(id, "10001");
  startChest(ChestSlot::Slot1);
  runMission(100);
  stop();

  HostedServer server;
  start();
  EXPECT_EQ(core().getTallyforgeId(), id);
  startChest(ChestSlot::Slot2);
  EXPECT_TRUE(core().getSlotsMaster().hasChestAtSlot(ChestSlot::Slot1));
  sleep(25 * 3600);
  const auto owed = reward();
  ASSERT_TRUE(owed);
  EXPECT_GT(owed->medals, 0);
  stop();
}

TEST_F(SharedServerTest, WhoGoesOnWithAMissionThereIsPaidForHisBetterPlace) {
  core().setTallyforgeId("123456");
  runMission(1);
  stop();
  HostedServer server;
  start();
  runMission(9000);
  sleep(25 * 3600);
  const auto owed = reward();
  ASSERT_TRUE(owed);
  EXPECT_EQ(owed->medals, 60) << "the first place";
  stop();
}

}  // namespace
}  // namespace kvlib
