#pragma once

#include "engine/core/Checked.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/EnemyRandomRegister.h"

namespace KTV {

class BlockedStatesByEnemy;
class CommandSequence;
class EnemyApplicationContext;
class EnemyComputeDecision;

// Commands that steer the others: they wake them, end them, hold back states, and start what runs beside the states.

class BlockStateCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<BlockStateCommand>& type);
  BlockedStatesByEnemy* blockedStatesByEnemy_ = nullptr;
  bool block_ = false;  // false: opens it again
  EnemyState* state_ = nullptr;
};

// Calls on another command: wakes a SleepCommand, lets weapons rain.
class ExplicitUpdateCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ExplicitUpdateCommand>& type);
  EnemyCommand* targetCommand_ = nullptr;
};

// Ends what another command holds for the enemy: a sound, a spike, a wait.
class ExplicitDisposeCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ExplicitDisposeCommand>& type);
  EnemyCommand* targetCommand_ = nullptr;
};

enum class GlobalSequenceSetType { Add = 0, Remove = 1, Dispose = 2, AddIfNotAssigned = 3 };
void describe(engine::Enum<GlobalSequenceSetType>& names);

// Fills or empties numbered places for sequences that run whatever state the enemy is in.
class SetGlobalEnemySequenceCommand : public EnemyCommand, public engine::Checked {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  std::string fault() const override;

 private:
  friend void describe(engine::Type<SetGlobalEnemySequenceCommand>& type);
  GlobalSequenceSetType type_ = GlobalSequenceSetType::Add;
  std::vector<int> idx_;
  std::vector<CommandSequence*> commandSequence_;  // one for each place
};

// Starts sequences that run for all enemies together, for as long as one of them wants it.
class ApplicationSetEnemySequenceCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ApplicationSetEnemySequenceCommand>& type);
  engine::Only<EnemyApplicationContext> context_;
  GlobalSequenceSetType type_ = GlobalSequenceSetType::Add;  // or Remove
  std::vector<CommandSequence*> commandSequences_;
};

class RegisterForComputeDecisionCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RegisterForComputeDecisionCommand>& type);
  bool register_ = false;  // false: the enemy takes part no longer
  EnemyComputeDecision* computeDecision_ = nullptr;
  bool allowAction_ = false;
};

// Sets which animation a RandomAnimationCommand plays next.
class AlterRandomRegisterCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<AlterRandomRegisterCommand>& type);
  EnemyCommand* command_ = nullptr;
  int animationId_ = 0;
};

class RandomRegisterFloatCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RandomRegisterFloatCommand>& type);
  bool removeKey_ = false;
  RandomRegisterKeys key_ = RandomRegisterKeys::AttackCollisionRampUp;
  float value_ = 0;
};

}  // namespace KTV
