/*
 * Builds one milestone of a timeline and fills the stretch of road that leads to it.
 * Initialization stores the goodies and the range, chooses between the plain ball and the rank
 * marker, and spawns a reward from the template for the goodie's type. SetFillAmount then turns
 * progress into a share of that range, so it must come after initialization.
 */
#include "ui/store/timelines/UITimelineGoodieItem.h"

#include <algorithm>

#include "GCore/economy/Timeline.h"
#include "engine/core/Template.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/home/RankToIconData.h"
#include "ui/store/timelines/UITimelineGoodieItemReward.h"

namespace KTV {

constexpr float FILL_DURATION = 0.3f;

void describe(engine::Type<UITimelineGoodieItem>& type) {
  using T = UITimelineGoodieItem;
  type.field("fillImage", &T::fillImage_).required();
  type.field("rewardContainer", &T::rewardContainer_).required();
  type.field("goldItem", &T::goldItem_).required();
  type.field("boosterItem", &T::boosterItem_).required();
  type.field("cardItem", &T::cardItem_).required();
  type.field("chestItem", &T::chestItem_).required();
  type.field("trooperItem", &T::trooperItem_).required();
  type.field("goodieRankRect", &T::goodieRankRect_).required();
  type.field("pivotPoint", &T::pivotPoint_).required();
  type.field("ballRT", &T::ballRT_).required();
  type.field("rankImage", &T::rankImage_).required();
  type.field("ballImage", &T::ballImage_).required();
  type.field("passedBall", &T::passedBall_).required();
  type.field("openBall", &T::openBall_).required();
  type.field("normalPosition", &T::normalPosition_).required();
  type.field("rankPosition", &T::rankPosition_).required();
}
static engine::Registered<UITimelineGoodieItem> registered;

// Gives null for a rank, which has no reward panel of its own; callers must allow for that.
UITimelineGoodieItemReward* UITimelineGoodieItem::Template() const {
  using Type = kvlib::TimelineGoodie::GoodieType;
  switch (goodie_->getType()) {
    case Type::CardUnlock:
      return cardItem_;
    case Type::Chest:
      return chestItem_;
    case Type::Gold:
      return goldItem_;
    case Type::Trooper:
      return trooperItem_;
    case Type::CardUpgrade:
      return boosterItem_;
    case Type::Rank:
      break;
  }
  return nullptr;
}

// Meant to run once for an item: it adds a new reward to the container without removing an earlier
// one. Both goodies are kept as bare pointers and must outlive the item.
void UITimelineGoodieItem::InitalizeWithGoodieAndRange(kvlib::TimelineGoodie& goodie, kvlib::TimelineGoodie* rankGoodie,
                                                       int min, int max) {
  goodie_ = &goodie;
  rankGoodie_ = rankGoodie;
  min_ = min;
  max_ = max;
  // With a rank goodie the number shown is its progress, not that of the reward goodie.
  const std::string position = engine::format("{0:N0}", (rankGoodie ? *rankGoodie : goodie).getTimelineProgress());
  normalPosition_->setText(position);
  rankPosition_->setText(position);
  // Exactly one of the two markers is active, and Marker() relies on the same test of the rank
  // goodie.
  ballRT_->object().setActive(!rankGoodie);
  goodieRankRect_->object().setActive(rankGoodie);
  if (rankGoodie) {
    const bool isOfMedals = rankGoodie->getTimeline().getTimelineType() == kvlib::TimelineType::Medals;
    // Medals and XP have separate icon sets, so the rank alone isn't enough to find the picture.
    engine::Picture* icon = isOfMedals ? rankToIconData_->GetMedalsIconFromRank(rankGoodie->getRank())
                                       : rankToIconData_->GetXPIconFromRank(rankGoodie->getRank());
    // A rank without an icon hides the image, so no stale or blank picture is drawn.
    rankImage_->object().setActive(icon);
    if (icon) rankImage_->setPicture(icon);
  }
  const UITimelineGoodieItemReward* original = Template();
  // Leaves rewardItem_ null, so users of RewardItem() have to check it.
  if (!original) return;
  rewardItem_ = &engine::instantiate(*original, {}, {}, &rewardContainer_->object());
  rewardItem_->Initalize(goodie);
}

void UITimelineGoodieItem::SetFillAmount(int progress, bool animated, Action completeCB) {
  const float fill =
      std::clamp(static_cast<float>(progress - min_) / static_cast<float>(std::max(max_ - min_, 1)), 0.0f, 1.0f);
  // The ball changes at once, even if the fill is still to be animated, and counts as passed when
  // progress equals max.
  ballImage_->setPicture(progress >= max_ ? passedBall_ : openBall_);
  if (!animated) {
    fillImage_->setFillAmount(fill);
    // Without animation the callback runs before this method returns; with it, only when the tween
    // is complete.
    if (completeCB) completeCB();
    return;
  }
  engine::tween(*fillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount, fill, FILL_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([completeCB = std::move(completeCB)] {
        if (completeCB) completeCB();
      });
}

engine::Tween UITimelineGoodieItem::AnimateRankConsumedBounce(Action afterScaleCB, Action completeCB) {
  // Bounces the rank marker, which is active only if a rank goodie was given.
  return UITimelineGoodieItemReward::Bounce(goodieRankRect_->object(), std::move(afterScaleCB), std::move(completeCB));
}

}  // namespace KTV
