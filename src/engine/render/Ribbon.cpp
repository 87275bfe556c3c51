#include "engine/render/Ribbon.h"

#include <cmath>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Picture.h"

namespace engine {
namespace {

// One end of a piece of the band.
struct Cut {
  Vec2 upper, lower;
  Color color;
};

Cut between(const Cut& a, const Cut& b, float t) {
  return {lerp(a.upper, b.upper, t), lerp(a.lower, b.lower, t), lerp(a.color, b.color, t)};
}

void addPiece(const Cut& a, const Cut& b, const Rect& uv, std::vector<Vertex>& vertices,
              std::vector<uint16_t>& indices) {
  const auto first = static_cast<uint16_t>(vertices.size());
  const uint32_t from = DrawList::pack(a.color), to = DrawList::pack(b.color);
  const float right = uv.x + uv.width, bottom = uv.y + uv.height;
  vertices.push_back({a.lower, {uv.x, bottom}, from});
  vertices.push_back({b.lower, {right, bottom}, to});
  vertices.push_back({b.upper, {right, uv.y}, to});
  vertices.push_back({a.upper, {uv.x, uv.y}, from});
  for (const uint16_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
}

}  // namespace

void Ribbon::draw(DrawList& list, std::span<const Point> points) const {
  static std::vector<Cut> cuts;
  static std::vector<float> lengths;  // from the start
  static std::vector<Vertex> vertices;
  static std::vector<uint16_t> indices;
  cuts.clear();
  lengths.clear();
  vertices.clear();
  indices.clear();

  // Neighbouring pieces share their ends, which lie across the middle of both directions.
  Vec2 before;
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 next = i + 1 < points.size() ? (points[i + 1].position - points[i].position).normalized() : before;
    const Vec2 ahead = next == Vec2{} ? before : next, behind = before == Vec2{} ? ahead : before;
    Vec2 along = (ahead + behind).normalized();
    if (along == Vec2{}) along = ahead;
    const float stretch = 1 / std::max(dot(along, ahead), 0.5f);
    const Vec2 across = Vec2{-along.y, along.x} * (points[i].width / 2 * stretch);
    cuts.push_back({points[i].position + across, points[i].position - across, points[i].color});
    lengths.push_back(i ? lengths.back() + distance(points[i - 1].position, points[i].position) : 0);
    before = ahead;
  }
  if (cuts.size() < 2 || lengths.back() <= 0) return;

  const Rect whole = picture ? picture->spot().uv : Rect{};
  const float unit = pictureLength > 0 ? pictureLength : lengths.back();
  constexpr float MOST = 1000;  // pictures on one line; beyond that it would be a mistake
  for (size_t i = 0; i + 1 < cuts.size(); ++i) {
    const float start = lengths[i] / unit + offset, end = lengths[i + 1] / unit + offset;
    if (end <= start || end - start > MOST) continue;
    if (pictureLength <= 0) {
      const Rect uv{whole.x + start * whole.width, whole.y, (end - start) * whole.width, whole.height};
      addPiece(cuts[i], cuts[i + 1], uv, vertices, indices);
      continue;
    }
    for (float from = start; from < end;) {  // a picture may begin and end within a piece
      const float picture = std::floor(from), to = std::min(end, picture + 1);
      const Rect uv{whole.x + (from - picture) * whole.width, whole.y, (to - from) * whole.width, whole.height};
      addPiece(between(cuts[i], cuts[i + 1], (from - start) / (end - start)),
               between(cuts[i], cuts[i + 1], (to - start) / (end - start)), uv, vertices, indices);
      from = to;
    }
  }
  list.mesh(picture ? picture->spot().texture : nullptr, vertices, indices);
}

}  // namespace engine
