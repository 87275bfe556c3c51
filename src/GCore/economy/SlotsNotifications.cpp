#include <algorithm>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "NativeComm/components/Misc.h"

// What the device tells a player who is away.
namespace kvlib {

using NativeComm::NComm;

namespace {

constexpr const char* TITLE = "Duskmarrow";
constexpr int BADGE = 1;

}  // namespace

void SlotsMasterInternal::scheduleNotifications(bool hasFastNotification) {
  core_.getMisc().scheduleNotification(TITLE, "You haven't played for a while!", N_BRANN_PARAM, N_6_DAYS_TIME,
                                       N_6_DAYS_TIME, true, N_BRANN_ID, BADGE);
  if (onNotifScheduledCB_) onNotifScheduledCB_(N_BRANN_PARAM);

  std::vector<std::shared_ptr<Chest>> chests;
  for (const Slot s : {Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4}) {
    if (auto chest = getChestAtSlot(s)) chests.push_back(std::move(chest));
  }
  // The last one to get ready speaks for all; a chest without a timer only when nothing runs.
  std::ranges::stable_sort(chests, {},
                           [](const auto& chest) { return std::pair(chest->hasStartedTimer(), chest->getTimeLeft()); });
  while (!chests.empty()) {
    const auto chest = chests.back();
    chests.pop_back();
    if (!chest->hasStartedTimer()) {
      if (!hasFastNotification) {
        scheduleNotification(chest->getRarity(), "You didn't start the timer of one of your chests!",
                             N_BASE_TIME_SECONDS, 0);
      }
      return;
    }
    if (const Seconds left = chest->getTimeLeft(); left > 1) {
      const NComm::Platform platform = core_.getPlatform();
      const bool repeats = platform != NComm::Platform::iOS && platform != NComm::Platform::OSX;
      return scheduleNotification(chest->getRarity(), "Chest is ready!", static_cast<int>(left),
                                  repeats ? N_REPEAT_TIME : 0);
    }
  }
}

void SlotsMasterInternal::scheduleNotification(Rarity rarity, const std::string& text, int delay, int repeat) {
  constexpr const char* PARAMS[] = {N_COMMON_PARAM, N_RARE_PARAM, N_EPIC_PARAM, N_LEGENDARY_PARAM};
  if (rarity > Rarity::Legendary) throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(rarity));
  const int index = static_cast<int>(rarity);
  core_.getMisc().scheduleNotification(TITLE, text, PARAMS[index], delay, repeat, true, N_COMMON_ID + index, BADGE);
  if (onNotifScheduledCB_) onNotifScheduledCB_(PARAMS[index]);
}

void SlotsMasterInternal::stopNotifications() {
  core_.getMisc().stopNotification({{N_COMMON_ID, N_RARE_ID, N_EPIC_ID, N_LEGENDARY_ID, N_BRANN_ID}});
}

}  // namespace kvlib
