/*
 * Checks that PoolsCreator fills the pools for a level bit by bit and tells the caller when it is
 * done. The fixture writes two enemy templates and a level with three waves, loads them as assets
 * and creates the pool manager. The tests then count idle spiders and snakes from frame to frame
 * and count the completion calls.
 */
#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/levels/Level.h"
#include "tests/engine/core/TestGame.h"

using KTV::PoolManager;

namespace {

class LevelPools : public testing::Test {
 protected:
  void SetUp() override {
    game.write("templates/Spider.json5", "{ EnemyAsset: {} }");
    game.write("templates/Snake.json5", "{ EnemyAsset: {} }");
    // Twenty seconds halve a wave, forty leave a fifth of it; the largest figure of a kind counts.
    game.write("assets/level.json5", R"({ in: {
      Loader: { EnemyAssetLoader: {} },
      Kinds: { SpawnDatabase: { enemyAssetConfigs: [
        { type: 'BossSpider01', template: 'Spider' }, { type: 'BossSnake01', template: 'Snake' } ] } },
      Pools: { PoolsCreator: { initialPoolInfos: [
        { template: 'Spider', poolSize: 1 }, { enemyAsset: 'BossSnake01', poolSize: 2 } ] } },
      Scene: { SceneInfo: { sceneName: 'dusk-yard' } },
      Looks: { EnemyVisualDatabase: {} },
      Level: { Level: { gameplayScene: '#Scene', waves: [
        { spawnDuration: 14.9, spawnSettings: [{ count: 2, kind: 'BossSpider01' }, { count: 1, kind: 'BossSpider01' }] },
        { spawnDuration: 20, spawnSettings: [{ count: 7, kind: 'BossSpider01' }] },
        { spawnDuration: 40, spawnSettings: [{ count: 5, kind: 'BossSnake01' }, { count: 9, kind: 'BossScorpio01' }] },
      ] } } } })");
    // Has to follow the writes above, as it loads what they put there.
    engine::Assets::loadAll();
    engine::Object::create("services").add<PoolManager>();
  }
  void TearDown() override { engine::Assets::unloadAll(); }
  static int spiders() { return PoolManager::GetInactivePoolSize("Spider"); }
  static int snakes() { return PoolManager::GetInactivePoolSize("Snake"); }

  TestGame game;
  int completed = 0;
  std::function<void()> onComplete = [this] { ++completed; };
};

TEST_F(LevelPools, HoldWhatTheLargestWaveNeedsAndGrowByOneAFrame) {
  auto& creator = *engine::Assets::only<KTV::PoolsCreator>();
  // Spiders need 2 + 1 = 3 in the first wave and 7 / 2, taken as 4, in the second, so 4. Snakes
  // need 5 / 5 = 1. That makes five instances, the first within this call.
  creator.CreatePools(*engine::Assets::only<KTV::Level>(), onComplete);
  for (int frame = 1; frame <= 4; ++frame) {
    EXPECT_EQ(spiders() + snakes(), frame);
    EXPECT_EQ(completed, 0);
    game.frames(1);
  }
  game.frames(3);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(spiders(), 4);
  EXPECT_EQ(snakes(), 1);
  // A kind without a template is told of and left out, so that the level still starts.
  EXPECT_THAT(game.errors, testing::ElementsAre(testing::HasSubstr("BossScorpio01")));

  // Nothing has to grow, so the completion comes within the call, without a frame.
  creator.CreatePool(KTV::EnemyAssetType::BossSnake01, 1, onComplete);  // it has that many already
  EXPECT_EQ(completed, 2);
  EXPECT_EQ(snakes(), 1);
}

TEST_F(LevelPools, TwoRequestsAtOnceAreBothToldWhenAllIsThere) {
  auto& creator = *engine::Assets::only<KTV::PoolsCreator>();
  creator.CreateInitialPools(onComplete);
  EXPECT_EQ(spiders(), 1);
  // Asked for while the initial pools, one spider and two snakes, are still growing. Its
  // completion must wait until all three spiders are there, and the first request must still get
  // its own.
  creator.CreatePool(KTV::EnemyAssetType::BossSpider01, 3, [&] {
    EXPECT_EQ(spiders(), 3);
    ++completed;
  });
  game.frames(6);
  EXPECT_EQ(completed, 2);
}

}  // namespace
