#pragma once

#include <functional>
#include <vector>

#include "ui/framework/ScreenManagerBase.h"

// Opens, closes, toggles and goes back at random, and looks after each round whether all came to rest as it should:
// exactly the open screens are drawn, only the top one takes input, nothing waits without a reason, and every animation
// has reported once.
void playAtRandom(KTV::ScreenManagerBase& manager, const std::vector<KTV::ScreenBase*>& screens,
                  const std::function<void(int frames)>& pass, int rounds = 300,
                  const std::function<std::any(KTV::ScreenBase*)>& dataFor = {});
