#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// Whether the card on screen may be upgraded for an advert. The game's server decides; it is asked once a visit.
class CardAdGroupTestHelper : public engine::Asset {
 public:
  using Answered = std::function<void()>;

  void OnScreenEnter(kvlib::ICard& card);
  void OnAdWatch(kvlib::ICard& card);  // after an upgrade by either means
  void OnScreenExit();
  bool ReloadCanLoadADState(kvlib::ICard& card, bool tutorialRunning, Answered cb);  // whether an answer is awaited
  void CancelCheckAdUpgradeOpportunity(kvlib::ICard& card);
  bool CanLoadAd() const { return groupTestCanLoadAd_; }    // it is possible
  bool CanWatchAd() const { return groupTestCanWatchAd_; }  // it was confirmed

 private:
  bool groupTestCanLoadAd_ = false, groupTestCanWatchAd_ = false;
  Answered result_;
};

}  // namespace KTV
