#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "game/enemies/minds/ByEnemy.h"

namespace KTV {

class EnemyCommand;
class EnemyDecision;

enum class RandomRegisterKeys { AttackCollisionRampUp = 10000 };
void describe(engine::Enum<RandomRegisterKeys>& names);

// What was drawn by chance or saved for an enemy, until it leaves play.
class EnemyRandomRegister : public engine::Asset {
 public:
  void RegisterFloat(EnemyController& enemy, RandomRegisterKeys key, float value);
  void RemoveRegisteredFloat(EnemyController& enemy, RandomRegisterKeys key);
  void RegisterAnimationId(EnemyController& enemy, const EnemyCommand& command, int animationId);
  void RegisterDecisionVector(EnemyController& enemy, const EnemyDecision& decision, engine::Vec2 vector);
  void RegisterCommandVector(EnemyController& enemy, const EnemyCommand& command, engine::Vec2 vector);
  void Deregister(EnemyController& enemy);

  float GetRegisteredFloat(const EnemyController& enemy, RandomRegisterKeys key) const;  // -1 without one
  int GetRegisteredRandomAnimationId(const EnemyController& enemy, const EnemyCommand& command) const;  // -1 too
  engine::Vec2 GetDecisionVector(const EnemyController& enemy, const EnemyDecision& decision) const;    // (-1, -1)
  engine::Vec2 GetCommandVector(const EnemyController& enemy, const EnemyCommand& command) const;       // (0, 0)

 private:
  struct Memory {
    std::map<RandomRegisterKeys, float> floats;
    std::map<const EnemyCommand*, int> animationIds;
    std::map<const EnemyDecision*, engine::Vec2> decisionVectors;
    std::map<const EnemyCommand*, engine::Vec2> commandVectors;
  };
  ByEnemy<Memory> memory_;
};

}  // namespace KTV
