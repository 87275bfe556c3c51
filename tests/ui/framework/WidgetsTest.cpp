// Counters and flights: whoever waits for them hears once, or never if it was taken back.

#include "engine/ui/Label.h"
#include "tests/ui/framework/ScreensGame.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"

using namespace KTV;

TEST(Widgets, CountToTheirAmount) {
  ScreensGame game;
  engine::Object& object = game.add(
      "{ rect: {}, Canvas: {}, in: { Count: { rect: {}, Label: {}, NumberAnimator: { defaultAmount: 7 } } } }");
  auto& number = *object.getInChildren<NumberAnimator>();
  const auto text = [&] { return object.getInChildren<engine::Label>()->text(); };
  EXPECT_EQ(text(), "7");

  EXPECT_EQ(number.SetNumberAnimated(20'000'001, "", " gold", 1), 1);  // more than a float can tell apart
  game.pass(0.5f);
  EXPECT_EQ(number.AddNumberAnimated(1, "", " gold"), NumberAnimator::ANIMATION_DURATION);  // anew from the settled 7
  game.frames();
  EXPECT_LT(text().size(), std::string("10,000,000 gold").size());
  game.pass(0.6f);
  EXPECT_EQ(text(), "20,000,002 gold");

  number.SetNumberAnimated(100);
  number.SetNumberInstant(5);  // the count is forgotten, not added later
  EXPECT_EQ(number.GetAmount(), 5);
  number.SetNumberAnimated(50);
  object.setActive(false);
  EXPECT_EQ(number.GetAmount(), 50);
  EXPECT_EQ(number.SetNumberAnimated(60), 0);  // unseen: at once
  EXPECT_EQ(text(), "60");
}

TEST(Widgets, FliesInAnArcAndAnswersOnce) {
  ScreensGame game;
  engine::Object& object = game.add(R"({ rect: {}, Canvas: {}, in: {
    Coin: { rect: { size: [10, 10] }, UIGraphParticleMover: { moveObj: '#Coin', persistant: true } } } })");
  auto& mover = *object.getInChildren<UIGraphParticleMover>();
  engine::Object& coin = mover.object();
  const engine::Vec3 from = coin.worldPosition();
  const engine::Vec2 to = from.xy() + engine::Vec2{0, 1000};
  std::vector<int> arrived;
  const auto fly = [&](int number) {
    mover.StartMovingWithEndPos(
        to, [&, number] { arrived.push_back(number); }, false, 1);
  };

  fly(1);
  game.pass(0.35f);
  EXPECT_NEAR(coin.worldPosition().x - from.x, 200, 15);  // to the right of its way
  fly(2);                                                 // busy: answered at once
  EXPECT_THAT(arrived, testing::ElementsAre(2));
  game.pass(0.4f);
  EXPECT_THAT(arrived, testing::ElementsAre(2, 1));
  EXPECT_NEAR(coin.worldPosition().y, to.y, 60);

  fly(3);
  game.pass(0.1f);
  mover.CancelOnExit();
  game.pass(1);
  fly(4);
  game.pass(0.1f);
  coin.setActive(false);  // nobody sees it any more
  fly(5);
  EXPECT_THAT(arrived, testing::ElementsAre(2, 1, 4, 5));
  EXPECT_FALSE(mover.IsAnimationRunning());
}
