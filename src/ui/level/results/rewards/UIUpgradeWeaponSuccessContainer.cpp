/*
 * Presents an upgraded weapon card with its level. Initialize spawns the card and writes the
 * level, then ShowResultAnimation lets card and text rise one after the other and ends with a
 * bounce and particles. OnScreenExit gives the card back and may come at any point, even during
 * the rise.
 */
#include "ui/level/results/rewards/UIUpgradeWeaponSuccessContainer.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"

namespace KTV {

constexpr float RISE_DURATION = 0.3f, TEXT_DELAY = 0.15f;

void describe(engine::Type<UIUpgradeWeaponSuccessContainer>& type) {
  using T = UIUpgradeWeaponSuccessContainer;
  type.field("cardContainer", &T::cardContainer_).required();
  type.field("textContainer", &T::textContainer_).required();
  type.field("levelTextContainer", &T::levelTextContainer_).required();
  type.field("cardCanvasGroup", &T::cardCanvasGroup_).required();
  type.field("textCanvasGroup", &T::textCanvasGroup_).required();
  type.field("upgradeParticleSystem", &T::upgradeParticleSystem_).fromChildren().required();
  type.field("happySound", &T::happySound_);
}
static engine::Registered<UIUpgradeWeaponSuccessContainer> registered;

void UIUpgradeWeaponSuccessContainer::onCreate() { upgradeParticleSystem_->object().setActive(false); }

void UIUpgradeWeaponSuccessContainer::Initialize(kvlib::ICard& card) {
  // Gives back the card of an earlier call before a new one takes its place.
  OnScreenExit();
  cardAccessTile_ = &uICardSpawner_->SpawnCard(card.getRarity(), cardContainer_->object(), false);
  cardAccessTile_->InitalizeForDailyGift(card);
  // Read once, so the card has to have its new level by now.
  levelTextContainer_->setText(std::to_string(card.getLevel()));
}

void UIUpgradeWeaponSuccessContainer::Rise(const engine::Sequence& sequence, float at, engine::UiRect& rect,
                                           engine::CanvasGroup& group) {
  // The present place is the goal: with y at 40 the rect jumps to 40 - 85 = -45 and rises to 40
  // again. So it must be at rest when this is called, or a halfway place would become the goal.
  const engine::Vec2 place = rect.anchoredPosition();
  rect.setAnchoredPosition({place.x, place.y + OFFSET_Y});
  group.setAlpha(0);
  sequence.insert(at, engine::tween(rect, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition,
                                    place, RISE_DURATION));
  sequence.insert(at, engine::tweenAlpha(group, 1, RISE_DURATION).ease(engine::Ease::Linear));
}

void UIUpgradeWeaponSuccessContainer::ShowResultAnimation(Action completeCB) {
  audioController_->PlayUISound(happySound_);
  const engine::Sequence sequence = engine::sequence();
  Rise(sequence, 0, *cardContainer_, *cardCanvasGroup_);
  // The text starts 0.15 s after the card, so the whole takes 0.15 + 0.3 = 0.45 s.
  Rise(sequence, TEXT_DELAY, *textContainer_, *textCanvasGroup_);
  sequence.owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, completeCB = std::move(completeCB)] {
        // OnScreenExit may have taken the card during the rise. The callback belongs to the
        // bounce, so it isn't called in that case.
        if (cardAccessTile_) cardAccessTile_->AnimateBounce({}, completeCB);
        upgradeParticleSystem_->object().setActive(true);
        upgradeParticleSystem_->play();
      });
}

void UIUpgradeWeaponSuccessContainer::OnScreenExit() {
  // Cleared in the same step, so the end of a running rise sees that the card is gone.
  uICardSpawner_->DespawnCard(std::exchange(cardAccessTile_, nullptr));
}

}  // namespace KTV
