/*
 * Switches the places where an enemy can be hit, and the collision logic of its state, on or off.
 * Two of the commands go through a list of controls, each naming a kind of body part, and apply it
 * to every part of that kind through forEachPart. The other two hand a single flag to the enemy or
 * to its current state's logic. The commands change nothing in themselves when they run.
 */
#include "game/enemies/commands/BodyPartCommands.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/enemies/minds/EnemyCollisionLogic.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

using ColliderControl = EnemyBodyPartColliderActivationControl::EnemyBodyPartColliderActivationControlType;
using WeakSpotControl = WeakSpotActivationControl::EnemyWeakSpotActivationControlType;

void describe(engine::Enum<ColliderControl>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<WeakSpotControl>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<EnemyBodyPartColliderActivationControl>& type) {
  type.field("type", &EnemyBodyPartColliderActivationControl::type);
  type.field("controlType", &EnemyBodyPartColliderActivationControl::controlType);
  type.field("subColliders", &EnemyBodyPartColliderActivationControl::subColliders);
}
void describe(engine::Type<WeakSpotActivationControl>& type) {
  type.field("type", &WeakSpotActivationControl::type);
  type.field("controlType", &WeakSpotActivationControl::controlType);
}
void describe(engine::Type<ActivateAllCollidersCommand>& type) {
  type.base<EnemyCommand>();
  type.field("activateColliders", &ActivateAllCollidersCommand::activateColliders_);
}
void describe(engine::Type<EnemyBodyPartColliderCommand>& type) {
  type.base<EnemyCommand>();
  type.field("enemyBodyParts", &EnemyBodyPartColliderCommand::enemyBodyParts_).required();
}
void describe(engine::Type<WeakSpotActivationCommand>& type) {
  type.base<EnemyCommand>();
  type.field("weakSpots", &WeakSpotActivationCommand::weakSpots_).required();
}
void describe(engine::Type<CollisionLogicActivationCommand>& type) {
  type.base<EnemyCommand>();
  type.field("activate", &CollisionLogicActivationCommand::activate_).required();
}
// The commands are registered here, while the control structs are only described, as they appear
// just inside the commands' lists.
static engine::Registered<ActivateAllCollidersCommand> registeredAll;
static engine::Registered<EnemyBodyPartColliderCommand> registeredParts;
static engine::Registered<WeakSpotActivationCommand> registeredWeakSpots;
static engine::Registered<CollisionLogicActivationCommand> registeredLogic;

// A kind of part that the enemy lacks is passed over.
template <class Action>
static void forEachPart(const EnemyController& enemy, InteractableType type, Action action) {
  const std::vector<EnemyBodyPart*>* parts = enemy.GetEnemyBodyPartsByType(type);
  if (!parts) return;
  for (EnemyBodyPart* part : *parts) action(*part);
}

void ActivateAllCollidersCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->ActivateAllColliders(activateColliders_);
}

// Controls run in list order, so when two name the same kind of part, the later one is applied
// last.
void EnemyBodyPartColliderCommand::ExecuteInternal(EnemyController* enemy) {
  for (const EnemyBodyPartColliderActivationControl& control : enemyBodyParts_) {
    forEachPart(*enemy, control.type, [&](EnemyBodyPart& part) {
      if (control.controlType == ColliderControl::SpecificSubColliders) {
        // The bytes are copied into the list that the part takes: 1, 0, 1 asks for the first and
        // third collider.
        part.SpecificCollidersActivation({control.subColliders.begin(), control.subColliders.end()});
      } else {
        // Only Activate and Deactivate are meant to get here, which become true and false.
        part.CollidersActivation(control.controlType == ColliderControl::Activate);
      }
    });
  }
}

void WeakSpotActivationCommand::ExecuteInternal(EnemyController* enemy) {
  for (const WeakSpotActivationControl& control : weakSpots_) {
    forEachPart(*enemy, control.type, [&](EnemyBodyPart& part) {
      // Parts of one kind may differ: those without a weak spot are passed over and the rest still
      // switched.
      if (!part.WeakSpot()) return;
      control.controlType == WeakSpotControl::Activate ? part.WeakSpot()->Show() : part.WeakSpot()->Hide();
    });
  }
}

// The logic is looked up at each run, so the same command acts on whichever state is current then.
// Without a state, or with one that has no collision logic, it does nothing.
void CollisionLogicActivationCommand::ExecuteInternal(EnemyController* enemy) {
  const EnemyState* state = enemy->CurrentState();
  EnemyCollisionLogic* logic = state ? state->CollisionLogic() : nullptr;
  if (!logic) return;
  activate_ ? logic->OnCollidersActivation(*enemy) : logic->OnCollidersDeactivation(*enemy);
}

}  // namespace KTV
