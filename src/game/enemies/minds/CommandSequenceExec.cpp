/*
 * Plays several command sequences side by side for one enemy, with a slot for each that holds its
 * position, waiting time and whether its command is still running. The sequences come from a state
 * after Initialize, otherwise from the own list. OnUpdate advances the slots through ExecSequence;
 * animation callbacks can finish a running command in between. Commands may change the slots while
 * they run, so a slot carries a life number that is renewed whenever it is refilled, and code that
 * has called a command compares it before going on.
 */
#include "game/enemies/minds/CommandSequenceExec.h"

#include "game/enemies/minds/Attempt.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/EnemyState.h"

namespace KTV {

constexpr float AT_ONCE = -0.1f;  // a shorter delay: in the same frame

const std::vector<CommandSequence*>& CommandSequenceExec::sequences() const { return ofState_ ? *ofState_ : own_; }

void CommandSequenceExec::Initialize(const EnemyState& state) {
  ofState_ = &state.CommandSequences();
  PrepareSequences();
}

void CommandSequenceExec::PrepareSequences() {
  // Tells an OnUpdate that is under way to stop, as its slots have been replaced.
  ++fillings_;
  ++lives_;
  slots_.assign(sequences().size(), {});
  for (Slot& slot : slots_) slot.life = lives_;
}

void CommandSequenceExec::PrepareResetSingle(int idx) {
  const size_t index = static_cast<size_t>(idx);
  if (index >= slots_.size()) slots_.resize(index + 1);
  // The new number makes an ExecSequence or finish that is still busy with the old content leave
  // the slot alone.
  slots_[index] = {.life = ++lives_};
}

bool CommandSequenceExec::isLife(int idx, unsigned life) const {
  return static_cast<size_t>(idx) < slots_.size() && slots_[static_cast<size_t>(idx)].life == life;
}

EnemyCommand* CommandSequenceExec::current(int idx) const {
  const CommandSequence* sequence = sequences()[static_cast<size_t>(idx)];
  const size_t command = static_cast<size_t>(slots_[static_cast<size_t>(idx)].seqId);
  // None for an emptied place or when the sequence has run to its end. A blocked slot does have a
  // command, which is why the callers below dereference it after checking seqBlocked.
  return sequence && command < sequence->Commands().size() ? sequence->Commands()[command] : nullptr;
}

void CommandSequenceExec::OnUpdate(EnemyController* enemy, float deltaTime) {
  const unsigned fillings = fillings_;
  // The size is read again in each round, so a slot appended by a command runs in the same update.
  for (int idx = 0; fillings == fillings_ && static_cast<size_t>(idx) < slots_.size(); ++idx) {
    if (HasAssignSequence(idx)) ExecSequence(deltaTime, idx, enemy);
  }
}

// What a command does may fill, empty or end its own slot: then nothing more is done with it here.
void CommandSequenceExec::ExecSequence(float deltaTime, int idx, EnemyController* enemy) {
  const CommandSequence& sequence = *sequences()[static_cast<size_t>(idx)];
  const int count = static_cast<int>(sequence.Commands().size());
  const unsigned life = slots_[static_cast<size_t>(idx)].life;
  const auto delay = [&](int command) { return sequence.Delays()[static_cast<size_t>(command)]; };
  // Commands that follow in the same frame get 0, so the frame's time isn't counted twice.
  for (;; deltaTime = 0) {
    // Fetched anew in each round: a command can make slots_ grow, and an older reference would
    // dangle.
    Slot& slot = slots_[static_cast<size_t>(idx)];
    slot.seqTempUnblocked = false;
    if (slot.seqId >= count && sequence.Loop()) {
      slot.seqId = 0;
      slot.seqTime = 0;
    }
    if (slot.seqId >= count) return;
    const int before = slot.seqId;
    EnemyCommand& command = *sequence.Commands()[static_cast<size_t>(before)];
    bool isDone = false;
    if (slot.seqBlocked) {
      bool runs = false;
      // If it throws, runs stays false, so the command counts as done and the sequence doesn't
      // hang on it.
      attempt(command, [&] { runs = command.OnUpdate(enemy, deltaTime); });
      isDone = !runs;
    } else {
      slot.seqTime += deltaTime;
      // With a delay of 0.5 and frames of 0.2 seconds, seqTime reaches 0.2, 0.4 and 0.6, so the
      // third frame executes. A negative delay never waits.
      if (delay(before) > slot.seqTime) return;
      slot.seqTime = 0;
      bool executed = false, waits = false;
      attempt(command, [&] {
        executed = command.Execute(enemy);
        // Execute may have replaced this slot; then the command must not be updated for it any
        // more.
        if (!executed || !isLife(idx, life)) return;
        command.OnUpdate(enemy, deltaTime);
        // In its first frame this decides whether the command holds the slot, not the result of
        // OnUpdate. If Execute refuses or something throws, waits stays false and the sequence
        // moves on.
        waits = !command.IsInstantaneous(enemy);
      });
      isDone = !waits;
    }
    if (!isLife(idx, life)) return;
    if (!isDone) {
      slots_[static_cast<size_t>(idx)].seqBlocked = true;
      return;
    }
    finish(idx, enemy);
    // A delay of -1 goes on in this frame, one of 0 waits for the next update. The last command
    // returns here too, so a looping sequence starts over in the next update at the earliest and
    // can't spin forever.
    if (!isLife(idx, life) || before + 1 >= count || delay(before + 1) >= AT_ONCE) return;
  }
}

void CommandSequenceExec::finish(int idx, EnemyController* enemy) {
  EnemyCommand& command = *current(idx);
  const unsigned life = slots_[static_cast<size_t>(idx)].life;
  // Cleared before Dispose, so an animation callback that it sets off doesn't finish the same
  // command again.
  slots_[static_cast<size_t>(idx)].seqBlocked = false;
  attempt(command, [&] { command.Dispose(enemy); });
  if (isLife(idx, life)) MoveToNextCommand(idx);
}

void CommandSequenceExec::MoveToNextCommand(int idx) {
  Slot& slot = slots_[static_cast<size_t>(idx)];
  ++slot.seqId;
  const size_t count = sequences()[static_cast<size_t>(idx)]->Commands().size();
  // Counts full runs: seqId meets the count once per run, and a looping sequence adds one in each
  // round.
  if (static_cast<size_t>(slot.seqId) == count) ++slot.seqCompletion;
}

int CommandSequenceExec::AddGlobalSequence(CommandSequence* seq, EnemyController* enemy) {
  const int idx = static_cast<int>(sequences().size());
  AddGlobalSequence(idx, seq, enemy);
  return idx;
}

void CommandSequenceExec::AddGlobalSequence(int idx, CommandSequence* seq, EnemyController* enemy) {
  // The first sequence goes to place 0, whatever was asked for. After that a gap is refused: with
  // two sequences 2 appends, while 3 is ignored, and so is a negative index, which becomes huge as
  // size_t.
  if (own_.empty()) idx = 0;
  const size_t index = static_cast<size_t>(idx);
  if (index > own_.size()) return;
  if (index == own_.size()) {
    own_.push_back(seq);
  } else {
    DisposeSequence(idx, enemy);
    own_[index] = seq;
  }
  PrepareResetSingle(idx);
}

void CommandSequenceExec::RemoveGlobalSequence(int idx, EnemyController* enemy) {
  const size_t index = static_cast<size_t>(idx);
  if (index >= own_.size()) return;
  DisposeSequence(idx, enemy);
  // The place is emptied but not erased, so the indices handed out for later sequences stay valid.
  own_[index] = nullptr;
  PrepareResetSingle(idx);
}

bool CommandSequenceExec::HasAssignSequence(int idx) const {
  return static_cast<size_t>(idx) < sequences().size() && sequences()[static_cast<size_t>(idx)];
}

bool CommandSequenceExec::HasSequencesCompleted(int completionCount, int sequenceLayer) const {
  const size_t layer = static_cast<size_t>(sequenceLayer);
  // A layer without a sequence has nothing to wait for. A layer of -1 asks for all slots, and one
  // beyond them passes.
  if (sequenceLayer >= 0 && layer < sequences().size() && !sequences()[layer]) return true;
  for (size_t i = 0; i < slots_.size(); ++i) {
    if (slots_[i].seqCompletion < completionCount && (sequenceLayer == -1 || layer == i)) return false;
  }
  return true;
}

void CommandSequenceExec::Dispose(EnemyController* enemy) {
  // Must come before the lists are dropped, as the current commands are found through them.
  for (int idx = 0; static_cast<size_t>(idx) < slots_.size(); ++idx) DisposeSequence(idx, enemy);
  ofState_ = nullptr;
  own_.clear();
  PrepareSequences();
}

void CommandSequenceExec::DisposeSequence(int idx, EnemyController* enemy) {
  // This also reaches a command that is still waiting for its delay, so Dispose may be called
  // without Execute before it.
  if (EnemyCommand* command = current(idx)) attempt(*command, [&] { command->Dispose(enemy); });
}

bool CommandSequenceExec::IsStateBlocked(EnemyController* enemy, const EnemyState& state) const {
  for (int idx = 0; static_cast<size_t>(idx) < slots_.size(); ++idx) {
    const Slot& slot = slots_[static_cast<size_t>(idx)];
    // A temporarily unblocked slot lets the state change although its command goes on running.
    if (slot.seqBlocked && !slot.seqTempUnblocked && current(idx)->CanBlockState(enemy, state)) return true;
  }
  return false;
}

bool CommandSequenceExec::OnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry) {
  bool isAnyReleased = false;
  for (int idx = 0; static_cast<size_t>(idx) < slots_.size(); ++idx) {
    if (!slots_[static_cast<size_t>(idx)].seqBlocked || !current(idx)->UnblockOnAnimationEnd(enemy, trackEntry)) {
      continue;
    }
    // Only moves to the next command; that one runs in a later ExecSequence.
    finish(idx, enemy);
    isAnyReleased = true;
  }
  return isAnyReleased;
}

bool CommandSequenceExec::OnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) {
  bool isAnyReleased = false;
  for (int idx = 0; static_cast<size_t>(idx) < slots_.size(); ++idx) {
    if (!slots_[static_cast<size_t>(idx)].seqBlocked) continue;
    const EnemyCommand& command = *current(idx);
    if (command.UnblockOnAnimationComplete(enemy, trackEntry)) {
      finish(idx, enemy);
      isAnyReleased = true;
    } else if (command.AllowTemporaryUnblockOnAnimationComplete(enemy, trackEntry)) {
      // Lasts until ExecSequence visits the slot again, which clears it.
      slots_[static_cast<size_t>(idx)].seqTempUnblocked = true;
      isAnyReleased = true;
    }
  }
  return isAnyReleased;
}

void CommandSequenceExec::OnAnimationEvent(EnemyController* enemy, engine::TrackEntry& trackEntry,
                                           const std::string& e) {
  for (int idx = 0; static_cast<size_t>(idx) < slots_.size(); ++idx) {
    // Only a command that holds its slot hears events; one still waiting for its delay doesn't.
    if (!slots_[static_cast<size_t>(idx)].seqBlocked) continue;
    EnemyCommand& command = *current(idx);
    attempt(command, [&] { command.OnAnimationEvent(enemy, trackEntry, e); });
  }
}

}  // namespace KTV
