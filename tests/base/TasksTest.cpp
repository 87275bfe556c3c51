#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <thread>
#include <vector>

#include "base/Log.h"
#include "base/Tasks.h"

namespace base {
namespace {

TEST(TasksTest, ResultsComeBackOnTheMainThreadAlsoAfterAnException) {
  const auto main = std::this_thread::get_id();
  int done = 0;
  Log::mute(true);
  for (int i = 0; i < 100; ++i) {
    Tasks::run(
        [&main, i] {
          EXPECT_NE(std::this_thread::get_id(), main);
          if (i % 10 == 0) throw std::runtime_error("broken task");
        },
        [&] {
          EXPECT_EQ(std::this_thread::get_id(), main);
          ++done;
        });
  }
  ASSERT_TRUE(Tasks::waitUntilIdle());
  EXPECT_EQ(done, 0);
  Tasks::onMain([&] { Tasks::onMain([&] { ++done; }); });
  Tasks::deliver();
  Log::mute(false);
  EXPECT_EQ(done, 101);
}

TEST(TasksTest, ALaneKeepsItsOrder) {
  std::vector<int> order;  // no lock: the lane runs one task at a time
  {
    Tasks::Lane lane;
    for (int i = 0; i < 1000; ++i) lane.run([&order, i] { order.push_back(i); });
  }
  ASSERT_EQ(order.size(), 1000u);
  EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
}

TEST(TasksTest, WaitingForIdleIsBounded) {
  std::atomic<bool> release = false;
  Tasks::run([&] {
    while (!release) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  });
  EXPECT_FALSE(Tasks::waitUntilIdle(0.02));
  release = true;
  EXPECT_TRUE(Tasks::waitUntilIdle());
}

}  // namespace
}  // namespace base
