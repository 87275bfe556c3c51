#pragma once

#include "ui/home/leaderboard/LeaderboardRow.h"

namespace KTV {

struct LeaderboardPodiumPlace {
  engine::Object* place = nullptr;  // with all that stands on it
  engine::Image* figure = nullptr;
  engine::Label *nameLabel = nullptr, *scoreLabel = nullptr;
};

// The best three, in the sun.
class LeaderboardPodium : public engine::Component {
 public:
  void Initalize(const std::vector<LeaderboardRow::Score>& scores);

 private:
  friend void describe(engine::Type<LeaderboardPodium>& type);
  std::vector<LeaderboardPodiumPlace> places_;  // the first one first
};

}  // namespace KTV
