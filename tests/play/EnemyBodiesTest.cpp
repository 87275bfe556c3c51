// What happens to the body of an enemy: pushes, slowness, weak spots, and who hears of its end.
#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/framework/AudioController.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/play/Ring.h"
#include "tests/play/TestShot.h"

using namespace KTV;
using engine::Object;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

class EnemyBodies : public testing::Test {
 protected:
  // One who stands still unless somebody pushes him.
  EnemyController& sendStanding() {
    EnemyController& enemy = ring.send(EnemyAssetType::ZombieMale01Walking, 9);
    enemy.VisualComponent()->RegisterPerTrackTimeScale(shot, 0);
    return enemy;
  }

  Ring ring;
  TestShot& shot = Object::create("shot").add<TestShot>();
};

TEST_F(EnemyBodies, EachBlowPushesOnce) {
  const Object &blow = Object::create("blow"), &other = Object::create("other");
  for (const auto& [source, pushes] : {std::pair(&blow, 1.0f), std::pair(&other, 2.0f)}) {
    EnemyController& enemy = sendStanding();
    const float before = enemy.AttackPositionX(), pace = enemy.SkeletonAnimation()->tracks().timeScale();
    enemy.VisualComponent()->ApplyKnockbackOverTime(blow, 4, 0.5f, {1, 0});
    ring.pass(0.05f);
    EXPECT_LT(enemy.SkeletonAnimation()->tracks().timeScale(), pace * 0.7f);
    enemy.VisualComponent()->ApplyKnockbackOverTime(*source, 4, 1, {1, 0});
    ring.pass(0.6f);
    const float unit = 4 * 0.25f;
    EXPECT_THAT(enemy.AttackPositionX() - before, AllOf(Ge(pushes * unit - 0.01f), Le(pushes * unit * 1.3f + 0.01f)));
    PoolManager::Despawn(enemy.object());
  }
  // Who was taken away in the middle of it comes back unmoved.
  EnemyController& enemy = sendStanding();
  enemy.VisualComponent()->ApplyKnockbackOverTime(blow, 40, 0.1f, {1, 0});
  ring.pass(0.02f);
  PoolManager::Despawn(enemy.object());
  ASSERT_EQ(&sendStanding(), &enemy);
  const float before = enemy.AttackPositionX();
  ring.pass(0.3f);
  EXPECT_FLOAT_EQ(enemy.AttackPositionX(), before);
}

TEST_F(EnemyBodies, TheStrongestBrakeCounts) {
  const Object &fire = Object::create("fire"), &wire = Object::create("wire");
  EnemyController& enemy = ring.send(EnemyAssetType::ZombieMale01Walking, 9);
  EnemyVisualComponent& figure = *enemy.VisualComponent();
  figure.PlayAnimation(EnemyAnimatonBlendMode::SetLoop, 0, "walk", false, {1, 1}, false);
  const auto speed = [&] { return enemy.SkeletonAnimation()->tracks().current(0)->timeScale(); };
  figure.RegisterPerTrackTimeScale(fire, 0.5f);
  figure.RegisterPerTrackTimeScale(wire, 0.8f);
  EXPECT_EQ(speed(), 0.5f);
  figure.PlayAnimation(EnemyAnimatonBlendMode::SetLoop, 0, "idle", false, {1, 1}, false);
  EXPECT_EQ(speed(), 0.5f);
  figure.DeregisterPerTrackTimeScale(fire);
  EXPECT_EQ(speed(), 0.8f);
  figure.DeregisterPerTrackTimeScale(wire);
  EXPECT_EQ(speed(), 1);
}

TEST_F(EnemyBodies, ArmourHoldsUntilTheWeakSpotOpens) {
  EnemyController& enemy = ring.send(EnemyAssetType::BossScorpio01, 9);
  ring.pass(0.1f);
  EnemyBodyPart& head = *enemy.GetEnemyBodyPartsByType(InteractableType::EnemyHead)->front();
  EnemyBodyPart& soft = *enemy.GetEnemyBodyPartsByType(InteractableType::EnemyWeakSpotBody)->front();
  EnemyDamageControl& health = enemy.DamageControl();
  enemy.ActivateAllColliders(true);
  ring.pass(0.1f);
  EXPECT_FALSE(soft.HasEnabledShootableCollider());
  const float all = health.CurrentGlobalHealth();
  shot.hit(head, 100);
  EXPECT_EQ(health.CurrentGlobalHealth(), all);
  soft.WeakSpot()->Show();
  shot.hit(head, 100);
  EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), all - 20);
  shot.hit(soft, 100);
  EXPECT_FLOAT_EQ(health.CurrentGlobalHealth(), all - 120);

  int deaths = 0;
  soft.WeakSpot()->Die(&enemy, [&](EnemyController* owner) { deaths += owner == &enemy; });
  soft.WeakSpot()->Show();
  EXPECT_FALSE(soft.WeakSpot()->IsActive());
  ring.pass(3);
  EXPECT_EQ(deaths, 1);
}

TEST_F(EnemyBodies, TheDeadAreHeard) {
  auto& audio = *engine::Assets::only<AudioController>();
  EnemyController& enemy = ring.send(EnemyAssetType::ZombieMale01Walking, 9);
  std::set<std::string> heard;
  const auto listen = [&] {
    for (const char* sound : {"zombie_step", "zombie_groan", "zombie_death"}) {
      if (audio.IsSoundPlaying(sound, &enemy.object())) heard.insert(sound);
    }
    return heard.size();
  };
  EXPECT_TRUE(ring.until(
      "steps and a groan", [&] { return listen() == 2; }, 4));
  shot.kill(enemy);
  EXPECT_TRUE(ring.until(
      "a cry", [&] { return listen() == 3; }, 1));
}

TEST_F(EnemyBodies, MinionsDieWithTheirMasterUnlessTheyLeftHim) {
  EnemyController& master = ring.send(EnemyAssetType::ZombieSpecialFat02, 9);
  EnemyController& loyal = ring.send(EnemyAssetType::ZombieMale01Walking, 9);
  EnemyController& gone = ring.send(EnemyAssetType::ZombieMale01Walking, 9);
  master.AddEnemyKilledListener(loyal);
  master.AddEnemyKilledListener(gone);
  PoolManager::Despawn(gone.object());
  ASSERT_EQ(&ring.send(EnemyAssetType::ZombieMale01Walking, 9), &gone);  // another life
  ring.killed = 0;
  shot.kill(master);
  EXPECT_FALSE(loyal.IsAlive());
  EXPECT_TRUE(gone.IsAlive());
  EXPECT_EQ(ring.killed, 2);
  PoolManager::Despawn(master.object());
  EXPECT_EQ(ring.killed, 2);
}

TEST_F(EnemyBodies, AllWhoAskForAKindAreAnsweredInTurn) {
  auto& loader = *engine::Assets::only<EnemyAssetLoader>();
  std::vector<int> answers;
  const auto ask = [&](int number) {
    loader.LoadEnemyAssetAsync(EnemyAssetType::BossWitch01_Medium, [&answers, number](EnemyAsset* enemy) {
      if (enemy) answers.push_back(number);
    });
  };
  ask(1);
  ask(2);
  ASSERT_TRUE(ring.until(
      "both answers", [&] { return answers.size() == 2; }, 5));
  ask(3);
  EXPECT_EQ(answers, (std::vector{1, 2, 3}));
  EXPECT_ANY_THROW(loader.LoadEnemyAssetAsync(EnemyAssetType::NONE, {}));
}

}  // namespace
