#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "base/Log.h"
#include "engine/core/HookList.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"

namespace engine {

// The running scene behind Object and Component: who stands at the root, whose hooks are called and when memory goes.
// Objects are only freed at the frame's end, so code inside a hook may hold plain pointers until it returns.
class World {
 public:
  using Tree = std::vector<std::unique_ptr<Object>>;
  static World& get();

  static std::unique_ptr<Object> make(std::string name, bool isTemplate);

  // Turns finished template trees into living ones below `parent` (none: the scene's root): all their creation hooks,
  // then their enable hooks.
  void enter(Tree trees, Object* parent);
  void enterChildren(Object& tree);   // those of a scene's file, as its roots
  void create(Component& component);  // the creation hook, then the enable hook if it is active

  Tree& siblings(const Object& object);  // the list that owns it
  Tree& roots(bool kept) { return kept ? kept_ : scene_; }
  std::vector<Object*> allRoots(bool withKept = true) const;

  void refresh(Object& top);  // after a switch or a move: brings everything below in line
  void refresh(Component& component);
  void childrenChanged(Object* parent);
  void destroy(Object& object);
  void destroyScene(bool withKept);  // every hook runs within the call
  void freeDestroyed();              // the frame's end

  void runStarts();
  template <class Call>
  void run(Hook hook, Call call) {
    runStarts();
    list(hook).walk([&](Component& component) { guarded(component, hookName(hook), call); });
  }
  // Calls it on every active component, for rare notices.
  template <class Call>
  void tellAll(const char* what, Call call) {
    for (Component* component : activeComponents()) {
      if (component->isActive()) guarded(*component, what, call);
    }
  }

  // Foreign code on a component: what it throws is logged with the component's class and object.
  template <class Call>
  static void guarded(Component& component, const char* what, Call&& call) noexcept {
    try {
      call(component);
    } catch (...) {
      logException(component, what);
    }
  }
  static void logException(const Component& component, const char* what) noexcept;

 private:
  static constexpr std::array HOOKS{Hook::Frame, Hook::LateFrame, Hook::Step, Hook::RealStep};
  static const char* hookName(Hook hook);
  HookList& list(Hook hook);
  static uint64_t key(const Component& component);
  std::vector<Component*> activeComponents() const;
  void wake(Object& object, bool parentActive, std::vector<Component*>& components);
  static void begin(Component& component);
  void bury();

  Tree scene_, kept_;
  std::array<HookList, HOOKS.size()> lists_;
  std::vector<Component*> starts_;  // enabled for the first time, start hook to come
  std::vector<Object*> dying_;      // the tops of destroyed trees, destroy hooks to come
  Tree graveyard_;
  std::vector<Component*> scratch_;  // keeps its memory between refreshes
};

// Those of the object and of all below it, also what comes while they are visited.
template <class Visit>
void eachComponent(Object& object, const Visit& visit) {
  for (size_t i = 0; i < object.components().size(); ++i) visit(*object.components()[i]);
  for (size_t i = 0; i < object.children().size(); ++i) eachComponent(*object.children()[i], visit);
}

}  // namespace engine
