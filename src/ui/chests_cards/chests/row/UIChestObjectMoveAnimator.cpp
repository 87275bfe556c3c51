/*
 * Moves a chest widget into a timed slot: it is hung on the transition canvas, jumps, and is
 * handed to the slot's container when it lands. The transitions of the old and the new place run
 * beside the jump, timed by the animation's own events. Only the view changes here; OnAssignCB of
 * the row moves the chest in the game data.
 */
#include "ui/chests_cards/chests/row/UIChestObjectMoveAnimator.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlot.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<UIChestObjectMoveAnimator>& type) {
  using T = UIChestObjectMoveAnimator;
  type.field("chestObject", &T::chestObject_).fromOwnObject().required();
  type.field("jumpAnimationName", &T::jumpAnimationName_);
  type.field("jumpSound", &T::jumpSound_);
}
static engine::Registered<UIChestObjectMoveAnimator> registered;

// The callbacks hold `targetSlot` and its place by reference, so both must outlive the flight.
void UIChestObjectMoveAnimator::MoveTempChestToSlot(UIChestAssignSlot& targetSlot,
                                                    UIChestAssignSlotTemp* fromTempSlot) {
  engine::UiRect& place = *targetSlot.ChestPlaceholderContainer();
  object().setParent(&uiInstanceMain_->Manager()->ChestTransitionCanvas()->object());  // above all screens
  ac_->PlayUISound(jumpSound_);
  if (fromTempSlot) fromTempSlot->SetTempChestObj(nullptr);  // it belongs to the flight now
  chestObject_->PlayJumpAnimationWithEndPos(jumpAnimationName_, place.object().worldPosition(), true, false,
                                            [this, &place, &targetSlot] { Arrive(place, targetSlot); });
  // While it is in the air, its old place empties and the new one makes room.
  const UIChestObject::EventTimes& air = chestObject_->JumpAnimationEventTimes();
  // With a start at 0.2 s and an end at 0.8 s, both transitions begin at 0.2 and last 0.6.
  const float duration = air.end - air.start;
  engine::callAfter(air.start, [this, fromTempSlot, &targetSlot, duration] {
    if (fromTempSlot) fromTempSlot->TransitionToEmptySlot(duration);
    targetSlot.TransitionToFilledState(duration, chestObject_);
  }).owner(*this);
}

// The older widget has to go before the new one is set; in the other order the chest that just
// landed would be despawned. The reload comes last, so that it finds the landed chest in its
// container.
void UIChestObjectMoveAnimator::Arrive(engine::UiRect& place, UIChestAssignSlot& targetSlot) {
  object().setParent(&place.object());
  targetSlot.ChestContainer()->DespawnChestIfNeeded();  // the row was shown anew meanwhile
  targetSlot.ChestContainer()->SetUiChestObject(chestObject_);
  targetSlot.SlotsContainer()->ReloadData();
}

}  // namespace KTV
