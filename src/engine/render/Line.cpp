#include "engine/render/Line.h"

#include "engine/core/Type.h"
#include "engine/render/Ribbon.h"

namespace engine {

void describe(Type<Line>& type) {
  type.base<Drawable>();
  type.field("points", &Line::points_);
  type.field("picture", &Line::picture_);
  type.field("material", &Line::material_);
  type.field("blend", &Line::blend_);
  type.field("startColor", &Line::startColor_);
  type.field("endColor", &Line::endColor_);
  type.field("startWidth", &Line::startWidth_);
  type.field("endWidth", &Line::endWidth_);
  type.field("widthFactor", &Line::widthFactor_);
  type.field("inWorld", &Line::inWorld_);
  type.field("tiled", &Line::tiled_);
}
static Registered<Line> registered;

void Line::setPoint(size_t index, Vec3 point) {
  if (index >= points_.size()) points_.resize(index + 1, point);
  points_[index] = point;
}

Rect Line::bounds() const {
  if (points_.empty()) return {};
  const Affine& place = object().place();
  const float reach = std::max(startWidth_, endWidth_) * widthFactor_;
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vec3& point : points_) {
    const Vec2 p = inWorld_ ? point.xy() : place.apply(point).xy();
    low = {std::min(low.x, p.x - reach), std::min(low.y, p.y - reach)};
    high = {std::max(high.x, p.x + reach), std::max(high.y, p.y + reach)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Line::draw(DrawList& list) {
  const Affine& place = object().place();
  std::vector<Ribbon::Point> band(points_.size());
  float length = 0;
  for (size_t i = 0; i < band.size(); ++i) {
    band[i].position = inWorld_ ? points_[i].xy() : place.apply(points_[i]).xy();
    if (i) length += distance(band[i - 1].position, band[i].position);
  }
  float along = 0;
  for (size_t i = 0; i < band.size(); ++i) {
    if (i && length > 0) along += distance(band[i - 1].position, band[i].position) / length;
    band[i].width = lerp(startWidth_, endWidth_, along) * widthFactor_;
    band[i].color = lerp(startColor_, endColor_, along);
  }
  list.style(material_, blend_);
  Ribbon ribbon{picture_};
  if (picture_ && tiled_) {
    ribbon.pictureLength = picture_->size().x / picture_->unitsPerWorldUnit();
    ribbon.offset = material_ ? material_->number("_OffsetX") : 0;
  }
  ribbon.draw(list, band);
}

}  // namespace engine
