#pragma once

#include <functional>

namespace KTV {

// Signs the player in to Facebook, with his list of friends. Says on the screen what went wrong, then calls back.
void LoginToFacebook(std::function<void(bool status, bool showReward)> completeCB);

}  // namespace KTV
