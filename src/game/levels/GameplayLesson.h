#pragma once

#include "game/levels/GameplayMessageTrigger.h"

namespace KTV {

// Something that the player has to know in a fight. It waits until it matters and nobody else is talking. Once he has
// understood it, he never hears it again; who didn't, hears it in the next fight.
class GameplayLesson : public GameplayMessageTrigger {
 public:
  GameplayLesson() { duration_ = 4; }
  TutorialMessageType Praise() const { return praise_; }
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<GameplayLesson>& type);
  void OnGameInitialization() override;
  GameplayMessageConditionBase* proof_ = nullptr;  // that he has understood; none: he read it and got past the danger
  TutorialMessageType praise_ = TutorialMessageType::None;  // for who did what he was told
  bool isUnderstood_ = false;
};

}  // namespace KTV
