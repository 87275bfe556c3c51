#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Object;

// Scenes from content/scenes/, loaded by name. The old scene is destroyed completely before the new one is created;
// only objects kept across loads stay.
class Scenes {
 public:
  static void load(std::string_view name);  // within this call; throws a ContentError
  // Spreads the work over frames; `done` runs once the scene stands, before its first frame. A scene that can't be
  // loaded is logged, the old one stays, and `done` runs with false.
  static void loadOverFrames(std::string_view name, std::function<void(bool loaded)> done);
  static const std::string& active();  // its name
  static bool isLoading();
  static void unload();

  // Visits the roots of the scene and those kept across loads.
  static void eachRoot(const std::function<void(Object&)>& visit);
  template <class T>
  static T* find();  // the first component of that kind in the scene, active ones only
};

}  // namespace engine

#include "engine/core/Object.h"

namespace engine {
template <class T>
T* Scenes::find() {
  T* result = nullptr;
  eachRoot([&](Object& root) {
    if (!result) result = root.getInChildren<T>(false);
  });
  return result;
}
}  // namespace engine
