#include "game/enemies/minds/commands/WaitCommands.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/HealthObserver.h"

namespace KTV {

void describe(engine::Type<WaitRandomTimeCommand>& type) {
  type.base<EnemyCommand>();
  type.field("timeFrom", &WaitRandomTimeCommand::timeFrom_);
  type.field("timeTo", &WaitRandomTimeCommand::timeTo_);
}
void describe(engine::Type<ApplicationWaitRandomTimeCommand>& type) {
  type.base<EnemyCommand>();
  type.field("timeFrom", &ApplicationWaitRandomTimeCommand::timeFrom_);
  type.field("timeTo", &ApplicationWaitRandomTimeCommand::timeTo_);
}
void describe(engine::Type<SleepCommand>& type) { type.base<EnemyCommand>(); }
void describe(engine::Type<WaitUntillHealthThresholdCommand>& type) {
  type.base<EnemyCommand>();
  type.field("healthThresholdPercent", &WaitUntillHealthThresholdCommand::healthThresholdPercent_).required();
}
static engine::Registered<WaitRandomTimeCommand> registeredWait;
static engine::Registered<ApplicationWaitRandomTimeCommand> registeredApplicationWait;
static engine::Registered<SleepCommand> registeredSleep;
static engine::Registered<WaitUntillHealthThresholdCommand> registeredHealth;

// --- WaitRandomTimeCommand ---

float WaitRandomTimeCommand::GetRandomTime(EnemyController* enemy) const {
  const HealthObserverValue* value = healthObserver_ ? healthObserver_->GetHealthValue(enemy) : nullptr;
  return value ? base::sharedRandom().range(value->valueFrom, value->valueTo)
               : base::sharedRandom().range(timeFrom_, timeTo_);
}

void WaitRandomTimeCommand::ExecuteInternal(EnemyController* enemy) {
  if (!IsInstantaneous(enemy)) remainingTimeByController_[enemy] = GetRandomTime(enemy);
}

bool WaitRandomTimeCommand::OnUpdate(EnemyController* enemy, float deltaTime) {
  float* timeLeft = remainingTimeByController_.find(enemy);
  if (!timeLeft) return false;
  *timeLeft -= deltaTime;
  if (*timeLeft >= 0) return true;
  remainingTimeByController_.erase(enemy);
  return false;
}

void WaitRandomTimeCommand::OnEnemyHealthLevelChanged(EnemyController* enemy) {
  if (float* timeLeft = remainingTimeByController_.find(enemy)) *timeLeft = std::min(*timeLeft, GetRandomTime(enemy));
}

void WaitRandomTimeCommand::Dispose(EnemyController* enemy) {
  EnemyCommand::Dispose(enemy);
  remainingTimeByController_.erase(enemy);
}

// --- ApplicationWaitRandomTimeCommand ---

void ApplicationWaitRandomTimeCommand::ExecuteInternal(EnemyController*) {
  timeRemaining_ = base::sharedRandom().range(timeFrom_, timeTo_);
}

bool ApplicationWaitRandomTimeCommand::OnUpdate(EnemyController*, float deltaTime) {
  timeRemaining_ -= deltaTime;
  return timeRemaining_ > 0;
}

// --- SleepCommand ---

void SleepCommand::ExecuteInternal(EnemyController* enemy) { sleepForEnemies_[enemy] = true; }
bool SleepCommand::OnUpdate(EnemyController* enemy, float) {
  return !IsInstantaneous(enemy) && sleepForEnemies_.contains(enemy);
}
void SleepCommand::OnExplicitUpdate(EnemyController* enemy) { sleepForEnemies_.erase(enemy); }
void SleepCommand::Dispose(EnemyController* enemy) {
  EnemyCommand::Dispose(enemy);
  sleepForEnemies_.erase(enemy);
}

// --- WaitUntillHealthThresholdCommand ---

bool WaitUntillHealthThresholdCommand::isAbove(const EnemyController& enemy) const {
  return enemy.DamageControl().CurrentGlobalHealthPercent() > healthThresholdPercent_;
}

void WaitUntillHealthThresholdCommand::ExecuteInternal(EnemyController* enemy) {
  if (!IsInstantaneous(enemy) && isAbove(*enemy)) observeEnemies_[enemy] = true;
}

bool WaitUntillHealthThresholdCommand::OnUpdate(EnemyController* enemy, float) {
  return observeEnemies_.contains(enemy) && isAbove(*enemy);
}

void WaitUntillHealthThresholdCommand::Dispose(EnemyController* enemy) {
  EnemyCommand::Dispose(enemy);
  observeEnemies_.erase(enemy);
}

}  // namespace KTV
