#include "ui/home/friends/MissionFriends.h"

#include "game/levels/modes/EndlessLevelController.h"
#include "ui/home/avatars/BulkAvatarCache.h"
#include "ui/level/scores/UIGameplayScores.h"
#include "ui/level/scores/UIGameplayScoresPanel.h"

namespace KTV {

void OnFriendsScores(UIGameplayScores& gameplayScores, EndlessLevelController& endlessLevelController,
                     kvlib::MissionType missionType, std::vector<kvlib::FBScore> scores) {
  gameplayScores.OnFBScoresCB(missionType, scores);
  if (missionType != kvlib::MissionType::Daily) {
    if (UIGameplayScoresPanel* panel = UIGameplayScoresPanel::Instance()) panel->OnFBCallback();
    return;
  }
  std::vector<URLPlusCacheKey> portraits;
  for (const kvlib::FBScore& each : scores) {
    if (each.getPic() && each.getPicCacheKey()) portraits.push_back({*each.getPic(), *each.getPicCacheKey()});
  }
  if (portraits.empty()) return endlessLevelController.OnSpawnGraves(scores, nullptr);
  BulkAvatarCache::Instance()->LoadAvatars(portraits, [&endlessLevelController, run = endlessLevelController.Run(),
                                                       scores = std::move(scores)](const AvatarsByKey& avatars) {
    if (run == endlessLevelController.Run()) endlessLevelController.OnSpawnGraves(scores, &avatars);
  });
}

}  // namespace KTV
