/*
 * Shows a tutorial message when the player reaches the x of the trigger's object. onLateFrame
 * watches for that during gameplay and calls Trigger(), which can also be called directly. The
 * game's initialization event rearms it for the next play.
 */
#include "game/levels/GameplayMessageTrigger.h"

#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/levels/GameplayMessageConditions.h"
#include "game/player/PlayerStats.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<GameplayMessageTrigger>& type) {
  using T = GameplayMessageTrigger;
  type.field("duration", &T::duration_);
  type.field("tutorialMessageType", &T::tutorialMessageType_).required();
  type.field("messageCondition", &T::messageCondition_);
}
static engine::Registered<GameplayMessageTrigger> registered;

void GameplayMessageTrigger::onCreate() {
  // The method is virtual, so calling it through this pointer reaches an override such as
  // GameplayLesson's.
  EventsController::OnGameInitialization.add(base::method<&GameplayMessageTrigger::OnGameInitialization>(this));
}

void GameplayMessageTrigger::onDestroy() {
  // Has to match what onCreate added, or the event would go on calling a destroyed component.
  EventsController::OnGameInitialization.remove(base::method<&GameplayMessageTrigger::OnGameInitialization>(this));
}

void GameplayMessageTrigger::onLateFrame() {
  if (hasTriggered_ || gameController_->GameState() != GameState::Gameplay) return;
  if (PlayerStats::Instance()->PlayerTransform()->worldPosition().x >= object().worldPosition().x) Trigger();
}

void GameplayMessageTrigger::Trigger() {
  if (hasTriggered_) return;
  // Set before the condition is asked. Otherwise a condition that isn't met would be asked again
  // in each frame, and the message could come up long after he passed.
  hasTriggered_ = true;
  if (messageCondition_ && !messageCondition_->IsConditionMet()) return;
  messageControllerAccess_->Instance()->ShowSingleTutorialMessage(tutorialMessageType_, duration_);
}

}  // namespace KTV
