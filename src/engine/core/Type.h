#pragma once

#include <bit>
#include <cstddef>
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"

namespace engine {

// Which hooks a class overrides: the engine calls no others.
enum class Hook : uint16_t {
  Frame = 1,
  LateFrame = 2,
  Step = 4,
  RealStep = 8,
  TriggerEnter = 16,
  TriggerStay = 32,
  TriggerExit = 64,
  Contact = 128,
};

// The fields and methods of one class: for loading from content, copying templates and binding clicks by name.
class TypeInfo {
 public:
  // Works on an object's address. What it does depends on the kind of the value alone, so that classes share it.
  struct Field {
    std::string name;
    std::ptrdiff_t offset = 0;  // of the value within the object
    void (*readValue)(void* value, const Content& in, Linker& linker) = nullptr;
    void (*copyValue)(const void* from, void* to, const Remap& remap) = nullptr;
    void (*wireValue)(void* value, Object* own) = nullptr;  // fills what content left out; may be none
    bool (*missingValue)(const void* value) = nullptr;      // of a required one: whether it still holds nothing
    // Instead of the first two, for a value behind methods.
    std::function<void(void* self, const Content& in, Linker& linker)> readProperty;
    std::function<void(const void* from, void* to, const Remap& remap)> copyProperty;

    void read(void* self, const Content& in, Linker& linker) const;
    void copy(const void* from, void* to, const Remap& remap) const;
    void wire(void* self, Object* own) const { wireValue(at(self), own); }
    bool missing(const void* self) const { return missingValue(at(self)); }

   private:
    void* at(void* self) const { return static_cast<char*>(self) + offset; }
    const void* at(const void* self) const { return static_cast<const char*>(self) + offset; }
  };
  struct Method {
    std::string name;
    // The argument is what content gave beside the method's name, or null.
    std::function<void(void* self, const base::Json& argument)> call;
  };

  const std::string& name() const { return name_; }
  const std::vector<Field>& fields() const { return fields_; }  // a base's first
  const Field* field(std::string_view name) const;
  const std::vector<Method>& methods() const { return methods_; }
  const Method* method(std::string_view name) const;
  bool has(Hook hook) const { return hooks_ & static_cast<uint16_t>(hook); }
  int order() const { return order_; }

  bool isComponent() const { return makeComponent_ != nullptr; }
  bool isAsset() const { return makeAsset_ != nullptr; }
  std::unique_ptr<Component> makeComponent() const;
  std::unique_ptr<Asset> makeAsset() const;
  // The address that fields and methods work on.
  void* self(base::Referable& object) const { return self_(object); }

  // Registered components and assets, by the name that content uses; none when unknown.
  static const TypeInfo* find(std::string_view name);
  static std::vector<const TypeInfo*> all();
  // `described`: what the class's own .cpp makes of it, to find a describe() that other files don't see.
  static void add(const TypeInfo& (*type)(), const TypeInfo& described);

 private:
  template <class T>
  friend class Type;
  template <class T>
  friend const TypeInfo& typeOf();
  friend class World;

  Field& addField(std::string name, std::ptrdiff_t offset);  // in place of the same one: classes may describe anew
  void addFields(const TypeInfo& from, std::ptrdiff_t offset);

  std::string name_;
  std::vector<Field> fields_;
  std::vector<Method> methods_;
  uint16_t hooks_ = 0;
  int order_ = 0;
  std::unique_ptr<Component> (*makeComponent_)() = nullptr;
  std::unique_ptr<Asset> (*makeAsset_)() = nullptr;
  void* (*self_)(base::Referable&) = nullptr;
  base::Ref<base::Referable>* first_ = nullptr;  // of its living components
};

namespace detail {
// The field that a key of content names; fails with the known ones.
const TypeInfo::Field& fieldFor(const TypeInfo& type, const Content& in, const base::Json::Entry& entry);
template <class T>
struct Pointee;
template <class T>
struct Pointee<T*> {
  using Target = T;
};
template <class T>
struct Pointee<base::Ref<T>> {
  using Target = T;
};
template <class T>
struct Pointee<std::vector<T*>> {
  using Target = T;
};
}  // namespace detail

// What content may leave out of a field of the kind F, and who fills it then.
template <class F>
class FieldSetup {
 public:
  explicit FieldSetup(TypeInfo::Field& field) : field_(field) {}

  // Rules for a reference that content leaves out.
  FieldSetup& fromOwnObject() {
    return wire([](void* value, Object* own) {
      if (F& out = to(value); !out) out = own->get<typename detail::Pointee<F>::Target>();
    });
  }
  FieldSetup& fromParents() {
    return wire([](void* value, Object* own) {
      if (F& out = to(value); !out) out = own->getInParents<typename detail::Pointee<F>::Target>();
    });
  }
  FieldSetup& fromChildren() {  // the first one, itself first; a list takes all. Inactive ones count
    return wire([](void* value, Object* own) {
      F& out = to(value);
      if constexpr (requires { out.push_back(nullptr); }) {
        if (out.empty()) out = own->allInChildren<typename detail::Pointee<F>::Target>();
      } else {
        if (!out) out = own->getInChildren<typename detail::Pointee<F>::Target>();
      }
    });
  }
  FieldSetup& onlyAsset() {  // the only shared asset of that type
    return wire([](void* value, Object*) {
      if (F& out = to(value); !out) out = detail::onlyAsset<typename detail::Pointee<F>::Target>();
    });
  }
  FieldSetup& required() {  // an error unless content or a rule above gives it
    field_.missingValue = [](const void* address) {
      const F& value = *static_cast<const F*>(address);
      if constexpr (requires { value.empty(); }) {
        return value.empty();
      } else if constexpr (!std::is_arithmetic_v<F> && requires { static_cast<bool>(value); }) {
        return !static_cast<bool>(value);
      } else {
        return true;  // only content can give it
      }
    };
    return *this;
  }

 private:
  static F& to(void* value) { return *static_cast<F*>(value); }
  FieldSetup& wire(void (*fill)(void* value, Object* own)) {
    field_.wireValue = fill;
    return *this;
  }
  TypeInfo::Field& field_;
};

// Handed to a class's describe() function to fill its table:
//
//   void describe(engine::Type<Preloader>& type) { type.field("image", &Preloader::image_).fromOwnObject(); }
//   static engine::Registered<Preloader> registered;
template <class T>
class Type {
 public:
  explicit Type(TypeInfo& info) : info_(info) {}

  template <class F, class C>
  FieldSetup<F> field(std::string name, F C::*member) {
    TypeInfo::Field& field = info_.addField(std::move(name), offsetOf(member));
    field.readValue = [](void* value, const Content& in, Linker& linker) {
      ContentValue<F>::read(*static_cast<F*>(value), in, linker);
    };
    field.copyValue = [](const void* from, void* to, const Remap& remap) {
      ContentValue<F>::copy(*static_cast<const F*>(from), *static_cast<F*>(to), remap);
    };
    return FieldSetup<F>(field);
  }

  // A value that is kept through a pair of methods instead of a member. V must not hold references.
  template <class G, class S>
  Type& property(std::string name, G (T::*getter)() const, void (T::*setter)(S)) {
    using V = std::decay_t<S>;
    TypeInfo::Field& field = info_.addField(std::move(name), 0);
    field.readProperty = [setter](void* self, const Content& in, Linker& linker) {
      V value{};
      ContentValue<V>::read(value, in, linker);
      (static_cast<T*>(self)->*setter)(value);
    };
    field.copyProperty = [getter, setter](const void* from, void* to, const Remap&) {
      (static_cast<T*>(to)->*setter)((static_cast<const T*>(from)->*getter)());
    };
    return *this;
  }

  // Content binds clicks and other notices to it by this name. It may take one plain value that content gives.
  template <class R, class C>
  Type& method(std::string name, R (C::*method)()) {
    info_.methods_.push_back(
        {std::move(name), [method](void* self, const base::Json&) { (static_cast<T*>(self)->*method)(); }});
    return *this;
  }
  template <class R, class C, class A>
  Type& method(std::string name, R (C::*method)(A)) {
    info_.methods_.push_back({std::move(name), [method](void* self, const base::Json& argument) {
                                std::decay_t<A> value{};
                                static const std::string file = "a bound argument";
                                Linker linker(nullptr);
                                ContentValue<std::decay_t<A>>::read(value, Content{argument, file, 0}, linker);
                                (static_cast<T*>(self)->*method)(value);
                              }});
    return *this;
  }

  // Takes over the table of a base class.
  template <class B>
  Type& base() {
    static_assert(std::is_base_of_v<B, T>);
    const TypeInfo& from = typeOf<B>();
    info_.addFields(from, offsetOfBase<B>());
    for (const TypeInfo::Method& each : from.methods_) {
      info_.methods_.push_back(
          {each.name, [call = each.call](void* self, const base::Json& argument) { call(up<B>(self), argument); }});
    }
    if (!info_.order_) info_.order_ = from.order_;
    return *this;
  }

  // Takes over the table of a record that the object holds, as if its fields were the object's own.
  template <class R, class C>
  Type& part(R C::*member) {
    info_.addFields(typeOf<R>(), offsetOf(member));
    return *this;
  }

  // Lower ones get their frame hooks earlier; those of equal order in order of creation. 0 unless given.
  Type& order(int order) {
    info_.order_ = order;
    return *this;
  }

 private:
  template <class B>
  static void* up(void* self) {
    return static_cast<B*>(static_cast<T*>(self));
  }
  // A member pointer is the member's offset in its class.
  template <class F, class C>
  static std::ptrdiff_t offsetOf(F C::*member) {
    F T::*own = member;
    return std::bit_cast<std::ptrdiff_t>(own);
  }
  template <class B>
  static std::ptrdiff_t offsetOfBase() {
    constexpr std::uintptr_t PLACE = 1 << 16;  // any object's address, for no object is touched
    return static_cast<char*>(up<B>(reinterpret_cast<void*>(PLACE))) - reinterpret_cast<char*>(PLACE);
  }
  TypeInfo& info_;
};

// The table of T, filled on first use.
template <class T>
const TypeInfo& typeOf() {
  static const TypeInfo& info = *[] {
    auto* made = new TypeInfo;  // lives for the process
    made->name_ = detail::nameOfType<T>();
    if constexpr (std::is_base_of_v<Component, T>) {
      made->first_ = &detail::firstComponent<T>;
      const auto note = [made](Hook hook, bool overridden) {
        if (overridden) made->hooks_ |= static_cast<uint16_t>(hook);
      };
#define ENGINE_OVERRIDES(hook) (!std::is_same_v<decltype(&T::hook), decltype(&Component::hook)>)
      note(Hook::Frame, ENGINE_OVERRIDES(onFrame));
      note(Hook::LateFrame, ENGINE_OVERRIDES(onLateFrame));
      note(Hook::Step, ENGINE_OVERRIDES(onStep));
      note(Hook::RealStep, ENGINE_OVERRIDES(onRealStep));
      note(Hook::TriggerEnter, ENGINE_OVERRIDES(onTriggerEnter));
      note(Hook::TriggerStay, ENGINE_OVERRIDES(onTriggerStay));
      note(Hook::TriggerExit, ENGINE_OVERRIDES(onTriggerExit));
      note(Hook::Contact, ENGINE_OVERRIDES(onContact));
#undef ENGINE_OVERRIDES
      made->self_ = [](base::Referable& object) -> void* { return static_cast<T*>(&object); };
      if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
        made->makeComponent_ = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
      }
    } else if constexpr (std::is_base_of_v<Asset, T>) {
      made->self_ = [](base::Referable& object) -> void* { return static_cast<T*>(&object); };
      if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
        made->makeAsset_ = []() -> std::unique_ptr<Asset> { return std::make_unique<T>(); };
      }
    }
    Type<T> type(*made);
    if constexpr (requires { describe(type); }) describe(type);
    return made;
  }();
  return info;
}

// Makes a component or an asset known to content under its class's name. One static object in the class's .cpp. The
// class declares its describe() as a friend in its header, so that all files see the same table.
template <class T>
struct Registered {
  Registered() {
    TypeInfo described;
    Type<T> type(described);
    if constexpr (requires { describe(type); }) describe(type);
    TypeInfo::add(&typeOf<T>, described);
  }
};

// A method that content bound to a notice, as in `click: 'OnConfirmClick'` or `click: ['OnTab', 3]`. Without a '#Name.'
// before it, the method is looked for on the object itself, then on those above it.
class Binding {
 public:
  void operator()() const;
  explicit operator bool() const { return static_cast<bool>(target_); }

 private:
  friend struct ContentValue<Binding>;
  base::Ref<Component> target_;
  const TypeInfo::Method* method_ = nullptr;
  base::Json argument_;
};

template <>
struct ContentValue<Binding> {
  static void read(Binding& out, const Content& in, Linker& linker);
  static void copy(const Binding& from, Binding& to, const Remap& remap);
};

}  // namespace engine
