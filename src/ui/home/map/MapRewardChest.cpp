/*
 * Shows a chest reward by a small chest object spawned below chestParent_.
 */
#include "ui/home/map/MapRewardChest.h"

#include "GCore/core/LevelCompletedMapReward.h"
#include "GCore/economy/Chest.h"
#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

void describe(engine::Type<MapRewardChest>& type) {
  type.base<MapReward>();
  type.field("chestParent", &MapRewardChest::chestParent_).required();
}
static engine::Registered<MapRewardChest> registered;

void MapRewardChest::Initalize(Reward mapReward) {
  MapReward::Initalize(std::move(mapReward));
  // Spawned only once: when this reward is used again, the same chest object is filled with the
  // next chest.
  if (!uiChestObject_) uiChestObject_ = uiChestSpawner_->Spawn(*chestParent_, MAP_CHEST_SCALE);
  uiChestObject_->Initalize(GCoreMapReward()->getChest().get());
  // Button and click area are both turned off, so the chest doesn't react to taps.
  uiChestObject_->TweenButton()->setInteractable(false);
  uiChestObject_->ClickArea()->setActive(false);
}

}  // namespace KTV
