#include "NativeComm/storage2/CloudStorage2.h"
#include "NativeComm/util/Crypt.h"
#include "tests/NativeComm/storage2/StorageGame.h"

namespace NativeComm::storage2 {
namespace {

using components::GameLib;
using User = Storage2::User;

User user(const std::string& id) { return std::make_shared<components::gamelib::UserInfo>(id); }

class CloudStorage2Test : public StorageGame {
 protected:
  // A storage that writes down what it tells the game, and merges by taking what it lacks.
  std::unique_ptr<CloudStorage2> make(const std::string& name = "save", const Text& password = {}) {
    return std::make_unique<CloudStorage2>(
        name, password, false, core,
        [this](CloudStorage2&, bool userChanged) {
          told.push_back(userChanged ? "user" : "data");
          if (hasBrokenScreen) throw std::runtime_error("the screen is broken");
        },
        [this](CloudStorage2& storage, const Json& other) {
          told.push_back("merge " + base::writeJson(other));
          for (const Json::Entry& entry : other.entries()) storage.mergeOther(entry.key, entry.value);
          if (commitsInMerge) storage.commit();
        },
        [this](CloudStorage2&) { told.push_back("first"); }, CloudStorage2::Providers());
  }
  std::unique_ptr<CloudStorage2> signedIn(const std::string& id) {
    auto storage = make();
    load(*storage, true);
    storage->setUser(user(id));
    settle();
    told.clear();
    return storage;
  }
  std::unique_ptr<CloudStorage2> signedOut() {
    auto storage = make();
    load(*storage, true);
    storage->setUser(nullptr);
    settle();
    return storage;
  }
  std::string cloudText(const std::string& id) { return cloud.gameOf("save", id).text.value_or("nothing"); }
  std::vector<std::string> takeTold() { return std::exchange(told, {}); }

  using Told = std::vector<std::string>;
  Told told;
  bool hasBrokenScreen = false;
  bool commitsInMerge = false;
};

TEST_F(CloudStorage2Test, EachPlayerHasAFileAndAPasswordOfHisOwn) {
  auto storage = make("save", "password");
  load(*storage, true);
  storage->setUser(user("a/b:c;d\\abc"));
  settle();
  storage->set("a", 1).commit();
  settle();
  EXPECT_EQ(fileText("st_save_ua_b_cd_abc"), "VgUxSzROiubKpVA839cnGQ==");
  storage->setUser(user("xy"));  // a short id
  settle();
  storage->set("a", 1).commit();
  settle();
  EXPECT_EQ(fileText("st_save_uxy"), util::Crypt::encrypt(R"({"a":1})", "sswordxy"));
}

TEST_F(CloudStorage2Test, WithoutACloudTheUserChangesNothing) {
  writeFile("st_save", R"({"a":1})");
  auto storage = make();
  load(*storage, false);
  storage->setUser(nullptr);
  EXPECT_EQ(takeTold(), Told{"first"});
  storage->setUser(user("u"));
  settle();
  EXPECT_EQ(storage->get("a", 0), 1);
  EXPECT_TRUE(told.empty());
  EXPECT_TRUE(cloud.requests.empty());
}

TEST_F(CloudStorage2Test, WhatWasPlayedBeforeTheFirstSignInMovesToThePlayer) {
  writeFile("st_save", R"({"a":1})");
  auto storage = signedOut();
  storage->setUser(user("u"));
  settle();
  const std::string moved = R"({"a":1,"__mgrt__fi1963--":true})";
  EXPECT_EQ(fileText("st_save"), moved);
  EXPECT_EQ(fileText("st_save_uu"), moved);
  EXPECT_EQ(cloudText("u"), moved);
  EXPECT_EQ(takeTold(), (Told{"first", "user", "data"}));

  storage->setUser(nullptr);  // a second player begins anew
  settle();
  storage->setUser(user("v"));
  settle();
  EXPECT_EQ(storage->getData().size(), 0u);
}

// The game holds its saves back while it starts; a crash must not cost a player who signs in meanwhile his progress.
TEST_F(CloudStorage2Test, WhatMovesToThePlayerIsSavedAtOnce) {
  writeFile("st_save", R"({"a":1})");
  auto storage = signedOut();
  storage->setCommitEnabled(false);
  storage->setUser(user("u"));
  settle();
  EXPECT_EQ(fileText("st_save_uu"), R"({"a":1,"__mgrt__fi1963--":true})");
  EXPECT_EQ(cloudText("u"), fileText("st_save_uu"));
}

TEST_F(CloudStorage2Test, WhatHePlaysBeforeHisCloudAnswersStaysBesideTheOldProgress) {
  auto storage = make("save", "password");
  load(*storage, true);
  storage->setUser(nullptr);
  settle();
  storage->set("a", 1).commit();
  cloud.offline = {"save"};
  storage->setUser(user("u"));
  settle();
  storage->set("b", 2).commit();
  cloud.offline.clear();
  settle(60);
  EXPECT_EQ(base::writeJson(storage->getData()), R"({"a":1,"__mgrt__fi1963--":true,"b":2})");
  EXPECT_EQ(cloudText("u"), fileText("st_save_uu"));
}

// The cloud may be slow, and the game is ended before it has answered: his own copy doesn't exist yet.
TEST_F(CloudStorage2Test, AFirstSignInThatIsCutShortIsMadeUpForAtTheNextStart) {
  writeFile("st_save", R"({"a":1})");
  cloud.late = true;
  for (int start = 0; start < 3; ++start) {
    SCOPED_TRACE(start);
    auto storage = make();
    load(*storage, true);
    storage->setUser(start == 1 ? nullptr : user("u"));
    settle(start == 0 ? 5 : 20);
    if (start > 0) EXPECT_EQ(storage->get("a", 0), 1);
  }
}

TEST_F(CloudStorage2Test, ADamagedCopyInTheCloudIsNoReasonToForgetWhatWasPlayedBefore) {
  writeFile("st_save", R"({"a":1})");
  cloud.gameOf("save", "u").text = "damaged";
  auto storage = signedIn("u");
  EXPECT_EQ(storage->get("a", 0), 1);
  EXPECT_EQ(cloudText("u"), fileText("st_save_uu"));
}

// The platform's sign-in may fail at one start and work at the next.
TEST_F(CloudStorage2Test, EachStartGoesOnFromTheOneBeforeWhetherItSignsInOrNot) {
  cloud.offline = {"save"};
  for (int start = 0; start < 8; ++start) {
    SCOPED_TRACE(start);
    if (start == 5) cloud.offline.clear();
    auto storage = make();
    load(*storage, true);
    storage->setUser(start % 3 == 1 ? user("u") : nullptr);
    settle(40);
    EXPECT_EQ(storage->get("starts", 0), start);
    storage->set("starts", start + 1).commit();
    settle();
  }
  EXPECT_EQ(base::parseJson(cloudText("u")).get("starts"), Json(int64_t{8}));
}

TEST_F(CloudStorage2Test, CopiesThatArriveDuringAMergeFollowInOrderWithOneSave) {
  writeFile("st_save_uu", R"({"a":0})");
  auto storage = signedIn("u");
  const int before = cloud.count(GameLib::SET_STORAGE_DATA);
  for (const char* copy : {R"({"a":1})", "damaged", R"({"a":2,"b":2})", R"({"b":3,"c":3})"}) {
    cloud.reply(GameLib::R_RESOLVE_STORAGE_CONFLICT, 0, true, 0,
                Json::object({{"n", "save"}, {"i", "u"}, {"l", Json::list({copy})}}));
  }
  settle();
  EXPECT_EQ(takeTold(), (Told{R"(merge {"a":1})", R"(merge {"a":2,"b":2})", R"(merge {"b":3,"c":3})", "data"}));
  EXPECT_EQ(cloud.count(GameLib::SET_STORAGE_DATA), before + 1);
  EXPECT_EQ(cloud.requests.back().arg1, 1);
  EXPECT_EQ(cloudText("u"), R"({"a":0,"b":2,"c":3})");
}

TEST_F(CloudStorage2Test, WhatTheGameDoesWithAMergeKeepsNoSaveBack) {
  writeFile("st_save_uu", R"({"b":1})");
  auto storage = signedIn("u");
  hasBrokenScreen = commitsInMerge = true;
  cloud.gameOf("save", "u") = {R"({"a":1})", 9, {}};
  storage->onResume();
  settle(5);
  EXPECT_EQ(takeTold(), (Told{R"(merge {"a":1})", "data"}));
  storage->set("b", 2).commit();
  settle();
  EXPECT_EQ(fileText("st_save_uu"), R"({"b":2,"a":1})");
  EXPECT_EQ(cloudText("u"), R"({"b":2,"a":1})");
}

// He signs out and in again before his cloud has answered: the answer finds his copy still on its way from the disk.
TEST_F(CloudStorage2Test, TheGameBeginsWithTheDocumentOfThePlayer) {
  writeFile("st_save_uu", R"({"a":1})");
  auto storage = make();
  load(*storage, true);
  storage->setUser(user("u"));
  cloud.reply(GameLib::R_GET_STORAGE_DATA, 0, true, 5, Json::object({{"n", "save"}, {"i", "u"}}));
  EXPECT_TRUE(told.empty());
  settle();
  EXPECT_EQ(takeTold(), Told{"first"});
  EXPECT_EQ(storage->get("a", 0), 1);
}

TEST_F(CloudStorage2Test, AnswersForAnotherPlayerAreIgnored) {
  auto storage = signedIn("u");
  const auto answerFor = [&](const char* id) {
    cloud.reply(GameLib::R_GET_STORAGE_DATA, 0, true, 5, Json::object({{"n", "save"}, {"i", id}, {"s", "{\"a\":1}"}}));
  };
  answerFor("v");
  settle();
  answerFor("u");
  storage->setUser(nullptr);  // while the copy is being read
  settle();
  EXPECT_EQ(takeTold(), Told{"user"});
  EXPECT_EQ(storage->getData().size(), 0u);
}

TEST_F(CloudStorage2Test, AQueuedUserTakesOver) {
  cloud.gameOf("save", "v").text = R"({"v":1})";
  auto storage = make();
  load(*storage, true);
  storage->setUser(user("u"));
  storage->setUser(user("w"));
  storage->setUser(user("v"));
  settle();
  EXPECT_EQ(storage->get("v", 0), 1);
  EXPECT_EQ(told, Told{"first"}) << "a new device has nothing to merge";
  EXPECT_EQ(fileText("st_save_uv"), R"({"v":1})");
}

TEST_F(CloudStorage2Test, ErrorsAreTriedAgainEverMoreRarely) {
  cloud.offline = {"save"};
  auto storage = make();
  load(*storage, true);
  storage->setUser(user("u"));
  settle(1);
  EXPECT_EQ(takeTold(), Told{"first"});
  std::vector<double> waits;
  double last = base::Clock::unixSeconds() - 1;
  for (int i = 0; i < 1600; ++i) {
    const size_t before = cloud.requests.size();
    settle(0.1f);
    if (cloud.requests.size() == before) continue;
    waits.push_back(base::Clock::unixSeconds() - last);
    last = base::Clock::unixSeconds();
  }
  ASSERT_EQ(waits.size(), 4u);
  const double expected[] = {30, 34.5, 39.67, 45.63};
  for (size_t i = 0; i < 4; ++i) EXPECT_NEAR(waits[i], expected[i], 1);
  cloud.offline.clear();
  settle(60);
  const size_t before = cloud.requests.size();
  settle(200);
  EXPECT_EQ(cloud.requests.size(), before);
}

TEST_F(CloudStorage2Test, WithoutAnyAnswerTheGameBeginsWithTheLocalCopy) {
  writeFile("st_save_uu", R"({"a":1})");
  cloud.late = true;
  auto storage = make();
  load(*storage, true);
  storage->setUser(user("u"));
  settle(14);
  EXPECT_TRUE(told.empty());
  settle(3);
  EXPECT_EQ(takeTold(), Told{"first"});
  EXPECT_EQ(storage->get("a", 0), 1);
  settle(30);
  EXPECT_EQ(cloud.count(GameLib::GET_STORAGE_DATA), 4);
}

TEST_F(CloudStorage2Test, TheGameBeginsAlsoWhenTheCloudNeverConfirmsTheMerge) {
  writeFile("st_save_uu", R"({"a":1})");
  cloud.gameOf("save", "u").text = R"({"b":1})";
  cloud.late = true;
  auto storage = make();
  load(*storage, true);
  storage->setUser(user("u"));
  settle(1);
  cloud.answer(cloud.requests.back());  // the load
  settle(20);
  EXPECT_EQ(takeTold(), (Told{R"(merge {"b":1})", "first"}));
}

TEST_F(CloudStorage2Test, ACloudThatNeverConfirmsDoesNotKeepSavesFromTheDisk) {
  auto storage = signedIn("u");
  cloud.late = true;
  for (int i = 1; i < 4; ++i) {
    storage->set("a", i).commit();
    settle(1);
    EXPECT_EQ(fileText("st_save_uu"), "{\"a\":" + std::to_string(i) + "}");
  }
  EXPECT_EQ(cloud.count(GameLib::SET_STORAGE_DATA), 1);
  cloud.late = false;
  cloud.answerAll();
  settle();
  EXPECT_EQ(cloudText("u"), R"({"a":3})");
}

TEST_F(CloudStorage2Test, AResumeAsksTheCloudAgainUnlessASaveRuns) {
  auto storage = signedIn("u");
  const size_t before = cloud.requests.size();
  storage->set("a", 1).commit();
  storage->onResume();
  settle(2);
  EXPECT_EQ(cloud.requests.size(), before + 1);  // the save
  storage->onResume();
  settle(0.9f);
  EXPECT_EQ(cloud.requests.size(), before + 1);
  settle(0.3f);
  ASSERT_EQ(cloud.requests.size(), before + 2);
  EXPECT_EQ(cloud.requests.back().command, GameLib::GET_STORAGE_DATA);
  EXPECT_EQ(cloud.requests.back().arg2, 1);
}

TEST(CloudMergeTest, Helpers) {
  Json data = base::parseJson(R"({"big":5,"flag":false,"old":1,"t+old-t":10,"new":1,"t+new-t":30,"bare":1})");
  const Json other = base::parseJson(R"({"old":2,"t+old-t":20,"new":2,"t+new-t":20,"bare":2,)"
                                     R"("gone":null,"t+gone-t":"x","ahead":1,"t+ahead-t":1001})");
  CloudStorage2::mergeBiggerInt(data, "big", int64_t{4});
  CloudStorage2::mergeBiggerInt(data, "bigger", int64_t{4});
  CloudStorage2::mergeBiggerInt(data, "big", "broken");
  CloudStorage2::mergeBool(data, "flag", false, true);
  EXPECT_EQ(data.get("flag"), Json(false));
  CloudStorage2::mergeBool(data, "flag", true, true);
  base::Clock::takeOver(1506816000 + 1000);
  for (const char* key : {"old", "new", "bare", "gone", "ahead", "absent"}) {
    CloudStorage2::mergeTimedValue(data, key, other);
  }
  base::Clock::release();
  EXPECT_EQ(base::writeJson(data), R"({"big":5,"flag":true,"old":2,"t+old-t":20,"new":1,"t+new-t":30,)"
                                   R"("bare":2,"bigger":4,"t+bare-t":1000,"gone":null,"t+gone-t":1000,)"
                                   R"("ahead":1,"t+ahead-t":1000})");
}

}  // namespace
}  // namespace NativeComm::storage2
