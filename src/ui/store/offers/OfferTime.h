#pragma once

#include <string>

#include "GCore/core/Types.h"

namespace KTV {

// "02:05:07". Whole days aren't shown.
std::string OfferTime(kvlib::Seconds left);

}  // namespace KTV
