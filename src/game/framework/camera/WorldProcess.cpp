#include "game/framework/camera/WorldProcess.h"

#include "engine/core/Type.h"
#include "game/framework/camera/CameraStatistics.h"

namespace KTV {

void describe(engine::Type<WorldProcess>& type) { type.field("reactions", &WorldProcess::reactions_); }
void describe(engine::Type<WPMove>& type) { type.base<WorldProcess>(); }
static engine::Registered<WPMove> registered;

void WorldProcess::InitializeReactions() {
  for (WorldReaction* reaction : reactions_) reaction->OnInitialize(*this);
}

void WorldProcess::UpdateReactions() {
  for (WorldReaction* reaction : reactions_) reaction->OnUpdate(*this);
}

void WorldProcess::Release() {
  for (WorldReaction* reaction : reactions_) reaction->OnRelease(*this);
}

void WPMove::Initialize(CameraStatistics& cameraStatistics) {
  initialPosition_ = lastPosition_ = cameraStatistics.Position();
  halfWidth_ = cameraStatistics.HalfWidth();
  InitializeReactions();
}

void WPMove::OnUpdate(CameraStatistics& cameraStatistics) {
  lastPosition_ = cameraStatistics.Position();
  halfWidth_ = cameraStatistics.HalfWidth();
  UpdateReactions();
}

void WorldReaction::OnInitialize(WorldProcess& prc) {
  for (WorldLayer* layer : layers_) InitializeLayer(prc, *layer);
}

void WorldReaction::OnUpdate(WorldProcess& prc) {
  for (WorldLayer* layer : layers_) UpdateLayer(prc, *layer);
}

void WorldReaction::Subscribe(WorldLayer& layer) {
  if (std::find(layers_.begin(), layers_.end(), &layer) == layers_.end()) layers_.push_back(&layer);
}

void WorldReaction::Unsubscribe(WorldLayer& worldlayer) { std::erase(layers_, &worldlayer); }

}  // namespace KTV
