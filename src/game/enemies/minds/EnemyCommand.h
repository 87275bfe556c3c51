#pragma once

#include <unordered_set>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

class EnemyDecision;
class EnemyState;
class HealthObserver;

// Which notice of its own animation lets a command go.
enum class UnblockCommandOn { AnimationEnd = 0, AnimationComplete = 1, All = 2, None = 3 };
void describe(engine::Enum<UnblockCommandOn>& names);

// Something that an enemy does: base of all kinds of commands. They are shared by the enemies that use them; what one
// must remember for an enemy it keeps in a ByEnemy, and forgets in Dispose().
//
// A command that holds back states (`blockStates`) keeps its sequence waiting until its OnUpdate() answers false or its
// animation lets it go; any other is done at once.
class EnemyCommand : public engine::Asset {
 public:
  virtual bool IsInstantaneous(EnemyController* enemy) const;
  virtual bool Execute(EnemyController* enemy);  // false when its decision forbids it
  virtual void ExecuteInternal(EnemyController* enemy) {}
  virtual void ExecuteDependentCommands(EnemyController* enemy);
  virtual bool OnUpdate(EnemyController* enemy, float deltaTime);  // whether it still runs
  virtual void OnExplicitUpdate(EnemyController* enemy) {}         // another command calls on it
  virtual bool CanBlockState(EnemyController* enemy, const EnemyState& state) const;
  virtual bool UnblockOnAnimationEnd(EnemyController* enemy, engine::TrackEntry& trackEntry) const;
  virtual bool UnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const;
  virtual void OnAnimationEvent(EnemyController* enemy, engine::TrackEntry& trackEntry, const std::string& e) {}
  // Whether it started this animation and waits for it.
  virtual bool IsEligibleForUnblockOnAnimation(EnemyController* enemy, engine::TrackEntry& trackEntry) const;
  virtual bool AllowTemporaryUnblockOnAnimationComplete(EnemyController* enemy, engine::TrackEntry& trackEntry) const;
  virtual void Dispose(EnemyController* enemy);
  virtual void OnEnemyHealthLevelChanged(EnemyController* enemy) {}  // its health observer calls it

  virtual bool NeedsEnemy() const { return true; }  // false: it can run for no enemy in particular
  void onLinked() override;

 protected:
  friend void describe(engine::Type<EnemyCommand>& type);
  bool isAllowed(EnemyController* enemy) const;  // by its decision

  HealthObserver* healthObserver_ = nullptr;
  EnemyDecision* decision_ = nullptr;
  bool negateDecision_ = false;
  UnblockCommandOn unblockOn_ = UnblockCommandOn::AnimationEnd;
  UnblockCommandOn temporaryUnblockOn_ = UnblockCommandOn::None;
  std::vector<EnemyState*> blockStates_;
  std::vector<EnemyCommand*> dependentCommands_;
  std::unordered_set<const EnemyState*> blockStatesSet_;
};
void describe(engine::Type<EnemyCommand>& type);

}  // namespace KTV
