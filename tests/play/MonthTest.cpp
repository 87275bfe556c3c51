// The first days with the game: they never run out of something worth doing, and the books balance. `careers --days`
// prints a whole month (docs/levels.md).
#include "tests/play/Month.h"

TEST(Month, HeAlwaysHasSomethingToDoAndGrows) {
  Month month(3);
  float strength = 0;
  int cards = 0;
  for (int i = 0; i < 2; ++i) {
    const Month::Day day = month.playDay();  // it also checks the books
    SCOPED_TRACE("day " + std::to_string(i + 1) + ": " + testing::PrintToString(day.did));
    EXPECT_EQ(day.did.count("nothing to do"), 0u);
    EXPECT_GE(day.minutes, day.wishedMinutes * 9 / 10);
    EXPECT_GE(day.damagePerSecond, strength);  // some evenings go into other cards
    EXPECT_GT(day.cardLevels, cards);
    strength = day.damagePerSecond;
    cards = day.cardLevels;
  }
  EXPECT_THAT(month.career.game.errors, testing::IsEmpty());
}
