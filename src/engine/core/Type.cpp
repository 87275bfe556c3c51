/*
 * Holds what the engine knows of its classes at run time: a registry by name, the fields and
 * methods of each type, and the ways to make, read and copy them. Types enter through add(), and
 * find() turns a name from content into its description. Bindings build on this: a text names a
 * method, the linker finds its component once the tree stands, and a call goes through the type's
 * description.
 */
#include "engine/core/Type.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <stdexcept>

#include "base/Log.h"
#include "engine/core/Assets.h"
#include "engine/core/InsteadOf.h"

namespace engine {

namespace {

// Made on first use, so types can register during static initialisation in whatever order the
// files come, and never destroyed, so it still stands while the program ends.
std::map<std::string, const TypeInfo*, std::less<>>& registry() {
  static auto& types = *new std::map<std::string, const TypeInfo*, std::less<>>;
  return types;
}

// Names that others answer to.
std::map<std::string, const TypeInfo& (*)(), std::less<>>& replacements() {
  static auto& types = *new std::map<std::string, const TypeInfo& (*)(), std::less<>>;
  return types;
}

}  // namespace

// The first replacement for a name stays; a later one for the same name has no effect.
void detail::replaceType(std::string name, const TypeInfo& (*with)()) { replacements().emplace(std::move(name), with); }

// The first match is enough, as addField() keeps names unique within a type.
const TypeInfo::Field* TypeInfo::field(std::string_view name) const {
  for (const Field& each : fields_) {
    if (each.name == name) return &each;
  }
  return nullptr;
}

const TypeInfo::Method* TypeInfo::method(std::string_view name) const {
  for (auto it = methods_.rbegin(); it != methods_.rend(); ++it) {  // a derived class's own come after its base's
    if (it->name == name) return &*it;
  }
  return nullptr;
}

std::unique_ptr<Component> TypeInfo::makeComponent() const {
  if (!makeComponent_) throw std::logic_error(name_ + " can't be put on an object");
  return makeComponent_();
}

std::unique_ptr<Asset> TypeInfo::makeAsset() const {
  if (!makeAsset_) throw std::logic_error(name_ + " can't be an asset");
  return makeAsset_();
}

const TypeInfo* TypeInfo::find(std::string_view name) {
  // Replacements come first, so they win over a class registered under the same name. The function
  // is called just now, at the lookup, not when the replacement is registered.
  if (auto it = replacements().find(name); it != replacements().end()) return &it->second();
  auto it = registry().find(name);
  return it == registry().end() ? nullptr : it->second;
}

std::vector<const TypeInfo*> TypeInfo::all() {
  std::vector<const TypeInfo*> result;
  for (const auto& [name, type] : registry()) result.push_back(type);
  return result;
}

void TypeInfo::add(const TypeInfo& (*type)(), const TypeInfo& described) {
  const TypeInfo& info = type();
  // The description that type() gives must be the one being registered. Differing counts of fields
  // or methods show that it isn't, and going on would leave members out without a word.
  if (info.fields().size() != described.fields().size() || info.methods().size() != described.methods().size()) {
    base::Log::error(info.name() + ": declare its describe() as a friend in the header");
    std::abort();
  }
  const auto [it, fresh] = registry().emplace(info.name(), &info);
  // Registering the same type again is harmless. Of two classes with one name, the first stays.
  if (!fresh && it->second != &info) base::Log::error("two classes are registered as '" + info.name() + "'");
}

void TypeInfo::Field::read(void* self, const Content& in, Linker& linker) const {
  // A field with readProperty goes through it; the others are read straight into the member.
  // copy() chooses in the same way.
  readProperty ? readProperty(at(self), in, linker) : readValue(at(self), in, linker);
}

void TypeInfo::Field::copy(const void* from, void* to, const Remap& remap) const {
  copyProperty ? copyProperty(at(from), at(to), remap) : copyValue(at(from), at(to), remap);
}

// Describing the same member again, with equal name and offset, resets its entry in place for the
// caller to fill anew. The same name at another offset is an error.
TypeInfo::Field& TypeInfo::addField(std::string name, std::ptrdiff_t offset) {
  Field field;
  field.name = std::move(name);
  field.offset = offset;
  for (Field& each : fields_) {
    if (each.name != field.name) continue;
    if (each.offset != offset) throw std::logic_error("two members of " + name_ + " are called '" + field.name + "'");
    return each = std::move(field);
  }
  return fields_.emplace_back(std::move(field));
}

// Takes over the fields of a part that lies `offset` bytes into this type: with the part at 16,
// its member at 8 is found at 24.
void TypeInfo::addFields(const TypeInfo& from, std::ptrdiff_t offset) {
  for (const Field& each : from.fields_) {
    const std::ptrdiff_t place = each.offset + offset;
    Field& added = addField(each.name, place);
    added = each;
    // The assignment above also brought the old offset, so the shifted one is set again.
    added.offset = place;
  }
}

// Gives the asset that `take` accepts if there is exactly one; two or more count as none, because
// the choice would be arbitrary.
Asset* detail::onlyAsset(const std::function<bool(Asset&)>& take) {
  Asset* result = nullptr;
  for (Asset* asset : Assets::all()) {
    if (!take(*asset)) continue;
    if (result) return nullptr;
    result = asset;
  }
  return result;
}

uint32_t detail::assetsVersion() { return Assets::version(); }

void detail::failMissing(const std::type_info& type) {
  // __cxa_demangle allocates with malloc, hence std::free. It returns null on failure, and then
  // the raw name is shown.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  throw std::runtime_error(std::string("there is no ") + (name ? name.get() : type.name()));
}

// Does nothing without a target. What the method throws ends in base::guarded and doesn't reach
// the caller.
void Binding::operator()() const {
  Component* target = target_.get();
  if (!target) return;
  base::guarded(target->type().name() + "." + method_->name + " on '" + target->object().name() + "'",
                [&] { method_->call(target->type().self(*target), argument_); });
}

// Takes the name of a method, or a list of exactly two: the name and an argument. Null leaves the
// binding empty. The search waits for the linker, since the component may stand further down in
// the text.
void ContentValue<Binding>::read(Binding& out, const Content& in, Linker& linker) {
  out = {};
  if (in.value.isNull()) return;
  const bool withArgument = in.value.isList();
  const std::string text = withArgument ? in.of(in.list(2, 2)[0]).text() : in.text();
  if (withArgument) out.argument_ = in.list()[1].value;
  Object* from = linker.current;
  if (!from) in.fail("only objects can be bound to a method");
  // `out` is held by reference and must stay where it is until the links are made. File and line
  // are copied, because the parsed text is gone by then.
  linker.later([&out, &linker, text, from, file = in.file, line = in.line] {
    const base::Json none;
    const Content place{none, file, line};
    Object* object = from;
    std::string method = text;
    const size_t dot = text.rfind('.');
    // '#door.open' means the method 'open' on the object 'door', and '#.open' the one on the root.
    // The last dot divides, so the object's part may contain dots itself.
    const bool named = text.starts_with('#') && dot != std::string::npos;
    if (named) {
      object = dot == 1 ? linker.root() : linker.find(std::string_view(text).substr(1, dot - 1), from);
      method = text.substr(dot + 1);
      if (!object) place.fail("there is no object '" + text.substr(0, dot) + "' in this tree");
    }
    std::vector<std::string> known;
    // A named object is searched alone. Without a name the search climbs from the object itself
    // through its parents, and the nearest component with such a method wins.
    for (; object; object = named ? nullptr : object->parent()) {
      for (const auto& component : object->components()) {
        if (const TypeInfo::Method* found = component->type().method(method)) {
          out.target_ = component.get();
          out.method_ = found;
          return;
        }
        for (const auto& each : component->type().methods()) known.push_back(each.name);
      }
    }
    place.failUnknown("nothing here has a method '" + method + "'", method, known);
  });
}

void ContentValue<Binding>::copy(const Binding& from, Binding& to, const Remap& remap) {
  to = from;
  // A target inside the copied tree is exchanged for its copy, which has the same type, so the
  // method still fits. One outside stays shared with the original.
  if (base::Referable* copy = remap.find(from.target_.get())) to.target_ = static_cast<Component*>(copy);
}

}  // namespace engine
