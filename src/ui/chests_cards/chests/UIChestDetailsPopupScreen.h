#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/framework/widgets/LoadingPanel.h"

namespace KTV {

class UIChestAssignSlotBase;
class UIChestAssignTimer;
class UIChestCardRewardsPanel;
class UIChestDetailsStatePanel;
class UIChestRewardsPanel;
class UserInfo;

// Which chest: one of the row, one that the store sells, or one that is given away.
struct ChestDetailsData {
  explicit ChestDetailsData(std::shared_ptr<kvlib::MetaProduct> product) : metaProduct(std::move(product)) {}
  explicit ChestDetailsData(std::shared_ptr<kvlib::Chest> rewardChest) : rewardChest(std::move(rewardChest)) {}
  ChestDetailsData(UIChestAssignSlotBase* slotContainer, kvlib::ChestSlot slot)
      : slotContainer(slotContainer), slot(slot) {}

  UIChestAssignSlotBase* slotContainer = nullptr;
  kvlib::ChestSlot slot{};
  std::shared_ptr<kvlib::MetaProduct> metaProduct;
  std::shared_ptr<kvlib::Chest> rewardChest;
};

// What can be done with the chest now.
enum class ChestDetailsState {
  STATE_PURCHASE_TEMP = 0,
  STATE_START = 1,
  STATE_RUNNING = 2,
  STATE_OPEN = 3,
  STATE_INFO = 4,
  STATE_PURCHASE_STORE = 5,
  STATE_EVENTS_CHEST = 6,
};
void describe(engine::Enum<ChestDetailsState>& names);

// A chest up close: what it may hold, and what can be done with it. Opened with a ChestDetailsData. Its state is read
// from the game core each time, so a timer that ends or a slot that empties leads on by itself.
class UIChestDetailsPopupScreen : public UIBaseMainScreen {
 public:
  using Chest = std::shared_ptr<kvlib::Chest>;
  using Result = std::shared_ptr<kvlib::ChestOpenResult>;

  // From the screen on which the chest is seen, once however often it's tapped.
  void OpenAbove(const ScreenBase& screen, const ChestDetailsData& data);
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;
  void ReloadDetailsScreen();

  void OnStartButtonClick();
  void OnAdButtonClick();
  void OnOpenChestWithCrystals();
  void OnOpenChestButtonPress();
  void OnPurchaseTempSlotWithCrystals();
  void OnPurchaseStoreWithCrystals();
  void OnOpenChestWithCrystalsConfirm(bool confirmed);
  void OnPurchaseConfirmedClick(bool status);
  void OnConfirmGoToStoreScreen(bool confirmed);

  // By the slots and the store.
  void StartLoadingWithColor(LoadingPanel::LoadingColor color);
  void StopLoading(bool showCanvas);
  void OnAdEnded(Action afterAdExperienceCB);
  void EnableButtonInput() { SetInputEnabled(true); }
  void ShowBuyButton() { StopLoading(true); }
  UIChestAssignTimer* ChestTimer() const;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIChestDetailsPopupScreen>& type);
  Chest ShownChest() const;
  bool ChooseState(Chest& chest, ChestDetailsState& state);  // false: there is no chest any more
  void ReloadRow();
  void ShowContent(const Chest& chest);
  void AskForCrystals(kvlib::Chest& chest, int price);
  void SetInputEnabled(bool isEnabled) { UpdateInteractableState(isEnabled, false); }
  void Reveal(const Chest& chest, const Result& result);
  void ShowError(const char* term) const;
  static int ParseInt(const std::string& text);

  engine::Only<UserInfo> userInfo_;
  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  UIChestRewardsPanel* rewardsPanel_ = nullptr;
  UIChestCardRewardsPanel* cardRewardsPanel_ = nullptr;
  UIChestDetailsStatePanel* detailsStatePanel_ = nullptr;
  engine::Object *eventsChestData_ = nullptr, *normalChestData_ = nullptr, *tierRT_ = nullptr, *medalsPanel_ = nullptr;
  engine::Label *medalsText_ = nullptr, *infoText_ = nullptr;
  // What opens it; of one that is only shown, nothing does.
  engine::LocalText infoStr_, starInfoStr_, starReadyStr_, previewStr_;
  engine::Object* adObject_ = nullptr;

  ChestDetailsData screenData_{nullptr, {}};
  std::string askedChest_;  // the one for which he was asked to pay crystals
  int visit_ = 0;           // so that late answers don't reach another chest's visit
};

}  // namespace KTV
