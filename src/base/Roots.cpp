/*
 * Puts a root folder, fixed when compiling, before a relative path.
 */
#include "base/Roots.h"

namespace base {

std::string gamePath(const std::string& path) { return GAME_ROOT "/" + path; }
std::string buildPath(const std::string& path) { return BUILD_ROOT "/" + path; }

}  // namespace base
