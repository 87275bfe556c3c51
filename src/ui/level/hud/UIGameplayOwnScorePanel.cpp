#include "ui/level/hud/UIGameplayOwnScorePanel.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "NativeComm/components/UserInfo.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"
#include "ui/level/hud/UIScorePortrait.h"

namespace KTV {

void describe(engine::Type<UIGameplayOwnScorePanel>& type) {
  using T = UIGameplayOwnScorePanel;
  type.field("scoreLabel", &T::scoreLabel_).required();
  type.field("scoreStr", &T::scoreStr_);
  type.field("avatarImage", &T::avatarImage_).fromChildren().required();
}
static engine::Registered<UIGameplayOwnScorePanel> registered;

std::string UIGameplayOwnScorePanel::TimeText(const engine::LocalText& format, float seconds) {
  const int whole = static_cast<int>(seconds);
  return format.format(whole / 60, whole % 60);
}

void UIGameplayOwnScorePanel::Initalize() {
  const auto user = kvlib::GCore::get().getFBManager().getFBLoginData();
  const PlayerSkin& hero = playerSkinControllerInfo_->PlayerSkinController()->GetCurrentTrooperSkin();
  avatarImage_->Show(hero, user ? user->photoUrl : std::nullopt, user ? user->photoCacheKey : std::nullopt);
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
