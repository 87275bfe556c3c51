// What pointers reach, and what becomes of a press.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Type.h"
#include "engine/physics/Colliders.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchPads.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A screen whose buttons call it by name.
class Desk : public Component {
 public:
  std::vector<std::string> calls;
  void press() { calls.push_back("press"); }
  void choose(int number) { calls.push_back("choose " + std::to_string(number)); }
};
void describe(Type<Desk>& type) {
  type.method("press", &Desk::press);
  type.method("choose", &Desk::choose);
}
Registered<Desk> registered;

std::string nameAt(const UiGame& game, Vec2 pixel) {
  const Object* object = game.ui->events().objectAt(pixel);
  return object ? object->name() : "";
}

constexpr Vec2 MIDDLE{960, 540};

}  // namespace

TEST(UiTouches, ReachTheUppermostThingThatTakesThem) {
  UiGame game;
  Object& low = game.show(
      "Low: { rect: { size: [800, 800] }, Image: {}, in: { Child: { rect: { size: [400, 400] }, Image: {} } } }");
  Object& high = game.show(R"(High: { rect: { size: [200, 200] }, CanvasGroup: {}, in: {
      Nested: { rect: {}, Canvas: {}, in: { Face: { rect: {}, Image: {} } } } } })");
  const auto at = [&] { return nameAt(game, MIDDLE); };
  EXPECT_EQ(at(), "Face");
  EXPECT_EQ(nameAt(game, MIDDLE + Vec2{80, 0}), "Child");  // pixels; a unit is half of one
  EXPECT_EQ(nameAt(game, MIDDLE + Vec2{150, 0}), "Low");
  EXPECT_EQ(nameAt(game, MIDDLE + Vec2{300, 0}), "");

  low.get<Canvas>()->setOrder(1);
  EXPECT_EQ(at(), "Child");
  low.get<Canvas>()->setOrder(0);

  Canvas& nested = *high.find("Nested")->get<Canvas>();
  auto& group = *high.find("High")->get<CanvasGroup>();
  Image& face = *high.find("Face")->get<Image>();
  const struct {
    const char* what;
    std::function<void(bool on)> change;
  } cases[] = {{"the graphic", [&](bool on) { face.setTouchable(on); }},
               {"its component", [&](bool on) { face.setEnabled(on); }},
               {"its object", [&](bool on) { face.object().setActive(on); }},
               {"its canvas's switch", [&](bool on) { nested.setTouchable(on); }},
               {"its canvas", [&](bool on) { nested.setEnabled(on); }},
               {"the canvas above", [&](bool on) { high.get<Canvas>()->setEnabled(on); }},
               {"the group", [&](bool on) { group.setBlocksTouches(on); }}};
  for (const auto& each : cases) {
    each.change(false);
    EXPECT_EQ(at(), "Child") << each.what;
    each.change(true);
    EXPECT_EQ(at(), "Face") << each.what;
  }
  high.get<Canvas>()->setTouchable(false);  // the nested one has its own switch
  EXPECT_EQ(at(), "Face");
  group.setInteractable(false);  // can't be used, but still shields what is behind it
  group.setAlpha(0);
  EXPECT_EQ(at(), "Face");

  nested.setOwnOrder(true);
  nested.setOrder(-1);
  EXPECT_EQ(at(), "Child");
  high.find("High")->add<RectMask>();
  nested.setOrder(1);
  EXPECT_EQ(at(), "Face");
  high.find("High")->get<UiRect>()->setAnchoredPosition({150, 0});
  high.find("Face")->get<UiRect>()->setAnchoredPosition({-150, 0});  // outside the mask now
  EXPECT_EQ(at(), "Child");
}

TEST(UiTouches, BecomeClicksOnlyWhenTheyStay) {
  UiGame game;
  Object& screen = game.show(R"(Desk: { rect: {}, Desk: {}, CanvasGroup: {}, in: {
      One: { use: 'ui/GreenButton', click: 'press' },
      Two: { use: 'ui/QuietButton', rect: { y: 300 }, click: ['choose', 3] } } })");
  Desk& desk = *screen.find("Desk")->get<Desk>();
  Button& one = *screen.find("One")->get<Button>();
  const Vec2 here = game.pixelOf(one.rect()), there = game.pixelOf(*screen.find("Two")->get<UiRect>());
  const auto calls = [&] { return std::exchange(desk.calls, {}); };

  game.tap(here);
  game.tap(there);
  EXPECT_THAT(calls(), ElementsAre("press", "choose 3"));

  // Pressed, it shows; its face follows the plate down.
  const UiRect& face = *screen.find("One/Face")->get<UiRect>();
  const float rest = face.anchoredPosition().y;
  game.input->touchDown(1, here);
  game.frames();
  EXPECT_EQ(one.state(), Selectable::State::Pressed);
  EXPECT_EQ(one.get<Image>()->picture()->name(), "ui/button_green_pressed");
  EXPECT_EQ(face.anchoredPosition().y, rest - 12);
  game.input->touchMove(1, here + Vec2{0, 200});  // lifted elsewhere
  game.frames();
  EXPECT_EQ(one.state(), Selectable::State::Normal);
  game.input->touchUp(1);
  game.frames();
  EXPECT_THAT(calls(), IsEmpty());
  EXPECT_EQ(face.anchoredPosition().y, rest);

  game.frames(36);
  game.input->touchDown(1, here);
  game.input->touchDown(2, there);  // two fingers, two buttons
  game.input->touchUp(2);
  game.input->touchUp(1);
  game.frames();
  EXPECT_THAT(calls(), ElementsAre("choose 3", "press"));

  const Vec2 rim = here + Vec2{one.seenAt().width / 2 - 3, 0};
  const struct {
    const char* where;
    float lifted, moved;  // the finger in pixels, the button in units
    size_t clicks;
  } releases[] = {{"on the rim", 0, 0, 1}, {"beside it", 40, 0, 0}, {"while its list moves on", 0, 900, 1}};
  for (const auto& each : releases) {
    game.frames(36);
    game.input->touchDown(1, rim);
    game.frames();
    one.object().setScale(0.9f);  // it shrinks under the finger
    one.rect().setAnchoredX(each.moved);
    game.input->touchMove(1, rim + Vec2{each.lifted, 0});
    game.input->touchUp(1);
    game.frames();
    one.object().setScale(1);
    one.rect().setAnchoredX(0);
    EXPECT_EQ(calls().size(), each.clicks) << each.where;
  }

  game.input->touchDown(1, here);
  game.input->touchCancel(1);
  game.frames();
  EXPECT_THAT(calls(), IsEmpty());

  screen.find("Desk")->get<CanvasGroup>()->setInteractable(false);
  game.tap(here);
  EXPECT_THAT(calls(), IsEmpty());
  EXPECT_EQ(one.state(), Selectable::State::Disabled);
  EXPECT_FLOAT_EQ(face.object().get<CanvasGroup>()->alpha(), 0.5f);
  auto& own = one.object().add<CanvasGroup>();  // lifted out of the dimmed screen
  own.setIgnoresParents(true);
  game.tap(here);
  EXPECT_THAT(calls(), ElementsAre("press"));
  EXPECT_FLOAT_EQ(face.object().get<CanvasGroup>()->alpha(), 1);

  own.setIgnoresParents(false);
  one.object().setParent(&screen);  // out of the group that forbids it
  game.tap(here);
  EXPECT_THAT(calls(), ElementsAre("press"));
  one.object().setParent(screen.find("Desk"));
  EXPECT_FALSE(one.isInteractable());

  // A press that the button doesn't live to see released.
  screen.find("Desk")->get<CanvasGroup>()->setInteractable(true);
  one.clicked().add([&] { one.object().destroy(); });
  game.tap(here);
  game.tap(here);
  EXPECT_THAT(calls(), ElementsAre("press"));
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(UiTouches, TellWhoAsks) {
  UiGame game;
  Object& screen = game.show("Area: { rect: { size: [400, 400] }, Image: {}, EventTrigger: {} }");
  auto& trigger = *screen.find("Area")->get<EventTrigger>();
  std::string heard;
  const std::pair<EventTrigger::Kind, char> kinds[] = {{EventTrigger::Kind::Enter, 'e'},
                                                       {EventTrigger::Kind::Down, 'd'},
                                                       {EventTrigger::Kind::Up, 'u'},
                                                       {EventTrigger::Kind::Click, 'c'},
                                                       {EventTrigger::Kind::Exit, 'x'}};
  for (const auto& [kind, letter] : kinds)
    trigger.on(kind).add([&heard, letter = letter](PointerEvent&) { heard += letter; });
  game.tap(MIDDLE);
  EXPECT_EQ(std::exchange(heard, ""), "educx");
  game.input->mouseMove(MIDDLE);
  game.input->mouseButton(MouseButton::Left, true);
  game.input->mouseMove({0, 0});
  game.input->mouseButton(MouseButton::Left, false);
  game.frames();
  EXPECT_EQ(heard, "edxu");
}

TEST(UiTouches, PressThingsOfTheLevelBehindTheInterface) {
  UiGame game;
  auto& camera = Object::create("Camera").add<Camera>();
  camera.object().setPosition({20, 0, -10});
  Object& island = Object::create("Island");
  island.setPosition({20, 0});
  Object& rock = Object::create("Rock");  // nearer, but it doesn't listen
  rock.setPosition({20, 0});
  for (Object* each : {&island, &rock}) each->addChild("Shape").add<CircleCollider>().setRadius(1);
  int clicks = 0;
  island.add<EventTrigger>().on(EventTrigger::Kind::Click).add([&](PointerEvent& event) {
    ++clicks;
    EXPECT_NEAR(event.world().x, 20, 0.01f);
  });
  game.tap(MIDDLE);
  EXPECT_EQ(clicks, 1);
  game.tap(MIDDLE + Vec2{500, 0});
  Object& cover = game.show("Cover: { rect: { size: [100, 100] }, Image: {} }");
  game.tap(MIDDLE);
  EXPECT_EQ(clicks, 1);
  cover.destroy();
  game.tap(MIDDLE);
  EXPECT_EQ(clicks, 2);
}

TEST(UiTouches, MoveSticksAndHoldActions) {
  UiGame game;
  Object& screen =
      game.show(R"(Aim: { use: 'ui/Joystick', Joystick: { stick: 'aim' }, rect: { x: -600, size: [1200, 1200] } },
      Jump: { use: 'ui/ActionButton', ActionButton: { button: 'jump' }, rect: { x: 600 } })");
  Joystick& aim = *screen.find("Aim")->get<Joystick>();
  const UiRect& knob = *screen.find("Knob")->get<UiRect>();
  const Vec2 rest = game.pixelOf(aim.base());
  const Vec2 thumb = rest + Vec2{-180, 200};  // far off the stick, which comes to it
  const auto pushed = [&] { return game.input->axis("Horizontal Right"); };
  game.drag(thumb, {14, 0});  // it only rolls
  EXPECT_EQ(pushed(), 0);
  EXPECT_NEAR(distance(game.pixelOf(aim.base()), thumb), 0, 0.5f);
  game.input->touchMove(0, thumb + Vec2{51, 0});  // half of the radius
  game.frames();
  EXPECT_NEAR(pushed(), 0.5f, 0.01f);
  EXPECT_NEAR(knob.anchoredPosition().x, 102, 0.5f);
  game.input->touchDown(1, game.pixelOf(*screen.find("Jump")->get<UiRect>()));
  game.frames(2);
  EXPECT_TRUE(game.input->isHeld("Jump"));
  screen.find("Jump")->setActive(false);
  game.frames(2);
  EXPECT_FALSE(game.input->isHeld("Jump"));

  aim.stick().setPointerId(Pointer::NONE);  // the level has begun anew, and his thumb still lies there
  game.frames(2);
  EXPECT_EQ(pushed(), 0);
  game.input->touchMove(0, thumb);
  game.frames(2);
  EXPECT_NEAR(pushed(), -0.5f, 0.01f);
  game.input->touchUp(0);
  game.frames(2);
  EXPECT_EQ(pushed(), 0);
  EXPECT_NEAR(distance(game.pixelOf(aim.base()), rest), 0, 0.5f);
}

TEST(UiTouches, CountForSticksThatAppearBelowThem) {
  UiGame game;
  Object& screen = game.show(R"(Aim: { use: 'ui/Joystick', Joystick: { stick: 'aim' }, rect: { size: [1200, 1200] } },
      Cover: { use: 'ui/GreenButton', rect: { size: [900, 900] } })");
  Object& aim = *screen.find("Aim");
  Button& cover = *screen.find("Cover")->get<Button>();
  int clicks = 0;
  cover.clicked().add([&] { ++clicks; });
  game.input->touchDown(0, MIDDLE);
  game.input->touchDown(1, {0, 0});  // on nothing at all
  game.frames(3);
  EXPECT_FALSE(aim.get<Joystick>()->stick().hasPointer());  // the button has it
  cover.object().setActive(false);
  game.frames(2);
  EXPECT_EQ(aim.get<Joystick>()->stick().pointerId(), 0);
  game.input->touchMove(0, MIDDLE + Vec2{102, 0});
  game.frames();
  EXPECT_NEAR(game.input->axis("Horizontal Right"), 1, 0.01f);
  cover.object().setActive(true);
  game.input->touchMove(0, MIDDLE);
  game.input->touchUp(0);
  game.frames();
  EXPECT_EQ(clicks, 0);
}

TEST(UiTouches, ByAFingerReachSmallButtonsNearBy) {
  UiGame game;
  Object& screen = game.show(R"(List: { use: 'ui/ScrollList', rect: { size: [3000, 2000] } },
      Back: { use: 'ui/RoundButton', rect: { size: [144, 144] } }, Next: { use: 'ui/RoundButton', rect: { x: 200, size: [144, 144] } },
      Cover: { rect: { y: -130, size: [100, 100] }, picture: 'ui/panel', Button: {} })");
  const struct {
    float x, y;  // units from the middle of the first button
    const char* name;
  } cases[] = {{-115, 0, "Back"}, {-130, 0, "List"}, {0, 115, "Back"},
               {95, 0, "Back"},   {105, 0, "Next"},  {0, -90, "Cover"}};
  game.frames();
  std::string pressed;
  for (const char* name : {"Back", "Next", "Cover"}) {
    screen.find(name)->get<Button>()->clicked().add([&pressed, name] { pressed = name; });
  }
  for (const auto& each : cases) {
    pressed = "List";
    game.tap(MIDDLE + Vec2{each.x, each.y} / 2);
    EXPECT_EQ(pressed, each.name) << each.x << ", " << each.y;
  }
  screen.find("Back")->get<Button>()->setInteractable(false);
  game.input->mouseMove(MIDDLE + Vec2{95, 0} / 2);  // a mouse points exactly
  game.input->mouseButton(MouseButton::Left, true);
  game.input->mouseButton(MouseButton::Left, false);
  pressed = "";
  game.frames();
  EXPECT_EQ(pressed, "");
}

TEST(UiTouches, TwiceMeanOneThing) {
  UiGame game;
  Object& screen = game.show(R"(Road: { use: 'ui/GreenButton', active: false }, Back: { use: 'ui/GreenButton' },
      Far: { use: 'ui/GreenButton', rect: { y: 600 } })");
  std::string heard;
  Object& back = *screen.find("Back");
  back.get<Button>()->clicked().add([&] { heard += "back "; });
  screen.find("Road")->get<Button>()->clicked().add([&] { heard += "road "; });
  screen.find("Far")->get<Button>()->clicked().add([&] { heard += "far "; });
  const auto tap = [&](Vec2 pixel, float secondsBefore) {
    game.frames(static_cast<int>(secondsBefore * 60));
    game.input->touchDown(0, pixel);
    game.frames(3);
    game.input->touchUp(0);
    game.frames();
  };
  tap(MIDDLE, 1);
  tap(MIDDLE + Vec2{20, 5}, 0.1f);
  tap(MIDDLE + Vec2{0, 300}, 0.05f);  // another place is another thing
  EXPECT_EQ(std::exchange(heard, ""), "back far ");
  tap(MIDDLE, 0.4f);
  tap(MIDDLE, 0.4f);
  EXPECT_EQ(std::exchange(heard, ""), "back back ");
  back.setActive(false);
  screen.find("Road")->setActive(true);  // has come where the button was
  tap(MIDDLE, 0.45f);
  EXPECT_EQ(heard, "");
  tap(MIDDLE, 0.7f);
  EXPECT_EQ(heard, "road ");
}

TEST(UiTouches, SetTogglesAndSliders) {
  UiGame game;
  Object& screen = game.show("Mute: { use: 'ui/Toggle', text: 'Mute' }, Aim: { use: 'ui/Slider', rect: { y: 400 } }");
  auto& mute = *screen.find("Mute")->get<Toggle>();
  std::vector<std::string> heard;
  mute.changed().add([&](bool on) { heard.push_back(on ? "on" : "off"); });
  game.tap(game.pixelOf(mute.rect()));
  EXPECT_TRUE(screen.find("Mark")->isActive());
  game.tap(game.pixelOf(mute.rect()));
  mute.showOn(true);
  EXPECT_THAT(heard, ElementsAre("on", "off"));

  auto& aim = *screen.find("Aim")->get<Slider>();
  aim.setRange(10, 20);
  game.drag(game.pixelOf(aim.rect()), {1000, 300});
  EXPECT_EQ(aim.value(), 20);
  game.input->touchUp(0);
  game.tap(game.pixelOf(aim.rect()));
  EXPECT_NEAR(aim.value(), 15, 0.01f);
  EXPECT_NEAR(game.pixelOf(*screen.find("Knob")->get<UiRect>()).x, 960, 1);
}

namespace {

constexpr const char* LIST = R"(List: { use: 'ui/ScrollList', rect: { size: [1000, 1000] }, in: { Content: { in: {
    One: { use: 'ui/QuietButton', rect: { size: [900, 576] } }, Two: { rect: { size: [900, 576] } },
    Three: { rect: { size: [900, 576] } }, Four: { rect: { size: [900, 600] } } } } } })";

}  // namespace

TEST(UiScrolling, FollowsTheFingerAndGlidesOn) {
  UiGame game;
  Object& screen = game.show(LIST);  // 2400 high with its gaps, 1400 hidden
  auto& list = *screen.find("List")->get<ScrollRect>();
  int presses = 0, changes = 0;
  screen.find("One")->get<Button>()->clicked().add([&] { ++presses; });
  game.frames(2);
  list.changed().add([&](Vec2) { ++changes; });
  EXPECT_EQ(list.verticalNormalizedPosition(), 1);

  game.drag(MIDDLE, {0, 350}, 20);                              // on a button: the drag takes the press away from it
  EXPECT_NEAR(list.verticalNormalizedPosition(), 0.5f, 0.03f);  // less the way that made it a drag
  EXPECT_TRUE(list.isDragged());
  EXPECT_GE(changes, 18);
  game.input->touchUp(0);
  game.frames();
  EXPECT_EQ(presses, 0);
  const float released = list.verticalNormalizedPosition();
  game.frames(10);
  EXPECT_LT(list.verticalNormalizedPosition(), released);  // still moving
  for (const char* name : {"Two", "Three"}) {
    screen.find(name)->add<Image>();
    screen.find(name)->add<Button>().clicked().add([&] { ++presses; });
  }
  game.input->touchDown(0, MIDDLE);
  game.frames(2);
  game.input->touchUp(0);
  game.frames(2);
  EXPECT_EQ(presses, 0);  // that finger only stopped it
  game.tap(MIDDLE);
  EXPECT_EQ(presses, 1);
  game.frames(300);
  const float rested = list.verticalNormalizedPosition();
  game.frames(10);
  EXPECT_EQ(list.verticalNormalizedPosition(), rested);

  // Beyond the end it gives way less and less, and springs back.
  list.setVerticalNormalizedPosition(0);
  game.drag(MIDDLE, {0, 400}, 20);
  const float pulled = -list.verticalNormalizedPosition() * 1400;
  EXPECT_GT(pulled, 100);
  EXPECT_LT(pulled, 500);  // the finger went 800 units
  game.input->touchUp(0);
  game.frames(120);
  EXPECT_NEAR(list.verticalNormalizedPosition(), 0, 0.001f);

  list.setVerticalNormalizedPosition(1);
  game.input->mouseMove(MIDDLE);
  game.input->mouseScroll({0, -1});
  game.frames();
  EXPECT_NEAR(list.verticalNormalizedPosition(), 1 - 168.0f / 1400, 0.001f);

  // Content that fits stays where it is.
  for (const char* name : {"Two", "Three", "Four"}) screen.find(name)->setActive(false);
  game.frames(120);
  game.drag(MIDDLE, {0, 300});
  game.input->touchUp(0);
  game.frames(120);
  const Rect top = screen.find("One")->get<UiRect>()->worldRect();
  EXPECT_NEAR(top.max().y, 500, 0.5f);
}

TEST(UiScrolling, GoesToTheListThatMovesThatWay) {
  UiGame game;
  Object& screen = game.show(R"(Shelf: { rect: { size: [1000, 1000] }, Image: {},
      ScrollRect: { content: '#Row', horizontal: true, vertical: false },
      in: { Row: { rect: { left: 0, size: [3000, 1000], pivot: [0, 0.5] }, in: { Part: { rect: { left: 0, width: 1000 }, in: {)" +
                             std::string(LIST) + "} } } } } }");
  auto& shelf = *screen.find("Shelf")->get<ScrollRect>();
  auto& list = *screen.find("List")->get<ScrollRect>();
  game.frames(2);
  game.drag(MIDDLE, {-100, 20});
  EXPECT_TRUE(shelf.isDragged() && !list.isDragged());
  EXPECT_NEAR(shelf.horizontalNormalizedPosition(), 0.1f, 0.011f);
  game.input->touchUp(0);
  game.frames();
  shelf.setHorizontalNormalizedPosition(0);
  game.drag(MIDDLE, {20, 100});
  EXPECT_TRUE(!shelf.isDragged() && list.isDragged());
}
