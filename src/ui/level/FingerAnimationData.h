#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/Types.h"

namespace engine {
class Image;
}

namespace KTV {

// How the hand of one hint moves. Seconds and units of the HUD.
class FingerAnimationData : public engine::Asset {
 public:
  virtual engine::Vec2 GetEndAnchorPos() const { return endAnchorPos; }

  float animationDuration = 0.4f;  // of the press, the slide and the release
  float loopAnimationDelay = 1;    // before it begins again
  float midAnimDelay = 1;          // from the press to the slide
  float endAnimationDelay = 1;     // from the end of the slide to the release
  float initFadeValue = 0, endFadeValue = 1;
  float fadeAnimDuration = 0.15f;
  float initScaleFactor = 1, endScaleFactor = 1.4f;
  engine::Vec2 initAnchorPos, endAnchorPos;
  float defaultOffset = 220;            // how far the hand slides towards an enemy
  engine::Image* spawnImage = nullptr;  // moves along, as the knob of a stick; may be none
  bool hasDescText = false;
  engine::LocalText descText;
};
void describe(engine::Type<FingerAnimationData>& type);

// Slides to where the next shot should go: to what the crosshair marks, or to the head of the nearest enemy.
class AutoAimFingerAnimationData : public FingerAnimationData {
 public:
  engine::Vec2 GetEndAnchorPos() const override;

 private:
  friend void describe(engine::Type<AutoAimFingerAnimationData>& type);
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
};

}  // namespace KTV
