/*
 * Works out a rectangle's size and place from its anchors, pivot, position and size and from the
 * nearest rectangle above. settle() attaches it to that parent, again when the object hangs
 * elsewhere; update() then derives origin_, size_ and covered_ and passes a changed size or cover
 * on to the children. Once settled, the object's own position holds the anchored position, as its
 * distance from origin_, and the stored one may lag behind. Templates aren't settled; size() works
 * theirs out from their tree.
 */
#include "engine/ui/UiRect.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiState.h"

namespace engine {

void describe(Type<UiRect::Values>& type) {
  type.field("anchorMin", &UiRect::Values::anchorMin);
  type.field("anchorMax", &UiRect::Values::anchorMax);
  type.field("pivot", &UiRect::Values::pivot);
  type.field("position", &UiRect::Values::position);
  type.field("size", &UiRect::Values::size);
}
void describe(Type<UiRect>& type) {
  type.field("landscape", &UiRect::landscape_);
  type.field("portrait", &UiRect::portrait_);
  type.field("hasPortrait", &UiRect::hasPortrait_);
}
static Registered<UiRect> registered;

namespace {

float& part(Vec2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }
float part(const Vec2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

}  // namespace

UiRect* UiRect::find(const Object& object) {
  const TypeInfo* wanted = &typeOf<UiRect>();
  for (const auto& component : object.components()) {
    // Compares the exact type, which makes the cast valid; a class derived from UiRect wouldn't be
    // found.
    if (&component->type() == wanted) return static_cast<UiRect*>(component.get());
  }
  return nullptr;
}

UiRect& UiRect::of(Object& object) {
  UiRect* found = find(object);
  return found ? *found : object.add<UiRect>();
}

const UiRect::Values& UiRect::values() const {
  // Once settled, the noted orientation counts and not the screen's, until showOrientation() has
  // saved the position of the one it leaves.
  if (settled_) return isPortrait_ ? portrait_ : landscape_;
  return hasPortrait_ && Ui::isPortrait() ? portrait_ : landscape_;
}

void UiRect::settle() const {
  // Cheap when nothing has changed. adopt() clears above_ to force a new search.
  if (settled_ && above_ == object().parent()) return;
  if (!object().isTemplate()) const_cast<UiRect*>(this)->attach();
}

void UiRect::attach() {
  Object& self = object();
  const bool first = !settled_;
  const Vec2 anchored = values().position;
  // Must be taken while origin_ still belongs to the old parent; onMoved() puts it back.
  if (!first) anchoredBefore_ = self.position().xy() - origin_;
  above_ = self.parent();
  parent_ = nullptr;
  // Objects without a rectangle in between are passed over.
  for (Object* each = above_; each && !parent_; each = each->parent()) parent_ = find(*each);
  if (first) {
    isPortrait_ = hasPortrait_ && Ui::isPortrait();
    settled_ = true;
    noteReach();
  }
  // The parent's size_ must be right before update() reckons with it.
  if (parent_) parent_->settle();

  // Whoever made or moved the object may have said where it stands; otherwise it goes where content put it.
  const Vec3 position = self.position();
  const bool placed = !first || position.x != 0 || position.y != 0;
  update(true);
  // update() moves the object along with its origin, so the place is set anew. With an origin of
  // (100, 0) and an anchored position of (10, 5), a new object left at 0 goes to (110, 5).
  self.setPosition(placed ? position : Vec3(origin_ + anchored, position.z));
}

Vec2 UiRect::measured() const {
  const Values& own = values();
  // Between anchors 0 and 1 of a parent 400 wide, a size of -20 gives 380. grown_ comes from
  // keepClear(), which must have run before.
  if (parent_) return (own.anchorMax - own.anchorMin) * parent_->size_ + own.size + grown_;
  return parts.canvas ? parts.canvas->size() : own.size;
}

// Notes for both orientations which sides reach or pass their anchors. With pivot 0.5 and position
// 0, size 0 between anchors 0 and 1 reaches both sides, while size -20 gives 10 and -10 and
// reaches neither. keepClear() lets a side that reaches run on below a notch and moves the others
// clear of it.
void UiRect::noteReach() {
  for (const bool portrait : {false, true}) {
    const Values& own = values(portrait);
    const Vec2 low = own.position - own.pivot * own.size, high = low + own.size;
    reach_[portrait] = {{low.x <= 0, low.y <= 0}, {high.x >= 0, high.y >= 0}};
  }
}

const Edges& UiRect::covered() const {
  settle();
  return covered_;
}

// Moves the origin of the anchored position and sets what the size grows by; the result is what is covered of it.
Edges UiRect::keepClear(Vec2& origin) {
  grown_ = {};
  Edges result;
  if (parent_->covered_ == Edges{}) return result;
  const Values& own = values();
  const bool isScrolled = parent_->object().get<RectMask>();  // its other end must come out from below the notch, too
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    const auto index = static_cast<size_t>(axis);
    const float anchorLow = part(own.anchorMin, axis), anchorHigh = part(own.anchorMax, axis);
    // Covers matter just to a side anchored on the parent's own edge.
    const float low = anchorLow == 0 ? part(parent_->covered_.low, axis) : 0;
    const float high = anchorHigh == 1 ? part(parent_->covered_.high, axis) : 0;
    // A group has placed this axis, so it neither moves nor grows here.
    if (isArranged_[index]) continue;
    const bool reachesLow = reach_[isPortrait_].low[index], reachesHigh = reach_[isPortrait_].high[index];
    // How far its own edges move from where they would lie, and what stays covered.
    float lowMoves = reachesLow ? 0 : low, highMoves = reachesHigh ? 0 : -high;
    float &lowCovered = part(result.low, axis), &highCovered = part(result.high, axis);
    // A side that reaches the edge stays covered and hands that on to its children; one that moves
    // clear has nothing covered.
    if (anchorLow != anchorHigh || anchorLow == 0) lowCovered = reachesLow ? low : 0;
    if (anchorLow != anchorHigh || anchorHigh == 1) highCovered = reachesHigh ? high : 0;
    if (anchorLow == anchorHigh && anchorLow == 0) {
      if (isScrolled && reachesLow) highCovered = part(parent_->covered_.high, axis);
      // Hung on the low edge, both sides move by the cover, which keeps the size. If the low side
      // reaches the edge it stays, and the rectangle grows instead: a bar 100 high at a bottom
      // covered by 30 becomes 130 high.
      highMoves = low + highCovered;
    } else if (anchorLow == anchorHigh && anchorHigh == 1) {
      if (isScrolled && reachesHigh) lowCovered = part(parent_->covered_.low, axis);
      lowMoves = -high - lowCovered;
    }
    const float pivot = part(own.pivot, axis);
    // The origin belongs to the pivot, so it moves by the share that lies between the two sides'
    // moves. For that bar with pivot 0.5 it is 15.
    part(origin, axis) += lerp(lowMoves, highMoves, pivot);
    part(grown_, axis) = highMoves - lowMoves;
  }
  return result;
}

void UiRect::update(bool tellLayout) {
  const Values& own = values();
  Vec2 origin;
  Edges covered;
  if (parent_) {
    const Vec2 between = own.anchorMin + (own.anchorMax - own.anchorMin) * own.pivot;
    // Measured from the parent's pivot: with both anchors at 1, a parent 400 wide and its pivot at
    // 0.5, the origin is at 200.
    origin = (between - parent_->values().pivot) * parent_->size_;
    covered = keepClear(origin);
  } else if (parts.canvas) {
    covered = parts.canvas->covered();
  }
  if (origin != origin_) {
    const Vec2 shift = origin - origin_;
    origin_ = origin;
    // The object goes along, so that its anchored position stays the same.
    object().setPosition(object().position() + Vec3(shift));
  }
  const Vec2 size = measured();
  // Ends the way down through the children where nothing has changed.
  if (size == size_ && covered == covered_) return;
  size_ = size;
  covered_ = covered;
  tellChildren();
  if (tellLayout) Layout::changed(*this);
}

void UiRect::tellChildren() {
  const auto visit = [this](const auto& self, const Object& object) -> void {
    for (const auto& child : object.children()) {
      UiRect* rect = find(*child);
      if (!rect) {
        self(self, *child);  // it only groups others
      } else if (rect->settled_ && rect->parent_ == this) {
        // Children not settled yet are left out; they reckon with this rectangle when they attach.
        rect->update(true);
        if (rect->parts.fitters) Layout::changed(*rect);
      }
    }
  };
  visit(visit, object());
}

Vec2 UiRect::size() const {
  settle();
  if (settled_) return size_;
  // A template: what its own tree says.
  const Values& own = values();
  const UiRect* above = nullptr;
  for (Object* each = object().parent(); each && !above; each = each->parent()) above = find(*each);
  return above ? (own.anchorMax - own.anchorMin) * above->size() + own.size : own.size;
}

Rect UiRect::rect() const {
  // The pivot is the zero of a rectangle's own space: 200 wide with pivot 0.5 starts at -100.
  const Vec2 extent = size(), corner = -(values().pivot * extent);
  return {corner.x, corner.y, extent.x, extent.y};
}

Vec2 UiRect::worldCentre() const {
  const Rect own = rect();
  return object().place().apply(own.centre());
}

void UiRect::worldCorners(Vec2 (&corners)[4]) const {
  const Rect own = rect();
  const Affine& place = object().place();
  corners[0] = place.apply(own.min());
  corners[1] = place.apply(Vec2{own.x + own.width, own.y});
  corners[2] = place.apply(own.max());
  corners[3] = place.apply(Vec2{own.x, own.y + own.height});
}

Rect UiRect::worldRect() const {
  Vec2 corners[4];
  worldCorners(corners);
  Vec2 low = corners[0], high = corners[0];
  for (const Vec2 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool UiRect::contains(Vec2 world) const { return rect().contains(toLocal(world)); }

void UiRect::setSize(Axis axis, float size) {
  settle();
  Values changed = values();
  const float between = part(changed.anchorMax, axis) - part(changed.anchorMin, axis);
  // The reverse of measured(): to be 300 wide between anchors 0 and 1 of a parent of 400, the
  // stored size is -100, less what keepClear() added.
  part(changed.size, axis) = size - (parent_ ? between * part(parent_->size_, axis) : 0) - part(grown_, axis);
  setSizeDelta(changed.size);
}

void UiRect::setSize(Vec2 size) {
  setSize(Axis::Horizontal, size.x);
  setSize(Axis::Vertical, size.y);
}

void UiRect::setSizeDelta(Vec2 size) {
  Values changed = values();
  changed.size = size;
  setValues(changed);
}

Vec2 UiRect::anchoredPosition() const {
  settle();
  return settled_ ? object().position().xy() - origin_ : values().position;
}

void UiRect::setAnchoredPosition(Vec2 position) {
  settle();
  (isPortrait_ ? portrait_ : landscape_).position = position;
  if (settled_) object().setPosition(Vec3(origin_ + position, object().position().z));
}

void UiRect::setAnchors(Vec2 min, Vec2 max) {
  Values changed = values();
  changed.anchorMin = min;
  changed.anchorMax = max;
  setValues(changed);
}

void UiRect::setPivot(Vec2 pivot) {
  Values changed = values();
  changed.pivot = pivot;
  setValues(changed);
}

// The anchored position is the object's to keep: whoever wants another sets it.
void UiRect::setValues(const Values& values) {
  settle();
  // Compared before the new values overwrite the old.
  const bool pivotMoved = values.pivot != pivot();
  const bool anchorsMoved = values.anchorMin != anchorMin() || values.anchorMax != anchorMax();
  (isPortrait_ ? portrait_ : landscape_) = values;
  if (anchorsMoved) noteReach();
  if (!settled_) return;
  update(true);
  // Children's origins count from this pivot, and update() doesn't tell them when the size stays
  // the same.
  if (pivotMoved) tellChildren();
}

void UiRect::arrange(Axis axis, float start, float size) {
  settle();
  Values& own = isPortrait_ ? portrait_ : landscape_;
  // The anchors become one point below, so this keeps in mind that the axis was stretched;
  // isSizedByGroup() asks for it.
  if (part(own.anchorMin, axis) != part(own.anchorMax, axis)) filled_[isPortrait_][static_cast<size_t>(axis)] = true;
  isArranged_[static_cast<size_t>(axis)] = true;
  // Groups count from the left and from the top, and the top is the high edge.
  const float edge = axis == Axis::Horizontal ? 0.0f : 1.0f;
  part(own.anchorMin, axis) = part(own.anchorMax, axis) = edge;
  part(own.size, axis) = size;
  // Without telling Layout, as it is the layout that sets this.
  update(false);
  Vec2 position = anchoredPosition();
  const float pivot = part(own.pivot, axis);
  // With start 10, size 40 and pivot 0.5 this is 30 across, or -30 down from the top.
  part(position, axis) = axis == Axis::Horizontal ? start + pivot * size : -start - (1 - pivot) * size;
  if (position != anchoredPosition()) setAnchoredPosition(position);
}

bool UiRect::isSizedByGroup(Axis axis) const {
  const Values& own = values();
  const bool wide = axis == Axis::Horizontal;
  if (filled_[isPortrait_][static_cast<size_t>(axis)]) return true;
  if (wide ? own.anchorMin.x != own.anchorMax.x : own.anchorMin.y != own.anchorMax.y) return true;
  const auto* element = object().get<LayoutElement>();
  // A disabled element or a negative preferred size doesn't count.
  return element && element->isEnabled() && element->preferredSize(axis) >= 0;
}

UiRect* UiRect::parent() const {
  settle();
  return parent_.get();
}

Canvas* UiRect::canvas() const {
  for (const UiRect* each = this; each; each = each->parent()) {
    // A canvas on the rectangle itself comes first.
    if (each->parts.canvas) return each->parts.canvas;
  }
  return nullptr;
}

void UiRect::showOrientation(bool portrait) {
  if (!settled_ || !hasPortrait_ || portrait == isPortrait_) return;
  (isPortrait_ ? portrait_ : landscape_).position = anchoredPosition();
  isPortrait_ = portrait;
  update(true);
  tellChildren();  // the pivot may differ
  // Comes after update(), as the position counts from the new origin.
  setAnchoredPosition(values().position);
}

void UiRect::structureChanged() {
  for (const UiRect* each = this; each; each = each->parent()) {
    // Goes on to the top: canvases around the nearest one are told as well.
    if (each->parts.canvas) each->parts.canvas->contentChanged();
  }
}

void UiRect::onCreate() {
  settle();
  if (hasPortrait_) UiState::get().turning.push_back(this);
  adopt(object());
}

// What else is drawn here belongs to the canvas; rectangles that were there first look for their parent anew.
void UiRect::adopt(Object& object) {
  for (Drawable* drawable : object.all<Drawable>()) {
    if (!dynamic_cast<Canvas*>(drawable)) drawable->setInCanvas(true);
  }
  for (const auto& child : object.children()) {
    if (UiRect* rect = find(*child)) {
      // A child's object has a parent, so a null here differs from it and the next settle()
      // attaches anew.
      if (!(rect->parent_ == this)) rect->above_ = nullptr;
    } else {
      // Goes down through plain objects and stops at the next rectangle.
      adopt(*child);
    }
  }
}

void UiRect::onEnable() {
  structureChanged();
  Layout::changed(*this);
}

void UiRect::onDisable() {
  structureChanged();
  Layout::changed(*this);
}

void UiRect::onDestroy() {
  if (hasPortrait_) std::erase(UiState::get().turning, this);
}

void UiRect::onMoved(bool keptWorldPlace) {
  settle();
  if (!keptWorldPlace) setAnchoredPosition(anchoredBefore_);
  // Other groups may stand above the controls now, so each looks again.
  for (Selectable* control : object().allInChildren<Selectable>(false)) control->onCanvasGroupChanged();
}

void UiRect::onChildrenChanged() {
  // Must come before the loop below: it marks the children whose parent has changed, and settle()
  // then attaches them.
  adopt(object());
  for (const auto& child : object().children()) {
    if (UiRect* rect = find(*child)) rect->settle();
  }
  structureChanged();
  if (parts.groups) Layout::changed(*this);
}

}  // namespace engine
