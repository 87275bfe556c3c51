#pragma once

#include <stdexcept>
#include <vector>

#include "engine/core/Type.h"
#include "ui/framework/Types.h"

namespace KTV {

// The screens of one manager. They are found by their classes below it, so that content only has to place them:
//
//   screens.Get<UIStoreScreen>()
class ScreenRegistry {
 public:
  void Find(engine::Object& manager);
  void InitializeAll(UIInstanceBase* uiInstance);
  void SetActiveAll(bool active) const;  // seen and touchable
  bool ScreensInitalized() const { return screensInitalized_; }
  const std::vector<ScreenBase*>& All() const { return all_; }  // in the order of their initialisation

  template <class T>
  T* Get() const {
    for (ScreenBase* each : all_) {
      if (T* found = dynamic_cast<T*>(each)) return found;
    }
    throw std::runtime_error("no screen is a " + engine::typeOf<T>().name());
  }

 private:
  std::vector<ScreenBase*> all_;
  bool screensInitalized_ = false;
};

}  // namespace KTV
