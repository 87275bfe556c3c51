#include <SDL.h>
#include <gmock/gmock.h>

#include "../core/TestGame.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/input/TouchControls.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/Renderer.h"

using engine::Device;
using engine::Input;
using engine::MouseButton;
using engine::Pointer;
using engine::Vec2;
using testing::ElementsAre;

namespace {

// Writes down what it hears, as "down 0 (10, 20)".
class Ear : public engine::PointerListener {
 public:
  bool onPointerDown(const Pointer& pointer) override { return note("down", pointer), takes; }
  void onPointerMove(const Pointer& pointer) override { note("move", pointer); }
  void onPointerUp(const Pointer& pointer) override { note("up", pointer); }
  void onPointerCancel(const Pointer& pointer) override {
    if (!pointer.isMouse()) note("cancel", pointer);
  }
  void onPointerScroll(const Pointer& pointer, Vec2) override { note("scroll", pointer); }

  std::vector<std::string> heard;
  bool takes = false;

 private:
  void note(const std::string& what, const Pointer& pointer) {
    heard.push_back(engine::format("{0} {1} ({2}, {3})", what, pointer.id, pointer.position.x, pointer.position.y));
  }
};

class InputTest : public testing::Test {
 protected:
  InputTest() {
    game.write("input.json5", R"({
      Move: ['-key a', 'key d', 'pad leftx', 'stick move x'], Jump: ['key space', 'touch jump'], Fire: ['mouse left'],
    })");
    input.setListener(&ear);
    game.app.start();
  }
  TestGame game;
  Input& input = game.app.addSystem<Input>(Input::Options{.devices = false, .dpi = 420});
  Ear ear;
};

TEST_F(InputTest, ActionsGoDownAndUpOnceAndAShortPressLastsAFrame) {
  input.key("Space", true);
  input.key("Space", false);
  input.key("a", true);
  game.frames(1);
  EXPECT_TRUE(input.isHeld("Jump") && input.wentDown("Jump") && !input.wentUp("Jump"));
  EXPECT_EQ(input.axis("Move"), -1);
  game.frames(1);
  EXPECT_TRUE(!input.isHeld("Jump") && !input.wentDown("Jump") && input.wentUp("Jump"));
  input.key("D", true);  // both ways at once cancel out
  game.frames(1);
  EXPECT_EQ(input.axis("Move"), 0);
  EXPECT_FALSE(input.wentUp("Jump"));
  input.releaseAll();
  game.frames(1);
  input.key("a", true);
  input.key("a", false);
  game.frames(1);
  EXPECT_EQ(input.axis("Move"), -1);
  input.gamepadAxis("leftx", 0.3f);
  game.frames(1);
  EXPECT_FLOAT_EQ(input.axis("Move"), 0.3f);

  EXPECT_FALSE(input.isHeld("Fly") || input.wentDown("Fly"));
  EXPECT_EQ(game.errors.size(), 1u);
}

TEST_F(InputTest, FingersAreKeptApart) {
  input.touchDown(70, {10, 20});
  input.touchDown(80, {30, 40});
  game.frames(1);
  input.touchUp(70);
  input.touchMove(80, {31, 40});
  input.touchDown(90, {5, 5});  // takes the free number
  input.touchMove(70, {1, 1});  // no longer there
  game.frames(1);
  input.releaseAll();
  game.frames(1);
  EXPECT_THAT(ear.heard, ElementsAre("down 0 (10, 20)", "down 1 (30, 40)", "up 0 (10, 20)", "move 1 (31, 40)",
                                     "down 0 (5, 5)", "cancel 1 (31, 40)", "cancel 0 (5, 5)"));
}

TEST_F(InputTest, AClickOnTheInterfaceDoesNotFire) {
  for (const bool taken : {false, true}) {
    ear.takes = taken;
    input.mouseButton(MouseButton::Left, true);
    game.frames(1);
    EXPECT_EQ(input.isHeld("Fire"), !taken);
    input.mouseButton(MouseButton::Left, false);
    game.frames(1);
    EXPECT_FALSE(input.isHeld("Fire"));
  }
}

TEST_F(InputTest, TellsWhichDeviceIsInUse) {
  std::vector<Device> devices;
  input.deviceChanged().add([&](Device, Device now) { devices.push_back(now); });
  input.mouseMove({3, 4});
  input.mouseMove({3, 4});
  input.key("a", true);
  input.gamepadAxis("leftx", 0.1f);  // a stick that rests badly
  input.gamepadButton("a", true);
  input.key("a", false);  // letting go is no use
  input.touchDown(1, {});
  game.frames(1);
  EXPECT_THAT(devices, ElementsAre(Device::Mouse, Device::Keyboard, Device::Gamepad, Device::Touch));
  EXPECT_FALSE(input.canVibrate());
  EXPECT_EQ(input.dpi(), 420);
}

TEST_F(InputTest, OnScreenControlsFeedActions) {
  engine::TouchStick stick("move");
  stick.setRadius(100);
  stick.setDeadZone(0.1f);
  engine::TouchButton jump("jump");
  EXPECT_TRUE(stick.press(0, {30, 40}));
  EXPECT_FALSE(stick.press(1, {0, 0}));
  stick.move(1, {-100, 0});  // another finger
  EXPECT_TRUE(jump.press(1));
  jump.release(1);
  game.frames(1);
  EXPECT_FLOAT_EQ(input.axis("Move"), 0.3f);
  EXPECT_TRUE(input.wentDown("Jump"));

  stick.move(0, {300, 400});
  EXPECT_EQ(stick.knob(), (Vec2{60, 80}));
  stick.move(0, {5, 0});
  EXPECT_EQ(stick.value(), Vec2());
  stick.move(0, {100, 0});
  stick.setPointerId(INT32_MIN);  // lets go of a finger that is still down
  EXPECT_FALSE(stick.hasPointer());
  stick.move(0, {100, 0});
  game.frames(1);
  EXPECT_EQ(input.axis("Move"), 0);
  EXPECT_TRUE(input.wentUp("Jump"));
}

TEST_F(InputTest, ABindingToNothingIsAnErrorWithItsPlace) {
  game.write("input.json5", "{\n Jump: ['key space', 'key spce'] }");
  input.onStart();
  ASSERT_EQ(game.errors.size(), 1u);
  EXPECT_THAT(game.errors[0], testing::HasSubstr("input.json5:2: there is no 'key spce'"));
}

// As the system reports them for a real window.
TEST(SystemEvents, ReachTheGameInPixelsFromTheLowerLeftCorner) {
  const TestFolder content{"input.json5"};
  engine::App app({.content = content.path()});
  app.addSystem<engine::Renderer>(
      engine::Renderer::Options{.mode = engine::Renderer::Mode::Memory, .width = 200, .height = 100});
  Input& input = app.addSystem<Input>();
  Ear ear;
  input.setListener(&ear);
  app.start();
  app.frame(0.02f);
  const uint32_t window = SDL_GetWindowID(engine::GraphicsContext::window());
  const auto send = [&](SDL_Event event) { SDL_PushEvent(&event); };
  send({.tfinger = {
            .type = SDL_FINGERDOWN, .touchId = 5, .fingerId = 1LL << 40, .x = 0.25f, .y = 0.1f, .windowID = window}});
  send({.tfinger = {
            .type = SDL_FINGERUP, .touchId = 5, .fingerId = 1LL << 40, .x = 0.5f, .y = 0.1f, .windowID = window}});
  send({.button = {.type = SDL_MOUSEBUTTONDOWN, .windowID = window, .button = SDL_BUTTON_LEFT, .x = 10, .y = 99}});
  send({.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_ESCAPE}}});
  app.frame(0.02f);
  EXPECT_THAT(ear.heard, ElementsAre("down 0 (50, 90)", "move 0 (100, 90)", "up 0 (100, 90)", "move -1 (10.5, 0.5)",
                                     "down -1 (10.5, 0.5)"));
  EXPECT_TRUE(input.isHeld("Fire") && input.wentDown("UICancel") && input.backKeyWentDown());
  send({.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_RETURN, .mod = KMOD_LALT}}});
  app.frame(0.02f);
  EXPECT_FALSE(input.wentDown("UISubmit"));  // it's meant for the window

  send({.window = {.type = SDL_WINDOWEVENT, .windowID = window, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
  app.frame(0.02f);
  EXPECT_FALSE(input.isHeld("Fire"));  // its release will never be heard
  const auto frame = engine::Time::frame();
  app.frame(0.02f);
  EXPECT_EQ(engine::Time::frame(), frame);  // the game waits
  send({.window = {.type = SDL_WINDOWEVENT, .windowID = window, .event = SDL_WINDOWEVENT_FOCUS_GAINED}});
  app.frame(0.02f);
  app.frame(0.02f);
  EXPECT_GT(engine::Time::frame(), frame);
  send({.window = {.type = SDL_WINDOWEVENT, .windowID = window, .event = SDL_WINDOWEVENT_CLOSE}});
  app.frame(0.02f);
  EXPECT_TRUE(app.isQuitting());
}

// The game's own bindings, on a gamepad that exists in memory only.
TEST(Gamepads, ComeAndGoAtAnyTimeAndVibrate) {
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // the window of other tests has no focus
  static int strong = 0;
  const TestFolder content{"input.json5"};
  engine::App app({.content = content.path()});
  Input& input = app.addSystem<Input>();
  app.start();
  SDL_VirtualJoystickDesc pad{};
  pad.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
  pad.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  pad.naxes = SDL_CONTROLLER_AXIS_MAX;
  pad.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
  pad.Rumble = [](void*, Uint16 low, Uint16) { return strong = low, 0; };
  const int index = SDL_JoystickAttachVirtualEx(&pad);
  ASSERT_GE(index, 0) << SDL_GetError();
  app.frame(0.02f);
  SDL_Joystick* stick = SDL_JoystickOpen(index);
  SDL_JoystickSetVirtualAxis(stick, SDL_CONTROLLER_AXIS_RIGHTY, -32768);
  SDL_JoystickSetVirtualAxis(stick, SDL_CONTROLLER_AXIS_RIGHTX, 3000);  // next to nothing
  SDL_JoystickSetVirtualButton(stick, SDL_CONTROLLER_BUTTON_A, 1);
  app.frame(0.02f);
  app.frame(0.02f);
  EXPECT_TRUE(input.isHeld("Jump"));
  EXPECT_NEAR(input.axis("Vertical Right"), 1, 0.01);  // up
  EXPECT_EQ(input.device(), Device::Gamepad);
  ASSERT_TRUE(input.canVibrate());
  input.vibrate(0.1f, 0.1f, 0.08f);
  EXPECT_NEAR(strong, 6553, 1);

  SDL_JoystickClose(stick);
  SDL_JoystickDetachVirtual(index);
  app.frame(0.02f);
  EXPECT_FALSE(input.isHeld("Jump") || input.canVibrate());
  EXPECT_EQ(input.axis("Vertical Right"), 0);
}

}  // namespace
