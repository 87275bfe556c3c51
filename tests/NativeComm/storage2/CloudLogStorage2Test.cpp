#include <random>
#include <set>

#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/Crypt.h"
#include "NativeComm/util/Disk.h"
#include "base/Crypto.h"
#include "tests/NativeComm/storage2/StorageGame.h"

namespace NativeComm::storage2 {
namespace {

using Log = CloudLogStorage2::Log;

Storage2::User player() { return std::make_shared<components::gamelib::UserInfo>(std::string("player")); }

class CloudLogStorage2Test : public StorageGame {
 protected:
  void setLogTime(int32_t time) { base::Clock::takeOver(static_cast<double>(CloudLogStorage2::REF_DATE + time) + 0.5); }

  std::unique_ptr<CloudLogStorage2> make(const std::string& name = "save") {
    auto storage = std::make_unique<CloudLogStorage2>(
        name, "password", false, core, [](CloudStorage2&) {}, CloudStorage2::Providers());
    storage->setOnDataUpdatedConflictCallback({}, [](CloudLogStorage2& merged, const Json& other) {
      for (const Json::Entry& entry : other.entries()) {
        EXPECT_FALSE(entry.key.starts_with("i|d"));
        merged.mergeOther(entry.key, entry.value);
      }
    });
    return storage;
  }
  std::unique_ptr<CloudLogStorage2> signedIn(const std::string& name = "save") {
    auto storage = make(name);
    load(*storage, true);
    storage->setUser(player());
    settle();
    return storage;
  }
  Log logOf(CloudLogStorage2& storage, const char* key) {
    Log log;
    int32_t value = 0;
    EXPECT_TRUE(CloudLogStorage2::readEncodedData(storage.get(key).asString(), log, value));
    return log;
  }
};

TEST_F(CloudLogStorage2Test, ChangesAreWrittenAsTheirLog) {
  auto storage = make();
  load(*storage);
  setLogTime(1000);
  EXPECT_EQ(storage->getItemValue(2, 300), 300);
  storage->addTransaction(2, 100).commit();
  EXPECT_EQ(storage->get("i|d2"), Json("6AMAAAAAAADoAwAAZAAAAA=="));
  storage->addTransaction(2, 80).commit();
  EXPECT_EQ(storage->getItemValue(2, 300), 80);
  settle();
  EXPECT_EQ(storage->get("i|d2"), Json("6AMAAAAAAADoAwAAZAAAAOkDAADs////"));
  storage = make();
  load(*storage);
  EXPECT_EQ(storage->getItemValue(2, 300), 80);
}

TEST_F(CloudLogStorage2Test, WhatIsOlderThanAWeekIsFolded) {
  auto storage = make();
  load(*storage);
  setLogTime(1000);
  storage->addTransaction(2, 100);  // (1000, 0), (1000, 100)
  setLogTime(1001);
  storage->addTransaction(2, 130);
  setLogTime(1000 + CloudLogStorage2::SEVEN_DAYS);
  storage->addTransaction(2, 120).commit();
  EXPECT_EQ(logOf(*storage, "i|d2"), (Log{{1000, 100}, {1001, 30}, {1000 + CloudLogStorage2::SEVEN_DAYS, -10}}));
}

TEST_F(CloudLogStorage2Test, DamagedLogsAreLeftOut) {
  writeFile("st_save",
            util::Crypt::encrypt(R"({"i|d1":"6AMAAAcAAAA=","i|dx":"6AMAAAcAAAA=","i|d2":"6AMA","i|d3":7,"i|d4":"?"})",
                                 "password"));
  auto storage = make();
  load(*storage);
  EXPECT_EQ(storage->getItemValue(1, -1), 7);
  for (int item : {2, 3, 4}) EXPECT_EQ(storage->getItemValue(item, -1), -1);
  EXPECT_EQ(game.errors.size(), 1u);
}

TEST_F(CloudLogStorage2Test, MergesOneLogWithAnother) {
  const auto merged = [this](const Log& local, const Log& incoming) {
    const auto text = [](const Log& log) {
      base::Bytes bytes;
      for (const TransactionData& entry : log) {
        for (uint32_t value : {static_cast<uint32_t>(entry.time), static_cast<uint32_t>(entry.value)}) {
          for (int i = 0; i < 4; ++i) bytes.push_back(static_cast<uint8_t>(value >> (8 * i)));
        }
      }
      return util::Crypt::encrypt("{\"i|d1\":\"" + base::toBase64(bytes) + "\"}", "swordyer");
    };
    setLogTime(1000);
    writeFile("st_save_uplayer", text(local));
    cloud.gameOf("save", "player").text = text(incoming);
    return logOf(*signedIn(), "i|d1");
  };
  // What both know counts once, what one knows is added in order.
  EXPECT_EQ(merged({{10, 5}, {20, 1}, {30, 2}}, {{10, 5}, {20, 1}, {25, 4}}),
            (Log{{10, 5}, {20, 1}, {25, 4}, {30, 2}}));
  // The log that was folded later is right about the past.
  EXPECT_EQ(merged({{10, 5}, {20, 1}, {30, 2}}, {{20, 6}, {40, 1}}), (Log{{20, 6}, {30, 2}, {40, 1}}));
  // Both spent the same crystals: nobody owes any.
  const Log debt = merged({{10, 5}, {20, -5}}, {{10, 5}, {21, -4}});
  ASSERT_EQ(debt.size(), 4u);
  EXPECT_EQ(debt[3].value, 4);
  EXPECT_EQ(merged(debt, debt), debt);
}

// He signs in on a new phone while the cloud can't be reached, and plays there for so long that its logs are folded.
// The other one may have its values from before there were shares.
TEST_F(CloudLogStorage2Test, WhatANewPhoneEarnedBeforeItMetTheCloudAddsUp) {
  constexpr int32_t DAY = 86400;
  for (int days : {1, 6, 8, 30, 31}) {
    SCOPED_TRACE(days);
    const std::string save = "save" + std::to_string(days);
    setLogTime(100 * DAY);
    auto old = signedIn(save + "@old");
    old->addTransaction(2, 500).addTransaction(3, 7);
    if (days % 2) old->getData().remove(CloudLogStorage2::SHARES);
    old->commit();
    settle();

    cloud.offline.insert(save + "@new");
    auto fresh = signedIn(save + "@new");
    for (int day = 0; day <= days; ++day) {
      setLogTime((101 + day) * DAY);
      fresh->addTransaction(2, fresh->getItemValue(2, 0) + 10).commit();
      settle();
    }
    cloud.offline.clear();
    fresh.reset();
    fresh = signedIn(save + "@new");
    for (int i = 0; i < 3; ++i) {
      for (CloudLogStorage2* phone : {fresh.get(), old.get()}) {
        phone->onResume();
        settle();
        phone->commit();
        settle();
      }
    }
    for (const auto* phone : {fresh.get(), old.get()}) {
      EXPECT_EQ(phone->getItemValue(2, 0), 500 + 10 * (days + 1));
      EXPECT_EQ(phone->getItemValue(3, 0), 7);
    }
  }
}

TEST_F(CloudLogStorage2Test, WhatAThirdDeviceEarnedMeanwhileAddsUpToo) {
  auto old = signedIn("save@old");
  old->addTransaction(2, 500).commit();
  settle();
  auto third = signedIn("save@third");
  cloud.offline = {"save@third", "save@new"};
  third->addTransaction(2, 507).commit();
  settle();
  auto fresh = signedIn("save@new");
  fresh->addTransaction(2, 10).commit();
  settle();

  for (CloudLogStorage2* device : {fresh.get(), third.get(), fresh.get(), old.get()}) {
    cloud.offline.erase(device->getName());
    device->onResume();
    settle(40);
  }
  for (const auto* device : {old.get(), third.get(), fresh.get()}) EXPECT_EQ(device->getItemValue(2, 0), 517);
}

// The tablet was on a journey. The phone has long folded that time, which is no reason to forget what happened there.
TEST_F(CloudLogStorage2Test, WhatOneEarnsInWeeksFarFromTheCloudAddsUp) {
  auto phone = signedIn("save@phone");
  phone->addTransaction(2, 500).commit();
  settle();
  auto tablet = signedIn("save@tablet");
  cloud.offline.insert("save@tablet");
  for (int day = 0; day < 30; ++day) {
    base::Clock::advance(86400);
    for (auto* each : {phone.get(), tablet.get()}) {
      each->addTransaction(2, each->getItemValue(2, 0) + (each == phone.get() ? 1 : 100)).commit();
      settle();
    }
  }
  cloud.offline.clear();
  for (auto* each : {tablet.get(), phone.get(), tablet.get()}) {
    each->onResume();
    settle();
  }
  for (const auto* each : {tablet.get(), phone.get()}) EXPECT_EQ(each->getItemValue(2, 0), 500 + 30 + 3000);
}

// His phone is set up again from a backup, far from the cloud, which knows what he did since.
TEST_F(CloudLogStorage2Test, WhatHePlaysOnABackupAddsUp) {
  auto phone = signedIn();
  phone->addTransaction(2, 500).commit();
  settle();
  const std::string backup = fileText("st_save_uplayer");
  phone->addTransaction(2, 600).commit();
  settle();

  phone.reset();
  writeFile("st_save_uplayer", backup);
  cloud.offline.insert("save");
  phone = signedIn();
  phone->addTransaction(2, 510).addTransaction(2, 520).commit();
  cloud.offline.clear();
  settle(60);
  EXPECT_EQ(phone->getItemValue(2, 0), 620);
}

// All that his old phone held was copied to a new one, and both are played on.
TEST_F(CloudLogStorage2Test, WhatIsEarnedOnACopiedPhoneAddsUp) {
  if (util::Disk::get().birthOf(folder).empty()) GTEST_SKIP() << "this file system can't tell a copy";
  auto old = signedIn("save@old");
  old->addTransaction(2, 500).commit();
  settle();
  old.reset();
  old = signedIn("save@old");
  const std::string save = fileText("st_save@old_uplayer");
  folder += "copied/";
  std::filesystem::create_directory(folder);
  writeFile("st_save@new_uplayer", save);
  auto copied = signedIn("save@new");
  old->addTransaction(2, 501).addTransaction(2, 502).commit();
  copied->addTransaction(2, 20500).commit();
  for (auto* phone : {old.get(), copied.get(), old.get()}) {
    settle();
    phone->onResume();
  }
  settle();
  for (const auto* phone : {old.get(), copied.get()}) {
    EXPECT_EQ(phone->getItemValue(2, 0), 20502);
    EXPECT_EQ(phone->get(CloudLogStorage2::SHARES).size(), 2u) << "a start alone begins none";
  }
}

// Devices of one player that play, lose their connection for weeks, restart, find damaged copies and have wrong clocks,
// in any order. What several of them are paid for before they meet counts once.
TEST_F(CloudLogStorage2Test, DevicesThatPlayApartLoseNothingWhenTheyMeet) {
  constexpr int DEVICES = 3;
  for (uint32_t seed = 1; seed <= 10; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    cloud.games.clear();
    cloud.offline.clear();
    const std::string save = "save" + std::to_string(seed);
    const auto nameOf = [&](int device) { return save + "@" + std::to_string(device); };
    std::vector<std::unique_ptr<CloudLogStorage2>> devices;
    for (int i = 0; i < DEVICES; ++i) {
      devices.push_back(signedIn(nameOf(i)));
      if (i == 0) devices[0]->addTransaction(0, 1000).set("past", true).commit();
      settle();
    }
    const auto restart = [&](int device) {
      devices[device]->finishSaves();
      devices[device].reset();
      const std::string file = "st_" + nameOf(device) + "_uplayer";
      if (fileText(file) == cloud.gameOf(save, "player").text) writeFile(file, "damaged");  // the cloud has it all
      devices[device] = signedIn(nameOf(device));
    };
    int32_t expected = 1000;
    int levels = 0;
    std::set<std::string> rewards;

    for (int step = 0; step < 60; ++step) {
      const int chosen = static_cast<int>(random() % DEVICES);
      CloudLogStorage2& device = *devices[chosen];
      switch (random() % 12) {
        case 0:
          cloud.offline.insert(nameOf(chosen));
          break;
        case 1:
          cloud.offline.erase(nameOf(chosen));
          device.onResume();
          break;
        case 2:
          restart(chosen);
          break;
        case 3:
          // Never both: a device whose file was damaged has to get its past from the cloud first.
          if (std::all_of(devices.begin(), devices.end(), [](const auto& each) { return each->containsKey("past"); })) {
            cloud.gameOf(save, "player").text = "damaged";
          }
          break;
        case 4:
          cloud.late = true;
          break;
        case 5:
          base::Clock::setWall(base::Clock::unixSeconds() + (static_cast<double>(random() % 40) - 15) * 86400);
          break;
        case 6:
        case 7: {
          const std::string reward = "reward" + std::to_string(random() % 10);
          if (device.containsKey(reward)) break;
          if (rewards.insert(reward).second) expected += 70;
          const CloudLogStorage2::Deal deal(&device, reward);
          device.addTransaction(0, device.getItemValue(0, 0) + 70);
          device.set(reward, true).commit();
          break;
        }
        default: {
          const int change = static_cast<int>(random() % 50) - 10;
          expected += change;
          device.addTransaction(0, device.getItemValue(0, 0) + change);
          device.set("level" + std::to_string(levels++), true).commit();
        }
      }
      settle(static_cast<float>(random() % 30 + 11) / 10);  // a second passes at least
      if (random() % 2) {
        cloud.late = false;
        cloud.answerAll();
      }
    }

    cloud.offline.clear();
    cloud.late = false;
    cloud.answerAll();
    settle();
    for (int i = 0; i < DEVICES; ++i) restart(i);
    for (int i = 0; i < 2 * DEVICES; ++i) {
      devices[i % DEVICES]->onResume();
      settle();
      devices[i % DEVICES]->commit();  // as the game does all the time
      settle();
    }
    for (const auto& device : devices) {
      EXPECT_EQ(device->getItemValue(0, 0), expected) << device->getName();
      for (int level = 0; level < levels; ++level) {
        EXPECT_TRUE(device->get("level" + std::to_string(level), false)) << device->getName() << " " << level;
      }
    }
  }
}

}  // namespace
}  // namespace NativeComm::storage2
