/*
 * Draws a skeleton's slots from a named one on, as a drawable with its own place in the order.
 * onCreate() turns the name into a slot number, which stands in the skeleton's cuts_ while the
 * layer is enabled.
 */
#include "engine/skeleton/SkeletonLayer.h"

#include <algorithm>

#include "engine/core/Type.h"

namespace engine {

void describe(Type<SkeletonLayer>& type) {
  type.base<Drawable>();
  type.field("skeleton", &SkeletonLayer::skeleton_).fromParents();
  type.field("from", &SkeletonLayer::from_).required();
}
static Registered<SkeletonLayer> registered;

Rect SkeletonLayer::bounds() const { return skeleton_ ? skeleton_->bounds() : Rect{}; }

void SkeletonLayer::draw(DrawList& list) {
  if (skeleton_ && skeleton_->isVisible() && slot_ >= 0) skeleton_->drawFrom(list, slot_);
}

void SkeletonLayer::onCreate() {
  if (skeleton_) slot_ = skeleton_->slot(from_);
}

void SkeletonLayer::onEnable() {
  Drawable::onEnable();
  if (skeleton_ && slot_ >= 0) skeleton_->cuts_.push_back(slot_);
}

void SkeletonLayer::onDisable() {
  if (skeleton_) {
    const auto own = std::find(skeleton_->cuts_.begin(), skeleton_->cuts_.end(), slot_);
    // Removes a single entry, since another layer may have added the same number.
    if (own != skeleton_->cuts_.end()) skeleton_->cuts_.erase(own);
  }
  Drawable::onDisable();
}

}  // namespace engine
