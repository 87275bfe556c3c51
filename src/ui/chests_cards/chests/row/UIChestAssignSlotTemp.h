#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"

namespace KTV {

class AudioControllerBase;
class UIChestDataContainer;
class UserInfo;

// Where a won chest waits until it is given a slot. When all are full, a good one can be opened for crystals.
class UIChestAssignSlotTemp : public UIChestAssignSlotBase {
 public:
  void ReloadTempSlotData(UIChestObject* uiChestObject);
  void OnAssignSlot();
  void OnPurchaseChest();
  void OnOpenChestWithCrystalsConfirm(bool confirm);
  void PopulateEmptyChestSlot() override;
  void TransitionToEmptySlot(float duration);
  void UpdateChestAlphaWithDuration(float alpha, float duration) override;
  void OnScreenExit();

  // The chest that a new one drives away.
  void SpawnChestWithTierAndRarity(kvlib::Rarity rarity, int tier);
  void UpdateDespawnChestAlphaWithDuration(float alpha, float duration);
  void OnDestryOldTempChest(Action completeCB);

  UIChestDataContainer* ChestContainer() const { return chestContainer_; }
  UIChestObject* TempChestObj() const;
  void SetTempChestObj(UIChestObject* chest);

 private:
  friend void describe(engine::Type<UIChestAssignSlotTemp>& type);
  void Assign();
  void OnOpened(const Chest& chest, bool status, const std::shared_ptr<kvlib::QuickPurchase>& purchase,
                const Result& result);

  engine::Only<AudioControllerBase> audioController_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::Only<UserInfo> userInfo_;
  engine::Object* purchaseContainer_ = nullptr;
  engine::Label* priceText_ = nullptr;
  TweenButton* purchaseButton_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Object* assignContainer_ = nullptr;
  UIChestDataContainer* chestContainer_ = nullptr;
  engine::LocalText assignErrorString_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  std::string despawnSound_;
  engine::LifeRef<UIChestObject> oldTempChestObject_;
  std::string askedChest_;  // the one for which he was asked to pay crystals
};

}  // namespace KTV
