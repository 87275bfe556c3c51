// An ordinary player on his way: no level may be a wall to him. `careers` prints his numbers (docs/levels.md).
#include "game/levels/Level.h"
#include "tests/play/Career.h"

TEST(Career, AnOrdinaryPlayerGetsThroughTheFirstAct) {
  Career career(3, {}, Game::Save::AsItIs);
  EXPECT_GT(career.learnControls(), 10);
  for (int i = 0; i < 5; ++i) {
    KTV::Level& level = *Career::campaign()[static_cast<size_t>(i)];
    const Career::Outcome outcome = career.play(level, 5);
    EXPECT_TRUE(outcome.fight.isWon) << level.name() << " after " << outcome.tries << " tries";
  }
  EXPECT_THAT(career.game.errors, testing::IsEmpty());
}

// He holds the key that aims by itself.
TEST(Career, WhoNeverMovesCantHoldAPlace) {
  using Skill = KTV::AutomaticPlayer::Skill;
  Career career(3, {.fire = Skill::Fire::HoldsKey, .feet = Skill::Feet::Stands, .gear = Skill::Gear::Never});
  for (KTV::Level* level : Career::campaign()) {
    if (level->name() == "worlds/Act4Level3" || level->name() == "worlds/Act5Level3") {
      EXPECT_FALSE(career.play(*level, 1).fight.isWon) << level->name();
    }
    career.skip(*level);
  }
}
