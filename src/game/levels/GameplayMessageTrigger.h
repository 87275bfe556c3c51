#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "game/levels/tutorial/TutorialTypes.h"

namespace KTV {

// Whether a message is worth showing now.
class GameplayMessageConditionBase : public engine::Asset {
 public:
  virtual bool IsConditionMet() const = 0;
};

class GameplayMessageConditionBoosterActive : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionBoosterActive>& type);
  BoosterBase* booster_ = nullptr;
  BoosterController* boosterController_ = nullptr;
};

// Tells the player something as he walks past. Once in each play, also when its condition isn't met then.
class GameplayMessageTrigger : public engine::Component {
 public:
  void Trigger();

  void onCreate() override;
  void onLateFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<GameplayMessageTrigger>& type);
  void OnGameInitialization() { hasTriggered_ = false; }
  float duration_ = 2;  // seconds
  TutorialMessageType tutorialMessageType_ = TutorialMessageType::None;
  GameplayMessageConditionBase* messageCondition_ = nullptr;
  GameController* gameController_ = nullptr;
  UIMessageControllerAccess* messageControllerAccess_ = nullptr;
  bool hasTriggered_ = false;
};

}  // namespace KTV
