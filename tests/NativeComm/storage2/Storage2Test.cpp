#include "NativeComm/storage2/Storage2.h"
#include "NativeComm/util/Crypt.h"
#include "NativeComm/util/Disk.h"
#include "tests/NativeComm/storage2/StorageGame.h"

namespace NativeComm::storage2 {
namespace {

using Storage2Test = StorageGame;

TEST_F(Storage2Test, TheFileIsPlainTextWithoutAPasswordAndBase64WithOne) {
  auto plain = open("msk");
  plain->set("a", 1).set("s", "\xC3\xA9\"").set("f", 2.0f).set("d", 2.5).commit();
  auto secret = open("qmr", "password");
  secret->set("a", 1).commit();
  settle();
  EXPECT_EQ(fileText("st_msk"), R"({"a":1,"s":"\u00E9\"","f":2,"d":2.5})");
  EXPECT_EQ(fileText("st_qmr"), "Yi4DpA0zX3Rm6Hv+lRRyDw==");

  plain = open("msk");
  EXPECT_EQ(plain->get("a"), Json(int64_t{1}));
  EXPECT_EQ(plain->get("f"), Json(int64_t{2}));
  EXPECT_EQ(plain->get("d"), Json(2.5));
  EXPECT_EQ(plain->get("a", 7), 1);
  EXPECT_EQ(plain->get("absent", 7), 7);
  EXPECT_EQ(plain->get("absent", true), true);
  EXPECT_EQ(open("qmr", "password")->get("a", 0), 1);
}

// The expected text was made by a script with its own number forms and escapes and the openssl command line.
TEST_F(Storage2Test, EveryByteOfTheFileIsAsAnotherProgramWritesIt) {
  auto storage = open("save", "P\xC3\xA4ss\"word");
  storage->set("zeta", -3)
      .set("alpha", Json::list({0.1f, 1.0 / 3, true, nullptr}))
      .set("n", "Zo\xC3\xAB\t\xF0\x9F\x98\x80 \"k\\\xC3\xA4\"")
      .set("d", 1e-7)
      .set("big", 123456789012345678.0)
      .commit();
  settle();
  const std::string expected =
      "AazGIjys12AgvnCSSDXkkRkerTv1lyyxsLAnnE/pRHjUElOqx+/HEE9d7RjnuvhdulxaLdNPHdQkaqcyvc5dczhGhHzR7C9UqqX5Fvfcz8xD"
      "52Ee4lRtmr+NYJ8l+StnwyiWuHHymOBNuf+PyKi/pb9+pMotdV9h69R68n1uuVttNFskJjl6tGXuodFa/iyQ";
  EXPECT_EQ(fileText("st_save"), expected);
  storage = open("save", "P\xC3\xA4ss\"word");
  storage->forceCommit(false);
  settle();
  EXPECT_EQ(fileText("st_save"), expected);
}

TEST_F(Storage2Test, TimedValuesCarryTheirMoment) {
  auto storage = open("msk");
  base::Clock::takeOver(1506816060 - 7200, 7200);  // 2017-10-01 00:01:00 on the player's clock
  storage->setTimedValue("snd", false);
  EXPECT_EQ(base::writeJson(storage->getData()), R"({"snd":false,"t+snd-t":60})");
}

TEST_F(Storage2Test, NothingWorksBeforeTheFirstLoad) {
  Storage2 storage("x", {}, false);
  EXPECT_THROW(storage.get("a"), std::logic_error);
  EXPECT_THROW(storage.set("a", 1), std::logic_error);
  EXPECT_THROW(storage.commit(), std::logic_error);
  EXPECT_THROW(storage.setCommitEnabled(false), std::logic_error);
}

TEST_F(Storage2Test, ADamagedFileCostsNoMoreThanTheLastSave) {
  using Damage = Storage2::Damage;
  struct Case {
    const char* name;
    std::function<std::string(std::string)> harm;
    int loaded;
    Damage damage;
  };
  const Case cases[] = {
      {"blanks around it", [](const std::string& text) { return "\n " + text + "\r\n"; }, 2, Damage::None},
      {"one wrong byte", [](std::string text) { return text[9] ^= 1, text; }, 1, Damage::WentBack},
      {"half of it", [](const std::string& text) { return text.substr(0, text.size() / 2); }, 1, Damage::WentBack},
      {"nothing", [](const std::string&) { return ""; }, 1, Damage::WentBack}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    auto storage = open("qmr", "password");
    for (int i = 1; i < 3; ++i) {
      storage->set("a", i).set("text", "a longer one").commit();
      settle();
    }
    writeFile("st_qmr", each.harm(fileText("st_qmr")));
    for (int start = 0; start < 2; ++start) {  // the first one ends before anything is saved
      storage = open("qmr", "password");
      EXPECT_EQ(storage->get("a", 0), each.loaded);
      EXPECT_EQ(storage->takeDamage(), each.damage);
    }
  }
  game.errors.clear();
}

// Else whatever another device has kept since long would win against the player's later choices.
TEST_F(Storage2Test, AClockThatBeginsAnewIn1970LeavesTheStampsAsTheyAre) {
  auto storage = open("qmr");
  storage->setTimedValue("a", 1).commit();
  settle();
  const Json stamp = storage->get(Storage2::timeKey("a"));
  base::Clock::setWall(0);
  storage = open("qmr");
  EXPECT_EQ(base::writeJson(storage->get(Storage2::timeKey("a"))), base::writeJson(stamp));
}

// Counts the saves that reach the disk, and fails where the test wants it.
struct TestDisk : util::Disk {
  TestDisk() { replace(this); }
  ~TestDisk() override { replace(nullptr); }
  int rename(const std::string& from, const std::string& to) override {
    if (from.ends_with(".tmp")) ++saves;
    return fail("rename") ? -1 : Disk::rename(from, to);
  }
  int create(const std::string& path) override { return fail("create") ? -1 : Disk::create(path); }
  long write(int file, std::string_view data) override {
    return fail("write") ? -1 : Disk::write(file, data.substr(0, 5));
  }
  int flush(int file) override { return fail("flush") ? -1 : Disk::flush(file); }
  int flushFolder(const std::string&) override { return errno = EINVAL, -1; }  // some shared folders can't
  bool fail(const std::string& operation) {
    errno = ENOSPC;
    return failing == operation;
  }
  std::atomic<int> saves = 0;
  std::string failing;
};

TEST_F(Storage2Test, CommitsDuringASaveBecomeOneMore) {
  TestDisk disk;
  auto storage = open("msk");
  storage->set("a", 1).commit();
  for (int i = 2; i < 5; ++i) storage->set("a", i).commit();
  settle();
  EXPECT_EQ(disk.saves, 2);
  EXPECT_EQ(fileText("st_msk"), R"({"a":4})");
  EXPECT_FALSE(storage->isSaveLost());
  storage->commit();  // nothing has changed
  settle();
  EXPECT_EQ(disk.saves, 2);

  storage->setCommitEnabled(false);
  storage->set("a", 5).commit();
  settle();
  EXPECT_EQ(disk.saves, 2);
  storage->forceCommit(false);
  settle();
  EXPECT_EQ(fileText("st_msk"), R"({"a":5})");
}

TEST_F(Storage2Test, AnUnreadableFileIsKeptBeforeASaveTakesItsPlace) {
  writeFile("st_qmr", "no save at all");
  auto storage = open("qmr", "password");
  ASSERT_EQ(game.errors.size(), 1u);
  EXPECT_EQ(storage->getData().size(), 0u);
  EXPECT_EQ(fileText("st_qmr"), "no save at all");
  storage->set("a", 1).commit();
  settle();
  EXPECT_EQ(fileText("st_qmr.bad"), "no save at all");
  EXPECT_EQ(open("qmr", "password")->get("a", 0), 1);

  open("qmr", "another")->set("a", 2).commit();  // and again: the first one stays too
  settle();
  EXPECT_EQ(fileText("st_qmr.bad"), "no save at all");
  EXPECT_EQ(fileText("st_qmr.bad2"), "Yi4DpA0zX3Rm6Hv+lRRyDw==");
}

TEST_F(Storage2Test, AFullDiskIsLoggedAndTheNextCommitTriesAgain) {
  auto storage = open("msk");
  storage->set("a", 1).commit();
  settle();
  TestDisk disk;
  for (const char* operation : {"create", "write", "flush", "rename"}) {
    disk.failing = operation;
    game.errors.clear();
    storage->set("a", operation).commit();
    settle();
    ASSERT_EQ(game.errors.size(), 1u) << operation;
    EXPECT_NE(game.errors[0].find("No space left"), std::string::npos);
    EXPECT_FALSE(hasFile("st_msk.tmp")) << operation;
    EXPECT_NE(fileText("st_msk"), "") << operation;
    disk.failing.clear();
    storage->commit();
    settle();
    EXPECT_EQ(fileText("st_msk"), "{\"a\":\"" + std::string(operation) + "\"}");
  }
}

TEST_F(Storage2Test, AFolderThatCannotBeMadeDoesNotStopTheGame) {
  writeFile("home", "");
  const std::string whole = std::exchange(folder, folder + "home/new/");
  auto storage = open("msk");
  storage->set("a", 1).commit();
  settle();
  EXPECT_EQ(game.errors.size(), 1u);
  std::filesystem::remove(whole + "home");
  storage->commit();
  settle();
  EXPECT_EQ(fileText("st_msk"), R"({"a":1})");
}

TEST_F(Storage2Test, TheEndOfTheGameWaitsForWhatWasCommitted) {
  auto storage = open("msk");
  storage->set("a", 1).commit();
  storage->set("a", 2).commit();  // waits for the first, whose end no frame will tell any more
  storage->finishSaves();
  storage.reset();
  EXPECT_EQ(fileText("st_msk"), R"({"a":2})");
}

TEST_F(Storage2Test, WhereThereAreNoFilesTheDocumentIsAPreference) {
  bool loaded = false;
  const auto open = [&](Storage2& storage) {
    Storage2::Registry registry;
    registry["msk"] = &storage;
    loaded = false;
    Storage2::masterInit(registry, false, false, {true, ""}, [&] { loaded = true; });
  };
  Storage2 first("msk", {}, false), second("msk", {}, false);
  open(first);
  EXPECT_TRUE(loaded) << "nothing to read, nothing to wait for";
  first.set("a", 1).commit();
  settle();
  open(second);
  EXPECT_FALSE(loaded);
  settle();
  EXPECT_TRUE(loaded);
  EXPECT_EQ(second.get("a", 0), 1);
}

TEST_F(Storage2Test, HooksSeeTheNewDocumentAndTheCopyToSave) {
  writeFile("st_msk", R"({"a":1})");
  Storage2 storage("msk", {}, false);
  storage.setOnDataLoadCommitCB([](Storage2& loaded) { loaded.set("b", loaded.get("a", 0) + 1); },
                                [](Json copy) { copy.set("onlyInTheFile", true); });
  load(storage);
  storage.commit();
  settle();
  EXPECT_EQ(fileText("st_msk"), R"({"a":1,"b":2,"onlyInTheFile":true})");
  EXPECT_FALSE(storage.containsKey("onlyInTheFile"));
}

TEST(CryptTest, TextsOfAnotherProgram) {
  using util::Crypt;
  EXPECT_EQ(Crypt::encrypt("{}", "password"), "kN9Kb1id1zN+VCAOa5MTqQ==");
  EXPECT_EQ(Crypt::encrypt(R"({"a":1})", "swordabc"), "VgUxSzROiubKpVA839cnGQ==");
  EXPECT_EQ(Crypt::decrypt("Yi4DpA0zX3Rm6Hv+lRRyDw==", "password"), R"({"a":1})");
  EXPECT_ANY_THROW(Crypt::decrypt("Yi4DpA0zX3Rm6Hv+lRRyDw==", "Password"));
}

}  // namespace
}  // namespace NativeComm::storage2
