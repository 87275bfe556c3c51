/*
 * Carries out the commands that act on an enemy's animation tracks and on the look of its figure.
 * Most of them pass their settings on to the visual component, the controller or the current state
 * and are done at once. Flashing and dissolving last longer: ExecuteInternal makes an entry for
 * the enemy, OnUpdate counts time in it and returns true while there is more to do, and Dispose
 * drops it if the state ends early. Since the entries are kept by enemy, one command object can
 * serve several enemies at the same time.
 */
#include "game/enemies/commands/SkeletonCommands.h"

#include "base/Random.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

void describe(engine::Enum<CancelTrackCommandType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<CancelTrackCommand>& type) {
  type.base<EnemyCommand>();
  type.field("trackId", &CancelTrackCommand::trackId_);
  type.field("type", &CancelTrackCommand::type_);
  type.field("useDefaultMixDuration", &CancelTrackCommand::useDefaultMixDuration_);
  type.field("mixDuration", &CancelTrackCommand::mixDuration_);
}
static engine::Registered<CancelTrackCommand> registeredCancelTrack;

void describe(engine::Enum<ClearTrackCommandType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<ClearTrackCommand>& type) {
  type.base<EnemyCommand>();
  type.field("trackId", &ClearTrackCommand::trackId_);
  type.field("type", &ClearTrackCommand::type_);
}
static engine::Registered<ClearTrackCommand> registeredClearTrack;

void describe(engine::Type<SetTrackTimeScaleCommand>& type) {
  type.base<EnemyCommand>();
  type.field("trackId", &SetTrackTimeScaleCommand::trackId_);
  type.field("timeScale", &SetTrackTimeScaleCommand::timeScale_);
}
static engine::Registered<SetTrackTimeScaleCommand> registeredSetTrackTimeScale;

void describe(engine::Type<BlockAnimationEventCounter>& type) {
  type.base<EnemyCommand>();
  type.field("eventName", &BlockAnimationEventCounter::eventName_);
  type.field("fromInclusive01", &BlockAnimationEventCounter::fromInclusive01_);
  type.field("toExclusive01", &BlockAnimationEventCounter::toExclusive01_);
  type.field("fromInclusive02", &BlockAnimationEventCounter::fromInclusive02_);
  type.field("toExclusive02", &BlockAnimationEventCounter::toExclusive02_);
}
static engine::Registered<BlockAnimationEventCounter> registeredBlockAnimationEventCounter;

void describe(engine::Type<SkeletonObjectActivationCommand>& type) {
  type.base<EnemyCommand>();
  type.field("activate", &SkeletonObjectActivationCommand::activate_);
}
static engine::Registered<SkeletonObjectActivationCommand> registeredSkeletonObjectActivation;

void describe(engine::Type<ChangeSkeletonMeshSortingLayerCommand>& type) {
  type.base<EnemyCommand>();
  type.field("sortingLayerName", &ChangeSkeletonMeshSortingLayerCommand::sortingLayerName_).required();
}
static engine::Registered<ChangeSkeletonMeshSortingLayerCommand> registeredChangeSkeletonMeshSortingLayer;

void describe(engine::Type<SetColorTintCommand>& type) {
  type.base<EnemyCommand>();
  type.field("tint", &SetColorTintCommand::tint_);
}
static engine::Registered<SetColorTintCommand> registeredSetColorTint;

void describe(engine::Type<FlashObjectCommand>& type) {
  type.base<EnemyCommand>();
  type.field("flashTime", &FlashObjectCommand::flashTime_);
  type.field("flashInterval", &FlashObjectCommand::flashInterval_);
}
static engine::Registered<FlashObjectCommand> registeredFlashObject;

void describe(engine::Type<DissolveCommand>& type) {
  type.base<EnemyCommand>();
  type.field("speedType", &DissolveCommand::speedType_);
}
static engine::Registered<DissolveCommand> registeredDissolve;

void CancelTrackCommand::ExecuteInternal(EnemyController* enemy) {
  if (type_ == CancelTrackCommandType::Cancel_Chosen) {
    enemy->VisualComponent()->CancelTrack(trackId_, useDefaultMixDuration_, mixDuration_);
  } else {
    // Here trackId_ names the track that is spared, not the one that is faded out.
    enemy->VisualComponent()->CancelAllTracksButOne(trackId_, useDefaultMixDuration_, mixDuration_);
  }
}

void ClearTrackCommand::ExecuteInternal(EnemyController* enemy) {
  if (type_ == ClearTrackCommandType::Clear_Chosen) {
    enemy->VisualComponent()->ClearTrack(trackId_);
  } else {
    // The chosen track has no meaning in this case, so trackId_ isn't read.
    enemy->VisualComponent()->ClearTracks();
  }
}

void SetTrackTimeScaleCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->VisualComponent()->SetTrackTimeScale(trackId_, timeScale_);
}

void BlockAnimationEventCounter::ExecuteInternal(EnemyController* enemy) {
  // The block is kept by the state, so without a current one there is nothing to hand it to.
  if (!enemy->CurrentState()) return;
  const int first = base::sharedRandom().range(fromInclusive01_, toExclusive01_);
  // The upper end is left out: from 1 to 3 gives 1 or 2. The two draws don't know of each other,
  // so where their ranges overlap both can give the same number, and then a single occurrence is
  // named twice.
  const int second = base::sharedRandom().range(fromInclusive02_, toExclusive02_);
  enemy->CurrentState()->BlockAnimationEventCounter(eventName_, first, second);
}

void SkeletonObjectActivationCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->SkeletonAnimation()->setVisible(activate_);
  // Weak spots have skeletons of their own, which the call above doesn't name, so each must be
  // switched along with the figure. Body parts without a weak spot are passed over.
  for (const std::vector<EnemyBodyPart*>& parts : enemy->EnemyBodyPartsByIndex()) {
    for (const EnemyBodyPart* part : parts) {
      if (part->WeakSpot()) part->WeakSpot()->SkeletonAnimation()->setVisible(activate_);
    }
  }
}

void ChangeSkeletonMeshSortingLayerCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->SetEnemyRendererSortingLayer(sortingLayerName_);
}

void SetColorTintCommand::ExecuteInternal(EnemyController* enemy) { enemy->SetEnemyBaseColor(tint_); }

// A fresh entry sets both clocks to zero, so running the command again while it still flashes
// starts the full time anew.
void FlashObjectCommand::ExecuteInternal(EnemyController* enemy) { dataByEnemy_[enemy] = {}; }

bool FlashObjectCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  FlashObjectCommandData* data = dataByEnemy_.find(enemy);
  // No entry means that the flashing has ended or was disposed of, so there is nothing left to
  // update.
  if (!data) return false;
  data->flashTime += deltaTime;
  // The end is tested before the flicker, so the update that reaches flashTime_ no longer changes
  // the visibility.
  if (data->flashTime >= flashTime_) {
    dataByEnemy_.erase(enemy);
    return false;
  }
  data->flashInterval += deltaTime;
  // At most one change happens per update, and the time beyond the interval is dropped. With 0.02
  // and updates of 0.016 the sum is 0.016, then 0.032, so the figure changes on every second
  // update.
  if (data->flashInterval > flashInterval_) {
    data->flashInterval = 0;
    enemy->SkeletonAnimation()->setVisible(!enemy->SkeletonAnimation()->isVisible());
  }
  return true;
}

void FlashObjectCommand::Dispose(EnemyController* enemy) {
  dataByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

void DissolveCommand::ExecuteInternal(EnemyController* enemy) {
  // Dissolve starts the effect and returns how long it takes; that becomes the time left, which
  // OnUpdate counts down.
  remainingTimeByController_[enemy] = enemy->VisualComponent()->Dissolve(speedType_);
}

bool DissolveCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  float* left = remainingTimeByController_.find(enemy);
  if (!left) return false;
  *left -= deltaTime;
  // Exactly zero still counts as running. With 0.5 left and updates of 0.25 the values are 0.25, 0
  // and -0.25, so the third update ends it.
  if (*left >= 0) return true;
  remainingTimeByController_.erase(enemy);
  return false;
}

void DissolveCommand::Dispose(EnemyController* enemy) {
  // Drops the time left when the state ends before the effect does; otherwise the entry would
  // outlive the command's run. This doesn't stop the effect itself.
  remainingTimeByController_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

}  // namespace KTV
