#include "ui/level/hud/UIGameplayOwnScorePanel.h"

#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<UIGameplayOwnScorePanel>& type) {
  using T = UIGameplayOwnScorePanel;
  type.field("gameController", &T::gameController_).onlyAsset().required();
  type.field("scoreLabel", &T::scoreLabel_).required();
  type.field("scoreStr", &T::scoreStr_);
}
static engine::Registered<UIGameplayOwnScorePanel> registered;

std::string UIGameplayOwnScorePanel::TimeText(const engine::LocalText& format, float seconds) {
  const int whole = base::roundEven(seconds);
  return format.format(whole / 60, whole % 60);
}

void UIGameplayOwnScorePanel::Initalize() {
  scoreLabel_->setText(TimeText(scoreStr_, 0));
  stop(count_);
  count_ = start(Count());
}

engine::Routine UIGameplayOwnScorePanel::Count() {
  while (gameController_->GameState() == GameState::GameplayInitialization) co_await engine::nextFrame();
  while (gameController_->GameState() == GameState::Gameplay) {
    if (const Level* level = LevelController::Instance()->CurrentLevel()) {
      scoreLabel_->setText(TimeText(scoreStr_, level->CurrentDuration()));
    }
    co_await engine::seconds(1);
  }
}

}  // namespace KTV
