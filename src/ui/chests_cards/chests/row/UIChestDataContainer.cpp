#include "ui/chests_cards/chests/row/UIChestDataContainer.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"
#include "ui/chests_cards/chests/row/UIChestAssignTimer.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

void describe(engine::Type<UIChestDataContainer>& type) {
  using T = UIChestDataContainer;
  type.field("chestTypeText", &T::chestTypeText_);
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("stateRunning", &T::stateRunning_).required();
  type.field("stateOpen", &T::stateOpen_).required();
  type.field("stateUnlock", &T::stateUnlock_).required();
  type.field("stateWaiting", &T::stateWaiting_).required();
  type.field("statePending", &T::statePending_);
  type.field("timerComponent", &T::timerComponent_).fromChildren().required();
  type.method("OnContainerClick", &T::OnContainerClick);
}
static engine::Registered<UIChestDataContainer> registered;

static std::shared_ptr<kvlib::Chest> chestAt(kvlib::ChestSlot slot) {
  return kvlib::GCore::get().getSlotsMaster().getChestAtSlot(slot);
}

void UIChestDataContainer::onCreate() { DisableAllContainers(); }
void UIChestDataContainer::onDisable() { stop(readyShake_); }
void UIChestDataContainer::OnHomeScreenExit() { stop(readyShake_); }

void UIChestDataContainer::DisableAllContainers() {
  for (engine::Object* state : {stateRunning_, stateOpen_, stateUnlock_, stateWaiting_, statePending_}) {
    if (state) state->setActive(false);
  }
}

UIChestObject* UIChestDataContainer::PopulateWithSlot(KTV::UIChestObject* brokerChestObj, kvlib::ChestSlot slot,
                                                      UIChestAssignSlotBase* currentSlotContainer, Action onStartCB,
                                                      Action onTimerEndCB, bool spawnChest, bool skipButtonInit) {
  if (brokerChestObj) uiChestObject_ = brokerChestObj;
  stop(readyShake_);
  currentSlotContainer_ = currentSlotContainer;
  onStartCB_ = std::move(onStartCB);
  onTimerEndCB_ = std::move(onTimerEndCB);
  currentSlot_ = slot;
  DisableAllContainers();
  const std::shared_ptr<kvlib::Chest> chest = chestAt(slot);
  if (!chest) {
    DespawnChestIfNeeded();
    if (chestTypeText_) chestTypeText_->setText("");
    chestPlaceholder_->object().setActive(false);
    return nullptr;
  }
  if (chestTypeText_) chestTypeText_->setText(GetChestType(*chest));
  chestPlaceholder_->object().setActive(true);
  if (!uiChestObject_ && spawnChest) {
    uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_HOME);
    uiChestObject_->PlayIdleAnimaiton();
  }
  if (uiChestObject_) uiChestObject_->Initalize(chest.get());
  if (slot == kvlib::ChestSlot::Temp || skipButtonInit) return uiChestObject_.get();

  engine::Object* state = StateOf(chest);
  state->setActive(true);
  if (state == stateRunning_) {
    timerComponent_->StartTimerWithChest(slot, chest, [this](const auto&) {
      if (onTimerEndCB_) onTimerEndCB_();
    });
  } else if (state == stateOpen_) {
    readyShake_ = start(ShakeWhileReady());
  }
  if (chestTypeText_) chestTypeText_->object().setActive(state != stateRunning_);
  return uiChestObject_.get();
}

engine::Object* UIChestDataContainer::StateOf(const std::shared_ptr<kvlib::Chest>& chest) {
  if (!chest->hasStartedTimer()) return chest->canStartTimer() ? stateUnlock_ : stateWaiting_;
  if (chest->getTimeLeft() > 0) return stateRunning_;
  return chest->isEventChest() && statePending_ ? statePending_ : stateOpen_;
}

engine::Routine UIChestDataContainer::ShakeWhileReady() {
  for (;;) {
    co_await engine::seconds(UIChestAssignSlotBase::ReadyShakeWait());
    const std::shared_ptr<kvlib::Chest> chest = chestAt(currentSlot_);
    if (!chest || !chest->hasStartedTimer() || chest->getTimeLeft() > 0 || chest->isEventChest()) continue;
    if (!uiInstanceMain_->Manager()->IsScreenOnTop(uiInstanceMain_->Screens().Get<UIHomeScreen>())) continue;
    if (uiChestObject_) uiChestObject_->PlayShakeAnimation({});
  }
}

void UIChestDataContainer::DespawnChestIfNeeded() {
  uiChestSpawner_->Despawn(uiChestObject_.get());
  uiChestObject_ = {};
}

void UIChestDataContainer::ReparentChestPlaceholderIfNeeded() {
  if (uiChestObject_) uiChestObject_->object().setParent(&chestPlaceholder_->object());
}

void UIChestDataContainer::OnContainerClick() {
  if (openChestHelper_->IsOpeningChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
  if (openChestHelper_->IsStartingChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestTimerMessage();
  if (currentSlotContainer_) currentSlotContainer_->OpenDetails();
}

std::string UIChestDataContainer::GetChestType(kvlib::Chest& chest) {
  if (chest.isEventChest()) return "";
  switch (chest.getRarity()) {
    case kvlib::Rarity::Common:
      return "COMMON CHEST";
    case kvlib::Rarity::Rare:
      return "RARE CHEST";
    case kvlib::Rarity::Epic:
      return "EPIC CHEST";
    case kvlib::Rarity::Legendary:
      return "LEGENDARY CHEST";
    default:
      return "";
  }
}

}  // namespace KTV
