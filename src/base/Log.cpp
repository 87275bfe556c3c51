/*
 * Sends each line to standard error and then to at most one listener, both through write(). The
 * shared state lies behind one mutex, which is held for the output but not while the listener
 * runs. Exceptions become text by being thrown again and caught by type.
 */
#include "base/Log.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

namespace base {

namespace {

using Listener = std::function<void(Log::Level, const std::string&)>;

struct Output {
  std::mutex mutex;
  // Shared, so that a listener replaced during its call lives until that call returns.
  std::shared_ptr<const Listener> listener;
  bool muted = false;
};

Output& output() {  // never destroyed: threads may log until the process ends
  static Output& result = *new Output;
  return result;
}

void write(Log::Level level, std::string_view text) {
  // A view need not end with a zero, which "%s" relies on.
  const std::string line(text);
  std::shared_ptr<const Listener> listener;
  {
    Output& out = output();
    std::lock_guard lock(out.mutex);
    if (!out.muted) std::fprintf(stderr, "%s%s\n", level == Log::Level::Error ? "ERROR: " : "", line.c_str());
    listener = out.listener;
  }
  // Called without the lock, so a listener may itself call listen() or mute().
  if (listener) (*listener)(level, line);
}

}  // namespace

void Log::info(std::string_view text) { write(Level::Info, text); }
void Log::error(std::string_view text) { write(Level::Error, text); }

void Log::exception(std::string_view place) noexcept {
  try {
    std::string what = "an unknown exception";
    try {
      throw;
    } catch (const std::exception& error) {
      what = error.what();
    } catch (...) {
    }
    error(std::string(place) + ": " + what);
  } catch (...) {  // no memory for the text, or a listener that throws: the game goes on
  }
}

void Log::exception(std::string_view place, const std::type_info& code) noexcept {
  // The name is allocated with malloc, or null on failure, hence the fallback and the free().
  char* name = abi::__cxa_demangle(code.name(), nullptr, nullptr, nullptr);
  std::string whole;
  try {
    whole = std::string(place) + " " + (name ? name : code.name());
  } catch (...) {  // no memory: the place alone has to do
  }
  std::free(name);
  exception(whole.empty() ? place : whole);
}

void Log::listen(std::function<void(Level, const std::string&)> listener) {
  Output& out = output();
  std::lock_guard lock(out.mutex);
  out.listener = listener ? std::make_shared<const Listener>(std::move(listener)) : nullptr;
}

void Log::mute(bool quiet) {
  Output& out = output();
  std::lock_guard lock(out.mutex);
  out.muted = quiet;
}

}  // namespace base
