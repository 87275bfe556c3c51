/*
 * Keeps the tweens that run by themselves, moves them by the frame's time and gives out names to
 * steer them. A node takes a slot when made and frees it when destroyed, raising its generation,
 * so an old name finds nothing. The setters go through node() and do nothing once a tween is over.
 * Killing only marks a node; sweep() destroys it when no step or outside move is under way. A
 * sequence takes nodes out of the running list and owns them from then on.
 */
#include "engine/tween/Tweens.h"

#include "engine/core/Time.h"
#include "engine/tween/TweenNode.h"

namespace engine {
namespace detail {

TweenList& TweenList::get() {
  static TweenList list;
  return list;
}

TweenNode::TweenNode() {
  TweenList& list = TweenList::get();
  if (list.freeSlots.empty()) {
    slot = static_cast<uint32_t>(list.slots.size());
    list.slots.emplace_back();
  } else {
    slot = list.freeSlots.back();
    list.freeSlots.pop_back();
  }
  list.slots[slot].node = this;
}

TweenNode::~TweenNode() {
  TweenList& list = TweenList::get();
  list.slots[slot].node = nullptr;
  // Names given out before no longer match, even when the slot is used again.
  ++list.slots[slot].generation;
  list.freeSlots.push_back(slot);
}

Tween TweenList::start(std::unique_ptr<TweenNode> node) {
  Tween name;
  name.index_ = node->slot;
  name.generation_ = slots[node->slot].generation;
  running.push_back(std::move(node));
  return name;
}

std::unique_ptr<TweenNode> TweenList::take(TweenNode& node) {
  for (size_t i = running.size(); i-- > 0;) {
    // Leaves an empty pointer behind instead of erasing, so the others keep their places during a
    // step; sweep() removes it.
    if (running[i].get() == &node) return std::move(running[i]);
  }
  return nullptr;
}

void TweenList::sweep() {
  if (steps) return;
  // Destroyed after the list is whole again: what their callbacks hold may make or end tweens when it goes.
  std::vector<std::unique_ptr<TweenNode>> over;
  std::erase_if(running, [&over](std::unique_ptr<TweenNode>& node) {
    if (node && !node->isOver()) return false;
    if (node) over.push_back(std::move(node));
    return true;
  });
}

Tween startValue(const base::Referable* target, std::function<Numbers()> get, std::function<void(const Numbers&)> set,
                 const Numbers& to, float duration) {
  auto node = std::make_unique<ValueTween>();
  node->target = Owner(target);
  node->get = std::move(get);
  node->set = std::move(set);
  node->end = to;
  node->duration = std::max(duration, 0.0f);
  return TweenList::get().start(std::move(node));
}

}  // namespace detail

using detail::CallTween;
using detail::SequenceTween;
using detail::TweenList;
using detail::TweenNode;
using detail::ValueTween;

TweenNode* Tween::node() const {
  const TweenList& list = TweenList::get();
  // The generation tells a reused slot from the tween the name was made for.
  if (index_ >= list.slots.size() || list.slots[index_].generation != generation_) return nullptr;
  TweenNode* node = list.slots[index_].node;
  return node && !node->isOver() ? node : nullptr;
}

Tween Tween::ease(Ease ease, float overshoot) const {
  if (TweenNode* tween = node()) {
    tween->ease = ease;
    tween->overshoot = overshoot;
    // moveTo() prefers a curve, so an old one would hide the ease.
    tween->curve = {};
  }
  return *this;
}

Tween Tween::ease(Curve curve) const {
  if (TweenNode* tween = node()) tween->curve = std::move(curve);
  return *this;
}

Tween Tween::delay(float seconds) const {
  if (TweenNode* tween = node()) tween->delay = std::max(seconds, 0.0f);
  return *this;
}

Tween Tween::loops(int rounds, Loop kind) const {
  if (TweenNode* tween = node()) {
    // Zero rounds count as one; negative ones repeat without end, unless the duration is zero.
    tween->rounds = rounds;
    tween->loop = kind;
  }
  return *this;
}

Tween Tween::endless(Loop kind) const { return loops(-1, kind); }

Tween Tween::fromNumbers(const detail::Numbers& start) const {
  // A value tween shows these values at once, even while its delay still runs.
  if (TweenNode* tween = node()) tween->setStart(start);
  return *this;
}

Tween Tween::relative() const {
  // Has to come before the tween begins, as begin() turns the end into an absolute one there.
  if (auto* tween = dynamic_cast<ValueTween*>(node())) tween->relative = true;
  return *this;
}

Tween Tween::speedBased() const {
  if (auto* tween = dynamic_cast<ValueTween*>(node())) tween->speedBased = true;
  return *this;
}

Tween Tween::unscaled(bool ignoreTimeScale) const {
  if (TweenNode* tween = node()) tween->unscaled = ignoreTimeScale;
  return *this;
}

Tween Tween::timeScale(float factor) const {
  // A negative factor becomes 0, which holds the tween still. Inside a sequence it has no effect,
  // since only step() applies it.
  if (TweenNode* tween = node()) tween->timeScale = std::max(factor, 0.0f);
  return *this;
}

Tween Tween::owner(const base::Referable& owner) const {
  if (TweenNode* tween = node()) tween->owner = Owner(&owner);
  return *this;
}

Tween Tween::onStart(std::function<void()> call) const {
  if (TweenNode* tween = node()) tween->onStart = std::move(call);
  return *this;
}

Tween Tween::onUpdate(std::function<void()> call) const {
  if (TweenNode* tween = node()) tween->onUpdate = std::move(call);
  return *this;
}

Tween Tween::onComplete(std::function<void()> call) const {
  if (TweenNode* tween = node()) tween->onComplete = std::move(call);
  return *this;
}

bool Tween::running() const {
  const TweenNode* tween = node();
  return tween && !tween->done && tween->target.alive() && tween->owner.alive();
}

float Tween::elapsed() const {
  const TweenNode* tween = node();
  return tween ? static_cast<float>(std::max(0.0, tween->position - tween->delay)) : 0;
}

// Calls from outside a step keep what they run from being destroyed, as steps do.
template <class Call>
static void guardedMove(TweenNode* node, Call call) {
  if (!node) return;
  TweenList& list = TweenList::get();
  // A count rather than a flag, as a callback may seek or complete another tween inside a step.
  ++list.steps;
  call(*node);
  --list.steps;
}

void Tween::seek(float elapsed) const {
  // Silent, so seeking to the end leaves onComplete to the next step. With a delay of 1, seek(0.5)
  // moves to 1.5.
  guardedMove(node(), [=](TweenNode& node) { node.moveTo(node.delay + std::max(elapsed, 0.0f), false); });
}

void Tween::rewind() const {
  guardedMove(node(), [](TweenNode& node) {
    // -1 lies before any delay, so the start values come back; position 0 then makes the whole
    // delay run again.
    node.moveTo(-1, false);
    node.position = 0;
  });
}

void Tween::complete() const {
  guardedMove(node(), [](TweenNode& node) { node.complete(); });
}

void Tween::kill() const {
  if (TweenNode* tween = node()) tween->dead = true;
}

Sequence sequence() { return Sequence(TweenList::get().start(std::make_unique<SequenceTween>())); }

Tween callAfter(float seconds, std::function<void()> action) {
  auto node = std::make_unique<CallTween>();
  // The wait is the duration, and the action runs when the share reaches 1. Even 0 seconds wait
  // for a step.
  node->duration = std::max(seconds, 0.0f);
  node->action = std::move(action);
  return TweenList::get().start(std::move(node));
}

// Unchecked, so a Sequence must name nothing but a SequenceTween. Null passes through.
static SequenceTween* sequenceOf(TweenNode* node) { return static_cast<SequenceTween*>(node); }

Sequence Sequence::append(Tween tween) const {
  SequenceTween* own = sequenceOf(node());
  if (!own || !tween) return *this;
  // After 2 seconds of content the new tween lands at 2, and each join() that follows starts there
  // too.
  own->lastAppended = own->duration;
  return join(tween);
}

Sequence Sequence::join(Tween tween) const {
  SequenceTween* own = sequenceOf(node());
  return own ? insert(own->lastAppended, tween) : *this;
}

Sequence Sequence::insert(float at, Tween tween) const {
  SequenceTween* own = sequenceOf(node());
  TweenNode* other = tween.node();
  if (!own || !other || other == own || other->nested) return *this;
  // Only the ownership moves, not the node itself, so names given out before still find it.
  if (auto taken = TweenList::get().take(*other)) own->insert(std::max(at, 0.0f), std::move(taken));
  return *this;
}

Sequence Sequence::interval(float seconds) const {
  if (SequenceTween* own = sequenceOf(node())) {
    // A join() after this starts with the pause, an append() when it is over.
    own->lastAppended = own->duration;
    own->duration += std::max(seconds, 0.0f);
  }
  return *this;
}

Sequence Sequence::call(std::function<void()> action) const {
  const SequenceTween* own = sequenceOf(node());
  return own ? callAt(own->duration, std::move(action)) : *this;
}

Sequence Sequence::callAt(float at, std::function<void()> action) const {
  return insert(at, callAfter(0, std::move(action)));
}

void Tweens::onTweens() { step(Time::delta(), Time::realDelta()); }

void Tweens::onStop() { killAll(); }

void Tweens::step(float delta, float realDelta) {
  TweenList& list = TweenList::get();
  const size_t count = list.running.size();  // what is made meanwhile waits for the next step
  ++list.steps;
  for (size_t i = 0; i < count; ++i) {
    // Fetched by index each time, as callbacks may add to the list and move its storage. Empty
    // where a sequence took the node.
    TweenNode* node = list.running[i].get();
    if (node && !node->isOver())
      node->moveTo(node->position + (node->unscaled ? realDelta : delta) * node->timeScale, true);
  }
  --list.steps;
  list.sweep();
}

size_t Tweens::running() {
  const auto& running = TweenList::get().running;
  return static_cast<size_t>(
      std::count_if(running.begin(), running.end(), [](const auto& node) { return node && !node->isOver(); }));
}

void Tweens::killAll() {
  TweenList& list = TweenList::get();
  for (const auto& node : list.running) {
    if (node) node->dead = true;
  }
  // Called from a callback this does nothing yet; the dead nodes go with a later sweep.
  list.sweep();
}

void Tweens::killAll(const base::Referable& target) {
  for (const auto& node : TweenList::get().running) {
    if (node) node->kill(target);
  }
}

}  // namespace engine
