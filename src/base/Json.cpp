#include "base/Json.h"

#include "base/JsonNode.h"

namespace base {

namespace {

const char* nameOf(Json::Kind kind) {
  switch (kind) {
    case Json::Kind::Null:
      return "null";
    case Json::Kind::Bool:
      return "a boolean";
    case Json::Kind::Int32:
    case Json::Kind::Int64:
      return "an integer";
    case Json::Kind::Float:
    case Json::Kind::Double:
      return "a number";
    case Json::Kind::String:
      return "a text";
    case Json::Kind::List:
      return "a list";
    case Json::Kind::Object:
      return "an object";
  }
  return "?";
}

[[noreturn]] void wrongKind(const char* wanted, Json::Kind found) {
  throw JsonError(std::string("expected ") + wanted + ", found " + nameOf(found));
}

}  // namespace

// The table of an object's keys: linear probing, at most half full.

size_t Json::Node::find(std::string_view key) const {
  if (table_.empty()) {
    for (size_t i = 0; i < entries.size(); ++i) {
      if (entries[i].key == key) return i;
    }
    return ABSENT;
  }
  for (size_t slot = home(key); table_[slot]; slot = (slot + 1) & (table_.size() - 1)) {
    if (entries[table_[slot] - 1].key == key) return table_[slot] - 1;
  }
  return ABSENT;
}

void Json::Node::enter(size_t position) {
  size_t slot = home(entries[position].key);
  while (table_[slot]) slot = (slot + 1) & (table_.size() - 1);
  table_[slot] = static_cast<uint32_t>(position + 1);
}

void Json::Node::rebuild(size_t slots) {
  table_.assign(slots, 0);
  for (size_t i = 0; i < entries.size(); ++i) enter(i);
}

void Json::Node::set(std::string_view key, Json value, int keyLine) {
  const size_t position = find(key);
  if (position != ABSENT) {
    entries[position].value = std::move(value);
    return;
  }
  entries.push_back({std::string(key), std::move(value), keyLine});
  if (table_.empty() && entries.size() <= SMALL) return;
  if (entries.size() * 2 > table_.size()) {
    rebuild(std::max(FIRST_TABLE, table_.size() * 2));
  } else {
    enter(entries.size() - 1);
  }
}

void Json::Node::remove(size_t position) {
  if (!table_.empty()) {
    const size_t mask = table_.size() - 1;
    size_t hole = home(entries[position].key);
    while (table_[hole] != position + 1) hole = (hole + 1) & mask;
    table_[hole] = 0;
    for (size_t slot = (hole + 1) & mask; table_[slot]; slot = (slot + 1) & mask) {
      // Whoever was pushed past the hole moves into it, so that no search ends too early.
      if (((slot - home(entries[table_[slot] - 1].key)) & mask) >= ((slot - hole) & mask)) {
        table_[hole] = std::exchange(table_[slot], 0);
        hole = slot;
      }
    }
    for (uint32_t& entry : table_) entry -= entry > position + 1;
  }
  entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(position));
}

void Json::Node::clear() {
  entries.clear();
  table_.clear();
}

std::shared_ptr<Json::Node> Json::Node::copy() const {
  auto result = std::make_shared<Node>(*this);
  for (Entry& entry : result->entries) {
    if (entry.value.container()) entry.value = entry.value.copy();
  }
  return result;
}

Json::Json(std::string value) : kind_(Kind::String), shared_(std::make_shared<std::string>(std::move(value))) {}
Json::Json(Kind kind, std::shared_ptr<Node> node) : kind_(kind), shared_(std::move(node)) {}
Json::Json(const Json& other) = default;
Json& Json::operator=(const Json& other) = default;
Json::~Json() = default;

Json::Json(Json&& other) noexcept
    : kind_(std::exchange(other.kind_, Kind::Null)), integer_(other.integer_), shared_(std::move(other.shared_)) {}

Json& Json::operator=(Json&& other) noexcept {
  if (this == &other) return *this;
  const std::shared_ptr<void> before = std::move(shared_);  // may hold `other`
  shared_ = std::move(other.shared_);
  integer_ = other.integer_;
  kind_ = std::exchange(other.kind_, Kind::Null);
  return *this;
}

Json Json::object() { return {Kind::Object, std::make_shared<Node>()}; }

Json Json::object(std::initializer_list<std::pair<std::string_view, Json>> entries) {
  Json result = object();
  for (const auto& [key, value] : entries) result.set(key, value);
  return result;
}

Json Json::list() { return {Kind::List, std::make_shared<Node>()}; }

Json Json::list(std::initializer_list<Json> elements) {
  Json result = list();
  for (const Json& element : elements) result.push(element);
  return result;
}

Json::Node& Json::node(Kind wanted) {
  if (kind() != wanted) wrongKind(nameOf(wanted), kind());
  return *static_cast<Node*>(shared_.get());
}

const Json::Node* Json::container() const {
  return isObject() || isList() ? static_cast<const Node*>(shared_.get()) : nullptr;
}

bool Json::asBool() const {
  if (!isBool()) wrongKind("a boolean", kind());
  return integer_ != 0;
}

int64_t Json::asInt64() const {
  if (!isInteger()) wrongKind("an integer", kind());
  return integer_;
}

double Json::asDouble() const {
  if (!isNumber()) wrongKind("a number", kind());
  return isInteger() ? static_cast<double>(integer_) : number_;
}

const std::string& Json::asString() const {
  if (!isString()) wrongKind("a text", kind());
  return *static_cast<const std::string*>(shared_.get());
}

size_t Json::size() const {
  const Node* node = container();
  return node ? node->entries.size() : 0;
}

const std::vector<Json::Entry>& Json::entries() const {
  static const auto& none = *new std::vector<Entry>;
  const Node* node = container();
  return node ? node->entries : none;
}

const Json* Json::find(std::string_view key) const {
  if (!isObject()) return nullptr;
  const Node& node = *container();
  const size_t position = node.find(key);
  return position == Node::ABSENT ? nullptr : &node.entries[position].value;
}

Json Json::get(std::string_view key) const {
  const Json* found = find(key);
  return found ? *found : Json();
}

void Json::set(std::string_view key, Json value) { node(Kind::Object).set(key, std::move(value)); }

bool Json::remove(std::string_view key) {
  Node& object = node(Kind::Object);
  const size_t position = object.find(key);
  if (position == Node::ABSENT) return false;
  object.remove(position);
  return true;
}

void Json::clear() { node(isList() ? Kind::List : Kind::Object).clear(); }

const Json& Json::at(size_t index) const {
  if (!isList()) wrongKind("a list", kind());
  const auto& elements = entries();
  if (index >= elements.size()) {
    throw JsonError("element " + std::to_string(index) + " of a list of " + std::to_string(elements.size()));
  }
  return elements[index].value;
}

void Json::put(size_t index, Json value) {
  at(index);
  node(Kind::List).entries[index].value = std::move(value);
}

void Json::push(Json value) { node(Kind::List).entries.push_back({{}, std::move(value)}); }

void Json::removeAt(size_t index) {
  at(index);
  auto& elements = node(Kind::List).entries;
  elements.erase(elements.begin() + static_cast<std::ptrdiff_t>(index));
}

Json Json::copy() const {
  const Node* node = container();
  if (!node) return *this;
  return {kind_, node->copy()};
}

bool Json::same(const Json& other) const {
  if (kind_ != other.kind_) return false;
  if (isString()) return asString() == other.asString();
  if (container()) return shared_ == other.shared_;
  return isNumber() && !isInteger() ? number_ == other.number_ : integer_ == other.integer_;
}

bool operator==(const Json& a, const Json& b) {
  if (a.same(b)) return true;
  if (a.kind() != b.kind() || !a.container()) return false;
  return std::equal(a.entries().begin(), a.entries().end(), b.entries().begin(), b.entries().end(),
                    [](const Json::Entry& x, const Json::Entry& y) { return x.key == y.key && x.value == y.value; });
}

int Json::line() const {
  const Node* node = container();
  return node ? node->line : 0;
}

}  // namespace base
