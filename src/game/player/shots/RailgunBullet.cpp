/*
 * Deals all hits of a shot in the moment of its spawn and then just fades a line until it
 * despawns. The line's look is stored once in onCreate, and showFade works from these stored
 * values. Shoot therefore begins with showFade(0), which undoes the fade of the previous use.
 */
#include "game/player/shots/RailgunBullet.h"

#include "engine/core/Type.h"
#include "engine/render/Line.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/TempBuffers.h"

namespace KTV {

void describe(engine::Type<RailgunBullet>& type) {
  using T = RailgunBullet;
  type.base<Bullet>();
  type.field("range", &T::range_);
  type.field("fadeDuration", &T::fadeDuration_);
  type.field("lineRendererFadedWidthMultiplier", &T::lineRendererFadedWidthMultiplier_);
  type.field("penetrationCount", &T::penetrationCount_);
  type.field("railLineRenderer", &T::railLineRenderer_).fromChildren().required();
}
static engine::Registered<RailgunBullet> registered;

void RailgunBullet::onCreate() {
  startColor_ = railLineRenderer_->startColor();
  endColor_ = railLineRenderer_->endColor();
  lineRendererWidth_ = railLineRenderer_->widthFactor();
  railLineRenderer_->setPoint(0, {DISTANCE_TO_ACTUAL_FIRE_POINT, 0, 0});
}

void RailgunBullet::OnSpawn() {
  Bullet::OnSpawn();
  Shoot();
}

void RailgunBullet::OnDespawn() {
  Bullet::OnDespawn();
  // Targets remembered from this shot would be passed over by the next one.
  path_.clear();
  fadeLineRendererTweener_.kill();
}

void RailgunBullet::Shoot() {
  showFade(0);
  railLineRenderer_->setPoint(1, {range_, 0, 0});
  {
    TempRayHits buffer;
    const auto met = buffer.cast(object().worldPosition().xy(), object().right().xy(), range_, collisionLayerMask_);
    path_.aimAtSupportEquipment(met, *interactablesInfo_);
    // The result is not needed: the line is drawn over the full range even if a target stopped the
    // shot.
    path_.strike(*this, met, *interactablesInfo_, penetrationCount_);
  }
  // OnDespawn has then run already, and a fade started now would escape its kill.
  if (!isActive()) return;  // a hit has ended the level or the like
  fadeLineRendererTweener_ =
      engine::tweenValue<float>(0, 1, fadeDuration_, [this](float t) { showFade(t); }).owner(*this).onComplete([this] {
        PoolManager::Despawn(object());
      });
}

void RailgunBullet::showFade(float t) {
  railLineRenderer_->setColors(lerp(startColor_, startColor_.withAlpha(0), t),
                               lerp(endColor_, endColor_.withAlpha(0), t));
  // With a multiplier of 1.5, the line is 1.25 times its stored width halfway through.
  railLineRenderer_->setWidthFactor(lineRendererWidth_ * engine::lerp(1, lineRendererFadedWidthMultiplier_, t));
}

}  // namespace KTV
