/*
 * Announces the new rank and reveals a chest for it. OnEnter starts opening the chest while the
 * screen animates in, and DropChest runs when both are done, whichever ends last. The chest grows
 * into place, Pulse follows with sound and particles, and a tap passes chest and content to the
 * chest screen. Without a chest on show, a tap closes the screen and goes home.
 */
#include "ui/level/results/dormant/UIRankUpScreen.h"

#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UserInfo.h"

namespace KTV {

constexpr float FIRST_SCALE = 0.25f, LAST_SCALE = 0.9f, GROWTH = 0.5f, BEAT = 0.12f;

void describe(engine::Type<UIRankUpScreen>& type) {
  using T = UIRankUpScreen;
  type.base<UIBaseMainScreen>();
  type.field("rankUpParticles", &T::rankUpParticles_).fromChildren().required();
  type.field("messageText", &T::messageText_).required();
  type.field("levelUpText", &T::levelUpText_);
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("zoomRect", &T::zoomRect_).required();
  type.field("chestShowSound", &T::chestShowSound_);
  type.field("rankUpSound", &T::rankUpSound_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIRankUpScreen> registered;

void UIRankUpScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  rankUpParticles_->object().setActive(true);
  messageText_->setText(levelUpText_.format(userInfo_->Rank()));
  if (!chest_) return Manager()->CloseScreen(this, false);
  // Emptying chest_ first means each chest is opened once, and a later showing needs a new
  // SetChest. The answer may come at any time: during the enter animation it is just stored, and
  // OnEnterAnimationCompleted drops the chest; after it, the callback does so itself. On failure
  // the result is null and no chest appears.
  std::exchange(chest_, nullptr)->openChest([self = base::Ref(this)](bool success, const auto& result) {
    if (!self) return;
    self->chestOpenResult_ = success ? result : nullptr;
    if (self->IsOpen() && !self->IsAnimating) self->DropChest();
  });
}

void UIRankUpScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  DropChest();
}

// Once both the screen and the chest's content have come.
void UIRankUpScreen::DropChest() {
  // Called from two places, so it must bear being called too early or twice: no content yet or a
  // chest already there ends it.
  if (!chestOpenResult_ || chestObject_) return;
  audioController_->PlayUISound(chestShowSound_);
  chestObject_ = uiChestSpawner_->Spawn(*chestPlaceholder_, FIRST_SCALE);
  // Passes a bare pointer; chestOpenResult_ keeps the content alive until the tap hands it on.
  chestObject_->Initalize(chestOpenResult_.get());
  // Grows from 0.25 to 0.9 in half a second, and the pulse waits for the end of that.
  engine::tweenScale(chestObject_->object(), LAST_SCALE, GROWTH)
      .ease(engine::Ease::OutElastic)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this] { Pulse(); });
}

void UIRankUpScreen::Pulse() {
  const engine::Sequence pulse = engine::sequence();
  // Four beats of 0.12 seconds, 0.48 in all, ending at scale 1 so that the rectangle is left at
  // its normal size.
  for (const float scale : {1.1f, 0.9f, 1.2f, 1.0f}) {
    // Puts sound and particles before the third and largest beat, 0.24 seconds in. The exact
    // comparison works because both sides are the same float literal; change them together.
    if (scale == 1.2f) {
      pulse.call([this] {
        audioController_->PlayUISound(rankUpSound_);
        rankUpParticles_->play();
      });
    }
    pulse.append(engine::tweenScale(zoomRect_->object(), scale, BEAT));
  }
  pulse.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIRankUpScreen::OnTap() {
  if (!IsInteractable()) return;
  if (UIChestObject* chest = chestObject_.get()) {
    UIOpenChestScreen* reveal = uiInstance_->Screens().Get<UIOpenChestScreen>();
    // Set before the call, so that the broker already has it while opening the screen.
    openChestScreenBroker_->IsRankUpChest = true;
    openChestScreenBroker_->OpenScreenWithOpenedChest(Manager(), this, reveal, this, reveal->ChestPlaceholder(), chest,
                                                      std::exchange(chestOpenResult_, nullptr));
    // The chest now belongs to the other screen's show. Clearing the reference makes DropChest and
    // later taps treat it as gone.
    chestObject_ = {};
    return;
  }
  CloseSelf();
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnPreOpenHomeScreen();
  sceneTransitionController_->OnOpenHomeScreen();
}

}  // namespace KTV
