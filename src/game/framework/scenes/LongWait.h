#pragma once

#include <string>

#include "engine/tween/Tween.h"

namespace KTV {

// Nothing on the way through the game may hang without a word: says in the log what it waits for when that takes more
// than ten seconds, and again after each ten more.
class LongWait {
 public:
  static constexpr float PATIENCE = 10;  // real seconds

  LongWait() = default;
  ~LongWait() { Over(); }
  LongWait(const LongWait&) = delete;
  LongWait& operator=(const LongWait&) = delete;
  void For(const std::string& what);  // asked again for the same thing, it goes on counting
  void Over();

 private:
  std::string what_;
  engine::Tween reminder_;
};

}  // namespace KTV
