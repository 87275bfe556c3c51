/*
 * Declares the component that loads and shows interstitial and rewarded ads and asks for the
 * player's consent to them. Calls and answers are numbered by two separate enums, with answers
 * arriving through handleCommand. Listeners for loading and showing are held as members, so they
 * outlast a single request, unlike callbacks parked under a request id.
 */
#pragma once

#include "NativeComm/components/BaseComp.h"

namespace NativeComm::components {

// Full-screen and rewarded advertising, and the player's consent to it.
class Ads : public BaseComp {
 public:
  static constexpr int CONSENT_PERSONALIZED = 1;
  static constexpr int CONSENT_NON_PERSONALIZED = 2;
  static constexpr int CONSENT_UNKNOWN = 3;

  enum Request {
    SHOW_ADS = 1,
    HIDE_ADS = 2,
    LOAD_INTERSTITIAL = 3,
    SHOW_INTERSTITIAL = 4,
    LOAD_REWARD = 5,
    SHOW_REWARD = 6,
    REWARD_ADS_AVAILABLE = 7,
    REQ_CONSENT = 8,
    CHANGE_CONSENT = 9,
  };
  // Numbered apart from Request, so a number depends on its direction: 6 is SHOW_REWARD going out
  // and R_REQ_CONSENT coming in.
  enum Reply {
    R_INT_AD_STATUS = 1,
    R_INT_AD_SHOW_STATUS = 2,
    R_REWARD_AD_STATUS = 3,
    R_REWARD_AD_SHOW_STATUS = 4,
    R_REWARD_ADS_AVAILABLE = 5,
    R_REQ_CONSENT = 6,
    R_CHANGE_CONSENT = 7,
  };

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  void showAds();
  void hideAds();
  void loadInterstitial();
  bool showInterstitial();  // false when none is loaded
  void loadReward();
  bool showReward();
  void rewardAdsAvailable(Action<bool> cb);
  // Reads a stored flag and sends nothing; it is false until a load has been noted.
  bool hasIntAd() const { return intAdLoaded_; }
  bool hasRewardAd() const { return rewardAdLoaded_; }

  // There is room for one listener, so a second call replaces the first.
  void setRewardAdLoadedCB(Action<bool> cb) { rewardAdLoadedCB_ = std::move(cb); }
  void setIntAdShowCB(Action<bool> cb) { showCB_ = std::move(cb); }
  void setRewardAdShowCB(std::function<void(bool visible, bool completed)> cb) { showRewardCB_ = std::move(cb); }

  void requestConsent(std::function<void(bool error, bool required, int consent)> cb);  // once; throws after that
  void changeConsent(std::function<void(bool status, int consent)> cb);

  void onIntAdStatusChanged(bool status);
  void onRewardAdStatusChanged(bool status);
  void onIntAdShowStatus(bool status);
  void onRewardAdShowStatus(bool status, bool completed);

 private:
  bool intAdLoaded_ = false;
  bool rewardAdLoaded_ = false;
  Action<bool> rewardAdLoadedCB_;
  Action<bool> showCB_;
  std::function<void(bool, bool)> showRewardCB_;
  std::function<void(bool, bool, int)> consentCB_;
};

}  // namespace NativeComm::components
