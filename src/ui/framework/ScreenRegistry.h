#pragma once

#include <vector>

#include "ui/framework/Types.h"

namespace KTV {

// The screens of one manager. They are found by their classes below it, so that content only has to place them.
class ScreenRegistry {
 public:
  // Throws when one is missing.
  virtual void Find(engine::Object& manager) = 0;
  virtual void InitializeAll(UIInstanceBase* uiInstance);
  void SetActiveAll(bool active) const;  // seen and touchable
  bool ScreensInitalized() const { return screensInitalized_; }
  const std::vector<ScreenBase*>& All() const { return all_; }  // in the order of their initialisation

 protected:
  ~ScreenRegistry() = default;
  std::vector<ScreenBase*> all_;

 private:
  bool screensInitalized_ = false;
};

}  // namespace KTV
