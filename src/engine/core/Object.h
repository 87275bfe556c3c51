#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

class TypeInfo;
template <class T>
const TypeInfo& typeOf();

// A thing in a scene or a template: a place, a name, children and components. Owned by its parent, its scene or its
// template; others hold a Ref.
class Object : public base::Referable {
 public:
  // In the running scene, at its root.
  static Object& create(std::string name);
  ~Object() override;

  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }
  int32_t id() const { return id_; }  // never used again in this process
  int layer() const { return layer_; }
  void setLayer(int layer, bool withChildren = false);

  // Tree. Order of children is order of drawing for interfaces and order of creation for hooks. Destroyed ones, which
  // are never active, stay among them until the frame's end.
  Object* parent() const { return parent_; }
  Object& root();
  const std::vector<std::unique_ptr<Object>>& children() const { return children_; }
  void setParent(Object* parent, bool keepWorldPlace = true);  // none: the scene's root
  void setIndex(size_t index);                                 // among its siblings
  size_t index() const;
  Object& addChild(std::string name);
  Object* find(std::string_view path) const;  // "Window/Title" below this one, inactive ones too; first match by name
  bool isBelow(const Object& other) const;    // itself included

  // Placement, relative to the parent.
  Vec3 position() const { return position_; }
  Quat rotation() const { return rotation_; }
  Vec3 scale() const { return scale_; }
  float angle() const { return rotation_.angle(); }
  void setPosition(Vec3 position);
  void setRotation(Quat rotation);
  void setAngle(float degrees) { setRotation(Quat::aroundZ(degrees)); }
  void setScale(Vec3 scale);
  void setScale(float scale) { setScale({scale, scale, scale}); }
  // In the scene.
  const Affine& place() const;
  Vec3 worldPosition() const { return place().origin; }
  Quat worldRotation() const;
  Vec3 worldScale() const;
  Vec3 right() const;  // its x axis, length 1
  Vec3 up() const;
  void setWorldPosition(Vec3 position);
  void setWorldRotation(Quat rotation);
  Vec3 toWorld(Vec3 local) const { return place().apply(local); }
  Vec3 toLocal(Vec3 world) const;
  // Rises whenever the place of this object or one above it changes: lets others keep what they derived from it.
  uint32_t placeVersion() const;

  // Components, in the order in which they were added.
  template <class T>
  T& add() {
    return static_cast<T&>(add(typeOf<T>()));
  }
  Component& add(const TypeInfo& type);
  template <class T>
  T* get() const;
  template <class T>
  T* getInChildren(bool withInactive = true) const;  // itself first, then depth first
  template <class T>
  T* getInParents() const;  // itself first
  template <class T>
  std::vector<T*> all() const;
  template <class T>
  std::vector<T*> allInChildren(bool withInactive = true) const;
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  // Life.
  bool isActiveSelf() const { return activeSelf_; }
  bool isActive() const { return active_; }  // and every one above it
  void setActive(bool active);
  void destroy();  // gone for references at once, for memory at the frame's end
  bool isDestroyed() const { return destroyed_; }
  bool isTemplate() const { return template_; }  // not in a scene: no hook runs
  void keepAcrossLoads();                        // takes its whole tree out of the scene
  // A new number with every hand-out of a pooled object; LifeRefs, tweens and delayed calls end with theirs.
  uint32_t life() const { return life_; }
  void beginNewLife();  // also for its children

 private:
  friend class World;
  Object(std::string name, bool isTemplate);
  void placeChanged();

  std::string name_;
  int32_t id_;
  int layer_ = 0;
  uint32_t life_ = 1;
  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec3 position_, scale_{1, 1, 1};
  Quat rotation_;
  mutable Affine place_;
  mutable uint32_t placeVersion_ = 1;
  mutable bool placeStale_ = true;
  bool activeSelf_ = true;
  bool active_ = false;
  bool destroyed_ = false;
  bool template_ = false;
  bool persistent_ = false;
};

// A reference that also ends when its pooled object goes back to the pool.
template <class T>
class LifeRef {
 public:
  LifeRef() = default;
  LifeRef(T* target) : ref_(target), life_(target ? lifeOf(*target) : 0) {}
  T* get() const {
    T* target = ref_.get();
    return target && lifeOf(*target) == life_ ? target : nullptr;
  }
  T* operator->() const { return get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  static uint32_t lifeOf(const Object& object) { return object.life(); }
  static uint32_t lifeOf(const Component& component) { return component.object().life(); }
  base::Ref<T> ref_;
  uint32_t life_ = 0;
};

template <class T>
T* Object::get() const {
  for (const auto& component : components_) {
    if (auto* found = dynamic_cast<T*>(component.get())) return found;
  }
  return nullptr;
}

template <class T>
T* Object::getInChildren(bool withInactive) const {
  if (!withInactive && !active_) return nullptr;
  if (T* found = get<T>()) return found;
  for (const auto& child : children_) {
    if (child->destroyed_) continue;
    if (T* found = child->getInChildren<T>(withInactive)) return found;
  }
  return nullptr;
}

template <class T>
T* Object::getInParents() const {
  for (const Object* object = this; object; object = object->parent_) {
    if (T* found = object->get<T>()) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> Object::all() const {
  std::vector<T*> result;
  for (const auto& component : components_) {
    if (auto* found = dynamic_cast<T*>(component.get())) result.push_back(found);
  }
  return result;
}

template <class T>
std::vector<T*> Object::allInChildren(bool withInactive) const {
  if (!withInactive && !active_) return {};
  std::vector<T*> result = all<T>();
  for (const auto& child : children_) {
    if (child->destroyed_) continue;
    const std::vector<T*> below = child->allInChildren<T>(withInactive);
    result.insert(result.end(), below.begin(), below.end());
  }
  return result;
}

template <class T>
T* Component::get() const {
  return object().get<T>();
}

}  // namespace engine
