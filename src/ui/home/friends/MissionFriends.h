#pragma once

#include "GCore/core/FBScore.h"
#include "ui/framework/Types.h"

namespace KTV {

class EndlessLevelController;
class UIGameplayScores;

// Tells a mission that begins how far the player's friends have come: the counter in the level, and on the endless road
// the graves with their portraits.
void OnFriendsScores(UIGameplayScores& gameplayScores, EndlessLevelController& endlessLevelController,
                     kvlib::MissionType missionType, std::vector<kvlib::FBScore> scores);

}  // namespace KTV
