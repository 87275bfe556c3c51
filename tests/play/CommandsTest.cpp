// What the commands, decisions and states are worth of which minds are made: each with a mind of the test's own.
#include "engine/core/Math.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/skeleton/RootMotion.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyInteractableAnimations.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/BlockedStatesByEnemy.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/enemies/minds/ExternalConfig.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "tests/play/TestShot.h"
#include "tests/play/Trial.h"
#include "ui/level/EnemyHealthBar.h"

using namespace KTV;
using engine::Vec2;
using testing::IsEmpty;

static constexpr EnemyAssetType WALKER = EnemyAssetType::ZombieMale01Walking;
static const std::string STILL = "Still: { EnemyState: {} }, ";

static const PlayerMovementBoundsInfo& bounds() { return *engine::Assets::only<PlayerMovementBoundsInfo>(); }

TEST(Commands, PlacesAreMeasuredFromWhatTheySay) {
  Trial trial(STILL + R"(
    Absolute: { PlaceAtCommand: { xFrom: 3, xTo: 3, yFrom: 2, yTo: 2 } },
    Relative: { PlaceAtCommand: { use: '#Absolute', type: 'Relative' } },
    Ceiling: { PlaceAtCommand: { use: '#Absolute', type: 'ReletiveToCeiling', yFrom: -2, yTo: -2 } },
    Forward: { PlaceAtCommand: { use: '#Absolute', type: 'RelativeToForwardVector' } },
    Player: { PlaceAtCommand: { use: '#Absolute', type: 'RelativeToPlayer' } },
    AtPlayer: { PlaceAtCommand: { use: '#Absolute', type: 'AbsoluteToPlayer' } },
    Over: { RotateCommand: { rotation: [0, 0, 180] } },
    Outside: { PlaceAtCommand: { type: 'AtLeastOutsideEnvBounds', xFrom: 2, xTo: 2 } },
  )");
  EnemyController& enemy = trial.ring.send(WALKER, 4);
  trial.enter(enemy, "Still");
  const auto go = [&](const std::string& command, Vec2 from) {
    enemy.object().setWorldPosition(Ring::hero() + engine::Vec3(from));
    trial.execute(enemy, command);
    return enemy.object().worldPosition().xy() - Ring::hero().xy();
  };
  const struct {
    const char* command;
    Vec2 from, to;
  } CASES[] = {
      {"Absolute", {4, 1}, {7, 2}}, {"Relative", {4, 1}, {7, 3}}, {"Ceiling", {4, 1}, {7, 9}},
      {"Forward", {4, 1}, {1, 3}},  {"Player", {4, 1}, {3, 1}},   {"Player", {-4, 1}, {-3, 1}},
      {"AtPlayer", {4, 1}, {3, 2}},
  };
  for (const auto& each : CASES) {
    const Vec2 to = go(each.command, each.from);
    EXPECT_NEAR(to.x, each.to.x, 1e-3f) << each.command;
    EXPECT_NEAR(to.y, each.to.y, 1e-3f) << each.command;
  }
  trial.execute(enemy, "Over");
  EXPECT_NEAR(go("Absolute", {4, 1}).y, -2, 1e-3f);
  const float end = bounds().LeftOuterLimitPositionX() - Ring::hero().x;
  EXPECT_NEAR(go("Outside", {end - 5, 0}).x, end - 2, 1e-3f);
  EXPECT_NEAR(go("Outside", {end - 1, 0}).x, end - 1, 1e-3f);
}

TEST(Commands, BigOnesJumpToTheirPlaces) {
  Trial trial(STILL + R"(
    Jump: {
      AnimationCommand: {
        animation: { rootMotionCoefVector: [0, 0], animationSequence: [['attack', 'SetThenHold']] }, blockStates: ['#Still'], unblockOn: 'AnimationComplete',
      },
    },
    ToHalf: {
      TranslateOnXState: {
        animationOfInterest: 'attack', translateCurve: [[0, 0], [1, 1]], environmentLimitTarget: 0.5, cmdSequence: [{ steps: ['#Jump'] }],
      },
    },
    ToEnd: { TranslateOnXState: { use: '#ToHalf', environmentLimitTarget: 1 } },
    ToPlayer: {
      BS01_LowJumpState: {
        animationOfInterest: 'attack', translateCurve: [[0, 0], [1, 1]], maintainDistanceFromPlayer: true, distanceFromPlayer: 3,
        cmdSequence: [{ steps: ['#Jump'] }],
      },
    },
    FallIn: { BS01_FallHigh: { fallAnimationName: 'attack', fallOffset: 3, telegraphParticleFall: 'effects/enemies/FallingDust' } },
  )");
  const float left = bounds().GetOuterLeftBlockingPositionX(), right = bounds().GetOuterRightBlockingPositionX();
  const std::pair<const char*, float> CASES[] = {// they look to the left
                                                 {"ToHalf", (left + right) / 2},
                                                 {"ToEnd", left + 2},
                                                 {"ToPlayer", Ring::hero().x + 3},
                                                 {"FallIn", right - 3}};
  for (const auto& [state, x] : CASES) {
    EnemyController& enemy = trial.ring.send(WALKER, 6);
    trial.enter(enemy, state);
    trial.ring.pass(1.6f);
    EXPECT_NEAR(enemy.AttackPositionX(), x, 0.01f) << state;
    PoolManager::Despawn(enemy.object());
  }
  EXPECT_THAT(trial.ring.errors, IsEmpty());
}

TEST(Commands, BitesGrowToTheirFullStrength) {
  Trial trial(R"(
    Play: { AnimationCommand: { animation: ['bite', 'SetLoop'] } },
    Neck: { CZ01_AttackHeadState: { triggerOnAnimation: 'bite', onEnterCmd: ['#Play'] } },
    Leg: { CZ01_AttackHeadCrawlState: { triggerOnAnimation: 'bite', onEnterCmd: ['#Play'] } },
    Spider: { SPR02_BiteState: { biteDamagePerSecond: 20 } },
  )");
  const struct {
    const char* state;
    float inRamp, ramp, aSecond;
  } CASES[] = {{"Neck", 7.5f, 0.5f, 30}, {"Leg", 7.5f, 0.5f, 30}, {"Spider", 10, 1, 20}};
  for (const auto& each : CASES) {
    EnemyController& enemy = trial.ring.send(WALKER, 1);
    trial.enter(enemy, each.state);
    trial.ring.takeDamage();
    const auto lost = [&](float seconds) {
      float sum = 0;
      for (int i = 0; i < static_cast<int>(std::round(seconds * 30)); ++i) {
        trial.ring.pass(1.0f / 60);
        sum += trial.ring.takeDamage();
      }
      return sum;
    };
    EXPECT_NEAR(lost(each.ramp), each.inRamp, each.inRamp * 0.1f) << each.state;
    EXPECT_NEAR(lost(1), each.aSecond, 0.1f) << each.state;
    PoolManager::Despawn(enemy.object());
    EXPECT_EQ(lost(0.5f), 0) << each.state;
  }
}

TEST(Commands, WaitsEndByTimeHealthAndSignals) {
  Trial trial(STILL + R"(
    Observer: { HealthObserver: { trackValues: [{ healthLevel: 50, valueFrom: 0.2, valueTo: 0.2 }, { healthLevel: 100, valueFrom: 9, valueTo: 9 }] } },
    Sleep: { SleepCommand: { blockStates: ['#Still'] } },
    Sleeps: { EnemyState: { cmdSequence: [{ steps: ['#Sleep'] }] } },
    Wake: { ExplicitUpdateCommand: { targetCommand: '#Sleep' } },
    Smoke: { PlayParticleCommand: { loopedParticleSystem: 'effects/enemies/GroundFire', endless: true, blockStates: ['#Still'] } },
    Smokes: { EnemyState: { cmdSequence: [{ steps: ['#Smoke'] }] } },
    Clear: { ExplicitDisposeCommand: { targetCommand: '#Smoke' } },
    Hurried: { EnemyState: { cmdSequence: [{ steps: [{ WaitRandomTimeCommand: { healthObserver: '#Observer', blockStates: ['#Still'] } }] }] } },
    Watches: { EnemyState: { cmdSequence: [{ steps: [{ WaitUntillHealthThresholdCommand: { healthThresholdPercent: 50, blockStates: ['#Still'] } }] }] } },
    Add: { SetGlobalEnemySequenceCommand: { type: 'Add', idx: [0], commandSequence: ['#Naps'] } },
    Naps: { CommandSequence: { steps: ['#Sleep'] } },
    Remove: { SetGlobalEnemySequenceCommand: { type: 'Remove', idx: [0] } },
  )");
  TestShot& shot = engine::Object::create("shot").add<TestShot>();
  const auto isDoneAfter = [&](EnemyController& enemy) {
    trial.ring.pass(0.4f);
    return enemy.CommandSequenceExec().HasSequencesCompleted(1, -1);
  };
  for (const char* state : {"Sleeps", "Smokes", "Hurried", "Watches"}) {
    EnemyController& enemy = trial.ring.send(WALKER, 6);
    trial.enter(enemy, state);
    EXPECT_FALSE(isDoneAfter(enemy)) << state;
    if (state == std::string("Sleeps")) {
      trial.execute(enemy, "Wake");
    } else if (state == std::string("Smokes")) {
      trial.execute(enemy, "Clear");
    } else {
      shot.hit(*enemy.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(), 35);
    }
    EXPECT_TRUE(isDoneAfter(enemy)) << state;
    // What runs beside its states goes on in the next one, until it is taken away.
    trial.execute(enemy, "Add");
    trial.enter(enemy, "Still");
    EXPECT_TRUE(enemy.GlobalCommandSequenceExec().HasAssignSequence(0));
    trial.execute(enemy, "Remove");
    EXPECT_FALSE(enemy.GlobalCommandSequenceExec().HasAssignSequence(0));
    PoolManager::Despawn(enemy.object());
  }
}

TEST(Commands, AnimationsAreRememberedAndTheirEventsCounted) {
  Trial trial(STILL + R"(
    Some: { RandomAnimationCommand: { enemyRandomRegister: '@minds/Memory', animations: [['walk', 'SetLoop'], ['idle', 'SetLoop'], ['bite', 'SetLoop']] } },
    Redden: { SetColorTintCommand: { tint: '#ff0000' } },
    SkipsFirst: {
      EnemyState: {
        onEnterCmd: [{ BlockAnimationEventCounter: { eventName: 'strike_on', fromInclusive01: 1, toExclusive01: 2, fromInclusive02: 9, toExclusive02: 10 } }],
        cmdSequence: [{ loop: true, steps: [{ AnimationCommand: { animation: ['attack', 'SetThenHold'], blockStates: ['#Still'], unblockOn: 'AnimationComplete' } }] }],
        onAnimationEventCmd: [['strike_on', '#Redden']],
      },
    },
    Flash: { EnemyState: { cmdSequence: [{ steps: [{ FlashObjectCommand: { flashTime: 0.3, flashInterval: 0.05, blockStates: ['#Still'] } }] }] } },
  )");
  EnemyController& enemy = trial.ring.send(WALKER, 6);
  trial.enter(enemy, "Still");
  std::set<std::string> played;
  for (int i = 0; i < 12; ++i) {
    trial.execute(enemy, "Some");
    played.insert(enemy.SkeletonAnimation()->tracks().current(0)->name());
  }
  EXPECT_EQ(played.size(), 1u);

  const auto isRed = [&] { return enemy.BaseColor().g == 0; };
  trial.enter(enemy, "SkipsFirst");
  trial.ring.pass(0.9f);
  EXPECT_FALSE(isRed());
  EXPECT_TRUE(trial.ring.until("second blow", isRed, 2));

  trial.enter(enemy, "Flash");
  int changes = 0;
  for (int frame = 0; frame < 12; ++frame) {
    const bool wasVisible = enemy.SkeletonAnimation()->isVisible();
    trial.ring.pass(1.0f / 60);
    changes += enemy.SkeletonAnimation()->isVisible() != wasVisible;
  }
  EXPECT_THAT(changes, testing::AllOf(testing::Ge(3), testing::Le(6)));
}

TEST(Commands, WeaponsComeGoAndFallInRows) {
  Trial trial(STILL + R"(
    Take: { WeaponAttachControlCommand: { type: 'Equip', weaponAssetType: 'WeaponSpear01', attachForBoneName: 'hand_near' } },
    Throws: {
      CZ01_AttackWeaponThrowState: {
        throwAnimationName: 'attack', throwWeaponEventName: 'strike_on', spawnWeaponCommand: '#Take', dynamicWeaponBehaviour: { StaticDynamicBehaviour: { placeOnGround: true } },
        cmdSequence: [{ steps: [{ AnimationCommand: { animation: ['attack', 'SetThenHold'], blockStates: ['#Still'], unblockOn: 'AnimationComplete' } }] }],
      },
    },
    Stabs: {
      EnemyState: {
        collisionLogic: { CZ01_AttackPitchforkCollisionLogic: { damagePerHit: 9, hitsPerAttack: 1 } },
        onEnterCmd: ['#Take', { CollisionLogicActivationCommand: { activate: true } }],
      },
    },
    Four: { AttackWeaponFromCeilingCommand: { weaponAssetType: 'WeaponSpear02', weaponsInAttack: 4, weaponsOffsetFrom: [1, 0], weaponsOffsetTo: [2, 1] } },
    Rain: { ExplicitUpdateCommand: { targetCommand: '#Four' } },
    Raise: { SpawnEnemyAtPositionCommand: { type: 'AbsoluteToPlayer', enemyAssetTypes: ['WeaponSpike01'], timeBeforeAttack: 0.3 } },
  )");
  EnemyController& enemy = trial.ring.send(WALKER, 7);
  trial.enter(enemy, "Throws");
  const EnemyWeaponController* first = enemy.GetWeapon(EnemyWeaponType::Primary);
  ASSERT_TRUE(first);
  EXPECT_TRUE(trial.ring.until(
      "throw", [&] { return !enemy.GetWeapon(EnemyWeaponType::Primary); }, 1));
  EXPECT_EQ(first->object().worldPosition().y, 0);
  EXPECT_TRUE(trial.ring.until(
      "next one", [&] { return enemy.GetWeapon(EnemyWeaponType::Primary) != nullptr; }, 1));
  trial.enter(enemy, "Still");

  enemy.object().setWorldPosition(Ring::hero() + engine::Vec3{0.5f, 0});
  trial.ring.takeDamage();
  trial.enter(enemy, "Stabs");
  trial.ring.pass(0.3f);
  EXPECT_EQ(trial.ring.takeDamage(), 9);

  const std::string& spears = engine::Template::load("enemies/weapons/Spear02").name();
  const int before = PoolManager::GetActivePoolSize(spears);
  trial.execute(enemy, "Rain");
  EXPECT_EQ(PoolManager::GetActivePoolSize(spears) - before, 5);
  trial.enter(enemy, "Still");
  trial.ring.pass(3);
  trial.ring.takeDamage();
  trial.execute(enemy, "Raise");
  trial.ring.pass(0.25f);
  EXPECT_EQ(trial.ring.takeDamage(), 0);
  trial.ring.pass(0.75f);
  EXPECT_EQ(trial.ring.takeDamage(), 20);
  EXPECT_THAT(trial.ring.errors, IsEmpty());
}

TEST(Commands, HealthIsCappedAndTheDeadAreCounted) {
  Trial trial(STILL + R"(
    Cap: { CapReceivedDamageCommand: { damagePercent: 30 } },
    LastHit: { OneShotKillCommand: {} },
    KillAll: { KillAllEnemiesCommand: {} },
    ShowBar: { AssignHealthBarToEnemyCommand: {} }, UpdateBar: { UpdateHealthBarCommand: {} },
    Bursts: { SPR01_DeathState: { onEnterCmd: [{ SetSpawnEnemiesAfterDeathCommand: { spawnCount: 2 } }] } },
  )");
  TestShot& shot = engine::Object::create("shot").add<TestShot>();
  EnemyController &enemy = trial.ring.send(WALKER, 6), &other = trial.ring.send(WALKER, 7);
  trial.ring.pass(0.1f);
  EnemyBodyPart& core = *enemy.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front();
  trial.execute(enemy, "ShowBar");
  enemy.DamageControl().SetCurrentGlobalHealth(enemy.DamageConfig()->TotalHealth() / 2);
  trial.execute(enemy, "UpdateBar");
  trial.ring.pass(0.2f);
  const engine::Object& bar = enemy.EnemyAsset()->HealthBar()->object();
  EXPECT_NEAR(bar.find("Graphics/Fill")->get<engine::Image>()->fillAmount(), 0.5f, 0.01f);

  trial.execute(enemy, "Cap");
  shot.hit(core, 1000);
  EXPECT_NEAR(enemy.DamageControl().CurrentGlobalHealthPercent(), 29.99f, 1e-3f);
  trial.execute(other, "LastHit");
  EXPECT_TRUE(other.IsAlive());
  shot.hit(*other.GetEnemyBodyPartsByType(InteractableType::EnemyLeg)->front(), 1);
  EXPECT_FALSE(other.IsAlive());
  EXPECT_EQ(trial.ring.killed, 1);
  trial.execute(enemy, "KillAll");
  EXPECT_FALSE(enemy.IsAlive());
  EXPECT_EQ(trial.ring.killed, 2);

  EnemyController& last = trial.ring.send(WALKER, 6);
  trial.enter(last, "Bursts");
  EXPECT_FALSE(last.object().isActive());
  EXPECT_EQ(trial.ring.killed, 2 + 1 - 2);  // two more were announced
}

TEST(Commands, DecisionsSeeWhatIsThere) {
  Trial trial(STILL + R"(
    Playing: { GameStateDecision: { targetGameState: 'Gameplay' } }, Brann: { IsPlayerSkinDecision: { playerSkin: 'Brann' } },
    Tank: { IsPlayerSkinDecision: { playerSkin: 'Tank' } }, Trooper: { IsPlayerTrooperDecision: {} },
    Flipped: { IsFlippedDecision: {} }, Farmer: { IsSkinDecision: { skin: 'nobody' } }, WeakSpot: { ZombieHasWeakSpot: {} },
    TargetDead: { IsTargetFriendlyDeadDecision: {} }, HeadHit: { OnLastHitBodyPartDecision: { checkBodyParts: ['EnemyHead'] } },
    FromBehind: { LastHitReactionDecision: { isForward: true } }, RightEnd: { IsCloseToEnvironmentEnd: { checkType: 'Right', targetDistanceToEnd: 2 } },
    HeroRight: { IsFriendlyCloserToRightEnd: {} },
  )");
  TestShot& shot = engine::Object::create("shot").add<TestShot>();
  EnemyController& enemy = trial.ring.send(WALKER, 6);
  trial.enter(enemy, "Still");
  const auto holding = [&] {
    std::string names;
    for (const char* name : {"Playing", "Brann", "Tank", "Trooper", "Flipped", "Farmer", "WeakSpot", "TargetDead",
                             "HeadHit", "FromBehind", "RightEnd", "HeroRight"}) {
      if (trial.get<EnemyDecision>(name).Decide(&enemy)) names += std::string(name) + " ";
    }
    return names;
  };
  EXPECT_EQ(holding(), "Playing Brann Trooper Flipped ");  // figures face right, this one looks at the hero
  enemy.object().setWorldPosition({bounds().RightOuterLimitPositionX() - 1, 0});
  enemy.VisualComponent()->SetFlipX(false);
  shot.hit(*enemy.GetEnemyBodyPartsByType(InteractableType::EnemyHead)->front(), 1);  // flying to the right
  EXPECT_EQ(holding(), "Playing Brann Trooper HeadHit FromBehind RightEnd ");
  trial.ring.pass(0.1f);
  EXPECT_EQ(holding(), "Playing Brann Trooper FromBehind RightEnd ");
  PlayerStats::Instance()->PlayerTransform()->setWorldPosition({bounds().RightOuterLimitPositionX() - 4, 0});
  EXPECT_EQ(holding(), "Playing Brann Trooper FromBehind RightEnd HeroRight ");
}

TEST(Commands, TheyAimFollowAndHideParts) {
  Trial trial(STILL + R"(
    Keeps: { EnemyState: { cmdSequence: [{ steps: [{ KeepConstantDistanceCommand: { blockStates: ['#Still'] } }] }] } },
    HideHead: { EnemyBodyPartColliderCommand: { enemyBodyParts: [{ type: 'EnemyHead', controlType: 'Deactivate' }] } },
    Aim: {
      RotateBoneWithAnimationCommand: {
        animation: ['attack', 'SetThenHold'], boneName: 'frame', startRotationEventName: 'strike_on', fireEventName: 'step_far', endRotationEventName: 'strike_off',
        boneInheritOffset: 0, blockStates: ['#Still'], unblockOn: 'AnimationComplete',
      },
    },
    Aims: { EnemyState: { cmdSequence: [{ steps: ['#Aim'] }] } },
  )");
  EnemyController& enemy = trial.ring.send(WALKER, 6);
  trial.enter(enemy, "Keeps");
  engine::Object& hero = *PlayerStats::Instance()->PlayerTransform();
  hero.setWorldPosition(hero.worldPosition() + engine::Vec3{1, 0});
  trial.ring.pass(0.1f);
  EXPECT_NEAR(enemy.AttackPositionX() - Ring::hero().x, 6, 0.01f);

  const EnemyBodyPart& head = *enemy.GetEnemyBodyPartsByType(InteractableType::EnemyHead)->front();
  EXPECT_TRUE(head.HasEnabledShootableCollider());
  trial.execute(enemy, "HideHead");
  EXPECT_FALSE(head.HasEnabledShootableCollider());

  const engine::Bone bone = enemy.SkeletonAnimation()->bone("frame");
  trial.enter(enemy, "Aims");
  float most = 0;
  for (int frame = 0; frame < 24; ++frame) {
    trial.ring.pass(1.0f / 60);
    most = std::max(most, std::abs(bone.angle()));
  }
  EXPECT_NEAR(most, 80, 25);  // almost level, from straight up
  EXPECT_NEAR(bone.angle(), 0, 0.1f);
}

TEST(Commands, EachChangesItsOwnThing) {
  Trial trial(STILL + R"(
    Blocked: { BlockedStatesByEnemy: {} },
    Hold: { BlockStateCommand: { blockedStatesByEnemy: '#Blocked', block: true, state: '#Still' } },
    Free: { BlockStateCommand: { use: '#Hold', block: false } },
    Some: { RandomAnimationCommand: { enemyRandomRegister: '@minds/Memory', animations: [['walk', 'SetLoop'], ['idle', 'SetLoop'], ['bite', 'SetLoop']] } },
    PickThird: { AlterRandomRegisterCommand: { command: '#Some', animationId: 2 } },
    Ramp: { RandomRegisterFloatCommand: { value: 0.7 } }, ForgetRamp: { RandomRegisterFloatCommand: { removeKey: true } },
    Slow: { SetTrackTimeScaleCommand: { timeScale: 0.25 } }, Slide: { SetRootMotionCoefCommand: { rootMotionFrom: [2, 0], rootMotionTo: [2, 0] } },
    Heavy: { ActivateKnockbackCommand: {} }, Loyal: { CanUpdateFriendlyCommand: {} },
    Behind: { ChangeSkeletonMeshSortingLayerCommand: { sortingLayerName: 'Behind' } },
    Bind: { PlayerInputControlCommand: { type: 'Disable' } }, Unbind: { PlayerInputControlCommand: {} },
    Tough: { SetReducedDamageStateCommand: { applyReducedCoef: true } }, Soft: { SetReducedDamageStateCommand: { applyReducedCoef: false } },
    Call: { SpawnEnemyCommand: { enemyAssetTypes: ['ZombieMale01Walking'], isMinion: true, registerAsSpawnedMinion: true } },
    Disown: { ClearSpawnedMinionsCommand: {} },
    Grab: { WeaponAttachControlCommand: { weaponAssetType: 'ZombieMale01Crawling', attachForBoneName: 'hand_near', attachToMaster: true } },
    SetDown: { DeactivateEnemyAsWeaponCommand: {} },
    Claws: { EnemyState: { collisionLogic: { CollidersChangeStateCollisionLogic: { hittableBodyParts: ['EnemyHandFront'] } } } },
    Strike: { CollisionLogicActivationCommand: { activate: true } }, Rest: { CollisionLogicActivationCommand: { activate: false } },
  )");
  EnemyController& enemy = trial.ring.send(WALKER, 6);
  trial.ring.pass(0.1f);
  trial.enter(enemy, "Claws");
  EnemyVisualComponent& figure = *enemy.VisualComponent();
  engine::Skeleton& skeleton = *enemy.SkeletonAnimation();
  const EnemyRandomRegister& memory = *enemy.EnemyRandomRegister();
  const auto ramp = [&] { return memory.GetRegisteredFloat(enemy, RandomRegisterKeys::AttackCollisionRampUp); };
  const auto isBlocked = [&] {
    return trial.get<BlockedStatesByEnemy>("Blocked").IsStateBlocked(enemy, trial.get<EnemyState>("Still"));
  };
  const auto hasClaws = [&] {
    return enemy.GetEnemyBodyPartsByType(InteractableType::EnemyHandFront)->front()->HasEnabledShootableCollider();
  };
  const auto isBound = [] { return !PlayerStats::Instance()->InputInformation().IsAllInputEnabled(); };
  const auto isTough = [&] { return enemy.DamageControl().ReducedDamageModePercent() > 0; };
  const auto held = [&] { return enemy.GetWeapon(EnemyWeaponType::Primary); };
  const int layer = skeleton.sortingLayer();
  const std::pair<const char*, std::function<bool()>> CASES[] = {
      {"Hold", isBlocked},
      {"Free", [&] { return !isBlocked(); }},
      {"Ramp", [&] { return ramp() == 0.7f; }},
      {"ForgetRamp", [&] { return ramp() < 0; }},
      {"Slow", [&] { return skeleton.tracks().current(0)->timeScale() == 0.25f; }},
      {"Slide",
       [&] {
         return figure.SkeletonRootMotion()->multiplier(0) == Vec2{2, 0};
       }},
      {"Heavy", [&] { return !figure.ApplyKnockbackOnY(); }},
      {"Loyal", [&] { return !enemy.CanUpdateFriendly(); }},
      {"Behind", [&] { return skeleton.sortingLayer() < layer; }},
      {"Bind", isBound},
      {"Unbind", [&] { return !isBound(); }},
      {"Tough", isTough},
      {"Soft", [&] { return !isTough(); }},
      {"Call", [&] { return enemy.ActiveSpawnedMinions() == 1; }},
      {"Disown", [&] { return enemy.ActiveSpawnedMinions() == 0; }},
      {"Rest", [&] { return !hasClaws(); }},
      {"Strike", hasClaws},
      {"Grab", [&] { return held() && held()->isEnabled(); }},
  };
  for (const auto& [command, holds] : CASES) {
    EXPECT_FALSE(holds()) << command;
    trial.execute(enemy, command);
    EXPECT_TRUE(holds()) << command;
  }
  trial.execute(enemy, "PickThird");
  trial.execute(enemy, "Some");
  EXPECT_EQ(skeleton.tracks().current(0)->name(), "bite");
  EnemyWeaponController& crawler = *held();
  trial.execute(*crawler.get<EnemyController>(), "SetDown");
  EXPECT_FALSE(crawler.isEnabled());
  EXPECT_EQ(crawler.Owner(), nullptr);
  EXPECT_THAT(trial.ring.errors, IsEmpty());
}

// One with no head while it stands still; a ball that minds crates as well; poison that holds whom it touches.
TEST(Commands, TemplatesGiveAKindItsOwnWays) {
  Trial trial(STILL + R"(
    InStill: { EnemyStateExternalData: { data: [{ state: '#Still', interactableAnimations: '#Stiff', attachments: '#Headless' }] } },
    Stiff: { EnemyInteractableAnimations: {} },
    Headless: { EnemyAttachmentSettings: { attachmentInfo: [{ type: 'EnemyHead', tearInfo: [{ slot: 'head' }] }] } },
    Speeds: { ExternalFloatValues: { keys: ['walk', 'run', 'walk'], values: [1, 2, 3] } }, Uneven: { ExternalStringValues: { keys: ['walk', 'run'], values: ['slow'] } },
    Falls: { PhysicsForceDymanicBehaviour: {} }, Stays: { StaticDynamicBehaviour: {} },
  )");
  EXPECT_EQ(trial.get<ExternalFloatValues>("Speeds").GetValue("walk"), 1);
  EXPECT_EQ(trial.get<ExternalFloatValues>("Speeds").GetValue("fly"), 0);
  EXPECT_EQ(trial.get<ExternalStringValues>("Uneven").GetValue("walk"), "");
  EXPECT_THAT(trial.ring.errors, testing::ElementsAre(testing::HasSubstr("'keys' and 'values' differ in length")));
  trial.ring.errors.clear();

  const auto write = [&](const std::string& name, const std::string& text) -> const engine::Object& {
    trial.content.write("templates/trial/" + name + ".json5", text);
    return engine::Template::load("trial/" + name);
  };
  const auto& kind =
      write("Kind", "{ use: 'enemies/Walker', EnemyController: { externalStateSpecificData: '@trial/InStill' } }");
  EnemyController& enemy = PoolManager::Spawn(*kind.get<EnemyController>(), Ring::hero() + engine::Vec3{6, 0});
  enemy.Initialize(&trial.ring, EnemySpawnSource::Wave, nullptr, WeakSpotPosition::Default);
  EXPECT_NE(enemy.SkeletonAnimation()->picture("head"), "");
  trial.enter(enemy, "Still");
  EXPECT_EQ(enemy.SkeletonAnimation()->picture("head"), "");
  EXPECT_EQ(enemy.InteractableAnimations(), &trial.get<EnemyInteractableAnimations>("Stiff"));

  const auto& ball = write("Ball", R"({
    use: 'enemies/weapons/SpikeBall', SpikeBallWeaponController: { externalGroundLayerId: 'Prop' },
    in: { Feeler: { layer: 'Prop', CircleCollider: { trigger: true, radius: 0.4 }, WeaponExternalLayerDetectable: { targetLayer: 'Prop' } } },
  })");
  engine::Template::instantiate(
      write("Crate", "{ layer: 'Prop', Body: { kind: 'Static' }, BoxCollider: { size: [2, 1] } }"),
      Ring::hero() + engine::Vec3{8, 3});
  const auto release = [&](const engine::Object& original, Vec2 fromHero, const char* behaviour) -> engine::Object& {
    auto& weapon = PoolManager::Spawn(*original.get<EnemyWeaponController>(), Ring::hero() + engine::Vec3(fromHero));
    weapon.Initialize(nullptr, nullptr, EnemyWeaponBehaviour::Static, "", nullptr);
    weapon.ToDynamic(&trial.get<EnemyWeaponDynamicBehaviour>(behaviour));
    weapon.ActivateCollider(true);
    return weapon.object();
  };
  const engine::Object& thrown = release(ball, {8, 5}, "Falls");
  EXPECT_TRUE(trial.ring.until(
      "burst on the crate", [&] { return !thrown.isActive(); }, 1));
  EXPECT_EQ(PoolManager::GetActivePoolSize("enemies/weapons/Spike"), 1);

  const auto& poison = write("Poison", R"({
    use: 'enemies/weapons/Weapon', EnemyAsset: { assetType: 'WeaponGas' }, CircleCollider: { trigger: true, radius: 1 },
    EnemyPoisonWeaponController: { playerLayer: 'Player', damagePerHit: 10, isBlockingMovement: true },
  })");
  engine::Object& cloud = release(poison, {0, 1}, "Stays");
  trial.ring.takeDamage();
  const float x = Ring::hero().x;
  trial.ring.push("Move", {1, 0});
  trial.ring.pass(1);
  EXPECT_NEAR(trial.ring.takeDamage(), 10, 0.5f);
  EXPECT_NEAR(Ring::hero().x, x, 0.1f);
  PoolManager::Despawn(cloud);
  trial.ring.pass(1);
  EXPECT_GT(Ring::hero().x, x + 1);
  EXPECT_THAT(trial.ring.errors, IsEmpty());
}
