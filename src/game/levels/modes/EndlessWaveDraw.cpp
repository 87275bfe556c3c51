/*
 * Picks waves with a seeded random source, repeating none until its tier's list is used up, and
 * moves up a tier after a set number of draws. Start must come before Next, since it creates that
 * source. What is left to draw lives in the EndlessDifficulty assets, while tier and counters are
 * kept here.
 */
#include "game/levels/modes/EndlessWaveDraw.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "game/levels/LevelAssets.h"

namespace KTV {

void describe(engine::Type<EndlessDifficulty>& type) {
  type.field("wavesCollections", &EndlessDifficulty::wavesCollections_).required();
}
void describe(engine::Type<EndlessWaveDraw>& type) {
  using T = EndlessWaveDraw;
  type.field("wavesPerDifficulty", &T::wavesPerDifficulty_);
  type.field("wavesBeforeEnemyScaling", &T::wavesBeforeEnemyScaling_);
  type.field("enemyHealthScaling", &T::enemyHealthScaling_);
  type.field("enemyTimeScaling", &T::enemyTimeScaling_);
  type.field("endlessDifficulties", &T::endlessDifficulties_).required();
}
static engine::Registered<EndlessDifficulty> registered;

void EndlessWaveDraw::Start(int seed) {
  seed_ = seed;
  seededRandom_ = std::make_unique<base::SeededRandom>(seed);
  // Refilled so that the same seed gives the same draws on a replay, whatever the last run left
  // over.
  for (EndlessDifficulty* difficulty : endlessDifficulties_) difficulty->RefreshWavesCollectionsCopy();
  currentDifficltyIndex_ = 0;
  currentDifficultyWavesCollectionsCount_ = currentMaxDifficultyWavesCollectionsCount_ = 0;
}

EndlessWaveDraw::Drawn EndlessWaveDraw::Next() {
  EndlessDifficulty& difficulty = *endlessDifficulties_.at(currentDifficltyIndex_);
  std::vector<WavesCollection*>& left = difficulty.WavesCollectionsCopy();
  if (left.empty()) difficulty.RefreshWavesCollectionsCopy();
  if (left.empty()) throw std::runtime_error(difficulty.name() + " has no waves");
  const int index = seededRandom_->range(0, static_cast<int>(left.size()));
  Drawn drawn{left[static_cast<size_t>(index)], 1, 0};
  left.erase(left.begin() + index);

  // Taken before the tier moves, so the draw that leads into the last tier is not counted there.
  // With three tiers and the default numbers, draws 7 to 9 keep a ratio of 1, draw 10 gets 1.2 and
  // draw 11 gets 1.4.
  const bool isLast = currentDifficltyIndex_ + 1 == endlessDifficulties_.size();
  if (isLast && ++currentMaxDifficultyWavesCollectionsCount_ > wavesBeforeEnemyScaling_) {
    const auto beyond = static_cast<float>(currentMaxDifficultyWavesCollectionsCount_ - wavesBeforeEnemyScaling_);
    drawn.ratio += enemyHealthScaling_ * beyond;
    drawn.additive = enemyTimeScaling_ * beyond;
  }
  if (++currentDifficultyWavesCollectionsCount_ >= wavesPerDifficulty_) {
    if (!isLast) ++currentDifficltyIndex_;
    currentDifficultyWavesCollectionsCount_ = 0;
  }
  return drawn;
}

}  // namespace KTV
