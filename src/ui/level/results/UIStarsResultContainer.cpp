/*
 * Plays the stars of a result on one sequence, which the caller gets back. ResetStars has to come
 * first, since the tweens run from the scale and alpha they find. AnimateStars then gives each
 * star won its sound, shrink and fade at its own start time, and reports once at the end.
 */
#include "ui/level/results/UIStarsResultContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"

namespace KTV {

// With ANIM_DURATION at 0.8 the stars run from 0.3 to 1.1, 1.3 to 2.1 and 2.1 to 2.9, so none
// overlap.
constexpr float STARTS[] = {UIStarsResultContainer::INIT_DELAY, 1.3f, 2.1f}, EMPTY_DURATION = 1, FADE_DURATION = 0.264f;

void describe(engine::Type<ResultStar>& type) {
  type.field("off", &ResultStar::off);
  type.field("on", &ResultStar::on);
  type.field("sound", &ResultStar::sound);
}
void describe(engine::Type<UIStarsResultContainer>& type) {
  type.field("stars", &UIStarsResultContainer::stars_).required();
}
static engine::Registered<UIStarsResultContainer> registered;

void UIStarsResultContainer::ResetStars() {
  for (const ResultStar& star : stars_) {
    star.on->object().setScale(ANIM_START_SCALE);
    star.on->setAlpha(0);
    star.off->object().setScale(1);
  }
}

void UIStarsResultContainer::PrepareStarContainers() {
  for (const ResultStar& star : stars_) star.off->setAlpha(1);
}

engine::Sequence UIStarsResultContainer::AnimateStars(int stars, Action completeCB) {
  engine::Sequence sequence = engine::sequence();
  if (stars == 0) sequence.callAt(EMPTY_DURATION, [this] { PrepareStarContainers(); });
  // A count of 5 still plays only as many stars as exist. STARTS has three entries, so stars_ must
  // not hold more.
  for (int i = 0; i < stars && i < static_cast<int>(stars_.size()); ++i) AnimateStar(sequence, stars_[i], STARTS[i]);
  sequence.onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
  sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
  return sequence;
}

void UIStarsResultContainer::AnimateStar(const engine::Sequence& sequence, const ResultStar& star, float at) {
  star.off->setAlpha(1);
  // The reference points into stars_, so that vector must not change while the sequence runs.
  sequence.callAt(at, [this, &star] {
    if (audioController_ && !star.sound.empty()) audioController_->PlayUISound(star.sound);
  });
  sequence.insert(at, engine::tweenScale(star.on->object(), 1, ANIM_DURATION).ease(engine::Ease::OutBack));
  // The off image goes only after the fade has ended, so no gap shows between the two.
  sequence.insert(at, engine::tweenAlpha(*star.on, 1, FADE_DURATION).ease(engine::Ease::OutBack).onComplete([&star] {
    star.off->setAlpha(0);
  }));
}

}  // namespace KTV
