#include "ui/home/arcade/ArenaContainer.h"

#include "GCore/core/LevelBinderInterface.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

void describe(engine::Type<ArenaContainer>& type) {
  using T = ArenaContainer;
  type.field("totalArenasCountText", &T::totalArenasCountText_).required();
  type.field("currentArenaCountText", &T::currentArenaCountText_).required();
  type.field("goldRewardTile", &T::goldRewardTile_).fromChildren().required();
  type.field("playButton", &T::playButton_).required();
  type.field("lockedText", &T::lockedText_).required();
  type.field("lockedTextStr", &T::lockedTextStr_);
}
static engine::Registered<ArenaContainer> registered;

void ArenaContainer::OnScreenEnter(int currentIx, int arenasCount, kvlib::LevelBinderInterface& binder) {
  totalArenasCountText_->format("{0}", arenasCount);
  currentArenaCountText_->format("{0}", currentIx + 1);
  goldRewardTile_->InitializeWithGold(binder.getArenaGoldReward(), false);
  if (kvlib::LevelBinderInterface* unlocker = binder.isLocked() ? binder.getUnlockerLevel() : nullptr) {
    const World* world = LevelController::Instance()->GetWorldById(unlocker->getWorldId());
    lockedText_->setText(lockedTextStr_.format(world->DisplayNameShort().get(), unlocker->getTotalIndex()));
  }
  lockedText_->object().setActive(binder.isLocked());
  playButton_->object().setActive(!binder.isLocked());
}

}  // namespace KTV
