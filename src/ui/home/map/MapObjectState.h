#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class ParticleSystem;
class Sprite;
}  // namespace engine

namespace KTV {

class AudioControllerBase;
class MapObjectShaker;

// One look of an island: what stands on it while it is open, locked, seen from near or not there yet. Looks fade over
// into each other; only the one that is shown can be touched.
//
// A change counts from the call on, and what comes back is only its sight. It belongs into the caller's sequence, or
// runs by itself.
class MapObjectState : public engine::Component {
 public:
  virtual engine::Tween ActivateState(bool isCurrentWorld, bool animated, float duration, Action completeCB = {});
  virtual engine::Tween DeactivateState(bool animated, float duration, Action completeCB, float delay);
  engine::Tween ReloadState(bool animated, float duration, Action completeCB);
  MapObjectShaker* Shaker() const { return shaker_; }  // may be none

  void onCreate() override;

 protected:
  friend void describe(engine::Type<MapObjectState>& type);

 private:
  engine::Tween VisuallyDeactivateState(bool animated, float duration, Action completeCB, float delay);
  engine::Tween Fade(float alpha, bool animated, float duration, Action completeCB, float delay);
  void Arrive(float alpha);

  engine::CanvasGroup* stateCanvasGroup_ = nullptr;  // fades the sprites below it, too
  MapObjectShaker* shaker_ = nullptr;
  bool isActive_ = false;
  int fade_ = 0;  // only the last one that was asked for still changes anything
};
void describe(engine::Type<MapObjectState>& type);

// What hides an island until its world is open, and the show of how it goes.
class MapObjectStateLocked : public MapObjectState {
 public:
  engine::Tween ActivateState(bool isCurrentWorld, bool animated, float duration, Action completeCB = {}) override;
  engine::Tween PlayUnlockAnimation(bool animated, float duration, Action completeCB, float delay);

 private:
  friend void describe(engine::Type<MapObjectStateLocked>& type);
  void ShowCover(bool isLocked);
  engine::Sprite *lockedCover_ = nullptr, *unlockedCover_ = nullptr;
  engine::ParticleSystem* burst_ = nullptr;  // as the cover goes
  std::string mapUnlockSound_;
  engine::Only<AudioControllerBase> audioController_;
};

}  // namespace KTV
