/*
 * Lets simulated time pass over a LongWait and checks through the log which waits it reports: one
 * shorter than ten seconds stays silent, and one that is over adds nothing more.
 */
#include <gmock/gmock.h>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/tween/Tweens.h"
#include "game/framework/scenes/LongWait.h"

using testing::ElementsAre;
using testing::HasSubstr;

TEST(LongWait, SaysWhatIsWaitedForEveryTenSecondsUntilItIsOver) {
  std::vector<std::string> lines;
  engine::App app({.content = base::gamePath("tests/content/none")});
  app.addSystem<engine::Tweens>();
  app.start();
  base::Log::mute(true);
  base::Log::listen([&](base::Log::Level, const std::string& line) { lines.push_back(line); });
  const auto pass = [&](int seconds) {
    for (int i = 0; i < seconds * 10; ++i) app.frame(0.1f);
  };
  {
    KTV::LongWait wait;
    wait.For("the hub");
    pass(8);
    wait.Over();
    wait.For("the hero");
    pass(8);
    wait.For("the hero");  // asked again in each frame, it goes on counting
    // 8 + 13 = 21 seconds under the same name pass the marks at 10 and 20, hence two lines; a
    // count begun anew would give one.
    pass(13);
    wait.Over();
    pass(20);
  }
  base::Log::listen(nullptr);
  base::Log::mute(false);
  EXPECT_THAT(lines, ElementsAre(HasSubstr("the hero"), HasSubstr("the hero")));
}
