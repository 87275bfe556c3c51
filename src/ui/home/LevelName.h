#pragma once

#include <string>

#include "engine/core/Texts.h"

namespace KTV {

// "Level 5", and while the campaign is played again: "Level 5, Hard". `text` takes the number.
std::string LevelName(const engine::LocalText& text, int number);

}  // namespace KTV
