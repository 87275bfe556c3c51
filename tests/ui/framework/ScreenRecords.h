#pragma once

#include <any>

#include "ui/framework/ScreenBase.h"

// What a screen of the hub is opened with in the game; none for those that need nothing.
std::any recordFor(KTV::ScreenBase* screen);
