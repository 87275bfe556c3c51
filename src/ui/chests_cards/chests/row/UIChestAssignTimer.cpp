#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"

#include <algorithm>
#include <cmath>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/chests_cards/chests/UIOpenChestSummarySoundPanel.h"

namespace KTV {

constexpr float AFTER_AD_DELAY = 1.09f, CATCH_UP = 0.4f, LEAST_FILL = 0.01f;
constexpr kvlib::Seconds OVER = 0.01;

void describe(engine::Type<UIChestAssignTimer>& type) {
  using T = UIChestAssignTimer;
  type.field("timerUILabel", &T::timerUILabel_).fromChildren().required();
  type.field("fillImage", &T::fillImage_);
  type.field("canvasGroup", &T::canvasGroup_);
  type.field("soundPanel", &T::soundPanel_);
}
static engine::Registered<UIChestAssignTimer> registered;

static std::shared_ptr<kvlib::Chest> chestAt(kvlib::ChestSlot slot) {
  return kvlib::GCore::get().getSlotsMaster().getChestAtSlot(slot);
}

std::string UIChestAssignTimer::ToText(kvlib::Seconds timeLeft) {
  const int seconds = static_cast<int>(std::max(0.0, timeLeft));
  return engine::format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void UIChestAssignTimer::Write(kvlib::Seconds timeLeft) { timerUILabel_->setText(ToText(timeLeft)); }

bool UIChestAssignTimer::IsEventChest() const { return currentChest_->isEventChest(); }

float UIChestAssignTimer::Progress() const {
  const double whole = currentChest_->getUnlockTime() - currentChest_->getStartTime();
  return whole > 0 ? 1 - static_cast<float>(timeLeft_ / whole) : 1;
}

void UIChestAssignTimer::FillBar() {
  if (!fillImage_) return;
  engine::Object* bar = fillImage_->object().parent();
  bar->setActive(!IsEventChest());
  if (!IsEventChest()) fillImage_->setFillAmount(std::max(LEAST_FILL, Progress()));
}

void UIChestAssignTimer::StartTimerWithChest(kvlib::ChestSlot slot, Chest chest, Ended timerCB) {
  currentSlot_ = slot;
  currentChest_ = std::move(chest);
  timerCB_ = std::move(timerCB);
  timerUILabel_->object().setActive(true);
  if (canvasGroup_) canvasGroup_->setAlpha(1);
  timeLeft_ = currentChest_->getTimeLeft();
  stop(countdown_);
  countdown_ = start(CountDown());
}

void UIChestAssignTimer::StopTimer() { stop(countdown_); }

engine::Routine UIChestAssignTimer::CountDown() {
  for (bool isFirst = true;; isFirst = false) {
    currentChest_ = chestAt(currentSlot_);
    if (!currentChest_) {
      if (isFirst) {
        const engine::Object* parent = object().parent();
        base::Log::info((parent ? parent->name() : object().name()) +
                        " : SLOT : " + std::to_string(static_cast<int>(currentSlot_)));
      }
      co_return;
    }
    timeLeft_ = currentChest_->getTimeLeft();
    FillBar();
    Write(timeLeft_);
    if (timeLeft_ < OVER) {
      const Ended ended = timerCB_;  // may start another countdown
      const Chest chest = currentChest_;
      countdown_ = {};
      if (ended) ended(chest);
      co_return;
    }
    co_await engine::seconds(1);
  }
}

void UIChestAssignTimer::OnAdStarted() {
  stop(countdown_);
  if (!currentChest_) currentChest_ = chestAt(currentSlot_);
  beforeAdTimeLeft_ = currentChest_ ? currentChest_->getTimeLeft() : 0;
  currentChest_ = nullptr;
}

void UIChestAssignTimer::OnAdEnded(Action adEndedExperienceCB) {
  stop(afterAd_);
  if (!object().isActive()) {  // the chest has gone on meanwhile
    if (adEndedExperienceCB) adEndedExperienceCB();
    return;
  }
  afterAd_ = start(CatchUp(std::move(adEndedExperienceCB)));
}

engine::Routine UIChestAssignTimer::CatchUp(Action adEndedExperienceCB) {
  co_await engine::realSeconds(AFTER_AD_DELAY);
  currentChest_ = chestAt(currentSlot_);
  timeLeft_ = currentChest_ ? currentChest_->getTimeLeft() : 0;
  if (fillImage_ && currentChest_) {
    if (soundPanel_) soundPanel_->StartPlayingSound();
    engine::tweenValue<float>(static_cast<float>(beforeAdTimeLeft_), static_cast<float>(timeLeft_), CATCH_UP,
                              [this](float seconds) { Write(seconds); })
        .owner(*this)
        .unscaled();
    const bool isOver = timeLeft_ < OVER;
    engine::tween(*fillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, isOver ? 1 : Progress(),
                  CATCH_UP)
        .unscaled();
    co_await engine::realSeconds(CATCH_UP);
    if (isOver && canvasGroup_) {
      engine::tweenAlpha(*canvasGroup_, 0, CATCH_UP).unscaled();
      co_await engine::realSeconds(CATCH_UP);
    }
    if (soundPanel_) soundPanel_->StopPlayingSound();
  }
  Write(timeLeft_);
  if (timeLeft_ >= OVER) {
    stop(countdown_);
    countdown_ = start(CountDown());
  }
  if (adEndedExperienceCB) adEndedExperienceCB();
}

}  // namespace KTV
