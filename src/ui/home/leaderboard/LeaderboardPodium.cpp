#include "ui/home/leaderboard/LeaderboardPodium.h"

#include "GCore/core/FBScore.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/player/PlayerSkin.h"

namespace KTV {

void describe(engine::Type<LeaderboardPodiumPlace>& type) {
  type.field("place", &LeaderboardPodiumPlace::place).required();
  type.field("figure", &LeaderboardPodiumPlace::figure).required();
  type.field("nameLabel", &LeaderboardPodiumPlace::nameLabel).required();
  type.field("scoreLabel", &LeaderboardPodiumPlace::scoreLabel).required();
}
void describe(engine::Type<LeaderboardPodium>& type) { type.field("places", &LeaderboardPodium::places_).required(); }
static engine::Registered<LeaderboardPodium> registered;

void LeaderboardPodium::Initalize(const std::vector<LeaderboardRow::Score>& scores) {
  for (size_t i = 0; i < places_.size(); ++i) {
    const LeaderboardPodiumPlace& each = places_[i];
    each.place->setActive(i < scores.size());
    if (i >= scores.size()) continue;
    each.figure->setPicture(LeaderboardRow::HeroOf(*scores[i]).UPPlayerSkinOffer());
    each.nameLabel->setText(scores[i]->getName());
    each.scoreLabel->setText(LeaderboardRow::ScoreText(*scores[i]));
  }
}

}  // namespace KTV
