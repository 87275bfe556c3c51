#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/Handle.h"
#include "base/Json.h"
#include "engine/core/Curve.h"
#include "engine/core/Math.h"

namespace engine {

class Asset;
class Component;
class Linker;
class Object;
class TypeInfo;
template <class T>
class Type;
template <class T>
const TypeInfo& typeOf();

// What is wrong in a content file, as "<file>:<line>: <what>".
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A value in a content file with its place, for errors that name it.
struct Content {
  const base::Json& value;
  const std::string& file;
  int line = 0;
  std::string_view key = {};  // that it stands under, itself or in a list

  Content of(const base::Json::Entry& entry) const {
    return {entry.value, file, entry.line ? entry.line : line, entry.key.empty() ? key : entry.key};
  }
  [[noreturn]] void fail(const std::string& what) const;
  [[noreturn]] void failKind(const std::string& expected) const;  // it is of another kind
  // The same, with the known name that is most like the wanted one.
  [[noreturn]] void failUnknown(const std::string& what, std::string_view wanted,
                                const std::vector<std::string>& known) const;
  std::string text() const;  // these three fail unless the value is of that kind
  double number() const;
  const std::vector<base::Json::Entry>& list(size_t least = 0, size_t most = SIZE_MAX) const;
  const std::vector<base::Json::Entry>& fields() const;
  bool isListNotFields() const;  // where both can stand; fails when it is neither
};

// Finds the counterpart in a fresh copy for what a template's fields point to.
class Remap {
 public:
  void add(const base::Referable* from, base::Referable* to) { copies_[from] = to; }
  base::Referable* find(const base::Referable* from) const {
    auto it = copies_.find(from);
    return it == copies_.end() ? nullptr : it->second;
  }

 private:
  std::unordered_map<const base::Referable*, base::Referable*> copies_;
};

// Fills references once everything that they can name exists.
class Linker {
 public:
  // Tries one candidate (an object, a component or an asset); says whether it was of the wanted kind and taken.
  using Take = std::function<bool(base::Referable& candidate)>;
  // '#Name' or '#Name/Child': an object of the same tree or a component on it; '#' alone: the tree's root.
  // '@name': a shared asset. Any other text: a template. `wanted` names the kind in errors.
  // Among assets, '#Name' is another one of the same file, and { ClassName: { ... } } one written in place.
  void refer(const Content& in, std::string wanted, Take take);
  void later(std::function<void()> step);  // after all references

  explicit Linker(Object* root) : root_(root) {}
  Object* root() const { return root_; }
  // The object whose components are being read; a reference to a component looks there first.
  Object* current = nullptr;
  // What '#Name' and '#Name/Child' name from there: the nearest, then outwards to the root; none when there is nothing.
  Object* find(std::string_view path, Object* from) const;
  void link();  // throws the first ContentError

  struct AssetsOfFile {
    std::string prefix;  // of their names
    std::function<Asset&(const Content& in)> make;
  };
  std::optional<AssetsOfFile> assets;  // when it reads assets

 private:
  struct Reference {
    base::Json value;
    std::string file;
    int line;
    std::string wanted;
    Take take;
    Object* from;
  };
  void resolve(const Reference& reference) const;
  void resolveAsset(const Reference& reference, const Content& in, const std::string& name) const;
  Object* root_;
  std::vector<Reference> references_;
  std::vector<std::function<void()>> steps_;
};

// Names of an enumeration's values in content: `void describe(engine::Enum<Side>& e) { e.value("Left", Side::Left); }`
template <class E>
class Enum {
 public:
  Enum& value(std::string name, E value) {
    values_.emplace_back(std::move(name), value);
    return *this;
  }
  const std::vector<std::pair<std::string, E>>& values() const { return values_; }

  static const Enum& get() {
    static const Enum names = [] {
      Enum result;
      describe(result);
      return result;
    }();
    return names;
  }
  static const std::string& nameOf(E value) {
    static const std::string unknown = "?";
    for (const auto& [name, each] : get().values()) {
      if (each == value) return name;
    }
    return unknown;
  }

 private:
  std::vector<std::pair<std::string, E>> values_;
};

// How a field of type T is read from content and copied from a template. Specialise it for a type of your own:
//   static void read(T& out, const Content& in, Linker& linker);
//   static void copy(const T& from, T& to, const Remap& remap);
template <class T>
struct ContentValue;

namespace detail {

template <class T>
struct PlainValue {
  static void copy(const T& from, T& to, const Remap&) { to = from; }
};
int64_t readInteger(const Content& in, int64_t least, int64_t most);
Color readColor(const Content& in);
Curve readCurve(const Content& in);
void readFields(const TypeInfo& type, void* self, const Content& in, Linker& linker);
void copyFields(const TypeInfo& type, const void* from, void* to, const Remap& remap);
std::string plainName(const char* prettyFunction);  // "KTV::UI::Button" gives "Button"

template <class T>
std::string nameOfType() {
  return plainName(__PRETTY_FUNCTION__);
}

template <class T>
concept Integer = std::is_integral_v<T> && !std::is_same_v<T, bool>;
template <class T>
concept Enumeration = std::is_enum_v<T>;
template <class T>
concept Described = std::is_class_v<T> && requires(Type<T>& type) { describe(type); };

template <class T>
bool take(base::Referable& candidate, T*& out) {
  T* found = nullptr;
  if constexpr (std::is_base_of_v<base::Referable, T> || std::is_polymorphic_v<T>) found = dynamic_cast<T*>(&candidate);
  if (found) out = found;
  return found != nullptr;
}

// Takes out the references that found nothing; a written null stays.
template <class T>
void dropUnfilled(std::vector<T>& list, const base::Json& written) {
  size_t i = 0;
  std::erase_if(list, [&](const T& each) { return !written.entries()[i++].value.isNull() && !each; });
}

}  // namespace detail

template <detail::Integer T>
struct ContentValue<T> : detail::PlainValue<T> {
  static void read(T& out, const Content& in, Linker&) {
    out = static_cast<T>(
        detail::readInteger(in, static_cast<int64_t>(std::numeric_limits<T>::min()),
                            sizeof(T) < 8 ? static_cast<int64_t>(std::numeric_limits<T>::max()) : INT64_MAX));
  }
};

template <std::floating_point T>
struct ContentValue<T> : detail::PlainValue<T> {
  static void read(T& out, const Content& in, Linker&) { out = static_cast<T>(in.number()); }
};

template <>
struct ContentValue<bool> : detail::PlainValue<bool> {
  static void read(bool& out, const Content& in, Linker&) {
    if (!in.value.isBool()) in.failKind("true or false");
    out = in.value.asBool();
  }
};

template <>
struct ContentValue<std::string> : detail::PlainValue<std::string> {
  static void read(std::string& out, const Content& in, Linker&) { out = in.text(); }
};

template <>
struct ContentValue<Vec2> : detail::PlainValue<Vec2> {
  static void read(Vec2& out, const Content& in, Linker&) {
    const auto& list = in.list(2, 2);
    out = {static_cast<float>(in.of(list[0]).number()), static_cast<float>(in.of(list[1]).number())};
  }
};

template <>
struct ContentValue<Vec3> : detail::PlainValue<Vec3> {
  static void read(Vec3& out, const Content& in, Linker&) {
    const auto& list = in.list(2, 3);
    out = {static_cast<float>(in.of(list[0]).number()), static_cast<float>(in.of(list[1]).number()),
           list.size() > 2 ? static_cast<float>(in.of(list[2]).number()) : 0.0f};
  }
};

template <>
struct ContentValue<Color> : detail::PlainValue<Color> {  // '#rrggbb' or '#rrggbbaa'
  static void read(Color& out, const Content& in, Linker&) { out = detail::readColor(in); }
};

template <>
struct ContentValue<Curve> : detail::PlainValue<Curve> {  // [[time, value], ...], or one number
  static void read(Curve& out, const Content& in, Linker&) { out = detail::readCurve(in); }
};

template <detail::Enumeration E>
struct ContentValue<E> : detail::PlainValue<E> {  // by name
  static void read(E& out, const Content& in, Linker&) {
    const std::string wanted = in.text();
    std::string known;
    for (const auto& [name, value] : Enum<E>::get().values()) {
      if (name == wanted) {
        out = value;
        return;
      }
      known += (known.empty() ? "" : ", ") + name;
    }
    in.fail("'" + wanted + "' is none of " + known);
  }
};

// A reference to an object, a component, an asset or an interface that one of them has; null clears it.
template <class T>
struct ContentValue<T*> {
  static void read(T*& out, const Content& in, Linker& linker) {
    out = nullptr;
    if (in.value.isNull()) return;
    linker.refer(in, detail::nameOfType<T>(),
                 [&out](base::Referable& candidate) { return detail::take(candidate, out); });
  }
  static void copy(T* const& from, T*& to, const Remap& remap) {
    to = from;
    if (!from) return;
    const base::Referable* original = nullptr;
    if constexpr (std::is_base_of_v<base::Referable, T>) {
      original = from;
    } else {
      original = dynamic_cast<const base::Referable*>(from);
    }
    if (base::Referable* copy = remap.find(original)) detail::take(*copy, to);
  }
};

template <class T>
struct ContentValue<base::Ref<T>> {
  static void read(base::Ref<T>& out, const Content& in, Linker& linker) {
    out = nullptr;
    if (in.value.isNull()) return;
    linker.refer(in, detail::nameOfType<T>(), [&out](base::Referable& candidate) {
      T* found = nullptr;
      if (detail::take(candidate, found)) out = found;
      return found != nullptr;
    });
  }
  static void copy(const base::Ref<T>& from, base::Ref<T>& to, const Remap& remap) {
    T* target = nullptr;
    ContentValue<T*>::copy(from.get(), target, remap);
    to = target;
  }
};

template <class T>
struct ContentValue<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "a list of bools has no addresses; use uint8_t or an enum");
  static void read(std::vector<T>& out, const Content& in, Linker& linker) {
    const auto& list = in.list();
    out = std::vector<T>(list.size());  // its final size first: references are filled in place later
    for (size_t i = 0; i < list.size(); ++i) ContentValue<T>::read(out[i], in.of(list[i]), linker);
    if constexpr (requires(T each) {
                    each = nullptr;
                    !each;
                  }) {
      // A broken asset file is used all the same: what it names wrongly is left out of its lists.
      if (linker.assets) linker.later([&out, written = in.value] { detail::dropUnfilled(out, written); });
    }
  }
  static void copy(const std::vector<T>& from, std::vector<T>& to, const Remap& remap) {
    to = std::vector<T>(from.size());
    for (size_t i = 0; i < from.size(); ++i) ContentValue<T>::copy(from[i], to[i], remap);
  }
};

template <class A, class B>
struct ContentValue<std::pair<A, B>> {  // [first, second]
  static void read(std::pair<A, B>& out, const Content& in, Linker& linker) {
    const auto& list = in.list(2, 2);
    ContentValue<A>::read(out.first, in.of(list[0]), linker);
    ContentValue<B>::read(out.second, in.of(list[1]), linker);
  }
  static void copy(const std::pair<A, B>& from, std::pair<A, B>& to, const Remap& remap) {
    ContentValue<A>::copy(from.first, to.first, remap);
    ContentValue<B>::copy(from.second, to.second, remap);
  }
};

// { key: value, ... }; the key may be a text, a number or an enumeration's name.
template <class K, class V>
struct ContentValue<std::map<K, V>> {
  static void read(std::map<K, V>& out, const Content& in, Linker& linker) {
    out.clear();
    for (const auto& entry : in.fields()) {
      K key{};
      base::Json name(entry.key);
      if constexpr (std::is_integral_v<K>) name = base::parseJson(entry.key);
      ContentValue<K>::read(key, Content{name, in.file, entry.line}, linker);
      ContentValue<V>::read(out[key], in.of(entry), linker);
    }
  }
  static void copy(const std::map<K, V>& from, std::map<K, V>& to, const Remap& remap) {
    to.clear();
    for (const auto& [key, value] : from) ContentValue<V>::copy(value, to[key], remap);
  }
};

template <>
struct ContentValue<base::Json> : detail::PlainValue<base::Json> {  // as it stands
  static void read(base::Json& out, const Content& in, Linker&) { out = in.value; }
};

// A plain record with a table of its own.
template <detail::Described T>
struct ContentValue<T> {
  static void read(T& out, const Content& in, Linker& linker) { detail::readFields(typeOf<T>(), &out, in, linker); }
  static void copy(const T& from, T& to, const Remap& remap) { detail::copyFields(typeOf<T>(), &from, &to, remap); }
};

}  // namespace engine
