#pragma once

#include <map>

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/chests_cards/chests/details/UIChestRewardsPanel.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class LayoutElement;
}

namespace KTV {

class UserInfo;

// A chest of the store in short: its gold, how many cards of each rarity it holds at least, and its price or a button
// to open it. The chest details say more; nothing leads here yet. Opened with a ChestDetailsData of the store.
class UIStoreChestDetailsPopupScreen : public UIBaseMainScreen {
 public:
  void ReloadDetailsScreen();
  void OnOpenChestButtonPress();
  void OnPurchaseButtonPressed();

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override { CloseSelf(); }
  void onCreate() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIStoreChestDetailsPopupScreen>& type);
  void ShowCards();
  void SetInputEnabled(bool inputEnabled);
  void OnPurchaseConfirmedClick(bool confirmed);
  void OnPurchased(bool success);
  void OnOpened(bool success, const std::shared_ptr<kvlib::ChestOpenResult>& result);
  int Price() const;

  engine::Only<UserInfo> userInfo_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::Image* light_ = nullptr;
  engine::Label *goldRewardText_ = nullptr, *cardsRewardText_ = nullptr, *chestTitleText_ = nullptr,
                *chestTierText_ = nullptr, *priceText_ = nullptr;
  float cardCircleWidth_ = 150;
  engine::LayoutElement* circlesLayoutElement_ = nullptr;
  std::vector<CardToObject> cardToObjects_;
  engine::Object *openContainer_ = nullptr, *purchaseContainer_ = nullptr;
  engine::Button *openChestButton_ = nullptr, *closeScreenButton_ = nullptr;
  engine::LocalText tierLocString_;
  LoadingPanel* loadingPanel_ = nullptr;

  std::map<kvlib::Rarity, const CardToObject*> rarityToObj_;
  std::shared_ptr<kvlib::MetaProduct> product_;
  std::shared_ptr<kvlib::Chest> currentChest_;
  engine::LifeRef<UIChestObject> chest_;
};
}  // namespace KTV
