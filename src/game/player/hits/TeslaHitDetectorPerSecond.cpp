/*
 * Adds electric lines to the chained hits of the base class, one for each struck owner and not for
 * each part of it. Starting and ending a chain run the base version first and then bring the bolts
 * in line with its list. The lines are redrawn each frame from the player's attack position or a
 * random place near the target.
 */
#include "game/player/hits/TeslaHitDetectorPerSecond.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/effects/ElectricLineRenderer.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<TeslaHitDetectorPerSecond>& type) {
  type.base<MeleeHitDetectorPerSecond>();
  type.field("useRandomGroundFirePositions", &TeslaHitDetectorPerSecond::useRandomGroundFirePositions_);
  type.field("electricLineRendererPrefab", &TeslaHitDetectorPerSecond::electricLineRendererPrefab_).required();
}
static engine::Registered<TeslaHitDetectorPerSecond> registered;

void TeslaHitDetectorPerSecond::StartChainHit(IByPlayerChainHittable& hittable, engine::Collider& collider) {
  MeleeHitDetectorPerSecond::StartChainHit(hittable, collider);
  // The base may have refused the target, which then gets no bolt. The size already includes the
  // new chain and counts parts, not bolts: the 10th still passes, while the 11th is hit without a
  // line.
  if (allChained().size() > MAX_LINE_RENDERERS || !chained(hittable)) return;
  engine::Object& owner = hittable.OwnerObject();
  auto bolt = std::find_if(bolts_.begin(), bolts_.end(), [&](const Bolt& each) { return each.owner == &owner; });
  if (bolt == bolts_.end()) {
    ElectricLineRenderer& renderer = PoolManager::Spawn(*electricLineRendererPrefab_, object().worldPosition());
    bolt = bolts_.insert(bolt, Bolt{&owner, engine::LifeRef<ElectricLineRenderer>(&renderer), {}});
  }
  // A second collider of a chained target gets this far too, because its chain exists. Listing the
  // part twice would make drawBolts pick it more often.
  if (std::find(bolt->hittables.begin(), bolt->hittables.end(), &hittable) == bolt->hittables.end()) {
    bolt->hittables.emplace_back(&hittable);
  }
}

void TeslaHitDetectorPerSecond::EndChainHit(IByPlayerChainHittable& hittable) {
  MeleeHitDetectorPerSecond::EndChainHit(hittable);
  const engine::Object& owner = hittable.OwnerObject();
  auto bolt = std::find_if(bolts_.begin(), bolts_.end(), [&](const Bolt& each) { return each.owner == &owner; });
  if (bolt == bolts_.end()) return;
  std::erase(bolt->hittables, base::Ref<IByPlayerChainHittable>(&hittable));
  // The line is shared by the owner's parts and goes with the last of them. Thus a bolt that stays
  // has at least one entry for the random pick in drawBolts.
  if (!bolt->hittables.empty()) return;
  if (bolt->renderer) bolt->renderer->StopAndDespawn();
  bolts_.erase(bolt);
}

void TeslaHitDetectorPerSecond::onFrame() {
  // Drawn before the base looks at the game state, so the lines are also updated outside of
  // gameplay.
  drawBolts();
  MeleeHitDetectorPerSecond::onFrame();
}

void TeslaHitDetectorPerSecond::drawBolts() {
  if (bolts_.empty()) return;
  Vec2 start = PlayerStats::Instance()->GetForwardAttackPosition(0).xy();
  for (Bolt& bolt : bolts_) {
    // A new pick in each frame makes the line jump between the parts of one owner.
    const IByPlayerChainHittable* hittable = RandomUtils::GetRandomElement(bolt.hittables).get();
    const Chained* chain = hittable ? chained(*hittable) : nullptr;
    if (!chain || !chain->collider || !bolt.renderer) continue;
    const engine::Rect& bounds = chain->collider->bounds();
    // The point of the bounds nearest to the start: with bounds from 3 to 5, a start at 1 ends at
    // 3, and a start at 4 ends at 4.
    const Vec2 end{std::clamp(start.x, bounds.min().x, bounds.max().x),
                   std::clamp(start.y, bounds.min().y, bounds.max().y)};
    if (useRandomGroundFirePositions_) {
      start.x = base::sharedRandom().range(end.x - RANDOM_GROUND_FIRE_POSITION_OFFSET_X,
                                           end.x + RANDOM_GROUND_FIRE_POSITION_OFFSET_X);
      start.y = base::sharedRandom().range(-RANDOM_GROUND_FIRE_POSITION_OFFSET_Y, 0.0f);
    }
    bolt.renderer->UpdateLine(start, end);
  }
}

}  // namespace KTV
