/*
 * Runs a pooled health bar that stays hidden until its enemy is hurt. UpdateHealth fades the bar
 * in, slides the fill to the new share and arranges the fade-out; an emptied bar returns itself to
 * the pool. Two tweens carry this, one for fill and one for alpha, and each new update replaces
 * both. While visible, the bar is moved to its enemy's place every late frame.
 */
#include "ui/level/EnemyHealthBar.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<EnemyHealthBar>& type) {
  using T = EnemyHealthBar;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("graphics", &T::graphics_).required();
  type.field("bgrImage", &T::bgrImage_).required();
  type.field("fillImage", &T::fillImage_).required();
}
static engine::Registered<EnemyHealthBar> registered;

void EnemyHealthBar::OnSpawn() { ToggleHealthBar(false); }

// The tweens go first, as their callbacks would otherwise hide or despawn an object that the pool
// may have handed out again. The enemy is told only if it still exists.
void EnemyHealthBar::OnDespawn() {
  fillTweener_.kill();
  fadeTweener_.kill();
  if (EnemyAsset* enemy = attachedEnemyAsset_.get()) enemy->OnHealthBarDespawn();
  attachedEnemyAsset_ = {};
  parentUiRect_ = nullptr;
}

void EnemyHealthBar::SetParentUiRect(engine::UiRect& parent) {
  object().setParent(&parent.object(), false);
  parentUiRect_ = &parent;
}

void EnemyHealthBar::Initialize(EnemyAsset& enemyAsset, float maxHealth) {
  attachedEnemyAsset_ = &enemyAsset;
  maxHealth_ = maxHealth;
  fillImage_->setFillAmount(1);
  RepositionHealthBar();
  ToggleHealthBar(false);
}

void EnemyHealthBar::UpdateHealth(float health) {
  if (!graphics_->isActiveSelf()) {
    // An enemy that dies at the first blow gets no bar at all.
    if (health == 0) return;
    ToggleHealthBar(true);
  }
  // Also cancels a pending fade-out, so a bar under steady fire stays visible.
  fillTweener_.kill();
  fadeTweener_.kill();
  // A bar that is not yet opaque finishes fading in before the wait to hide begins; an opaque one
  // just starts that wait again.
  if (canvasGroup_->alpha() < 1) {
    fadeTweener_ = engine::tweenAlpha(*canvasGroup_, 1, FADE_DURATION)
                       .unscaled(TimeController::DevIgnoreUITimeScale)
                       .onComplete([this] { ScheduleHideHealthBar(); });
  } else {
    ScheduleHideHealthBar();
  }
  // Overkill is cut to 0, which also lets the callback below compare with 0 exactly. With 30 left
  // of 120 the fill goes to 0.25; a maximum of 0 gives an empty bar instead of a division by zero.
  const float left = std::max(health, 0.0f);
  fillTweener_ = engine::tween(*fillImage_, &engine::Image::fillAmount, &engine::Image::setFillAmount,
                               maxHealth_ > 0 ? left / maxHealth_ : 0, UPDATE_DURATION)
                     .unscaled(TimeController::DevIgnoreUITimeScale)
                     .onComplete([this, left] {
                       // Waits for the fill to run empty, so the last loss is still seen.
                       if (left == 0) PoolManager::Despawn(object());
                     });
}

// From full alpha the bar is gone after 2 + 0.1 seconds, unless another update comes first.
void EnemyHealthBar::ScheduleHideHealthBar() {
  fadeTweener_.kill();
  fadeTweener_ = engine::tweenAlpha(*canvasGroup_, 0, FADE_DURATION)
                     .delay(FADEOUT_DELAY)
                     .unscaled(TimeController::DevIgnoreUITimeScale)
                     .onComplete([this] { ToggleHealthBar(false); });
}

void EnemyHealthBar::onLateFrame() { RepositionHealthBar(); }

void EnemyHealthBar::RepositionHealthBar() {
  const EnemyAsset* enemy = attachedEnemyAsset_.get();
  engine::UiRect* parent = parentUiRect_.get();
  if (!enemy || !parent || !graphics_->isActiveSelf()) return;
  engine::Vec2 place = cameraStatistics_->WorldToUIScreenPosition(enemy->GetHealthBarWorldPosition(), *parent, false);
  const float barHeight = fillImage_->picture() ? fillImage_->preferredSize(engine::Axis::Vertical) : 0;
  // Keeps the upper edge inside the parent, measured from its centre: with a height of 1080 and a
  // bar of 20, y stops at 540 - 10 = 530.
  place.y = std::min(place.y, parent->height() / 2 - barHeight / 2);
  uiRect_->setAnchoredPosition(place);
}

void EnemyHealthBar::ToggleHealthBar(bool isEnabled) {
  graphics_->setActive(isEnabled);
  // Alpha is 0 when switching on too, which is what makes UpdateHealth choose the fade-in.
  canvasGroup_->setAlpha(0);
}

}  // namespace KTV
