/*
 * Checks how loosely typed values become numbers, flags and dates, how device hardware is mapped
 * to a year class, and how market details are read and written as JSON. The date test takes over
 * the clock, which is shared by the whole process, and gives it back at the end.
 */
#include <gtest/gtest.h>

#include "NativeComm/util/Conv.h"
#include "NativeComm/util/DeviceYear.h"
#include "NativeComm/util/MarketInfo.h"
#include "base/Clock.h"

namespace NativeComm::util {
namespace {

TEST(ConvTest, NumbersOfAnyWidth) {
  // 2^32 + 1 does not fit 32 bits: the high part is cut off and 1 remains. A floating value beyond
  // the range, such as 1e300, ends at the limit instead.
  EXPECT_EQ(Conv::toInt(Json((int64_t{1} << 32) + 1)), 1);
  EXPECT_EQ(Conv::toInt(2.9), 2);
  EXPECT_EQ(Conv::toInt(-2.9f), -2);
  EXPECT_EQ(Conv::toInt(1e300), INT32_MAX);
  EXPECT_EQ(Conv::toLong(-2.9), -2);
  EXPECT_EQ(Conv::toDouble(7), 7.0);
  // The default stands in for an absent key only. A key that is there with null or another kind
  // throws, even though a default was given.
  const Json data = Json::object({{"n", nullptr}, {"s", "1"}, {"i", 3}});
  EXPECT_EQ(Conv::toInt(data, "i", 5), 3);
  EXPECT_EQ(Conv::toInt(data, "absent", 5), 5);
  EXPECT_EQ(Conv::toBool(data, "absent", true), true);
  EXPECT_THROW(Conv::toInt(data, "n", 5), base::JsonError);
  EXPECT_THROW(Conv::toInt(data, "s", 5), base::JsonError);
  EXPECT_THROW(Conv::toBool(data, "i", false), base::JsonError);
  EXPECT_THROW(Conv::toLong(Json(3)), base::JsonError);
}

TEST(ConvTest, Dates) {
  base::Clock::takeOver(0, 3600);
  // The offset of 3600 s is added on the way in: 1500 ms is 1.5 s and gives 3601.5. The way back
  // takes no offset off: 1.2345 gives 1234.
  EXPECT_EQ(Conv::s2DateTime(100), 3700);
  EXPECT_EQ(Conv::ms2DateTime(1500), 3601.5);
  EXPECT_EQ(Conv::dateTime2ts(1.2345), 1234);
  base::Clock::release();
}

TEST(DeviceYearTest, FromMemoryCoresAndClock) {
  using Class = DeviceYear::Class;
  // The rows sit on both sides of the limits: 3072 MB gives 2014, 3073 MB gives 2016. A clock of 0
  // is not treated as a slow one: 1536 MB at 1799 MHz gives 2012, at 0 it gives 2013. With 0 MB,
  // cores and clock decide alone.
  const std::pair<DeviceYear::Hardware, Class> cases[] = {
      {{768, 1, 0}, Class::Y_2009},     {{768, 2, 0}, Class::Y_2010},     {{1024, 4, 1500}, Class::Y_2012},
      {{1024, 2, 1500}, Class::Y_2011}, {{1024, 1, 1600}, Class::Y_2012}, {{1536, 1, 1799}, Class::Y_2012},
      {{1536, 1, 0}, Class::Y_2013},    {{2048, 1, 1}, Class::Y_2013},    {{3072, 8, 0}, Class::Y_2014},
      {{3073, 8, 0}, Class::Y_2016},    {{4096, 8, 2000}, Class::Y_2015}, {{4097, 8, 2000}, Class::Y_2016},
      {{0, 4, 1300}, Class::Y_2012},    {{0, 2, 2500}, Class::Y_2012},    {{0, 0, 0}, Class::Unknown},
      {{0, 0, 528}, Class::Y_2008},     {{0, 0, 2020}, Class::Y_2013},    {{0, 1, 0}, Class::Y_2008},
  };
  for (const auto& [hardware, year] : cases) {
    EXPECT_EQ(DeviceYear::categorizeByYear2016Method(hardware), year)
        << hardware.memoryMB << " " << hardware.cores << " " << hardware.clockSpeedMHz;
  }
  EXPECT_NE(DeviceYear::get(), Class::Unknown) << "this machine knows its memory";
}

TEST(MarketInfoTest, HoldsOnlyWhatIsSet) {
  Json data = Json::object();
  MarketInfo(MarketInfo::STORE_PLAY, "game").exportTo(data);
  EXPECT_EQ(base::writeJson(data), R"({"mt":2,"mp":"game"})");
  EXPECT_EQ(MarketInfo(base::parseJson(R"({"mt":2,"mw":"w"})")).marketWebId, "w");
  // A name without the "mt" key is refused, while "mp" and "mw" may each be missing.
  EXPECT_ANY_THROW(MarketInfo(Json::object({{"mp", "game"}})));
}

}  // namespace
}  // namespace NativeComm::util
