#pragma once

#include <cstdint>
#include <string>

#include "base/Handle.h"
#include "engine/core/Routine.h"

namespace engine {

class Collider;
class Object;
class TypeInfo;
template <class T>
class Type;
struct Contact;

// One behaviour of an object. A class overrides the hooks that it needs, publicly; the engine calls no others.
class Component : public base::Referable {
 public:
  Component() = default;
  ~Component() override;

  Object& object() const { return *object_; }
  const TypeInfo& type() const { return *type_; }

  bool isEnabled() const { return enabled_; }  // its own switch
  bool isActive() const { return running_; }   // enabled, on an object that is active in the tree
  void setEnabled(bool enabled);

  // Starts a routine that ends with this component or when its object is deactivated. Runs its first step at once.
  RoutineHandle start(Routine routine);
  void stop(RoutineHandle routine);
  void stopAll();

  template <class T>
  T* get() const;  // the first component of that kind on the same object

  // Once for each template when it is loaded, after its references were filled: computes what the others share.
  virtual void onConfigure() {}
  virtual void onCreate() {}  // once; before any start hook of the scene. Not for a template
  virtual void onEnable() {}
  virtual void onStart() {}  // once, before the first frame in which it is active
  virtual void onFrame() {}
  virtual void onLateFrame() {}
  virtual void onStep() {}      // fixed steps of game time, before physics
  virtual void onRealStep() {}  // fixed steps of real time, also while game time stands still
  virtual void onTriggerEnter(Collider& other) { (void)other; }
  virtual void onTriggerStay(Collider& other) { (void)other; }
  virtual void onTriggerExit(Collider& other) { (void)other; }
  virtual void onContact(const Contact& contact) { (void)contact; }    // a solid touch began
  virtual void onMoved(bool keptWorldPlace) { (void)keptWorldPlace; }  // its object has another parent
  // A child came, went or took another place among its siblings, by Object::setParent(), setIndex() or instantiate().
  virtual void onChildrenChanged() {}
  virtual void onPause(bool paused) { (void)paused; }
  virtual void onFocus(bool focused) { (void)focused; }
  virtual void onQuit() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}

 private:
  friend class Object;
  friend class World;
  friend class Routines;

  Object* object_ = nullptr;
  const TypeInfo* type_ = nullptr;
  bool enabled_ = true;
  bool running_ = false;
  bool created_ = false;
  bool started_ = false;
  uint32_t sequence_ = 0;  // rises with creation
  uint32_t routines_ = 0;  // that it hosts
};

}  // namespace engine

#include "engine/core/Object.h"
