#include "ui/chests_cards/cards/CardDataTile.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<CardDataTile>& type) {
  type.field("canvasGroup", &CardDataTile::canvasGroup_).fromOwnObject().required();
}
static engine::Registered<CardDataTile> registered;

void CardDataTile::PrepareForOpenAnimation(float duration) {
  engine::tweenAlpha(*canvasGroup_, 1, duration).from(0.8f).unscaled(TimeController::DevIgnoreUITimeScale);
}

}  // namespace KTV
