#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"
#include "ui/level/tutorial/TutorialTapArrow.h"

namespace engine {
class EventTrigger;
class Sprite;
}  // namespace engine

namespace KTV {

class TweenButton;

// What a tutorial shows of a screen: controls above the dimming, and an arrow at the one that is meant. A tap on one of
// the buttons or triggers is what the player shall do.
struct TutorialHighlight {
  ScreenBase* screen = nullptr;  // on which it is shown; none: the control's own, or that of the lesson
  engine::Object* tapArrowParentTransform = nullptr;
  engine::UiRect* tapArrowTargetUiRect = nullptr;
  TutorialTapArrowOrientation tutorialTapArrowOrientation = TutorialTapArrowOrientation::Bottom;
  std::vector<engine::Object*> highlightObjects;
  std::vector<TweenButton*> highlightButtons;
  std::vector<engine::EventTrigger*> highlightEventTriggers;
  std::vector<engine::Component*> disabledComponents;  // off meanwhile
  engine::Sprite* maskingSpriteRenderer = nullptr;     // darkens the world behind; may be none
  bool hasMapOverlay = false;                          // the world map's own one does
};
void describe(engine::Type<TutorialHighlight>& type);

}  // namespace KTV
