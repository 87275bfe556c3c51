/*
 * Evaluates the curves of an animation and sizes its table of written values. A curve is a row of
 * pieces ordered by start; the last one begun by the given time counts, and its cubic is solved
 * for u.
 */
#include "engine/skeleton/Animation.h"

#include <algorithm>

#include "engine/skeleton/Rig.h"

namespace engine {

float Animation::eventTime(std::string_view name) const {
  const auto found = std::find_if(events_.begin(), events_.end(), [name](const Event& e) { return e.name == name; });
  return found == events_.end() ? -1 : found->time;
}

Vec2 Animation::travel(float time) const { return {value(travelX_, time), value(travelY_, time)}; }

void Animation::prepare(const Rig& rig) { written_.assign((rig.rest().size() + rig.slots().size()) / 64 + 1, 0); }

float Animation::value(const Piece& piece, float time) {
  // Outside the piece u stops at 0 or 1, so the curve holds its end values; with perSecond 0 it
  // stays at c[0].
  const float u = clamp01((time - piece.start) * piece.perSecond);
  return piece.c[0] + u * (piece.c[1] + u * (piece.c[2] + u * piece.c[3]));
}

float Animation::value(const std::vector<Piece>& pieces, float time) {
  if (pieces.empty()) return 0;
  const auto after = std::upper_bound(pieces.begin(), pieces.end(), time,
                                      [](float time, const Piece& piece) { return time < piece.start; });
  return value(after == pieces.begin() ? pieces.front() : *(after - 1), time);
}

float Animation::value(const Channel& channel, float time, uint16_t& hint) const {
  const Piece* pieces = pieces_.data() + channel.first;
  // Time has gone back, as when a loop starts again: search from the channel's first piece. The
  // hint counts from channel.first.
  if (pieces[hint].start > time) hint = 0;
  while (hint + 1 < channel.count && pieces[hint + 1].start <= time) ++hint;
  return value(pieces[hint], time);
}

}  // namespace engine
