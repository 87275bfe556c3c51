#include "game/enemies/minds/decisions/JumpComputeDecision.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyApplicationContext.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<JumpComputeDecision>& type) {
  type.base<EnemyComputeDecision>();
  type.field("timeoutBeforeJump", &JumpComputeDecision::timeoutBeforeJump_);
}
static engine::Registered<JumpComputeDecision> registered;

void EnemyComputeDecision::RegisterEnemy(EnemyController& enemy, bool allowAction) {
  const bool isFirst = enemies_.empty();
  enemies_[&enemy] = allowAction;
  if (isFirst) enemyApplicaitonContext_->RegisterComputeDecision(*this);
}

void EnemyComputeDecision::DeregisterEnemy(EnemyController& enemy) {
  if (!enemies_.erase(&enemy) || !enemies_.empty()) return;
  enemyApplicaitonContext_->DeregisterComputeDecision(*this);
  Dispose();
}

void JumpComputeDecision::OnUpdate(float deltaTime) {
  if (enemies_.size() <= 1) return Dispose();
  rightSideEnemies_.clear();
  leftSideEnemies_.clear();
  const float playerX = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  for (const auto& entry : enemies_) {
    if (!entry.enemy) continue;
    const bool isLeft = entry.enemy->object().worldPosition().x < playerX;
    (isLeft ? leftSideEnemies_ : rightSideEnemies_).push_back(entry.enemy);
  }
  if (rightSideEnemies_.size() < 2 && leftSideEnemies_.size() < 2) {
    timeToJump_ = 0;
    return;
  }
  if (enemyToJump_) return;
  timeToJump_ += deltaTime;
  if (timeToJump_ > timeoutBeforeJump_) enemyToJump_ = GetEnemyToJump();
}

EnemyController* JumpComputeDecision::GetEnemyToJump() const {
  EnemyController* right = GetEnemyAllowedToJump(rightSideEnemies_);
  return right ? right : GetEnemyAllowedToJump(leftSideEnemies_);
}

EnemyController* JumpComputeDecision::GetEnemyAllowedToJump(const Side& list) const {
  if (list.size() < 2) return nullptr;
  const size_t start = static_cast<size_t>(base::sharedRandom().range(0, static_cast<int>(list.size())));
  for (size_t i = 0; i < list.size(); ++i) {
    EnemyController* enemy = list[(start + i) % list.size()].get();
    const bool* isAllowed = enemies_.find(enemy);
    if (isAllowed && *isAllowed) return enemy;
  }
  return nullptr;
}

bool JumpComputeDecision::Decide(EnemyController* enemy) {
  if (!enemy || !(enemyToJump_ == enemy)) return false;
  Dispose();
  return true;
}

void JumpComputeDecision::DeregisterEnemy(EnemyController& enemy) {
  EnemyComputeDecision::DeregisterEnemy(enemy);
  if (enemyToJump_ == &enemy) enemyToJump_ = GetEnemyToJump();
}

void JumpComputeDecision::Dispose() {
  enemyToJump_ = nullptr;
  timeToJump_ = 0;
  rightSideEnemies_.clear();
  leftSideEnemies_.clear();
}

}  // namespace KTV
