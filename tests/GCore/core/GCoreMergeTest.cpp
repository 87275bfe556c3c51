#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Stats.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

// One player on two phones: what the other one saved meets what was played here.
class GCoreMergeTest : public CoreFixture {
 protected:
  NativeComm::storage2::CloudLogStorage2& save() { return core().getTransactionsLog(); }
  void mergeWith(const char* other) {
    save().commit();
    pass(1);
    phone.saveElsewhere(Phone::saved(base::parseJson(other)));
    askCloud();
  }
  void askCloud() {
    core().onResume();
    pass(3);
  }
  Phone phone;
};

TEST_F(GCoreMergeTest, EachKeyHasItsRule) {
  struct Case {
    const char *key, *here, *there, *merged;
  };
  const Case cases[] = {
      {"tu_100", "null", "true", "true"},  // done is done
      {"tu_200", "true", "false", "true"},
      {"rat_Act1", "false", "true", "true"},
      {"seev", "null", "true", "true"},
      {"tuou", "null", "false", "false"},  // who began with this game doesn't turn into an old player on a new phone
      {"ha", "null", "false", "false"},    // bought off for good
      {"fsen", "false", "true", "false"},
      {"cadif", "1", "2", "2"},
      {"fse", "null", "50", "50"},  // only where there is none
      {"fsl", "7", "50", "7"},
      {"new", "null", "[1]", "[1]"},
      {"old", "[2]", "[1]", "[2]"},
      {"offmn", "{}", R"({"a":1})", "{}"},  // of this device alone
      {"drw", R"({"a":2})", R"({"a":1})", R"({"a":2})"},
      {"notf", "true", "false", "false"},  // the later change wins: there
      {"bcai_b_ve", "true", "false", "false"},
      {"mpmt_x", "1", "2", "2"},
  };
  std::string other = R"({"slts":7,"pi":[],"wsd":null,"sta":"x","evnt":{},"tml_XP":3,"homb":[[]],"troo":1,"rejm":"")";
  for (const Case& each : cases) {
    save().set(each.key, base::parseJson(each.here));
    other += std::string(",\"") + each.key + "\":" + each.there;
  }
  for (const char* key : {"notf", "bcai_b_ve", "mpmt_x"}) other += std::string(",\"t+") + key + "-t\":2000000000";
  core().toggleSound();  // off, and later than there
  mergeWith((other + R"(,"snd":true,"t+snd-t":5})").c_str());
  for (const Case& each : cases) EXPECT_EQ(base::writeJson(save().get(each.key)), each.merged) << each.key;
  EXPECT_FALSE(core().getSoundState());
  errors.clear();  // of the damaged values, which cost nothing else
  restart();
  EXPECT_EQ(save().get("cadif", 0), 2);
}

TEST_F(GCoreMergeTest, ThePlayersNumberComesWithTheGreaterProgress) {
  play("Act1", 0, true, 2);
  pass(5);
  const Text own = core().getTallyforgeId();
  ASSERT_TRUE(own);
  mergeWith(R"({"tlfri":"5","pi":{"strs":2}})");
  EXPECT_EQ(core().getTallyforgeId(), own);
  mergeWith(R"({"tlfri":"6","pi":{"strs":3},"wsd":{"Act1_0_s":3,"Act1_0_c":true}})");
  EXPECT_EQ(core().getTallyforgeId(), "6");
  core().onCherenEkran();
  EXPECT_EQ(core().getInventory().getTotalStars(), 3);
  save().set("tlfri", nullptr);
  mergeWith(R"({"tlfri":"7"})");
  EXPECT_EQ(core().getTallyforgeId(), "7");
}

TEST_F(GCoreMergeTest, AnOlderCopyDoesNotEndTheCampaignThatBeganAnew) {
  const auto newest = [this] { return core().getNewestLevelForType(LevelType::Normal)->getIndex(); };
  const char* before = R"({"wsd":{"Act1_1_l":false,"Act1_1_c":true,"Act1_1_s":3,"Arena1_0_c":true}})";
  mergeWith(before);
  EXPECT_EQ(newest(), 1) << "he was further there";
  core().setCampaignDifficulty(CampaignDifficulty::Hard);
  core().resetCampaignLevels();
  mergeWith(before);
  EXPECT_TRUE(level("Act1", 1).isLocked());
  EXPECT_FALSE(level("Act1", 1).isComplete());
  EXPECT_EQ(level("Act1", 1).getStars(), 3);
  EXPECT_TRUE(level("Arena1", 0).isComplete());

  play("Act1", 0);
  play("Act1", 1);
  EXPECT_EQ(newest(), 2);
  mergeWith(R"({"wsd":{"Act1_0_l":true,"Act1_0_c":true,"Act1_1_l":false,"Act1_1_c":false,"Act1_2_l":true,
                       "Act1_2_c":false},"cadif":2})");
  EXPECT_EQ(newest(), 1) << "there it has begun once more";
  EXPECT_FALSE(level("Act1", 1).isComplete());
}

TEST_F(GCoreMergeTest, AnOlderCopyNeitherTakesABoosterNorGivesItBack) {
  core().completeTutorial(0);
  ICard& vest = card("b_ve");
  vest.upgradeToNextLevel();
  vest.boosterTutorialAddActivations();
  for (const bool isActive : {true, false, true}) {
    save().commit();
    pass(1);
    const std::string older = *phone.savedGame;
    sleep(10);
    isActive ? vest.boosterActivate() : vest.boosterDeactivate();
    pass(1);
    phone.saveElsewhere(older);
    askCloud();
    EXPECT_EQ(vest.boosterIsActive(), isActive);
    EXPECT_EQ(vest.boosterGetActivationCount(), isActive ? 1 : 2);
  }
}

TEST_F(GCoreMergeTest, WhatBothDevicesEarnedAddsUp) {
  std::vector<std::string> heard;
  core().setSoundCallback([&](bool) { heard.push_back("sound"); });
  core().setCrystalsGoldXPUpdateCB(
      nullptr, [&](int gold) { heard.push_back("gold " + std::to_string(gold)); }, nullptr, nullptr, nullptr);
  core().getInventoryInternal().addGold(50, false, true, false);
  pass(1);
  const std::string before = *phone.savedGame;
  sleep(10);
  core().getInventoryInternal().addGold(7, false, true, false);
  pass(1);
  const std::string there = *phone.savedGame;  // the other device went on from the same save, earning 7
  EXPECT_NE(there, before);
  stop();
  for (const auto& file : std::filesystem::directory_iterator(folder())) {
    if (file.path().filename().string().starts_with("st_qmr")) std::filesystem::remove(file.path());
  }
  phone.savedGame = before;
  start();  // a new phone: it begins with the cloud's copy
  EXPECT_EQ(core().getInventory().getGold(), 250);
  sleep(100);
  core().getInventoryInternal().addGold(20, false, true, false);
  pass(1);
  phone.saveElsewhere(there);
  askCloud();
  EXPECT_EQ(core().getInventory().getGold(), 277);
}

}  // namespace
}  // namespace kvlib
