#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

namespace base {

// The game's log. Lines go to standard error and, when set, to a listener (tests read them there).
class Log {
 public:
  enum class Level { Info, Error };

  static void info(std::string_view text);
  static void error(std::string_view text);
  // "<place>: <what the exception says>"; call it inside a catch block.
  static void exception(std::string_view place) noexcept;
  // The same for a callback that only its code can name: "<place> Hud::show()::$_0: ...".
  static void exception(std::string_view place, const std::type_info& code) noexcept;

  // Receives every line after it was written; an empty function removes the listener.
  static void listen(std::function<void(Level, const std::string&)> listener);
  static void mute(bool quiet);  // nothing on standard error; the listener still hears
};

// Runs one call of foreign code (a hook, a listener, a reply): what it throws is logged with its place.
template <class F>
bool guarded(std::string_view place, F&& call) noexcept {
  try {
    call();
    return true;
  } catch (...) {
    Log::exception(place);
    return false;
  }
}

template <class F>
bool guarded(std::string_view place, const std::type_info& code, F&& call) noexcept {
  try {
    call();
    return true;
  } catch (...) {
    Log::exception(place, code);
    return false;
  }
}

}  // namespace base
