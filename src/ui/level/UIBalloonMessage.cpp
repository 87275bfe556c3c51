/*
 * Fades a pooled speech balloon in with its text and out again, then hands it back to the pool.
 * Showing and hiding share one tween, so a later call replaces the fade under way.
 */
#include "ui/level/UIBalloonMessage.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<UIBalloonMessage>& type) {
  type.field("panelUiRect", &UIBalloonMessage::panelUiRect_).fromOwnObject();
  type.field("panelCanvasGroup", &UIBalloonMessage::panelCanvasGroup_).fromOwnObject().required();
  type.field("balloonText", &UIBalloonMessage::balloonText_).fromChildren().required();
}
static engine::Registered<UIBalloonMessage> registered;

void UIBalloonMessage::ShowAtPlace(engine::LocalText text) {
  object().setPosition({});
  balloonText_->setText(std::move(text));
  FadeBalloon(true, {});
}

void UIBalloonMessage::Hide(Action action) { FadeBalloon(false, std::move(action)); }

void UIBalloonMessage::FadeBalloon(bool show, Action action) {
  // A fade that replaces another goes on from the alpha reached so far; only without one does it
  // begin at the opposite end.
  if (!fadeTween_) panelCanvasGroup_->setAlpha(show ? 0 : 1);
  fadeTween_.kill();
  fadeTween_ = engine::tweenAlpha(*panelCanvasGroup_, show ? 1 : 0, FADE_TIME);
  fadeTween_.unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this, show, action = std::move(action)] {
    if (action) action();
    // The callback comes first, while the balloon is still out of the pool.
    if (!show) PoolManager::Despawn(object());
  });
}

}  // namespace KTV
