#include "game/framework/effects/FadingLight.h"

#include "engine/core/Type.h"
#include "engine/render/Light.h"
#include "game/framework/EventsController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<FadingLight>& type) {
  type.field("lightToFade", &FadingLight::lightToFade_).fromOwnObject().required();
  type.field("initialLightRange", &FadingLight::initialLightRange_);
}
static engine::Registered<FadingLight> registered;

void FadingLight::onConfigure() { initialLightRange_ = lightToFade_->range(); }

void FadingLight::Fade(float duration, bool despawnOnComplete) {
  fadeOutTweener_.kill();  // its end would show the full light in the middle of this one
  if (duration == 0) {
    lightToFade_->setRange(0);
    if (despawnOnComplete) PoolManager::Despawn(object());
    return;
  }
  lightToFade_->setRange(initialLightRange_);
  fadeOutTweener_ = engine::tween(*lightToFade_, &engine::Light::range, &engine::Light::setRange, 0, duration)
                        .ease(engine::Ease::InOutQuad)
                        .owner(*this)
                        .onComplete([this, despawnOnComplete] {
                          lightToFade_->setRange(initialLightRange_);  // for the next flash
                          if (despawnOnComplete) PoolManager::Despawn(object());
                        });
}

void FadingLight::OnSpawn() {
  EventsController::OnCherenDespawn.add(base::method<&FadingLight::OnCherenDespawn>(this));
}

void FadingLight::OnDespawn() {
  EventsController::OnCherenDespawn.remove(base::method<&FadingLight::OnCherenDespawn>(this));
  if (fadeOutTweener_) lightToFade_->setRange(0);
  fadeOutTweener_.kill();
  follower_.Clear();
}

void FadingLight::OnCherenDespawn() { PoolManager::Despawn(object()); }
void FadingLight::onLateFrame() { follower_.Update(object()); }

}  // namespace KTV
