#pragma once

#include <map>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "ui/framework/Types.h"

namespace engine {
class Sprite;
}

namespace KTV {

class Map;
class MapObjectLevels;
class MapObjectState;
class MapObjectStateLocked;

enum class ArcadeMapDetailsType;

// An island of the map: one world of the campaign, or one of the other modes. It changes between its looks, each of
// them a MapObjectState.
class MapObject : public engine::Component {
 public:
  enum class ObjectState {
    STATE_LOCKED = 0,
    STATE_UNLOCKED = 1,
    STATE_NONE = 2,         // the bare island, while the map shows another one
    STATE_DETAIL = 3,       // from near, with its levels
    STATE_UNAVAILABLE = 4,  // it has no world yet
  };
  static constexpr float MAP_ANIM_DURATION = 0.3f;

  // For an island of the campaign. True: it now shows how it opens, so the map must stay with it.
  bool Initalize(World* reachedWorld, World* world, Level* playButtonLevel, bool animated);
  // For one of the arcade map.
  void Initalize(bool animated, bool isFirtTime, bool isNew);
  engine::Tween TransitionToState(ObjectState state, float duration, bool animated);
  engine::Tween DeselectMapObject(bool isInstant, float duration);
  engine::Tween ToggleMapContent(bool hidden, float duration, bool animated);
  void DeepLinkToObject(bool isInstant);
  void OnNewLevelSelected();
  static bool WorldHasAnimationPending(const World& world);

  void OnPointerDown();
  void OnPointerUp();  // pressed and let go: a click
  void OnPointerExit();

  KTV::ArcadeMapDetailsType ArcadeType() const { return arcadeType_; }
  engine::Sprite* MapObjectRenderer() const { return mapObjectRenderer_; }
  engine::Vec3 PivotPoint() const;
  KTV::Map* Map() const;
  KTV::MapObjectLevels* MapObjectLevels() const { return mapObjectLevels_; }  // may be none
  ObjectState CurrentObjectState() const { return objectState_; }
  MapObjectState* UnlockedState() const { return unlockedState_; }
  bool IsHighlighted = false;  // it glows under a press

  void onCreate() override;

 private:
  friend void describe(engine::Type<MapObject>& type);
  void ShowTexts(const World& world);
  static int FocusedLevel(const World& world, bool isReached, const Level* playButtonLevel);
  engine::Tween Leave(float duration, bool animated);
  engine::Tween Unlock(float duration, bool animated);
  MapObjectState* StateObject(ObjectState state) const;

  engine::Sprite* mapObjectRenderer_ = nullptr;
  engine::Object* objectPivot_ = nullptr;
  KTV::MapObjectLevels* mapObjectLevels_ = nullptr;
  MapObjectStateLocked* lockedState_ = nullptr;
  MapObjectState *unlockedState_ = nullptr, *detailedState_ = nullptr, *unavailableState_ = nullptr;
  engine::Color roadColor_, btnTextColor_;
  engine::Object* objectCollider_ = nullptr;        // where it is pressed
  engine::LocalText actLocString_, opensAfterStr_;  // {0} = the act's number; a world
  engine::Label *actText_ = nullptr, *titleText_ = nullptr, *lockedText_ = nullptr;
  engine::Label* opensAfterText_ = nullptr;     // on a way to fight that is still closed; may be none
  engine::Object* currentWorldMark_ = nullptr;  // seen where the player goes on
  KTV::ArcadeMapDetailsType arcadeType_{};      // none for a world of the campaign
  engine::UiRect* isNewRT_ = nullptr;

  ObjectState objectState_ = ObjectState::STATE_NONE;
  ObjectState prevObjectState_ = ObjectState::STATE_NONE;  // the last one in which there was something to see
  MapObjectState* activeState_ = nullptr;                  // the look that is shown, or none
  bool isCurrentWorld_ = false;
};

}  // namespace KTV
