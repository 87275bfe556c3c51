#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/home/leaderboard/LeaderboardRow.h"

namespace engine {
class ScrollRect;
}

namespace KTV {

// The list of the best. The player's own row stays in sight: when it is scrolled out, a copy stands at that edge.
class Leaderboard : public engine::Component {
 public:
  using Score = LeaderboardRow::Score;
  void Initalize(const std::vector<Score>& scores, const Score& ownScore);  // the own one may be none
  void OnScreenClose();

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<Leaderboard>& type);
  void OnScrollValueChanged(engine::Vec2 position);
  void OnScrollEndDelay();  // portraits are only fetched for whom one stops to look at
  void ShowPinnedRows();
  float Top(const LeaderboardRow& row) const;  // of the list, downwards

  LeaderboardRow* spawnLeaderboardRow_ = nullptr;
  engine::ScrollRect* scrollRect_ = nullptr;
  LeaderboardRow *topRow_ = nullptr, *bottomRow_ = nullptr;

  std::vector<LeaderboardRow*> leaderboardRows_;  // by score
  LeaderboardRow* ownLeaderboardRow_ = nullptr;
  engine::Tween scrollEnd_;
};

}  // namespace KTV
