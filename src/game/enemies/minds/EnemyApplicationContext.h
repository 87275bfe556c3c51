#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/CommandSequenceExec.h"

namespace KTV {

class EnemyComputeDecision;

// Runs what belongs to no enemy alone: sequences for as long as one of them wants it, and decisions about a crowd.
class EnemyApplicationContext : public engine::Asset {
 public:
  void OnUpdate();
  void RegisterEnemyCommandSequence(CommandSequence& sequence);
  void DeregisterEnemyCommandSequence(CommandSequence& sequence);
  void RegisterComputeDecision(EnemyComputeDecision& computeDecision);
  void DeregisterComputeDecision(EnemyComputeDecision& computeDecision);
  void onDisable() override;

 private:
  struct Request {
    CommandSequence* sequence;
    int count, idx;
  };
  Request* find(const CommandSequence& sequence);

  CommandSequenceExec enemyCommandSequenceExec_;
  std::vector<Request> requests_;
  std::vector<EnemyComputeDecision*> computeDecisions_;
};

// Drives it, once for the whole process.
class EnemyApplicationContextController : public engine::Component {
 public:
  void onCreate() override;
  void onFrame() override;

 private:
  engine::Only<EnemyApplicationContext> appContext_;
};

}  // namespace KTV
