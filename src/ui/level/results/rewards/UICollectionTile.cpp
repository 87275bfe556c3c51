/*
 * Plays the arrival of a thing at its tile with two sequences started together. One shows, bounces
 * and hides the tile, the other flies and shrinks the thing, and they share FLIGHT so that the
 * bounce begins on landing.
 */
#include "ui/level/results/rewards/UICollectionTile.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float FLIGHT = 0.4f, FADE = 0.15f, REST = 0.35f, BOUNCE = 0.1f;
constexpr float LANDING_SCALE = 0.15f, BOUNCE_SCALE = 1.2f;

void describe(engine::Type<UICollectionTile>& type) {
  using T = UICollectionTile;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("takenSound", &T::takenSound_);
}
static engine::Registered<UICollectionTile> registered;

void UICollectionTile::Take(engine::Object& thing, Action takenCB) {
  const bool isUnscaled = TimeController::DevIgnoreUITimeScale;
  // The tile is visible at 0.15 seconds, swells from 0.4 to 0.5, is back at 0.6, rests until 0.95
  // and is gone at 1.1.
  engine::sequence()
      .append(engine::tweenAlpha(*canvasGroup_, 1, FADE))
      .insert(FLIGHT, engine::tweenScale(object(), BOUNCE_SCALE, BOUNCE))
      .append(engine::tweenScale(object(), 1, BOUNCE))
      .interval(REST)
      .append(engine::tweenAlpha(*canvasGroup_, 0, FADE))
      .owner(*this)
      .unscaled(isUnscaled);
  // Remembered before the flight so that the thing can be put back afterwards. LANDING_SCALE
  // multiplies its own scale: 2 shrinks to 0.3.
  const engine::Vec3 place = thing.position(), scale = thing.scale();
  engine::sequence()
      .append(engine::tweenWorldPosition(thing, object().worldPosition(), FLIGHT).ease(engine::Ease::InQuad))
      .join(engine::tweenScale(thing, scale * LANDING_SCALE, FLIGHT).ease(engine::Ease::InQuad))
      .owner(thing)
      .unscaled(isUnscaled)
      .onComplete([this, &thing, place, scale, takenCB = std::move(takenCB)] {
        thing.setPosition(place);
        thing.setScale(scale);
        audioController_->PlayUISound(takenSound_);
        // Comes last, so the caller finds the thing already restored.
        takenCB();
      });
}

}  // namespace KTV
