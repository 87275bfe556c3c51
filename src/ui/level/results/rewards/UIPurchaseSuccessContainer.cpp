/*
 * Shows an amount with a picture given by the caller, by the store data or by its own fields. The
 * Show methods differ in where picture and text come from, and all end in ShowAmount of
 * UICurrencyFlight, which also does the later flight. The two special ones go through ShowSpecial,
 * which swaps the content between a fade out and a fade in.
 */
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"

#include "GCore/economy/ProductPurchaseResult.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/store/UICurrencyUpdaterData.h"
#include "ui/store/shop/StoreVisualData.h"

namespace KTV {

constexpr float HIDE_DURATION = 0.2f, SHOW_DURATION = 0.3f;

void describe(engine::Type<UIPurchaseSuccessContainer>& type) {
  using T = UIPurchaseSuccessContainer;
  type.base<UICurrencyFlight>();
  // These sprites are optional: ShowAmount gets null for a missing one and keeps the present
  // picture.
  type.field("dailyGoldSprite", &T::dailyGoldSprite_);
  type.field("specialOfferGoldSprite", &T::specialOfferGoldSprite_);
  type.field("specialOfferCrystalsSprite", &T::specialOfferCrystalsSprite_);
  // The field belongs to UICurrencyFlight, whose own describe leaves it out; here it can be set in
  // place of the default 150.
  type.field("spread", &T::spread_);
}
static engine::Registered<UIPurchaseSuccessContainer> registered;

void UIPurchaseSuccessContainer::onCreate() {
  // Fills the particle pools; without it the override would skip that.
  UICurrencyFlight::onCreate();
  // Lets the token counter run to the reward passed to Animate; otherwise it is given 0.
  countsTokensToReward_ = true;
}

static std::string amount(int count) { return engine::format("{0:N0}", count); }

void UIPurchaseSuccessContainer::ShowWithResult(const Result& result, const StoreVisualData& dataHelper) {
  if (StoreVisualData::IsChestProduct(result.id)) return;
  // The first positive one wins, gold before crystals: with gold 0, crystals 80 and count 1 the
  // text shows 80.
  const int count = result.goldCount > 0       ? result.goldCount
                    : result.crystalsCount > 0 ? result.crystalsCount
                                               : result.count;
  ShowAmount(dataHelper.GetSpriteFromProductId(result.id), amount(count));
}

void UIPurchaseSuccessContainer::ShowWithSpecialGoldResult(const Result& result, Action showCompleteCB) {
  ShowSpecial(specialOfferGoldSprite_, result.goldCount, std::move(showCompleteCB));
}

void UIPurchaseSuccessContainer::ShowWithSpecialCrystalsResult(const Result& result, Action showCompleteCB) {
  ShowSpecial(specialOfferCrystalsSprite_, result.crystalsCount, std::move(showCompleteCB));
}

void UIPurchaseSuccessContainer::ShowSpecial(engine::Picture* picture, int count, Action showCompleteCB) {
  const engine::Sequence change = engine::sequence();
  change.append(engine::tweenAlpha(*canvasGroup_, 0, HIDE_DURATION));
  // Runs between the two fades, while the group is at alpha 0, so the change itself isn't seen.
  // Picture and count are copied, as this happens after the caller has returned.
  change.call([this, picture, count] { ShowAmount(picture, amount(count)); });
  change.append(engine::tweenAlpha(*canvasGroup_, 1, SHOW_DURATION));
  change.owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([showCompleteCB = std::move(showCompleteCB)] {
        if (showCompleteCB) showCompleteCB();
      });
}

void UIPurchaseSuccessContainer::ShowWithImageAndCount(engine::Picture* picture, int count) {
  ShowAmount(picture, "+" + amount(count));
  if (!rewardText_) return;
  // Anchors in the middle and no offset centre the label. The other Show methods don't move it
  // back.
  rewardText_->rect().setAnchors({0.5f, 0.5f});
  rewardText_->rect().setAnchoredPosition({});
}

void UIPurchaseSuccessContainer::ShowWithImageAndCount(engine::Picture* picture, int count,
                                                       const std::string& postfix) {
  // 20 with "min" gives "20 min"; an empty postfix adds no trailing space.
  ShowAmount(picture, postfix.empty() ? amount(count) : amount(count) + " " + postfix);
}

void UIPurchaseSuccessContainer::ShowWithCount(int count) { ShowAmount(dailyGoldSprite_, amount(count)); }
// Null keeps the picture that is there, which is why ShowWithGoldCount can use this too.
void UIPurchaseSuccessContainer::ShowWithCrystalsCount(int count) { ShowAmount(nullptr, amount(count)); }

}  // namespace KTV
