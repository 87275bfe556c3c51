/*
 * Holds screen requests in the order they will be served; AddFirst jumps ahead of everything
 * waiting, AddLast goes behind it.
 */
#include "ui/framework/ScreenManagerQueue.h"

namespace KTV {

void ScreenManagerQueue::AddFirst(ScreenBase* screen, std::any data, bool isAnimated) {
  requests_.push_front({screen, std::move(data), isAnimated});
}

void ScreenManagerQueue::AddLast(ScreenBase* screen, std::any data, bool isAnimated) {
  requests_.push_back({screen, std::move(data), isAnimated});
}

// The deque must not be empty, so check Count first; the request is moved out before its slot
// goes.
ScreenManagerQueue::Request ScreenManagerQueue::RemoveFirst() {
  Request first = std::move(requests_.front());
  requests_.pop_front();
  return first;
}

bool ScreenManagerQueue::Holds(const ScreenBase* screen) const {
  return std::any_of(requests_.begin(), requests_.end(), [&](const Request& each) { return each.screen == screen; });
}

}  // namespace KTV
