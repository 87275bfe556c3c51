#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIOpenChestSummarySoundPanel;

// Counts down until a chest can be opened. After an advert it catches up with what that has cut.
class UIChestAssignTimer : public engine::Component {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;
  using Ended = std::function<void(const Chest& chest)>;

  void StartTimerWithChest(kvlib::ChestSlot slot, Chest chest, Ended timerCB);
  void StopTimer();
  void OnAdStarted();
  void OnAdEnded(Action adEndedExperienceCB);
  static std::string ToText(kvlib::Seconds timeLeft);  // whole hours, minutes, seconds

 private:
  friend void describe(engine::Type<UIChestAssignTimer>& type);
  engine::Routine CountDown();
  engine::Routine CatchUp(Action adEndedExperienceCB);
  void Write(kvlib::Seconds timeLeft);
  void FillBar();
  float Progress() const;
  bool IsEventChest() const;

  engine::Label* timerUILabel_ = nullptr;
  engine::Image* fillImage_ = nullptr;  // these three may be none
  engine::CanvasGroup* canvasGroup_ = nullptr;
  UIOpenChestSummarySoundPanel* soundPanel_ = nullptr;

  kvlib::Seconds timeLeft_ = 0, beforeAdTimeLeft_ = 0;
  kvlib::ChestSlot currentSlot_{};
  Chest currentChest_;
  Ended timerCB_;
  engine::RoutineHandle countdown_, afterAd_;
};

}  // namespace KTV
