#include "game/levels/DynamicPlayerBarriersInfo.h"

#include <algorithm>

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<DynamicPlayerBarriersInfo> registered;

void DynamicPlayerBarriersInfo::RegisterDynamicPlayerBarrier(IDynamicPlayerBarrier& b) {
  const auto& all = dynamicPlayerBarriers_;
  if (std::find(all.begin(), all.end(), &b) == all.end()) dynamicPlayerBarriers_.push_back(&b);
}

void DynamicPlayerBarriersInfo::DeregisterDynamicPlayerBarrier(IDynamicPlayerBarrier& b) {
  std::erase(dynamicPlayerBarriers_, &b);
}

void DynamicPlayerBarriersInfo::OpenWayForward() {
  for (IDynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->OpenWayForward();
}
void DynamicPlayerBarriersInfo::CloseWayForward() {
  for (IDynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->BlockPlayer();
}
void DynamicPlayerBarriersInfo::DisableAllBarriers() {
  for (IDynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->Disable();
}

}  // namespace KTV
