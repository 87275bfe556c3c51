/*
 * Keeps one island of the map in one of its looks and passes presses on to the map. Both Initalize
 * overloads work out whether the island is locked, and everything that changes its look goes
 * through TransitionToState, which swaps the active MapObjectState and switches the touch area.
 * prevObjectState_ remembers the last visible look, so an island hidden during a zoom can come
 * back as it was. Opening a locked island is a special case that also holds flags on the map until
 * the animation ends.
 */
#include "ui/home/map/MapObject.h"

#include <sstream>

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputController.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "ui/framework/ScreenData.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapObjectLevels.h"
#include "ui/home/map/MapObjectState.h"

namespace KTV {

constexpr float UNLOCK_DELAY = 0.5f;  // the player finds the island before its cover goes

void describe(engine::Enum<ArcadeMapDetailsType>& names) { engine::nameAsInCode(names); }

// The labels, the world mark and the "new" sign aren't required, so the code tests each of them
// before use. The renderer, the pivot and the collider are required and used without a test.
void describe(engine::Type<MapObject>& type) {
  using T = MapObject;
  type.field("mapObjectRenderer", &T::mapObjectRenderer_).fromChildren().required();
  type.field("objectPivot", &T::objectPivot_).required();
  type.field("mapObjectLevels", &T::mapObjectLevels_);
  type.field("lockedState", &T::lockedState_).required();
  type.field("unlockedState", &T::unlockedState_).required();
  type.field("detailedState", &T::detailedState_);
  type.field("unavailableState", &T::unavailableState_).required();
  type.field("roadColor", &T::roadColor_);
  type.field("btnTextColor", &T::btnTextColor_);
  type.field("objectCollider", &T::objectCollider_).required();
  type.field("actLocString", &T::actLocString_);
  type.field("actText", &T::actText_);
  type.field("titleText", &T::titleText_);
  type.field("lockedText", &T::lockedText_);
  type.field("opensAfterStr", &T::opensAfterStr_);
  type.field("opensAfterText", &T::opensAfterText_);
  type.field("currentWorldMark", &T::currentWorldMark_);
  type.field("arcadeType", &T::arcadeType_);
  type.field("isNewRT", &T::isNewRT_);
  type.method("OnPointerUp", &T::OnPointerUp);
}
static engine::Registered<MapObject> registered;

void MapObject::onCreate() {
  // All four are switched on, however the scene was saved. The cast gives the list one element
  // type, as lockedState_ has a class of its own.
  for (const MapObjectState* state :
       {static_cast<MapObjectState*>(lockedState_), unlockedState_, detailedState_, unavailableState_}) {
    state->object().setActive(true);
  }
  if (mapObjectLevels_) mapObjectLevels_->SetColorCoding(btnTextColor_, roadColor_);
}

KTV::Map* MapObject::Map() const { return KTV::Map::CampaignInstance.get(); }

engine::Vec3 MapObject::PivotPoint() const { return objectPivot_->worldPosition(); }

// --- laying out ---

bool MapObject::Initalize(World* reachedWorld, World* world, Level* playButtonLevel, bool animated) {
  if (!world) return TransitionToState(ObjectState::STATE_UNAVAILABLE, MAP_ANIM_DURATION, false), false;
  ShowTexts(*world);
  isCurrentWorld_ = reachedWorld->getId() == world->getId();
  if (currentWorldMark_) currentWorldMark_->setActive(isCurrentWorld_);
  mapObjectLevels_->Initalize(world, FocusedLevel(*world, isCurrentWorld_, playButtonLevel));
  const bool isPending = WorldHasAnimationPending(*world);
  mapObjectLevels_->DeactivateShake();
  const ObjectState target = world->IsLocked() ? ObjectState::STATE_LOCKED : ObjectState::STATE_UNLOCKED;
  const ObjectState shown = isPending ? ObjectState::STATE_LOCKED : target;
  // Set at once, so that the animated change below starts from STATE_LOCKED and takes the way
  // through Unlock. In a state that it already has, the call does nothing.
  TransitionToState(shown, 0, false);
  if (!animated) return isPending;
  if (shown == target) return false;
  TransitionToState(target, MAP_ANIM_DURATION, true);
  return true;
}

// One word below the other.
void MapObject::ShowTexts(const World& world) {
  std::string title;
  std::istringstream words(world.DisplayNameShort().get());
  // Reading by words also swallows repeated spaces: "Old  Town" becomes "Old" above "Town".
  for (std::string word; words >> word;) title += title.empty() ? word : "\n" + word;
  if (titleText_) titleText_->setText(title);
  if (lockedText_) lockedText_->setText(title);
  // WorldIndex counts from 0, so the first world is shown as act 1.
  if (actText_ && !actLocString_.get().empty()) actText_->setText(actLocString_.format(world.WorldIndex() + 1));
}

// Gives the level to stand on, or -1 for none. A finished world of 10 levels gives 9, its last.
// Otherwise only the reached world has one, and an index at or past the level count also gives -1.
int MapObject::FocusedLevel(const World& world, bool isReached, const Level* playButtonLevel) {
  const int count = static_cast<int>(world.Levels().size());
  if (world.IsComplete()) return count - 1;
  if (!isReached || !playButtonLevel || playButtonLevel->IsComplete()) return -1;
  return playButtonLevel->LevelIndex() < count ? playButtonLevel->LevelIndex() : -1;
}

bool MapObject::WorldHasAnimationPending(const World& world) {
  const std::vector<kvlib::WorldBinderInterface*> fresh = kvlib::GCore::get().getUnlockedAndUnseenWorlds();
  return std::any_of(fresh.begin(), fresh.end(), [&](const auto* binder) { return world.IsSame(binder); });
}

void MapObject::Initalize(bool animated, bool isFirtTime, bool isNew) {
  if (!object().isActive()) return;
  if (isNewRT_) isNewRT_->object().setActive(isNew);
  if (animated && isFirtTime) {
    // Taken under the map as its key. Unlock gives it back at its end, so this branch must lead to
    // an Unlock.
    if (InputController* input = InputController::Instance()) input->AddBackInputBlocker(*Map());
    TransitionToState(ObjectState::STATE_LOCKED, 0, false);
    engine::callAfter(UNLOCK_DELAY, [this] { TransitionToState(ObjectState::STATE_UNLOCKED, MAP_ANIM_DURATION, true); })
        .owner(*this)
        .unscaled(TimeController::DevIgnoreUITimeScale);
    // The first opening doesn't look at the levels at all: the caller has decided that the island
    // is open.
    return;
  }
  using Type = KTV::ArcadeMapDetailsType;
  kvlib::LevelType type = kvlib::LevelType::Arena;
  if (arcadeType_ == Type::Challenges) type = kvlib::LevelType::Challenge;
  if (arcadeType_ == Type::DailyChallenge) type = kvlib::LevelType::Endless;
  if (arcadeType_ == Type::WeeklyChallenge) type = kvlib::LevelType::Defense;
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(type);
  // Locked only while the very first level is: a locked newest level with index 3 means that
  // others are open already. Without any level the island counts as open.
  const bool isLocked = newest && newest->isLocked() && newest->getIndex() == 0;
  if (kvlib::LevelBinderInterface* unlocker = isLocked ? newest->getUnlockerLevel() : nullptr;
      opensAfterText_ && unlocker) {
    const World* world = LevelController::Instance()->GetWorldById(unlocker->getWorldId());
    opensAfterText_->setText(opensAfterStr_.format(world->DisplayNameShort().get()));
  }
  TransitionToState(isLocked ? ObjectState::STATE_LOCKED : ObjectState::STATE_UNLOCKED, 0, false);
}

// --- its looks ---

MapObjectState* MapObject::StateObject(ObjectState state) const {
  switch (state) {
    case ObjectState::STATE_LOCKED:
      return lockedState_;
    case ObjectState::STATE_UNLOCKED:
      return unlockedState_;
    case ObjectState::STATE_DETAIL:
      return detailedState_;
    case ObjectState::STATE_UNAVAILABLE:
      return unavailableState_;
    case ObjectState::STATE_NONE:
      break;
  }
  return nullptr;
}

// The state changes at once and the looks follow, so later calls already see the new state. A
// repeated state returns an empty tween and starts nothing.
engine::Tween MapObject::TransitionToState(ObjectState state, float duration, bool animated) {
  if (state == objectState_) return {};
  const ObjectState before = std::exchange(objectState_, state);
  // Keys would find it, too, while another island fills the screen.
  objectCollider_->setActive(state == ObjectState::STATE_UNLOCKED || state == ObjectState::STATE_UNAVAILABLE);
  if (state == ObjectState::STATE_NONE) return Leave(duration, animated);
  // Not reached for STATE_NONE, so a hidden island still knows what to come back to.
  prevObjectState_ = state;
  // After this line shown is the look to leave and activeState_ the one to come.
  MapObjectState* shown = std::exchange(activeState_, StateObject(state));
  // With nothing to fade out, the new look gets the whole duration. The tween returned is empty,
  // so a caller's sequence doesn't wait for this look.
  if (!shown) {
    activeState_->ActivateState(isCurrentWorld_, animated, duration);
    return {};
  }
  if (before == ObjectState::STATE_LOCKED && state == ObjectState::STATE_UNLOCKED) return Unlock(duration, animated);
  const engine::Sequence sequence = engine::sequence();
  // One after the other, each for half the time: of 0.3 s, 0.15 s out and 0.15 s in.
  sequence.append(shown->DeactivateState(animated, duration * 0.5f, {}, 0));
  sequence.append(activeState_->ActivateState(isCurrentWorld_, animated, duration * 0.5f));
  return sequence.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
}

engine::Tween MapObject::Leave(float duration, bool animated) {
  if (!activeState_) return {};
  const auto forget = [this, left = activeState_] {
    // The island may have been shown again before the fade ended. Then activeState_ is in use and
    // must not be cleared by the old fade.
    if (objectState_ == ObjectState::STATE_NONE && activeState_ == left) activeState_ = nullptr;
  };
  return activeState_->DeactivateState(animated, duration, forget, 0);
}

engine::Tween MapObject::Unlock(float duration, bool animated) {
  KTV::Map* map = Map();
  // Keeps OnPointerDown from lighting any island until the animation is over.
  map->IsInUnlockAnimation = true;
  const auto appear = [this, animated, duration] { unlockedState_->ActivateState(false, animated, duration * 0.5f); };
  const engine::Sequence sequence = engine::sequence();
  sequence.append(lockedState_->PlayUnlockAnimation(animated, duration * 0.5f, appear, UNLOCK_DELAY));
  // The flag and the input blocker are released only 0.3 s after the cover's animation. The
  // reference is tested because the map may be gone by then.
  sequence.append(engine::callAfter(MAP_ANIM_DURATION, [map = base::Ref(map)] {
    if (!map) return;
    map->IsInUnlockAnimation = false;
    if (InputController* input = InputController::Instance()) input->RemoveBackInputBlocker(*map);
  }));
  // Owned by the map and not by the island, as it is the map's flag that has to be cleared at the
  // end.
  return sequence.owner(*map).unscaled(TimeController::DevIgnoreUITimeScale);
}

engine::Tween MapObject::DeselectMapObject(bool isInstant, float duration) {
  return TransitionToState(ObjectState::STATE_UNLOCKED, duration, !isInstant);
}

// Hiding a locked island and showing it again gives STATE_LOCKED back. One that never had a look
// stays at STATE_NONE.
engine::Tween MapObject::ToggleMapContent(bool hidden, float duration, bool animated) {
  if (hidden) return TransitionToState(ObjectState::STATE_NONE, duration, animated);
  return TransitionToState(prevObjectState_, duration, animated);
}

// --- the player ---

void MapObject::DeepLinkToObject(bool isInstant) { Map()->OnMapObjectClick(this, true, isInstant); }

void MapObject::OnNewLevelSelected() { Map()->OnMapChangeInSelection(); }

void MapObject::OnPointerDown() {
  const bool isLocked = objectState_ == ObjectState::STATE_LOCKED;
  if (Map()->CanSelectMapObject() && !isLocked && !Map()->IsInUnlockAnimation) Map()->OnMapObjectHighlight(this, true);
}

void MapObject::OnPointerUp() {
  if (objectState_ == ObjectState::STATE_LOCKED) return;
  // Leaving the pressed state calls OnPointerExit for the same press. Whichever comes second finds
  // IsHighlighted cleared and does nothing.
  Map()->OnMapObjectDehighlight(this);
  Map()->OnMapObjectClick(this, false, false);
}

void MapObject::OnPointerExit() {
  if (objectState_ != ObjectState::STATE_LOCKED) Map()->OnMapObjectDehighlight(this);
}

}  // namespace KTV
