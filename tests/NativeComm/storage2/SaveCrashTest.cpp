#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Disk.h"
#include "tests/NativeComm/storage2/StorageGame.h"

// What is left of a save when the process is killed or the power fails in the middle of it.
namespace NativeComm::storage2 {
namespace {

constexpr int SAVES = 3;

// Ends the process at its n-th file operation; a write gets through by half.
struct DeadlyDisk : util::Disk {
  explicit DeadlyDisk(int operations) : left(operations) { replace(this); }
  void count() {
    if (--left == 0) ::raise(SIGKILL);
  }
  int create(const std::string& path) override {
    count();
    return Disk::create(path);
  }
  long write(int file, std::string_view data) override {
    if (left == 1) Disk::write(file, data.substr(0, data.size() / 2));
    count();
    return Disk::write(file, data);
  }
  int flush(int file) override {
    count();
    return Disk::flush(file);
  }
  int close(int file) override {
    count();
    return Disk::close(file);
  }
  int rename(const std::string& from, const std::string& to) override {
    count();
    return Disk::rename(from, to);
  }
  int flushFolder(const std::string& path) override {
    count();
    return Disk::flushFolder(path);
  }
  int left;
};

class SaveCrashTest : public StorageGame {};

// The process that gets killed. Runs only when the next test starts it.
TEST_F(SaveCrashTest, DISABLED_savingProcess) {
  folder = getenv("SAVE_CRASH_FOLDER");
  auto storage = open("save", "password");
  DeadlyDisk disk(std::stoi(getenv("SAVE_CRASH_AT")));
  for (int i = 1; i <= SAVES; ++i) {
    writeFile("begun", std::to_string(i));
    storage->set("a", i).set("text", std::string(5000, static_cast<char>('a' + i))).set("b", i).commit();
    settle(1);
  }
  util::Disk::replace(nullptr);
}

TEST_F(SaveCrashTest, KilledAtAnyFileOperationTheLastSaveOrTheOneBeforeLoads) {
  bool survived = false;
  int operation = 1;
  for (; !survived; ++operation) {
    ASSERT_LT(operation, 100);
    for (const char* file : {"st_save", "st_save.last"}) std::filesystem::remove(folder + file);
    const pid_t child = fork();
    if (child == 0) {
      setenv("SAVE_CRASH_FOLDER", folder.c_str(), 1);
      setenv("SAVE_CRASH_AT", std::to_string(operation).c_str(), 1);
      setenv("TMPDIR", folder.c_str(), 1);  // what the killed one leaves goes with the test's own folder
      freopen("/dev/null", "w", stdout);
      execl("/proc/self/exe", "tests", "--gtest_filter=SaveCrashTest.DISABLED_savingProcess",
            "--gtest_also_run_disabled_tests", nullptr);
      _exit(1);
    }
    int status = 0;
    ASSERT_EQ(waitpid(child, &status, 0), child);
    survived = WIFEXITED(status) && WEXITSTATUS(status) == 0;
    ASSERT_TRUE(survived || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) << status;

    const int begun = std::stoi(fileText("begun"));
    const auto storage = open("save", "password");
    const int loaded = storage->get("a", 0);
    EXPECT_TRUE(loaded == begun || loaded == begun - 1) << operation << ": " << loaded << " of " << begun;
    EXPECT_EQ(storage->get("b", 0), loaded);
    EXPECT_TRUE(game.errors.empty());
  }
  EXPECT_GT(operation, 6 * SAVES);
}

// A disk in memory that tells what may be left after a power cut: of names as many changes as have reached it, in
// their order; of a file nothing, a part or all of what was written since it was last flushed.
struct PowerlessDisk : util::Disk {
  struct File {
    std::string flushed, written;
  };
  using Names = std::map<std::string, int>;

  PowerlessDisk() { replace(this); }
  ~PowerlessDisk() override { replace(nullptr); }

  int create(const std::string& path) override {
    files.emplace_back();
    const int file = static_cast<int>(files.size()) - 1;
    return change([=](Names& names) { names[path] = file; }), file;
  }
  long write(int file, std::string_view data) override {
    const std::string_view part = data.substr(0, 7);
    files[file].written += part;
    check();
    return static_cast<long>(part.size());
  }
  int flush(int file) override {
    files[file].flushed = files[file].written;
    return check();
  }
  int close(int) override { return check(); }
  int rename(const std::string& from, const std::string& to) override {
    return change([=](Names& names) {
      names[to] = names[from];
      names.erase(from);
    });
  }
  int flushFolder(const std::string&) override {
    for (const auto& each : changes) each(flushedNames);
    changes.clear();
    return check();
  }

  int change(std::function<void(Names&)> what) {
    changes.push_back(std::move(what));
    return check();
  }
  int check() {
    Names names = flushedNames;
    for (size_t i = 0; i <= changes.size(); ++i) {
      if (i) changes[i - 1](names);
      auto found = names.find("save");
      if (found == names.end()) found = names.find("save.last");  // as a storage reads them
      if (found == names.end()) {
        left.insert("");
        continue;
      }
      const auto& [flushed, written] = files[found->second];
      left.insert({flushed, written, written.substr(0, (flushed.size() + written.size()) / 2)});
    }
    return 0;
  }

  std::vector<File> files;
  Names flushedNames;
  std::vector<std::function<void(Names&)>> changes;
  std::set<std::string> left;  // what "save" may hold after a cut at any moment
};

TEST(PowerCutTest, WhateverWasntFlushedTheLastSaveOrTheOneBeforeIsWhole) {
  PowerlessDisk disk;
  std::string before;
  for (const std::string text : {"the first save", "the second, which is longer", "the third"}) {
    disk.left.clear();
    util::BGTask::saveStorage("save", text, "save.last");
    EXPECT_EQ(disk.left, (std::set<std::string>{before, text}));
    before = text;
    disk.left.clear();
    disk.check();
    EXPECT_EQ(disk.left, std::set<std::string>{text}) << "a finished save must stay";
  }
}

}  // namespace
}  // namespace NativeComm::storage2
