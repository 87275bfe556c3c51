/*
 * Keeps a running gold total for rewards that are shown one by one. OnProgressSeen sets the start
 * and files the gold by timeline progress, GetGoldWithPendingGoodie adds one entry at a time, and
 * Clear returns to the inventory's real gold.
 */
#include "ui/store/timelines/UITimelineGoldUpdater.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/TimelineGoodie.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UITimelineGoldUpdater> registered;

void UITimelineGoldUpdater::OnProgressSeen(std::vector<kvlib::TimelineGoodieOpenResult>& pendingGoodies,
                                           int startGold) {
  startGold_ = startGold;
  for (kvlib::TimelineGoodieOpenResult& each : pendingGoodies) {
    if (each.getGoodieType() != kvlib::TimelineGoodie::GoodieType::Gold || each.getGold() <= 0) continue;
    // Assigned, not added, so seeing the same goodie twice counts it once.
    progressToGold_[each.getGoodieTimelineProgress()] = each.getGold();
  }
}

int UITimelineGoldUpdater::GetGoldWithPendingGoodie(const kvlib::TimelineGoodieOpenResult& pendingGoodie) {
  const auto found = progressToGold_.find(pendingGoodie.getGoodieTimelineProgress());
  // From 100 with 50 filed, the result is 150. The entry stays until Clear, so ask once for each
  // goodie.
  if (found != progressToGold_.end()) startGold_ += found->second;
  return startGold_;
}

void UITimelineGoldUpdater::Clear() {
  startGold_ = kvlib::GCore::get().getInventory().getGold();
  progressToGold_.clear();
}

}  // namespace KTV
