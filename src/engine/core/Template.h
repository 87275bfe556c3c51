#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Content.h"
#include "engine/core/Object.h"

namespace engine {

// Trees of objects from content/templates/, loaded once. A template is a live tree that code may read, but none of its
// hooks runs; copies of it do the work.
class Template {
 public:
  // By its path below content/templates/, without the ending. Throws a ContentError when it's missing or broken.
  static Object& load(std::string_view path);
  static Object* find(std::string_view path) noexcept;  // logs the error and returns none
  // Reads a tree from a text, for tests and tools.
  static std::unique_ptr<Object> read(std::string_view json5, std::string_view file);

  // Copies a template, or any object of the scene, into the running scene. It has run its creation hook on return and,
  // if the template is active, its enable hook. Below a parent, place and rotation are relative to it; the scale is the
  // original's.
  static Object& instantiate(const Object& original, Vec3 position = {}, Quat rotation = {}, Object* parent = nullptr);

  // A key beside the components, like `rect:` or `picture:`, that says in short what usual components need.
  using ShortForm = std::function<void(Object& object, const Content& in, Linker& linker)>;
  static void addShortForm(std::string key, ShortForm form);

  static void forgetAll();  // tests: the next load reads the files again
};

template <class T>
T& instantiate(const T& original, Vec3 position = {}, Quat rotation = {}, Object* parent = nullptr) {
  return *Template::instantiate(original.object(), position, rotation, parent).template get<T>();
}

}  // namespace engine
