#include "game/enemies/minds/EnemyApplicationContext.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/enemies/minds/Attempt.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/minds/decisions/JumpComputeDecision.h"
#include "game/framework/TimeController.h"

namespace KTV {

static engine::Registered<EnemyApplicationContext> registered;

void EnemyApplicationContext::OnUpdate() {
  const float deltaTime = TimeController::DeltaTime();
  enemyCommandSequenceExec_.OnUpdate(nullptr, deltaTime);
  for (EnemyComputeDecision* decision : std::vector(computeDecisions_)) {
    attempt(*decision, [&] { decision->OnUpdate(deltaTime); });
  }
}

EnemyApplicationContext::Request* EnemyApplicationContext::find(const CommandSequence& sequence) {
  auto it = std::find_if(requests_.begin(), requests_.end(),
                         [&](const Request& request) { return request.sequence == &sequence; });
  return it == requests_.end() ? nullptr : &*it;
}

void EnemyApplicationContext::RegisterEnemyCommandSequence(CommandSequence& sequence) {
  if (Request* running = find(sequence)) {
    ++running->count;
    return;
  }
  for (const EnemyCommand* command : sequence.Commands()) {
    if (!command->NeedsEnemy()) continue;
    throw std::runtime_error("'@" + sequence.name() + "' can't run for all enemies: '@" + command->name() +
                             "' needs one");
  }
  requests_.push_back({&sequence, 1, enemyCommandSequenceExec_.AddGlobalSequence(&sequence, nullptr)});
}

void EnemyApplicationContext::DeregisterEnemyCommandSequence(CommandSequence& sequence) {
  Request* running = find(sequence);
  if (!running || --running->count > 0) return;
  enemyCommandSequenceExec_.RemoveGlobalSequence(running->idx, nullptr);
  std::erase_if(requests_, [&](const Request& request) { return request.sequence == &sequence; });
}

void EnemyApplicationContext::RegisterComputeDecision(EnemyComputeDecision& computeDecision) {
  if (std::find(computeDecisions_.begin(), computeDecisions_.end(), &computeDecision) == computeDecisions_.end()) {
    computeDecisions_.push_back(&computeDecision);
  }
}

void EnemyApplicationContext::DeregisterComputeDecision(EnemyComputeDecision& computeDecision) {
  std::erase(computeDecisions_, &computeDecision);
}

void EnemyApplicationContext::onDisable() {
  enemyCommandSequenceExec_.Dispose(nullptr);
  requests_.clear();
}

// --- its driver ---

static engine::Registered<EnemyApplicationContextController> registeredController;

void EnemyApplicationContextController::onCreate() {
  if (engine::Only<EnemyApplicationContextController>() != this) return object().destroy();
  object().keepAcrossLoads();
}

void EnemyApplicationContextController::onFrame() { appContext_->OnUpdate(); }

}  // namespace KTV
