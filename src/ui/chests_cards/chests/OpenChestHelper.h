#pragma once

#include <memory>
#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"

namespace KTV {

// The chests for which the game waits: while there are any, every other action with chests is refused. A chest may wait
// more than once.
class OpenChestHelper : public engine::Asset {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;

  bool IsOpeningChest() const { return !pendingOpenChests_.empty(); }
  bool IsStartingChest() const { return !pendingTimerChests_.empty(); }
  void StorePendingOpenChest(Chest chest) { pendingOpenChests_.push_back(std::move(chest)); }
  void RemovePendingOpenChest(const Chest& chest) { Remove(pendingOpenChests_, chest); }
  void StorePendingTimerChest(Chest chest) { pendingTimerChests_.push_back(std::move(chest)); }
  void RemovePendingTimerChest(const Chest& chest) { Remove(pendingTimerChests_, chest); }
  void CancalAllPendingOpenedChests() { pendingOpenChests_.clear(); }

 private:
  static void Remove(std::vector<Chest>& from, const Chest& chest);
  std::vector<Chest> pendingOpenChests_, pendingTimerChests_;
};

}  // namespace KTV
