/*
 * Declares enemy commands that switch colliders, weak spots and collision logic, along with the
 * controls that two of them take as lists. A control pairs a kind of body part with what to do to
 * it. The commands hold only these settings and nothing about an enemy, which comes in with each
 * call.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "game/enemies/minds/EnemyCommand.h"
#include "game/levels/InteractableType.h"

namespace KTV {

// Commands that say where an enemy can be hit.

class ActivateAllCollidersCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ActivateAllCollidersCommand>& type);
  bool activateColliders_ = true;
};

struct EnemyBodyPartColliderActivationControl {
  enum class EnemyBodyPartColliderActivationControlType { Activate = 0, Deactivate = 1, SpecificSubColliders = 2 };

  InteractableType type = InteractableType::EnemyCore;
  EnemyBodyPartColliderActivationControlType controlType = EnemyBodyPartColliderActivationControlType::Activate;
  // Read only for SpecificSubColliders; the other two control types ignore it.
  std::vector<uint8_t> subColliders;  // 1: on, one for each collider of the part
};
void describe(engine::Enum<EnemyBodyPartColliderActivationControl::EnemyBodyPartColliderActivationControlType>& names);
void describe(engine::Type<EnemyBodyPartColliderActivationControl>& type);

class EnemyBodyPartColliderCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<EnemyBodyPartColliderCommand>& type);
  std::vector<EnemyBodyPartColliderActivationControl> enemyBodyParts_;
};

// Applies to every part of its kind that has a weak spot, which is shown for Activate and hidden
// for Deactivate.
struct WeakSpotActivationControl {
  enum class EnemyWeakSpotActivationControlType { Activate = 0, Deactivate = 1 };

  InteractableType type = InteractableType::EnemyCore;
  EnemyWeakSpotActivationControlType controlType = EnemyWeakSpotActivationControlType::Activate;
};
void describe(engine::Enum<WeakSpotActivationControl::EnemyWeakSpotActivationControlType>& names);
void describe(engine::Type<WeakSpotActivationControl>& type);

class WeakSpotActivationCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<WeakSpotActivationCommand>& type);
  std::vector<WeakSpotActivationControl> weakSpots_;
};

// Makes what attacks dangerous, as the collision logic of the enemy's state has it.
class CollisionLogicActivationCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<CollisionLogicActivationCommand>& type);
  // False unless set, unlike activateColliders_ above, so the default is to call the logic's
  // deactivation.
  bool activate_ = false;
};

}  // namespace KTV
