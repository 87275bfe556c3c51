#pragma once

#include <memory>

#include "base/Random.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// One tier of difficulty: waves that are equally hard.
class EndlessDifficulty : public engine::Asset {
 public:
  const std::vector<WavesCollection*>& WavesCollections() const { return wavesCollections_; }
  std::vector<WavesCollection*>& WavesCollectionsCopy() { return wavesCollectionsCopy_; }  // not drawn in this round
  void RefreshWavesCollectionsCopy() { wavesCollectionsCopy_ = wavesCollections_; }

 private:
  friend void describe(engine::Type<EndlessDifficulty>& type);
  std::vector<WavesCollection*> wavesCollections_, wavesCollectionsCopy_;
};

// Draws the waves of endless and defense levels, tier after tier. One seed gives everybody the same ones. After some
// draws from the last tier the enemies grow stronger with each further one.
class EndlessWaveDraw {
 public:
  struct Drawn {
    const WavesCollection* collection;
    float ratio;     // of health
    float additive;  // to the speed
  };
  void Start(int seed);
  Drawn Next();
  int Seed() const { return seed_; }
  size_t CurrentDifficultyIndex() const { return currentDifficltyIndex_; }

 private:
  friend void describe(engine::Type<EndlessWaveDraw>& type);
  int wavesPerDifficulty_ = 3;
  int wavesBeforeEnemyScaling_ = 3;
  float enemyHealthScaling_ = 0.2f, enemyTimeScaling_ = 0.2f;
  std::vector<EndlessDifficulty*> endlessDifficulties_;  // easiest first

  int seed_ = 0;
  std::unique_ptr<base::SeededRandom> seededRandom_;
  size_t currentDifficltyIndex_ = 0;
  int currentDifficultyWavesCollectionsCount_ = 0, currentMaxDifficultyWavesCollectionsCount_ = 0;
};
void describe(engine::Type<EndlessWaveDraw>& type);

}  // namespace KTV
