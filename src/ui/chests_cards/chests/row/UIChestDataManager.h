#pragma once

namespace KTV {

// What the row of chests can take now.
class UIChestDataManager {
 public:
  static bool CanAssignSlot();  // one of the timed slots is free
  static bool CanStartSlot();   // no timer runs
};

}  // namespace KTV
