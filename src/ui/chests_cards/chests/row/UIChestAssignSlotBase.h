#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIChestSlotsContainer;

// A place of the home screen's row of chests.
class UIChestAssignSlotBase : public engine::Component {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;
  using Result = std::shared_ptr<kvlib::ChestOpenResult>;
  static constexpr float READ_SHAKE_DELAY = 6;   // seconds; a ready chest shakes after a random part of it
  static inline bool InteractionEnabled = true;  // of the whole row; off while a request is under way

  void PopulateWithSlot(kvlib::ChestSlot slot, UIChestSlotsContainer* container, Action onAssignCB, Action onStartCB,
                        Action onTimerEndCB, Action onOpenCB);
  virtual void ReloadData() {}
  virtual void PopulateEmptyChestSlot() {}
  virtual void OpenChestWithResult(const Chest& chest, const Result& result) {}
  virtual void WatchAd() {}
  virtual void CancelWatchAd() {}
  virtual void TransitionToFilledState(float duration, UIChestObject* chestObject) {}
  virtual void UpdateChestAlphaWithDuration(float alpha, float duration) {}

  void OpenDetails();  // of its chest, once however often it's tapped
  UIChestSlotsContainer* SlotsContainer() const { return slotsContainer_; }
  kvlib::ChestSlot CurrentSlot() const { return currentSlot_; }

  static float ReadyShakeWait();
  static void Fade(UIChestObject* chest, float alpha, float duration);  // it may be none

 protected:
  friend void describe(engine::Type<UIChestAssignSlotBase>& type);
  // Whether another request is under way, which is told to the player then.
  bool IsBusy() const;
  Chest CurrentChest() const;
  void Open(const Chest& chest);                                 // then OpenChestWithResult(), unless nobody answers
  virtual void ShowOpening(bool isOpening) { (void)isOpening; }  // until the answer is there
  void Reveal(UIChestObject& widget, const Result& result);      // on a screen of its own, and home from there

  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::CanvasGroup *placeholderCanvasGroup_ = nullptr, *chestContainerCanvasGroup_ = nullptr;
  UIChestSlotsContainer* slotsContainer_ = nullptr;
  kvlib::ChestSlot currentSlot_{};
  Action onAssignCB_, onStartCB_, onOpenCB_, onTimerEndCB_;
};
void describe(engine::Type<UIChestAssignSlotBase>& type);

}  // namespace KTV
