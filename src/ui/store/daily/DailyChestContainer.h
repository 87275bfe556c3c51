#pragma once

#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "ui/store/daily/DailyContainerBase.h"

namespace KTV {

// A chest among the daily rewards. It is taken like the great one, and opens at once.
class DailyChestContainer : public DailyContainerBase {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;
  void Initalize() override {}  // it shows what it is given
  void Initalize(Chest chest);
  void OnScreenEnter() { SetTouchable(true); }
  void OnScreenExit() override;
  void DespawnOnExit() override;
  KTV::UIChestObject* UIChestObject() const { return rewardChest_.get(); }

 protected:
  kvlib::Daily::Reward Reward() const override { return kvlib::Daily::Reward::Special; }
  void Present(const Result& result) override;

 private:
  friend void describe(engine::Type<DailyChestContainer>& type);
  void OpenDetails();
  void SetTouchable(bool touchable);

  engine::UiRect* chestParent_ = nullptr;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::LifeRef<KTV::UIChestObject> rewardChest_;
  Chest kvlibRewardChest_;
};

}  // namespace KTV
