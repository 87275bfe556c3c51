#pragma once

#include <functional>
#include <memory>
#include <ostream>
#include <string>

#include "engine/core/Object.h"

// What a player plays with, alone: it sends only what such a device can send.
class Hands {
 public:
  enum class Kind { Thumbs, Mouse, Keyboard, Gamepad };
  using Pass = std::function<void(float seconds)>;  // lets the game go on meanwhile
  static std::unique_ptr<Hands> with(Kind kind, Pass pass);

  explicit Hands(Pass pass) : pass(std::move(pass)) {}
  virtual ~Hands() = default;
  virtual void press(engine::Object& control) = 0;  // of the interface
  virtual void goBack() = 0;
  // In a level, until told otherwise.
  virtual void walk(float direction) = 0;          // -1 to 1; 0 stops
  virtual void shoot(engine::Vec2 direction) = 0;  // (0, 0) ends it
  virtual void shootNearest() = 0;                 // for a moment, wherever he is
  virtual void useGear() = 0;
  virtual void pause() = 0;

 protected:
  Pass pass;
};

// For the names of tests.
inline void PrintTo(Hands::Kind kind, std::ostream* out) {
  constexpr const char* NAMES[] = {"thumbs", "mouse", "keyboard", "gamepad"};
  *out << NAMES[static_cast<int>(kind)];
}
