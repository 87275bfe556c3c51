// What the hero's numbers come to, however fast the machine draws.
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/DynamicPlayerBarriersInfo.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "tests/play/Ring.h"
#include "tests/play/TestShot.h"

using namespace KTV;
using engine::Assets;
using engine::Vec2;
using testing::IsEmpty;

namespace {

class InLevel {
 protected:
  explicit InLevel(int framesASecond) : game(Game::Save::Returning) {
    EXPECT_TRUE(game.until("home screen", [] { return GameRun::isOpen("Home"); }));
    game.frameTime = 1.0f / static_cast<float>(framesASecond);
    EXPECT_TRUE(game.enter(level()));
    comeEnemy();
  }
  ~InLevel() { EXPECT_THAT(game.errors, IsEmpty()); }

  static Level& level() { return *dynamic_cast<Level*>(Assets::find("worlds/Act1Level1")); }
  void comeEnemy() {  // from far away
    enemy = SpawnDatabase::Instance()->SpawnEnemy(EnemyAssetType::ZombieMale01Walking, {x() + 60, 0})->EnemyAsset();
  }
  static void setSkin(const std::string& name) {  // with which the level is played
    const base::Json json(name);
    engine::Linker linker(nullptr);
    engine::typeOf<Level>().field("playerSkin")->read(&level(), {json, "test", 1}, linker);
  }
  void changeTo(const char* skin) {  // and begins anew
    LevelController::Instance()->FailCurrentLevel(nullptr);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
    setSkin(skin);
    ASSERT_TRUE(game.enter(level()));
    setSkin("Brann");
  }
  PlayerControllerBase& hero() { return *PlayerStats::Instance()->Player(); }
  PlayerStats& stats() { return *PlayerStats::Instance(); }
  float x() { return hero().Position().x; }
  void hit(float damage, InteractableType part = InteractableType::PlayerUpperBody) {
    hero().OnHit(*enemy, part, 3, damage, hero().Position(), {x() + 1, 0}, DamageType::Physical, {-1, 0});
  }
  GameRun game;
  EnemyAsset* enemy = nullptr;
};

class Hero : protected InLevel, public testing::TestWithParam<int> {
 protected:
  Hero() : InLevel(GetParam()) {}
};
class OneHero : protected InLevel, public testing::Test {
 protected:
  OneHero() : InLevel(60) {}
};

}  // namespace

TEST_F(OneHero, IsSafeUntilTheFightBegins) {
  LevelController::Instance()->FailCurrentLevel(nullptr);
  ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  Assets::only<SceneTransitionController>()->OnLevelSelected(level());
  ASSERT_TRUE(game.until("his arrival", [] { return GameRun::state() == GameState::GameplayInitialization; }));
  comeEnemy();
  hit(1e6f);
  EXPECT_TRUE(hero().IsAlive());
  EXPECT_TRUE(game.until("fight", [] { return GameRun::state() == GameState::Gameplay; }));
}

// A great one falls for some seconds, and what it threw still flies.
TEST_F(OneHero, IsSafeOnceTheFightIsWon) {
  LevelController::Instance()->FailCurrentLevel(nullptr);
  ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  ASSERT_TRUE(game.enter(*dynamic_cast<Level*>(Assets::find("worlds/Act1Level5"))));
  EnemyController* brute = nullptr;
  ASSERT_TRUE(game.until("the brute", [&] {
    for (EnemyAsset* each : Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies())
      brute = each->AttachedEnemyController();
    return brute && brute->HasUsableColliders();
  }));
  enemy = brute->EnemyAsset();
  brute->DamageControl().SetCapOnHealthWithBias(0);
  engine::Object::create("shot").add<TestShot>().hit(
      *brute->GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(), 1e6f);
  game.pass(0.1f);
  hit(1e6f);
  EXPECT_TRUE(hero().IsAlive());
  EXPECT_TRUE(game.until("victory", [] { return GameRun::state() == GameState::GameOverWon; }));
}

TEST_P(Hero, WalksAtHisPaceAndUpToWhoeverStandsInHisWay) {
  const engine::Animation& walk = *stats().SkeletonAnimation()->rig().animation("walk");
  const float speed = walk.travel(walk.length()).x / walk.length() * 1.2f;
  game.push("Move", {1, 0});
  game.pass(0.1f);
  const float start = x();
  const double since = TimeController::GameTime();
  game.pass(1.5f);
  EXPECT_NEAR(x() - start, speed * (TimeController::GameTime() - since), 0.02f);

  engine::Object& spike = engine::Object::create("spike");
  spike.setWorldPosition({x() + 3, 0});
  PlayerMovementBoundsInfo& bounds = *Assets::only<PlayerMovementBoundsInfo>();
  bounds.RegisterTransform(spike, 2);
  game.pass(1.5f);
  EXPECT_FLOAT_EQ(x(), spike.worldPosition().x - 2);
  bounds.DeregisterTransform(spike);
  game.push("Move", {});
}

TEST_P(Hero, ArmourAndVestTakeTheBlowFirst) {
  stats().CurrentAdditionalArmor = 5;
  stats().CurrentVest = 10;
  hit(3);
  EXPECT_EQ(stats().CurrentAdditionalArmor, 2);
  EXPECT_EQ(stats().CurrentVest, 10);
  hit(17);
  EXPECT_EQ(stats().CurrentAdditionalArmor, 0);
  EXPECT_EQ(stats().CurrentVest, 0);
  EXPECT_EQ(stats().CurrentHealth, PlayerStats::DefaultHealth() - 5);
}

TEST_F(OneHero, IsQuickerAndCoveredByWhatHeTakesAlong) {
  const auto walk = [&] {
    const float from = x();
    game.push("Move", {1, 0});
    game.pass(1.5f);
    game.push("Move", {});
    return x() - from;
  };
  EXPECT_EQ(stats().CurrentVest, 0);
  const float usual = walk();
  for (const char* id : {BoosterController::SPEED, BoosterController::VEST}) {
    kvlib::ICard& card = *kvlib::GCore::get().getInventory().getCardById(id);
    card.upgradeToNextLevel();
    card.boosterAddActivationsComradesLetsGiveToGive();
    card.boosterActivate();
  }
  changeTo("Brann");
  EXPECT_GT(stats().CurrentVest, 0);
  EXPECT_GT(walk(), usual * 1.1f);
}

// A spike rises behind whoever has passed it, but not at once.
TEST_F(OneHero, IsNotShutOutWhenHeRollsBackOverABarrier) {
  constexpr float BARRIER = 6;
  const auto goTo = [&](float to) { stats().PlayerTransform()->setWorldPosition({to, 0}); };
  Assets::only<DynamicPlayerBarriersInfo>()->OpenWayForward();
  game.pass(1);
  goTo(BARRIER + 1.5f);
  game.pass(0.1f);
  goTo(BARRIER - 3);
  game.pass(2);
  EXPECT_GT(Assets::only<PlayerMovementBoundsInfo>()->GetOuterRightBlockingPositionX(), BARRIER);
}

TEST_P(Hero, RollsOutOfHarmsWay) {
  DodgeReaction& dodge = *stats().Inventory()->Dodge();
  ASSERT_TRUE(dodge.IsReady());
  const float start = x(), health = stats().CurrentHealth;
  dodge.StartDodging();
  const double since = TimeController::GameTime();
  game.pass(0.3f);
  hit(50);
  EXPECT_EQ(stats().CurrentHealth, health);
  ASSERT_TRUE(game.until(
      "end of the roll", [&] { return !dodge.IsAttacking(); }, 1));
  EXPECT_NEAR(TimeController::GameTime() - since, 0.66, 0.04);
  game.pass(0.1f);
  EXPECT_NEAR(x() - start, 7, 0.001f);
  EXPECT_TRUE(hero().IsFacingInDirection(CharacterFaceDirection::Right));
  EXPECT_FALSE(dodge.IsReady());
  ASSERT_TRUE(game.until(
      "next roll", [&] { return dodge.IsReady(); }, 6));
  EXPECT_NEAR(TimeController::GameTime() - since, dodge.Cooldown(), 0.04);
  const float left = stats().CurrentHealth;  // somebody may have met him here
  hit(1);
  EXPECT_EQ(stats().CurrentHealth, left - 1);
}

// Wherever he aims, the line through his gun goes to the target: his shots fly along it.
TEST_F(OneHero, TheGunPointsAtWhatHeAimsAt) {
  WeaponBase& weapon = *stats().Inventory()->CurrentWeapon();
  weapon.WeaponAngleData = {0.35f, 0.65f, 0.25f, 0, {0, 1.45f}};
  stats().SkeletonAnimation()->tracks().clear();  // he holds his breath
  stats().SkeletonAnimation()->tracks().set(stats().WeaponAnimationLayer(), "rifle_aim");
  struct Case {
    Vec2 direction;
    float aimAngle;
    float distance;  // what is left of it when the ground is in the way
  };
  for (const Case& each : {Case{{1, 0}, 0, 8}, Case{{0.7071f, 0.7071f}, 45, 8}, Case{{-0.7071f, 0.7071f}, 45, 8},
                           Case{{-1, 0}, 0, 8}, Case{{0.8f, -0.6f}, -36.87f, 0}, Case{{0, 1}, 90, 8}}) {
    stats().InputInformation().SetAimDirection(each.direction);
    stats().InputInformation().SetAimTargetDistance(8);
    for (int i = 0; i < 4; ++i) stats().UpdateAimDirection(weapon, true, false, 0);
    EXPECT_NEAR(stats().PlayerAimAngle, each.aimAngle, 0.01f);
    if (each.direction.x != 0) {
      EXPECT_EQ(hero().IsFacingInDirection(CharacterFaceDirection::Left), each.direction.x < 0);
    }
    const Vec2 from = weapon.WeaponAimPoint();
    const float distance = each.distance > 0 ? each.distance : from.y / -each.direction.y;
    const Vec2 target = from + each.direction * distance;
    const Vec2 back = stats().GetBackAttackPosition(0).xy(), front = stats().GetForwardAttackPosition(0).xy();
    const float off = engine::angleBetween((front - back).angle(), (target - back).angle());
    EXPECT_NEAR(off, 0, 1) << each.direction.x << ", " << each.direction.y;
  }
}

// He breathes, but his gun doesn't.
TEST_F(OneHero, WhoAimsHoldsHisGunStill) {
  engine::Tracks& tracks = stats().SkeletonAnimation()->tracks();
  for (const char* way : {"pistol_aim", "rifle_aim"}) {
    float lowest = 90, highest = -90;
    for (int i = 0; i < 150; ++i) {
      const engine::TrackEntry* shown = tracks.current(stats().WeaponAnimationLayer());
      if (!shown || shown->name() != way) tracks.set(stats().WeaponAnimationLayer(), way, true);
      stats().InputInformation().SetAimDirection({1, 0});
      stats().InputInformation().SetAimTargetDistance(8);
      stats().UpdateAimDirection(*stats().Inventory()->CurrentWeapon(), true, false, 0);
      const Vec2 line = (stats().GetForwardAttackPosition(0) - stats().GetBackAttackPosition(0)).xy();
      if (i > 20) lowest = std::min(lowest, line.angle()), highest = std::max(highest, line.angle());
      game.pass(1.0f / 60);
    }
    EXPECT_LT(highest - lowest, 2.5f) << way;
    EXPECT_NEAR((highest + lowest) / 2, 0, 1) << way;
  }
}

TEST_F(OneHero, AHeavyBlowThrowsHimAndALightOneDoesnt) {
  struct Case {
    float share, enemyAt;
    const char* motion;
  };
  for (const Case& each :
       {Case{0.05f, 1, "hit_front"}, Case{0.2f, 1, "thrown_back"}, Case{0.2f, -1, "thrown_forward"}}) {
    hero().OnHit(*enemy, InteractableType::PlayerUpperBody, 3, each.share * PlayerStats::DefaultHealth(),
                 hero().Position(), {x() + each.enemyAt, 0}, DamageType::Physical, {});
    EXPECT_EQ(stats().SkeletonAnimation()->tracks().current(3)->name(), each.motion);
  }
}

TEST_F(OneHero, HeFallsAwayFromTheBlowThatKillsHim) {
  struct Case {
    float enemyAt;
    InteractableType part;
    const char *fall, *head;
  };
  for (const Case& each : {Case{1, InteractableType::PlayerHead, "death_back", "stump"},
                           Case{-1, InteractableType::PlayerUpperBody, "death_forward", "head"}}) {
    stats().Inventory()->ActivateGear(true);
    game.pass(0.1f);
    hero().OnHit(*enemy, each.part, 3, 999, hero().Position(), {x() + each.enemyAt, 0}, DamageType::Physical, {});
    EXPECT_EQ(stats().SkeletonAnimation()->tracks().current(hero().MotionTrackId())->name(), each.fall);
    game.pass(0.2f);
    EXPECT_EQ(stats().SkeletonAnimation()->picture("head"), each.head);
    EXPECT_FALSE(stats().SkeletonAnimation()->tracks().current(stats().WeaponAnimationLayer())) << "he lets it fall";
    hit(5);  // the dead feel nothing
    EXPECT_EQ(stats().CurrentHealth, PlayerStats::DefaultHealth() - 999);
    ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
    ASSERT_TRUE(game.enter(level()));
    comeEnemy();
    EXPECT_EQ(stats().SkeletonAnimation()->picture("head"), "head") << "he has it back";
  }
}

TEST_F(OneHero, HeRollsAgainOnceTheAlienHasLetGoOfHim) {
  EnemyAsset& alien = *SpawnDatabase::Instance()->SpawnEnemy(EnemyAssetType::Alien01, {x() + 60, 0})->EnemyAsset();
  const DodgeReaction& dodge = *stats().Inventory()->Dodge();
  hero().OnBiteStarted(alien, InteractableType::PlayerUpperBody, hero().Position(), false);
  game.tap("Dodge");
  EXPECT_FALSE(dodge.IsAttacking());
  hero().OnBiteEnded(alien, false);
  game.tap("Dodge");
  EXPECT_TRUE(dodge.IsAttacking());
}

TEST_F(OneHero, NeitherStepsNorBlowsTurnTheMechsGuns) {
  changeTo("Mech");
  comeEnemy();
  game.push("Move", {1, 0});
  game.push("Aim", {1, 0});
  game.pass(0.3f);
  for (int i = 0; i < 120; ++i) {
    if (i == 60) hit(1);
    game.pass(game.frameTime);
    EXPECT_NEAR(stats().GetAttackDirection().y, 0, 0.17f);
  }
}

TEST_F(OneHero, TheTruckRidesByItselfAndJumps) {
  changeTo("PickupTruck");
  const engine::Bone lift = hero().object().get<engine::Skeleton>()->bone("lift");
  const float start = x();
  game.pass(1);
  EXPECT_NEAR(x() - start, 6, 0.5f);
  EXPECT_EQ(lift.position().y, 0);
  for (int i = 0; i < 2; ++i) {
    game.tap("Jump");
    game.pass(0.3f);
    EXPECT_GT(lift.position().y, 1) << "jump " << i + 1;
    game.pass(1);
    EXPECT_EQ(lift.position().y, 0);
  }

  stats().CurrentVest = 50;
  comeEnemy();
  hit(10);
  EXPECT_EQ(stats().CurrentVest, 50);
  EXPECT_EQ(stats().CurrentHealth, PlayerStats::DefaultHealth() - 10);
  hit(PlayerStats::DefaultHealth());
  ASSERT_TRUE(game.until("result", [] { return GameRun::isOpen("GameOverLost"); }));
  EXPECT_TRUE(game.goHome());
}

TEST(Idle, HeFindsSomethingToDo) {
  Ring ring;
  ring.pass(6);
  const auto plays = [] { return PlayerStats::Instance()->SkeletonAnimation()->tracks().current(0)->name(); };
  EXPECT_EQ(plays(), "idle_long");
  ring.push("Move", {1, 0});
  ring.pass(0.2f);
  EXPECT_EQ(plays().substr(0, 4), "walk");
  ring.push("Move", {});
  ring.pass(5.8f);
  EXPECT_NE(plays(), "idle_long");
  ring.pass(0.5f);
  EXPECT_EQ(plays(), "idle_long");
}

INSTANTIATE_TEST_SUITE_P(FramesASecond, Hero, testing::Values(30, 60, 144), testing::PrintToStringParamName());
