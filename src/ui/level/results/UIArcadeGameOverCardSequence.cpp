#include "ui/level/results/UIArcadeGameOverCardSequence.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Type<UIArcadeGameOverCardSequence>& type) {
  using T = UIArcadeGameOverCardSequence;
  type.field("cardContainer", &T::cardContainer_).required();
  type.field("cardCanvasGroup", &T::cardCanvasGroup_).fromOwnObject().required();
  type.field("cardSuccessAnimation", &T::cardSuccessAnimation_);
}
static engine::Registered<UIArcadeGameOverCardSequence> registered;

void UIArcadeGameOverCardSequence::InitalizeWithCardMetas(std::vector<kvlib::ICardMeta> cardMetas, Action completeCB) {
  cardMetas_ = std::move(cardMetas);
  completeCB_ = std::move(completeCB);
  cardsShown_ = 0;
  cardCanvasGroup_->setAlpha(0);
  ShowNextCard(true);
}

void UIArcadeGameOverCardSequence::ShowNextCard(bool isInital) {
  if (sequence_.running()) return;
  if (cardsShown_ == cardMetas_.size()) {
    cardMetas_.clear();
    cardsShown_ = 0;
    if (const Action complete = std::exchange(completeCB_, nullptr)) complete();
    return;
  }
  audioController_->PlayUISound(cardSuccessAnimation_);
  sequence_ = engine::sequence();
  if (!isInital) sequence_.append(engine::tweenAlpha(*cardCanvasGroup_, 0, FADE_DURATION));
  sequence_.call([this, meta = cardMetas_[cardsShown_++]] {
    OnExitScreen();
    cardAccessTile_ = &uiCardSpawner_->SpawnCard(meta.card().getRarity(), cardContainer_->object(), false);
    cardAccessTile_->InitalizeForOffer(meta.card(), meta.getCount(), true);
    cardAccessTile_->AnimateBounce();
  });
  sequence_.append(engine::tweenAlpha(*cardCanvasGroup_, 1, FADE_DURATION));
  sequence_.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIArcadeGameOverCardSequence::OnExitScreen() {
  uiCardSpawner_->DespawnCard(std::exchange(cardAccessTile_, nullptr));
}

}  // namespace KTV
