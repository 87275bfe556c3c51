#pragma once

#include <any>

#include "tests/ui/framework/HubGame.h"

// What a screen of the hub is opened with in the game; none for those that need nothing.
std::any recordFor(HubGame& game, KTV::ScreenBase* screen);
