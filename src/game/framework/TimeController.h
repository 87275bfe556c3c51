#pragma once

#include <cstdint>
#include <deque>
#include <memory_resource>
#include <unordered_set>

#include "base/Delegate.h"
#include "engine/core/Component.h"
#include "engine/core/Owner.h"
#include "engine/core/Routine.h"

namespace KTV {

// Something that was put off to a later frame. Two are equal when owner and action are.
struct DelayedActionInfo {
  engine::Owner Owner;
  base::Delegate<void()> Action;
  double ScheduleTime = 0;  // game time of the request

  friend bool operator==(const DelayedActionInfo& a, const DelayedActionInfo& b) {
    return a.Owner == b.Owner && a.Action == b.Action;
  }
  struct Hash {
    size_t operator()(const DelayedActionInfo& info) const;
  };
};

// The owner of game time: advances its clock, sets the engine's time scale to the product of four factors and runs
// what was put off. One component lives for the whole process; its state is reached without it.
class TimeController : public engine::Component {
 public:
  static inline float DevTimeScale = 1;
  static inline float PauseTimeScale = 1;
  static inline float GCoreTimeScale = 1;
  static inline float SlowMotionTimeScale = 1;     // written by the slow motion only
  static inline bool DevIgnoreUITimeScale = true;  // interface animations run on real time

  // Seconds since the start; doubles, so that a cooldown still works after a week of play.
  static double GameTime() { return gameTime_; }
  static double PreviousFrameGameTime() { return previousFrameGameTime_; }
  static float TimeScale() { return DevTimeScale * PauseTimeScale * GCoreTimeScale * SlowMotionTimeScale; }
  static float DeltaTime();  // of this frame, scaled; the fixed step during steps and contacts
  static float PreviousFrameDeltaTime() { return static_cast<float>(gameTime_ - previousFrameGameTime_); }

  // Runs the action once, on the next frame in which game time advances. It is dropped when its owner has gone,
  // also back to its pool. Asking twice runs it twice. An action without an identity of its own can be taken back only
  // through a kept copy.
  static void ExecuteDelayedAction(const base::Referable* owner, base::Delegate<void()> action);
  // Takes back one run of an equal pair; nothing happens when none is pending.
  static void CancelDelayedAction(const base::Referable* owner, const base::Delegate<void()>& action);
  // For routines: scaled game seconds.
  static auto GetNewTimedWait(float seconds) { return engine::seconds(seconds); }

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<TimeController>& type);
  using Hash = DelayedActionInfo::Hash;
  static void runDueActions();

  static inline double gameTime_ = 0;
  static inline double previousFrameGameTime_ = 0;
  static inline std::pmr::unsynchronized_pool_resource memory_;  // so that putting off takes none from the system
  // Pairs that are pending, each as often as it was asked for.
  static inline std::pmr::unordered_multiset<DelayedActionInfo, Hash> delayedActionInfos_{&memory_};
  static inline std::pmr::deque<DelayedActionInfo> delayedActionInfosQueue_{&memory_};  // runs, in order of request
  // Pairs whose next run is left out.
  static inline std::pmr::unordered_set<DelayedActionInfo, Hash> canceledActionInfos_{&memory_};
};

}  // namespace KTV
