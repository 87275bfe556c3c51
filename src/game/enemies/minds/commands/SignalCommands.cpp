/*
 * Commands that do their work in one call on something else: the blocked states, another command,
 * a sequence runner, a compute decision or the random register. Each reads what to do from its
 * described fields and adds no data per enemy of its own. Required pointers are used without a
 * check, so they must be set before a command runs. The enemy must be there too, except where it
 * is merely passed on or ignored.
 */
#include "game/enemies/minds/commands/SignalCommands.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/BlockedStatesByEnemy.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/enemies/minds/EnemyApplicationContext.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/enemies/minds/decisions/JumpComputeDecision.h"

namespace KTV {

void describe(engine::Enum<GlobalSequenceSetType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<BlockStateCommand>& type) {
  type.base<EnemyCommand>();
  type.field("blockedStatesByEnemy", &BlockStateCommand::blockedStatesByEnemy_).onlyAsset().required();
  type.field("block", &BlockStateCommand::block_).required();
  type.field("state", &BlockStateCommand::state_).required();
}
void describe(engine::Type<ExplicitUpdateCommand>& type) {
  type.base<EnemyCommand>();
  type.field("targetCommand", &ExplicitUpdateCommand::targetCommand_).required();
}
void describe(engine::Type<ExplicitDisposeCommand>& type) {
  type.base<EnemyCommand>();
  type.field("targetCommand", &ExplicitDisposeCommand::targetCommand_).required();
}
void describe(engine::Type<SetGlobalEnemySequenceCommand>& type) {
  type.base<EnemyCommand>();
  type.field("type", &SetGlobalEnemySequenceCommand::type_);
  type.field("idx", &SetGlobalEnemySequenceCommand::idx_);
  // Not required, because Remove and Dispose work without it; fault() asks for it when sequences
  // are added.
  type.field("commandSequence", &SetGlobalEnemySequenceCommand::commandSequence_);
}
void describe(engine::Type<ApplicationSetEnemySequenceCommand>& type) {
  type.base<EnemyCommand>();
  type.field("type", &ApplicationSetEnemySequenceCommand::type_);
  type.field("commandSequences", &ApplicationSetEnemySequenceCommand::commandSequences_).required();
}
void describe(engine::Type<RegisterForComputeDecisionCommand>& type) {
  type.base<EnemyCommand>();
  type.field("register", &RegisterForComputeDecisionCommand::register_).required();
  type.field("computeDecision", &RegisterForComputeDecisionCommand::computeDecision_).required();
  type.field("allowAction", &RegisterForComputeDecisionCommand::allowAction_);
}
void describe(engine::Type<AlterRandomRegisterCommand>& type) {
  type.base<EnemyCommand>();
  type.field("command", &AlterRandomRegisterCommand::command_).required();
  type.field("animationId", &AlterRandomRegisterCommand::animationId_).required();
}
void describe(engine::Type<RandomRegisterFloatCommand>& type) {
  type.base<EnemyCommand>();
  type.field("removeKey", &RandomRegisterFloatCommand::removeKey_);
  type.field("key", &RandomRegisterFloatCommand::key_);
  type.field("value", &RandomRegisterFloatCommand::value_);
}
static engine::Registered<BlockStateCommand> registeredBlock;
static engine::Registered<ExplicitUpdateCommand> registeredUpdate;
static engine::Registered<ExplicitDisposeCommand> registeredDispose;
static engine::Registered<SetGlobalEnemySequenceCommand> registeredGlobal;
static engine::Registered<ApplicationSetEnemySequenceCommand> registeredApplication;
static engine::Registered<RegisterForComputeDecisionCommand> registeredCompute;
static engine::Registered<AlterRandomRegisterCommand> registeredAlter;
static engine::Registered<RandomRegisterFloatCommand> registeredFloat;

// Blocking lasts beyond this call, so a state closed here needs a second command with block off,
// or another way to open it, on the same blockedStatesByEnemy asset.
void BlockStateCommand::ExecuteInternal(EnemyController* enemy) {
  if (block_) {
    blockedStatesByEnemy_->BlockStateForEnemy(*enemy, *state_);
  } else {
    blockedStatesByEnemy_->UnblockStateForEnemy(*enemy, *state_);
  }
}

// Calls the target's hook directly and not its Execute, so the target isn't started anew by this.
void ExplicitUpdateCommand::ExecuteInternal(EnemyController* enemy) { targetCommand_->OnExplicitUpdate(enemy); }

void ExplicitDisposeCommand::ExecuteInternal(EnemyController* enemy) { targetCommand_->Dispose(enemy); }

void SetGlobalEnemySequenceCommand::ExecuteInternal(EnemyController* enemy) {
  CommandSequenceExec& runner = enemy->GlobalCommandSequenceExec();
  // Applies to the whole runner: the places in idx_ don't matter and may be empty.
  if (type_ == GlobalSequenceSetType::Dispose) return runner.Dispose(enemy);
  for (size_t i = 0; i < idx_.size(); ++i) {
    if (type_ == GlobalSequenceSetType::Remove) {
      runner.RemoveGlobalSequence(idx_[i], enemy);
    } else if (type_ == GlobalSequenceSetType::Add || !runner.HasAssignSequence(idx_[i])) {
      runner.AddGlobalSequence(idx_[i], commandSequence_[i], enemy);
    }
  }
}

// Guards the indexing by place in ExecuteInternal, which has no check of its own. Three places
// with two sequences are a fault; two places with three are not, and the third sequence is never
// used. Removing and disposing need none.
std::string SetGlobalEnemySequenceCommand::fault() const {
  const bool adds = type_ == GlobalSequenceSetType::Add || type_ == GlobalSequenceSetType::AddIfNotAssigned;
  return adds && commandSequence_.size() < idx_.size() ? "each of 'idx' needs a 'commandSequence'" : "";
}

// The enemy is ignored, as the sequences belong to the shared context. Only Add and Remove have an
// effect here; the other two types pass both tests by and do nothing.
void ApplicationSetEnemySequenceCommand::ExecuteInternal(EnemyController*) {
  for (CommandSequence* sequence : commandSequences_) {
    if (type_ == GlobalSequenceSetType::Add) context_->RegisterEnemyCommandSequence(*sequence);
    if (type_ == GlobalSequenceSetType::Remove) context_->DeregisterEnemyCommandSequence(*sequence);
  }
}

void RegisterForComputeDecisionCommand::ExecuteInternal(EnemyController* enemy) {
  if (register_) {
    // allowAction_ counts only when registering; taking the enemy out doesn't look at it.
    computeDecision_->RegisterEnemy(*enemy, allowAction_);
  } else {
    computeDecision_->DeregisterEnemy(*enemy);
  }
}

void AlterRandomRegisterCommand::ExecuteInternal(EnemyController* enemy) {
  // An enemy may have no random register, and then nothing is set. The id is stored under both
  // enemy and command, so command_ must be the very asset whose choice is to change.
  if (enemy->EnemyRandomRegister()) enemy->EnemyRandomRegister()->RegisterAnimationId(*enemy, *command_, animationId_);
}

void RandomRegisterFloatCommand::ExecuteInternal(EnemyController* enemy) {
  EnemyRandomRegister* known = enemy->EnemyRandomRegister();
  // Without a register there is nothing to remove or set, so the command quietly does nothing.
  if (!known) return;
  // Removing uses the key alone; value_ matters only when setting.
  if (removeKey_) {
    known->RemoveRegisteredFloat(*enemy, key_);
  } else {
    known->RegisterFloat(*enemy, key_, value_);
  }
}

}  // namespace KTV
