// Counters and flights: whoever waits for them hears once, or never if it was taken back.

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/ScreensGame.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/ClickController.h"
#include "ui/framework/widgets/ScrollView.h"
#include "ui/framework/widgets/ToastController.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"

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

TEST(Widgets, TellTapsApart) {
  ScreensGame game;
  engine::Object& object =
      game.add("{ rect: {}, Canvas: {}, in: { Area: { rect: {}, Image: {}, ClickController: {} } } }");
  auto& clicks = *object.getInChildren<ClickController>();
  std::string heard;
  clicks.onAtLeastOneClick.add([&] { heard += "."; });
  clicks.onSingleClick.add([&] { heard += "1"; });
  clicks.onDoubleClick.add([&] { heard += "2"; });
  clicks.onTripleClick.add([&] { heard += "3"; });
  game.frames(2);
  for (const int taps : {1, 2, 3, 2}) {
    for (int i = 0; i < taps; ++i) {
      engine::Input::get()->touchDown(0, {640, 360});
      game.frames(3);
      engine::Input::get()->touchUp(0);
      game.frames(3);
    }
    game.pass(0.5f);
  }
  EXPECT_EQ(heard, ".1.2.3.2");
}

// A long list with three sections: each tab leads to its own, and the lit tab follows the finger.
TEST(Widgets, TabsFollowTheList) {
  ScreensGame game;
  std::string sections, tabs, config;
  for (const char* name : {"A", "B", "C"}) {
    sections += std::string(name) + ": { rect: { size: [1000, 100] } }, ";
    tabs += std::string("Tab") + name +
            ": { rect: { size: [100, 100] }, Image: {}, Button: {}, UIScrollViewTabButton: " +
            "{ notificationIndicator: '#Dot' }, in: { Dot: { Image: {} } } }, ";
    config += std::string("{ btnTab: '#Tab") + name + "', panelInScrollView: '#" + name + "' }, ";
  }
  engine::Object& object = game.add(
      "{ rect: {}, Canvas: {}, in: { View: { rect: { size: [1000, 100] }, Image: {}, "
      "ScrollView: { content: '#Row', horizontal: true, vertical: false }, in: { Row: { rect: { size: [3000, 100] }, "
      "HorizontalLayout: { spacing: 0 }, in: {" +
      sections +
      "} } } }, Tabs: { rect: {}, HorizontalLayout: {}, "
      "UIScrollViewTabsPanel: { linkedScrollView: '#View', tabsConfig: [" +
      config + "] }, in: {" + tabs + "} } } }");
  auto& panel = *object.getInChildren<UIScrollViewTabsPanel>();
  auto& view = *object.getInChildren<ScrollView>();
  game.frames(2);
  panel.Refresh();
  for (size_t i = 0; i < 3; ++i) {
    const float pinpoint[] = {0, 0.5f, 1}, highlight[] = {-0.01f, 0.24f, 0.74f};
    EXPECT_NEAR(panel.Tabs()[i].PinpointSectionPosition, pinpoint[i], 0.001f) << i;
    EXPECT_NEAR(panel.Tabs()[i].HighlightSectionWhenScrollingPosition, highlight[i], 0.001f) << i;
  }
  panel.Initialize(1);
  EXPECT_NEAR(view.horizontalNormalizedPosition(), 0.5f, 0.001f);
  game.frames();
  panel.Tabs()[2].btnTab->TweenButton()->clicked().raise();
  game.pass(1);
  EXPECT_NEAR(view.horizontalNormalizedPosition(), 1, 0.001f);
  const auto lit = [&] {
    std::string result;
    for (const UIScrollViewTabConfig& tab : panel.Tabs()) {
      if (tab.btnTab->get<engine::Image>()->alpha() == 1) result += tab.btnTab->object().name();
    }
    return result;
  };
  view.setHorizontalNormalizedPosition(0.3f);
  game.pass(0.3f);
  EXPECT_THAT(lit(), testing::EndsWith("TabB"));
}

TEST(Widgets, ToastsWaitForEachOther) {
  ScreensGame game;
  engine::Object& object = game.add(R"({ rect: {}, Canvas: {}, ToastController: {}, in: { Toast: { active: false,
    rect: {}, CanvasGroup: {}, ToastGeneric: { interpolationCurve: [[0, 0], [1, 1]] }, in: { Text: { rect: {}, Label: {} } } } } })");
  auto& toasts = *ToastController::Instance();
  const engine::Object& toast = *object.find("Toast");
  const auto text = [&] { return toast.getInChildren<engine::Label>()->text(); };
  const auto first = toasts.OpenGenericToast("one", 1);
  const auto second = toasts.OpenGenericToast("two", 5);
  toasts.ForceHideGenericToast(second);  // not yet shown: no effect
  game.pass(1.9f);
  EXPECT_EQ(text(), "one");
  game.pass(0.7f);
  EXPECT_EQ(text(), "two");
  toasts.ForceHideGenericToast(first);
  game.pass(1);
  EXPECT_EQ(toast.get<engine::CanvasGroup>()->alpha(), 1);
  toasts.ForceHideGenericToast(second);
  game.pass(0.6f);
  EXPECT_FALSE(toast.isActiveSelf());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
