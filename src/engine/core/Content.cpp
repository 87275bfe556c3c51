#include "engine/core/Content.h"

#include <algorithm>
#include <exception>
#include <numeric>

#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"

namespace engine {

namespace {

size_t editDistance(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), size_t{0});
  for (size_t i = 0; i < a.size(); ++i) {
    size_t diagonal = row[0];
    row[0] = i + 1;
    for (size_t j = 0; j < b.size(); ++j) {
      const size_t change = diagonal + (std::tolower(a[i]) != std::tolower(b[j]));
      diagonal = row[j + 1];
      row[j + 1] = std::min({change, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

}  // namespace

void Content::fail(const std::string& what) const {
  throw ContentError(file + ":" + std::to_string(line) + ": " + what);
}

void Content::failKind(const std::string& expected) const {
  fail("expected " + expected + (key.empty() ? "" : " for '" + std::string(key) + "'"));
}

void Content::failUnknown(const std::string& what, std::string_view wanted,
                          const std::vector<std::string>& known) const {
  const std::string* nearest = nullptr;
  size_t least = std::max<size_t>(2, wanted.size() / 3) + 1;
  for (const std::string& each : known) {
    const size_t distance = editDistance(wanted, each);
    if (distance >= least) continue;
    least = distance;
    nearest = &each;
  }
  fail(nearest ? what + "; did you mean '" + *nearest + "'?" : what);
}

std::string Content::text() const {
  if (!value.isString()) failKind("a text");
  return value.asString();
}

double Content::number() const {
  if (!value.isNumber()) failKind("a number");
  return value.asDouble();
}

const std::vector<base::Json::Entry>& Content::list(size_t least, size_t most) const {
  if (!value.isList()) failKind("a list");
  if (value.size() < least || value.size() > most) {
    failKind("a list of " + std::to_string(least) + (most == least ? "" : " to " + std::to_string(most)) + " values");
  }
  return value.entries();
}

const std::vector<base::Json::Entry>& Content::fields() const {
  if (!value.isObject()) failKind("{ ... }");
  return value.entries();
}

bool Content::isListNotFields() const {
  if (!value.isList() && !value.isObject()) failKind("{ ... } or [ ... ]");
  return value.isList();
}

// Where only one class of assets can stand, its fields may be written without the class's name.
static base::Json withClass(const base::Json& written, const std::string& wanted) {
  const auto isAsset = [](const std::string& name) {
    const TypeInfo* type = TypeInfo::find(name);
    return type && type->isAsset();
  };
  if (!isAsset(wanted) || (written.size() == 1 && isAsset(written.entries()[0].key))) return written;
  base::Json result = base::Json::object();
  result.set(wanted, written);
  return result;
}

void Linker::refer(const Content& in, std::string wanted, Take take) {
  if (assets && in.value.isObject()) {
    const base::Json written = withClass(in.value, wanted);
    Asset& asset = assets->make({written, in.file, in.line});
    if (!take(asset)) in.fail(asset.type().name() + " is no " + wanted);
    return;
  }
  in.text();
  references_.push_back({in.value, in.file, in.line, std::move(wanted), std::move(take), current});
}

void Linker::later(std::function<void()> step) { steps_.push_back(std::move(step)); }

Object* Linker::find(std::string_view path, Object* from) const {
  for (Object* scope = from ? from : root_; scope; scope = scope->parent()) {
    if (Object* found = scope->find(path)) return found;
  }
  return nullptr;
}

void Linker::resolveAsset(const Reference& reference, const Content& in, const std::string& name) const {
  Asset* asset = Assets::find(name);
  if (!asset) {
    std::vector<std::string> known;
    for (const Asset* each : Assets::all()) known.push_back(each->name());
    in.failUnknown("there is no asset '@" + name + "'", name, known);
  }
  if (!reference.take(*asset)) in.fail("'@" + name + "' is no " + reference.wanted + " but " + asset->type().name());
}

void Linker::resolve(const Reference& reference) const {
  const Content in{reference.value, reference.file, reference.line};
  const std::string name = in.text();
  const auto takeFrom = [&](Object& object) {
    if (reference.take(object)) return true;
    for (const auto& component : object.components()) {
      if (reference.take(*component)) return true;
    }
    return false;
  };
  if (name.starts_with('@')) {
    resolveAsset(reference, in, name.substr(1));
  } else if (assets && name.starts_with('#')) {
    resolveAsset(reference, in, assets->prefix + name.substr(1));
  } else if (name.starts_with('#')) {
    if (!root_ || (name == "#" && root_->name().empty())) in.fail("'" + name + "' names nothing here");
    Object* object = name == "#" ? root_ : find(std::string_view(name).substr(1), reference.from);
    if (!object) {
      std::vector<std::string> known;
      const auto collect = [&](auto& self, const Object& each) -> void {
        known.push_back(each.name());
        for (const auto& child : each.children()) self(self, *child);
      };
      collect(collect, *root_);
      in.failUnknown("there is no object '" + name + "' in this tree", std::string_view(name).substr(1), known);
    }
    if (!takeFrom(*object)) in.fail("'" + name + "' has no " + reference.wanted);
  } else {
    Object* object = nullptr;
    try {
      object = &Template::load(name);
    } catch (const ContentError& error) {
      in.fail("template '" + name + "' can't be loaded: " + error.what());
    }
    if (!takeFrom(*object)) in.fail("template '" + name + "' has no " + reference.wanted);
  }
}

void Linker::link() {
  std::exception_ptr first;
  const auto attempt = [&first](const auto& step) {
    try {
      step();
    } catch (const ContentError&) {
      if (!first) first = std::current_exception();
    }
  };
  for (size_t i = 0; i < references_.size(); ++i) attempt([&] { resolve(references_[i]); });
  references_.clear();
  for (size_t i = 0; i < steps_.size(); ++i) attempt([&] { steps_[i](); });
  steps_.clear();
  if (first) std::rethrow_exception(first);
}

namespace detail {

int64_t readInteger(const Content& in, int64_t least, int64_t most) {
  if (!in.value.isInteger()) in.failKind("a whole number");
  const int64_t value = in.value.asInt64();
  if (value < least || value > most) {
    in.failKind("a number from " + std::to_string(least) + " to " + std::to_string(most));
  }
  return value;
}

Color readColor(const Content& in) {
  const std::string text = in.text();
  const bool hex =
      std::all_of(text.begin() + !text.empty(), text.end(), [](unsigned char c) { return std::isxdigit(c); });
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9) || !hex) {
    in.failKind("a colour like '#rrggbb' or '#rrggbbaa'");
  }
  const uint64_t bits = std::stoull(text.substr(1), nullptr, 16);
  if (text.size() == 7) return Color::hex(static_cast<uint32_t>(bits));
  return Color::hex(static_cast<uint32_t>(bits >> 8), static_cast<float>(bits & 255) / 255.0f);
}

Curve readCurve(const Content& in) {
  if (in.value.isNumber()) return Curve::constant(static_cast<float>(in.number()));
  std::vector<Curve::Key> keys;
  std::vector<std::pair<float, float>> points;
  for (const auto& entry : in.list()) {
    const Content key = in.of(entry);
    const auto& parts = key.list(2, 4);
    if (parts.size() == 3 || (!keys.empty() && parts.size() != in.list()[0].value.size())) {
      key.fail("expected [time, value] or [time, value, slopeIn, slopeOut], the same for all keys");
    }
    float numbers[4] = {};
    for (size_t i = 0; i < parts.size(); ++i) numbers[i] = static_cast<float>(key.of(parts[i]).number());
    if (!keys.empty() && numbers[0] < keys.back().time) key.fail("the keys of a curve must be in order of time");
    keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    points.emplace_back(numbers[0], numbers[1]);
  }
  const bool sloped = !keys.empty() && in.list()[0].value.size() == 4;
  return sloped ? Curve(std::move(keys)) : Curve::through(std::move(points));
}

void readFields(const TypeInfo& type, void* self, const Content& in, Linker& linker) {
  for (const auto& entry : in.fields()) fieldFor(type, in, entry).read(self, in.of(entry), linker);
  for (const TypeInfo::Field& field : type.fields()) {
    if (field.missingValue && !in.value.has(field.name)) in.fail(type.name() + " needs '" + field.name + "'");
  }
}

const TypeInfo::Field& fieldFor(const TypeInfo& type, const Content& in, const base::Json::Entry& entry) {
  if (const TypeInfo::Field* field = type.field(entry.key)) return *field;
  std::vector<std::string> known;
  for (const TypeInfo::Field& field : type.fields()) known.push_back(field.name);
  in.of(entry).failUnknown(type.name() + " has no field '" + entry.key + "'", entry.key, known);
}

void copyFields(const TypeInfo& type, const void* from, void* to, const Remap& remap) {
  for (const TypeInfo::Field& field : type.fields()) field.copy(from, to, remap);
}

std::string plainName(const char* prettyFunction) {
  std::string name = prettyFunction;  // "... nameOfType() [T = KTV::UI::Button]"
  const size_t start = name.find("T = ") + 4;
  name = name.substr(start, name.rfind(']') - start);
  const size_t arguments = name.find('<');
  const size_t scope = name.rfind("::", arguments);
  return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace detail

}  // namespace engine
