/*
 * Fades a dark, touch-blocking layer in and out behind popups. Show picks one of two images,
 * depending on whether a chest is being opened; Hide clears whichever are enabled, as the chest
 * screen may have come or gone in between. Both go through Fade, which ends the layer's earlier
 * tweens first.
 */
#include "ui/framework/UIOverallTimmer.h"

#include "engine/core/Type.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<UIOverallTimmer>& type) {
  using T = UIOverallTimmer;
  type.field("dimImage", &T::dimImage_).fromOwnObject().required();
  type.field("overChestImage", &T::overChestImage_).required();
}
static engine::Registered<UIOverallTimmer> registered;

void UIOverallTimmer::onCreate() {
  // Read before the colour is cleared below; afterwards it would be 0 and Show would fade to
  // nothing.
  originalAlpha_ = dimImage_->alpha();
  const engine::Color clear = dimImage_->color().withAlpha(0);
  for (engine::Image* layer : {dimImage_, overChestImage_}) {
    layer->setColor(clear);
    layer->setTouchable(false);
  }
  dimImage_->setEnabled(false);
}

void UIOverallTimmer::Show(float duration) {
  const ScreenManagerBase* manager = uIInstanceMain_->Manager();
  const bool isChestOpening = manager && manager->IsScreenOpen(uIInstanceMain_->Screens().Get<UIOpenChestScreen>());
  engine::Image& layer = isChestOpening ? *overChestImage_ : *dimImage_;
  layer.setEnabled(true);
  layer.setTouchable(true);
  Fade(layer, originalAlpha_, duration);
}

void UIOverallTimmer::Hide(float duration) {
  for (engine::Image* layer : {dimImage_, overChestImage_}) {
    if (!layer->isEnabled()) continue;
    // Touches pass again at once, while the darkness still fades; the image is disabled only at
    // the end, or it would vanish abruptly.
    layer->setTouchable(false);
    Fade(*layer, 0, duration).onComplete([layer] { layer->setEnabled(false); });
  }
}

engine::Tween UIOverallTimmer::Fade(engine::Image& layer, float alpha, float duration) {
  // Without this, a Show during a Hide would leave two tweens pulling at the same alpha.
  engine::Tweens::killAll(layer);
  return engine::tweenAlpha(layer, alpha, duration).unscaled(TimeController::DevIgnoreUITimeScale);
}

}  // namespace KTV
