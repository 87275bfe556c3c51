#pragma once

#include <ostream>

#include "base/Json.h"

namespace base {

// How failed expectations show a value.
inline void PrintTo(const Json& value, std::ostream* out) { *out << writeJson(value); }

}  // namespace base
