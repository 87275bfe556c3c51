#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace base {

// Where a text could not be read: the message names file and line.
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// One value of a document: the type of the saved game, of messages and of content files.
//
// Lists and objects are nodes shared by all who hold them: a copy of a Json is another hold on the same node, and a
// change through one is seen through all (the saved document is changed in place that way). copy() makes a separate
// tree. Objects keep their keys in the order of insertion, also when a value is replaced. 32-bit and 64-bit integers,
// float and double stay apart, because the writer and the readers of saved data treat them differently.
class Json {
 public:
  enum class Kind : uint8_t { Null, Bool, Int32, Int64, Float, Double, String, List, Object };
  struct Entry;
  struct Node;

  Json() {}
  Json(std::nullptr_t) {}
  Json(bool value) : kind_(Kind::Bool), integer_(value) {}
  Json(int32_t value) : kind_(Kind::Int32), integer_(value) {}
  Json(int64_t value) : kind_(Kind::Int64), integer_(value) {}
  Json(long long value) : Json(static_cast<int64_t>(value)) {}
  Json(float value) : kind_(Kind::Float), number_(value) {}
  Json(double value) : kind_(Kind::Double), number_(value) {}
  Json(const char* value) : Json(std::string(value)) {}
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(std::string value);
  // Out of line, for nearly every file of the game holds a Json. What was moved from is null.
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  ~Json();

  static Json object();
  static Json object(std::initializer_list<std::pair<std::string_view, Json>> entries);
  static Json list();
  static Json list(std::initializer_list<Json> elements);

  Kind kind() const { return kind_; }
  bool isNull() const { return kind() == Kind::Null; }
  bool isBool() const { return kind() == Kind::Bool; }
  bool isInteger() const { return kind() == Kind::Int32 || kind() == Kind::Int64; }
  bool isNumber() const { return isInteger() || kind() == Kind::Float || kind() == Kind::Double; }
  bool isString() const { return kind() == Kind::String; }
  bool isList() const { return kind() == Kind::List; }
  bool isObject() const { return kind() == Kind::Object; }

  // The value as exactly this kind of thing; a JsonError when it is another. Integers widen, numbers become doubles.
  bool asBool() const;
  int64_t asInt64() const;
  double asDouble() const;
  const std::string& asString() const;

  // Objects and lists. On any other kind size() is 0 and entries() is empty.
  size_t size() const;
  const std::vector<Entry>& entries() const;  // of an object, in order of insertion; of a list, with empty keys

  // Objects. The pointer is good until the next change of the object; reading from another kind finds nothing.
  const Json* find(std::string_view key) const;
  bool has(std::string_view key) const { return find(key) != nullptr; }
  Json get(std::string_view key) const;        // null when absent
  void set(std::string_view key, Json value);  // keeps the place of a key that exists
  bool remove(std::string_view key);
  void clear();  // also lists

  // Lists.
  const Json& at(size_t index) const;  // a JsonError beyond the end
  void put(size_t index, Json value);
  void push(Json value);
  void removeAt(size_t index);

  Json copy() const;                                     // a separate tree; texts are shared, they never change
  bool same(const Json& other) const;                    // the same node, or equal plain values
  friend bool operator==(const Json& a, const Json& b);  // equal trees; kinds must match

  // The line of the content file in which a list or an object began; 0 when it wasn't read from a file.
  int line() const;

 private:
  Json(Kind kind, std::shared_ptr<Node> node);
  friend class JsonReader;
  Node& node(Kind wanted);
  const Node* container() const;

  Kind kind_ = Kind::Null;
  union {
    int64_t integer_ = 0;  // also a truth value
    double number_;
  };
  std::shared_ptr<void> shared_;  // a text that never changes, or the node of a list or an object
};

struct Json::Entry {
  std::string key;
  Json value;
  int line = 0;  // in the content file
};

// The compact text of saved games and messages: no blanks, pure ASCII, floats with 7 and doubles with 15 significant
// digits. Equal documents always give equal texts.
std::string writeJson(const Json& value);

// Reads strict JSON, as saved games and messages hold it. Integers come back as 64-bit, other numbers as double.
// Half of a surrogate pair reads as U+FFFD. Throws a JsonError.
Json parseJson(std::string_view text);

// Reads a content file: JSON5 with comments, bare keys, single quotes and trailing commas. Strict about the rest: a key
// given twice is an error. Messages start with "<file>:<line>: ".
Json parseJson5(std::string_view text, std::string_view file);

}  // namespace base
