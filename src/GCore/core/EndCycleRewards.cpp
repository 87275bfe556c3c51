#include "GCore/core/EndCycleRewards.h"

#include "GCore/economy/ChestOpenResult.h"

namespace kvlib {

std::shared_ptr<ChestOpenResult> EndCycleRewards::consume() {
  if (!valid_) throw std::runtime_error("Consumer is invalid");
  if (!consumeRewards_) throw std::runtime_error("Rewards already consumed");
  const Rewards rewards = std::exchange(consumeRewards_, nullptr)();

  int gold = 0, crystals = 0, medals = 0, xp = 0;
  bool hasAny = false;
  for (const auto& [cycle, list] : rewards) {
    for (const MissionReward& each : list) {
      hasAny = true;
      if (each.isMedalsReward) {
        medals += each.value;
      } else if (each.isXPReward) {
        xp += each.value;
      } else if (each.rewardType == PurchaseCurrency::Gold) {
        gold += each.value;
      } else if (each.rewardType == PurchaseCurrency::Crystals) {
        crystals += each.value;
      }
    }
  }
  return hasAny ? std::make_shared<ChestOpenResult>(gold, crystals, medals, xp) : nullptr;
}

}  // namespace kvlib
