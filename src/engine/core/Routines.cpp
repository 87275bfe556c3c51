/*
 * Runs coroutines on behalf of components. start() takes over the frame and runs the first step at
 * once; step() then asks each wait once a frame and resumes those that are over. Foreign code may
 * start or stop routines at any point, so a run is marked busy while its code runs, is looked up
 * again by id afterwards, and is freed in settle() if it ended meanwhile.
 */
#include "engine/core/Routines.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace engine {

Routines& Routines::get() {
  static Routines& routines = *new Routines;
  return routines;
}

Routines::Run* Routines::find(uint64_t id) {
  // Binary search works because new ids are appended in rising order and erasing keeps that order.
  auto it =
      std::lower_bound(runs_.begin(), runs_.end(), id, [](const Run& run, uint64_t wanted) { return run.id < wanted; });
  return it != runs_.end() && it->id == id ? &*it : nullptr;
}

RoutineHandle Routines::start(Component& host, Routine routine) {
  if (host.object().isTemplate() || !host.object().isActive()) {
    base::Log::error("a routine of " + host.type().name() + " was not started: '" + host.object().name() +
                     "' is not active");
    return {};
  }
  const uint64_t id = ++lastId_;
  ++host.routines_;
  // Takes the frame away from `routine`, whose destructor would otherwise destroy it.
  runs_.push_back({id, &host, std::exchange(routine.frame_, nullptr)});
  advance(id);
  return {id};
}

void Routines::advance(uint64_t id) {
  Run& run = *find(id);
  run.busy = true;
  const Routine::Frame frame = run.frame;
  World::guarded(*run.host, "routine", [&](Component&) {
    frame.resume();
    if (frame.promise().failure) std::rethrow_exception(frame.promise().failure);
  });
  // `run` may dangle by now, as a start inside the routine can make the vector grow.
  Run& after = *find(id);  // others may have started meanwhile
  after.waitsSince = Time::frame();
  if (frame.done()) after.ended = true;
  settle(id);
}

void Routines::settle(uint64_t id) {
  Run& run = *find(id);
  run.busy = false;
  if (run.ended) free(run);
}

void Routines::free(Run& run) {
  // Marked and emptied before the frame goes, so a stop() from one of its destructors finds
  // nothing left to do.
  run.ended = true;
  const Routine::Frame frame = std::exchange(run.frame, nullptr);
  --run.host->routines_;
  frame.destroy();  // last: destructors inside may come back here
}

void Routines::stop(RoutineHandle routine) {
  Run* run = find(routine.id);
  if (!run || run->ended) return;
  // A coroutine can't be destroyed while it runs, so settle() frees it later.
  if (run->busy) {
    run->ended = true;
  } else {
    free(*run);
  }
}

void Routines::stopAll(Component& host) {
  for (size_t i = 0; i < runs_.size(); ++i) {
    if (runs_[i].host == &host) stop({runs_[i].id});
  }
}

bool Routines::isRunning(RoutineHandle routine) {
  const Run* run = find(routine.id);
  return run && !run->ended;
}

void Routines::step() {
  const size_t count = runs_.size();  // those that start meanwhile have just begun their wait
  for (size_t i = 0; i < count; ++i) {
    Run& run = runs_[i];
    // A routine that already advanced in this frame waits for the next one.
    if (run.ended || run.busy || run.waitsSince == Time::frame()) continue;
    run.busy = true;
    const uint64_t id = run.id;
    // The wait lies in the coroutine's frame, not in runs_, so this reference survives growth of
    // the vector.
    Routine::Wait& wait = run.frame.promise().wait;
    // `failed` is cleared only after the condition returned. If it throws, the routine ends.
    bool waiting = false, failed = true;
    World::guarded(*run.host, "routine's wait", [&](Component&) {
      waiting = wait.keepWaiting(wait.data);
      failed = false;
    });
    if (failed) runs_[i].ended = true;
    if (waiting || runs_[i].ended) {
      settle(id);
    } else {
      advance(id);
    }
  }
  // Entries leave the list only here, so the loops by index skip none. One that ended but still
  // has its frame stays until it is freed.
  std::erase_if(runs_, [](const Run& run) { return run.ended && !run.frame; });
}

bool RoutineHandle::running() const { return id && Routines::get().isRunning(*this); }

bool detail::TimedWait::operator()() const { return (real ? Time::realNow() : Time::now()) < end; }

// The end is fixed at the call: at time 10, seconds(1.5f) waits until 11.5.
WaitWhile<detail::TimedWait> seconds(float duration) { return {{Time::now() + duration, false}}; }
WaitWhile<detail::TimedWait> realSeconds(float duration) { return {{Time::realNow() + duration, true}}; }

}  // namespace engine
