// How screens open, close and wait for each other, whatever comes in which order.

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "tests/ui/framework/RandomPlay.h"
#include "tests/ui/framework/ScreensGame.h"
#include "ui/framework/ScreenAnimated.h"
#include "ui/framework/ScreenManagerBase.h"

using namespace KTV;
using testing::ElementsAre;
using testing::IsEmpty;

namespace screens_test {

class Screen : public ScreenAnimated {
 public:
  void PerformBack() override { CloseSelf(); }
  void OnEnter(const std::any& data) override {
    ScreenAnimated::OnEnter(data);
    if (const auto* text = DataAs<std::string>(data)) entered = *text;
    if (entered == "nothing to show") CloseSelf();
    if (entered == "broken") throw std::runtime_error("no such card");
  }
  std::string entered;
};
class Manager : public ScreenManagerBase {};

void describe(engine::Type<Screen>& type) { type.base<ScreenAnimated>(); }
void describe(engine::Type<Manager>& type) { type.base<ScreenManagerBase>(); }
static engine::Registered<Screen> screenRegistered;
static engine::Registered<Manager> managerRegistered;

}  // namespace screens_test

namespace {

using screens_test::Screen;

class Screens : public testing::Test {
 protected:
  Screens() {
    object = &game.add(R"({ rect: {}, Canvas: {}, Manager: { uiInstance: '@screens/Main' }, in: {
      A: { use: 'ui/Screen', Screen: {}, in: { Shade: { rect: {}, Image: { color: '#00000080' } },
          One: { CanvasGroup: {} }, Two: { CanvasGroup: {} } } },
      B: { use: 'ui/Screen', Screen: {}, in: { One: { rect: { top: -48, size: [100, 100] }, CanvasGroup: {} } } },
      C: { use: 'ui/Screen', Screen: {} },
      D: { use: 'ui/Screen', Screen: {}, in: { One: { CanvasGroup: {} }, Two: { CanvasGroup: {} }, Three: { CanvasGroup: {} } } },
      P: { use: 'ui/Screen', Screen: { isPopup: true }, in: { One: { CanvasGroup: {} } } },
      Q: { use: 'ui/Screen', Screen: { isPopup: true } } } })");
    manager = object->get<ScreenManagerBase>();
    screens = object->allInChildren<Screen>();
    const auto note = [this](const char* what) {
      return [this, what](ScreenBase* screen) { events.push_back(screen->object().name() + what); };
    };
    ScreenManagerBase::OnOpenScreenAnimationStarted.add(note(" opens"));
    ScreenManagerBase::OnOpenScreenAnimationEnded.add(note(" is open"));
    ScreenManagerBase::OnCloseScreenAnimationStarted.add(note(" closes"));
    ScreenManagerBase::OnCloseScreenAnimationEnded.add(note(" is closed"));
    game.frames(4);
  }
  ~Screens() override {
    for (auto* event :
         {&ScreenManagerBase::OnOpenScreenAnimationStarted, &ScreenManagerBase::OnOpenScreenAnimationEnded,
          &ScreenManagerBase::OnCloseScreenAnimationStarted, &ScreenManagerBase::OnCloseScreenAnimationEnded}) {
      event->clear();
    }
  }

  Screen& screen(const char* name) { return *object->find(name)->get<Screen>(); }
  void open(const char* name, bool animated = true, std::any data = {}) {
    manager->OpenScreen(&screen(name), std::move(data), animated);
  }
  void close(const char* name, bool animated = true) { manager->CloseScreen(&screen(name), animated); }
  std::string top() { return manager->GetScreenOnTop() ? manager->GetScreenOnTop()->object().name() : "none"; }

  ScreensGame game;
  engine::Object* object;
  ScreenManagerBase* manager;
  std::vector<Screen*> screens;
  std::vector<std::string> events;
};

}  // namespace

TEST_F(Screens, WaitForPopupsAndAnimations) {
  open("A");
  open("P");  // waits for A
  open("B");
  EXPECT_EQ(manager->EnqueuedScreensCount(), 2);
  game.pass(2);  // P came, and B waits for it
  EXPECT_EQ(top(), "P");
  EXPECT_FALSE(screen("A").IsInteractable());
  manager->ToggleScreen(&screen("P"), &screen("C"), {}, true);  // before B
  game.pass(2);
  EXPECT_THAT(events, ElementsAre("A opens", "A is open", "P opens", "P is open", "P closes", "P is closed", "C opens",
                                  "C is open", "B opens", "B is open"));
  EXPECT_EQ(manager->EnqueuedScreensCount(), 0);

  // Asked for while it was open: dropped, and what it waited for takes input again.
  open("P", false);
  open("B");
  close("P", false);
  EXPECT_EQ(top(), "B");
  EXPECT_TRUE(screen("B").IsInteractable());
  EXPECT_THAT(game.errors, ElementsAre("Screen B is already open"));
}

TEST_F(Screens, ComeInTheOrderInWhichTheyWereAskedFor) {
  open("P");
  open("B");
  open("C");
  game.pass(2);  // P has come, and both wait on
  close("P");
  game.pass(2);
  EXPECT_THAT(events, ElementsAre("P opens", "P is open", "P closes", "P is closed", "B opens", "B is open", "C opens",
                                  "C is open"));
}

TEST_F(Screens, DontMoveWhenToldSo) {
  engine::Image& shade = *screen("A").object().find("Shade")->get<engine::Image>();
  engine::CanvasGroup& part = *screen("A").object().find("Two")->get<engine::CanvasGroup>();
  open("A", false);
  EXPECT_THAT(events, ElementsAre("A opens", "A is open"));
  EXPECT_TRUE(screen("A").IsInteractable());
  EXPECT_EQ(part.alpha(), 1);
  EXPECT_EQ(part.rect().anchoredPosition(), engine::Vec2());
  EXPECT_NEAR(shade.alpha(), 0.5f, 0.01f);
  close("A", false);
  EXPECT_FALSE(screen("A").ScreenCanvas()->isEnabled());
}

TEST_F(Screens, LeaveTheOthersAloneWhenTheyFail) {
  open("A", false);
  open("B", true, std::string("nothing to show"));  // closes itself within its first step
  game.pass(1);
  EXPECT_EQ(top(), "A");
  EXPECT_TRUE(screen("A").IsInteractable());
  EXPECT_FALSE(screen("B").IsInteractable());
  EXPECT_THAT(game.errors, IsEmpty());

  open("C", true, std::string("broken"));
  open("D", true, 5);  // not what it understands
  game.pass(1);
  EXPECT_EQ(top(), "D");
  EXPECT_EQ(game.errors.size(), 2u);
  manager->GetScreenOnTop()->PerformBack();
  game.pass(1);
  EXPECT_EQ(top(), "C");
}

TEST_F(Screens, CloseAllWaitsForWhatMoves) {
  int calls = 0;
  open("A");
  open("B");
  EXPECT_TRUE(manager->CloseAllScreensAndClearQueue([&] { ++calls; }));
  EXPECT_FALSE(manager->CloseAllScreensAndClearQueue([&] { ++calls; }));
  EXPECT_EQ(calls, 0);
  game.pass(1);
  EXPECT_EQ(calls, 1);
  EXPECT_THAT(events, ElementsAre("A opens", "A is open", "A closes", "A is closed"));
  EXPECT_TRUE(manager->CloseAllScreensAndClearQueue([&] { ++calls; }));
  EXPECT_EQ(calls, 2);

  // No tap comes between.
  open("A", false);
  open("B", false);
  close("B");
  manager->CloseAllScreensAndClearQueue({});
  for (; manager->OpenScreensCount() > 0; game.frames()) EXPECT_FALSE(screen("A").IsInteractable());
}

TEST_F(Screens, ComeToRestWhateverHappens) {
  playAtRandom(*manager, {screens.begin(), screens.end()}, [this](int frames) { game.frames(frames); });
}
