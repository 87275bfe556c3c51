#pragma once

#include <array>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class UIReusableGraphParticleMover;

// Lets the stars of the last level fly into the counter of the star chest, one after the other.
class UIStarChestParticles : public engine::Component {
 public:
  static constexpr int MOST_STARS = 3;  // that one level gives
  static constexpr float DELAY = 0.3f;  // between two

  void Animate(int stars, Action singleStarCompleteCB, Action completeCB, const std::string& audio);
  bool CurrentlyAnimating() const { return currentlyAnimating_; }

 private:
  friend void describe(engine::Type<UIStarChestParticles>& type);
  void Send(UIReusableGraphParticleMover& star, const std::string& audio);
  void OnArrived();

  engine::Only<AudioControllerBase> audioController_;
  engine::UiRect* endPosRT_ = nullptr;
  UIReusableGraphParticleMover *firstStarMover_ = nullptr, *secondStarMover_ = nullptr, *thirdStarMover_ = nullptr;

  bool currentlyAnimating_ = false;
  int stars_ = 0, pastStars_ = 0;
  Action animCompleteCB_, onSingleStarCompleteCB_;
};

}  // namespace KTV
