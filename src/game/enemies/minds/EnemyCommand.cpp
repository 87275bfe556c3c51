#include "game/enemies/minds/EnemyCommand.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/enemies/minds/HealthObserver.h"

namespace KTV {

void describe(engine::Enum<UnblockCommandOn>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<EnemyCommand>& type) {
  type.field("healthObserver", &EnemyCommand::healthObserver_);
  type.field("decision", &EnemyCommand::decision_);
  type.field("negateDecision", &EnemyCommand::negateDecision_);
  type.field("unblockOn", &EnemyCommand::unblockOn_);
  type.field("temporaryUnblockOn", &EnemyCommand::temporaryUnblockOn_);
  type.field("blockStates", &EnemyCommand::blockStates_);
  type.field("dependentCommands", &EnemyCommand::dependentCommands_);
}

void EnemyCommand::onLinked() { blockStatesSet_.insert(blockStates_.begin(), blockStates_.end()); }

bool EnemyCommand::IsInstantaneous(EnemyController*) const { return blockStates_.empty(); }

bool EnemyCommand::isAllowed(EnemyController* enemy) const {
  return !decision_ || decision_->Decide(enemy) != negateDecision_;
}

bool EnemyCommand::Execute(EnemyController* enemy) {
  if (!isAllowed(enemy)) return false;
  if (healthObserver_) healthObserver_->Hook(*this, enemy);
  ExecuteDependentCommands(enemy);
  ExecuteInternal(enemy);
  return true;
}

void EnemyCommand::ExecuteDependentCommands(EnemyController* enemy) {
  if (enemy) EnemyState::ExecuteCommandArray(enemy, dependentCommands_);
}

bool EnemyCommand::OnUpdate(EnemyController* enemy, float) { return !IsInstantaneous(enemy); }

bool EnemyCommand::CanBlockState(EnemyController*, const EnemyState& state) const {
  return blockStatesSet_.count(&state) > 0;
}

bool EnemyCommand::UnblockOnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry) const {
  return (unblockOn_ == UnblockCommandOn::AnimationEnd || unblockOn_ == UnblockCommandOn::All) &&
         IsEligibleForUnblockOnAnimation(enemy, trackEntry);
}

bool EnemyCommand::UnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const {
  return (unblockOn_ == UnblockCommandOn::AnimationComplete || unblockOn_ == UnblockCommandOn::All) &&
         IsEligibleForUnblockOnAnimation(enemy, trackEntry);
}

bool EnemyCommand::IsEligibleForUnblockOnAnimation(EnemyController*, engine::TrackEntry&) const { return false; }

bool EnemyCommand::AllowTemporaryUnblockOnAnimationComplete(EnemyController* enemy,
                                                            engine::TrackEntry& trackEntry) const {
  return temporaryUnblockOn_ == UnblockCommandOn::AnimationComplete &&
         IsEligibleForUnblockOnAnimation(enemy, trackEntry);
}

void EnemyCommand::Dispose(EnemyController* enemy) {
  if (healthObserver_) healthObserver_->Dispose(*this, enemy);
}

}  // namespace KTV
