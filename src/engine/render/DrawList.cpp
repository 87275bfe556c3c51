/*
 * Turns drawables into one frame of vertices, indices and batches, all held in a State that the
 * DrawList of each pass writes to. beginFrame() empties it and beginPass() must come before a
 * DrawList is made, which takes its view and scale from the last pass. Style, flash, fade, dim and
 * clip change what comes next; then quad() or mesh() asks use() for a batch that fits and appends
 * to it. part() and the pieces of stretched() end up in quad() too, unless addSheet() takes a
 * picture first.
 */
#include "engine/render/DrawList.h"

#include <cmath>

#include "engine/render/DrawState.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

// Exact comparison is meant: two edges along the axes, in either order, so quarter turns count
// too.
bool isUpright(Vec2 a, Vec2 b, Vec2 c) { return a.y == b.y ? b.x == c.x : a.x == b.x && b.y == c.y; }

float areaOf(const Vec2 (&corners)[4]) {  // of an upright one
  const Vec2 size = corners[2] - corners[0];
  return std::abs(size.x * size.y);
}

// Scales two channels at a time in one multiplication, with 8 free bits between them. `by` must
// lie between 0 and 1: 1 becomes 256 and changes nothing, 0.5 becomes 128 and turns 255 into 127.
uint32_t faded(uint32_t color, float by) {
  const auto part = static_cast<uint32_t>(by * 256);
  const uint32_t even = (color & 0x00ff00ffu) * part >> 8, odd = (color >> 8 & 0x00ff00ffu) * part;
  return (even & 0x00ff00ffu) | (odd & 0xff00ff00u);
}
uint32_t darkened(uint32_t color, float light) { return (faded(color, light) & 0x00ffffffu) | (color & 0xff000000u); }

}  // namespace

Rect boundsOf(const Affine& place, const Rect& local) {
  const Vec2 x = place.axisX.xy() * local.width, y = place.axisY.xy() * local.height;
  // Each axis adds its extent regardless of sign: 4 by 2 after a quarter turn gives 2 by 4.
  return Rect::around(place.apply(local.centre()), {std::abs(x.x) + std::abs(y.x), std::abs(x.y) + std::abs(y.y)});
}

void DrawList::State::beginFrame() {
  vertices.clear();
  indices.clear();
  batches.clear();
  passes.clear();
  sheets.clear();
  // Their places must match UNLIT, LIT and REACHED, for plainLook() returns these as indices. The
  // ambient colour has to be set before this.
  looks.assign(3, Look::of(nullptr, {}, ambient));
  looks[UNLIT] = {};
  looks[REACHED].reached = true;
}

void DrawList::State::beginPass(const Rect& view, const PixelRect& target, bool clears, Color background) {
  // The last batch of the former pass gets its count here, and nothing of this pass can join it.
  close();
  passes.push_back({view, target, clears, background, batches.size(), {}});
}

uint32_t DrawList::pack(Color color) {
  // The colours are multiplied by alpha: (1, 0.5, 0, 0.5) becomes the bytes 128, 64, 0, 128, red
  // in the lowest.
  const float alpha = clamp01(color.a) * 255;
  const auto byte = [](float value) { return static_cast<uint32_t>(value + 0.5f); };
  return byte(clamp01(color.r) * alpha) | byte(clamp01(color.g) * alpha) << 8 | byte(clamp01(color.b) * alpha) << 16 |
         byte(alpha) << 24;
}

DrawList::DrawList(State& state)
    : state_(&state),
      view_(state.passes.back().view),
      pixelsPerUnit_(static_cast<float>(state.passes.back().target.height) / view_.height) {}

void DrawList::style(const Material* material, Blend blend, std::span<const PropertyOverride> overrides) {
  State& state = *state_;
  if (material && blend == Blend::Normal) blend = material->state().blend;
  state.current.multiply = blend == Blend::Multiply;
  state.colorMask = blend == Blend::Add ? 0x00ffffffu : ~0u;
  state.current.look = state.plainLook();
  if (!material && overrides.empty()) return;
  Look look = Look::of(material, overrides, state.lit ? state.ambient : Color{});
  look.reached = state.lit && state.reached;
  const auto known = std::find(state.looks.begin(), state.looks.end(), look);
  // Equal looks share one index, so that their batches can merge. The index is taken before
  // push_back, which may invalidate `known`.
  state.current.look = static_cast<uint32_t>(known - state.looks.begin());
  if (known == state.looks.end()) state.looks.push_back(look);
}

void DrawList::flash(Color color) { state_->flash = pack(color); }
// Replaces the former value instead of multiplying with it; dim() does the same.
void DrawList::fade(float alpha) { state_->fade = clamp01(alpha); }
void DrawList::dim(float light) { state_->light = clamp01(light); }

void DrawList::State::use(const Texture* texture, Rect& uv) {
  // A batch of an earlier pass doesn't count, for it has another view and target.
  const Batch* last = batches.size() > passes.back().firstBatch ? &batches.back() : nullptr;
  if (texture) {
    current.texture = texture->id_;
  } else {
    // Many textures hold a white pixel, so the one in use may do.
    const bool kept = last && lastWhite.x >= 0;
    current.texture = kept ? last->texture : white;
    // A rectangle without size puts all corners on the same white pixel.
    uv = kept ? Rect{lastWhite.x, lastWhite.y, 0, 0} : Rect{};
  }
  // Whatever differs here forces a new batch. Tints, flashes and areas aren't compared, as they
  // gather while the batch grows.
  if (last && !last->closed && last->texture == current.texture && last->look == current.look &&
      last->multiply == current.multiply && last->clip == current.clip) {
    return;
  }
  // Remembered for plain areas that follow, so they can stay in this batch.
  lastWhite = texture ? texture->white_ : uv.min();
  begin();
}

void DrawList::State::begin() {
  close();
  current.firstIndex = indices.size();
  batches.push_back(current);
}

// From which on an even tint is worth a batch of its own, in world units.
float DrawList::State::largeArea() const {
  constexpr float PIXELS = 10000;
  const Pass& pass = passes.back();
  // A view of 12.8 by 7.2 on 1280 by 720 pixels gives 1 square unit.
  return PIXELS * pass.view.width * pass.view.height /
         (static_cast<float>(pass.target.width) * static_cast<float>(pass.target.height));
}

void DrawList::State::close() {
  // Closing twice is harmless; a second time would otherwise count indices that belong to later
  // batches.
  if (batches.empty() || batches.back().closed) return;
  batches.back().count = indices.size() - batches.back().firstIndex;
  batches.back().closed = true;
}

// The copy whose pixels come nearest to the screen's, a little on the sharp side.
int DrawList::State::copyFor(const Texture* texture, const Vertex& a, const Vertex& b, const Vertex& c) const {
  constexpr float SHARPER = 0.4f;
  if (!texture || texture->filter() != Texture::Filter::Mipmap) return 0;
  const Vec2 texels = texture->span();
  const Pass& pass = passes.back();
  const float unit = static_cast<float>(pass.target.height) / pass.view.height;
  const Vec2 p = (b.position - a.position) * unit, q = (c.position - a.position) * unit;
  const Vec2 s = (b.uv - a.uv) * texels, t = (c.uv - a.uv) * texels;
  const float area = p.x * q.y - p.y * q.x;
  // Solves for how far the texture moves with one pixel to the side and one up, both still
  // multiplied by `area`. The larger one decides, so a squeezed direction doesn't flicker.
  const float x = (s * q.y - t * p.y).squaredLength(), y = (t * p.x - s * q.x).squaredLength();
  const float pixels = std::max(x, y) / std::max(area * area, 1e-12f);  // squared: of the texture for one of the screen
  // Halving the logarithm undoes the square. Three texels for a pixel give 1.58 - 0.4 = 1.18, so
  // copy 1 instead of 2; the lower bounds keep degenerate triangles finite.
  const float level = std::log2(std::max(pixels, 1e-6f)) / 2 - SHARPER;
  return static_cast<int>(std::lround(std::clamp(level, 0.0f, Texture::MIPMAP_LEVELS - 1.0f)));
}

uint32_t DrawList::State::packFaded(Color tint) const {
  // The mask comes after pack(), so that fading still weakens added colours, whose alpha is then
  // dropped.
  return pack({tint.r * light, tint.g * light, tint.b * light, tint.a * fade}) & colorMask;
}

void DrawList::State::add(const Vec2 (&corners)[4], const Rect& uv, Color tint) {
  const uint32_t color = packFaded(tint);
  const Batch& last = batches.back();
  // Keeps a large area of one tint apart from other tints, so that the simpler program can draw
  // it. allTints is 0 while the batch is new or wholly transparent. begin() may move the batches,
  // so `last` must not be used after it.
  if (last.allTints && last.commonTint != color && std::max(last.area, areaOf(corners)) > largeArea()) begin();
  batches.back().mind(color, flash);
  fill(batches.back(), corners, uv, color, flash);
}

// Two triangles between corners that go round from the lower left.
void DrawList::State::fill(Batch& batch, const Vec2 (&corners)[4], const Rect& uv, uint32_t color, uint32_t flash) {
  // Leaning quads add no area, but mark the whole batch.
  if (isUpright(corners[0], corners[1], corners[2])) {
    batch.area += areaOf(corners);
  } else {
    batch.leans = true;
  }
  const float right = uv.x + uv.width, bottom = uv.y + uv.height;
  const auto first = static_cast<uint32_t>(vertices.size());
  Vertex* vertex = vertices.add(4);
  // Corners start at the lower left while uv runs downwards, so the first two take the bottom.
  vertex[0] = {corners[0], {uv.x, bottom}, color, flash};
  vertex[1] = {corners[1], {right, bottom}, color, flash};
  vertex[2] = {corners[2], {right, uv.y}, color, flash};
  vertex[3] = {corners[3], {uv.x, uv.y}, color, flash};
  uint32_t* index = indices.add(6);
  for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) *index++ = first + corner;
}

void DrawList::part(const Texture* texture, const Affine& place, const Rect& local, const Rect& uv, Color tint) {
  const Vec2 along = place.axisX.xy() * local.width, up = place.axisY.xy() * local.height;
  const Vec2 corner = place.apply(local.min());
  quad(texture, {corner, corner + along, corner + along + up, corner + up}, uv, tint);
}

void DrawList::quad(const Texture* texture, const Vec2 (&corners)[4], const Rect& uv, Color tint) {
  if (state_->hidden()) return;
  Rect onTexture = uv;
  state_->use(texture, onTexture);
  const float right = uv.x + uv.width, bottom = uv.y + uv.height;
  // Measured with the uv of the full texture, before they move to a copy. Without a texture the
  // level is 0, so the branch below can rely on having one.
  const int level =
      state_->copyFor(texture, {corners[0], {uv.x, bottom}}, {corners[1], {right, bottom}}, {corners[3], uv.min()});
  if (level > 0) {
    const Texture::Copy copy = texture->copy(level);
    const Vec2 from = uv.min() * copy.scale + copy.start, size = uv.size() * copy.scale;
    onTexture = {from.x, from.y, size.x, size.y};
  }
  state_->add(corners, onTexture, tint);
}

void DrawList::picture(const Picture& picture, const Affine& place, const Rect& local, Color tint, const Rect& share) {
  if (state_->hidden()) return;
  const Picture::Spot& spot = picture.spot();
  const Rect uv{spot.uv.x + spot.uv.width * share.x, spot.uv.y + spot.uv.height * share.y, spot.uv.width * share.width,
                spot.uv.height * share.height};
  const Vec2 along = place.axisX.xy() * local.width, up = place.axisY.xy() * local.height;
  const Vec2 corner = place.apply(local.min());
  const Vec2 corners[] = {corner, corner + along, corner + along + up, corner + up};
  // A picture taken as a sheet must not be drawn again as a quad.
  if (state_->addSheet(spot, corners, uv, share, tint)) return;
  quad(spot.texture, corners, uv, tint);
  // Works on the last four vertices, so it must directly follow quad(). The outline is given in
  // shares of the whole picture and wouldn't fit a part.
  if (spot.cover && share == Rect{0, 0, 1, 1}) state_->cutCorners(spot.cover->outline());
}

void DrawList::State::cutCorners(const Cover::Outline& outline) {
  Vertex* quad = vertices.last(4);
  // A copy, since the loop overwrites the vertices it measures from. Positions and uv move by the
  // same shares, so the picture itself stays in place.
  const Vertex upper = quad[3];
  const Vec2 along = quad[2].position - upper.position, down = quad[0].position - upper.position;
  const Vec2 uv = quad[1].uv - upper.uv;
  Vec2 corners[4];
  std::copy_n(outline.corners, 4, corners);
  // The batch has already counted this quad as upright, so it gets the rectangle around the
  // outline instead of leaning sides.
  if (isUpright(quad[0].position, quad[1].position, quad[2].position)) {
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Vec2 around[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
    std::copy_n(around, 4, corners);
  }
  for (const Vec2 corner : corners) {
    quad->position = upper.position + along * corner.x + down * corner.y;
    quad->uv = upper.uv + uv * corner;
    ++quad;
  }
}

void DrawList::stretched(const Picture& picture, const Affine& place, const Rect& local, float unit, Color tint) {
  const Picture::Borders& borders = picture.borders;
  // Where the columns and rows meet, in `local` and on the picture; borders that don't fit shrink together.
  struct Cuts {
    float place[4], share[4];
  };
  const auto cut = [](float start, float length, float low, float high, float size, float unit) {
    // Borders of 20 and 20 at unit 0.01 need 0.4; in a length of 0.2 they shrink by half to 0.1
    // each, and the middle has no room. Their shares stay the same, so they are squeezed, not
    // cropped.
    const float shrink = std::min(1.0f, length / std::max((low + high) * unit, 1e-6f)) * unit;
    return Cuts{{start, start + low * shrink, start + length - high * shrink, start + length},
                {0, low / size, 1 - high / size, 1}};
  };
  const Cuts x = cut(local.x, local.width, borders.left, borders.right, picture.size().x, unit);
  const Cuts y = cut(local.y, local.height, borders.bottom, borders.top, picture.size().y, unit);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect cell{x.place[column], y.place[row], x.place[column + 1] - x.place[column],
                      y.place[row + 1] - y.place[row]};
      if (cell.width <= 0 || cell.height <= 0) continue;
      this->picture(picture, place, cell, tint,
                    {x.share[column], 1 - y.share[row + 1], x.share[column + 1] - x.share[column],
                     y.share[row + 1] - y.share[row]});
    }
  }
}

void DrawList::mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
  State& state = *state_;
  if (state.hidden() || indices.empty()) return;
  Rect white;
  state.use(texture, white);
  // The first triangle decides for the whole mesh, so there must be at least three indices.
  const int level = state.copyFor(texture, vertices[indices[0]], vertices[indices[1]], vertices[indices[2]]);
  // Without a texture the scale 0 moves all uv onto the white pixel.
  const Texture::Copy copy = texture ? texture->copy(level) : Texture::Copy{0, white.min()};
  const auto first = static_cast<uint32_t>(state.vertices.size());
  Vertex* out = state.vertices.add(vertices.size());
  for (const Vertex& vertex : vertices) {
    *out = vertex;
    // Colours arrive packed, with alpha multiplied in, so fading scales all four channels while
    // dimming spares alpha. The flash stays as the vertex has it.
    if (state.fade < 1) out->color = faded(out->color, state.fade);
    if (state.light < 1) out->color = darkened(out->color, state.light);
    out->color &= state.colorMask;
    out->uv = out->uv * copy.scale + copy.start;
    state.batches.back().mind(out->color, out->flash);
    ++out;
  }
  state.batches.back().leans = true;
  uint32_t* index = state.indices.add(indices.size());
  // Indices count from the mesh's own first vertex and are moved to where its vertices landed in
  // the frame.
  for (const uint16_t each : indices) *index++ = first + each;
}

void DrawList::pushClip(const Rect& world) {
  State& state = *state_;
  const PixelRect& target = state.passes.back().target;
  // The clamp keeps huge rectangles within the range of int. Edges are rounded, not sizes, so
  // neighbouring clips meet without a gap.
  const auto pixel = [](float value) { return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f))); };
  const Vec2 low = toPixels(world.min()), high = toPixels(world.max());
  const PixelRect clip{target.x + pixel(low.x), target.y + pixel(low.y), pixel(high.x) - pixel(low.x),
                       pixel(high.y) - pixel(low.y)};
  state.outerClips.push_back(state.current.clip);
  // The cut can leave nothing, and then hidden() skips what follows until popClip().
  state.current.clip = state.current.clip.cut(clip);
}

void DrawList::popClip() {
  State& state = *state_;
  // A pop without a push changes nothing.
  if (state.outerClips.empty()) return;
  state.current.clip = state.outerClips.back();
  state.outerClips.pop_back();
}

}  // namespace engine
