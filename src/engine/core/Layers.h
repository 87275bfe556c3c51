#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The names of the layers that objects belong to, from content/layers.json5; a layer's number is its place in that
// list.
class Layers {
 public:
  static constexpr int MOST = 32;
  static int find(std::string_view name);  // -1 when there is none of that name
  static int of(std::string_view name);    // the same, but logs the unknown name and gives 0
  static uint32_t mask(std::initializer_list<std::string_view> names);  // one bit for each
  static const std::vector<std::string>& names();
  static void forget();  // the next use reads the file again
};

}  // namespace engine
