/*
 * Keeps the trees of living objects and takes their components through creation, enabling, start,
 * disabling and destruction. New trees and components pass through begin and then refresh, which
 * compares the wanted state with running_ and updates the hook lists. Start hooks wait in starts_
 * until runStarts. Destruction has three stages: destroy marks and disables, bury calls the
 * destroy hooks and moves objects to the graveyard, and freeDestroyed releases the memory.
 */
#include "engine/core/World.h"

#include <algorithm>

#include "engine/core/Routines.h"

namespace engine {

World& World::get() {
  static World& world = *new World;  // outlives every static object
  return world;
}

std::unique_ptr<Object> World::make(std::string name, bool isTemplate) {
  return std::unique_ptr<Object>(new Object(std::move(name), isTemplate));
}

const char* World::hookName(Hook hook) {
  switch (hook) {
    case Hook::Frame:
      return "onFrame";
    case Hook::LateFrame:
      return "onLateFrame";
    case Hook::Step:
      return "onStep";
    case Hook::RealStep:
      return "onRealStep";
    default:
      return "hook";
  }
}

HookList& World::list(Hook hook) {
  // Only the hooks in HOOKS have a list. For another one the search ends behind the last, which is
  // no valid index.
  return lists_[static_cast<size_t>(std::find(HOOKS.begin(), HOOKS.end(), hook) - HOOKS.begin())];
}

uint64_t World::key(const Component& component) {  // lower order first, then creation
  // Flipping the top bit makes signed orders compare rightly as unsigned: -1 becomes 0x7FFFFFFF
  // and 0 becomes 0x80000000, so -1 comes first.
  const auto order = static_cast<uint32_t>(component.type_->order()) ^ 0x80000000u;
  return static_cast<uint64_t>(order) << 32 | component.sequence_;
}

void World::logException(const Component& component, const char* what) noexcept {
  std::string place;
  // Building the text may throw too, and an exception leaving this noexcept function would end the
  // process.
  try {
    place = component.type().name() + "." + what + " on '" + component.object().name() + "'";
  } catch (...) {
    place = what;
  }
  base::Log::exception(place);
}

World::Tree& World::siblings(const Object& object) {
  // The answer hangs on parent_ and persistent_, so both must be set before an object is put into
  // its list.
  return object.parent_ ? object.parent_->children_ : roots(object.persistent_);
}

std::vector<Object*> World::allRoots(bool withKept) const {
  std::vector<Object*> result;
  for (const auto& root : scene_) {
    // Destroyed roots stay in the list until bury takes them out.
    if (!root->destroyed_) result.push_back(root.get());
  }
  if (!withKept) return result;
  for (const auto& root : kept_) {
    if (!root->destroyed_) result.push_back(root.get());
  }
  return result;
}

std::vector<Component*> World::activeComponents() const {
  std::vector<Component*> result;
  for (Object* root : allRoots()) {
    eachComponent(*root, [&](Component& component) {
      if (component.running_) result.push_back(&component);
    });
  }
  return result;
}

// Works in passes, so that creation hooks find all the new trees in place and their flags set:
// first placing, then every creation hook, then the enabling. A parent's components come before
// those of its children.
void World::enter(Tree trees, Object* parent) {
  // Takes the buffer out of the member, so that a hook which enters or refreshes something else
  // doesn't overwrite the list being walked.
  std::vector<Component*> components = std::move(scratch_);
  components.clear();
  const auto awaken = [&](auto& self, Object& object, bool parentActive) -> void {
    object.template_ = false;
    object.active_ = parentActive && object.activeSelf_;
    for (const auto& component : object.components_) components.push_back(component.get());
    for (const auto& child : object.children_) self(self, *child, object.active_);
  };
  for (auto& tree : trees) {
    Object& object = *tree;
    object.parent_ = parent;
    object.persistent_ = false;
    awaken(awaken, object, !parent || parent->active_);
    siblings(object).push_back(std::move(tree));
  }
  for (Component* component : components) {
    // An earlier creation hook may have destroyed this object, and created_ keeps the hook from
    // running twice.
    if (component->object_->destroyed_ || component->created_) continue;
    begin(*component);
  }
  for (Component* component : components) refresh(*component);
  scratch_ = std::move(components);
  childrenChanged(parent);
}

void World::childrenChanged(Object* parent) {
  while (parent && parent->components_.empty()) parent = parent->parent_;  // it only groups others
  if (!parent || parent->destroyed_) return;
  // By index, with the size read anew, since a hook may add components and so move the vector's
  // storage.
  for (size_t i = 0; i < parent->components_.size(); ++i) {
    Component& component = *parent->components_[i];
    if (component.created_) guarded(component, "onChildrenChanged", [](Component& c) { c.onChildrenChanged(); });
  }
}

// Leaves the given tree without children, as they now belong to the scene's root list.
void World::enterChildren(Object& tree) { enter(std::move(tree.children_), nullptr); }

void World::create(Component& component) {
  if (component.object_->destroyed_) return;  // nobody would tell it of its end
  begin(component);
  refresh(component);
}

void World::begin(Component& component) {
  if (base::Ref<base::Referable>& first = *component.type_->first_; !first) first = &component;
  guarded(component, "onCreate", [](Component& c) { c.onCreate(); });
  // If the hook destroyed its own object, this stays false, and neither the enable nor the destroy
  // hook follows.
  component.created_ = !component.object_->destroyed_;
}

void World::wake(Object& object, bool parentActive, std::vector<Component*>& components) {
  const bool active = parentActive && object.activeSelf_ && !object.destroyed_;
  // An object's state depends on what is above it, so where nothing changes here, nothing below
  // changes either and the walk can stop.
  if (active == object.active_) return;
  object.active_ = active;
  for (const auto& component : object.components_) components.push_back(component.get());
  for (const auto& child : object.children_) wake(*child, active, components);
}

void World::refresh(Object& top) {
  std::vector<Component*> components = std::move(scratch_);
  components.clear();
  wake(top, !top.parent_ || top.parent_->active_, components);
  // Stops the routines of the whole tree before the first disable hook runs.
  for (Component* component : components) {
    if (component->routines_ && !component->object_->active_) Routines::get().stopAll(*component);
  }
  for (Component* component : components) refresh(*component);
  scratch_ = std::move(components);
}

void World::refresh(Component& component) {
  const bool running = component.enabled_ && component.created_ && component.object_->active_;
  if (running == component.running_) return;
  // Set before any hook is called, so that a refresh from within the hook sees the new state and
  // doesn't repeat the change.
  component.running_ = running;
  for (size_t i = 0; i < HOOKS.size(); ++i) {
    if (!component.type_->has(HOOKS[i])) continue;
    if (running) {
      // Removal computes the key again, so a component's order and sequence must not change while
      // it is listed.
      lists_[i].add(key(component), component);
    } else {
      lists_[i].remove(key(component), component);
    }
  }
  if (running) {
    if (!component.started_) starts_.push_back(&component);
    guarded(component, "onEnable", [](Component& c) { c.onEnable(); });
  } else {
    guarded(component, "onDisable", [](Component& c) { c.onDisable(); });
  }
}

// Goes on until no start is left, since a start hook may enable further components. Those form the
// next batch, sorted on its own.
void World::runStarts() {
  while (!starts_.empty()) {
    std::vector<Component*> batch = std::move(starts_);
    starts_.clear();
    std::stable_sort(batch.begin(), batch.end(), [](Component* a, Component* b) { return key(*a) < key(*b); });
    for (Component* component : batch) {
      // A component switched off and on before its start is listed twice, hence the check of
      // started_. One that is off now is dropped here, and refresh lists it again when it is
      // enabled.
      if (component->started_ || !component->running_) continue;
      component->started_ = true;
      guarded(*component, "onStart", [](Component& c) { c.onStart(); });
    }
  }
}

void World::destroy(Object& object) {
  if (object.destroyed_ || object.template_) return;
  // Must precede the refresh, because wake counts a destroyed object as inactive.
  object.destroyed_ = true;
  refresh(object);  // what its disable hooks move elsewhere lives on
  const auto end = [](auto& self, Object& each) -> void {
    each.destroyed_ = true;
    for (const auto& component : each.components_) component->endReferences();
    each.endReferences();
    for (const auto& child : each.children_) self(self, *child);
  };
  end(end, object);
  dying_.push_back(&object);
}

void World::bury() {
  while (!dying_.empty()) {
    const std::vector<Object*> batch = std::move(dying_);
    dying_.clear();
    for (Object* object : batch) {
      eachComponent(*object, [](Component& component) {
        // A child destroyed before its parent is reached twice, by itself and through the parent.
        // Clearing created_ first gives it one destroy hook.
        if (!component.created_) return;
        component.created_ = false;
        guarded(component, "onDestroy", [](Component& c) { c.onDestroy(); });
      });
    }
    // starts_ holds plain pointers, which must be gone before the objects are freed.
    std::erase_if(starts_, [](Component* component) { return component->object_->destroyed_; });
    for (Object* object : batch) {
      Tree& list = siblings(*object);
      auto it = std::find_if(list.begin(), list.end(), [&](const auto& each) { return each.get() == object; });
      if (it == list.end()) continue;
      // Only ownership moves here. The object keeps its address, so pointers held by running hooks
      // stay valid until freeDestroyed.
      graveyard_.push_back(std::move(*it));
      list.erase(it);
    }
  }
}

void World::destroyScene(bool withKept) {
  // Hooks of the dying may still create objects; those go in the next round.
  for (int round = 0; round < 10; ++round) {
    const std::vector<Object*> roots = allRoots(withKept);
    if (roots.empty()) break;
    for (Object* root : roots) destroy(*root);
    bury();
  }
  // Objects destroyed before this call may still be waiting when the loop finds no roots at once.
  bury();
}

void World::freeDestroyed() {
  bury();
  // The objects die with this local list, when graveyard_ is already empty and can take new
  // entries.
  Tree dead = std::move(graveyard_);
  graveyard_.clear();
}

}  // namespace engine
