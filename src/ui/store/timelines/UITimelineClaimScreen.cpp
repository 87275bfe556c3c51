/*
 * Shows one reward, a card or a hero, and lets the player equip it on the way out. OnEnter stores
 * the RewardData and picks one of three layouts; a tap then either closes the screen or asks
 * whether to equip, and the answer comes back to OnEquipConfirmedClick, which closes it too. Once
 * the exit animation is over, the tiles go back to the spawner, and the timeline and the data's
 * own callback are told. Entry, tap and answer all test the card first and the heroes second, and
 * must keep to the same order.
 */
#include "ui/store/timelines/UITimelineClaimScreen.h"

#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/Troopers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/PlayerSkinController.h"
#include "ui/chests_cards/cards/BoosterDataTile.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

void describe(engine::Type<UITimelineClaimScreen>& type) {
  using T = UITimelineClaimScreen;
  type.base<UIBaseMainScreen>();
  type.field("titleText", &T::titleText_).required();
  type.field("nameText", &T::nameText_).required();
  type.field("descText", &T::descText_).required();
  type.field("boosterTitleStr", &T::boosterTitleStr_);
  type.field("trooperTitleStr", &T::trooperTitleStr_);
  type.field("cardTitleStr", &T::cardTitleStr_);
  type.field("boosterLevelStr", &T::boosterLevelStr_);
  type.field("trooperDescStr", &T::trooperDescStr_);
  type.field("boosterUiRect", &T::boosterUiRect_).required();
  type.field("cardUiRect", &T::cardUiRect_).required();
  type.field("trooperImage", &T::trooperImage_).required();
  type.method("OnScreenTap", &T::OnScreenTap);
}
static engine::Registered<UITimelineClaimScreen> registered;

void UITimelineClaimScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  rewardData_ = NeededData<RewardData>(data);
  // Hidden first, as only the hero layout turns it on; otherwise a hero from an earlier opening
  // could stay behind a card.
  trooperImage_->object().setActive(false);
  if (!rewardData_.SingleCardShown) {
    kvlib::ICard& card = *rewardData_.SingleCard();
    nameText_->setText(cardTileInfo_->GetCardNameText(card));
    // Boosters and vehicles share the layout with levels; other cards get the one with the rarity.
    if (card.isBooster() || card.isVehicle()) return InitBoosterLayout(card);
    return InitCardLayout(card);
  }
  if (!rewardData_.TroopersShown()) InitTooperLayout();
}

void UITimelineClaimScreen::InitBoosterLayout(kvlib::ICard& card) {
  titleText_->setText(boosterTitleStr_);
  boosterTile_ = &cardSpawner_->SpawnBoosterDataCard(card.getId(), &boosterUiRect_->object());
  boosterTile_->Initialize(card, true, false);
  // The data holds the new level, so the old one is one less: a card now at level 5 is formatted
  // with 4 and 5.
  descText_->setText(boosterLevelStr_.format(rewardData_.CardLevel() - 1, rewardData_.CardLevel()));
}

void UITimelineClaimScreen::InitCardLayout(kvlib::ICard& card) {
  titleText_->setText(cardTitleStr_);
  cardTile_ = &cardSpawner_->SpawnCard(card.getRarity(), cardUiRect_->object(), false);
  cardTile_->InitalizeForDailyGift(card);
  cardTile_->TweenButton()->setEnabled(false);  // only to look at
  descText_->setText(CardTileInfo::GetRarityText(card));
}

void UITimelineClaimScreen::InitTooperLayout() {
  const PlayerSkin& skin = NextTrooper();
  titleText_->setText(trooperTitleStr_);
  nameText_->setText(skin.UISkinName());
  trooperImage_->object().setActive(true);
  trooperImage_->setPicture(skin.UPPlayerSkinOffer());
  descText_->setText(trooperDescStr_.format(skin.UISkinUltimateDesc().get()));
}

// Call it only while TroopersShown() is false: the next id is dereferenced without a check, and it
// must have a skin.
const PlayerSkin& UITimelineClaimScreen::NextTrooper() const {
  return *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(
      *rewardData_.GetNextTrooperId());
}

void UITimelineClaimScreen::OnScreenTap() {
  // Ignores taps while the screen isn't interactable, so one tap too many can't open a second
  // question or close twice.
  if (!IsInteractable()) return;
  if (!rewardData_.SingleCardShown) {
    kvlib::ICard& card = *rewardData_.SingleCard();
    // A card that can't be equipped leaves nothing to ask, so the tap closes at once.
    return card.canEquip() ? AskToEquip(cardTileInfo_->GetCardNameText(card)) : CloseSelf();
  }
  if (!rewardData_.TroopersShown()) return AskToEquip(NextTrooper().UISkinName().get());
  CloseSelf();
}

void UITimelineClaimScreen::AskToEquip(std::string name) {
  // The answer may come after this screen is gone, so the lambda holds a Ref and tests it instead
  // of keeping a bare pointer.
  const auto answer = [self = base::Ref(this)](bool yes) {
    if (self) self->OnEquipConfirmedClick(yes);
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConfirmScreen>(),
                        UIConfirmScreenData(ConfirmType::CT_ASK_EQUIP, answer, false, std::move(name)), true);
}

void UITimelineClaimScreen::OnEquipConfirmedClick(bool confirmed) {
  if (confirmed && !rewardData_.SingleCardShown) {
    kvlib::ICard& card = *rewardData_.SingleCard();
    // Checked again here because this method is public and can be called without the question; a
    // card already equipped is left alone.
    if (card.canEquip() && !card.isEquipped()) card.equip();
  } else if (confirmed && !rewardData_.TroopersShown()) {
    kvlib::GCore::get().getTroopers().setCurrentTrooper(*rewardData_.GetNextTrooperId());
  }
  // Reached with yes and no alike: refusing only skips the equipping.
  CloseSelf();
}

void UITimelineClaimScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // At most one of the two tiles was spawned in an opening, so the spawner must accept null. The
  // exchange clears the member, so a later exit can't hand back the same tile twice.
  cardSpawner_->DespawnDataCard(std::exchange(boosterTile_, nullptr));
  cardSpawner_->DespawnCard(std::exchange(cardTile_, nullptr));
  UITimelineScreen* timeline = uiInstance_->Screens().Get<UITimelineScreen>();
  // The timeline is told only if it is open, since the claim screen can also be shown without it.
  if (Manager()->IsScreenOpen(timeline)) timeline->OnRewardClosed();
  // Comes last, when the tiles are returned and the timeline knows, so the callback may go on to
  // the next reward.
  if (rewardData_.rewardShownCB) rewardData_.rewardShownCB();
}

}  // namespace KTV
