#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"

namespace KTV {

// Knows where the hub's buttons need a dot because there is something new.
class UINotificationManager : public engine::Asset {
 public:
  bool ICardHasNotification(kvlib::ObjectType objectType) const;
  bool StoreHasNotification() const;
  bool DailyHasNotification() const;
  bool ChestHasNotification() const;

 private:
  static bool ChestIsReadyAtSlot(kvlib::ChestSlot slot);
  static bool IsStarChestReady();
};

}  // namespace KTV
