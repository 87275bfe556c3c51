/*
 * Declares a chest slot, the locked view it holds and a variant behind a purchase switch. The slot
 * and its locked view refer to each other: the slot hands itself over in Initalize, and the locked
 * view reaches the row through it after a purchase. UIChestPaidSlot inherits the slot's behaviour
 * and only puts its own test in front of ReloadData.
 */
#pragma once

#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"
#include "ui/framework/widgets/LoadingPanel.h"

namespace KTV {

class UIChestAssignSlot;
class UIChestDataContainer;
class UserInfo;

// A slot that can still be bought.
class UIChestAssignSlotStateLocked : public engine::Component {
 public:
  void Initalize(UIChestAssignSlot& assignSlot, kvlib::ChestSlot coreSlot);
  void OnPurchaseSlot();
  // True means go on with the purchase; it is also passed without a question when crystals are
  // short.
  void OnPurchaseConfirmedClick(bool status);
  void OnPurchaseResult(bool success);

 private:
  friend void describe(engine::Type<UIChestAssignSlotStateLocked>& type);
  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UserInfo> userInfo_;
  engine::Label* priceTextLabel_ = nullptr;
  engine::CanvasGroup* lockedStateCanvasGroup_ = nullptr;
  // Null until Initalize has run; OnPurchaseResult uses it without a test, so a purchase must come
  // after.
  UIChestAssignSlot* assignSlot_ = nullptr;
  kvlib::ChestSlot coreSlot_{};
};

// One of the four slots in which a chest's time runs.
class UIChestAssignSlot : public UIChestAssignSlotBase {
 public:
  void ReloadData() override;
  void PopulateEmptyChestSlot() override;
  void OpenChestWithResult(const Chest& chest, const Result& result) override;
  void WatchAd() override;
  void CancelWatchAd() override;
  // The chest object goes unused in this class, which fills its container from the slot instead.
  void TransitionToFilledState(float duration, UIChestObject* chestObject) override;
  void UpdateChestAlphaWithDuration(float alpha, float duration) override;

  void OnOpenSlot();
  void OnStartSlot();
  void StartLoading(LoadingPanel::LoadingColor color);
  void StopLoading(bool showCanvas);
  void OnScreenExit();

  UIChestDataContainer* ChestContainer() const { return chestContainer_; }
  engine::UiRect* ChestPlaceholderContainer() const { return chestPlaceholderContainer_; }
  engine::CanvasGroup* NormalStateCanvasGroup() const { return normalStateCanvasGroup_; }

 protected:
  friend void describe(engine::Type<UIChestAssignSlot>& type);
  void Unlock(const Chest& chest);
  void OnStarted(const Chest& chest, bool success);
  void ShowOpening(bool isOpening) override;

  UIChestDataContainer* chestContainer_ = nullptr;
  engine::UiRect* chestPlaceholderContainer_ = nullptr;  // where a chest lands
  engine::Object* placeholderContainer_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;  // may be none
  engine::CanvasGroup* normalStateCanvasGroup_ = nullptr;
  engine::Object* normalState_ = nullptr;
  UIChestAssignSlotStateLocked* lockedState_ = nullptr;
  // Set only during the delay before an advert, so it doubles as the mark that one is waiting.
  engine::Tween watchADTween_;
  Chest shakingChest_;  // its timer is asked for when it has shaken
};
void describe(engine::Type<UIChestAssignSlot>& type);

// The same behind a purchase; every slot is free of it for now.
class UIChestPaidSlot : public UIChestAssignSlot {
 public:
  void ReloadData() override;

 private:
  friend void describe(engine::Type<UIChestPaidSlot>& type);
  // Read on each reload to choose between the purchase container and the ordinary slot.
  bool slotEnabled_ = false;
  engine::Object* purchaseContainer_ = nullptr;
};

}  // namespace KTV
