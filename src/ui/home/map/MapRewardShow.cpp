/*
 * Lays the first-win rewards of an island's levels in their places and later sends those of won
 * levels to the hero. Show clears the old ones and fills the two maps in MapObjectLevels; Collect
 * looks there for what to send, so it needs a Show before it. A collected reward stays in the
 * maps, faded out, until the next Clear gives it back to the pool.
 */
#include "ui/home/map/MapRewardShow.h"

#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapObjectLevels.h"
#include "ui/home/map/MapReward.h"

namespace KTV {

constexpr float WAY_DURATION = 0.6f, SIZE_AT_HERO = 0.3f, HERO_CHEST = 160;

void describe(engine::Type<MapRewardShow>& type) {
  using T = MapRewardShow;
  type.field("levels", &T::levels_).fromOwnObject().required();
  type.field("hero", &T::hero_).required();
  type.field("collectSound", &T::collectSound_);
}
static engine::Registered<MapRewardShow> registered;

bool MapRewardShow::IsFreshlyWon(const World& world, int levelIx) {
  const size_t next = static_cast<size_t>(levelIx) + 1;
  // The last level has no next one to judge by, so it never counts as freshly won: of 8 levels,
  // index 7 gives next = 8.
  if (next >= world.Levels().size()) return false;
  const std::vector<kvlib::LevelBinderInterface*> unseen = world.UnseenLevels();
  // A win is fresh as long as the level after it is still unseen. Once the levels are marked as
  // seen, the reward no longer appears.
  return std::ranges::find(unseen, world.Levels()[next]->LevelBinderInterface()) != unseen.end();
}

void MapRewardShow::Show() {
  Clear();
  const World* world = levels_->World();
  for (const MapObjectLevels::MapRewardInfo& each : levels_->MapRewards()) {
    const Level& level = *world->Levels().at(static_cast<size_t>(each.levelIx));
    // Levels not yet won show what they will bring. Freshly won ones are laid out too, or Collect
    // would have nothing to send.
    const bool isThere = !level.IsComplete() || IsFreshlyWon(*world, each.levelIx);
    const MapReward::Reward reward =
        isThere ? kvlib::LevelCompletedMapReward::ofFirstWin(*level.LevelBinderInterface()) : nullptr;
    // Without a reward the place is hidden as well, and shown again should one come later.
    each.mapRewardPlaceholder->object().setActive(reward != nullptr);
    if (!reward) continue;
    MapReward& shown =
        PoolManager::Spawn(*Map::GetMap()->GetRewardObjectFromReward(*reward), &each.mapRewardPlaceholder->object());
    // A pooled object may come straight from a flight to the hero, which leaves it at scale 0.3
    // and alpha 0.
    shown.object().setScale(1);
    shown.CanvasGroup()->setAlpha(1);
    shown.Initalize(reward);
    // Both maps point to the same object, so they must be filled and cleared together.
    levels_->RewardsByLevelIx[each.levelIx] = levels_->RewardsByReward[reward.get()] = &shown;
    if (each.shaker) each.shaker->StartShakeAnimation();
  }
}

void MapRewardShow::Clear() {
  // Goes back to the pool before the maps are cleared, as they hold the only pointers kept here.
  for (const auto& [levelIx, reward] : levels_->RewardsByLevelIx) PoolManager::Despawn(reward->object());
  levels_->RewardsByLevelIx.clear();
  levels_->RewardsByReward.clear();
}

void MapRewardShow::Collect() {
  for (const MapObjectLevels::MapRewardInfo& each : levels_->MapRewards()) {
    const auto found = levels_->RewardsByLevelIx.find(each.levelIx);
    if (found == levels_->RewardsByLevelIx.end()) continue;
    // Rewards of levels still to be won stay where they are.
    if (!levels_->World()->Levels().at(static_cast<size_t>(each.levelIx))->IsComplete()) continue;
    if (each.shaker) each.shaker->StopShakeAnimation();
    MapReward& reward = *found->second;
    // The words go first, then the picture pulses for 0.4 s, and only the end of that pulse starts
    // the flight.
    reward.PrepareForZoom();
    reward.AnimateRewardImage([this, &reward] { GoToHero(reward); });
  }
}

void MapRewardShow::GoToHero(MapReward& reward) {
  if (audioController_) audioController_->PlayUISound(collectSound_);
  // Worked out once at the start: the flight doesn't follow a hero that moves meanwhile.
  const engine::Vec3 end = hero_->object().toWorld({0, HERO_CHEST, 0});
  const engine::Sequence way = engine::sequence();
  way.insert(0, engine::tweenWorldPosition(reward.object(), end, WAY_DURATION).ease(engine::Ease::InOutQuad));
  way.insert(0, engine::tweenScale(reward.object(), SIZE_AT_HERO, WAY_DURATION).ease(engine::Ease::InQuad));
  // Fades over the last quarter: begins at 0.45 s, takes 0.15 s and ends with the flight at 0.6 s.
  way.insert(WAY_DURATION * 0.75f, engine::tweenAlpha(*reward.CanvasGroup(), 0, WAY_DURATION * 0.25f));
  way.owner(reward).unscaled(TimeController::DevIgnoreUITimeScale);
}

}  // namespace KTV
