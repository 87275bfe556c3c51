/*
 * Declares the row of stars and the timings of its animation; a caller resets the stars, then
 * animates as many as were won.
 */
#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

// The off image stays visible until the on image has faded in over it. An empty sound plays
// nothing.
struct ResultStar {
  engine::Image *off = nullptr, *on = nullptr;
  std::string sound;
};

// The stars of a won level: they land one after the other.
class UIStarsResultContainer : public engine::Component {
 public:
  static constexpr float INIT_DELAY = 0.3f, ANIM_START_SCALE = 1.6f, ANIM_DURATION = 0.8f;
  void ResetStars();
  void PrepareStarContainers();
  engine::Sequence AnimateStars(int stars, Action completeCB);

 private:
  friend void describe(engine::Type<UIStarsResultContainer>& type);
  void AnimateStar(const engine::Sequence& sequence, const ResultStar& star, float at);
  engine::Only<AudioControllerBase> audioController_;
  std::vector<ResultStar> stars_;  // three
};

}  // namespace KTV
