/*
 * Formats a remaining time as hours, minutes and seconds.
 */
#include "ui/store/offers/OfferTime.h"

#include "engine/core/Format.h"

namespace KTV {

std::string OfferTime(kvlib::Seconds left) {
  const int seconds = static_cast<int>(left);
  // Hours wrap at 24: 93907 s is 26 h 5 min 7 s and gives "02:05:07".
  return engine::format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

}  // namespace KTV
