// Levels in the whole game, without drawing.
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <time.h>

#include "app/Game.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PoolManager.h"
#include "game/framework/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/World.h"
#include "game/player/CardPropertyGlobalMultipliersInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/BulletBase.h"
#include "ui/framework/UIInstanceMain.h"

namespace {

using engine::Assets;
using KTV::GameState;

constexpr float FRAME = 1.0f / 60;

double processorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// A returning player in his hub.
class Play {
 public:
  Play() {
    base::Log::mute(true);
    base::Clock::takeOver(1.8e9);
    game_ = std::make_unique<Game>(Game::Options{.picture = Game::Picture::Nothing, .save = Game::Save::Returning});
    until([] {
      const KTV::ScreenManagerBase* hub = Assets::only<KTV::UIInstanceMain>()->Manager();
      return hub && hub->OpenScreensCount() > 0 && !hub->IsAnyScreenAnimating();
    });
  }
  ~Play() {
    game_.reset();
    base::Clock::release();
    base::Log::mute(false);
  }
  void frame() { game_->app().frame(FRAME); }
  template <class Condition>
  void until(Condition holds) {
    for (int i = 0; i < 60 * 60; ++i) {
      if (holds()) return;
      frame();
    }
    throw std::runtime_error("the game hangs on its way");
  }
  void enterLevel() {
    KTV::LevelController& levels = *KTV::LevelController::Instance();
    KTV::World& world = *levels.Worlds().front();
    levels.UpdateCurrentLevel(&world, world.Levels().front());
    Assets::only<KTV::SceneTransitionController>()->OnLevelSelected(*levels.CurrentLevel());
    until([] { return state() == GameState::GameplayInitialization; });
  }
  void leaveLevel() {
    until([] { return state() == GameState::Gameplay; });
    KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
    until([] { return state() == GameState::Hub; });
  }
  static GameState state() { return Assets::only<KTV::GameController>()->GameState(); }

 private:
  std::unique_ptr<Game> game_;
};

// From the tap on a level to the hero in its scenery: at most 100 ms of processor time beside the prescribed waits,
// whose frames are counted apart. Without a screen no pictures are read; on one, those that the build has prepared add
// 2 ms to the first level, and what the system takes for 30 MB of fresh memory.
void EnterLevel(benchmark::State& state) {
  Play play;
  const double start = processorSeconds();
  for (int i = 0; i < 600; ++i) play.frame();
  const double idle = (processorSeconds() - start) / 600;
  for (auto _ : state) {
    const double before = processorSeconds();
    const int64_t frames = engine::Time::frame();
    play.enterLevel();
    state.SetIterationTime(processorSeconds() - before - idle * static_cast<double>(engine::Time::frame() - frames));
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
  play.until([] { return Play::state() == GameState::Gameplay; });
  const auto frames = [&](int count) {
    const double start = processorSeconds();
    for (int i = 0; i < count; ++i) {
      KTV::PlayerStats::Instance()->ResetHealth();
      play.frame();
    }
    return (processorSeconds() - start) / count;
  };
  frames(60);
  const double alone = frames(600);
  for (int i = 0; i < state.range(0); ++i) {
    const float x = (i % 2 ? 6.0f : -6.0f) * (1 + static_cast<float>(i) * 0.02f);
    KTV::SpawnDatabase::Instance()
        ->SpawnEnemy(KINDS[static_cast<size_t>(i) % KINDS.size()], engine::Vec3(x, 0))
        ->Initialize(nullptr, KTV::EnemySpawnSource::Wave,
                     KTV::LevelController::Instance()->CurrentLevel()->VisualDatabase(),
                     KTV::WeakSpotPosition::Default);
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
  play.until([] { return Play::state() == GameState::Gameplay; });
  KTV::CardPropertyGlobalMultipliersInfo::Instance()->RegisterCardPropertyGlobalMultiplier(harmless);
  for (int i = 0; i < 40; ++i) {
    KTV::SpawnDatabase::Instance()
        ->SpawnEnemy(KTV::EnemyAssetType::ZombieMale01Walking, engine::Vec3(6 + static_cast<float>(i) * 0.35f, 0))
        ->Initialize(nullptr, KTV::EnemySpawnSource::Wave,
                     KTV::LevelController::Instance()->CurrentLevel()->VisualDatabase(),
                     KTV::WeakSpotPosition::Default);
  }
  const auto& blade = *engine::Template::load("shots/SawBlade").get<KTV::BulletBase>();
  const auto frames = [&](int count, int blades) {
    const double start = processorSeconds();
    for (int i = 0; i < count; ++i) {
      KTV::PlayerStats::Instance()->ResetHealth();
      for (int n = KTV::PoolManager::GetActivePoolSize(blade.object().name()); n < blades; ++n) {
        const float x = base::sharedRandom().range(0.0f, 12.0f), y = base::sharedRandom().range(0.3f, 2.2f);
        KTV::PoolManager::Spawn(blade, engine::Vec3(x, y), {}, [](KTV::BulletBase& shot) { shot.Initialize(0); });
      }
      play.frame();
    }
    return (processorSeconds() - start) / count;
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
  play.until([] { return Play::state() == GameState::Gameplay; });
  KTV::Level& level = *KTV::LevelController::Instance()->CurrentLevel();
  for (int i = 0; i < 60; ++i) {
    const float x = 12.0f + static_cast<float>(i) * 0.3f;
    KTV::SpawnDatabase::Instance()
        ->SpawnEnemy(KTV::EnemyAssetType::ZombieMale01Walking, engine::Vec3(x, 0))
        ->Initialize(nullptr, KTV::EnemySpawnSource::Wave, level.VisualDatabase(), KTV::WeakSpotPosition::Default);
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
