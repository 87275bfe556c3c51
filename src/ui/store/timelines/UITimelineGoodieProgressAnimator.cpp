#include "ui/store/timelines/UITimelineGoodieProgressAnimator.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/level/RewardData.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/timelines/UITimelineClaimScreen.h"
#include "ui/store/timelines/UITimelineGoodieItem.h"
#include "ui/store/timelines/UITimelineGoodieItemReward.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

using kvlib::TimelineGoodieOpenResult;

static engine::Registered<UITimelineGoodieProgressAnimator> registered;

void UITimelineGoodieProgressAnimator::Initalize(std::vector<TimelineGoodieOpenResult> results,
                                                 std::vector<UITimelineGoodieItem*> uiItems) {
  ++visit_;
  results_ = std::move(results);
  uiItems_ = std::move(uiItems);
  currentRewardIndex_ = 0;
  currentlyAnimating_ = !results_.empty();
}

void UITimelineGoodieProgressAnimator::Cancel() { Initalize({}, {}); }

UITimelineGoodieItem* UITimelineGoodieProgressAnimator::Find(const TimelineGoodieOpenResult& result,
                                                             bool withRank) const {
  for (UITimelineGoodieItem* item : uiItems_) {
    const bool isIt = item->Goodie().getType() == result.getGoodieType() &&
                      item->Goodie().getTimelineProgress() == result.getGoodieTimelineProgress();
    if (isIt && (!withRank || item->RankGoodie())) return item;
  }
  return nullptr;
}

Action UITimelineGoodieProgressAnimator::OfThisVisit(Action step) const {
  return [this, visit = visit_, step = std::move(step)] {
    if (visit == visit_) step();
  };
}

void UITimelineGoodieProgressAnimator::AnimateNextReward() {
  UITimelineScreen* timeline = uIInstanceMain_->Screens().Get<UITimelineScreen>();
  while (HasMoreRewards()) {
    TimelineGoodieOpenResult& result = results_[currentRewardIndex_++];
    UITimelineGoodieItem* item = Find(result, false);
    const bool hasRank = Find(result, true);
    const Action changeRank = [timeline, hasRank] {
      if (hasRank) timeline->AnimateRankImage();
    };
    if (item && item->RewardItem()) {
      const Action show = OfThisVisit([this, &result] { OpenRewardScreenWithGoodieResult(result); });
      return timeline->ScrollToTarget(*item, true, OfThisVisit([item, changeRank, show] {
        item->RewardItem()->AnimateConsumedBounce(changeRank, show);
      }));
    }
    if (hasRank) {  // a milestone with nothing but a rank
      const Action goOn = OfThisVisit([this] { AnimateNextReward(); });
      return timeline->ScrollToTarget(
          *item, true, OfThisVisit([item, changeRank, goOn] { item->AnimateRankConsumedBounce(changeRank, goOn); }));
    }
  }
  currentlyAnimating_ = false;
  timeline->OnRewardsShown();
}

void UITimelineGoodieProgressAnimator::OpenRewardScreenWithGoodieResult(TimelineGoodieOpenResult& result) {
  using Type = kvlib::TimelineGoodie::GoodieType;
  ScreenRegistry& screens = uIInstanceMain_->Screens();
  if (!uIInstanceMain_->Manager()->IsScreenOnTop(screens.Get<UITimelineScreen>())) {
    // Something else is being given to the player: above it, this one couldn't be reached.
    return TimeController::ExecuteDelayedAction(
        this, OfThisVisit([this, &result] { OpenRewardScreenWithGoodieResult(result); }));
  }
  RewardData data;
  data.Initalize();
  switch (result.getGoodieType()) {
    case Type::CardUnlock:
      data.SetCard(&result.getUnlockedCard(), -1);
      break;
    case Type::Chest:
      data.SetChestOpenResults({result.getChestOpenResult()});
      break;
    case Type::Gold:
      data.InitalizeWithCrystalsAndGoldAndTokens(0, result.getGold(), 0);
      data.TimelineGoodie = std::make_shared<TimelineGoodieOpenResult>(result);
      break;
    case Type::Trooper:
      data.SetTroopers({result.getUnlockedTrooperId()});
      break;
    case Type::CardUpgrade: {
      int level = 0;
      kvlib::ICard& card = result.getUpgradedCard(level);
      data.SetCard(&card, level);
      break;
    }
    case Type::Rank:
      return AnimateNextReward();
  }
  data.IsTimelineClaimable = true;
  if (!HasMoreRewards()) currentlyAnimating_ = false;
  ScreenBase* screen = screens.Get<UINewInAppPurchaseSuccessScreen>();
  if (!data.SingleCardShown || !data.TroopersShown()) screen = screens.Get<UITimelineClaimScreen>();
  uIInstanceMain_->Manager()->OpenScreen(screen, std::move(data), true);
}

}  // namespace KTV
