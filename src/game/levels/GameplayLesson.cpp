/*
 * Shows a tutorial message when its condition comes true during gameplay, then watches for a sign
 * that the player has learned it. Each late frame looks for that sign first and only then for a
 * reason to speak. hasTriggered_ means that the message was shown in this play, isUnderstood_ that
 * nothing is left to do.
 */
#include "game/levels/GameplayLesson.h"

#include "engine/core/Type.h"
#include "game/framework/GameController.h"
#include "game/levels/GameplayMessageConditions.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

constexpr float PRAISE_DURATION = 2;

void describe(engine::Type<GameplayLesson>& type) {
  type.base<GameplayMessageTrigger>();
  type.field("proof", &GameplayLesson::proof_);
  type.field("praise", &GameplayLesson::praise_);
}
static engine::Registered<GameplayLesson> registered;

void GameplayLesson::OnGameInitialization() {
  GameplayMessageTrigger::OnGameInitialization();
  isUnderstood_ = false;
}

void GameplayLesson::onLateFrame() {
  if (isUnderstood_ || gameController_->GameState() != GameState::Gameplay) return;
  UIMessageController& messages = *messageControllerAccess_->Instance();
  const bool isBeingTold = hasTriggered_ && messages.SingleTutorialMessage() == tutorialMessageType_;
  // Without a proof, the message must have been shown and be gone again, with the danger over. A
  // condition that is no danger doesn't hold this up.
  const auto isSurvived = [&] {
    return hasTriggered_ && !isBeingTold && !(messageCondition_->IsDanger() && messageCondition_->IsConditionMet());
  };
  if (proof_ ? proof_->IsConditionMet() : isSurvived()) {  // also who did it before he was told
    isUnderstood_ = true;
    SetUnderstood(tutorialMessageType_);
    // Past this point the lesson's own message is on screen, so hiding or replacing it can't
    // remove somebody else's.
    if (!isBeingTold) return;
    if (praise_ == TutorialMessageType::None) return messages.HideSingleTutorialMessage();
    return messages.ShowSingleTutorialMessage(praise_, PRAISE_DURATION);
  }
  if (hasTriggered_ || messages.IsTalking() || !messageCondition_->IsConditionMet()) return;
  // Keeps the answer as well, so that later frames return at the top.
  if ((isUnderstood_ = IsUnderstood(tutorialMessageType_))) return;
  hasTriggered_ = true;
  messages.ShowSingleTutorialMessage(tutorialMessageType_, duration_);
  if (engine::Object* subject = messageCondition_->Subject()) messages.ShowCrosshair(*subject, {});
}

}  // namespace KTV
