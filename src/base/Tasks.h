#pragma once

#include <functional>

namespace base {

// Work beside the main thread. Work sees only what it was given; its result comes back on the main thread through
// deliver(), which the main loop calls once a frame.
class Tasks {
 public:
  // Runs on a worker thread. What it throws is logged.
  static void run(std::function<void()> work);
  // Runs `work` on a worker, then `done` on the main thread.
  static void run(std::function<void()> work, std::function<void()> done);

  // A row of tasks that run one after the other, in the order given, each on some worker.
  class Lane {
   public:
    Lane();
    ~Lane();  // waits for what is queued
    Lane(const Lane&) = delete;
    Lane& operator=(const Lane&) = delete;
    void run(std::function<void()> work);
    bool wait(double seconds = 1e6);  // until nothing is queued; false when the time ran out

   private:
    struct State;
    State* state_;
  };

  // From any thread: runs the action on the main thread, at its next deliver().
  static void onMain(std::function<void()> action);
  // Main thread: runs what has come back since the last call, also what is added meanwhile.
  static void deliver();

  // Blocks until no task runs or waits. `seconds` bounds the wait; false when it ran out.
  static bool waitUntilIdle(double seconds = 30);
  // Counts work that runs elsewhere (a request) into waitUntilIdle().
  static void began();
  static void ended();
};

}  // namespace base
