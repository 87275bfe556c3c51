#pragma once

#include <deque>

#include "ui/framework/Types.h"

namespace KTV {

// Screens that were asked for and can't open yet. The same screen may wait more than once.
class ScreenManagerQueue {
 public:
  struct Request {
    ScreenBase* screen = nullptr;
    std::any data;
    bool isAnimated = true;
  };

  int Count() const { return static_cast<int>(requests_.size()); }
  void AddFirst(ScreenBase* screen, std::any data, bool isAnimated);
  void AddLast(ScreenBase* screen, std::any data, bool isAnimated);
  Request RemoveFirst();  // only when there is one
  void ClearQueue() { requests_.clear(); }
  bool Holds(const ScreenBase* screen) const;

 private:
  std::deque<Request> requests_;
};

}  // namespace KTV
