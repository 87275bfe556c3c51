/*
 * Shows a sprite at once, holds it briefly, fades it out and switches its object off. The extended
 * flash replaces a plain one and can't be interrupted by either.
 */
#include "game/framework/effects/SpriteFlasher.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"

namespace KTV {

void describe(engine::Type<SpriteFlasher>& type) {
  type.field("duration", &SpriteFlasher::duration_);
  type.field("extendedDuration", &SpriteFlasher::extendedDuration_);
  type.field("newFlashAlphaThreshold", &SpriteFlasher::newFlashAlphaThreshold_);
  type.field("spriteRenderer", &SpriteFlasher::spriteRenderer_).fromOwnObject().required();
}
static engine::Registered<SpriteFlasher> registered;

constexpr float FADE_DELAY = 0.1f;

void SpriteFlasher::onCreate() {
  spriteRenderer_->setColor({1, 1, 1, 0});
  spriteRenderer_->object().setActive(false);
}

void SpriteFlasher::Flash() {
  // A plain flash restarts only once the last has faded to the threshold, so rapid hits don't hold
  // the picture on.
  if (extendedFlashTweener_ || (flashTweener_ && spriteRenderer_->alpha() > newFlashAlphaThreshold_)) return;
  flashTweener_.kill();
  flashTweener_ = flash(duration_);
}

void SpriteFlasher::ExtendedFlash() {
  if (extendedFlashTweener_) return;
  // A plain flash left running would fade the same sprite and switch it off midway through the
  // long one.
  flashTweener_.kill();
  extendedFlashTweener_ = flash(extendedDuration_);
}

engine::Tween SpriteFlasher::flash(float duration) {
  spriteRenderer_->object().setActive(true);
  spriteRenderer_->setColor({});
  return engine::tweenAlpha(*spriteRenderer_, 0, duration).delay(FADE_DELAY).onComplete([this] {
    spriteRenderer_->object().setActive(false);
  });
}

}  // namespace KTV
