#include <gmock/gmock.h>

#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/input/InputController.h"
#include "game/framework/input/NavigationController.h"
#include "tests/engine/core/TestGame.h"

using engine::Object;
using KTV::InputController;
using KTV::InputType;

TEST(InputControllerTest, TellsWhatThePlayerPlaysWith) {
  TestGame game;
  game.write("input.json5", "{ UICancel: ['key escape'] }");
  auto& input = game.app.addSystem<engine::Input>(engine::Input::Options{.devices = false});
  game.app.start();
  auto& controller = Object::create("input").add<InputController>();
  std::vector<std::pair<InputType, InputType>> changes;
  const base::Delegate<void(InputType, InputType)> note = [&](InputType from, InputType to) {
    changes.emplace_back(from, to);
  };
  InputController::OnInputTypeChanged.add(note);
  input.key("escape", true);
  game.frames(1);
  EXPECT_TRUE(controller.HasBackInput());
  EXPECT_TRUE(input.isCursorVisible());
  input.gamepadButton("a", true);
  game.frames(2);
  EXPECT_FALSE(input.isCursorVisible());
  EXPECT_FALSE(controller.TryVibrateController());  // there is none to shake
  InputController::OnInputTypeChanged.remove(note);
  EXPECT_THAT(changes, testing::ElementsAre(std::pair(InputType::Touch, InputType::Keyboard),
                                            std::pair(InputType::Keyboard, InputType::Controller)));

  Object& screen = Object::create("screen");
  Object& popup = Object::create("popup");
  controller.AddBackInputBlocker(screen);
  controller.AddBackInputBlocker(screen);
  controller.AddBackInputBlocker(popup);
  controller.RemoveBackInputBlocker(screen);
  popup.destroy();
  EXPECT_FALSE(controller.IsBackInputEnabled());
  controller.RemoveBackInputBlocker(screen);
  EXPECT_TRUE(controller.IsBackInputEnabled());
}

TEST(DragCorrectorTest, FollowsTheFinenessOfTheScreen) {
  for (const auto& [dpi, threshold] : {std::pair(420.0f, 12), std::pair(300.0f, 8), std::pair(400.9f, 11)}) {
    TestGame game;
    game.app.addSystem<engine::Input>(engine::Input::Options{.devices = false, .dpi = dpi});
    engine::EventSystem& events = engine::EventSystem::get();
    events.setDragThreshold(17);
    auto& corrector = Object::create("events").add<KTV::DragCorrector>();
    EXPECT_EQ(events.dragThreshold(), threshold);
    corrector.setEnabled(false);
    EXPECT_EQ(events.dragThreshold(), 17);
  }
}

TEST(NavigationControllerTest, TellsOfAnotherSelectionOnceAFrame) {
  TestGame game;
  Object &play = Object::create("play"), &shop = Object::create("shop");
  std::vector<std::pair<Object*, Object*>> changes;
  const base::Delegate<void(Object*, Object*)> note = [&](Object* from, Object* to) { changes.emplace_back(from, to); };
  KTV::NavigationController::OnSelectedObjectChanged.add(note);
  engine::EventSystem& events = engine::EventSystem::get();
  events.select(&play);
  Object::create("navigation").add<KTV::NavigationController>();
  game.frames(1);
  events.select(&shop);
  events.select(&play);
  game.frames(1);
  events.select(&shop);
  game.frames(2);
  KTV::NavigationController::OnSelectedObjectChanged.remove(note);
  EXPECT_THAT(changes, testing::ElementsAre(std::pair(&play, &shop)));
}
