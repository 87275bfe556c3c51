#pragma once

#include <string>

namespace base {

// Where this checkout and its build folder lie. Asked for here, so that no other file depends on it and compiler
// caches serve every checkout on a machine.
std::string gamePath(const std::string& path);
std::string buildPath(const std::string& path);

}  // namespace base
