/*
 * Shows a currency reward by its amount.
 */
#include "ui/home/map/MapRewardCurrency.h"

#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<MapRewardCurrency>& type) { type.base<MapReward>(); }
static engine::Registered<MapRewardCurrency> registered;

void MapRewardCurrency::Initalize(Reward mapReward) {
  MapReward::Initalize(std::move(mapReward));
  // A count of 50 reads "+50". As the label is no longer empty, onStart leaves it alone.
  rewardText_->format("+{0}", GCoreMapReward()->count);
}

}  // namespace KTV
