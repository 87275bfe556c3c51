#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "ui/framework/ScreenBase.h"

namespace KTV {

// The screens that stand below a manager, to pick them out by their classes.
class FoundScreens {
 public:
  explicit FoundScreens(const engine::Object& manager) : screens_(manager.allInChildren<ScreenBase>()) {}

  template <class T>
  void Pick(T*& out, std::vector<ScreenBase*>& order) const {
    out = nullptr;
    for (ScreenBase* each : screens_) {
      if (!out) out = dynamic_cast<T*>(each);
    }
    if (!out) throw std::runtime_error("no screen is a " + engine::typeOf<T>().name());
    order.push_back(out);
  }
  // Those that nobody needs by name: who opens one looks for its class below the manager.
  void PickOthers(std::vector<ScreenBase*>& order) const {
    for (ScreenBase* each : screens_) {
      if (std::find(order.begin(), order.end(), each) == order.end()) order.push_back(each);
    }
  }

 private:
  std::vector<ScreenBase*> screens_;
};

}  // namespace KTV
