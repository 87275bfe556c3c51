#pragma once

#include <deque>
#include <functional>
#include <mutex>

namespace NativeComm {

// Actions that any thread hands to the main thread, first in, first out. Drained four times a second at most.
class CQueue {
 public:
  static constexpr double DRAIN_INTERVAL = 0.25;  // seconds of wall-clock time

  void add(std::function<void()> action);  // any thread
  // Runs what waits, also what is added meanwhile, unless the last drain is too recent. `now` is wall-clock time.
  void check(double now);
  void shiftTime(double seconds) { dt_ += seconds; }  // the clock was changed by this much
  void clear();

 private:
  bool take(std::function<void()>& action);

  std::mutex mutex_;
  std::deque<std::function<void()>> queue_;
  double dt_ = 0;  // the last drain
};

}  // namespace NativeComm
