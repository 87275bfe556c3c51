#include "game/framework/camera/WorldReactions.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/render/Drawable.h"
#include "game/framework/camera/WorldLayer.h"
#include "game/player/LevelObstacle.h"

namespace KTV {

void describe(engine::Type<WRMove>& type) { type.field("followCamera", &WRMove::followCamera_); }
static engine::Registered<WRMove> registered;
static engine::Registered<WRRepeater> registeredRepeater;
static engine::Registered<WRObstacleActivator> registeredActivator;

void WRMove::InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) {}

void WRMove::UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) {
  const auto& move = dynamic_cast<WPMove&>(prc);
  engine::Object& layer = worldLayer.object();
  layer.setPosition({move.LastPosition().x, layer.position().y, layer.position().z});
  const float way = move.DeltaTranslation().x;
  worldLayer.Container()->setPosition({way * followCamera_.x - way, 0});
}

// The strip of one layer as it stood when the layer came, from left to right.
class WRRepeater::RepeaterLayer {
 public:
  explicit RepeaterLayer(const WorldLayer& layer);
  void Reset();
  void Update(const WPMove& move, const WorldLayer& layer);

 private:
  struct RepeaterElement {
    engine::Object* t;
    engine::Vec3 originalLocalPosition;
    float extentLeft, extentRight;
    float offset;  // from the first one
    float MaxPosition() const { return t->worldPosition().x + extentRight; }
    float LeftEdge() const { return originalLocalPosition.x - extentLeft; }
  };
  static RepeaterElement measure(engine::Object& piece);
  std::vector<RepeaterElement> elements_;
  engine::Object* lastAreaElementTransform_ = nullptr;  // reached furthest right
  float lastAreaElementExtent_ = 0;
};

WRRepeater::RepeaterLayer::RepeaterElement WRRepeater::RepeaterLayer::measure(engine::Object& piece) {
  const auto* drawable = piece.get<engine::Drawable>();
  if (!drawable) drawable = piece.getInChildren<engine::Drawable>(false);
  const float extent = drawable ? drawable->bounds().width / 2 : 0;
  return {&piece, piece.position(), extent, extent, 0};
}

WRRepeater::RepeaterLayer::RepeaterLayer(const WorldLayer& layer) {
  for (const auto& piece : layer.Container()->children()) {
    if (!piece->isActiveSelf()) continue;
    const RepeaterElement element = measure(*piece);
    elements_.push_back(element);
    const bool isFurthest =
        !lastAreaElementTransform_ || element.originalLocalPosition.x + element.extentRight >
                                          lastAreaElementTransform_->position().x + lastAreaElementExtent_;
    if (!isFurthest) continue;
    lastAreaElementTransform_ = element.t;
    lastAreaElementExtent_ = element.extentRight;
  }
  std::stable_sort(elements_.begin(), elements_.end(),
                   [](const RepeaterElement& a, const RepeaterElement& b) { return a.LeftEdge() < b.LeftEdge(); });
  for (RepeaterElement& element : elements_) {
    element.offset = element.t->worldPosition().x - elements_.front().t->worldPosition().x;
  }
}

void WRRepeater::RepeaterLayer::Reset() {
  for (const RepeaterElement& element : elements_) element.t->setPosition(element.originalLocalPosition);
}

// The first piece goes behind the last one, the others follow it in their old distances; none appears on the screen.
void WRRepeater::RepeaterLayer::Update(const WPMove& move, const WorldLayer& layer) {
  const float leftEdge = move.LastPosition().x - move.HalfWidth() - layer.RepeaterCameraOffsetX();
  const float rightEdge = move.LastPosition().x + move.HalfWidth();
  for (const RepeaterElement& element : elements_) {
    if (element.MaxPosition() >= leftEdge) continue;
    const RepeaterElement& first = elements_.front();
    const engine::Vec3 place = element.t->worldPosition();
    float x;
    if (&element == &first) {
      const float stripEnd = lastAreaElementTransform_->worldPosition().x + lastAreaElementExtent_;
      x = element.extentLeft + std::max(rightEdge, stripEnd + layer.FirstElementRepeatOffset());
    } else {
      const float firstX = first.t->worldPosition().x;
      if (place.x >= firstX) continue;
      x = std::max(rightEdge + element.extentLeft, firstX + element.offset);
    }
    element.t->setWorldPosition({x, place.y, 0});
  }
}

WRRepeater::WRRepeater() = default;
WRRepeater::~WRRepeater() = default;

void WRRepeater::Subscribe(WorldLayer& layer) {
  WorldReaction::Subscribe(layer);
  if (!repeaterDataByLayer_.emplace(&layer, std::make_unique<RepeaterLayer>(layer)).second) {
    throw std::logic_error("the layer '" + layer.object().name() + "' repeats already");
  }
}

void WRRepeater::Unsubscribe(WorldLayer& worldlayer) {
  repeaterDataByLayer_.erase(&worldlayer);
  WorldReaction::Unsubscribe(worldlayer);
}

void WRRepeater::InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) {
  repeaterDataByLayer_.at(&worldLayer)->Reset();
}

void WRRepeater::UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) {
  repeaterDataByLayer_.at(&worldLayer)->Update(dynamic_cast<WPMove&>(prc), worldLayer);
}

void WRObstacleActivator::InitializeLayer(WorldProcess& prc, WorldLayer& worldLayer) {
  for (LevelObstacle* obstacle : worldLayer.Obstacles()) obstacle->object().setActive(true);
}

void WRObstacleActivator::UpdateLayer(WorldProcess& prc, WorldLayer& worldLayer) {}

}  // namespace KTV
