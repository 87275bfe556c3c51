#include <gtest/gtest.h>

#include <filesystem>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/Assets.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/proving/ProvingGround.h"

// Ten seconds of everything at once: shots fly and meet their targets, nothing is logged as wrong, and what was spawned
// comes back to its pool. The pictures lie in the build folder, for people.
TEST(ProvingGroundTest, AllServicesWorkTogether) {
  std::vector<std::string> errors;
  base::Log::listen([&](base::Log::Level level, const std::string& line) {
    if (level == base::Log::Level::Error) errors.push_back(line);
  });
  base::seedSharedRandom(5);
  base::Clock::takeOver(1.8e9);
  {
    ProvingGround ground({.mode = engine::Renderer::Mode::Memory, .onlySaved = true});
    std::filesystem::create_directories(base::buildPath("pictures"));
    int sparks = 0, blood = 0, mostShots = 0;
    for (int frame = 1; frame <= 600; ++frame) {
      ground.app.frame(1.0f / 60);
      sparks = std::max(sparks, KTV::PoolManager::GetActivePoolSize("particles/Sparks"));
      blood = std::max(blood, KTV::PoolManager::GetActivePoolSize("particles/Blood"));
      mostShots = std::max(mostShots, KTV::PoolManager::GetActivePoolSize("proving/Shot"));
      if (frame == 90 || frame == 420) {
        ground.renderer.savePicture(base::buildPath("pictures/proving_") + std::to_string(frame) + ".png");
      }
    }
    EXPECT_GT(sparks, 0);
    EXPECT_GT(blood, 0);
    EXPECT_GT(mostShots, 1);
    EXPECT_LT(KTV::PoolManager::GetPoolSize("proving/Shot"), 40) << "shots don't come back";
  }
  base::Clock::release();
  base::Log::listen(nullptr);
  EXPECT_TRUE(errors.empty()) << errors.front();
}
