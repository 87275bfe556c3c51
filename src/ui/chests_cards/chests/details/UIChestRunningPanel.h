#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

// How a running timer can be cut: by an advert now and then, or by crystals.
class UIChestRunningPanel : public engine::Component {
 public:
  void ConfigureWithChestData(std::shared_ptr<kvlib::Chest> chest, kvlib::ChestSlot slot);
  void StopRefreshing();
  void OnCrystalsButtonClick() { stop(crystalsRefresh_); }
  void onDisable() override { StopRefreshing(); }

 private:
  friend void describe(engine::Type<UIChestRunningPanel>& type);
  void ActivateAdButton();
  engine::Routine RefreshWait();
  engine::Routine RefreshCrystals();

  TweenButton *adButton_ = nullptr, *crystalsButton_ = nullptr;
  engine::Label *adButtonTitle_ = nullptr, *crystalsTitle_ = nullptr, *waitTimeText_ = nullptr;
  engine::LocalText adsLocalizedString_, crystalsLocString_, waitTimeLocString_;
  engine::Object* waitTimeContainerRT_ = nullptr;
  std::shared_ptr<kvlib::Chest> chestData_;
  kvlib::ChestSlot slot_{};
  engine::RoutineHandle waitRefresh_, crystalsRefresh_;
};

// On the running state's group: hurrying is learned with the first chest.
class UIChestStateRunning : public engine::Component {
 public:
  void onEnable() override;

 private:
  friend void describe(engine::Type<UIChestStateRunning>& type);
  engine::Object* speedUpButton_ = nullptr;
};

}  // namespace KTV
