#include "game/levels/DynamicPlayerBarriersInfo.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/levels/DynamicPlayerBarrier.h"

namespace KTV {

static engine::Registered<DynamicPlayerBarriersInfo> registered;

void DynamicPlayerBarriersInfo::RegisterDynamicPlayerBarrier(DynamicPlayerBarrier& b) {
  const auto& all = dynamicPlayerBarriers_;
  if (std::find(all.begin(), all.end(), &b) == all.end()) dynamicPlayerBarriers_.push_back(&b);
}

void DynamicPlayerBarriersInfo::DeregisterDynamicPlayerBarrier(DynamicPlayerBarrier& b) {
  std::erase(dynamicPlayerBarriers_, &b);
}

void DynamicPlayerBarriersInfo::OpenWayForward() {
  for (DynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->OpenWayForward();
}
void DynamicPlayerBarriersInfo::CloseWayForward() {
  for (DynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->BlockPlayer();
}
void DynamicPlayerBarriersInfo::DisableAllBarriers() {
  for (DynamicPlayerBarrier* barrier : dynamicPlayerBarriers_) barrier->SetIsDisabled(true);
}

}  // namespace KTV
