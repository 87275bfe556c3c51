#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class GameController;
class PlayerSkinControllerInfo;
class UIScorePortrait;

// How long the player holds his home.
class UIGameplayOwnScorePanel : public engine::Component {
 public:
  void Initalize();
  static std::string TimeText(const engine::LocalText& format, float seconds);  // whole minutes and seconds

 private:
  friend void describe(engine::Type<UIGameplayOwnScorePanel>& type);
  engine::Routine Count();
  engine::Only<GameController> gameController_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Label* scoreLabel_ = nullptr;
  engine::LocalText scoreStr_;  // minutes, seconds
  UIScorePortrait* avatarImage_ = nullptr;
  engine::RoutineHandle count_;
};

}  // namespace KTV
