#include "ui/chests_cards/chests/row/UIChestAssignSlotEvents.h"

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"

namespace KTV {

constexpr float MEDAL_DELAYS[] = {0.5f, 0.8f, 1.1f, 1.3f, 1.6f};
constexpr float MEDAL_DURATION = 0.5f;

void describe(engine::Type<UIChestAssignSlotEvents>& type) {
  using T = UIChestAssignSlotEvents;
  type.base<UIChestAssignSlotBase>();
  type.field("chestContainer", &T::chestContainer_).fromChildren().required();
  type.field("medalParticle", &T::medalParticle_).required();
  type.field("startPoint", &T::startPoint_).required();
  type.field("endPoint", &T::endPoint_).required();
}
static engine::Registered<UIChestAssignSlotEvents> registered;

UIChestObject* UIChestAssignSlotEvents::Chest() const { return chestContainer_->UiChestObject(); }

void UIChestAssignSlotEvents::ReloadEventSlotData(UIChestObject* uIChestObject) {
  currentSlot_ = kvlib::ChestSlot::Medal;
  if (CurrentChest()) {
    placeholderCanvasGroup_->setAlpha(0);
    chestContainerCanvasGroup_->setAlpha(1);
    chestContainerCanvasGroup_->setBlocksTouches(true);
    chestContainer_->PopulateWithSlot(uIChestObject, currentSlot_, this, onStartCB_, onTimerEndCB_, true, false);
  } else {
    PopulateEmptyChestSlot();
  }
  UIChestDetailsPopupScreen* details = uiInstanceMain_->Screens().Get<UIChestDetailsPopupScreen>();
  if (uiInstanceMain_->Manager()->IsScreenOnTop(details)) details->ReloadDetailsScreen();
}

void UIChestAssignSlotEvents::PopulateEmptyChestSlot() {
  chestContainer_->DespawnChestIfNeeded();
  placeholderCanvasGroup_->setAlpha(1);
  chestContainerCanvasGroup_->setAlpha(0);
  chestContainerCanvasGroup_->setBlocksTouches(false);  // nothing to tap in the middle of the camp
}

void UIChestAssignSlotEvents::TransitionToEmptySlot(float duration) {
  engine::tweenAlpha(*chestContainerCanvasGroup_, 0, duration / 2).unscaled(TimeController::DevIgnoreUITimeScale);
  placeholderCanvasGroup_->setAlpha(0);
  engine::tweenAlpha(*placeholderCanvasGroup_, 1, duration / 2)
      .delay(duration / 2)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIChestAssignSlotEvents::UpdateChestAlphaWithDuration(float alpha, float duration) {
  Fade(Chest(), alpha, duration);
}

void UIChestAssignSlotEvents::OnScreenExit() { openChestHelper_->CancalAllPendingOpenedChests(); }

void UIChestAssignSlotEvents::OnAnimateChestMedals() {
  uiInstanceMain_->Screens().Get<UIHomeScreen>()->UpdateInteractableState(false, false);
  const engine::Vec3 from = startPoint_->object().worldPosition(), to = endPoint_->object().worldPosition();
  for (const float delay : MEDAL_DELAYS) {
    engine::ParticleSystem& medal = PoolManager::Spawn(*medalParticle_, &endPoint_->object());
    medal.object().setWorldPosition(from);
    medal.object().setScale(1);
    medal.play();
    engine::tweenWorldPosition(medal.object(), to, MEDAL_DURATION)
        .delay(delay)
        .unscaled(TimeController::DevIgnoreUITimeScale)
        .onComplete([this, &medal, isLast = delay == std::end(MEDAL_DELAYS)[-1]] { OnMedalArrived(medal, isLast); });
  }
}

void UIChestAssignSlotEvents::OnMedalArrived(engine::ParticleSystem& medal, bool isLast) {
  medal.stop();
  PoolManager::Despawn(medal.object());
  const Action wake = [this, isLast] {
    if (isLast) uiInstanceMain_->Screens().Get<UIHomeScreen>()->UpdateInteractableState(true, false);
  };
  if (UIChestObject* chest = Chest()) {
    chest->ApplyBounceAnimation(wake);
  } else {
    wake();
  }
}

}  // namespace KTV
