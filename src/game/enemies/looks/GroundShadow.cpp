/*
 * Keeps an object on the ground below its parent's skeleton: late in the frame it takes over the
 * skeleton's visibility and place, and shrinks with the height.
 */
#include "game/enemies/looks/GroundShadow.h"

#include <algorithm>

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/render/Drawable.h"
#include "engine/skeleton/Skeleton.h"

namespace KTV {

void describe(engine::Type<GroundShadow>& type) {
  type.field("shadow", &GroundShadow::shadow_).fromOwnObject().required();
}
static engine::Registered<GroundShadow> registered;

constexpr float GONE_AT = 9;  // units above the ground

void GroundShadow::onCreate() {
  figure_ = object().parent() ? object().parent()->get<engine::Skeleton>() : nullptr;
  size_ = object().scale();
}

void GroundShadow::onLateFrame() {
  if (!figure_) return;
  if (shadow_->isVisible() != figure_->isVisible()) shadow_->setVisible(figure_->isVisible());
  const engine::Vec3 above = figure_->object().worldPosition();
  // height_ still holds the value of the frame before, so the frame of landing goes on and brings
  // back the full size.
  if (above.y == 0 && height_ == 0) return;  // as most of them are all the time
  height_ = above.y;
  object().setWorldPosition({above.x, 0, above.z});
  object().setWorldRotation({});
  // At height 4.5 half of size_ is left, from 9 up nothing; below the ground the clamp keeps the
  // full size.
  object().setScale(size_ * std::clamp(1 - height_ / GONE_AT, 0.0f, 1.0f));
}

}  // namespace KTV
