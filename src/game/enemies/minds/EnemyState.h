#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Checked.h"
#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

class BlockedStatesByEnemy;
class CommandSequence;
class EnemyCollisionLogic;
class EnemyCommand;
class EnemyDecision;
class EnemyState;

// A way from one state to another, open when its decision says so. In content mostly [decision, toState].
class EnemyStateTransition {
 public:
  bool IgnoreBlockedStates() const { return ignoreBlockedStates_; }
  EnemyState* ToState() const { return toState_; }
  bool CanMakeTransition(EnemyState& state, EnemyController& enemy) const;
  bool BlocksStates() const;  // whatever its decision says

 private:
  friend void describe(engine::Type<EnemyStateTransition>& type);
  friend struct engine::ContentValue<EnemyStateTransition>;
  friend class EnemyState;
  static void BlockStates(EnemyState& state, EnemyController& enemy, const std::vector<EnemyState*>& states,
                          bool block);

  EnemyDecision* blockingDecision_ = nullptr;  // when false, nothing below counts
  EnemyDecision* decision_ = nullptr;
  bool negate_ = false;
  bool ignoreBlockedStates_ = false;
  EnemyState* toState_ = nullptr;
  std::vector<EnemyState*> blockStatesOnTrue_, unblockStatesOnTrue_, blockStatesOnFalse_;
};
void describe(engine::Type<EnemyStateTransition>& type);

// Runs a command when an animation starts, is complete or ends.
struct OnAnimationStateCommand {
  void Execute(EnemyController& enemy, const engine::TrackEntry& trackEntry) const;

  std::string animationName;
  EnemyCommand* command = nullptr;
};
void describe(engine::Type<OnAnimationStateCommand>& type);

// Runs a command at an event of an animation, or without a name of all of them. In content mostly [event, command].
struct OnAnimationEventStateCommand : OnAnimationStateCommand {
  void Execute(EnemyController& enemy, const engine::TrackEntry& trackEntry, const std::string& e) const;

  std::string animationEvent;
};
void describe(engine::Type<OnAnimationEventStateCommand>& type);

// Leaves out two occurrences of an event, counted from 1.
struct AnimationEventCounter {
  int count = 0;
  int blockRecurrence01 = 0, blockRecurrence02 = 0;
};

// What an enemy does for a while, and what it does next. Enemies share their states; a state may build upon another
// one, whose behaviour comes first. Kinds with behaviour of their own override the hooks and call the base's first.
class EnemyState : public engine::Asset, public engine::Checked {
 public:
  const std::vector<CommandSequence*>& CommandSequences() const { return cmdSequence_; }
  EnemyCollisionLogic* CollisionLogic() const { return collisionLogic_; }

  virtual void OnEnter(EnemyController& enemy, EnemyState* oldState);
  virtual void UpdateState(EnemyController& enemy, float deltaTime);
  virtual void OnExit(EnemyController& enemy, EnemyState* newState);  // none when it leaves play
  virtual void OnAnimationStart(EnemyController& enemy, engine::TrackEntry& trackEntry);
  virtual void OnAnimationEvent(EnemyController& enemy, engine::TrackEntry& trackEntry, const std::string& e);
  virtual void OnAnimationEnd(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState);
  virtual void OnAnimationComplete(EnemyController& enemy, engine::TrackEntry& trackEntry, bool unblockedState);
  virtual void OnStateTriggerEnter2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                     engine::Collider& collision, EnemyWeaponController* weapon);
  virtual void OnStateTriggerStay2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                    engine::Collider& collision, EnemyWeaponController* weapon);
  virtual void OnStateTriggerExit2D(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                    engine::Collider& collision, EnemyWeaponController* weapon);

  void BlockStateForEnemy(EnemyController& enemy, const EnemyState& state);
  void UnblockStateForEnemy(EnemyController& enemy, const EnemyState& state);
  void TryToMakeTransition(EnemyController& enemy);
  void BlockAnimationEventCounter(const std::string& eventName, int blockRecurrence01, int blockRecurrence02);
  // Runs each command once and disposes of it.
  static void ExecuteCommandArray(EnemyController* enemy, const std::vector<EnemyCommand*>& cmds);
  std::string fault() const override;

 private:
  friend void describe(engine::Type<EnemyState>& type);
  bool CheckTransitions(const std::vector<EnemyStateTransition>& transitions, EnemyController& enemy);

  EnemyState* baseState_ = nullptr;
  BlockedStatesByEnemy* blockedStatesByEnemy_ = nullptr;
  bool removeBlockedStatesOnEnter_ = false;
  EnemyCollisionLogic* collisionLogic_ = nullptr;
  std::vector<EnemyCommand*> onEnterCmd_, onExitCmd_;
  std::vector<CommandSequence*> cmdSequence_;
  std::vector<OnAnimationStateCommand> onAnimationStartCmd_;
  std::vector<OnAnimationEventStateCommand> onAnimationEventCmd_;
  std::vector<OnAnimationStateCommand> onAnimationCompleteCmd_, onAnimationEndCmd_;
  std::vector<EnemyStateTransition> transitions_;  // the first that is open counts
  std::map<std::string, AnimationEventCounter> counterByAnimationEvent_;
};
void describe(engine::Type<EnemyState>& type);

}  // namespace KTV

template <>
struct engine::ContentValue<KTV::OnAnimationEventStateCommand>
    : engine::detail::PlainValue<KTV::OnAnimationEventStateCommand> {
  static void read(KTV::OnAnimationEventStateCommand& out, const Content& in, Linker& linker);
};
template <>
struct engine::ContentValue<KTV::EnemyStateTransition> {
  static void read(KTV::EnemyStateTransition& out, const Content& in, Linker& linker);
  static void copy(const KTV::EnemyStateTransition& from, KTV::EnemyStateTransition& to, const Remap& remap);
};
