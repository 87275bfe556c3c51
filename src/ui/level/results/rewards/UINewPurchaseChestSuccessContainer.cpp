/*
 * Drops a chest in and hands it over to the screen that opens it. There are two ways through: a
 * chest not yet opened goes through Initalize and AnimateSingleChest, which asks for its contents
 * first; one whose result is known goes through the other Initalize and
 * AnimateMultipleChestWithOpenChestResult, and OnOpenChestAnimComplete ends it. Both share
 * PlayIntro for the drop and Open for the handover, and both keep the visible chest in
 * uiChestObject_ until then.
 */
#include "ui/level/results/rewards/UINewPurchaseChestSuccessContainer.h"

#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/UIOverallTimmer.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"

namespace KTV {

constexpr float DIM_DURATION = 0.25f;

void describe(engine::Type<UINewPurchaseChestSuccessContainer>& type) {
  using T = UINewPurchaseChestSuccessContainer;
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("chestDropPS", &T::chestDropPS_).fromChildren().required();
  type.field("chestCounter", &T::chestCounter_).required();
  type.field("happySoundChest", &T::happySoundChest_);
}
static engine::Registered<UINewPurchaseChestSuccessContainer> registered;

void UINewPurchaseChestSuccessContainer::onCreate() {
  chestDropPS_->object().setActive(false);
  chestCounter_->object().setActive(false);
}

void UINewPurchaseChestSuccessContainer::Initalize(std::shared_ptr<kvlib::Chest> chest, Action completeCB) {
  chest_ = std::move(chest);
  uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_NORMAL);
  uiChestObject_->Initalize(chest_.get());
  PlayIntro(std::move(completeCB));
}

void UINewPurchaseChestSuccessContainer::Initalize(Result chestOpenResult, int chestIndex, Action completeCB) {
  chestOpenResult_ = std::move(chestOpenResult);
  // An index of 2 shows "2"; with 0 the label is hidden, though its text is still set.
  chestCounter_->object().setActive(chestIndex != 0);
  chestCounter_->setText(std::to_string(chestIndex));
  uiChestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, UIChestSpawner::SCALE_NORMAL);
  uiChestObject_->Initalize(chestOpenResult_.get());
  PlayIntro(std::move(completeCB));
}

void UINewPurchaseChestSuccessContainer::PlayIntro(Action completeCB) {
  uiChestObject_->ClickArea()->setActive(false);  // a tap on it is one on the screen
  uiChestObject_->PlayDropDownAnimation([this, completeCB = std::move(completeCB)] {
    uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>()->UpdateCrystalsAmount(-1);
    // The caller hears of the landing before the sound and the particles start.
    if (completeCB) completeCB();
    audioController_->PlayUISound(happySoundChest_);
    chestDropPS_->object().setActive(true);
    chestDropPS_->play();
  });
}

// The dark behind the rewards would lie over the chest.
bool UINewPurchaseChestSuccessContainer::Open(const Result& result) {
  UIOverallTimmer::Instance()->Hide(DIM_DURATION);
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  // The container lets go of the chest before the broker gets it, and it stays let go even if the
  // broker returns false.
  UIChestObject* chest = std::exchange(uiChestObject_, {}).get();
  return openChestScreenBroker_->OpenScreenWithOpenedChest(
      uiInstanceMain_->Manager(), screens.Get<UINewInAppPurchaseSuccessScreen>(), screens.Get<UIOpenChestScreen>(),
      nullptr, screens.Get<UIOpenChestScreen>()->ChestPlaceholder(), chest, result);
}

void UINewPurchaseChestSuccessContainer::AnimateMultipleChestWithOpenChestResult(Action completeCB) {
  // Stored before Open, so that it is in place whenever OnOpenChestAnimComplete is called, also by
  // the next line.
  storedOpenChestCB_ = std::move(completeCB);
  if (!Open(chestOpenResult_)) OnOpenChestAnimComplete();  // another one is still on its way
}

void UINewPurchaseChestSuccessContainer::OnOpenChestAnimComplete() {
  // Taken out before it is called: a second call finds nothing and returns, and a callback that
  // stores a new one doesn't have it wiped. For a single chest nothing is stored, so the dark
  // isn't brought back here.
  const Action call = std::exchange(storedOpenChestCB_, nullptr);
  if (!call) return;
  // Undoes the Hide in Open before the caller goes on to the next reward.
  UIOverallTimmer::Instance()->Show(DIM_DURATION);
  call();
}

void UINewPurchaseChestSuccessContainer::AnimateSingleChest() {
  // The answer may come after the container is gone, so the callback holds a Ref and checks it
  // before it touches anything.
  chest_->openChest([self = base::Ref(this)](bool success, const Result& result) {
    if (!self) return;
    UIInstanceMain& ui = *self->uiInstanceMain_;
    // Both are needed: a success without a result has nothing to show and is treated like a
    // failure.
    if (success && result) {
      self->Open(result);
    } else {
      // No opening screen takes the chest over here, so it goes back to its spawner.
      self->uiChestSpawner_->Despawn(self->uiChestObject_.get());
      self->uiChestObject_ = {};
    }
    self->chest_ = nullptr;
    // Done after success and failure alike, but only if the screen is still open by then.
    ScreenBase* screen = ui.Screens().Get<UINewInAppPurchaseSuccessScreen>();
    if (ui.Manager()->IsScreenOpen(screen)) ui.Manager()->CloseScreen(screen, true);
  });
}

}  // namespace KTV
