/*
 * Keeps the ways to speed up a running chest up to date: an ad button or the wait until the next
 * ad, and a button with the price in crystals. ConfigureWithChestData chooses what to show and
 * starts the routines, which fetch the chest from its slot on each round and end when the slot is
 * empty. When the wait is over, its routine hands over to ActivateAdButton.
 */
#include "ui/chests_cards/chests/details/UIChestRunningPanel.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

// In seconds: the wait is shown to the second, while the price is read only twice a minute.
constexpr float WAIT_REFRESH = 1, CRYSTALS_REFRESH = 30;
constexpr int OPEN_CHEST_TUTORIAL = 200;

void describe(engine::Type<UIChestRunningPanel>& type) {
  using T = UIChestRunningPanel;
  type.field("adButton", &T::adButton_).required();
  type.field("adButtonTitle", &T::adButtonTitle_).required();
  type.field("adsLocalizedString", &T::adsLocalizedString_);
  type.field("crystalsButton", &T::crystalsButton_).required();
  type.field("crystalsTitle", &T::crystalsTitle_).required();
  type.field("crystalsLocString", &T::crystalsLocString_);
  type.field("waitTimeContainerRT", &T::waitTimeContainerRT_).required();
  type.field("waitTimeText", &T::waitTimeText_).required();
  type.field("waitTimeLocString", &T::waitTimeLocString_);
  type.method("OnCrystalsButtonClick", &T::OnCrystalsButtonClick);
}
static engine::Registered<UIChestRunningPanel> registered;

static std::shared_ptr<kvlib::Chest> chestAt(kvlib::ChestSlot slot) {
  return kvlib::GCore::get().getSlotsMaster().getChestAtSlot(slot);
}

void UIChestRunningPanel::ConfigureWithChestData(std::shared_ptr<kvlib::Chest> chest, kvlib::ChestSlot slot) {
  chestData_ = std::move(chest);
  slot_ = slot;
  // Routines of an earlier chest must end first, or two of them would write to the same texts.
  StopRefreshing();
  if (chestData_->isEventChest()) {
    adButton_->object().setActive(false);
    waitTimeContainerRT_->setActive(false);
    crystalsButton_->object().setActive(false);
    return;
  }
  if (chestData_->getNextAdTimeLeft() > 0) {
    adButton_->object().setActive(false);
    waitTimeContainerRT_->setActive(true);
    waitRefresh_ = start(RefreshWait());
  } else {
    ActivateAdButton();
  }
  crystalsRefresh_ = start(RefreshCrystals());
}

void UIChestRunningPanel::StopRefreshing() {
  stop(waitRefresh_);
  stop(crystalsRefresh_);
}

void UIChestRunningPanel::ActivateAdButton() {
  waitTimeContainerRT_->setActive(false);
  // Fetched again because the chest may have left its slot during the wait; the ad button then
  // stays hidden.
  chestData_ = chestAt(slot_);
  adButton_->object().setActive(chestData_ && !chestData_->isTutorialChest());
  if (!chestData_) return;
  adButtonTitle_->setText(adsLocalizedString_.format(UIChestAssignTimer::ToText(chestData_->getAdReduceTimeSeconds())));
}

engine::Routine UIChestRunningPanel::RefreshWait() {
  while ((chestData_ = chestAt(slot_))) {
    const int left = static_cast<int>(chestData_->getNextAdTimeLeft());
    if (left <= 0) {
      // The routine is about to end by itself, so its handle is dropped and StopRefreshing has
      // nothing old to stop.
      waitRefresh_ = {};
      ActivateAdButton();
      co_return;
    }
    // 125 seconds left give 2 and 5, shown as "02:05"; an hour gives "60:00", as minutes do not
    // roll over.
    waitTimeText_->setText(waitTimeLocString_.format(engine::format("{0:00}:{1:00}", left / 60, left % 60)));
    co_await engine::seconds(WAIT_REFRESH);
  }
}

engine::Routine UIChestRunningPanel::RefreshCrystals() {
  while ((chestData_ = chestAt(slot_)) && chestData_->isValid()) {
    const int price = chestData_->getOpenPriceInCrystals();
    // A price of zero hides the button, but the loop goes on and can bring it back.
    crystalsButton_->object().setActive(price > 0);
    crystalsTitle_->setText(crystalsLocString_.format(price));
    co_await engine::seconds(CRYSTALS_REFRESH);
  }
}

void describe(engine::Type<UIChestStateRunning>& type) {
  type.field("speedUpButton", &UIChestStateRunning::speedUpButton_).required();
}
static engine::Registered<UIChestStateRunning> stateRegistered;

void UIChestStateRunning::onEnable() {
  // Asked each time the object is enabled, so the button appears on the next showing after the
  // tutorial is done.
  speedUpButton_->setActive(kvlib::GCore::get().hasCompletedTutorial(OPEN_CHEST_TUTORIAL));
}

}  // namespace KTV
