#pragma once

namespace NativeComm {

// What the native side says about the device when the game starts.
class PlatformCapabilities {
 public:
  PlatformCapabilities(bool isTV, bool isWatch, bool isTablet, bool isTabletSmall, bool hasFacebook,
                       bool facebookIsDiverted, bool hasVirtualNavBar, bool isAutomotive)
      : isTV(isTV),
        isWatch(isWatch),
        isTablet(isTablet),
        isTabletSmall(isTabletSmall),
        isAutomotive(isAutomotive),
        hasFacebook(hasFacebook),
        facebookIsDiverted(facebookIsDiverted),
        hasVirtualNavBar(hasVirtualNavBar) {}

  bool isTV, isWatch, isTablet, isTabletSmall, isAutomotive;
  bool hasFacebook, facebookIsDiverted, hasVirtualNavBar;
};

}  // namespace NativeComm
