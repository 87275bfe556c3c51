/*
 * Advances the game clock each frame, then runs the put-off actions that are due, in order of
 * request. The queue holds the order, while two sets count pending pairs and mark cancelled ones.
 */
#include "game/framework/TimeController.h"

#include "base/Log.h"
#include "engine/core/Object.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<TimeController>& type) { type.order(-1000); }  // before everything that reads the time
static engine::Registered<TimeController> registered;

size_t DelayedActionInfo::Hash::operator()(const DelayedActionInfo& info) const {
  const base::Handle owner = info.Owner.handle();
  // Leaves out ScheduleTime, as equality does; that lets CancelDelayedAction find a pair with time
  // 0.
  return 16337u + 31u * (owner.index * 31u + owner.generation) + static_cast<uint32_t>(info.Action.hash());
}

float TimeController::DeltaTime() { return engine::Time::delta(); }

void TimeController::ExecuteDelayedAction(const base::Referable* owner, base::Delegate<void()> action) {
  const DelayedActionInfo info{engine::Owner(owner), std::move(action), gameTime_};
  delayedActionInfos_.insert(info);
  delayedActionInfosQueue_.push_back(info);
}

void TimeController::CancelDelayedAction(const base::Referable* owner, const base::Delegate<void()>& action) {
  const DelayedActionInfo info{engine::Owner(owner), action, 0};
  // Marks only a pending pair, or the mark would swallow a later request.
  if (delayedActionInfos_.count(info)) canceledActionInfos_.insert(info);
}

void TimeController::onCreate() {
  if (engine::Only<TimeController>() != this) return object().destroy();
  object().keepAcrossLoads();
}

void TimeController::onFrame() {
  previousFrameGameTime_ = gameTime_;
  gameTime_ += engine::Time::delta();
  if (engine::Time::scale() != TimeScale()) engine::Time::setScale(TimeScale());
  runDueActions();
}

void TimeController::runDueActions() {
  // Strictly earlier: an action asked for at 10.0 waits until the clock passes 10.0, so one queued
  // by a running action waits too, and a paused clock releases none.
  while (!delayedActionInfosQueue_.empty() && delayedActionInfosQueue_.front().ScheduleTime < gameTime_) {
    const DelayedActionInfo info = std::move(delayedActionInfosQueue_.front());
    delayedActionInfosQueue_.pop_front();
    // Erasing by iterator removes one copy; erasing by value would drop all equal requests.
    delayedActionInfos_.erase(delayedActionInfos_.find(info));
    if (canceledActionInfos_.erase(info)) continue;
    if (!info.Owner.alive()) continue;
    base::guarded("delayed action", info.Action.code(), [&] { info.Action(); });
  }
}

void TimeController::onDestroy() {  // the process ends; a game that starts again in it begins anew
  DevTimeScale = PauseTimeScale = GCoreTimeScale = SlowMotionTimeScale = 1;
  DevIgnoreUITimeScale = true;
  gameTime_ = previousFrameGameTime_ = 0;
  delayedActionInfos_.clear();
  delayedActionInfosQueue_.clear();
  canceledActionInfos_.clear();
}

}  // namespace KTV
