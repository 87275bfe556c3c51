/*
 * Reads a file byte for byte into a string.
 */
#include "engine/core/Files.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace engine {

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::string text{std::istreambuf_iterator<char>(file), {}};
  // Buffer iterators leave the stream's state alone at the end, so an empty file passes.
  if (!file) throw std::runtime_error("can't read " + path);
  return text;
}

}  // namespace engine
