#include "game/framework/camera/WorldLayer.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "game/framework/camera/WorldProcess.h"
#include "game/player/LevelObstacle.h"

namespace KTV {

void describe(engine::Type<WorldLayer>& type) {
  using T = WorldLayer;
  type.field("obstacles", &T::obstacles_);
  type.field("container", &T::container_);
  type.field("reactions", &T::reactions_);
  type.field("firstElementRepeatOffset", &T::firstElementRepeatOffset_);
  type.field("repeaterCameraOffsetX", &T::repeaterCameraOffsetX_);
}
static engine::Registered<WorldLayer> registered;

void WorldLayer::onConfigure() {
  if (object().children().empty()) {
    throw std::runtime_error("World Layer '" + object().root().name() + "' is Missing a Container");
  }
  container_ = object().children().front().get();
  obstacles_ = container_->allInChildren<LevelObstacle>();
}

void WorldLayer::onEnable() {
  for (WorldReaction* reaction : reactions_) reaction->Subscribe(*this);
}

void WorldLayer::onDisable() {
  for (WorldReaction* reaction : reactions_) reaction->Unsubscribe(*this);
}

void WorldLayer::onDestroy() {
  for (WorldReaction* reaction : reactions_) reaction->OnLayerDestroyed(*this);
}

}  // namespace KTV
