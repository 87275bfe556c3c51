#pragma once

#include <string>
#include <string_view>

#include "base/Json.h"

namespace engine {

// Small things that this device remembers about the player's wishes, in preferences.json in the player's folder. Each
// change is on disk when the call returns. The saved game lives elsewhere.
class Preferences {
 public:
  static base::Json get(std::string_view key);  // null when it was never set
  static std::string text(std::string_view key, std::string_view otherwise = {});
  static double number(std::string_view key, double otherwise = 0);
  static bool flag(std::string_view key, bool otherwise = false);
  static void set(std::string_view key, base::Json value);
  static void remove(std::string_view key);
};

}  // namespace engine
