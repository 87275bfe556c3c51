// How enemies think and what they bear, with states of the test's own; and what each kind of the dead does.
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/EnemyApplicationContext.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/enemies/minds/commands/WaitCommands.h"
#include "game/enemies/minds/decisions/JumpComputeDecision.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"
#include "tests/play/Trial.h"

using namespace KTV;
using testing::ElementsAre;
using testing::HasSubstr;

// The pictures of their blows are for the eye: PLAY_PICTURES=1, KIND=Flying01 for one of them.
TEST(Minds, EveryKindReachesTheHeroHurtsHimAndDies) {
  using Type = EnemyAssetType;
  const std::set<Type> harmless = {// some only pass by, and the young ones fly behind their mother
                                   Type::ZombieSpecialFat01FirstBackground,
                                   Type::ZombieSpecialFat02FirstBackground,
                                   Type::BossFlying01FirstEncounter,
                                   Type::Target01Ground,  // waits for a fight
                                   Type::Flying03Follow01,
                                   Type::Flying03Follow02,
                                   Type::Flying03Follow03};
  const char* wanted = std::getenv("KIND");
  Ring ring(1.0f / 30);
  for (const Type type : Ring::allKinds()) {
    const std::string name = engine::Enum<Type>::nameOf(type);
    if (harmless.count(type) || (wanted && name != wanted)) continue;
    SCOPED_TRACE(name);
    ring.killed = 0;
    ring.takeDamage();
    EnemyController& enemy = ring.send(type, 8);
    EXPECT_TRUE(ring.until(
        "blow", [&] { return ring.takeDamage() > 0; }, 30));
    ring.savePicture("minds_" + name);
    const auto isOver = [&] {  // whom it has brought goes, too
      const std::vector<EnemyAsset*> all = engine::Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
      for (EnemyAsset* each : all) {
        if (each->AttachedEnemyController()) each->AttachedEnemyController()->SuddenDeath();
      }
      return ring.takeDamage(), !enemy.object().isActive() && all.empty();
    };
    EXPECT_TRUE(ring.until("end", isOver, 15));
    EXPECT_EQ(ring.killed, 1);
  }
  EXPECT_THAT(ring.errors, testing::IsEmpty());
}

// It shows less to the sides than many reach.
TEST(Minds, WhoHurtsCanBeSeenAndHitOnAnUprightPhone) {
  using Type = EnemyAssetType;
  Game::Options options;
  options.width = 390;
  options.height = 844;
  for (const Type type :
       {Type::ZombieFemaleThrow01, Type::ZombieSpecialFat01, Type::ZombieSpecialFat02, Type::ZombieSpecialTall01,
        Type::ZombieSpecialTall02, Type::ZombieSpecialTall03, Type::ZombieSpecialMega01, Type::Spider02,
        Type::Worm01Ground, Type::Alien01, Type::BossSpider01, Type::BossWitch01_Easy}) {
    SCOPED_TRACE(engine::Enum<Type>::nameOf(type));
    Ring ring(1.0f / 30, options);
    const CameraStatistics& camera = *engine::Assets::only<CameraStatistics>();
    const EnemyController& enemy = ring.send(type, 8);
    EXPECT_TRUE(ring.until(
        "blow", [&] { return ring.takeDamage() > 0; }, 30));
    EXPECT_TRUE(enemy.HasUsableColliders());
    EXPECT_LT(std::abs(enemy.object().worldPosition().x - camera.Position().x), camera.HalfWidth());
  }
}

// Points a second: of a minute of blows and snaps, and of a bite once it has its full strength.
TEST(Minds, AFightCostsTheSameAtEveryFrameRate) {
  using Type = EnemyAssetType;
  std::map<Type, std::map<int, double>> losses;
  for (const int rate : {30, 60, 144}) {
    Ring ring(1.0f / static_cast<float>(rate));
    for (const Type type :
         {Type::ZombieMale01Walking, Type::ZombieMale01Crawling, Type::Spider01Walking, Type::Alien01}) {
      const bool strikes = type == Type::ZombieMale01Walking || type == Type::ZombieMale01Crawling;
      EnemyController& enemy = ring.send(type, 3);
      ASSERT_TRUE(ring.until(
          "blow", [&] { return ring.takeDamage() > 0; }, 15));
      if (!strikes) ring.pass(1.2f);
      ring.takeDamage();
      const double start = TimeController::GameTime();
      float lost = 0;
      for (int i = 0; i < (strikes ? 60 : 1); ++i) {
        ring.pass(strikes ? 1 : 0.4f);
        lost += ring.takeDamage();
      }
      losses[type][rate] = static_cast<double>(lost) / (TimeController::GameTime() - start);
      PoolManager::Despawn(enemy.object());
    }
  }
  for (auto& [type, byRate] : losses) {
    for (const int rate : {30, 144}) {
      EXPECT_NEAR(byRate[rate] / byRate[60], 1, 0.08) << engine::Enum<Type>::nameOf(type) << " at " << rate;
    }
  }
}

// The blow that has begun may end; who comes later begins none.
TEST(Minds, NobodyStrikesADeadHero) {
  using Type = EnemyAssetType;
  for (const Type type : {Type::ZombieMale01Walking, Type::ZombieSpecialFast01, Type::Flying01, Type::Snake01Ground,
                          Type::ZombieSpecialMega01, Type::BossFlying01, Type::BossScorpio03, Type::BossSnake01,
                          Type::BossSpider01, Type::BossWitch01_Easy}) {
    SCOPED_TRACE(engine::Enum<Type>::nameOf(type));
    Ring ring(1.0f / 30);
    const EnemyController& enemy = ring.send(type, 8);
    EXPECT_TRUE(ring.until(
        "blow", [&] { return ring.takeDamage() > 0; }, 30));
    PlayerStats::Instance()->Player()->OnHit(*enemy.EnemyAsset(), InteractableType::PlayerUpperBody, 3, 999, {}, {},
                                             DamageType::Physical, {});
    ring.pass(1.5f);
    const EnemyController& late = ring.send(type, -5);
    for (int i = 0; i < 20; ++i, ring.pass(0.2f)) {
      EXPECT_FALSE(enemy.SpawnedInfo()->IsAttacking(*enemy.EnemyAsset()));
      EXPECT_FALSE(late.SpawnedInfo()->IsAttacking(*late.EnemyAsset())) << i;
    }
  }
}

TEST(Minds, WhoOnlyPassesByIsGoneByItself) {
  Ring ring(1.0f / 30);
  for (const EnemyAssetType type :
       {EnemyAssetType::ZombieSpecialFat01FirstBackground, EnemyAssetType::BossFlying01FirstEncounter}) {
    ring.killed = 0;
    const EnemyController& enemy = ring.send(type, 5);
    EXPECT_TRUE(ring.until(
        "end", [&] { return !enemy.object().isActive(); }, 40));
    EXPECT_EQ(ring.killed, 1);
  }
}

TEST(Minds, StatesFollowEachOtherByTheirRules) {
  Trial trial(R"(
    End: { EnemyState: {} }, Other: { EnemyState: {} },
    Yes: { EmptyDecision: {} }, No: { ChanceDecision: { chance: 0 } },
    Register: { BlockedStatesByEnemy: {} },
    Hold: { SleepCommand: { blockStates: ['#End'] } },

    First: { EnemyState: { transitions: [['#No', '#Other'], ['#Yes', '#End'], ['#Yes', '#Other']] } },
    Negated: { EnemyState: { transitions: [{ decision: '#No', negate: true, toState: '#End' }] } },
    Held: { EnemyState: { cmdSequence: [{ steps: ['#Hold'] }], transitions: [['#Yes', '#End'], ['#Yes', '#Other']] } },
    Forced: {
      EnemyState: { use: '#Held', transitions: [{ decision: '#Yes', toState: '#End', ignoreBlockedStates: true }] },
    },
    Forbidden: { EnemyState: { transitions: [{ blockingDecision: '#No', decision: '#Yes', toState: '#End' }] } },
    // The base goes first; then its own transitions count, although the enemy has left.
    Based: { EnemyState: { baseState: '#First', transitions: [['#Yes', '#Other']] } },
    Blocking: {
      EnemyState: {
        blockedStatesByEnemy: '#Register', removeBlockedStatesOnEnter: true,
        transitions: [{ decision: '#No', toState: '#Other', blockStatesOnFalse: ['#End'] }, ['#Yes', '#End'], ['#Yes', '#Other']],
      },
    },
    Unregistered: { EnemyState: { removeBlockedStatesOnEnter: true } },
  )");
  EnemyController& enemy = trial.ring.send(EnemyAssetType::ZombieMale01Walking, 6);
  const std::pair<const char*, const char*> CASES[] = {
      {"First", "End"},   {"Negated", "End"},         {"Held", "Other"},     {"Forced", "End"},
      {"Based", "Other"}, {"Forbidden", "Forbidden"}, {"Blocking", "Other"},
  };
  for (const auto& [from, to] : CASES) {
    enemy.TransitionToState(trial.get<EnemyState>(from));
    trial.ring.pass(1.0f / 30);
    EXPECT_EQ(enemy.CurrentState()->name(), std::string("trial/") + to) << from;
  }
  EXPECT_THAT(trial.ring.errors, ElementsAre(HasSubstr("'removeBlockedStatesOnEnter' needs 'blockedStatesByEnemy'")));
}

TEST(Minds, WhoseCommandsFailStillDies) {
  Trial trial(R"(
    Confused: {
      EnemyState: {
        cmdSequence: [{ loop: true, steps: [[0, { WeaponAttachControlCommand: { weaponAssetType: 'DELETED_WeaponSpike01TutorialEdge' } }]] }],
        transitions: [['@minds/IsDead', '@minds/Die']],
      },
    },
  )");
  EnemyController& enemy = trial.ring.send(EnemyAssetType::ZombieMale01Walking, 6);
  enemy.TransitionToState(trial.get<EnemyState>("Confused"));
  trial.ring.pass(1);
  EXPECT_THAT(
      trial.ring.errors,
      ElementsAre(HasSubstr("WeaponAttachControlCommand: no template is set for DELETED_WeaponSpike01TutorialEdge")));
  enemy.SuddenDeath();
  EXPECT_TRUE(trial.ring.until(
      "end", [&] { return !enemy.object().isActive(); }, 10));
}

TEST(Minds, RangesCountFromWhereTheEnemyLooks) {
  Trial trial(R"(
    Near: { IsFriendlyInRangeDecision: { rangeToPlayerFrom: [4, -1], rangeToPlayerTo: [4, -1] } },
    Ahead: { IsFriendlyInRangeDecision: { rangeToPlayerFrom: [4, -1], rangeToPlayerTo: [4, -1], checkOnlyForwardX: true } },
    Behind: { IsFriendlyInRangeDecision: { rangeToPlayerFrom: [4, -1], rangeToPlayerTo: [4, -1], checkBehindBack: true } },
    High: { IsFriendlyInRangeDecision: { rangeToPlayerFrom: [4, 1], rangeToPlayerTo: [4, 1] } },
    Around: { IsFriendlyInRangeDecision: { checkVectorMagnitude: true, rangeToPlayerFrom: [4, -1], rangeToPlayerTo: [4, -1] } },
    Still: { EnemyState: {} },
  )");
  EnemyController& enemy = trial.ring.send(EnemyAssetType::ZombieMale01Walking, 3);
  enemy.TransitionToState(trial.get<EnemyState>("Still"));
  const auto holding = [&](engine::Vec2 fromHero) {
    enemy.object().setWorldPosition(Ring::hero() + engine::Vec3(fromHero));
    std::string names;
    for (const char* name : {"Near", "Ahead", "Behind", "High", "Around"}) {
      if (trial.get<EnemyDecision>(name).Decide(&enemy)) names += std::string(name) + " ";
    }
    return names;
  };
  // He looks to the left.
  EXPECT_EQ(holding({3, 0}), "Near Ahead High Around ");
  EXPECT_EQ(holding({-3, 0}), "Near Behind High Around ");
  EXPECT_EQ(holding({3, 2}), "Near Ahead Around ");
  EXPECT_EQ(holding({3, 3}), "Near Ahead ");
  EXPECT_EQ(holding({5, 0}), "");
}

TEST(Minds, OneOfACrowdIsToldToJump) {
  Trial trial(R"(
    Jump: { JumpComputeDecision: { timeoutBeforeJump: 2 } }, Still: { EnemyState: {} },
    Join: { RegisterForComputeDecisionCommand: { register: true, computeDecision: '#Jump', allowAction: true } },
    Watch: { RegisterForComputeDecisionCommand: { use: '#Join', allowAction: false } },
    Leave: { RegisterForComputeDecisionCommand: { use: '#Join', register: false } },
    Start: { ApplicationSetEnemySequenceCommand: { commandSequences: ['#Waits'] } },
    Stop: { ApplicationSetEnemySequenceCommand: { use: '#Start', type: 'Remove' } },
    Wait: { ApplicationWaitRandomTimeCommand: { timeFrom: 1, timeTo: 1, blockStates: ['#Still'] } },
    Waits: { CommandSequence: { loop: true, steps: ['#Wait'] } }, Faces: { CommandSequence: { steps: ['@minds/Face'] } },
  )");
  auto& jump = trial.get<JumpComputeDecision>("Jump");
  std::vector<EnemyController*> crowd;
  for (int i = 0; i < 4; ++i) {
    crowd.push_back(&trial.ring.send(EnemyAssetType::ZombieMale01Walking, i < 3 ? 5 : -5));
    crowd.back()->TransitionToState(trial.get<EnemyState>("Still"));
    trial.execute(*crowd.back(), i == 1 ? "Watch" : "Join");
  }
  const auto jumpers = [&] {
    std::vector<int> found;
    for (int i = 0; i < 4; ++i) {
      if (jump.Decide(crowd[static_cast<size_t>(i)])) found.push_back(i);
    }
    return found;
  };
  trial.ring.pass(1.8f);
  EXPECT_THAT(jumpers(), ElementsAre());
  trial.ring.pass(0.4f);
  EXPECT_THAT(jumpers(), ElementsAre(testing::AnyOf(0, 2)));
  trial.ring.pass(1.8f);  // then it begins anew
  EXPECT_THAT(jumpers(), ElementsAre());
  for (EnemyController* enemy : crowd) trial.execute(*enemy, "Leave");
  trial.ring.pass(2.4f);
  EXPECT_THAT(jumpers(), ElementsAre());

  // Sequences for all run as long as one enemy wants them; what needs an enemy can't be one.
  auto& wait = trial.get<ApplicationWaitRandomTimeCommand>("Wait");
  const auto isRunning = [&] {
    wait.ExecuteInternal(nullptr);
    trial.ring.pass(0.7f);
    return !wait.OnUpdate(nullptr, 0.5f);  // the context has counted, too
  };
  for (int i = 0; i < 2; ++i) trial.execute(*crowd[0], "Start");
  trial.execute(*crowd[0], "Stop");
  EXPECT_TRUE(isRunning());
  trial.execute(*crowd[0], "Stop");
  EXPECT_FALSE(isRunning());
  auto& context = *engine::Assets::only<EnemyApplicationContext>();
  EXPECT_THROW(context.RegisterEnemyCommandSequence(trial.get<CommandSequence>("Faces")), std::runtime_error);
}

TEST(Minds, HitsCostWhatThePartsAreWorth) {
  Trial trial(R"(
    Body: {
      EnemyDamageConfig: {
        totalHealth: 100, bodyPartCombinations: [['EnemyHandFront', 'EnemyHandBack']],
        bodyHealth: [
          { type: 'EnemyCore', healthPercentage: 1 }, { type: 'EnemyHead', healthPercentage: 0.5 },
          { type: 'EnemyHandFront', healthPercentage: 0.1, tearHealthPercentage: 0.5 },
          { type: 'EnemyHandBack', healthPercentage: 0.1, applyOverkillDamage: false }, { type: 'EnemyLeg', healthPercentage: 0 },
        ],
      },
    },
  )");
  using Part = InteractableType;
  const EnemyDamageConfig& config = trial.get<EnemyDamageConfig>("Body");
  EnemyController& enemy = trial.ring.send(EnemyAssetType::ZombieMale01Walking, 6);
  EnemyDamageControl health;
  const auto hit = [&](Part part, float damage,
                       DamageType type = DamageType::Physical) -> const CurrentBodyPartHealth& {
    return health.OnHit(*enemy.GetEnemyBodyPartsByType(part)->front(), damage, type);
  };
  const struct {
    Part part;
    float damage, partLeft, left;
    bool isTorn, isDetached;
  } CASES[] = {
      {Part::EnemyCore, 10, 90, 90, false, false},     {Part::EnemyHead, 10, 40, 80, false, false},
      {Part::EnemyHandFront, 6, 4, 94, true, false},   {Part::EnemyHandFront, 25, -15, 75, true, true},
      {Part::EnemyHandBack, 25, -15, 90, false, true}, {Part::EnemyLeg, 10, 0, 100, false, false},
      {Part::EnemyHead, 200, 0, 0, false, true},
  };
  for (const auto& each : CASES) {
    SCOPED_TRACE(engine::Enum<Part>::nameOf(each.part) + " " + std::to_string(each.damage));
    health.Initialize(config);
    const CurrentBodyPartHealth& part = hit(each.part, each.damage);
    EXPECT_FLOAT_EQ(part.Health(), each.partLeft);
    EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), each.left);
    EXPECT_EQ(part.TornOnLastHit(), each.isTorn);
    EXPECT_EQ(part.DetachedOnLastHit(), each.isDetached);
  }

  health.Initialize(config);  // both hands gone: dead, whatever is left
  hit(Part::EnemyHandFront, 10);
  EXPECT_TRUE(health.IsAlive(config));
  health.OnForceDetach(*enemy.GetEnemyBodyPartsByType(Part::EnemyHandBack)->front());
  EXPECT_FALSE(health.IsAlive(config));
  EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), 80);

  health.Initialize(config);
  health.SetReducedDamageModePercent(0.5f);
  hit(Part::EnemyHandFront, 10);
  EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), 95);
  EXPECT_FLOAT_EQ(health.GetCurrentBodyPartHealth(Part::EnemyHandFront).Health(), 10);
  hit(Part::EnemyHandFront, 10, DamageType::Fire);
  EXPECT_FALSE(health.IsHealthy(Part::EnemyHandFront));

  health.Initialize(config);
  health.SetCapOnHealthWithBias(50);
  for (int i = 0; i < 3; ++i) hit(Part::EnemyCore, 40);
  EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), 49.99f);
}
