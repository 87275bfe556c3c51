#include "game/enemies/states/WDLS_TransitionState.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

void describe(engine::Type<WDLS_TransitionState>& type) {
  using State = WDLS_TransitionState;
  type.base<EnemyState>();
  type.field("walkState", &State::walkState_).required();
  type.field("rollState", &State::rollState_);
  type.field("walkCeilingState", &State::walkCeilingState_);
  type.field("fallInState", &State::fallInState_);
  type.field("setWalkColliders", &State::setWalkColliders_);
  type.field("setRollColliders", &State::setRollColliders_);
  type.field("walkToRollAnimationName", &State::walkToRollAnimationName_);
  type.field("rollToWalkAnimationName", &State::rollToWalkAnimationName_);
  type.field("ceilingToWalkAnimationName", &State::ceilingToWalkAnimationName_);
  type.field("ceilingToWalkBounceName", &State::ceilingToWalkBounceName_);
  type.field("fallInAnimationName", &State::fallInAnimationName_);
}
static engine::Registered<WDLS_TransitionState> registered;

constexpr int TRACK = 1;

WDLS_TransitionStateData WDLS_TransitionState::wayFrom(const EnemyState* oldState) const {
  if (oldState && oldState == rollState_) return {rollToWalkAnimationName_, walkState_};
  if (oldState && oldState == walkCeilingState_) return {ceilingToWalkAnimationName_, walkState_, true};
  if (oldState && oldState == fallInState_) return {fallInAnimationName_, walkState_, true};
  if (oldState && oldState == walkState_) return {walkToRollAnimationName_, rollState_};
  return {walkToRollAnimationName_, walkState_};
}

void WDLS_TransitionState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  EnemyState::OnEnter(enemy, oldState);
  const WDLS_TransitionStateData& data = AddEnemyData(enemy, wayFrom(oldState));
  const engine::Vec2 travels = data.shouldGround ? engine::Vec2{0, 0} : engine::Vec2{1, 1};
  enemy.VisualComponent()->PlayAnimation(EnemyAnimatonBlendMode::Add, TRACK, data.animationName, !data.shouldGround,
                                         travels, false);
}

void WDLS_TransitionState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  EnemyState::OnAnimationStart(enemy, trackEntry);
  const std::string& name = trackEntry.name();
  if (name == walkToRollAnimationName_) ExecuteCommandArray(&enemy, {setRollColliders_});
  if (name == rollToWalkAnimationName_) ExecuteCommandArray(&enemy, {setWalkColliders_});
  if (name == ceilingToWalkBounceName_) {
    enemy.object().setWorldRotation({});
    enemy.SkeletonAnimation()->resetPose();
    enemy.UpdateVisualAttachments();
  }
  WDLS_TransitionStateData* data = GetEnemyData(enemy);
  if (data && data->shouldGround && name == data->animationName) comeDown(enemy, trackEntry, *data);
}

void WDLS_TransitionState::comeDown(EnemyController& enemy, const engine::TrackEntry& trackEntry,
                                    WDLS_TransitionStateData& data) {
  data.moveTween.kill();
  const auto land = [this, &enemy] {
    enemy.VisualComponent()->PlayAnimation(EnemyAnimatonBlendMode::Add, TRACK, ceilingToWalkBounceName_, false, {1, 1},
                                           false);
    if (WDLS_TransitionStateData* landed = GetEnemyData(enemy)) landed->moveTween = {};
  };
  const bool fellIn = trackEntry.name() == fallInAnimationName_;
  data.moveTween = engine::tweenY(enemy.object(), 0, trackEntry.animation().length())
                       .ease(fellIn ? engine::Ease::InQuint : engine::Ease::InSine)
                       .owner(enemy)
                       .onComplete(land);
}

void WDLS_TransitionState::OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry,
                                               bool unblockedState) {
  EnemyState* next = nullptr;
  if (WDLS_TransitionStateData* data = GetEnemyData(enemy)) {
    if (data->shouldGround && trackEntry.name() == ceilingToWalkBounceName_) {
      next = data->toState;
    } else if (trackEntry.name() == data->animationName) {
      data->animationName.clear();
      if (!data->shouldGround) next = data->toState;
    }
  }
  if (next) enemy.TransitionToState(*next);
  EnemyState::OnAnimationComplete(enemy, trackEntry, unblockedState);
}

void WDLS_TransitionState::OnExit(EnemyController& enemy, EnemyState* newState) {
  if (const WDLS_TransitionStateData* data = GetEnemyData(enemy)) data->moveTween.kill();
  EnemyStatefulState::OnExit(enemy, newState);
}

}  // namespace KTV
