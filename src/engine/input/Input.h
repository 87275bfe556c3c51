#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "base/Event.h"
#include "engine/core/System.h"
#include "engine/input/Pointer.h"

namespace engine {

enum class Device : uint8_t { Touch, Mouse, Keyboard, Gamepad };

// What the player does: named actions, as content/input.json5 binds them to keys, mouse, gamepads and on-screen
// controls, and pointers for the interface. Works without a window; then events come from code alone.
class Input : public System {
 public:
  struct Options {
    bool devices = true;  // off: deaf to keyboard, mouse and gamepads, so that a test is alone with its own events
    float dpi = 0;        // pixels an inch; 0: what the screen says
  };
  explicit Input(Options options);
  Input() : Input(Options{}) {}
  ~Input() override;
  static Input* get();  // none without one

  // Actions. An unknown one is logged once and rests.
  float axis(std::string_view action) const;     // -1 to 1
  bool isHeld(std::string_view action) const;    // true for at least the frame of the press, however short it was
  bool wentDown(std::string_view action) const;  // in this frame
  bool wentUp(std::string_view action) const;
  bool backKeyWentDown() const;  // the escape key, or the back key of a phone, whatever it's bound to

  // The device that was used last.
  Device device() const;
  bool hasUsed(Device device) const;             // since the start
  base::Event<Device, Device>& deviceChanged();  // previous, new

  // The last gamepad, if that is the device used last.
  bool canVibrate() const;
  void vibrate(float strong, float weak, float seconds);  // strengths from 0 to 1

  // Pointers.
  void setListener(PointerListener* listener);  // one; none ends it
  Vec2 mousePosition() const;                   // pixels from the lower left corner
  bool mouseAims() const;                       // it was moved, and no finger or gamepad took over since
  void setCursorVisible(bool visible);
  bool isCursorVisible() const;
  float dpi() const;

  // The same events from code: tests play the game by them. They arrive with the next frame, in order.
  void touchDown(int32_t finger, Vec2 pixel);  // any number that names the finger until it is lifted
  void touchMove(int32_t finger, Vec2 pixel);
  void touchUp(int32_t finger);
  void touchCancel(int32_t finger);
  void mouseMove(Vec2 pixel);
  void mouseButton(MouseButton button, bool down);
  void mouseScroll(Vec2 notches);
  void key(std::string_view name, bool down);  // named as in content/input.json5
  void gamepadButton(std::string_view name, bool down);
  void gamepadAxis(std::string_view name, float value);
  void releaseAll();  // as when the window loses the keyboard

  void onStart() override;
  void onEvents() override;
  void onPause(bool paused) override;
  void onStop() override;

 private:
  friend class TouchStick;
  friend class TouchButton;
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
