#pragma once

#include "NativeComm/components/BaseComp.h"

namespace NativeComm::components {

// The platform's sheet for sharing the game.
class Social : public BaseComp {
 public:
  enum Request { SOCIAL_SHARE = 1 };

  using BaseComp::BaseComp;
  // The place on the screen from which the sheet grows: origin in portrait, in landscape, and size.
  void share(const std::string& title, const MarketInfo& info, int ox, int oy, int xLandscape, int yLandscape, int ow,
             int oh);
};

}  // namespace NativeComm::components
