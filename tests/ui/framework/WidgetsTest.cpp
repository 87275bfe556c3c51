// Counters and flights: whoever waits for them hears once, or never if it was taken back.

#include "engine/core/Assets.h"
#include "engine/render/Material.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/ui/framework/ScreensGame.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/ClickController.h"
#include "ui/framework/widgets/DotMaterialsFactory.h"
#include "ui/framework/widgets/PlayerStatsProgressBar.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"
#include "ui/framework/widgets/ScrollView.h"
#include "ui/framework/widgets/ToastController.h"
#include "ui/framework/widgets/UIDotColorImagesContainer.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/framework/widgets/UIScrollViewTabsPanel.h"
#include "ui/framework/widgets/UIXpBar.h"

using namespace KTV;

// Follows one label through counts that run out, are replaced, are overruled by an instant value
// or lose their audience. The label and GetAmount are what is compared; the calls that animate
// return how long the count will take.
TEST(Widgets, CountToTheirAmount) {
  ScreensGame game;
  engine::Object& object = game.add(
      "{ rect: {}, Canvas: {}, in: { Count: { rect: {}, Label: {}, NumberAnimator: { defaultAmount: 7 } } } }");
  auto& number = *object.getInChildren<NumberAnimator>();
  const auto text = [&] { return object.getInChildren<engine::Label>()->text(); };
  EXPECT_EQ(text(), "7");

  // Beyond 16,777,216 a float holds only even numbers here, so 20,000,001 would become 20,000,000
  // and the 1 added below would be lost as well. The final 20,000,002 proves that amounts are kept
  // exactly.
  EXPECT_EQ(number.SetNumberAnimated(20'000'001, "", " gold", 1), 1);  // more than a float can tell apart
  game.pass(0.5f);
  EXPECT_EQ(number.AddNumberAnimated(1, "", " gold"), NumberAnimator::ANIMATION_DURATION);  // anew from the settled 7
  game.frames();
  // A shorter text means that the count still stands below ten million shortly after its new
  // start.
  EXPECT_LT(text().size(), std::string("10,000,000 gold").size());
  game.pass(0.6f);
  EXPECT_EQ(text(), "20,000,002 gold");

  number.SetNumberAnimated(100);
  number.SetNumberInstant(5);  // the count is forgotten, not added later
  EXPECT_EQ(number.GetAmount(), 5);
  number.SetNumberAnimated(50);
  // Switched off in mid-count, the number holds its target of 50, not the value the count had come
  // to.
  object.setActive(false);
  EXPECT_EQ(number.GetAmount(), 50);
  EXPECT_EQ(number.SetNumberAnimated(60), 0);  // unseen: at once
  EXPECT_EQ(text(), "60");
}

// Sends one coin on five flights numbered 1 to 5 and collects the numbers of those that answer.
// The order in the list shows when each answer came, and a missing number shows a flight that was
// taken back.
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
    // The number is captured by value because the answer may come long after fly has returned.
    mover.StartMovingWithEndPos(
        to, [&, number] { arrived.push_back(number); }, false, 1);
  };

  fly(1);
  game.pass(0.35f);
  // The way is 1000 units straight up, so any shift in x comes from the arc: about 200 units, a
  // fifth of the way's length.
  EXPECT_NEAR(coin.worldPosition().x - from.x, 200, 15);  // to the right of its way
  fly(2);                                                 // busy: answered at once
  EXPECT_THAT(arrived, testing::ElementsAre(2));
  game.pass(0.4f);
  EXPECT_THAT(arrived, testing::ElementsAre(2, 1));
  EXPECT_NEAR(coin.worldPosition().y, to.y, 60);

  fly(3);
  game.pass(0.1f);
  // Taking a flight back drops its answer, so 3 is missing from the list, and it leaves the mover
  // free for flight 4.
  mover.CancelOnExit();
  game.pass(1);
  fly(4);
  game.pass(0.1f);
  // Unlike a cancelled flight, one that is hidden still answers: 4 is told when the coin goes
  // inactive, and 5, asked for while it is inactive, is told as well.
  coin.setActive(false);  // nobody sees it any more
  fly(5);
  EXPECT_THAT(arrived, testing::ElementsAre(2, 1, 4, 5));
  EXPECT_FALSE(mover.IsAnimationRunning());
}

// Whatever ends a pooled flight, the next one finds it in its pool.
TEST(Widgets, PooledFlightsComeHome) {
  ScreensGame game;
  engine::Object::create("Pools").add<PoolManager>();
  engine::Object& canvas = game.add("{ rect: {}, Canvas: {}, in: { Panel: { rect: {} } } }");
  engine::Object& panel = *canvas.find("Panel");
  const char* kinds[] = {"UIGraphParticleMover", "UIReusableGraphParticleMover"};
  for (const std::string kind : kinds) {
    // The game keeps the template for as long as it runs. The reference below is to the object
    // itself and not to the entry in the list, so it stays good when the next kind is added.
    game.templates.push_back(
        engine::Template::read("{ rect: { size: [10, 10] }, CanvasGroup: {}, ParticleSystem: {}, " + kind +
                                   ": { moveObj: '#', persistant: false } }",
                               kind));
    const engine::Object& original = *game.templates.back();
    const auto fly = [&](Action onComplete) -> engine::Object& {
      engine::Object& coin = PoolManager::Spawn(original, &panel);
      // The same string was given to Template::read as the name, and the pool is asked for by the
      // name of the original.
      coin.setName(kind);
      if (auto* mover = coin.get<UIGraphParticleMover>()) {
        // This mover is sent home by its user: the answer counts first and then calls
        // CancelOnExit. The reusable one below gets the bare callback and has to go home by
        // itself.
        mover->StartMovingWithEndPos(
            {0, 1000}, [mover, onComplete] { onComplete(), mover->CancelOnExit(); }, false, 1);
      } else {
        coin.get<UIReusableGraphParticleMover>()->StartMovingWithEndPos({0, 1000}, std::move(onComplete), false, 1);
      }
      return coin;
    };
    int arrived = 0;
    const auto count = [&] { ++arrived; };
    const auto expectHome = [&](const char* when) {
      EXPECT_EQ(PoolManager::GetActivePoolSize(original.name()), 0) << kind << " " << when;
    };
    fly(count);
    game.pass(5);
    EXPECT_EQ(arrived, 1) << kind;
    expectHome("after its arrival");
    fly(count);
    game.pass(0.9f);  // its last particles are still there
    // The coin hangs under the panel and is hidden with it. The flight must count as arrived,
    // once, and the coin must be back in its pool although its particles never ran out.
    panel.setActive(false);
    game.pass(1);
    panel.setActive(true);
    EXPECT_EQ(arrived, 2) << kind;
    expectHome("when nobody sees it any more");
  }
}

// One that is cut off by the next says nothing and gives its material back.
TEST(Widgets, GroupsFlashWithMaterialsOfTheirOwn) {
  ScreensGame game;
  // The dot rests at scale 2, not 1, so the test can see that a flash starts from the dot's own
  // scale and returns to it.
  const std::string group =
      "{ rect: {}, UIDotColorImagesContainer: {}, in: { Dot: { Image: {}, scale: 2, UIDotColorImage: {} } } }";
  engine::Object& object = game.add("{ rect: {}, Canvas: {}, in: { A: " + group + ", B: " + group + " } }");
  const auto container = [&](const char* name) { return object.find(name)->get<UIDotColorImagesContainer>(); };
  const engine::Image &a = *object.find("A/Dot")->get<engine::Image>(),
                      &b = *object.find("B/Dot")->get<engine::Image>();
  const auto& factory = *engine::Assets::only<DotMaterialsFactory>();
  const int atFirst = factory.Free();
  std::string done;
  container("A")->Animate([&] { done += "cut off"; }, false);
  game.pass(0.2f);
  // A starts again 0.2 seconds into its first flash, which must end without its answer: only "AB"
  // may be heard.
  container("A")->Animate([&] { done += "A"; }, false);
  container("B")->Animate([&] { done += "B"; }, true);
  game.pass(0.25f);
  EXPECT_NEAR(a.object().scale().x, 3, 0.1f);
  // B was started with true, which leaves the scale alone, while A with false grows from 2 to
  // about 3.
  EXPECT_EQ(b.object().scale().x, 2);
  ASSERT_NE(a.material(), b.material());
  EXPECT_NEAR(a.material()->number("_Mix"), 0.35f, 0.03f);
  game.pass(0.3f);
  EXPECT_EQ(done, "AB");
  EXPECT_EQ(a.object().scale().x, 2);
  EXPECT_EQ(a.material(), nullptr);
  // Three flashes leave two more free materials, not three: A's second flash uses what its first
  // gave back, and B needs one of its own because both run at the same time.
  EXPECT_EQ(factory.Free(), atFirst + 2);
}

// Watches the scale of the bar to tell whether it is calling. That takes a full bar, an open home
// screen and a reward image; the test removes them one at a time and expects the bar to stand
// still.
TEST(Widgets, AFullBarCallsForATapWhileTheHomeScreenIsOpen) {
  ScreensGame game;
  engine::Object& object = game.add("{ rect: {}, Canvas: {}, in: { Bar: { use: 'screens/Timeline' } } }");
  auto& bar = *object.getInChildren<PlayerStatsProgressBar>();
  const engine::Object& zoomed = bar.object();
  const auto moves = [&] {
    bool moved = false;
    // Runs all 100 frames even after a movement was seen, so a second call looks at a later
    // stretch of time. Two true results in a row show that the calling goes on and isn't a single
    // bounce.
    for (int i = 0; i < 100; ++i, game.frames()) moved |= zoomed.scale().x != 1;
    return moved;
  };
  bar.Initalize(99);
  bar.OnHomeScreenEnter();
  EXPECT_FALSE(moves());
  bar.UpdateBarAnimated(100);
  // Gives the bar time to fill up before the home screen is entered again.
  game.pass(0.4f);
  bar.OnHomeScreenEnter();
  EXPECT_TRUE(moves());
  EXPECT_TRUE(moves());
  bar.OnHomeScreenExit();
  EXPECT_FALSE(moves());
  EXPECT_EQ(object.find("Overlay")->get<engine::Image>()->alpha(), 0);
  bar.UpdateTargetImage(nullptr);  // no reward is left: nothing to tap for
  bar.OnHomeScreenEnter();
  EXPECT_FALSE(moves());
}

// Sets a bar to 0.4, then ranks up: the fill runs to 1 within half a second and is back at 0 after
// 1.2 more, with the scale at 1 again. Both callbacks raise the same counter, so 1 at the end
// means that just one of the two was told.
TEST(Widgets, ANewRankEmptiesItsBar) {
  ScreensGame game;
  engine::Object& object = game.add(R"({ rect: {}, Canvas: {}, in: { Bar: { rect: {}, UIXpBar: { xpFillImage: '#Fill' },
    UIDotColorImagesContainer: {}, UIOpenChestSummarySoundPanel: { changing: true }, in: {
      Fill: { Image: { kind: 'Filled' } }, Text: { rect: {}, Label: {}, NumberAnimator: { defaultAmount: 30 } } } } } })");
  auto& bar = *object.getInChildren<UIXpBar>();
  const engine::Image& fill = *object.find("Fill")->get<engine::Image>();
  int told = 0;
  EXPECT_FALSE(bar.FillWithPercentage(30, 1200, 0.4f, false, 0, [&] { ++told; }));
  EXPECT_EQ(fill.fillAmount(), 0.4f);
  bar.StartRankUpExperience([&] { ++told; });
  game.pass(0.5f);
  EXPECT_EQ(fill.fillAmount(), 1);
  game.pass(1.2f);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(fill.fillAmount(), 0);
  EXPECT_EQ(bar.object().scale().x, 1);
  // The 1,200 was handed over with FillWithPercentage and outlives the rank up; only the amount
  // before it starts again at 0.
  EXPECT_EQ(object.getInChildren<engine::Label>()->text(), "0 / 1,200");
}

// Takes one button through all four states in turn, so each look also has to replace the one
// before it, for instance when a locked button becomes usable again.
TEST(Widgets, LevelButtonsShowTheirState) {
  using State = LevelSelectButtonState;
  ScreensGame game;
  engine::Object& object = game.add("{ rect: {}, Canvas: {}, in: { Level: { use: 'ui/LevelButton' } } }");
  auto& button = *object.getInChildren<UILevelSelectButton>();
  const engine::Color text(0.5f, 0.5f, 0.5f), locked(0.1f, 0.2f, 0.3f);
  button.SetColors(text, locked);
  for (const State state : {State::Locked, State::UnlockedAndFocused, State::Unlocked, State::UnlockedAndIncomplete}) {
    button.Initialize(state, false, state == State::Locked, 6, 3);
    // The color is read only after this pause, when the label has reached the one of its new
    // state.
    game.pass(0.35f);
    const engine::Color shown = object.getInChildren<engine::Label>()->color();
    EXPECT_EQ(button.TweenButton()->isInteractable(), state != State::Locked);
    EXPECT_EQ(button.get<engine::Image>()->color() == locked, state == State::Locked);
    EXPECT_EQ(shown, state == State::UnlockedAndFocused ? engine::Color() : text);
  }
  // The button was given 6: it counts from 0 and shows the number from 1.
  EXPECT_EQ(object.getInChildren<engine::Label>()->text(), "7");
  EXPECT_THROW(button.UpdateState(static_cast<State>(4), 0), std::invalid_argument);
}

TEST(Widgets, FramesGrowWithTheirText) {
  ScreensGame game;
  // The frame is the text plus a margin of 10 on both sides, at least 60 and, where a parent
  // limits it, at most the room of 200 less the same margins. So 30 gives 50, raised to 60; 100
  // gives 120 with or without the limit; 500 gives 520, cut to 180.
  const struct {
    float text;
    const char* limit;
    float frame;
  } cases[] = {{30, "", 60},
               {100, "", 120},
               {100, "contstrainToParent: true, parentToConstraintTo: '#Room',", 120},
               {500, "contstrainToParent: true, parentToConstraintTo: '#Room',", 180}};
  for (const auto& each : cases) {
    engine::Object& object = game.add(
        "{ rect: {}, Canvas: {}, in: { Room: { rect: { size: [200, 100] }, in: { Frame: { rect: { size: [10, 10] }, "
        "in: "
        "{ Text: { rect: {x: 0, width: 10, height: 10}, Label: {}, LayoutElement: { preferredWidth: " +
        std::to_string(each.text) + " }, UIResizableButtonTextSizeFitter: { horizontal: 'Preferred', minWidth: 60, " +
        each.limit + " uiRectParent: '#Frame', horizontalMargin: 10 } } } } } } } }");
    game.frames(2);
    EXPECT_NEAR(engine::UiRect::of(*object.find("Frame")).width(), each.frame, 0.01f) << each.text << each.limit;
    // Only the text that was cut to fit has to shrink: 500 units don't go into the frame of 180,
    // so its label sizes itself.
    EXPECT_EQ(object.getInChildren<engine::Label>()->isAutoSize(), each.frame == 180);
  }
}

TEST(Widgets, ATurnedScreenIsToldOnce) {
  ScreensGame game;
  game.add("{ ScreenAspectChangeDetector: {} }");
  game.add("{ ScreenAspectChangeDetector: {} }");  // goes at once
  std::string heard;
  ScreenAspectChangeDetector::OnAspectChanged.add([&](float aspect) { heard += aspect > 1 ? "wide " : "high "; });
  ScreenAspectChangeDetector::OnOrientationChanged.add(
      [&](ScreenOrientation to) { heard += to == ScreenOrientation::Portrait ? "Portrait " : "Landscape "; });
  // The first size tells nothing. 1680 by 720 changes only the aspect: "wide". 720 by 1280 gives
  // "high Portrait". The square has an aspect of 1, which isn't above 1, so "high" again, and it
  // stays Portrait. The last size gives "wide Landscape".
  const std::pair<int, int> sizes[] = {{1280, 720}, {1680, 720}, {720, 1280}, {720, 720}, {1280, 720}};
  for (const auto& [width, height] : sizes) {
    engine::Renderer::get()->resize(width, height);
    game.frames(2);
  }
  // The events belong to the class and outlive the test, while the listeners write into a local
  // string, so they have to go before the test returns.
  ScreenAspectChangeDetector::OnAspectChanged.clear();
  ScreenAspectChangeDetector::OnOrientationChanged.clear();
  EXPECT_EQ(heard, "wide high Portrait high wide Landscape ");
}

// Each callback adds its own sign to one string, so both the number of calls and their order are
// compared. A series of taps gives one dot and one digit: a double tap is ".2", without a "1" for
// its first tap.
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
    // The pause closes a series. Without it the single tap and the two that follow would run
    // together.
    game.pass(0.5f);
  }
  EXPECT_EQ(heard, ".1.2.3.2");
}

// A long list with three sections: each tab leads to its own, and the lit tab follows the finger.
TEST(Widgets, TabsFollowTheList) {
  ScreensGame game;
  std::string sections, tabs, config;
  for (const char* name : {"A", "B", "C"}) {
    // Each piece ends with a comma, also the last one, which JSON5 allows in objects and lists.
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
    // The row is 3000 wide and the view 1000, which leaves 2000 to scroll. The sections start at
    // 0, 1000 and 2000, hence 0, 0.5 and 1. A tab lights up halfway between its section and the
    // one before, less 0.01: 0.25 becomes 0.24 and 0.75 becomes 0.74. The first has none before it
    // and gets -0.01.
    const float pinpoint[] = {0, 0.5f, 1}, highlight[] = {-0.01f, 0.24f, 0.74f};
    EXPECT_NEAR(panel.Tabs()[i].PinpointSectionPosition, pinpoint[i], 0.001f) << i;
    EXPECT_NEAR(panel.Tabs()[i].HighlightSectionWhenScrollingPosition, highlight[i], 0.001f) << i;
  }
  panel.Initialize(1);
  // No frame has passed since Initialize, so it jumps to its section, whereas the click below is
  // given a second to scroll.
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
  panel.Tabs()[0].btnTab->TweenButton()->clicked().raise();
  game.frames(3);
  panel.ScrollToSectionWithIndex(2);  // somebody comes between
  // 0.3 lies between 0.24 and 0.74, the stretch of B. EndsWith allows A to be lit still, but C,
  // which the last scroll was heading for, must not be.
  view.setHorizontalNormalizedPosition(0.3f);
  game.pass(0.3f);
  EXPECT_THAT(lit(), testing::EndsWith("TabB"));
}

// Both toasts share one object, so the second has to wait until the first has gone. The ids
// returned on opening tell them apart when one is to be hidden.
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
  // The toast of 1 second is still up after 1.9 and replaced by 2.6, so it stays longer than the
  // time it was given.
  game.pass(1.9f);
  EXPECT_EQ(text(), "one");
  game.pass(0.7f);
  EXPECT_EQ(text(), "two");
  // The id of a toast that is over must not touch the one shown now: "two" is still fully visible
  // a second later.
  toasts.ForceHideGenericToast(first);
  game.pass(1);
  EXPECT_EQ(toast.get<engine::CanvasGroup>()->alpha(), 1);
  // "two" was given 5 seconds and has had less than 2 so far, so only this call can be why it is
  // gone 0.6 seconds later.
  toasts.ForceHideGenericToast(second);
  game.pass(0.6f);
  EXPECT_FALSE(toast.isActiveSelf());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
