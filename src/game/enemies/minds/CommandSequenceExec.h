#pragma once

#include <string>
#include <vector>

#include "game/framework/Types.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

class CommandSequence;
class EnemyCommand;
class EnemyState;

// Runs command sequences side by side, each in a slot of its own. An enemy has one for the sequences of its state and
// one whose slots outlast the states.
class CommandSequenceExec {
 public:
  void Initialize(const EnemyState& state);
  void OnUpdate(EnemyController* enemy, float deltaTime);
  int AddGlobalSequence(CommandSequence* seq, EnemyController* enemy);  // gives its slot
  void AddGlobalSequence(int idx, CommandSequence* seq, EnemyController* enemy);
  void RemoveGlobalSequence(int idx, EnemyController* enemy);  // the slot stays, empty
  bool HasAssignSequence(int idx) const;
  // Whether a slot, or with -1 all of them, ran to the end that often.
  bool HasSequencesCompleted(int completionCount, int sequenceLayer) const;
  void Dispose(EnemyController* enemy);
  bool IsStateBlocked(EnemyController* enemy, const EnemyState& state) const;

  // These two tell whether a command that holds back states let go.
  bool OnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry);
  bool OnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry);
  void OnAnimationEvent(EnemyController* enemy, engine::TrackEntry& trackEntry, const std::string& e);

 private:
  struct Slot {
    int seqId = 0;      // of the current command
    float seqTime = 0;  // waited for it
    int seqCompletion = 0;
    bool seqBlocked = false;        // the command was executed and goes on
    bool seqTempUnblocked = false;  // but holds nothing back until the next update
    unsigned life = 0;              // another one after each reset
  };

  const std::vector<CommandSequence*>& sequences() const;
  void PrepareSequences();
  void PrepareResetSingle(int idx);
  void ExecSequence(float deltaTime, int idx, EnemyController* enemy);
  void MoveToNextCommand(int idx);
  void DisposeSequence(int idx, EnemyController* enemy);
  void finish(int idx, EnemyController* enemy);
  EnemyCommand* current(int idx) const;  // none when the slot is empty or at its end
  bool isLife(int idx, unsigned life) const;

  const std::vector<CommandSequence*>* ofState_ = nullptr;
  std::vector<CommandSequence*> own_;
  std::vector<Slot> slots_;
  unsigned lives_ = 0, fillings_ = 0;
};

}  // namespace KTV
