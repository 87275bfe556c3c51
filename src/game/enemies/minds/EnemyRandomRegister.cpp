#include "game/enemies/minds/EnemyRandomRegister.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"

namespace KTV {

void describe(engine::Enum<RandomRegisterKeys>& names) {
  names.value("AttackCollisionRampUp", RandomRegisterKeys::AttackCollisionRampUp);
}
static engine::Registered<EnemyRandomRegister> registered;

template <class Key, class Value>
static Value valueOr(const std::map<Key, Value>* values, const Key& key, Value otherwise) {
  if (!values) return otherwise;
  auto it = values->find(key);
  return it == values->end() ? otherwise : it->second;
}

void EnemyRandomRegister::RegisterFloat(EnemyController& enemy, RandomRegisterKeys key, float value) {
  memory_[&enemy].floats[key] = value;
}
void EnemyRandomRegister::RemoveRegisteredFloat(EnemyController& enemy, RandomRegisterKeys key) {
  if (Memory* memory = memory_.find(&enemy)) memory->floats.erase(key);
}
void EnemyRandomRegister::RegisterAnimationId(EnemyController& enemy, const EnemyCommand& command, int animationId) {
  memory_[&enemy].animationIds[&command] = animationId;
}
void EnemyRandomRegister::RegisterDecisionVector(EnemyController& enemy, const EnemyDecision& decision,
                                                 engine::Vec2 vector) {
  memory_[&enemy].decisionVectors[&decision] = vector;
}
void EnemyRandomRegister::RegisterCommandVector(EnemyController& enemy, const EnemyCommand& command,
                                                engine::Vec2 vector) {
  memory_[&enemy].commandVectors[&command] = vector;
}
void EnemyRandomRegister::Deregister(EnemyController& enemy) { memory_.erase(&enemy); }

float EnemyRandomRegister::GetRegisteredFloat(const EnemyController& enemy, RandomRegisterKeys key) const {
  const Memory* memory = memory_.find(&enemy);
  return valueOr(memory ? &memory->floats : nullptr, key, -1.0f);
}
int EnemyRandomRegister::GetRegisteredRandomAnimationId(const EnemyController& enemy,
                                                        const EnemyCommand& command) const {
  const Memory* memory = memory_.find(&enemy);
  return valueOr(memory ? &memory->animationIds : nullptr, &command, -1);
}
engine::Vec2 EnemyRandomRegister::GetDecisionVector(const EnemyController& enemy, const EnemyDecision& decision) const {
  const Memory* memory = memory_.find(&enemy);
  return valueOr(memory ? &memory->decisionVectors : nullptr, &decision, engine::Vec2{-1, -1});
}
engine::Vec2 EnemyRandomRegister::GetCommandVector(const EnemyController& enemy, const EnemyCommand& command) const {
  const Memory* memory = memory_.find(&enemy);
  return valueOr(memory ? &memory->commandVectors : nullptr, &command, engine::Vec2{});
}

}  // namespace KTV
