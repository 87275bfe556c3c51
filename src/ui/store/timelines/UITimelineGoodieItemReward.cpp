/*
 * Fills the reward panels of a timeline, one class for each kind: card, booster, chest, gold and
 * hero. Each Initalize first calls the base, which sets the consumed mark, and then reads from the
 * goodie the part that belongs to its kind, so the panel must match the goodie's type. Cards,
 * boosters and chests spawn a tile or model into the place, while gold and heroes use only their
 * own texts and images. The bounce is shared by all of them and by the milestone's rank marker.
 */
#include "ui/store/timelines/UITimelineGoodieItemReward.h"

#include "GCore/core/ICard.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Timeline.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

using kvlib::TimelineGoodie;
// Seconds for each of the four scale steps, so a whole bounce lasts 0.4.
constexpr float STEP = 0.1f;

void describe(engine::Type<UITimelineGoodieItemReward>& type) {
  using T = UITimelineGoodieItemReward;
  type.field("titleText", &T::titleText_).required();
  type.field("valueText", &T::valueText_).required();
  type.field("consumedImage", &T::consumedImage_).required();
  type.field("zoomContainer", &T::zoomContainer_).required();
  // Not required, as the gold and hero panels never use it.
  type.field("place", &T::place_);
}

void UITimelineGoodieItemReward::Initalize(TimelineGoodie& goodie) {
  consumedImage_->setActive(goodie.isGoodieConsumed());
}

// Needs no panel of its own, so it can bounce any object. The returned sequence is already set up,
// and the caller may hold on to it.
engine::Sequence UITimelineGoodieItemReward::Bounce(engine::Object& object, Action afterScaleCB, Action completeCB) {
  const engine::Sequence bounce = engine::sequence();
  for (const float scale : {1.12f, 0.86f, 1.24f}) bounce.append(engine::tweenScale(object, scale, STEP));
  // Runs after three steps, at 0.3 seconds, when the object is at its largest (1.24); the step
  // back to 1 follows.
  bounce.call([afterScaleCB = std::move(afterScaleCB)] {
    if (afterScaleCB) afterScaleCB();
  });
  bounce.append(engine::tweenScale(object, 1, STEP));
  // The bounced object owns the sequence, not the panel that asked for it.
  bounce.owner(object).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
  return bounce;
}

engine::Tween UITimelineGoodieItemReward::AnimateConsumedBounce(Action afterScaleCB, Action completeCB) {
  // The mark is set before the bounce starts, and only if the caller passed a callback for the
  // peak; without one the bounce leaves the mark as it was.
  if (afterScaleCB) SetGoodieConsumed();
  return Bounce(*zoomContainer_, std::move(afterScaleCB), std::move(completeCB));
}

// --- a card ---

void describe(engine::Type<UITimelineGoodieItemCard>& type) { type.base<UITimelineGoodieItemReward>(); }
static engine::Registered<UITimelineGoodieItemCard> registeredCard;

void UITimelineGoodieItemCard::Initalize(TimelineGoodie& goodie) {
  UITimelineGoodieItemReward::Initalize(goodie);
  // Dereferenced without a check, so the goodie must really unlock a card.
  kvlib::ICard& card = *goodie.getUnlockCard();
  titleText_->setText(cardTileInfo_->GetCardNameText(card));
  // Only equipment gets a second line, gear or weapon; for other cards it is emptied so that no
  // text from the template remains.
  valueText_->setText(
      card.canEquip()
          ? engine::Texts::get(card.getObjectType() == kvlib::ObjectType::Gear ? "label/gear" : "label/weapon")
          : "");
  CardAccessTile& tile = uiCardSpawner_->SpawnCard(card.getRarity(), place_->object(), false);
  tile.Initialize(card, true, 0);
  // Drops the click handlers after Initialize, so that none it may have added survives: here the
  // tile is only a picture.
  tile.TweenButton()->clicked().clear();
}

void describe(engine::Type<UITimelineGoodieItemBooster>& type) {
  using T = UITimelineGoodieItemBooster;
  type.base<UITimelineGoodieItemReward>();
  type.field("levelStr", &T::levelStr_);
}
static engine::Registered<UITimelineGoodieItemBooster> registeredBooster;

void UITimelineGoodieItemBooster::Initalize(TimelineGoodie& goodie) {
  UITimelineGoodieItemReward::Initalize(goodie);
  // This kind reads the upgrade card, not the unlock card that the class above uses.
  kvlib::ICard& card = *goodie.getUpgradeCard();
  titleText_->setText(cardTileInfo_->GetCardNameText(card));
  // The level comes from the goodie, not from the card, whose own level may differ.
  valueText_->setText(levelStr_.format(goodie.getCardUpgradeLevel()));
  uiCardSpawner_->SpawnBoosterCard(card.getId(), place_->object()).Initialize(card, true, 0);
}

// --- a chest ---

void describe(engine::Type<UITimelineGoodieItemChest>& type) {
  using T = UITimelineGoodieItemChest;
  type.base<UITimelineGoodieItemReward>();
  type.field("xpChestStr", &T::xpChestStr_);
  type.field("medalsChestStr", &T::medalsChestStr_);
  type.field("tierStr", &T::tierStr_);
}
static engine::Registered<UITimelineGoodieItemChest> registeredChest;

void UITimelineGoodieItemChest::Initalize(TimelineGoodie& goodie) {
  UITimelineGoodieItemReward::Initalize(goodie);
  const std::shared_ptr<kvlib::Chest> chest = goodie.getChest();  // none while the first chest of the game is shown
  const bool isOfMedals = goodie.getTimeline().getTimelineType() == kvlib::TimelineType::Medals;
  titleText_->setText(isOfMedals ? medalsChestStr_ : xpChestStr_);
  // A missing chest and one of tier 0 both leave the line empty; tier 3 is put into the tier text.
  valueText_->setText(chest && chest->getTier() > 0 ? tierStr_.format(chest->getTier()) : "");
  chest_ = uiChestSpawner_->Spawn(*place_, UIChestSpawner::SCALE_NORMAL);
  // Without a chest, a common one of tier 0 stands in, so the place is never left bare.
  chest ? chest_->Initalize(chest.get()) : chest_->Initalize(kvlib::Rarity::Common, 0);
  chest_->PlayStaticAnimation();
  // The chest's own click area is switched off, since the chest is only on display here.
  chest_->ClickArea()->setActive(false);
}

void UITimelineGoodieItemChest::UpdateChestsAlpha(float alpha, float duration) {
  // Does nothing before Initalize has spawned the chest, so it may be called on a panel that isn't
  // filled yet.
  if (chest_)
    engine::tweenAlpha(chest_->SkeletonGraphic(), alpha, duration).unscaled(TimeController::DevIgnoreUITimeScale);
}

// --- gold, and a hero ---

void describe(engine::Type<UITimelineGoodieItemGold>& type) {
  type.base<UITimelineGoodieItemReward>();
  type.field("goldStr", &UITimelineGoodieItemGold::goldStr_);
}
static engine::Registered<UITimelineGoodieItemGold> registeredGold;

// Needs no spawner: the title is a fixed text, and the amount is formatted as a whole number.
void UITimelineGoodieItemGold::Initalize(TimelineGoodie& goodie) {
  UITimelineGoodieItemReward::Initalize(goodie);
  titleText_->setText(goldStr_);
  valueText_->setText(engine::format("{0:N0}", goodie.getGold()));
}

void describe(engine::Type<UITimelineGoodieItemTrooper>& type) {
  type.base<UITimelineGoodieItemReward>();
  type.field("trooperImage", &UITimelineGoodieItemTrooper::trooperImage_).required();
}
static engine::Registered<UITimelineGoodieItemTrooper> registeredTrooper;

// The goodie's hero must have a skin, as the one found is dereferenced without a check. The
// picture is the same offer image that the claim screen shows.
void UITimelineGoodieItemTrooper::Initalize(TimelineGoodie& goodie) {
  UITimelineGoodieItemReward::Initalize(goodie);
  const PlayerSkin& skin =
      *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(goodie.getTrooper());
  titleText_->setText(skin.UISkinName());
  valueText_->setText(engine::Texts::get("label/trooper"));
  trooperImage_->setPicture(skin.UPPlayerSkinOffer());
}

}  // namespace KTV
