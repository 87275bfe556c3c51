/*
 * Presents one world map reward and then hands control back to the map. OnEnter stores the data
 * and picks the widgets by reward type, and OnEnterAnimationCompleted adds sound and particles for
 * chests and boosters. A tap opens the chest, fades out the currency or closes the screen for a
 * booster. OnExitAnimationCompleted returns the pooled objects, clears the data and lets the
 * reward queue go on. The steps share data_, which has to stay set until that last one.
 */
#include "ui/level/results/dormant/UIMapRewardScreen.h"

#include "GCore/core/ICard.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Picture.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/BoosterController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/chests_cards/cards/BoosterDataTile.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/widgets/UIMapRewardQueue.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapReward.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"

namespace KTV {

using Reward = kvlib::LevelCompletedMapReward::RewardType;
constexpr float FADE_DURATION = 0.3f;

// Binds members to names given as strings, so renaming a member does not rename its entry.
// OnTapEvent is bound here as well, and nothing else in this code calls it.
void describe(engine::Type<UIMapRewardScreen>& type) {
  using T = UIMapRewardScreen;
  type.base<UIBaseMainScreen>();
  type.field("productDetailsContainer", &T::productDetailsContainer_).fromChildren().required();
  type.field("wowParticles", &T::wowParticles_).required();
  type.field("titleLabel", &T::titleLabel_).required();
  type.field("rewardLabel", &T::rewardLabel_).required();
  type.field("boosterTitleText", &T::boosterTitleText_);
  type.field("genericTitleText", &T::genericTitleText_);
  type.field("commonChestText", &T::commonChestText_);
  type.field("rareChestText", &T::rareChestText_);
  type.field("epicChestText", &T::epicChestText_);
  type.field("legendaryChestText", &T::legendaryChestText_);
  type.field("goldStr", &T::goldStr_);
  type.field("crystalsStr", &T::crystalsStr_);
  type.field("droneDescText", &T::droneDescText_);
  type.field("speedDescText", &T::speedDescText_);
  type.field("vestDescText", &T::vestDescText_);
  type.field("turretDescText", &T::turretDescText_);
  type.field("rewardGoldSprite", &T::rewardGoldSprite_).required();
  type.field("rewardCrystalsSprite", &T::rewardCrystalsSprite_).required();
  type.field("getGoldSound", &T::getGoldSound_);
  type.field("getCrystalsSound", &T::getCrystalsSound_);
  type.field("getChestSound", &T::getChestSound_);
  type.field("getBoosterSound", &T::getBoosterSound_);
  type.method("OnTapEvent", &T::OnTapEvent);
}
static engine::Registered<UIMapRewardScreen> registered;

// Keeps the particles off until the enter animation is over, when the reward type decides whether
// they are shown.
void UIMapRewardScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  wowParticles_->object().setActive(false);
}

// False for every type while data_ is empty. A true answer therefore also proves that data_ may be
// read.
bool UIMapRewardScreen::Is(Reward type) const { return data_ && data_->MapReward->rewardType == type; }

void UIMapRewardScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Taps are refused while the content is being set up. A currency tap also leaves this false, so
  // the end of OnEnter has to set it again for the next showing.
  isInputEnabled_ = false;
  data_ = NeededData<UIMapRewardScreenData>(data);
  titleLabel_->setText(Is(Reward::Booster) ? boosterTitleText_ : genericTitleText_);
  // Currencies use the container with picture and count, the other rewards use the plain label.
  // Exactly one of the two is active.
  const bool isCurrency = Is(Reward::Gold) || Is(Reward::Crystals);
  productDetailsContainer_->object().setActive(isCurrency);
  rewardLabel_->object().setActive(!isCurrency);
  if (Is(Reward::Gold)) ShowCurrency(getGoldSound_, rewardGoldSprite_, goldStr_);
  if (Is(Reward::Crystals)) ShowCurrency(getCrystalsSound_, rewardCrystalsSprite_, crystalsStr_);
  if (Is(Reward::Chest)) {
    // The order must follow the numeric values of the rarity: 0 takes the common text, 2 the epic
    // one. A value of 4 or more fails the bound check and leaves the label as it was, and so does
    // a negative one, which becomes huge in the cast to size_t.
    const engine::LocalText* texts[] = {&commonChestText_, &rareChestText_, &epicChestText_, &legendaryChestText_};
    const auto rarity = static_cast<size_t>(data_->MapReward->chestData.rarity);
    if (rarity < std::size(texts)) rewardLabel_->setText(*texts[rarity]);
  }
  // The booster pointer is tested before its id is read. An id that matches none of the four
  // leaves the label's text unchanged.
  if (Is(Reward::Booster) && data_->MapReward->booster) {
    const std::string id = data_->MapReward->booster->getId();
    if (id == BoosterController::DRONE) rewardLabel_->setText(droneDescText_);
    if (id == BoosterController::SPEED) rewardLabel_->setText(speedDescText_);
    if (id == BoosterController::VEST) rewardLabel_->setText(vestDescText_);
    if (id == BoosterController::TURRET) rewardLabel_->setText(turretDescText_);
  }
  isInputEnabled_ = true;
}

// Reads data_ without a test, which holds because both calls stand behind Is().
void UIMapRewardScreen::ShowCurrency(const std::string& sound, engine::Picture* picture,
                                     const engine::LocalText& name) {
  audioController_->PlayUISound(sound);
  productDetailsContainer_->ShowWithImageAndCount(picture, data_->MapReward->count, name.get());
}

void UIMapRewardScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  // Chests and boosters get their sound here, once the screen has arrived. Currencies already had
  // theirs in OnEnter, so they leave early.
  const bool isWow = Is(Reward::Chest) || Is(Reward::Booster);
  wowParticles_->object().setActive(isWow);
  if (!isWow) return;
  audioController_->PlayUISound(Is(Reward::Chest) ? getChestSound_ : getBoosterSound_);
  wowParticles_->play();
}

void UIMapRewardScreen::OnTapEvent() {
  if (!IsInteractable() || !isInputEnabled_ || !data_) return;
  // The exchange empties the field before the chest is handed over, so a second tap cannot open
  // the same chest again.
  if (UIChestObject* chest = std::exchange(data_->ChestObject, nullptr)) {
    UIOpenChestScreen* reveal = uiInstance_->Screens().Get<UIOpenChestScreen>();
    openChestScreenBroker_->OpenScreenWithOpenedChest(Manager(), this, reveal, this, reveal->ChestPlaceholder(), chest,
                                                      data_->MapReward->getChestOpenResult());
  } else if (data_->MapCurrencyRewardAnim) {
    // Blocks further taps during the 0.3 second fade, which would otherwise start a second fade
    // and a second sound.
    isInputEnabled_ = false;
    audioController_->PlayUISound(Is(Reward::Gold) ? getGoldSound_ : getCrystalsSound_);
    engine::tweenAlpha(data_->MapCurrencyRewardAnim->CanvasGroup(), 0, FADE_DURATION)
        .unscaled(TimeController::DevIgnoreUITimeScale)
        .onComplete([self = base::Ref(this)] {
          if (self && self->IsOpen()) self->CloseSelf();
        });
  } else if (data_->BoosterDataTile) {
    // Closes at once. The tile stays until the exit animation is over, when the unlock is shown
    // and the tile goes back to the pool.
    CloseSelf();
  }
}

// Forgets the chest without despawning it, unlike the tile and the currency animation, which are
// returned to the pool after the exit animation.
void UIMapRewardScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  if (data_) data_->ChestObject = nullptr;
}

void UIMapRewardScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  wowParticles_->object().setActive(false);
  if (!data_) return;
  // Must be read before data_ is reset, since Is() answers false from then on and a chest would be
  // reported to the queue like the other rewards.
  const bool isChest = Is(Reward::Chest);
  if (data_->BoosterDataTile) {
    UIWorldMapDetailsScreen* details = uiInstance_->Screens().Get<UIWorldMapDetailsScreen>();
    // The unlock is animated just when the details screen is on top. The tile is despawned either
    // way.
    if (Manager()->IsScreenOnTop(details)) details->AnimateSingleBoosterUnlock(data_->MapReward->booster);
    PoolManager::Despawn(data_->BoosterDataTile->object());
  }
  if (data_->MapCurrencyRewardAnim) PoolManager::Despawn(data_->MapCurrencyRewardAnim->object());
  // Cleared before the queue is told, so that whatever follows from that call does not meet the
  // old reward or its despawned objects.
  data_.reset();
  if (!isChest) UIMapRewardQueue::OnMapRewardAnimationCompleted();
  Map* map = Map::GetMap();
  // Refreshes the selected island; without a map or a selection there is nothing to reload.
  if (map && map->SelectedMapObject()) map->ReloadIslandState(map->SelectedMapObject());
}

}  // namespace KTV
