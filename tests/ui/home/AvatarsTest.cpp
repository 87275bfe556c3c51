// Portraits of strangers, from a server that means no good.
#include <gmock/gmock.h>
#include <httplib.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "base/Tasks.h"
#include "engine/core/Files.h"
#include "engine/render/Pixels.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/home/avatars/BulkAvatarCache.h"
#include "ui/home/avatars/SingleAvatarCache.h"

using namespace KTV;
namespace fs = std::filesystem;

namespace {

std::string pictureOf(int width, int height) {
  const std::string file = testing::TempDir() + "portrait-" + std::to_string(getpid()) + ".png";
  engine::Pixels pixels(width, height);
  std::fill_n(pixels.data.get(), pixels.count(), 0xff4080c0);
  engine::writePng(pixels, file);
  std::string bytes = engine::readFile(file);
  fs::remove(file);
  return bytes;
}

class PortraitServer {
 public:
  PortraitServer() {
    const std::string small = pictureOf(60, 40), large = pictureOf(1800, 900);
    std::string lying = small;  // says that it is 65,576 pixels wide
    lying[17] = 1;
    serve("/face", small);
    serve("/large", large);
    serve("/lying", lying);
    serve("/cut", small.substr(0, small.size() / 2));
    serve("/endless", std::string(AvatarWebLoader::LONGEST_ANSWER + 1, 'x'));
    serve("/page", "<html>Sign in first</html>");
    server_.set_keep_alive_max_count(1);  // the end needn't wait
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~PortraitServer() {
    server_.stop();
    thread_.join();
  }
  std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

  std::atomic<int> requests = 0, atOnce = 0, mostAtOnce = 0;

 private:
  void serve(const std::string& path, const std::string& body) {
    server_.Get(path + ".*", [this, body](const httplib::Request&, httplib::Response& response) {
      ++requests;
      const int now = ++atOnce;
      if (now > mostAtOnce) mostAtOnce = now;
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // long enough to meet the others
      --atOnce;
      response.set_content(body, "image/png");
    });
  }
  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
};

class AvatarsTest : public testing::Test {
 protected:
  void rest() {
    for (int i = 0; i < 200 && waiting > 0; ++i) {
      base::Tasks::waitUntilIdle();
      game.frames();
    }
    ASSERT_EQ(waiting, 0);
  }
  Avatar load(const std::string& url, const std::string& key) {
    Avatar result;
    ++waiting;
    SingleAvatarCache::Instance()->LoadAvatar(url, key, [&](const std::string& answered, Avatar avatar) {
      EXPECT_EQ(answered, key);
      result = std::move(avatar);
      --waiting;
    });
    rest();
    return result;
  }
  fs::path folder() { return fs::path(AvatarWebLoader::GetUrlCachePath("x")).parent_path(); }
  size_t files() { return static_cast<size_t>(std::distance(fs::directory_iterator(folder()), {})); }

  HubGame game;
  PortraitServer server;
  int waiting = 0;
};

}  // namespace

TEST_F(AvatarsTest, AreKeptInMemoryAndOnDisk) {
  SingleAvatarCache& cache = *SingleAvatarCache::Instance();
  for (int i = 0; i <= 30; ++i) {
    const std::string number = std::to_string(i);
    EXPECT_TRUE(load(server.url("/face" + number), "p" + number));
  }
  EXPECT_EQ(server.requests, 31);
  EXPECT_FALSE(cache.InMemoryCache("p0")) << "the thirty-first took its place";
  EXPECT_TRUE(cache.InMemoryCache("p1"));
  EXPECT_TRUE(load(server.url("/face0"), "p0"));
  EXPECT_EQ(server.requests, 31) << "it lies on the disk";

  std::ofstream(AvatarWebLoader::GetUrlCachePath("p1")) << "cut off";  // by a full disk
  EXPECT_TRUE(load(server.url("/face1"), "p1"));
  EXPECT_EQ(server.requests, 32);
  EXPECT_EQ(load(server.url("/large"), "large")->size(), (engine::Vec2{225, 112}));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(AvatarsTest, TakeNoMoreThanTheirShare) {
  const std::string outside = game.folder() + "evil.png";
  for (const std::string& key : {std::string("../../evil"), std::string("/tmp/evil"), std::string(), std::string("a/b"),
                                 std::string(5000, 'x'), std::string("nul\0l", 5)}) {
    EXPECT_TRUE(load(server.url("/face"), key)) << key;
    EXPECT_EQ(fs::path(AvatarWebLoader::GetUrlCachePath(key)).parent_path(), folder()) << key;
  }
  EXPECT_FALSE(fs::exists(outside));
  EXPECT_EQ(files(), 6u);

  for (const char* path : {"/lying", "/cut", "/endless", "/page", "/missing"}) {
    EXPECT_FALSE(load(server.url(path), std::string("bad") + (path + 1))) << path;
  }
  EXPECT_FALSE(load("file:///etc/hostname", "badfile"));
  EXPECT_FALSE(load("http://127.0.0.1:1/", "badport"));
  EXPECT_EQ(files(), 6u);

  for (size_t i = 0; i < AvatarWebLoader::MOST_FILES; ++i) {
    const fs::path old = folder() / ("old" + std::to_string(i) + ".png");
    std::ofstream(old) << "x";
    fs::last_write_time(old, fs::file_time_type::clock::now() - std::chrono::hours(1));
  }
  EXPECT_TRUE(load(server.url("/face"), "one_more"));
  EXPECT_EQ(files(), AvatarWebLoader::MOST_FILES);
  EXPECT_TRUE(AvatarWebLoader::CheckUrlCachePath("one_more"));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(AvatarsTest, OfAListComeTogether) {
  std::vector<std::string> given;
  const auto take = [&](const AvatarsByKey& avatars) {
    for (const auto& [key, avatar] : avatars) given.push_back(key);
    --waiting;
  };
  waiting = 2;  // two lists at once share the way
  BulkAvatarCache& cache = *BulkAvatarCache::Instance();
  cache.LoadAvatars({{server.url("/face1"), "a"}, {server.url("/page"), "b"}, {server.url("/face2"), "c"}}, take);
  cache.LoadAvatars({{server.url("/face3"), "d"}, {server.url("/face4"), "e"}}, take);
  rest();
  EXPECT_THAT(given, testing::UnorderedElementsAre("a", "c", "d", "e"));
  EXPECT_LE(server.mostAtOnce, AvatarQueue::MOST_AT_ONCE);

  cache.LoadAvatars({{server.url("/face5"), "f"}}, [](const AvatarsByKey&) { ADD_FAILURE() << "called off"; });
  cache.CancelLoading();
  base::Tasks::waitUntilIdle();
  game.frames(3);
}
