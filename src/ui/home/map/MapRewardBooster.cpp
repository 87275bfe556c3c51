/*
 * Shows a booster reward by the map picture that belongs to the booster's id.
 */
#include "ui/home/map/MapRewardBooster.h"

#include "GCore/core/ICard.h"
#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "ui/chests_cards/cards/CardTileInfo.h"

namespace KTV {

void describe(engine::Type<MapRewardBooster>& type) { type.base<MapReward>(); }
static engine::Registered<MapRewardBooster> registered;

void MapRewardBooster::Initalize(Reward mapReward) {
  // The base goes first, since GCoreMapReward() reads what it stores.
  MapReward::Initalize(std::move(mapReward));
  rewardImage_->setPicture(cardTileInfo_->GetBoosterMapSprite(GCoreMapReward()->booster->getId()));
  // After the new picture, whose size it takes.
  rewardImage_->setNativeSize();
}

}  // namespace KTV
