/*
 * Plays queued toasts one at a time through a single routine, which switches the object off when
 * the queue is empty.
 */
#include "ui/framework/widgets/ToastBase.h"

namespace KTV {

ToastBase::Toast ToastBase::Enqueue(std::any data, float toastDuration) {
  const auto toast = std::make_shared<ToastData>(ToastData{std::move(data), toastDuration});
  toestDataQueue_.push_back(toast);
  if (!processQueueRoutine_) {
    // Has to come before the start: onEnable clears processQueueRoutine_, and a handle lost there
    // would let the next Enqueue start a second routine.
    object().setActive(true);
    processQueueRoutine_ = start(ProcessQueueRoutine());
  }
  return toast;
}

engine::Routine ToastBase::ProcessQueueRoutine() {
  while (!toestDataQueue_.empty()) {
    const Toast toast = toestDataQueue_.front();
    toestDataQueue_.pop_front();
    co_await engine::finished(start(ShowToastRoutine(toast)));
  }
  processQueueRoutine_ = {};
  object().setActive(false);
}

void ToastBase::onEnable() { processQueueRoutine_ = {}; }

}  // namespace KTV
