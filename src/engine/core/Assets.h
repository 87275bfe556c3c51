#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Only.h"

namespace engine {

// The shared assets, from content/assets/.
class Assets {
 public:
  // Creates all, links all, enables all. A broken file is logged with its place and left out; so is a reference to
  // nothing, alone.
  static void loadAll();
  static void unloadAll();  // disables and destroys them
  static Asset* find(std::string_view name);
  static const std::vector<Asset*>& all();
  static uint32_t version();  // another one whenever assets came or went
  // Those whose files failed to load; the test that loads all content wants none.
  static int failures();

  template <class T>
  static T* only() {  // the only one of its kind, or none
    return Only<T>();
  }
};

}  // namespace engine
