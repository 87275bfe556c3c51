#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

class DynamicPlayerBarrier;

// The barriers of the level, which open and close together.
class DynamicPlayerBarriersInfo : public engine::Asset {
 public:
  void RegisterDynamicPlayerBarrier(DynamicPlayerBarrier& b);
  void DeregisterDynamicPlayerBarrier(DynamicPlayerBarrier& b);
  void OpenWayForward();  // those behind the player stay
  void CloseWayForward();
  void DisableAllBarriers();  // they rise no more, until the level is set up again

 private:
  std::vector<DynamicPlayerBarrier*> dynamicPlayerBarriers_;
};

}  // namespace KTV
