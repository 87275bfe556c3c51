/*
 * Turns a time in seconds into a round and a share of the way, and lets each kind of tween show
 * that share. Everything goes through moveTo(), which begins the tween once, picks the round, then
 * calls show() and the callbacks. Value tweens write blended numbers, call tweens act at the end,
 * and sequences pass the time on to their children. A silent move holds back onStart, onComplete
 * and actions, but not onUpdate.
 */
#include "engine/tween/TweenNode.h"

#include <cmath>

#include "base/Log.h"

namespace engine::detail {
namespace {

// Seconds. Inside a sequence a moment is the difference of two others, and rounding must not keep a tween from its end.
constexpr double ROUNDING = 1e-4;

void call(const std::function<void()>& callback) {
  if (callback) base::guarded("tween callback", callback.target_type(), callback);
}

}  // namespace

void TweenNode::moveTo(double to, bool speaks) {
  if (!target.alive() || !owner.alive()) dead = true;
  if (dead) return;
  position = to;
  if (to < delay - ROUNDING) {
    // Before begin() the start values aren't known, so there is nothing to put back.
    if (begun) showStart();
    started = done = false;
    round = 0;
    return;
  }
  if (!begun) {
    // Set first, as measure() inside begin() then takes the stored start instead of asking get()
    // again.
    begun = true;
    base::guarded("tween start", [this] { begin(); });
  }
  if (!started) {
    started = true;
    if (speaks) call(onStart);
  }

  const double time = std::max(to - delay, 0.0);
  const int64_t last = duration > 0 && rounds < 0 ? INT64_MAX : std::max(rounds, 1) - 1;
  const double reached = duration > 0 ? time / duration : INFINITY;  // in rounds
  // With a duration of 0.5 and 3 rounds, last is 2 and the end comes at 1.5. At 1.2, reached is
  // 2.4, so now is 2 and share 0.4. A zero duration is over at once, so the infinity is never
  // cast.
  const bool over = last != INT64_MAX && time >= duration * (static_cast<double>(last) + 1) - ROUNDING;
  const int64_t now = over ? last : static_cast<int64_t>(reached);
  float share = over ? 1.0f : static_cast<float>(reached - static_cast<double>(now));
  // Called while round still has the old number, by which a sequence knows at which end to finish.
  if (now > round) nextRound(speaks);
  if (dead) return;
  round = now;
  if (loop == Loop::BackAndForth && now % 2) share = 1 - share;
  // A silent move leaves a tween outside a sequence undone at its end, so the next step can
  // complete it aloud.
  const bool ends = over && !done && (speaks || nested);
  if (ends) done = true;  // first of all, so that nothing that is called now can end it twice
  show(curve.empty() ? eased(ease, share, overshoot) : curve.at(share), speaks);
  if (!dead) call(onUpdate);
  if (ends && speaks && !dead) call(onComplete);
}

void TweenNode::complete() {
  if (!begun) moveTo(delay, true);  // one that moves by speed learns its duration
  // An endless one ends with the round it is in.
  if (rounds < 0) rounds = static_cast<int>(std::min<int64_t>(round + 1, INT32_MAX));
  if (!done) moveTo(delay + static_cast<double>(duration) * std::max(rounds, 1), true);
}

void TweenNode::kill(const base::Referable& whose) {
  if (target.is(whose) || owner.is(whose)) dead = true;
}

void ValueTween::begin() {
  if (!startGiven && get) start = get();
  if (shorterWay && !relative) end[0] = start[0] + angleBetween(start[0], end[0]);
  if (relative) {
    for (size_t i = 0; i < end.size(); ++i) end[i] += start[i];
  }
  relative = false;
  // With speedBased, duration was a speed until now: 10 units at 5 make 2 seconds.
  duration = measure();
  speedBased = false;
}

float ValueTween::measure() const {
  if (!speedBased) return duration;
  const Numbers from = startGiven || begun || !get ? start : get();
  float squares = 0;
  for (size_t i = 0; i < end.size(); ++i) {
    const float way = relative ? end[i] : end[i] - from[i];
    squares += way * way;
  }
  return duration > 0 ? std::sqrt(squares) / duration : 0;
}

Numbers ValueTween::at(float share) const {
  Numbers result;
  for (size_t i = 0; i < result.size(); ++i) {
    result[i] = share == 1 ? end[i] : start[i] + (end[i] - start[i]) * share;
  }
  return result;
}

void ValueTween::show(float share, bool) {
  base::guarded("tween step", set.target_type(), [&] { set(at(share)); });
}

void ValueTween::showStart() { show(0, false); }

void ValueTween::setStart(const Numbers& values) {
  start = values;
  startGiven = true;
  showStart();
}

void CallTween::show(float share, bool speaks) {
  if (speaks && share >= 1) call(action);
}

void SequenceTween::show(float share, bool speaks) { move(clamp01(share) * duration, speaks); }

void SequenceTween::nextRound(bool speaks) {
  if (loop == Loop::Restart) {
    move(duration, speaks);
    // Back before every child's start, silently, so that each can run again.
    if (!dead) move(-1, false);
  } else {
    move(round % 2 ? 0 : duration, speaks);
  }
}

void SequenceTween::insert(float at, std::unique_ptr<TweenNode> node) {
  node->nested = true;
  node->position = 0;
  duration = std::max(duration, at + node->length());
  // Children at the same time keep the order they were inserted in.
  const auto place = std::upper_bound(children.begin(), children.end(), at,
                                      [](float time, const Child& child) { return time < child.at; });
  children.insert(place, {at, std::move(node)});
}

// Forward, each child goes as far as its turn has come. Backward, in reverse order, so that what began first is what
// remains to be seen.
void SequenceTween::move(float to, bool speaks) {
  const bool forward = to >= time;
  time = to;
  for (size_t i = 0; i < children.size() && !dead; ++i) {
    const Child& child = children[forward ? i : children.size() - 1 - i];
    TweenNode& node = *child.node;
    const float local = to - child.at;
    if (forward) {
      if (local < 0) break;
      if (!node.done) node.moveTo(local, speaks);
    } else if (node.started && local < node.length()) {
      // A child of length 2 at 1 is left alone until the sequence is back before 3. Then it may
      // end a second time.
      node.done = false;
      node.moveTo(local, false);
    }
  }
}

void SequenceTween::kill(const base::Referable& whose) {
  TweenNode::kill(whose);
  for (const Child& child : children) child.node->kill(whose);
}

}  // namespace engine::detail
