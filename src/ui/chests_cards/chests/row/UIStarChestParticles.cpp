/*
 * Sends up to three stars to one end point, each on its own mover, and counts the landings to know
 * when the flight is over. Animate sets up the counters and callbacks before the first Send,
 * because OnArrived relies on them.
 */
#include "ui/chests_cards/chests/row/UIStarChestParticles.h"

#include <algorithm>
#include <utility>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"

namespace KTV {

void describe(engine::Type<UIStarChestParticles>& type) {
  using T = UIStarChestParticles;
  type.field("endPosRT", &T::endPosRT_).required();
  type.field("firstStarMover", &T::firstStarMover_).required();
  type.field("secondStarMover", &T::secondStarMover_).required();
  type.field("thirdStarMover", &T::thirdStarMover_).required();
}
static engine::Registered<UIStarChestParticles> registered;

void UIStarChestParticles::Animate(int stars, Action singleStarCompleteCB, Action completeCB,
                                   const std::string& audio) {
  // A call that is refused here drops its callbacks: neither of them is called.
  if (currentlyAnimating_ || stars <= 0) return;
  // The cap keeps later[i - 1] within its two movers. With 5 stars, three fly, at 0, 0.3 and 0.6
  // s, and the third landing completes the flight.
  stars_ = std::min(stars, MOST_STARS);
  pastStars_ = 0;
  onSingleStarCompleteCB_ = std::move(singleStarCompleteCB);
  animCompleteCB_ = std::move(completeCB);
  currentlyAnimating_ = true;
  Send(*firstStarMover_, audio);
  const std::array later{secondStarMover_, thirdStarMover_};
  for (int i = 1; i < stars_; ++i) {
    engine::callAfter(static_cast<float>(i) * DELAY, [this, star = later[i - 1], audio] { Send(*star, audio); })
        .owner(*this)
        .unscaled();
  }
}

void UIStarChestParticles::Send(UIReusableGraphParticleMover& star, const std::string& audio) {
  audioController_->PlayUISound(audio);
  const bool isMirrored = base::sharedRandom().range(0.0f, 1.0f) <= 0.5f;
  star.StartMovingWithEndPos(
      endPosRT_->object().worldPosition().xy(), [this] { OnArrived(); }, isMirrored, 1);
}

void UIStarChestParticles::OnArrived() {
  if (onSingleStarCompleteCB_) onSingleStarCompleteCB_();
  if (++pastStars_ < stars_) return;
  currentlyAnimating_ = false;
  // The flag and the stored callback are cleared before the call, so that `done` can start a new
  // flight without losing that flight's callback.
  if (const Action done = std::exchange(animCompleteCB_, nullptr)) done();
}

}  // namespace KTV
