/*
 * Keeps the object tree and each object's place in it, and leaves hooks and life cycle to World.
 * An object is owned by exactly one list, which World::siblings() finds from its current parent
 * and persistent_, so code that moves one fetches the old list before it changes either. Placement
 * is lazy: setters store local values and mark the subtree stale, and place() rebuilds the
 * matrices from the top down when somebody asks. Templates share the tree and placement code but
 * skip the calls that tell World about changes.
 */
#include "engine/core/Object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/core/World.h"

namespace engine {

namespace {

// Both counters are raised before use, so the first id and the first sequence are 1. Templates and
// scene objects draw from the same series.
int32_t lastId = 0;
uint32_t lastSequence = 0;

// A zero divisor returns the number unchanged, so a parent flattened to scale 0 gives no infinity
// or NaN.
float part(float whole, float by) { return by != 0 ? whole / by : whole; }

}  // namespace

Object::Object(std::string name, bool isTemplate) : name_(std::move(name)), id_(++lastId), template_(isTemplate) {}

Object::~Object() = default;

Object& Object::create(std::string name) {
  World::Tree trees;
  trees.push_back(World::make(std::move(name), false));
  // Taken before the move: the pointer changes hands, the object itself stays where it is.
  Object& result = *trees.front();
  World::get().enter(std::move(trees), nullptr);
  return result;
}

void Object::setLayer(int layer, bool withChildren) {
  layer_ = layer;
  if (!withChildren) return;
  for (const auto& child : children_) child->setLayer(layer, true);
}

Object& Object::root() {
  Object* top = this;
  while (top->parent_) top = top->parent_;
  return *top;
}

void Object::setParent(Object* parent, bool keepWorldPlace) {
  if (parent == parent_ || destroyed_) return;
  if (template_ && !parent_) throw std::logic_error("'" + name_ + "' is a template and can't move");
  // isBelow() counts the object itself, so this also refuses an object as its own parent. A cycle
  // would keep root() and the other walks upwards from ending.
  if (parent && parent->isBelow(*this)) {
    throw std::logic_error("'" + name_ + "' can't move below itself, to '" + parent->name_ + "'");
  }
  Vec3 position = position_, scale = scale_;
  Quat rotation = rotation_;
  if (keepWorldPlace) {
    position = worldPosition();
    rotation = worldRotation();
    scale = worldScale();
    // Turns the world values into ones relative to the new parent. A world scale of 6 below a
    // parent with world scale 2 becomes 3; below one with 0 it stays 6.
    if (parent) {
      const Vec3 above = parent->worldScale();
      position = parent->toLocal(position);
      rotation = parent->worldRotation().inverse() * rotation;
      scale = {part(scale.x, above.x), part(scale.y, above.y), part(scale.z, above.z)};
    }
  }

  World& world = World::get();
  // Must be fetched while parent_ is still the old one.
  World::Tree& from = world.siblings(*this);
  auto it = std::find_if(from.rbegin(), from.rend(), [&](const auto& each) { return each.get() == this; });
  std::unique_ptr<Object> self = std::move(*it);
  // A reverse iterator's base() lies one element further on, so std::next(it).base() is the slot
  // just emptied. `self` owns the object between the two lists.
  from.erase(std::next(it).base());
  // parent_ still names the old parent here, so root() is that of the tree being left. The flag
  // must be set before siblings() picks the list of roots below.
  if (!parent) persistent_ = root().persistent_;  // it stays where its tree was
  Object* before = std::exchange(parent_, parent);
  world.siblings(*this).push_back(std::move(self));

  position_ = position;
  rotation_ = rotation;
  scale_ = scale;
  placeChanged();
  if (template_) return;
  // Below a destroyed parent the object shares its fate, and onMoved is not called here.
  if (parent && parent->destroyed_) {
    destroy();
  } else {
    world.refresh(*this);
    // Counts by index and reads the size anew each time, since a hook may add components and so
    // move the vector's storage.
    for (size_t i = 0; i < components_.size(); ++i) {
      if (!components_[i]->created_) continue;
      World::guarded(*components_[i], "onMoved", [&](Component& c) { c.onMoved(keepWorldPlace); });
    }
    world.childrenChanged(before);
    world.childrenChanged(parent);
  }
}

size_t Object::index() const {
  if (template_ && !parent_) return 0;
  const World::Tree& list = World::get().siblings(*this);
  auto it = std::find_if(list.begin(), list.end(), [&](const auto& each) { return each.get() == this; });
  return static_cast<size_t>(it - list.begin());
}

void Object::setIndex(size_t index) {
  if (template_ && !parent_) return;
  World::Tree& list = World::get().siblings(*this);
  const auto from = list.begin() + static_cast<std::ptrdiff_t>(this->index());
  // An index past the end means the last place. The list holds at least this object, so size() - 1
  // can't wrap around.
  const auto to = list.begin() + static_cast<std::ptrdiff_t>(std::min(index, list.size() - 1));
  // Shifts only the siblings in between. In A B C D, moving A to 2 gives B C A D, and moving D to
  // 1 gives A D B C.
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  if (!template_) World::get().childrenChanged(parent_);
}

Object& Object::addChild(std::string name) {
  std::unique_ptr<Object> child = World::make(std::move(name), template_);
  Object& result = *child;
  // A template's child is hung in directly, because entering the world is for objects of the
  // scene.
  if (template_) {
    result.parent_ = this;
    children_.push_back(std::move(child));
  } else {
    World::Tree trees;
    trees.push_back(std::move(child));
    World::get().enter(std::move(trees), this);
  }
  return result;
}

Object* Object::find(std::string_view path) const {
  // Without a slash, `first` is the whole path. The rest of a path is searched with find() again,
  // so "Window/Title" also finds a Title deeper inside Window.
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (const auto& child : children_) {  // the nearest first
    if (child->destroyed_ || child->name_ != first) continue;
    if (slash == std::string_view::npos) return child.get();
    if (Object* found = child->find(path.substr(slash + 1))) return found;
  }
  // Reached when no direct child led to a match. Now the whole path is tried inside each child,
  // depth first.
  for (const auto& child : children_) {
    if (child->destroyed_) continue;
    if (Object* found = child->find(path)) return found;
  }
  return nullptr;
}

bool Object::isBelow(const Object& other) const {
  for (const Object* each = this; each; each = each->parent_) {
    if (each == &other) return true;
  }
  return false;
}

void Object::setPosition(Vec3 position) {
  position_ = position;
  placeChanged();
}

void Object::setRotation(Quat rotation) {
  rotation_ = rotation;
  placeChanged();
}

void Object::setScale(Vec3 scale) {
  scale_ = scale;
  placeChanged();
}

// place() refreshes the parents before the child, so a fresh object never has a stale one above
// it. That is why the walk may stop at a stale object, and why many moves between two reads cost
// one walk.
void Object::placeChanged() {
  if (placeStale_) return;  // then everything below is stale too
  placeStale_ = true;
  ++placeVersion_;
  for (const auto& child : children_) child->placeChanged();
}

const Affine& Object::place() const {
  if (placeStale_) {
    place_ = Affine::place(position_, rotation_, scale_);
    // The parent's matrix stands on the left: the local place applies first, then everything
    // above.
    if (parent_) place_ = parent_->place() * place_;
    placeStale_ = false;
  }
  return place_;
}

uint32_t Object::placeVersion() const {
  // A stale object ignores further changes. A new one has version 1 and keeps it through
  // setPosition(); once the version was read, the next setPosition() makes it 2.
  place();  // so that the next change counts
  return placeVersion_;
}

Quat Object::worldRotation() const {
  Quat result = rotation_;
  for (const Object* above = parent_; above; above = above->parent_) result = above->rotation_ * result;
  return result;
}

Vec3 Object::worldScale() const {
  // Multiplied axis by axis, without regard to the rotations in between.
  Vec3 result = scale_;
  for (const Object* above = parent_; above; above = above->parent_) result = result * above->scale_;
  return result;
}

Vec3 Object::right() const { return worldRotation() * Vec3{1, 0, 0}; }
Vec3 Object::up() const { return worldRotation() * Vec3{0, 1, 0}; }

void Object::setWorldPosition(Vec3 position) { setPosition(parent_ ? parent_->toLocal(position) : position); }

void Object::setWorldRotation(Quat rotation) {
  setRotation(parent_ ? parent_->worldRotation().inverse() * rotation : rotation);
}

Vec3 Object::toLocal(Vec3 world) const { return place().inverse().apply(world); }

Component& Object::add(const TypeInfo& type) {
  std::unique_ptr<Component> made = type.makeComponent();
  Component& component = *made;
  // Filled in before World::create() gets the component, so that code run from there can already
  // reach its object and type.
  component.object_ = this;
  component.type_ = &type;
  component.sequence_ = ++lastSequence;
  components_.push_back(std::move(made));
  if (!template_) World::get().create(component);
  return component;
}

void Object::setActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  if (!template_) World::get().refresh(*this);
}

void Object::destroy() { World::get().destroy(*this); }

void Object::keepAcrossLoads() {
  Object& top = root();
  if (top.persistent_ || top.template_ || top.destroyed_) return;
  World& world = World::get();
  // Fetched before persistent_ changes, because the same call then returns the list of those that
  // are kept.
  World::Tree& scene = world.siblings(top);
  auto it = std::find_if(scene.begin(), scene.end(), [&](const auto& each) { return each.get() == &top; });
  top.persistent_ = true;
  world.siblings(top).push_back(std::move(*it));
  // The slot is empty by now, so erasing it destroys nothing.
  scene.erase(it);
}

void Object::beginNewLife() {
  ++life_;
  for (const auto& child : children_) child->beginNewLife();
}

}  // namespace engine
