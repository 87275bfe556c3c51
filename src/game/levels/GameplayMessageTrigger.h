#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/tutorial/TutorialTypes.h"

namespace KTV {

class GameplayMessageConditionBase;

// Tells the player something as he walks past. Once in each play, also when its condition isn't met then.
class GameplayMessageTrigger : public engine::Component {
 public:
  void Trigger();
  TutorialMessageType Message() const { return tutorialMessageType_; }
  const GameplayMessageConditionBase* Condition() const { return messageCondition_; }  // none: always

  void onCreate() override;
  void onLateFrame() override;
  void onDestroy() override;

 protected:
  friend void describe(engine::Type<GameplayMessageTrigger>& type);
  virtual void OnGameInitialization() { hasTriggered_ = false; }
  float duration_ = 2;  // seconds
  TutorialMessageType tutorialMessageType_ = TutorialMessageType::None;
  GameplayMessageConditionBase* messageCondition_ = nullptr;
  engine::Only<GameController> gameController_;
  engine::Only<UIMessageControllerAccess> messageControllerAccess_;
  bool hasTriggered_ = false;
};
void describe(engine::Type<GameplayMessageTrigger>& type);

}  // namespace KTV
