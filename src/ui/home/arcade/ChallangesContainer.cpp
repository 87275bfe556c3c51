#include "ui/home/arcade/ChallangesContainer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinderInterface.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/levels/modes/LevelObjectiveBase.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

void describe(engine::Type<ChallangesContainer>& type) {
  using T = ChallangesContainer;
  type.field("totalChallangesCount", &T::totalChallangesCount_).required();
  type.field("currentChallangeCountText", &T::currentChallangeCountText_).required();
  type.field("levelObjectiveText", &T::levelObjectiveText_).required();
  type.field("cardRewardsContainer", &T::cardRewardsContainer_).required();
  type.field("equipmentPlaceholder", &T::equipmentPlaceholder_).required();
  type.field("playButton", &T::playButton_).required();
  type.field("lockedText", &T::lockedText_).required();
  type.field("lockedTextStr", &T::lockedTextStr_);
  type.field("dataCanvasGroup", &T::dataCanvasGroup_).required();
  type.field("completedCanvasGroup", &T::completedCanvasGroup_).required();
}
static engine::Registered<ChallangesContainer> registered;

static kvlib::ICard* CardOf(const std::string& id) { return kvlib::GCore::get().getInventory().getCardById(id); }

static void Show(engine::CanvasGroup& group, bool isShown) {
  group.setAlpha(isShown ? 1 : 0);
  group.setInteractable(isShown);
}

void ChallangesContainer::OnScreenEnter(int currentIx, int challengesCount, const LevelObjectiveBase* objective,
                                        kvlib::LevelBinderInterface& binder) {
  Show(*dataCanvasGroup_, !binder.isComplete());
  Show(*completedCanvasGroup_, binder.isComplete());
  if (binder.isComplete()) return;
  totalChallangesCount_->format("{0}", challengesCount);
  currentChallangeCountText_->format("{0}", currentIx + 1);
  if (objective) ShowObjective(*objective);
  if (kvlib::LevelBinderInterface* unlocker = binder.isLocked() ? binder.getUnlockerLevel() : nullptr) {
    const World* world = LevelController::Instance()->GetWorldById(unlocker->getWorldId());
    lockedText_->setText(lockedTextStr_.format(world->DisplayActName().get(), unlocker->getTotalIndex() + 1));
  }
  lockedText_->object().setActive(binder.isLocked());
  playButton_->object().setActive(!binder.isLocked());
}

void ChallangesContainer::ShowObjective(const LevelObjectiveBase& objective) {
  levelObjectiveText_->setText(objective.ObjectiveDescriptionText());
  for (const kvlib::ICardMeta& reward : objective.GetLevelObjectiveRewards()) {
    kvlib::ICard& card = reward.card();
    rewardCards_.push_back(&uICardSpawner_->SpawnCard(card.getRarity(), cardRewardsContainer_->object(), true));
    rewardCards_.back()->InitalizeForOffer(card, reward.getCount(), false);
  }
  if (objective.Weapon()) WeaponCard = ShowEquipment(objective.Weapon()->getId());
  if (objective.Gear()) GearCard = ShowEquipment(objective.Gear()->getId());
  if (objective.InGameGear()) InGameGearCard = ShowEquipment(objective.InGameGear()->getId());
}

CardAccessTile* ChallangesContainer::ShowEquipment(const std::string& cardId) {
  kvlib::ICard& card = *CardOf(cardId);
  CardAccessTile& tile = uICardSpawner_->SpawnChallengeCard(card.getRarity(), equipmentPlaceholder_->object(), true);
  tile.InitalizeForChallenge(card, true, false);
  return &tile;
}

void ChallangesContainer::OnScreenExit() {
  for (CardAccessTile* tile : std::exchange(rewardCards_, {})) uICardSpawner_->DespawnCard(tile);
  for (CardAccessTile** held : {&WeaponCard, &GearCard, &InGameGearCard}) {
    CardAccessTile* tile = std::exchange(*held, nullptr);
    if (tile) tile->CanvasGroup().setAlpha(1);
    uICardSpawner_->DespawnCard(tile);
  }
}

void ChallangesContainer::ReloadCards() {
  for (CardAccessTile* tile : {WeaponCard, GearCard, InGameGearCard}) {
    if (tile) tile->InitalizeForChallenge(*tile->CardInfo, true, false);
  }
}

}  // namespace KTV
