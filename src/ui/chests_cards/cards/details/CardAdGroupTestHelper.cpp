/*
 * Tracks in two flags whether an advert upgrade is possible and whether it was confirmed, and
 * keeps the callback of the one question that is out. Entering, upgrading and leaving set the
 * flags anew.
 */
#include "ui/chests_cards/cards/details/CardAdGroupTestHelper.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<CardAdGroupTestHelper> registered;

void CardAdGroupTestHelper::OnScreenEnter(kvlib::ICard& card) {
  groupTestCanLoadAd_ = card.canUpgrade() && card.canUpgradeWithAd();
  groupTestCanWatchAd_ = false;
}

void CardAdGroupTestHelper::OnAdWatch(kvlib::ICard& card) {
  groupTestCanLoadAd_ = card.canUpgradeWithAd();
  groupTestCanWatchAd_ = false;
}

void CardAdGroupTestHelper::OnScreenExit() { groupTestCanLoadAd_ = groupTestCanWatchAd_ = false; }

bool CardAdGroupTestHelper::ReloadCanLoadADState(kvlib::ICard& card, bool tutorialRunning, Answered cb) {
  // A question is already out, so no second one is sent and this cb is dropped.
  if (result_) return true;
  if (!groupTestCanLoadAd_ || groupTestCanWatchAd_) {
    cb();
    return false;
  }
  result_ = std::move(cb);
  card.checkAdUpgradeOpportunity(
      [this](bool canUpgrade) {
        if (!canUpgrade) groupTestCanLoadAd_ = false;
        groupTestCanWatchAd_ = canUpgrade;
        // Emptied before the call, so that the callback may ask again. After a cancel it is empty
        // and nobody is called.
        if (const Answered answered = std::exchange(result_, {})) answered();
      },
      tutorialRunning);
  return true;
}

void CardAdGroupTestHelper::CancelCheckAdUpgradeOpportunity(kvlib::ICard& card) {
  card.cancelCheckAdUpgradeOpportunity();
  result_ = {};
}

}  // namespace KTV
