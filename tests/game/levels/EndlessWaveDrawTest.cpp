/*
 * Reads a draw with three difficulties from content, runs it with a fixed seed and compares the
 * order of the waves, their ratios and the last additive with stored values. The references to the
 * difficulties must be linked before Start, and each Start with the same seed must give the same
 * twelve draws.
 */
#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/modes/EndlessWaveDraw.h"
#include "tests/engine/core/TestGame.h"

using namespace KTV;

// Everybody who plays a mission meets the same waves, so these draws must never change.
TEST(EndlessWaveDraw, OneSeedGivesOneOrder) {
  TestGame game;
  game.write("assets/tiers.json5", R"({ in: {
    Easy: { EndlessDifficulty: { wavesCollections: ['#W0', '#W1', '#W2'] } },
    Fair: { EndlessDifficulty: { wavesCollections: ['#W0', '#W1', '#W2'] } },
    Hard: { EndlessDifficulty: { wavesCollections: ['#W0', '#W1', '#W2', '#W3'] } },
    W0: { WavesCollection: {} }, W1: { WavesCollection: {} }, W2: { WavesCollection: {} }, W3: { WavesCollection: {} },
  } })");
  game.app.start();
  EndlessWaveDraw draw;
  const std::string file = "test";
  const base::Json json =
      base::parseJson5("{ endlessDifficulties: ['@tiers/Easy', '@tiers/Fair', '@tiers/Hard'] }", file);
  engine::Linker linker(nullptr);
  engine::ContentValue<EndlessWaveDraw>::read(draw, {json, file, 1}, linker);
  linker.link();

  for (int round = 0; round < 2; ++round) {  // a second run begins anew
    draw.Start(42);
    std::string order;
    std::vector<float> ratios, additives;
    for (int i = 0; i < 12; ++i) {
      // Each difficulty lasts three draws, so the text reads 0:201, 1:102, 2:210, 2:301: the
      // difficulty's index, then the last character of each collection's name.
      if (i % 3 == 0) order += std::to_string(draw.CurrentDifficultyIndex()) + ":";
      const EndlessWaveDraw::Drawn drawn = draw.Next();
      order += drawn.collection->name().back();
      ratios.push_back(drawn.ratio);
      additives.push_back(drawn.additive);
    }
    EXPECT_EQ(order, "0:2011:1022:2102:301");
    // The ratio stays at 1 until the hardest difficulty is repeated, then grows by 0.2 a draw, up
    // to 1.6 at the twelfth.
    EXPECT_THAT(ratios, testing::Pointwise(testing::FloatEq(),
                                           {1.f, 1.f, 1.f, 1.f, 1.f, 1.f, 1.f, 1.f, 1.f, 1.2f, 1.4f, 1.6f}));
    EXPECT_FLOAT_EQ(additives.back(), 0.6f);
  }
}
