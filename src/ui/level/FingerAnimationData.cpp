/*
 * Describes the settings of a hint's hand to the engine and works out where the aiming hand
 * slides. The plain type returns its configured end point. The auto-aim type looks for a target,
 * first through the crosshair and then on the closest enemy, and turns the direction from weapon
 * to target into an offset on the HUD.
 */
#include "ui/level/FingerAnimationData.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Image.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/UICrosshair.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<FingerAnimationData>& type) {
  using T = FingerAnimationData;
  type.field("animationDuration", &T::animationDuration);
  type.field("loopAnimationDelay", &T::loopAnimationDelay);
  type.field("midAnimDelay", &T::midAnimDelay);
  type.field("endAnimationDelay", &T::endAnimationDelay);
  type.field("initFadeValue", &T::initFadeValue);
  type.field("endFadeValue", &T::endFadeValue);
  type.field("fadeAnimDuration", &T::fadeAnimDuration);
  type.field("initScaleFactor", &T::initScaleFactor);
  type.field("endScaleFactor", &T::endScaleFactor);
  type.field("initAnchorPos", &T::initAnchorPos);
  type.field("endAnchorPos", &T::endAnchorPos);
  type.field("defaultOffset", &T::defaultOffset);
  type.field("spawnImage", &T::spawnImage);
  type.field("hasDescText", &T::hasDescText);
  type.field("descText", &T::descText);
}
// Adds no fields of its own; the settings are those of the base type.
void describe(engine::Type<AutoAimFingerAnimationData>& type) { type.base<FingerAnimationData>(); }
static engine::Registered<FingerAnimationData> registered;
static engine::Registered<AutoAimFingerAnimationData> registeredAutoAim;

namespace {

// Looks for the core only when there is no list of heads at all; a list whose heads are all
// disabled gives null. The first enabled part decides, and the caller has to handle null.
const engine::Collider* targetOn(const EnemyAsset& enemy) {
  const EnemyController* controller = enemy.AttachedEnemyController();
  if (!controller) return nullptr;
  const std::vector<EnemyBodyPart*>* parts = controller->GetEnemyBodyPartsByType(InteractableType::EnemyHead);
  if (!parts) parts = controller->GetEnemyBodyPartsByType(InteractableType::EnemyCore);
  if (!parts) return nullptr;
  for (const EnemyBodyPart* part : *parts) {
    if (part->isEnabled()) return part->GetRandomEnabledCollider();
  }
  return nullptr;
}

}  // namespace

engine::Vec2 AutoAimFingerAnimationData::GetEndAnchorPos() const {
  const PlayerStats& player = *PlayerStats::Instance();
  const WeaponBase* weapon = player.Inventory()->CurrentWeapon();
  const engine::Vec2 place = player.PlayerTransform()->worldPosition().xy();
  // Without a weapon in hand the direction is measured from the player's own position.
  const engine::Vec2 origin = weapon ? weapon->WeaponAimPoint() : place;
  const UICrosshair* crosshair = uiMessageControllerAccess_->Instance()->Crosshair();
  engine::Vec2 target;
  // What the crosshair follows takes precedence, so the hand and the crosshair point the same way.
  if (crosshair && crosshair->FollowObject()) {
    target = (crosshair->FollowObject()->worldPosition() + crosshair->FollowOffset()).xy();
  } else {
    const EnemyAsset* enemy = spawnedEnemiesInfo_->GetClosestEnemy(place.x, true);
    const engine::Collider* collider = enemy ? targetOn(*enemy) : nullptr;
    // With nothing to aim at, the hand falls back to the configured end point.
    if (!collider) return endAnchorPos;
    target = collider->bounds().centre();
  }
  // Only the direction survives, not the distance in the world: from (2, 1) to (5, 5) is (3, 4),
  // normalised (0.6, 0.8), which with an offset of 220 gives (132, 176).
  return (target - origin).normalized() * defaultOffset;
}

}  // namespace KTV
