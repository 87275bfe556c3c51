/*
 * Checks calendar conversion in both directions, ticks counted from the year 1, and the way a test
 * can take over the clocks. A takeover is process-wide and lasts until it is released, and the
 * steady clock must not run backwards across either step.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Clock.h"

namespace base {
namespace {

TEST(ClockTest, Calendar) {
  // The fraction is cut off, not rounded up to 12:00:00. Days of the year count from 1: 31 + 29 =
  // 60.
  const CalendarTime leapDay = Clock::calendar(1582977599.9);  // 2020-02-29 11:59:59
  EXPECT_EQ(leapDay.year, 2020);
  EXPECT_EQ(leapDay.month, 2);
  EXPECT_EQ(leapDay.day, 29);
  EXPECT_EQ(leapDay.hour, 11);
  EXPECT_EQ(leapDay.minute, 59);
  EXPECT_EQ(leapDay.second, 59);
  EXPECT_EQ(leapDay.dayOfYear, 60);
  EXPECT_EQ(Clock::calendar(-1).year, 1969);
  for (double seconds : {-86'400.0 * 365 * 100, -1.0, 0.0, 1582977599.0, 4102444799.0}) {
    EXPECT_EQ(Clock::secondsOf(Clock::calendar(seconds)), seconds);
  }
}

TEST(ClockTest, Ticks) {
  EXPECT_EQ(Clock::ticks(0), 621355968000000000);
  EXPECT_EQ(Clock::ticks(1577836800), 637134336000000000);  // 2020-01-01
  // A tick is 100 ns, so a quarter second adds 2,500,000.
  EXPECT_EQ(Clock::ticks(1577836800.25), 637134336002500000);
  EXPECT_EQ(Clock::ticks(-62135596800.0), 0);
}

TEST(ClockTest, ATestMovesBothClocksAndThePlayerOnlyTheWallClock) {
  const double before = Clock::steadySeconds();
  Clock::takeOver(1000, 3600);
  const double steady = Clock::steadySeconds();
  EXPECT_GE(steady, before);
  Clock::advance(50);
  EXPECT_EQ(Clock::unixSeconds(), 1050);
  EXPECT_EQ(Clock::localSeconds(), 4650);
  // Setting the wall clock leaves the steady one alone, so only the 50 s of advance() show there.
  Clock::setWall(7);
  EXPECT_EQ(Clock::unixSeconds(), 7);
  EXPECT_EQ(Clock::steadySeconds(), steady + 50);
  Clock::release();
  EXPECT_GE(Clock::steadySeconds(), steady + 50);
  EXPECT_GT(Clock::unixSeconds(), 1.7e9);
}

}  // namespace
}  // namespace base
