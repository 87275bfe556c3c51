#pragma once

#include <optional>

#include "GCore/core/FBScore.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/GameState.h"
#include "ui/framework/Types.h"

namespace KTV {

class GameController;
class UIGameplayScores;
class UIScorePortrait;

// The next friend to beat in a mission on time, and how long the player must hold out for it.
class UIGameplayScoresPanel : public engine::Component {
 public:
  static engine::Only<UIGameplayScoresPanel> Instance() { return {}; }

  void OnFBCallback();  // a mission begins, and the scores of the friends are known
  void PopulateWithData(const kvlib::FBScore& fBScore);

  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIGameplayScoresPanel>& type);
  void OnAnyGameStateChanged(GameState state);
  int Duration() const;  // whole seconds of the level so far
  void ShowNext();
  void Rise();
  engine::Routine Countdown();

  engine::UiRect* uiRect_ = nullptr;
  engine::Only<GameController> gameController_;
  engine::Only<UIGameplayScores> gameplayScores_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  UIScorePortrait* avatarImage_ = nullptr;
  engine::LocalText timeStr_;  // minutes, seconds
  engine::Label *score_ = nullptr, *position_ = nullptr;

  std::optional<kvlib::FBScore> displayScore_;
  engine::RoutineHandle countdown_;
  engine::Tween fade_, rise_;
  engine::Vec2 originalAnchorPos_;
};

}  // namespace KTV
