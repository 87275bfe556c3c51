// Levels in the whole game, without drawing.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/game/TimedGame.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/BulletBase.h"

namespace {

using engine::Assets;

class Play : public TimedGame {
 public:
  Play() : TimedGame({.picture = Game::Picture::Nothing}) { untilHub(); }
};

// From the tap on a level to the hero in its scenery: at most 100 ms of processor time beside the prescribed waits,
// whose frames are counted apart. Without a screen no pictures are read; on one, those that the build has prepared add
// 2 ms to the first level, and what the system takes for 30 MB of fresh memory.
void EnterLevel(benchmark::State& state) {
  Play play;
  const double start = Play::processorSeconds();
  for (int i = 0; i < 600; ++i) play.frame();
  const double idle = (Play::processorSeconds() - start) / 600;
  for (auto _ : state) {
    const double before = Play::processorSeconds();
    const int64_t frames = engine::Time::frame();
    play.enterLevel();
    state.SetIterationTime(Play::processorSeconds() - before -
                           idle * static_cast<double>(engine::Time::frame() - frames));
    play.leaveLevel();
  }
}
// The first one of a process, which still reads its scene and its figures, and later ones.
BENCHMARK(EnterLevel)->Name("EnterFirstLevel")->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(EnterLevel)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(100);

// A long evening. The bytes that each level leaves behind are what the save writes down of it.
void LevelAfterLevel(benchmark::State& state) {
  Play play;
  const auto playOne = [&] {
    play.enterLevel();
    play.leaveLevel();
  };
  for (int i = 0; i < 10; ++i) playOne();
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state) playOne();
  state.counters["bytes"] = (static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before)) /
                            static_cast<double>(state.iterations());
}
BENCHMARK(LevelAfterLevel)->Unit(benchmark::kMillisecond)->Iterations(300);

// An hour in which he doesn't touch the hub, by the minute: it must not grow, nor a frame take more than 0.1 ms beside
// what drawing it costs.
void HourInTheHub(benchmark::State& state) {
  TimedGame game({.picture = Game::Picture::Memory});
  game.untilHub();
  const auto minute = [&] {
    for (int i = 0; i < 60 * 60; ++i) game.frame();
  };
  minute();
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state) minute();
  state.counters["bytes"] = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
}
BENCHMARK(HourInTheHub)->Unit(benchmark::kMillisecond)->Iterations(60);

// Enemies with their minds, beside what the level costs without them: 40 at most 0.5 ms of processor time
// a frame, 300 at most 4 ms.
void Enemies(benchmark::State& state) {
  using Kinds = std::vector<KTV::EnemyAssetType>;
  static const Kinds KINDS = {KTV::EnemyAssetType::ZombieMale01Walking,  KTV::EnemyAssetType::ZombieFemaleThrow01,
                              KTV::EnemyAssetType::ZombieFemaleWeapon01, KTV::EnemyAssetType::ZombieMale02,
                              KTV::EnemyAssetType::ZombieSpecialFast01,  KTV::EnemyAssetType::ZombieSpecialFat01,
                              KTV::EnemyAssetType::ZombieSpecialTall01,  KTV::EnemyAssetType::ZombieMaleWeapon01};
  Play play;
  play.enterLevel();
  play.untilFight();
  const auto frames = [&](int count) {
    const double start = Play::processorSeconds();
    for (int i = 0; i < count; ++i) {
      KTV::PlayerStats::Instance()->ResetHealth();
      play.frame();
    }
    return (Play::processorSeconds() - start) / count;
  };
  frames(60);
  const double alone = frames(600);
  for (int i = 0; i < state.range(0); ++i) {
    const float x = (i % 2 ? 6.0f : -6.0f) * (1 + static_cast<float>(i) * 0.02f);
    TimedGame::send(KINDS[static_cast<size_t>(i) % KINDS.size()], x);
  }
  frames(60);
  for (auto _ : state) state.SetIterationTime(std::max(frames(60) - alone, 1e-9));
  state.counters["alive"] = Assets::only<KTV::SpawnedEnemiesInfo>()->SpawnedEnemiesCount();
}
BENCHMARK(Enemies)->Arg(40)->Arg(300)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

// 200 saw blades that fly through 40 of the dead, who have ten parts each: at most 1 ms of processor time a frame more
// than the same level and its dead cost without them.
void Projectiles(benchmark::State& state) {
  struct Harmless : KTV::ICardPropertyGlobalMultiplier {  // or nobody would be left soon
    KTV::CardPropertyType GlobalMultiplierCardPropertyType() const override { return KTV::CardPropertyType::Damage; }
    float GlobalMultiplierCardPropertyAmount() const override { return 0; }
  } harmless;
  Play play;
  play.enterLevel();
  play.untilFight();
  KTV::CardPropertyGlobalMultipliersInfo::Instance()->RegisterCardPropertyGlobalMultiplier(harmless);
  for (int i = 0; i < 40; ++i) {
    TimedGame::send(KTV::EnemyAssetType::ZombieMale01Walking, 6 + static_cast<float>(i) * 0.35f);
  }
  const auto& blade = *engine::Template::load("shots/SawBlade").get<KTV::BulletBase>();
  const auto frames = [&](int count, int blades) {
    const double start = Play::processorSeconds();
    for (int i = 0; i < count; ++i) {
      KTV::PlayerStats::Instance()->ResetHealth();
      for (int n = KTV::PoolManager::GetActivePoolSize(blade.object().name()); n < blades; ++n) {
        const float x = base::sharedRandom().range(0.0f, 12.0f), y = base::sharedRandom().range(0.3f, 2.2f);
        KTV::PoolManager::Spawn(blade, engine::Vec3(x, y), {}, [](KTV::BulletBase& shot) { shot.Initialize(0); });
      }
      play.frame();
    }
    return (Play::processorSeconds() - start) / count;
  };
  frames(120, 0);
  const double without = frames(600, 0);
  frames(120, 200);
  for (auto _ : state) state.SetIterationTime(std::max(frames(60, 200) - without, 1e-9));
  state.counters["blades"] = KTV::PoolManager::GetActivePoolSize(blade.object().name());
  state.counters["dead"] = Assets::only<KTV::SpawnedEnemiesInfo>()->SpawnedEnemiesCount();
  KTV::CardPropertyGlobalMultipliersInfo::Instance()->DeregisterCardPropertyGlobalMultiplier(harmless);
}
BENCHMARK(Projectiles)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

// 60 of the dead and 300 pooled effects: at most 2 ms a frame.
void FrameOfCrowdedLevel(benchmark::State& state) {
  Play play;
  play.enterLevel();
  play.untilFight();
  for (int i = 0; i < 60; ++i) {
    const float x = 12.0f + static_cast<float>(i) * 0.3f;
    TimedGame::send(KTV::EnemyAssetType::ZombieMale01Walking, x);
  }
  const engine::Object& effect = engine::Template::load("effects/Fire");
  for (int i = 0; i < 300; ++i) KTV::PoolManager::Spawn(effect, engine::Vec3(static_cast<float>(i) * 0.1f - 8, 1));
  for (int i = 0; i < 30; ++i) play.frame();
  for (auto _ : state) {
    KTV::PlayerStats::Instance()->ResetHealth();  // he has to bear it until the end
    play.frame();
  }
  state.counters["actors"] = Assets::only<KTV::SpawnedEnemiesInfo>()->SpawnedEnemiesCount();
  state.counters["effects"] = KTV::PoolManager::GetActivePoolSize(effect.name());
  int particles = 0;
  engine::Scenes::eachRoot([&](engine::Object& root) {
    for (const auto* system : root.allInChildren<engine::ParticleSystem>(false)) particles += system->count();
  });
  state.counters["particles"] = particles;
}
BENCHMARK(FrameOfCrowdedLevel)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
