/*
 * Sends ad commands and takes their answers in handleCommand. Two flags remember whether an
 * interstitial and a reward ad are ready: status messages set them, and showing an ad clears its
 * flag, so the next show needs a new status first. Answers to a single question find their
 * callback by request id, while ad results and the consent answer go to callbacks held as members.
 */
#include "NativeComm/components/Ads.h"

#include <stdexcept>

namespace NativeComm::components {

void Ads::showAds() { send(SHOW_ADS, 0); }
void Ads::hideAds() { send(HIDE_ADS, 0); }
void Ads::loadInterstitial() { send(LOAD_INTERSTITIAL, 0); }
void Ads::rewardAdsAvailable(Action<bool> cb) { send(REWARD_ADS_AVAILABLE, addCallbacks(std::move(cb))); }

bool Ads::showInterstitial() {
  if (!intAdLoaded_) return false;
  intAdLoaded_ = false;  // before sending: the answer may come inside
  send(SHOW_INTERSTITIAL, 0);
  return true;
}

void Ads::loadReward() {
  // An ad that is already there is reported at once, without a new request. If nobody listens for
  // it, the load is sent all the same.
  if (rewardAdLoaded_ && rewardAdLoadedCB_) {
    notify(rewardAdLoadedCB_, true);
  } else {
    send(LOAD_REWARD, 0);
  }
}

bool Ads::showReward() {
  if (!rewardAdLoaded_) return false;
  // Cleared before sending, as for the interstitial: a new status that arrives inside send would
  // otherwise be overwritten.
  rewardAdLoaded_ = false;
  send(SHOW_REWARD, 0);
  return true;
}

void Ads::requestConsent(std::function<void(bool, bool, int)> cb) {
  if (consentCB_) throw std::runtime_error("Consent already requested");
  // Stored before sending, because an answer that comes inside send already needs it.
  consentCB_ = std::move(cb);
  send(REQ_CONSENT, 0);
}

void Ads::changeConsent(std::function<void(bool, int)> cb) { send(CHANGE_CONSENT, addCallbacks(std::move(cb))); }

void Ads::onIntAdStatusChanged(bool status) { intAdLoaded_ = status; }

void Ads::onRewardAdStatusChanged(bool status) {
  rewardAdLoaded_ = status;
  notify(rewardAdLoadedCB_, status);
}

void Ads::onIntAdShowStatus(bool status) { notify(showCB_, status); }

void Ads::onRewardAdShowStatus(bool status, bool completed) { notify(showRewardCB_, status, completed); }

void Ads::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  constexpr int CONSENT_ERROR = -1;
  const bool ok = arg1 == OK;
  switch (command) {
    case R_INT_AD_STATUS:
      return onIntAdStatusChanged(ok);
    case R_INT_AD_SHOW_STATUS:
      return onIntAdShowStatus(ok);
    case R_REWARD_AD_STATUS:
      return onRewardAdStatusChanged(ok);
    case R_REWARD_AD_SHOW_STATUS:
      return onRewardAdShowStatus(ok, arg2 == 1);
    case R_REWARD_ADS_AVAILABLE:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_REQ_CONSENT:
      if (!consentCB_) throw std::runtime_error("nobody asked for consent");
      // Only consent tells an error from a plain no: an arg1 of -1 makes the first argument true.
      return consentCB_(arg1 == CONSENT_ERROR, ok, arg2);
    case R_CHANGE_CONSENT:
      return getCallback<void(bool, int)>(reqId, 0)(ok, arg2);
    default:
      return;
  }
}

}  // namespace NativeComm::components
