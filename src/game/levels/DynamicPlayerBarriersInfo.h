#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// What stands in the player's way until the level opens it.
class IDynamicPlayerBarrier {
 public:
  virtual ~IDynamicPlayerBarrier() = default;
  virtual void BlockPlayer() = 0;
  virtual void OpenWayForward() = 0;  // only one that lies ahead
  virtual void Disable() = 0;         // rises no more, until the level is set up again
};

// The barriers of the level, which open and close together.
class DynamicPlayerBarriersInfo : public engine::Asset {
 public:
  void RegisterDynamicPlayerBarrier(IDynamicPlayerBarrier& b);
  void DeregisterDynamicPlayerBarrier(IDynamicPlayerBarrier& b);
  void OpenWayForward();
  void CloseWayForward();
  void DisableAllBarriers();

 private:
  std::vector<IDynamicPlayerBarrier*> dynamicPlayerBarriers_;
};

}  // namespace KTV
