#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"

#include <charconv>
#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/MetaProduct.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/StoreManager.h"
#include "engine/core/EnumNames.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/chests_cards/chests/details/UIChestDetailsStatePanel.h"
#include "ui/chests_cards/chests/details/UIChestRewardsPanel.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"
#include "ui/chests_cards/chests/row/UIChestDataManager.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

using kvlib::ChestSlot;
using kvlib::GCore;
using LoadingColor = LoadingPanel::LoadingColor;
constexpr const char* NOT_ENOUGH_CRYSTALS = "errors/not_enugh_crystals";

void describe(engine::Enum<ChestDetailsState>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<UIChestDetailsPopupScreen>& type) {
  using T = UIChestDetailsPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("rewardsPanel", &T::rewardsPanel_).fromChildren().required();
  type.field("cardRewardsPanel", &T::cardRewardsPanel_).fromChildren().required();
  type.field("detailsStatePanel", &T::detailsStatePanel_).fromChildren().required();
  type.field("eventsChestData", &T::eventsChestData_).required();
  type.field("normalChestData", &T::normalChestData_).required();
  type.field("tierRT", &T::tierRT_).required();
  type.field("medalsPanel", &T::medalsPanel_).required();
  type.field("medalsText", &T::medalsText_).required();
  type.field("adObject", &T::adObject_).required();
  type.field("infoText", &T::infoText_).required();
  type.field("infoStr", &T::infoStr_);
  type.field("previewStr", &T::previewStr_);
  type.field("starInfoStr", &T::starInfoStr_);
  type.field("starReadyStr", &T::starReadyStr_);
  type.method("OnStartButtonClick", &T::OnStartButtonClick);
  type.method("OnAdButtonClick", &T::OnAdButtonClick);
  type.method("OnOpenChestWithCrystals", &T::OnOpenChestWithCrystals);
  type.method("OnOpenChestButtonPress", &T::OnOpenChestButtonPress);
  type.method("OnPurchaseTempSlotWithCrystals", &T::OnPurchaseTempSlotWithCrystals);
  type.method("OnPurchaseStoreWithCrystals", &T::OnPurchaseStoreWithCrystals);
}
static engine::Registered<UIChestDetailsPopupScreen> registered;

static std::shared_ptr<kvlib::Chest> chestAt(ChestSlot slot) {
  return GCore::get().getSlotsMaster().getChestAtSlot(slot);
}

void UIChestDetailsPopupScreen::OpenAbove(const ScreenBase& screen, const ChestDetailsData& data) {
  const bool mustWait = IsOpen() || Manager()->EnqueuedScreensCount() > 0;  // below what was just bought
  if (Manager()->IsScreenOnTop(&screen) && !mustWait) Manager()->OpenScreen(this, data, true);
}

void UIChestDetailsPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  ++visit_;
  screenData_ = NeededData<ChestDetailsData>(data);
  ReloadDetailsScreen();
  detailsStatePanel_->OnScreenEnter(ScreenTweenAnimationInfo()->ShowDurationPerItem());
}

UIChestDetailsPopupScreen::Chest UIChestDetailsPopupScreen::ShownChest() const {
  return screenData_.rewardChest ? screenData_.rewardChest : chestAt(screenData_.slot);
}

bool UIChestDetailsPopupScreen::ChooseState(Chest& chest, ChestDetailsState& state) {
  using enum ChestDetailsState;
  if (kvlib::MetaProduct* product = screenData_.metaProduct.get()) {
    chest = product->chest();
    const bool isOne = product->chestCount == 0;
    const bool isReady = isOne && product->isChestReadyForOpen();
    screenData_.rewardChest = isReady ? chest : nullptr;
    state = isReady ? STATE_OPEN : isOne ? STATE_PURCHASE_STORE : STATE_INFO;
    return true;
  }
  if (screenData_.rewardChest) {
    chest = screenData_.rewardChest;
    state = STATE_INFO;
    return true;
  }
  const ChestSlot slot = screenData_.slot;
  chest = chestAt(slot);
  if (!chest) return false;
  if (slot == ChestSlot::Medal) {
    state = STATE_EVENTS_CHEST;
  } else if ((slot == ChestSlot::Temp && UIChestDataManager::CanAssignSlot()) || chest->isStarChest()) {
    state = STATE_INFO;
  } else if (slot != ChestSlot::Temp && !chest->hasStartedTimer() && chest->canStartTimer()) {
    state = STATE_START;
  } else if (chest->hasStartedTimer()) {
    state = chest->getTimeLeft() > 0 ? STATE_RUNNING : STATE_OPEN;
  } else {
    state = chest->canOpenChestOnTempSlotWithCrystals() ? STATE_PURCHASE_TEMP : STATE_INFO;
  }
  return true;
}

void UIChestDetailsPopupScreen::ReloadDetailsScreen() {
  if (!IsOpen()) return;
  Chest chest;
  ChestDetailsState state = ChestDetailsState::STATE_INFO;
  if (!ChooseState(chest, state)) return CloseSelf();
  ShowContent(chest);
  detailsStatePanel_->Initalize(state, screenData_.metaProduct, chest, screenData_.slot,
                                [this] { ReloadDetailsScreen(); });
}

void UIChestDetailsPopupScreen::ShowContent(const Chest& chest) {
  adObject_->setActive(!chest->isTutorialChest());
  const bool isPreview = screenData_.rewardChest || screenData_.metaProduct;
  infoText_->setText(isPreview                   ? previewStr_
                     : !chest->isStarChest()     ? infoStr_
                     : chest->canOpenStarChest() ? starReadyStr_
                                                 : starInfoStr_);
  const bool isEvent = chest->isEventChest();
  normalChestData_->setActive(!isEvent);
  eventsChestData_->setActive(isEvent);
  tierRT_->setActive(!isEvent && !chest->isMedalsChest() && !chest->isXPChest());
  ChestRewardRange range;
  if (isEvent) {
    chest->getMedalsRange(range.min, range.max);
    medalsPanel_->setActive(range.HasReward());
    medalsText_->setText(range.ToText());
    return;
  }
  ChestRewardRange tokens;
  chest->getGoldRange(range.min, range.max);
  chest->getTokensRange(tokens.min, tokens.max);
  rewardsPanel_->Initalize({}, range, tokens);
  cardRewardsPanel_->Initalize(*chest);
}

// The star chest stands in none.
void UIChestDetailsPopupScreen::ReloadRow() {
  const UIChestAssignSlotBase* slot = screenData_.slotContainer;
  if (slot && slot->SlotsContainer()) slot->SlotsContainer()->ReloadData();
}

void UIChestDetailsPopupScreen::OnStartButtonClick() {
  if (auto* slot = dynamic_cast<UIChestAssignSlot*>(screenData_.slotContainer)) slot->OnStartSlot();
}
void UIChestDetailsPopupScreen::OnAdButtonClick() {
  if (screenData_.slotContainer) screenData_.slotContainer->WatchAd();
}

void UIChestDetailsPopupScreen::OnAdEnded(Action afterAdExperienceCB) {
  ChestTimer()->OnAdEnded([this, visit = visit_, afterAdExperienceCB = std::move(afterAdExperienceCB)] {
    if (visit == visit_) ReloadDetailsScreen();
    if (afterAdExperienceCB) afterAdExperienceCB();
    StopLoading(true);
  });
}

void UIChestDetailsPopupScreen::OnOpenChestWithCrystals() {
  GCore::get().cancelRewardLoad();
  const Chest chest = ShownChest();
  if (!chest) return PerformBack();
  askedChest_ = chest->getId();
  if (chest->isTutorialChest()) return OnOpenChestWithCrystalsConfirm(true);
  AskForCrystals(*chest, chest->getOpenPriceInCrystals());
}

void UIChestDetailsPopupScreen::OnPurchaseTempSlotWithCrystals() {
  GCore::get().cancelRewardLoad();
  const Chest chest = ShownChest();
  if (!chest) return PerformBack();
  askedChest_ = chest->getId();
  AskForCrystals(*chest, chest->getTempSlotOpenPriceInCrystals());
}

void UIChestDetailsPopupScreen::AskForCrystals(kvlib::Chest& chest, int price) {
  const bool isReady = price == 0;  // since a moment ago: there is nothing to ask
  if (isReady || userInfo_->Crystals() < price) return OnOpenChestWithCrystalsConfirm(true);  // offers what is missing
  Manager()->OpenScreen(
      uiInstance_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(
          ConfirmType::CT_CRYSTALS, [this](bool yes) { OnOpenChestWithCrystalsConfirm(yes); }, false, price,
          engine::Texts::format("chest/opened_now",
                                engine::Texts::get(UIChestObject::RarityToString(chest.getRarity())))),
      true);
}

// While he was asked, or paid for crystals, the progress of another device may have changed what lies here.
void UIChestDetailsPopupScreen::OnOpenChestWithCrystalsConfirm(bool confirmed) {
  const Chest chest = ShownChest();
  const bool isStillHere = IsOpen() && chest && chest->getId() == askedChest_;
  const bool canOpen = isStillHere && (chest->hasStartedTimer() || chest->canOpenChestOnTempSlotWithCrystals());
  if (!confirmed || !canOpen) return ReloadDetailsScreen();
  StartLoadingWithColor(LoadingColor::LC_PURPLE);
  const int price = chest->getOpenPriceInCrystals();
  openChestHelper_->StorePendingOpenChest(chest);
  chest->openChestWithCrystals([this, chest, price](bool status, const std::shared_ptr<kvlib::QuickPurchase>& purchase,
                                                    const Result& result) {
    openChestHelper_->RemovePendingOpenChest(chest);
    SetInputEnabled(true);
    if (purchase && !purchase->hasSuccess()) {
      Manager()->OpenScreen(
          uiInstance_->Screens().Get<UIConvertScreen>(),
          UIConvertScreenData(purchase, false, [this](bool done) { OnOpenChestWithCrystalsConfirm(done); }, {}), true);
      return StopLoading(true);
    }
    if (!status) UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
    if (!status || !result) {
      StopLoading(true);
      ReloadRow();
      return;
    }
    StopLoading(false);
    Reveal(chest, result);
    TimeController::ExecuteDelayedAction(this, [this] { CloseSelf(); });
    DuskmarrowAnalytics::Instance()->OnChestOpenWithGems(price);
  });
}

void UIChestDetailsPopupScreen::OnOpenChestButtonPress() {
  GCore::get().cancelRewardLoad();
  const Chest chest = ShownChest();
  if (!chest) return PerformBack();
  if (openChestHelper_->IsOpeningChest()) return;
  const bool isGiven = screenData_.rewardChest != nullptr;
  const bool isReady = screenData_.metaProduct ? screenData_.metaProduct->isChestReadyForOpen()
                                               : chest->hasStartedTimer() && chest->getTimeLeft() <= 0;
  if (!isReady) return ReloadDetailsScreen();  // another device was faster
  StartLoadingWithColor(LoadingColor::LC_GREEN);
  openChestHelper_->StorePendingOpenChest(chest);
  chest->openChest([this, chest, isGiven](bool success, const Result& result) {
    openChestHelper_->RemovePendingOpenChest(chest);
    SetInputEnabled(true);
    if (!success) {
      UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
      StopLoading(true);
      return ReloadDetailsScreen();
    }
    StopLoading(false);
    if (!result) return PerformBack();
    Reveal(chest, result);
    if (!isGiven) return;
    screenData_.rewardChest = nullptr;
    screenData_.metaProduct = nullptr;
    uiInstance_->Screens().Get<UIStoreScreen>()->OnReloadButtonPressed();
    CloseSelf();
  });
}

void UIChestDetailsPopupScreen::Reveal(const Chest& chest, const Result& result) {
  UIChestObject* widget = detailsStatePanel_->TakeChest(*chest);  // the broker's from now on
  widget->SkeletonGraphic().tracks().clear();
  UIOpenChestScreen* reveal = uiInstance_->Screens().Get<UIOpenChestScreen>();
  openChestScreenBroker_->OpenScreenWithOpenedChest(Manager(), this, reveal, nullptr, reveal->ChestPlaceholder(),
                                                    widget, result);
}

void UIChestDetailsPopupScreen::OnPurchaseStoreWithCrystals() {
  const int price = ParseInt(screenData_.metaProduct->product->price);
  if (userInfo_->Crystals() < price) return ShowError(NOT_ENOUGH_CRYSTALS);
  Manager()->OpenScreen(
      uiInstance_->Screens().Get<UIConfirmScreen>(),
      UIConfirmScreenData(
          ConfirmType::CT_CRYSTALS, [this](bool yes) { OnPurchaseConfirmedClick(yes); }, false, price,
          engine::Texts::get(UIChestObject::RarityToString(screenData_.metaProduct->chest()->getRarity()))),
      true);
}

void UIChestDetailsPopupScreen::OnPurchaseConfirmedClick(bool status) {
  if (!status || !screenData_.metaProduct) return;
  SetInputEnabled(false);
  StartLoadingWithColor(LoadingColor::LC_PURPLE);
  GCore::get().getStoreManager().purchase(screenData_.metaProduct, uiInstance_->GetPurchaseLocation());
}

int UIChestDetailsPopupScreen::ParseInt(const std::string& text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : 0;
}

void UIChestDetailsPopupScreen::ShowError(const char* term) const {
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(engine::Texts::get(term), true);
}

void UIChestDetailsPopupScreen::PerformBack() {
  if (openChestHelper_->IsOpeningChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
  if (openChestHelper_->IsStartingChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestTimerMessage();
  CloseSelf();
}

void UIChestDetailsPopupScreen::OnConfirmGoToStoreScreen(bool confirmed) {
  if (!confirmed) return;
  CloseSelf();
  ScreenRegistry& screens = uiInstance_->Screens();
  Manager()->ToggleScreen(screens.Get<UIHomeScreen>(), screens.Get<UIStoreScreen>(),
                          UIStoreScreenData(UIStoreScreenData::SECTION_CRYSTALS), true);
}

void UIChestDetailsPopupScreen::OnExit() {
  GCore::get().cancelRewardLoad();
  if (UIChestAssignSlotBase* slot = screenData_.slotContainer) {
    slot->CancelWatchAd();
    if (!Manager()->IsScreenOpen(uiInstance_->Screens().Get<UIOpenChestScreen>())) ReloadRow();
  }
  detailsStatePanel_->OnScreenExit(ScreenTweenAnimationInfo()->HideDurationPerItem());
  SetInputEnabled(true);
  StopLoading(true);
  UIBaseMainScreen::OnExit();
}

void UIChestDetailsPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  UIHomeScreen* home = uiInstance_->Screens().Get<UIHomeScreen>();
  if (Manager()->IsScreenOnTop(home)) home->OnCustomBrokerAnimationComplete();
  if (!IsOpen()) detailsStatePanel_->OnScreenExitComplete();
}

void UIChestDetailsPopupScreen::StartLoadingWithColor(LoadingColor color) {
  detailsStatePanel_->StartLoadingWithColor(color);
}
void UIChestDetailsPopupScreen::StopLoading(bool showCanvas) { detailsStatePanel_->StopLoading(showCanvas); }
UIChestAssignTimer* UIChestDetailsPopupScreen::ChestTimer() const { return detailsStatePanel_->ChestTimer(); }

}  // namespace KTV
