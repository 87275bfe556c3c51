#include "ui/store/daily/DailyChestContainer.h"

#include "GCore/economy/Chest.h"
#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/store/daily/UIDailyScreen.h"

namespace KTV {

void describe(engine::Type<DailyChestContainer>& type) {
  using T = DailyChestContainer;
  type.base<DailyContainerBase>();
  type.field("chestParent", &T::chestParent_).required();
}
static engine::Registered<DailyChestContainer> registered;

void DailyChestContainer::Initalize(Chest chest) {
  kvlibRewardChest_ = std::move(chest);
  if (!rewardChest_) rewardChest_ = uiChestSpawner_->Spawn(*chestParent_, UIChestSpawner::SCALE_XSMALL);
  rewardChest_->Initalize(kvlibRewardChest_.get());
  rewardChest_->PlayIdleAnimaiton();
  rewardChest_->TweenButton()->clicked().clear();
  rewardChest_->TweenButton()->clicked().add(base::method<&DailyChestContainer::OpenDetails>(this));
  DailyContainerBase::Initalize();
}

void DailyChestContainer::OpenDetails() {
  if (Screen().IsWaitingForResponse) return;
  uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>()->OpenAbove(Screen(), ChestDetailsData(kvlibRewardChest_));
}

void DailyChestContainer::Present(const Result& result) {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  if (!rewardChest_ || !result.chestOpenResult) return;
  Screen().KeepDailyOnReturn = true;
  openChestScreenBroker_->OpenScreenWithOpenedChest(
      uiInstanceMain_->Manager(), &Screen(), screens.Get<UIOpenChestScreen>(), &Screen(),
      screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), rewardChest_.get(), result.chestOpenResult);
  rewardChest_ = {};
}

void DailyChestContainer::SetTouchable(bool touchable) {
  if (rewardChest_) rewardChest_->ClickArea()->setActive(touchable);
}

void DailyChestContainer::OnScreenExit() {
  DailyContainerBase::OnScreenExit();
  SetTouchable(false);
}

void DailyChestContainer::DespawnOnExit() {
  DailyContainerBase::DespawnOnExit();
  uiChestSpawner_->Despawn(rewardChest_.get());
  rewardChest_ = {};
}

}  // namespace KTV
