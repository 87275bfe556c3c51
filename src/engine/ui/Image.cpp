/*
 * Draws a picture, or a plain area, in one of several ways. draw() settles the colour, the area
 * and the kind, then hands over to the draw list or to a helper for tiles, partial fills or pies.
 * Shares of the area count from its lower left corner, while those of the picture count from the
 * top, so the helpers turn them over. A new picture also asks for a new layout, since the
 * preferred size is that of the picture.
 */
#include "engine/ui/Image.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/DrawList.h"

namespace engine {

void describe(Enum<Image::Kind>& names) { nameAsInCode(names); }
void describe(Enum<Image::Fill>& names) { nameAsInCode(names); }
void describe(Type<Image>& type) {
  type.base<Graphic>();
  type.field("picture", &Image::picture_);
  type.field("kind", &Image::kind_);
  type.field("fill", &Image::fill_);
  type.field("fillAmount", &Image::fillAmount_);
  type.field("pieceScale", &Image::pieceScale_);
  type.field("keepAspect", &Image::keepAspect_);
}
static Registered<Image> registered;

void Image::setPicture(Picture* picture) {
  if (picture_ == picture) return;
  picture_ = picture;
  Layout::changed(rect());
}

void Image::setNativeSize() {
  if (picture_) rect().setSize(picture_->size());
}

float Image::preferredSize(Axis axis) const {
  // 0 is a wish for no room; only a negative number would count as no wish.
  if (!picture_) return 0;
  return axis == Axis::Horizontal ? picture_->size().x : picture_->size().y;
}

bool Image::hasBorders() const {
  return picture_ && (picture_->borders.left > 0 || picture_->borders.top > 0 || picture_->borders.right > 0 ||
                      picture_->borders.bottom > 0);
}

void Image::draw(DrawList& list) {
  Rect area = rect().rect();
  const Affine& place = object().place();
  const Color color = paint();
  if (color.a <= 0) return;
  if (picture_ && keepAspect_) {
    // The smaller ratio keeps the whole picture inside: 200 x 100 in an area of 100 x 100 gives
    // min(0.5, 1) and so 100 x 50, centred.
    const float scale = std::min(area.width / picture_->size().x, area.height / picture_->size().y);
    area = Rect::around(area.centre(), picture_->size() * scale);
  }
  switch (kind_ == Kind::Auto && hasBorders() ? Kind::Sliced : kind_) {
    case Kind::Sliced:
      if (picture_) return list.stretched(*picture_, place, area, pieceScale_, color);
      break;
    case Kind::Tiled:
      if (picture_) return drawTiles(list, place, area, color);
      break;
    case Kind::Filled:
      return drawFilled(list, place, area, color);
    default:
      break;
  }
  // Simple ends here, as do Auto without borders and Sliced or Tiled without a picture.
  drawPart(list, place, area, {0, 0, 1, 1}, color);
}

// `part`: of the area and of the picture on it, from their lower left corner.
void Image::drawPart(DrawList& list, const Affine& place, const Rect& area, const Rect& part, Color color) const {
  const Rect local{area.x + area.width * part.x, area.y + area.height * part.y, area.width * part.width,
                   area.height * part.height};
  if (!picture_) return list.part(nullptr, place, local, {}, color);
  // The lowest quarter has y 0 and height 0.25, which from the top of the picture starts at 1 - 0
  // - 0.25 = 0.75.
  list.picture(*picture_, place, local, color, {part.x, 1 - part.y - part.height, part.width, part.height});
}

void Image::drawTiles(DrawList& list, const Affine& place, const Rect& area, Color color) const {
  const Vec2 tile = picture_->size() * pieceScale_;
  constexpr float MOST = 100;  // along one axis: more would be a slip of the pen
  // A tile without size would keep the loops below from ever ending.
  if (tile.x <= 0 || tile.y <= 0 || area.width > tile.x * MOST || area.height > tile.y * MOST) return;
  for (float y = 0; y < area.height; y += tile.y) {
    for (float x = 0; x < area.width; x += tile.x) {
      // Tiles at the far edges are cut, not squeezed: with an area 250 wide and tiles of 100, the
      // third one shows a share of 0.5.
      const Vec2 share{std::min(1.0f, (area.width - x) / tile.x), std::min(1.0f, (area.height - y) / tile.y)};
      drawPart(list, place, {area.x + x, area.y + y, tile.x, tile.y}, {0, 0, share.x, share.y}, color);
    }
  }
}

void Image::drawFilled(DrawList& list, const Affine& place, const Rect& area, Color color) const {
  const float amount = fillAmount_;
  if (amount <= 0) return;
  // This comparison and the next rely on the order in Fill: Right and Left, then Up and Down, then
  // the round ones.
  if (hasBorders() && fill_ <= Fill::Down) {  // its end stays whole
    Rect part = area;
    const bool wide = fill_ <= Fill::Left;
    (wide ? part.width : part.height) *= amount;
    // Left and Down keep the far edge in place: at 0.25 of a width of 200 the part is 50 wide and
    // moves by 150.
    if (fill_ == Fill::Left) part.x += area.width - part.width;
    if (fill_ == Fill::Down) part.y += area.height - part.height;
    return list.stretched(*picture_, place, part, pieceScale_, color);
  }
  if (amount >= 1) return drawPart(list, place, area, {0, 0, 1, 1}, color);
  switch (fill_) {
    case Fill::Right:
      return drawPart(list, place, area, {0, 0, amount, 1}, color);
    case Fill::Left:
      return drawPart(list, place, area, {1 - amount, 0, amount, 1}, color);
    case Fill::Up:
      return drawPart(list, place, area, {0, 0, 1, amount}, color);
    case Fill::Down:
      return drawPart(list, place, area, {0, 1 - amount, 1, amount}, color);
    default:
      return drawPie(list, place, area, color);
  }
}

// A fan around the middle that starts at the top. Its rim runs along the rectangle's edge, with a point at each corner.
void Image::drawPie(DrawList& list, const Affine& place, const Rect& area, Color color) const {
  const float end = fillAmount_ * 360;
  // The rim's points in degrees. Half a pie ends at 180 and gets 0, 45, 135 and 180; a corner
  // right at the end is left out, as the end is added anyway.
  std::vector<float> angles{0};
  for (const float corner : {45.0f, 135.0f, 225.0f, 315.0f}) {
    if (corner < end) angles.push_back(corner);
  }
  angles.push_back(end);
  const Rect uv = picture_ ? picture_->spot().uv : Rect{};
  // Mirrors the fan sideways for the other direction.
  const float side = fill_ == Fill::Clockwise ? 1.0f : -1.0f;
  const uint32_t packed = DrawList::pack(color);
  const auto vertex = [&](Vec2 share) {  // from -1 to 1
    return Vertex{place.apply(area.centre() + share * area.size() / 2),
                  {uv.x + uv.width * (share.x + 1) / 2, uv.y + uv.height * (1 - share.y) / 2},
                  packed};
  };
  // Vertex 0 is the middle, which all triangles share.
  std::vector<Vertex> vertices{vertex({})};
  std::vector<uint16_t> indices;
  for (const float angle : angles) {
    const Vec2 way{side * std::sin(angle / DEGREES), std::cos(angle / DEGREES)};
    // Dividing by the longer side moves the point from the circle to the edge of the square: at 45
    // degrees (0.707, 0.707) becomes (1, 1).
    vertices.push_back(vertex(way / std::max(std::abs(way.x), std::abs(way.y))));
    const auto last = static_cast<uint16_t>(vertices.size() - 1);
    // The first rim point has no neighbour yet. Each later one closes a triangle with the middle
    // and the point before it, so four points make three triangles.
    if (last > 1) indices.insert(indices.end(), {0, static_cast<uint16_t>(last - 1), last});
  }
  list.mesh(picture_ ? picture_->spot().texture : nullptr, vertices, indices);
}

}  // namespace engine
