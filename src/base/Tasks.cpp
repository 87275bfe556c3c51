/*
 * Runs functions on a few detached threads and passes results back through a second queue, which
 * deliver() empties on the thread that calls it. A task counts as open from run() until its
 * function has ended and been destroyed; waitUntilIdle() waits for that count to reach zero. A
 * Lane keeps its own queue and has at most one task in the pool at a time, so its work runs in
 * order and without overlap.
 */
#include "base/Tasks.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "base/Log.h"

namespace base {

namespace {

using Action = std::function<void()>;

// The worker threads and both queues. Never destroyed: a worker may be busy while the process ends.
struct Pool {
  std::mutex mutex;
  std::condition_variable work;
  std::condition_variable idle;
  std::deque<Action> waiting;
  int open = 0;  // tasks that wait or run, here or elsewhere

  std::mutex mainMutex;
  std::deque<Action> forMain;

  Pool() {
    // hardware_concurrency() may return 0 when the number is unknown; the clamp then gives 2.
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);
    for (unsigned i = 0; i < count; ++i) std::thread([this] { serve(); }).detach();
  }

  [[noreturn]] void serve() {
    for (;;) {
      Action action;
      {
        std::unique_lock lock(mutex);
        work.wait(lock, [this] { return !waiting.empty(); });
        action = std::move(waiting.front());
        waiting.pop_front();
      }
      guarded("background task", action.target_type(), action);
      action = nullptr;  // what it held goes before it counts as done
      end();
    }
  }

  void begin() {
    std::lock_guard lock(mutex);
    ++open;
  }
  void end() {
    std::lock_guard lock(mutex);
    if (--open == 0) idle.notify_all();
  }
};

Pool& pool() {
  static Pool& result = *new Pool;
  return result;
}

}  // namespace

void Tasks::run(std::function<void()> work) {
  Pool& workers = pool();
  {
    std::lock_guard lock(workers.mutex);
    workers.waiting.push_back(std::move(work));
    // Counted under the same lock as the push, or a quick worker could lower the count before it
    // was raised.
    ++workers.open;
  }
  workers.work.notify_one();
}

void Tasks::run(std::function<void()> work, std::function<void()> done) {
  run([work = std::move(work), done = std::move(done)]() mutable {
    guarded("background task", work.target_type(), work);
    // Queued even when the work threw, and before the task counts as done: after a successful
    // waitUntilIdle(), deliver() finds it.
    onMain(std::move(done));
  });
}

void Tasks::onMain(std::function<void()> action) {
  Pool& workers = pool();
  std::lock_guard lock(workers.mainMutex);
  workers.forMain.push_back(std::move(action));
}

void Tasks::deliver() {
  Pool& workers = pool();
  for (;;) {
    Action action;
    {
      std::lock_guard lock(workers.mainMutex);
      if (workers.forMain.empty()) return;
      action = std::move(workers.forMain.front());
      workers.forMain.pop_front();
    }
    // Runs without the lock, so an action may call onMain(); what it adds is delivered in this
    // same call.
    guarded("result of a background task", action.target_type(), action);
  }
}

bool Tasks::waitUntilIdle(double seconds) {
  Pool& workers = pool();
  std::unique_lock lock(workers.mutex);
  return workers.idle.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return workers.open == 0; });
}

void Tasks::began() { pool().begin(); }
void Tasks::ended() { pool().end(); }

struct Tasks::Lane::State {
  std::mutex mutex;
  std::condition_variable empty;
  std::deque<Action> waiting;
  bool running = false;

  // Does one piece of work and queues itself again for the next, which lets other tasks have the
  // worker in between.
  void runNext() {
    Action action;
    {
      std::lock_guard lock(mutex);
      action = std::move(waiting.front());
      waiting.pop_front();
    }
    guarded("background task", action.target_type(), action);
    action = nullptr;
    std::lock_guard lock(mutex);
    running = !waiting.empty();
    if (running) {
      // Takes the pool's lock while holding the lane's. The reverse never happens, since workers
      // run tasks unlocked.
      Tasks::run([this] { runNext(); });
    } else {
      empty.notify_all();  // under the lock: the lane may be destroyed right after it
    }
  }
};

Tasks::Lane::Lane() : state_(new State) {}

Tasks::Lane::~Lane() {
  // The lane's pool task holds a bare pointer to the state, so the state is deleted only after the
  // wait.
  wait();
  delete state_;
}

void Tasks::Lane::run(std::function<void()> work) {
  std::lock_guard lock(state_->mutex);
  state_->waiting.push_back(std::move(work));
  // If a task is already under way, it sees the new work under this same lock and carries on.
  if (std::exchange(state_->running, true)) return;
  Tasks::run([state = state_] { state->runNext(); });
}

bool Tasks::Lane::wait(double seconds) {
  std::unique_lock lock(state_->mutex);
  return state_->empty.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return !state_->running; });
}

}  // namespace base
