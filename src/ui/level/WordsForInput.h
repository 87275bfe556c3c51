#pragma once

#include <string>

#include "engine/core/Texts.h"

namespace KTV {

// The same advice reads differently for thumbs than for a mouse and keys. Without words for keys it is the same.
std::string wordsForInput(const engine::LocalText& forTouch, const engine::LocalText& forKeys);

}  // namespace KTV
