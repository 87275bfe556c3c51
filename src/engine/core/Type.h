#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/core/Object.h"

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
  struct Field {
    std::string name;
    std::function<void(void* self, const Content& in, Linker& linker)> read;
    std::function<void(const void* from, void* to, const Remap& remap)> copy;
    std::function<void(void* self, Object* own)> wire;  // fills what content left out; may be none
    std::function<bool(const void* self)> missing;      // of a required one: whether it still holds nothing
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

  std::string name_;
  std::vector<Field> fields_;
  std::vector<Method> methods_;
  uint16_t hooks_ = 0;
  int order_ = 0;
  std::unique_ptr<Component> (*makeComponent_)() = nullptr;
  std::unique_ptr<Asset> (*makeAsset_)() = nullptr;
  void* (*self_)(base::Referable&) = nullptr;
};

namespace detail {
// The field that a key of content names; fails with the known ones.
const TypeInfo::Field& fieldFor(const TypeInfo& type, const Content& in, const base::Json::Entry& entry);
Asset* onlyAsset(const std::function<bool(Asset&)>& take);  // the only one that is taken, or none
template <class M>
struct MemberOf;
template <class C, class F>
struct MemberOf<F C::*> {
  using Value = F;
};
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

// Handed to a class's describe() function to fill its table:
//
//   void describe(engine::Type<Preloader>& type) { type.field("image", &Preloader::image_).fromOwnObject(); }
//   static engine::Registered<Preloader> registered;
template <class T>
class Type {
 public:
  explicit Type(TypeInfo& info) : info_(info) {}

  template <class F>
  class FieldSetup {
   public:
    FieldSetup(TypeInfo::Field& field, F T::*member) : field_(field), member_(member) {}
    // Rules for a reference that content leaves out.
    FieldSetup& fromOwnObject() {
      return wire([](Object* own, auto& out) { out = own->get<std::remove_reference_t<decltype(*out)>>(); });
    }
    FieldSetup& fromParents() {
      return wire([](Object* own, auto& out) { out = own->getInParents<std::remove_reference_t<decltype(*out)>>(); });
    }
    FieldSetup& fromChildren() {  // the first one, itself first; a list takes all. Inactive ones count
      if constexpr (requires(F & f) { f.push_back(nullptr); }) {
        field_.wire = [member = member_](void* self, Object* own) {
          auto& out = static_cast<T*>(self)->*member;
          if (out.empty()) out = own->allInChildren<typename detail::Pointee<F>::Target>();
        };
        return *this;
      } else {
        return wire(
            [](Object* own, auto& out) { out = own->getInChildren<std::remove_reference_t<decltype(*out)>>(); });
      }
    }
    FieldSetup& onlyAsset() {  // the only shared asset of that type
      return wire([](Object*, auto& out) {
        using Target = std::remove_reference_t<decltype(*out)>;
        Target* found = nullptr;
        const bool only = detail::onlyAsset([&found](Asset& asset) { return detail::take(asset, found); });
        out = only ? found : nullptr;
      });
    }
    FieldSetup& required() {  // an error unless content or a rule above gives it
      field_.missing = [member = member_](const void* self) {
        const F& value = static_cast<const T*>(self)->*member;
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
    template <class Fill>
    FieldSetup& wire(Fill fill) {
      field_.wire = [member = member_, fill](void* self, Object* own) {
        auto& out = static_cast<T*>(self)->*member;
        if (!out) fill(own, out);
      };
      return *this;
    }
    TypeInfo::Field& field_;
    F T::*member_;
  };

  template <class F, class C>
  FieldSetup<F> field(std::string name, F C::*member) {
    F T::*own = member;
    TypeInfo::Field field;
    field.name = std::move(name);
    field.read = [own](void* self, const Content& in, Linker& linker) {
      ContentValue<F>::read(static_cast<T*>(self)->*own, in, linker);
    };
    field.copy = [own](const void* from, void* to, const Remap& remap) {
      ContentValue<F>::copy(static_cast<const T*>(from)->*own, static_cast<T*>(to)->*own, remap);
    };
    return FieldSetup<F>(add(std::move(field)), own);
  }

  // A value that is kept through a pair of methods instead of a member. V must not hold references.
  template <class G, class S>
  Type& property(std::string name, G (T::*getter)() const, void (T::*setter)(S)) {
    using V = std::decay_t<S>;
    TypeInfo::Field field;
    field.name = std::move(name);
    field.read = [setter](void* self, const Content& in, Linker& linker) {
      V value{};
      ContentValue<V>::read(value, in, linker);
      (static_cast<T*>(self)->*setter)(value);
    };
    field.copy = [getter, setter](const void* from, void* to, const Remap&) {
      (static_cast<T*>(to)->*setter)((static_cast<const T*>(from)->*getter)());
    };
    add(std::move(field));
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
    for (const TypeInfo::Field& each : from.fields_) {
      TypeInfo::Field field = each;
      field.read = [read = each.read](void* self, const Content& in, Linker& linker) { read(up<B>(self), in, linker); };
      field.copy = [copy = each.copy](const void* from, void* to, const Remap& remap) {
        copy(static_cast<const B*>(static_cast<const T*>(from)), up<B>(to), remap);
      };
      if (each.wire) field.wire = [wire = each.wire](void* self, Object* own) { wire(up<B>(self), own); };
      add(std::move(field));
    }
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
    R T::*own = member;
    for (const TypeInfo::Field& each : typeOf<R>().fields_) {
      TypeInfo::Field field;
      field.name = each.name;
      field.read = [own, read = each.read](void* self, const Content& in, Linker& linker) {
        read(&(static_cast<T*>(self)->*own), in, linker);
      };
      field.copy = [own, copy = each.copy](const void* from, void* to, const Remap& remap) {
        copy(&(static_cast<const T*>(from)->*own), &(static_cast<T*>(to)->*own), remap);
      };
      add(std::move(field));
    }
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
  TypeInfo::Field& add(TypeInfo::Field field) {
    for (TypeInfo::Field& each : info_.fields_) {  // a derived class may describe a field anew
      if (each.name == field.name) return each = std::move(field);
    }
    info_.fields_.push_back(std::move(field));
    return info_.fields_.back();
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
