#include "game/levels/EndlessLevelController.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<EndlessLevelController> registered;
static engine::Registered<DefenseLevelController> registeredDefense;

// The waves of these two come with their generators.
void EndlessLevelController::StartEndlessLevel(Level& level) {}
void EndlessLevelController::ResetSpawnedObjects() {}
void DefenseLevelController::StartEndlessLevel(Level& level) {}

}  // namespace KTV
