/*
 * Sets the picture on every frame from the world of the current level, so it follows a change of
 * level without being told.
 */
#include "ui/framework/widgets/ActScenery.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/LevelController.h"

namespace KTV {

void describe(engine::Type<ActScenery>& type) {
  type.field("image", &ActScenery::image_).fromOwnObject().required();
  type.field("acts", &ActScenery::acts_).required();
}
static engine::Registered<ActScenery> registered;

void ActScenery::onFrame() {
  LevelController& levels = *LevelController::Instance();
  const std::vector<World*>& worlds = levels.Worlds();
  const size_t act = std::find(worlds.begin(), worlds.end(), levels.WorldOfCurrentLevel()) - worlds.begin();
  // A world that is not found gives act == worlds.size() and so picture 0, as does a world beyond
  // the pictures. acts_ must hold at least one.
  image_->setPicture(acts_[act < acts_.size() && act < worlds.size() ? act : 0]);
}

}  // namespace KTV
