#pragma once

#include <string>

namespace engine {

std::string readFile(const std::string& path);  // whole; throws a std::runtime_error that names it

}  // namespace engine
