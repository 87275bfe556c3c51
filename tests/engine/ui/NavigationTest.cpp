// Keyboard and gamepad: one thing is selected, directions move on, a key presses it.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;

namespace {
// What a screen is to keys.
class Place : public Component, public IKeysPlace {
 public:
  bool takesKeys() const override { return isReady; }
  Object* beginningForKeys() const override { return beginning; }
  bool isReady = true;
  Object* beginning = nullptr;
};
Registered<Place> registered;
}  // namespace

class UiNavigation : public testing::Test {
 protected:
  UiNavigation() { giveWork(screen); }
  static void giveWork(const Object& parts) {  // keys pass over buttons that do nothing
    for (Button* button : parts.allInChildren<Button>()) button->clicked().add([] {});
  }
  void press(const char* key) {
    game.input->key(key, true);
    game.frames();
    game.input->key(key, false);
    game.frames();
  }
  std::string selected() const {
    const Object* object = game.ui->events().selected();
    return object ? object->name() : "";
  }

  UiGame game;
  Object& screen = game.show(R"(
      Left: { use: 'ui/QuietButton', rect: { x: -600, y: 300 } }, Right: { use: 'ui/QuietButton', rect: { x: 600, y: 280 } },
      Below: { use: 'ui/GreenButton', rect: { x: -500, y: -300 } },
      Group: { rect: {}, CanvasGroup: { greysOut: false }, in: { Far: { use: 'ui/QuietButton', rect: { x: 600, y: -700 } } } })");
};

TEST_F(UiNavigation, GoesToTheNearestControlThatWay) {
  const std::pair<const char*, const char*> steps[] = {
      {"down", "Left"},  // nothing was selected: it begins at the upper left
      {"right", "Right"}, {"right", "Right"}, {"down", "Far"}, {"left", "Below"}, {"up", "Left"}, {"down", "Below"}};
  for (const auto& [key, name] : steps) {
    press(key);
    EXPECT_EQ(selected(), name) << key;
  }
  screen.find("Group")->get<CanvasGroup>()->setInteractable(false);
  press("right");
  EXPECT_EQ(selected(), "Right");
  screen.find("Left")->get<Button>()->setInteractable(false);
  press("left");
  EXPECT_EQ(selected(), "Below");
}

TEST_F(UiNavigation, MovesOnWhileADirectionIsHeld) {
  game.ui->events().select(screen.find("Left"));
  game.input->key("right", true);
  game.frames(2);
  game.input->key("right", false);
  game.input->key("down", true);  // from one straight to the other is one direction held
  game.frames(20);
  EXPECT_EQ(selected(), "Right");
  game.frames(10);
  EXPECT_EQ(selected(), "Far");
}

TEST_F(UiNavigation, PressesWhatIsSelected) {
  Button& button = *screen.find("Below")->get<Button>();
  int clicks = 0;
  button.clicked().add([&] { ++clicks; });
  game.ui->events().select(&button.object());
  EXPECT_EQ(button.state(), Selectable::State::Selected);
  EXPECT_TRUE(button.object().find("Focus")->isActive());
  press("return");
  EXPECT_EQ(clicks, 1);
  game.frames(10);
  EXPECT_EQ(button.get<Image>()->picture()->name(), "ui/button_green_normal");  // pressed for a moment only
  button.setInteractable(false);
  press("return");
  EXPECT_EQ(clicks, 1);
  button.setInteractable(true);
  EXPECT_TRUE(EventSystem::submit(*button.object().find("Face")));  // from code, whatever is selected
  EXPECT_EQ(clicks, 2);

  game.ui->events().select(&button.object());
  game.tap({5, 5});  // a touch on nothing changes nothing
  EXPECT_EQ(selected(), "Below");
  game.tap(game.pixelOf(*screen.find("Left")->get<UiRect>()));
  EXPECT_EQ(selected(), "");
  game.ui->events().select(&button.object());
  button.object().setActive(false);
  EXPECT_EQ(selected(), "");
}

TEST_F(UiNavigation, FindsAnotherBeginningWhenTheSelectedCanNoLongerBeUsed) {
  auto& place = screen.add<Place>();
  place.beginning = screen.find("Below");
  press("return");  // the first key wakes the selection and presses nothing
  EXPECT_EQ(selected(), "Below");
  press("up");
  EXPECT_EQ(selected(), "Left");
  screen.find("Left")->get<Button>()->setInteractable(false);
  game.frames();
  EXPECT_EQ(selected(), "Below");
  screen.find("Below")->setActive(false);
  game.frames();
  EXPECT_EQ(selected(), "Right") << "the first that can be used";
  place.isReady = false;  // a screen that moves keeps what was selected on it
  screen.find("Right")->get<Button>()->setInteractable(false);
  game.frames();
  EXPECT_EQ(selected(), "Right");
}

TEST_F(UiNavigation, ComesBackToTheScreenOnceThatHasSomethingToPress) {
  giveWork(game.show("Bar: { use: 'ui/RoundButton', rect: { y: 900 } }"));
  screen.add<Place>();
  screen.add<CanvasGroup>().setInteractable(false);  // its buttons are still on their way
  press("down");
  EXPECT_EQ(selected(), "Bar");
  screen.get<CanvasGroup>()->setInteractable(true);
  game.frames();
  EXPECT_EQ(selected(), "Left");
  press("up");
  game.frames();
  EXPECT_EQ(selected(), "Bar") << "where he went himself he stays";
}

TEST_F(UiNavigation, ListsFollowIt) {
  Object& list = game.show(R"(List: { use: 'ui/ScrollList', rect: { x: -1200, size: [600, 600] }, in: { Content: { in: {
      One: { use: 'ui/QuietButton' }, Two: { use: 'ui/QuietButton' }, Three: { use: 'ui/QuietButton' }, Four: { use: 'ui/QuietButton' },
      Five: { use: 'ui/QuietButton' }, Six: { use: 'ui/QuietButton' } } } } })");
  giveWork(list);
  game.frames(2);
  game.ui->events().select(list.find("One"));
  for (const char* name : {"Two", "Three", "Four", "Five", "Six"}) {
    press("down");
    EXPECT_EQ(selected(), name);
    game.frames(40);
    const Rect seen = list.find("List")->get<UiRect>()->worldRect(), own = list.find(name)->get<UiRect>()->worldRect();
    EXPECT_TRUE(seen.contains(own.min()) && seen.contains(own.max())) << name;
  }
}

TEST_F(UiNavigation, AButtonDisabledWhileItsScreenComesLooksDisabled) {
  Button& far = *screen.find("Far")->get<Button>();
  CanvasGroup& group = *screen.find("Group")->get<CanvasGroup>();
  const Picture* normal = far.get<Image>()->picture();
  group.setInteractable(false);
  EXPECT_EQ(far.get<Image>()->picture(), normal);
  far.setInteractable(false);
  group.setInteractable(true);
  EXPECT_NE(far.get<Image>()->picture(), normal);
  group.setInteractable(false);
  far.setInteractable(true);
  EXPECT_EQ(far.get<Image>()->picture(), normal);
}
