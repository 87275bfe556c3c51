/*
 * Draws one picture, or a plain area without one, at the object's place. unit() and size() give
 * the measure, area() lays it around the pivot and place() adds the mirroring; bounds() and draw()
 * both build on these, so the two agree. A size of zero stands for the picture's own size.
 */
#include "engine/render/Sprite.h"

#include <algorithm>

#include "engine/core/Type.h"

namespace engine {

void describe(Type<Sprite>& type) {
  type.base<Drawable>();
  type.field("picture", &Sprite::picture_);
  type.field("material", &Sprite::material_);
  type.field("color", &Sprite::color_);
  type.field("size", &Sprite::size_);
  type.field("blend", &Sprite::blend_);
  type.field("flipX", &Sprite::flipX_);
  type.field("flipY", &Sprite::flipY_);
  type.field("tiled", &Sprite::tiled_);
}
static Registered<Sprite> registered;

void Sprite::overrideProperty(std::string_view property, float value) {
  for (PropertyOverride& each : overrides_) {
    if (each.property == property) {
      each.value = value;
      return;
    }
  }
  overrides_.push_back({std::string(property), value});
}

// Outside a canvas, a picture with 100 units per world unit gives 0.01.
float Sprite::unit() const { return isInCanvas() || !picture_ ? 1 : 1 / picture_->unitsPerWorldUnit(); }

Vec2 Sprite::size() const { return size_ == Vec2{} && picture_ ? picture_->size() * unit() : size_; }

Rect Sprite::area() const {
  const Vec2 size = this->size();
  if (!picture_) return Rect::around({}, size);
  const Vec2 pivot = picture_->pivot(), whole = picture_->size();
  // A pivot.y of 0 puts the area from -size.y to 0, one of the picture's full height from 0 to
  // size.y.
  return {-pivot.x / whole.x * size.x, (pivot.y / whole.y - 1) * size.y, size.x, size.y};
}

Affine Sprite::place() const {
  Affine place = object().place();
  // Turning the axis round mirrors about the object's origin, so about the pivot and not the
  // middle of the picture.
  if (flipX_) place.axisX = -place.axisX;
  if (flipY_) place.axisY = -place.axisY;
  return place;
}

Rect Sprite::bounds() const { return boundsOf(place(), area()); }

void Sprite::draw(DrawList& list) {
  list.style(material_, blend_, overrides_);
  if (flash_.a > 0) list.flash(flash_);
  const Rect area = this->area();
  const Affine place = this->place();
  if (!picture_) {
    list.part(nullptr, place, area, {}, color_);
  } else if (tiled_) {
    drawTiles(list, place, area);
  } else if (size_ == Vec2{}) {
    list.picture(*picture_, place, area, color_);
  } else {
    list.stretched(*picture_, place, area, unit(), color_);
  }
  // Back to an alpha of 0, so the flash doesn't reach what the list gets next.
  if (flash_.a > 0) list.flash({1, 1, 1, 0});
}

void Sprite::drawTiles(DrawList& list, const Affine& place, const Rect& area) const {
  const float width = picture_->size().x * unit();
  // An area 2.5 tiles wide gets two whole ones and a last one of half the width, with `uv` up to
  // 0.5 so that it is cut off and not squeezed.
  for (float from = 0; from < area.width; from += width) {
    const Rect tile{area.x + from, area.y, std::min(width, area.width - from), area.height};
    if (!list.view().overlaps(boundsOf(place, tile))) continue;
    list.picture(*picture_, place, tile, color_, {0, 0, tile.width / width, 1});
  }
}

}  // namespace engine
