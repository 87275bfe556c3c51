#include "tests/play/Hands.h"

#include <deque>
#include <map>

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TouchPads.h"
#include "engine/ui/UiRect.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "tests/play/GameRun.h"

using namespace engine;

namespace {

constexpr float PRESS = 0.05f, SHOT = 0.4f;  // seconds

Vec2 pixelOf(const Object& object, Vec2 offset = {}) {
  const UiRect& rect = *UiRect::find(object);
  return rect.canvas()->camera()->worldToScreen(rect.worldCentre() + offset);
}

class Thumbs : public Hands {
 public:
  using Hands::Hands;
  void press(Object& control) override {
    devices().touchDown(0, pixelOf(control));
    pass(PRESS);
    devices().touchUp(0);
    pass(PRESS);
  }
  void goBack() override {  // the phone's own button
    devices().key("ac back", true);
    pass(PRESS);
    devices().key("ac back", false);
  }
  void walk(float direction) override { push("Move", {direction, 0}); }
  void shoot(Vec2 direction) override { push("Aim", direction); }
  void shootNearest() override { pressNamed("Aim"); }
  void useGear() override { pressNamed("Gear"); }
  void pause() override { pressNamed("Pause"); }

 private:
  static Input& devices() { return *Input::get(); }
  void pressNamed(const char* name) {
    if (Object* control = GameRun::find(name)) press(*control);
  }
  void push(const std::string& stick, Vec2 direction) {
    const int finger = stick == "Move" ? 10 : 11;
    bool& isDown = isDown_[stick];
    if (direction == Vec2()) {
      if (std::exchange(isDown, false)) devices().touchUp(finger);
      return;
    }
    const Object* object = GameRun::find(stick);
    if (!object) return;                                            // the game holds it back for now
    const Object& base = object->get<Joystick>()->base().object();  // a thumb has brought it to where it lies
    if (!isDown) devices().touchDown(finger, pixelOf(base));
    devices().touchMove(finger, pixelOf(base, direction * (UiRect::find(base)->worldRect().height * 0.45f)));
    isDown = true;
  }
  std::map<std::string, bool> isDown_;
};

class Mouse : public Hands {
 public:
  using Hands::Hands;
  void press(Object& control) override {
    devices().mouseMove(pixelOf(control));
    pass(PRESS);  // the first move wakes the pointer
    click(MouseButton::Left, PRESS);
  }
  void goBack() override {
    for (const char* name : {"Close", "Back"}) {
      if (Object* button = GameRun::find(name)) return press(*button);
    }
  }
  // He sends himself to the edge of the picture or, to stop, to where he is.
  void walk(float direction) override {
    const bool isOnHisWay = direction == way_ && (direction == 0 || ++ticks_ % 10 != 0);
    if (isOnHisWay) return;
    way_ = direction;
    const Vec2 screen = Renderer::get()->screenSize();
    const Vec2 hero = KTV::PlayerStats::Instance()->PlayerTransform()->worldPosition().xy();
    const float place = direction > 0 ? screen.x - 20 : direction < 0 ? 20 : Camera::main()->worldToScreen(hero).x;
    devices().mouseMove({place, screen.y / 2});
    click(MouseButton::Middle, PRESS);
  }
  void shoot(Vec2 direction) override {
    if (direction != Vec2()) pointAlong(direction);
    devices().mouseButton(MouseButton::Left, direction != Vec2());
  }
  void shootNearest() override { click(MouseButton::Left, SHOT); }
  void useGear() override { click(MouseButton::Right, PRESS); }
  void pause() override {
    if (Object* button = GameRun::find("Pause")) press(*button);
  }

 private:
  static Input& devices() { return *Input::get(); }
  void click(MouseButton button, float seconds) {
    devices().mouseButton(button, true);
    pass(seconds);
    devices().mouseButton(button, false);
    pass(PRESS);
  }
  static void pointAlong(Vec2 direction) {
    const KTV::WeaponBase* weapon = KTV::PlayerStats::Instance()->Inventory()->CurrentWeapon();
    if (weapon) devices().mouseMove(Camera::main()->worldToScreen(weapon->WeaponAimPoint() + direction * 6));
  }
  float way_ = 0;
  int ticks_ = 0;
};

// Keyboard and gamepad go through the interface from one control to the next.
class Steps : public Hands {
 public:
  using Hands::Hands;
  void press(Object& object) override {
    const Selectable* control = controlAt(object);
    if (!control) return hold(CONFIRM, PRESS);  // a finger might touch it anywhere
    if (!control->canBeSelected()) return pass(PRESS);
    const base::Ref<const Object> wanted = &control->object();
    for (int i = 0; i < 40 && wanted; ++i) {
      const Object* selected = EventSystem::get().selected();
      if (selected == wanted.get()) return hold(CONFIRM, PRESS);
      const auto* from = selected ? selected->get<Selectable>() : nullptr;
      hold(from ? wayTo(*from, *control) : static_cast<int>(Direction::Down), PRESS);
    }
  }
  void goBack() override { hold(BACK, PRESS); }

 protected:
  static constexpr int CONFIRM = 4, BACK = 5;  // after the directions
  virtual void set(int button, bool down) = 0;
  void hold(int button, float seconds) {
    set(button, true);
    pass(seconds);
    set(button, false);
    pass(PRESS);
  }

 private:
  // What a finger would press there: it may lie beside the thing that one sees.
  static const Selectable* controlAt(const Object& object) {
    if (const auto* own = object.getInParents<Selectable>()) return own;
    const Vec2 place = UiRect::find(object)->worldCentre();
    for (const Object* each = &object; each; each = each->parent()) {
      for (const Selectable* control : each->allInChildren<Selectable>(false)) {
        if (control->canBeSelected() && control->rect().contains(place)) return control;
      }
    }
    return nullptr;
  }
  // The first step of the shortest way; where none leads, he tries one and looks again.
  static int wayTo(const Selectable& from, const Selectable& to) {
    std::map<const Selectable*, int> firstSteps{{&from, static_cast<int>(Direction::Down)}};
    std::deque<const Selectable*> waiting{&from};
    for (; !waiting.empty(); waiting.pop_front()) {
      for (int way = 0; way < 4; ++way) {
        const Selectable* next = waiting.front()->findNext(static_cast<Direction>(way));
        if (!next || firstSteps.count(next)) continue;
        firstSteps[next] = waiting.front() == &from ? way : firstSteps[waiting.front()];
        if (next == &to) return firstSteps[next];
        waiting.push_back(next);
      }
    }
    return firstSteps[&from];
  }
};

class Keyboard : public Steps {
 public:
  using Steps::Steps;
  void walk(float direction) override {
    set("a", direction < 0);
    set("d", direction > 0);
  }
  void shoot(Vec2 direction) override { set("f", direction != Vec2()); }  // the gun aims by itself
  void shootNearest() override { tap("f", SHOT); }
  void useGear() override { tap("e", PRESS); }
  void pause() override { tap("p", PRESS); }

 private:
  void set(int button, bool down) override {
    constexpr const char* NAMES[] = {"left", "right", "up", "down", "return", "escape"};
    Input::get()->key(NAMES[button], down);
  }
  // Only what changes is sent: a key that is let go of a second time is none.
  void set(const std::string& key, bool down) {
    if (std::exchange(isDown_[key], down) != down) Input::get()->key(key, down);
  }
  void tap(const std::string& key, float seconds) {
    set(key, true);
    pass(seconds);
    set(key, false);
    pass(PRESS);
  }
  std::map<std::string, bool> isDown_;
};

class Gamepad : public Steps {
 public:
  using Steps::press;
  using Steps::Steps;
  void walk(float direction) override { devices().gamepadAxis("leftx", direction); }
  void shoot(Vec2 direction) override {
    devices().gamepadAxis("rightx", direction.x);
    devices().gamepadAxis("righty", direction.y);
    devices().gamepadAxis("righttrigger", direction != Vec2() ? 1 : 0);
  }
  void shootNearest() override {
    shoot({});
    devices().gamepadAxis("righttrigger", 1);
    pass(SHOT);
    devices().gamepadAxis("righttrigger", 0);
    pass(PRESS);
  }
  void useGear() override { press("rightshoulder"); }
  void pause() override { press("start"); }

 private:
  void press(const char* button) {
    devices().gamepadButton(button, true);
    pass(PRESS);
    devices().gamepadButton(button, false);
    pass(PRESS);
  }
  static Input& devices() { return *Input::get(); }
  void set(int button, bool down) override {
    constexpr const char* NAMES[] = {"dpleft", "dpright", "dpup", "dpdown", "a", "b"};
    devices().gamepadButton(NAMES[button], down);
  }
};

}  // namespace

std::unique_ptr<Hands> Hands::with(Kind kind, Pass pass) {
  switch (kind) {
    case Kind::Thumbs:
      break;
    case Kind::Mouse:
      return std::make_unique<Mouse>(std::move(pass));
    case Kind::Keyboard:
      return std::make_unique<Keyboard>(std::move(pass));
    case Kind::Gamepad:
      return std::make_unique<Gamepad>(std::move(pass));
  }
  return std::make_unique<Thumbs>(std::move(pass));
}
