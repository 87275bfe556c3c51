// How levels are played: who comes, from where, when, and what it is worth. In the hub of a whole game.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/Troopers.h"
#include "base/Random.h"
#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/core/Scenes.h"
#include "engine/core/Texts.h"
#include "engine/core/Type.h"
#include "engine/render/Renderer.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/SpawnController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/SceneInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/World.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkin.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "tests/play/GameRun.h"
#include "tests/play/TestShot.h"
#include "ui/framework/widgets/UIAssetLoader.h"

using namespace KTV;
using engine::Assets;
using testing::IsEmpty;

namespace {

template <class T>
void read(T& out, const std::string& json5) {
  static const std::string file = "test";
  const base::Json json = base::parseJson5(json5, file);
  engine::Linker linker(nullptr);
  engine::ContentValue<T>::read(out, {json, file, 1}, linker);
  linker.link();
}

std::unique_ptr<Wave> makeWave(const std::string& json5, Level& level) {
  auto wave = std::make_unique<Wave>();
  read(*wave, json5);
  wave->Initialize(&level, 1, -1, 0);
  return wave;
}

class Levels : public testing::Test {
 protected:
  Levels() : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
  }
  ~Levels() override { EXPECT_THAT(game.errors, IsEmpty()); }

  Level& level(const std::string& name) { return *dynamic_cast<Level*>(Assets::find("worlds/" + name)); }
  LevelController& levels() { return *LevelController::Instance(); }
  GameRun game;
};

}  // namespace

TEST_F(Levels, OnlyPlainZombiesGrowInNumber) {
  Level& first = level("Act1Level1");
  auto& binder = dynamic_cast<kvlib::LevelBinder&>(*first.LevelBinderInterface());
  binder.initDifficulty(kvlib::LevelBinder::OPT_D1_HARDER, "");  // 1.7 times as many
  const auto count = [&](const std::string& entry) {
    SpawnSettings settings;
    read(settings, entry);
    return settings.GetSpawnCount(first);
  };
  EXPECT_EQ(count("{ count: 5, kind: 'ZombieMale01Walking' }"),
            8);  // 8.5 in single floats; halves go to the even number
  EXPECT_EQ(count("{ count: 5, kind: 'ZombieMale02' }"), 5);
  EXPECT_EQ(count("{ count: 5, kind: 'ZombieMale02', gap: true }"), 8);
  EXPECT_EQ(count("{ count: 5, kind: 'ZombieFemaleThrow01', gap: true }"), 5);
  EXPECT_EQ(count("{ count: 5, kind: 'ZombieSpecialFat01' }"), 5);
}

TEST_F(Levels, NoSideIsDrawnFourTimesInARow) {
  ASSERT_TRUE(game.enter(level("Act1Level5")));
  SpawnDatabase& database = *SpawnDatabase::Instance();
  EnemyVisualConfiguration& look =
      *level("Act1Level5").VisualDatabase()->GetEnemyVisualConfiguration(EnemyAssetType::ZombieSpecialMega01);
  const float x = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const auto isRight = [&](SpawnSide side) { return database.GetEnemySpawnPosition(look, side).x > x; };
  for (int i = 0; i < 50; ++i) {
    for (int j = 0; j < 3; ++j) EXPECT_TRUE(isRight(SpawnSide::Right));
    EXPECT_FALSE(isRight(SpawnSide::Random));
  }
  EXPECT_FALSE(isRight(SpawnSide::Same));
  EXPECT_TRUE(isRight(SpawnSide::Cycle));
  PlayerStats::Instance()->PlayerTransform()->setWorldPosition({});
  EXPECT_LT(database.GetEnemySpawnPosition(look, SpawnSide::Long).x, 0);
}

TEST_F(Levels, TheyComeAtTheirKindsDistanceWhereverTheCameraLooks) {
  ASSERT_TRUE(game.enter(level("Act1Level5")));
  EnemyVisualConfiguration& look =
      *level("Act1Level5").VisualDatabase()->GetEnemyVisualConfiguration(EnemyAssetType::ZombieMale01Walking);
  const auto place = [&](SpawnSide side) { return SpawnDatabase::Instance()->GetEnemySpawnPosition(look, side).x; };
  PlayerStats::Instance()->PlayerTransform()->setWorldPosition({5, 0});
  EXPECT_FLOAT_EQ(place(SpawnSide::Right), 5 + look.SpawnDistance());
  EXPECT_FLOAT_EQ(place(SpawnSide::Left), 5 - look.SpawnDistance());
  EXPECT_GT(look.SpawnDistance(), Assets::only<CameraStatistics>()->HalfWidth());
}

// Neither those of a wave nor those who wait along the way, or beside an arena; some stand there when the picture
// opens.
TEST_F(Levels, NobodyAppearsInSightOnAnUltraWideScreen) {
  engine::Renderer::get()->resize(3840, 1080);
  for (const char* name : {"Act2Level1", "Arena2"}) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(game.enter(level(name)));
    const CameraStatistics& camera = *Assets::only<CameraStatistics>();
    const auto all = [] { return Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies(); };
    for (EnemyAsset* each : all()) PoolManager::Despawn(each->object());
    int come = 0;
    game.push("Move", {1, 0});
    for (float time = 0; time < 20; time += game.frameTime) {
      game.pass(game.frameTime / 2);
      for (EnemyAsset* each : all()) {
        ++come;
        EXPECT_GT(std::abs(each->object().worldPosition().x - camera.Position().x), camera.HalfWidth()) << time;
        PoolManager::Despawn(each->object());  // makes room for others
      }
    }
    EXPECT_GT(come, 3);
    game.push("Move", {});
    levels().FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
  }
}

TEST_F(Levels, AWaveComesWhenItsConditionHolds) {
  Level& own = level("Act1Level1");
  EnemyAsset& dead = *SpawnDatabase::Instance()->SpawnEnemy(EnemyAssetType::ZombieMale01Walking, {})->EnemyAsset();
  WaveTriggersInfo& triggers = *Assets::only<WaveTriggersInfo>();
  struct Case {
    const char* condition;
    int killed;  // of 6 in the first wave and 4 in the second
    int killedBefore;
    bool comes;
  };
  for (const Case& each : std::vector<Case>{{"Percentage50", 1, 6, false},
                                            {"Percentage50", 2, 0, true},
                                            {"Percentage100", 3, 6, false},
                                            {"EnemiesLeft3", 1, 5, false},
                                            {"EnemiesLeft3", 1, 6, true},
                                            {"AllWavesCompleted", 4, 5, false},
                                            {"AllWavesCompleted", 4, 6, true},
                                            {"DuringPreviousWave", 0, 0, true},
                                            {"Trigger", 4, 5, false},
                                            {"Trigger", 4, 6, true}}) {
    std::vector<std::unique_ptr<Wave>> owned;
    std::vector<Wave*> waves;
    for (const char* condition : {"Percentage0", "Percentage0", each.condition}) {
      owned.push_back(makeWave("{ waveSpawnCondition: '" + std::string(condition) +
                                   "', spawnSettings: [{ count: 9, kind: 'ZombieMale01Walking' }] }",
                               own));
      waves.push_back(owned.back().get());
    }
    waves[0]->OnAdditionalEnemiesSpawned(6);
    waves[1]->OnAdditionalEnemiesSpawned(4);
    for (int i = 0; i < each.killedBefore; ++i) waves[0]->OnEnemyKilled(dead, EnemySpawnSource::AnotherEnemy);
    for (int i = 0; i < each.killed; ++i) waves[1]->OnEnemyKilled(dead, EnemySpawnSource::AnotherEnemy);
    bool waits = false;
    EXPECT_EQ(waves[2]->IsSpawnConditionMet(waves, 1, triggers, waits), each.comes)
        << each.condition << " after " << each.killedBefore << " and " << each.killed;
  }
}

// Mixed by the seed of a mission, a wave is the same for every player; each time it comes, it is mixed further.
TEST_F(Levels, ASeededWaveComesInOneOrder) {
  Level& boss = level("Act1Level5");
  ASSERT_TRUE(game.enter(boss));
  SpawnController& host = *Assets::only<SpawnControllerInfo>()->SpawnController();
  host.StopLevel();
  SpawnedEnemiesInfo& enemies = *Assets::only<SpawnedEnemiesInfo>();
  Wave wave;
  read(wave, R"({ spawnSettings: [{ count: 3, side: 'Left', kind: 'ZombieMale01Walking' },
      { count: 2, side: 'Right', kind: 'ZombieMale01Walking' }, { count: 1, kind: 'ZombieSpecialMega01' }] })");
  wave.Initialize(&boss, 1, 42, 0);
  for (const char* order : {"100012", "100102"}) {
    for (EnemyAsset* enemy : std::vector(enemies.SpawnedEnemies())) enemy->AttachedEnemyController()->SuddenDeath();
    ASSERT_TRUE(game.until(
        "end of the last ones", [&] { return enemies.SpawnedEnemiesCount() == 0; }, 10));
    wave.Reset();
    host.start(wave.Spawn(&boss.Waves(), -1));
    ASSERT_TRUE(game.until(
        "end of the wave", [&] { return !wave.IsSpawning(); }, 1));
    std::string came;
    const float x = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
    for (const EnemyAsset* enemy : enemies.SpawnedEnemies()) {
      const bool isBoss = enemy->EnemyAssetType() == EnemyAssetType::ZombieSpecialMega01;
      came += isBoss ? '2' : enemy->object().worldPosition().x < x ? '0' : '1';
    }
    EXPECT_EQ(came, order);
  }
}

TEST_F(Levels, CompanyComesAsLongAsItsWaveLives) {
  Level& boss = level("Act1Level5");
  ASSERT_TRUE(game.enter(boss));
  SpawnController& host = *Assets::only<SpawnControllerInfo>()->SpawnController();
  host.StopLevel();
  const auto first = makeWave("{ spawnSettings: [{ count: 1, kind: 'ZombieMale01Walking' }] }", boss);
  const auto company = makeWave(
      "{ waveSpawnCondition: 'DuringPreviousWave', spawnDuration: 1, "
      "spawnSettings: [{ count: 2, kind: 'ZombieMale01Walking' }] }",
      boss);
  first->OnAdditionalEnemiesSpawned(1);
  const std::vector<Wave*> waves{first.get(), company.get()};
  host.start(company->Spawn(&waves, 0));
  game.pass(4);
  const int come = company->TotalEnemiesCount();
  EXPECT_GE(come, 3);
  EXPECT_TRUE(company->IsSpawning());
  first->OnEnemyKilled(*Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies().front(), EnemySpawnSource::AnotherEnemy);
  game.pass(1.3f);  // the last gap
  EXPECT_FALSE(company->IsSpawning());
  EXPECT_EQ(company->TotalEnemiesCount(), come);
}

// An enemy that nobody has described would never come, and the level never end.
TEST_F(Levels, EveryEnemyOfEveryLevelIsKnown) {
  for (engine::Asset* asset : Assets::all()) {
    Level* each = dynamic_cast<Level*>(asset);
    if (!each) continue;
    for (const Wave* wave : each->Waves()) {
      for (const SpawnSettings& entry : wave->SpawnSettings()) {
        const EnemyAssetType type = entry.GetEnemyAssetType();
        if (type == EnemyAssetType::NONE) continue;
        EXPECT_GT(SpawnDatabase::Instance()->GetAssetConfig(type).DamageConfig()->TotalHealth(), 0) << each->name();
        EXPECT_TRUE(each->VisualDatabase()->GetEnemyVisualConfiguration(type)) << each->name();
      }
    }
  }
}

TEST_F(Levels, ALevelHasAnotherFaceOnceTheCampaignIsHarder) {
  Level& main = level("Act1Level3");
  Level& other = *main.AltLevel();
  EXPECT_EQ(other.LevelTotalIndex(), main.LevelTotalIndex());
  for (const CampaignDifficulty difficulty : {CampaignDifficulty::Normal, CampaignDifficulty::Hard}) {
    const bool isHard = difficulty == CampaignDifficulty::Hard;
    kvlib::GCore::get().setCampaignDifficulty(difficulty);
    ASSERT_TRUE(game.enter(main));
    EXPECT_EQ(levels().CurrentLevel(), isHard ? &other : &main);
    EXPECT_EQ(GameRun::scene(), "dusk-long");
    EXPECT_EQ(levels().CurrentLevel()->LevelBinderInterface(), main.LevelBinderInterface());
    levels().FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  }
}

TEST_F(Levels, TheOutpostGrowsWithTheHomeBase) {
  for (const char* shown : {"1000", "0010"}) {
    const int base = static_cast<int>(std::string(shown).find('1')) + 1;
    kvlib::GCore::get().getHomeBase().getData().set(kvlib::HomeBase::PREF_LEVEL, base);
    engine::Scenes::load(level("Defense").GameplayScene()->SceneName());
    std::string found;
    for (const auto& holder : engine::Scenes::find<EnvironmentDefenseBaseInitializer>()->object().children()) {
      found += holder->isActive() ? '1' : '0';
    }
    EXPECT_EQ(found, shown);
  }
}

// Whatever waves a level has and however quickly they die, it ends once, and everybody has come by then.
TEST_F(Levels, AnyWavesComeToAnEnd) {
  const char* CONDITIONS[] = {"Percentage0",       "Percentage50", "Percentage100",     "EnemiesLeft2",
                              "EnemiesLeft5",      "Trigger",      "AllWavesCompleted", "AllWavesCompletedWithTimeout",
                              "DuringPreviousWave"};
  Level& boss = level("Act1Level5");
  base::MersenneTwister random(11);
  for (int run = 0; run < 12; ++run) {
    SCOPED_TRACE("run " + std::to_string(run));
    std::vector<std::unique_ptr<Wave>> waves;
    int enemies = 0;
    for (int i = random.range(1, 6); i > 0; --i) {
      const int count = random.range(0, 5);
      const std::string condition = CONDITIONS[random.range(0, 9)];
      if (condition != "DuringPreviousWave" || waves.empty()) enemies += count;
      waves.push_back(makeWave("{ waveSpawnCondition: '" + condition +
                                   "', initialSpawnDelay: " + std::to_string(random.range(0, 3)) +
                                   ", spawnDuration: " + std::to_string(random.range(0, 6)) +
                                   ", spawnSettings: [{ count: " + std::to_string(count) +
                                   ", kind: 'ZombieMale01Walking' }, { count: 1, kind: 'ZombieMale02', gap: true }] }",
                               boss));
    }
    boss.SetEndlessWaves(std::move(waves));
    const float life = random.range(0.0f, 8.0f);
    game.events.clear();
    ASSERT_TRUE(game.enter(boss));
    TestShot& shot = engine::Object::create("shot").add<TestShot>();
    std::map<EnemyAsset*, float> ages;
    int killed = 0;
    for (int i = 0; i < 60 * 180 && GameRun::state() == GameState::Gameplay; ++i) {
      game.pass(0.01f);
      PlayerStats::Instance()->ResetHealth();
      const std::vector<EnemyAsset*> present = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
      for (EnemyAsset* enemy : present) {
        if (!enemy->IsAlive() || (ages[enemy] += 1.0f / 60) < life) continue;
        shot.kill(*enemy->AttachedEnemyController());
        ages.erase(enemy);
        ++killed;
      }
    }
    EXPECT_EQ(GameRun::state(), GameState::GameOverWon);
    EXPECT_GE(killed, enemies);
    ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
    EXPECT_EQ(std::count(game.events.begin(), game.events.end(), "GameOverWon"), 1);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverWon"); }));
    ASSERT_TRUE(game.goHome());
  }
}

TEST_F(Levels, AnArenaAnnouncesItsWaves) {
  Level& arena = level("Arena1");
  ASSERT_TRUE(game.enter(arena));
  const double start = TimeController::GameTime();
  ASSERT_TRUE(game.until("wave", [&] { return arena.IsAnyWaveSpawning(); }));
  EXPECT_NEAR(TimeController::GameTime() - start, 8.5, 0.1);
}

// Its waves come again until the task is done.
TEST_F(Levels, AChallengeCelebratesItsEndOnly) {
  ASSERT_TRUE(game.enter(level("Challenge3")));  // a minute to survive
  AudioController& audio = *Assets::only<AudioController>();
  const auto passAndListen = [&](float seconds) {
    bool isHeard = false;
    for (float time = 0; time < seconds; time += 0.5f) {
      const std::vector<EnemyAsset*> enemies = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
      for (EnemyAsset* enemy : enemies) {
        if (enemy->AttachedEnemyController()) enemy->AttachedEnemyController()->SuddenDeath();
      }
      game.pass(0.5f);
      isHeard |= audio.IsSoundPlaying("level_won", nullptr);
    }
    return isHeard;
  };
  EXPECT_FALSE(passAndListen(50));
  EXPECT_GT(std::count(game.events.begin(), game.events.end(), "wave"), 3) << "they didn't come again";
  EXPECT_TRUE(passAndListen(17));
}

TEST_F(Levels, HealthMakesStarsAndCompanyMakesMusic) {
  const std::pair<float, int> STARS[] = {{1, 3}, {0.95f, 3}, {0.949f, 2}, {0.5f, 2}, {0.49f, 1}, {0.01f, 1}};
  for (const auto& [health, stars] : STARS) {
    PlayerStats::Instance()->CurrentHealth = health * PlayerStats::DefaultHealth();
    EXPECT_EQ(levels().GetStarsCount(), stars) << health;
  }

  ASSERT_TRUE(game.enter(level("Act1Level1")));
  BoosterController& boosters = *Assets::only<BoosterController>();
  const std::pair<std::vector<const char*>, bool> MUSIC[] = {
      {{"b_dro", "b_ve"}, true}, {{"b_ve", "b_sp"}, false}, {{"b_dro"}, false}, {{"b_dro", "v_me"}, false}};
  for (const auto& [active, hasOwnMusic] : MUSIC) {
    boosters.UpdateActiveBoosters();
    for (const char* id : active) boosters.SetActiveBooster(id);
    EXPECT_EQ(levels().TryPlayBoosterSound(), hasOwnMusic) << active.size() << " with " << active.front();
  }
  boosters.SetActiveBooster("v_t");
  EXPECT_EQ(Assets::only<GameController>()->GetPlayerSkinForCurrentLevel(), PlayerSkinType::Mech) << "before the tank";
}

TEST_F(Levels, EveryHeroAndVehicleGoesIntoThem) {
  const PlayerSkinController& skins = *Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController();
  for (const auto& [hero, skin] : skins.PlayerSkinByTrooperId()) {
    for (const char* text : {"", "_desc", "_ultimate"}) {
      EXPECT_TRUE(engine::Texts::has("heroes/" + hero + text))
          << "content/texts/en.json5 lacks heroes/" << hero << text;
    }
    EXPECT_TRUE(Assets::only<UIAssetLoader>()->LoadUIAsset(skin->UITrooperDetailsAssetType())) << hero;
    EXPECT_TRUE(PlayerStats::Instance()->Inventory()->GearByIds().count(skin->Ultimate()->getId()))
        << "content/assets/player.json5 lacks the ultimate of " << hero;
    kvlib::GCore::get().getTroopers().unlock({hero});
    kvlib::GCore::get().getTroopers().setCurrentTrooper(hero);
    ASSERT_TRUE(game.enter(level("Act1Level1"))) << hero;
    EXPECT_EQ(skins.CurrentPlayerSkin()->TrooperId(), hero);
    EXPECT_EQ(PlayerStats::Instance()->Player(), skins.CurrentPlayerSkin()->PlayerInstance());
    levels().FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  }
}

TEST_F(Levels, AVehicleIsDrivenForOneArena) {
  const PlayerSkinController& skins = *Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController();
  for (const auto& [id, vehicle] : {std::pair("v_me", PlayerSkinType::Mech), {"v_t", PlayerSkinType::Tank}}) {
    SCOPED_TRACE(id);
    kvlib::ICard& card = *kvlib::GCore::get().getInventory().getCardById(id);
    card.upgradeToNextLevel();
    card.boosterAddActivationsComradesLetsGiveToGive();
    card.boosterActivate();
    for (const bool isDriven : {true, false}) {
      ASSERT_TRUE(game.enter(level("Arena1")));
      EXPECT_EQ(skins.CurrentPlayerSkin()->PlayerSkinType(), isDriven ? vehicle : PlayerSkinType::Brann);
      EXPECT_EQ(PlayerStats::Instance()->HasAdditionalArmor(), isDriven);
      levels().FailCurrentLevel(nullptr);
      ASSERT_TRUE(game.until("hub", [] { return GameRun::state() == GameState::Hub; }));
      if (isDriven) EXPECT_FALSE(skins.CurrentPlayerSkin()->PlayerInstance()) << "it leaves with its level";
    }
  }
}
