#include "game/enemies/minds/EnemyState.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/skeleton/Tracks.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/Attempt.h"
#include "game/enemies/minds/BlockedStatesByEnemy.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/enemies/minds/EnemyCollisionLogic.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/EnemyDecision.h"

namespace KTV {

void describe(engine::Type<EnemyStateTransition>& type) {
  using T = EnemyStateTransition;
  type.field("blockingDecision", &T::blockingDecision_);
  type.field("decision", &T::decision_).required();
  type.field("negate", &T::negate_);
  type.field("ignoreBlockedStates", &T::ignoreBlockedStates_);
  type.field("toState", &T::toState_).required();
  type.field("blockStatesOnTrue", &T::blockStatesOnTrue_);
  type.field("unblockStatesOnTrue", &T::unblockStatesOnTrue_);
  type.field("blockStatesOnFalse", &T::blockStatesOnFalse_);
}
void describe(engine::Type<OnAnimationStateCommand>& type) {
  type.field("animationName", &OnAnimationStateCommand::animationName).required();
  type.field("command", &OnAnimationStateCommand::command).required();
}
void describe(engine::Type<OnAnimationEventStateCommand>& type) {
  type.field("animationName", &OnAnimationEventStateCommand::animationName);
  type.field("animationEvent", &OnAnimationEventStateCommand::animationEvent).required();
  type.field("command", &OnAnimationEventStateCommand::command).required();
}
void describe(engine::Type<EnemyState>& type) {
  using T = EnemyState;
  type.field("baseState", &T::baseState_);
  type.field("blockedStatesByEnemy", &T::blockedStatesByEnemy_);
  type.field("removeBlockedStatesOnEnter", &T::removeBlockedStatesOnEnter_);
  type.field("collisionLogic", &T::collisionLogic_);
  type.field("onEnterCmd", &T::onEnterCmd_);
  type.field("onExitCmd", &T::onExitCmd_);
  type.field("cmdSequence", &T::cmdSequence_);
  type.field("onAnimationStartCmd", &T::onAnimationStartCmd_);
  type.field("onAnimationEventCmd", &T::onAnimationEventCmd_);
  type.field("onAnimationCompleteCmd", &T::onAnimationCompleteCmd_);
  type.field("onAnimationEndCmd", &T::onAnimationEndCmd_);
  type.field("transitions", &T::transitions_);
}
static engine::Registered<EnemyState> registered;

// --- transitions ---

bool EnemyStateTransition::CanMakeTransition(EnemyState& state, EnemyController& enemy) const {
  if (blockingDecision_ && !blockingDecision_->Decide(&enemy)) return false;
  if (decision_->Decide(&enemy) == negate_) {
    BlockStates(state, enemy, blockStatesOnFalse_, true);
    return false;
  }
  BlockStates(state, enemy, blockStatesOnTrue_, true);
  BlockStates(state, enemy, unblockStatesOnTrue_, false);
  return true;
}

bool EnemyStateTransition::BlocksStates() const {
  return !blockStatesOnTrue_.empty() || !unblockStatesOnTrue_.empty() || !blockStatesOnFalse_.empty();
}

void EnemyStateTransition::BlockStates(EnemyState& state, EnemyController& enemy,
                                       const std::vector<EnemyState*>& states, bool block) {
  for (const EnemyState* each : states) {
    if (block) {
      state.BlockStateForEnemy(enemy, *each);
    } else {
      state.UnblockStateForEnemy(enemy, *each);
    }
  }
}

bool EnemyState::CheckTransitions(const std::vector<EnemyStateTransition>& transitions, EnemyController& enemy) {
  for (const EnemyStateTransition& transition : transitions) {
    if (!transition.decision_ || !transition.toState_) continue;  // broken: reported when it was read
    EnemyState& toState = *transition.ToState();
    if (!transition.IgnoreBlockedStates()) {
      if (blockedStatesByEnemy_ && blockedStatesByEnemy_->IsStateBlocked(enemy, toState)) continue;
      if (enemy.CommandSequenceExec().IsStateBlocked(&enemy, toState)) continue;
    }
    bool isOpen = false;
    attempt(*this, [&] { isOpen = transition.CanMakeTransition(*this, enemy); });
    if (!isOpen) continue;
    enemy.TransitionToState(toState);
    return true;
  }
  return false;
}

void EnemyState::TryToMakeTransition(EnemyController& enemy) { CheckTransitions(transitions_, enemy); }

void EnemyState::BlockStateForEnemy(EnemyController& enemy, const EnemyState& state) {
  if (blockedStatesByEnemy_) blockedStatesByEnemy_->BlockStateForEnemy(enemy, state);
}

void EnemyState::UnblockStateForEnemy(EnemyController& enemy, const EnemyState& state) {
  if (blockedStatesByEnemy_) blockedStatesByEnemy_->UnblockStateForEnemy(enemy, state);
}

std::string EnemyState::fault() const {
  if (blockedStatesByEnemy_) return {};
  if (removeBlockedStatesOnEnter_) return "'removeBlockedStatesOnEnter' needs 'blockedStatesByEnemy'";
  const bool blocks = std::any_of(transitions_.begin(), transitions_.end(),
                                  [](const EnemyStateTransition& each) { return each.BlocksStates(); });
  return blocks ? "transitions that block or unblock states need 'blockedStatesByEnemy'" : "";
}

// --- coming and going ---

void EnemyState::ExecuteCommandArray(EnemyController* enemy, const std::vector<EnemyCommand*>& cmds) {
  for (EnemyCommand* command : cmds) {
    if (!command) continue;
    attempt(*command, [&] { command->Execute(enemy); });
    attempt(*command, [&] { command->Dispose(enemy); });
  }
}

void EnemyState::OnEnter(EnemyController& enemy, EnemyState* oldState) {
  if (removeBlockedStatesOnEnter_ && blockedStatesByEnemy_) blockedStatesByEnemy_->RemoveEnemy(enemy);
  if (baseState_) baseState_->OnEnter(enemy, oldState);
  if (collisionLogic_) collisionLogic_->OnStateEnter(enemy);
  ExecuteCommandArray(&enemy, onEnterCmd_);
}

void EnemyState::UpdateState(EnemyController& enemy, float deltaTime) {
  if (baseState_) baseState_->UpdateState(enemy, deltaTime);
  CheckTransitions(transitions_, enemy);
}

void EnemyState::OnExit(EnemyController& enemy, EnemyState* newState) {
  ExecuteCommandArray(&enemy, onExitCmd_);
  counterByAnimationEvent_.clear();
  if (collisionLogic_) collisionLogic_->OnStateExit(enemy);
  if (baseState_) baseState_->OnExit(enemy, newState);
}

// --- animations ---

void OnAnimationStateCommand::Execute(EnemyController& enemy, const engine::TrackEntry& trackEntry) const {
  if (!command || animationName != trackEntry.name()) return;
  attempt(*command, [&] { command->Execute(&enemy); });
}

void OnAnimationEventStateCommand::Execute(EnemyController& enemy, const engine::TrackEntry& trackEntry,
                                           const std::string& e) const {
  if (!command || animationEvent != e || (!animationName.empty() && animationName != trackEntry.name())) return;
  attempt(*command, [&] { command->Execute(&enemy); });
}

void EnemyState::OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry) {
  if (baseState_) baseState_->OnAnimationStart(enemy, trackEntry);
  for (const OnAnimationStateCommand& each : onAnimationStartCmd_) each.Execute(enemy, trackEntry);
}

void EnemyState::OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e) {
  if (baseState_) baseState_->OnAnimationEvent(enemy, trackEntry, e);
  auto it = counterByAnimationEvent_.find(e);
  if (it != counterByAnimationEvent_.end()) {
    AnimationEventCounter& counter = it->second;
    ++counter.count;
    if (counter.count == counter.blockRecurrence01 || counter.count == counter.blockRecurrence02) return;
  }
  for (const OnAnimationEventStateCommand& each : onAnimationEventCmd_) each.Execute(enemy, trackEntry, e);
}

void EnemyState::OnAnimationEnd(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) {
  if (baseState_) baseState_->OnAnimationEnd(enemy, trackEntry, unblockedState);
  for (const OnAnimationStateCommand& each : onAnimationEndCmd_) each.Execute(enemy, trackEntry);
  if (unblockedState) CheckTransitions(transitions_, enemy);
}

void EnemyState::OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState) {
  if (baseState_) baseState_->OnAnimationComplete(enemy, trackEntry, unblockedState);
  for (const OnAnimationStateCommand& each : onAnimationCompleteCmd_) each.Execute(enemy, trackEntry);
  if (unblockedState) CheckTransitions(transitions_, enemy);
}

void EnemyState::BlockAnimationEventCounter(const std::string& eventName, int blockRecurrence01,
                                            int blockRecurrence02) {
  counterByAnimationEvent_[eventName] = {0, blockRecurrence01, blockRecurrence02};
}

// --- touches ---

void EnemyState::OnStateTriggerEnter2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                       engine::Collider& collision, EnemyWeaponController* weapon) {
  if (baseState_) baseState_->OnStateTriggerEnter2D(enemy, colliderOnEnemy, collision, weapon);
  if (collisionLogic_) collisionLogic_->OnStateTriggerEnter2D(enemy, colliderOnEnemy, collision, weapon);
}

void EnemyState::OnStateTriggerStay2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                      engine::Collider& collision, EnemyWeaponController* weapon) {
  if (baseState_) baseState_->OnStateTriggerStay2D(enemy, colliderOnEnemy, collision, weapon);
  if (collisionLogic_) collisionLogic_->OnStateTriggerStay2D(enemy, colliderOnEnemy, collision, weapon);
}

void EnemyState::OnStateTriggerExit2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                      engine::Collider& collision, EnemyWeaponController* weapon) {
  if (baseState_) baseState_->OnStateTriggerExit2D(enemy, colliderOnEnemy, collision, weapon);
  if (collisionLogic_) collisionLogic_->OnStateTriggerExit2D(enemy, colliderOnEnemy, collision, weapon);
}

}  // namespace KTV

void engine::ContentValue<KTV::OnAnimationEventStateCommand>::read(KTV::OnAnimationEventStateCommand& out,
                                                                   const Content& in, Linker& linker) {
  if (!in.isListNotFields()) return detail::readFields(typeOf<KTV::OnAnimationEventStateCommand>(), &out, in, linker);
  const auto& parts = in.list(2, 2);
  out.animationEvent = in.of(parts[0]).text();
  ContentValue<KTV::EnemyCommand*>::read(out.command, in.of(parts[1]), linker);
}

void engine::ContentValue<KTV::EnemyStateTransition>::read(KTV::EnemyStateTransition& out, const Content& in,
                                                           Linker& linker) {
  if (!in.isListNotFields()) return detail::readFields(typeOf<KTV::EnemyStateTransition>(), &out, in, linker);
  const auto& parts = in.list(2, 2);
  ContentValue<KTV::EnemyDecision*>::read(out.decision_, in.of(parts[0]), linker);
  ContentValue<KTV::EnemyState*>::read(out.toState_, in.of(parts[1]), linker);
}

void engine::ContentValue<KTV::EnemyStateTransition>::copy(const KTV::EnemyStateTransition& from,
                                                           KTV::EnemyStateTransition& to, const Remap&) {
  to = from;
}
