/*
 * Packs the title, the sheet's place in both orientations and the market's details into one
 * message; no callback is registered, so the caller hears of no outcome.
 */
#include "NativeComm/components/Social.h"

#include "NativeComm/util/MarketInfo.h"

namespace NativeComm::components {

void Social::share(const std::string& title, const MarketInfo& info, int ox, int oy, int xLandscape, int yLandscape,
                   int ow, int oh) {
  Json data = Json::object(
      {{"ti", title}, {"ox", ox}, {"oy", oy}, {"oxl", xLandscape}, {"oyl", yLandscape}, {"ow", ow}, {"oh", oh}});
  info.exportTo(data);
  send(SOCIAL_SHARE, 0, data);
}

}  // namespace NativeComm::components
