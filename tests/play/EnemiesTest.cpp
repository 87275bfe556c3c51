// Every kind of enemy in the whole game: it comes, is hit, loses parts, dies, and lives again as if nothing had been.
#include "base/Random.h"
#include "engine/core/Assets.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/InteractablesInfo.h"
#include "game/levels/SpawnDatabase.h"
#include "tests/play/Ring.h"
#include "tests/play/TestShot.h"

using namespace KTV;
using engine::Assets;

namespace {

class Enemies : public testing::Test {
 protected:
  void pass(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.1f) {
      ring.takeDamage();
      ring.pass(0.1f);
    }
  }
  // The hero bears all that they do to him.
  bool until(const std::string& what, const std::function<bool()>& holds, float most) {
    return ring.until(
        what, [&] { return ring.takeDamage(), holds(); }, most);
  }
  void hit(EnemyBodyPart& part, float damage) { shot->hit(part, damage); }

  Ring ring;
  TestShot* shot = &engine::Object::create("shot").add<TestShot>();
};

// What all slots of a figure show.
std::vector<int> picturesOf(EnemyController& enemy) {
  const engine::Pose& pose = enemy.SkeletonAnimation()->pose();
  std::vector<int> pictures;
  for (size_t slot = 0; slot < pose.rig().slots().size(); ++slot) {
    pictures.push_back(pose.picture(static_cast<int>(slot)));
  }
  return pictures;
}

TEST_F(Enemies, EveryKindLivesDiesAndLivesAgain) {
  const auto& inPlay = Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
  const auto isKnown = [&](EnemyController& enemy) {
    return std::find(inPlay.begin(), inPlay.end(), enemy.EnemyAsset()) != inPlay.end();
  };
  std::set<EnemyAssetType> kinds;
  for (const EnemyAssetType type : Ring::allKinds()) {
    SCOPED_TRACE(engine::Enum<EnemyAssetType>::nameOf(type));
    kinds.insert(type);
    const bool isShadow = type == EnemyAssetType::ZombieSpecialFat01FirstBackground ||
                          type == EnemyAssetType::ZombieSpecialFat02FirstBackground ||
                          type == EnemyAssetType::Target01Ground;
    if (isShadow) continue;  // nobody can hit it
    ring.killed = 0;
    std::vector<int> pictures;
    engine::Object* body = nullptr;
    for (int life = 1; life <= 2; ++life) {
      SCOPED_TRACE("life " + std::to_string(life));
      EnemyController& enemy = ring.send(type, 5);
      if (life == 1) {
        pictures = picturesOf(enemy);
        body = &enemy.object();
      }
      EXPECT_EQ(&enemy.object(), body);  // out of the pool
      EXPECT_EQ(picturesOf(enemy), pictures);
      EnemyDamageControl& health = enemy.DamageControl();
      EXPECT_EQ(health.CurrentGlobalHealthPercent01(), 1);
      EXPECT_TRUE(until(
          "he can be hit", [&] { return isKnown(enemy) && enemy.HasUsableColliders(); }, 10));
      EXPECT_TRUE(enemy.IsAlive());

      hit(*enemy.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(), 1);
      EXPECT_LT(health.CurrentGlobalHealthPercent01(), 1);
      EXPECT_GT(health.CurrentGlobalHealth(), 0);
      const std::vector<EnemyBodyPart*>* hands = enemy.GetEnemyBodyPartsByType(InteractableType::EnemyHandFront);
      const float handHealth = hands ? health.GetCurrentBodyPartHealth(InteractableType::EnemyHandFront).Health() : 0;
      if (hands && handHealth * 2 < health.CurrentGlobalHealth()) {
        hit(*hands->front(), handHealth);
        EXPECT_EQ(enemy.SkeletonAnimation()->picture("hand_near"), "");
        EXPECT_EQ(enemy.SkeletonAnimation()->picture("hand_far"), "");
        EXPECT_FALSE(hands->front()->HasEnabledShootableCollider());
        EXPECT_TRUE(enemy.IsAlive());
      }

      health.SetCapOnHealthWithBias(0);  // the great ones fall in three steps
      hit(*enemy.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(), 1e6f);
      EXPECT_FALSE(enemy.IsAlive());
      EXPECT_EQ(ring.killed, life);
      EXPECT_TRUE(until(
          "he is gone", [&] { return !enemy.object().isActive(); }, 15));
      EXPECT_FALSE(isKnown(enemy));
      EXPECT_EQ(ring.killed, life);
      EXPECT_EQ(enemy.CurrentState(), nullptr);
    }
  }
  EXPECT_GE(kinds.size(), 56u);
  EXPECT_THAT(ring.errors, testing::IsEmpty());
}

// Neither behind the edge of the picture nor before he shows himself.
TEST_F(Enemies, NobodyCanBeHitBeforeHeIsSeen) {
  const CameraStatistics& camera = *Assets::only<CameraStatistics>();
  for (const EnemyAssetType type : Ring::allKinds()) {
    SCOPED_TRACE(engine::Enum<EnemyAssetType>::nameOf(type));
    EnemyController& enemy = ring.send(type, camera.HalfWidth() + 2);
    for (int frame = 0; frame < 60 && enemy.object().isActive(); ++frame) {
      const bool isSeen = enemy.SkeletonAnimation()->isVisible() && enemy.AttackPositionX() < camera.RightBoundX();
      EXPECT_TRUE(isSeen || !enemy.HasUsableColliders()) << "after " << frame << " frames";
      if (HasFailure()) break;
      pass(1.0f / 30);
    }
    PoolManager::Despawn(enemy.object());
  }
}

// A great one's arm reaches farther than a very narrow window shows.
TEST(EnemiesOutsideOfThePicture, CanBeHitALittleWhenTheyAttack) {
  Ring ring(1.0f / 30, {.width = 190, .height = 1280});
  EnemyController& giant = ring.send(EnemyAssetType::ZombieSpecialTall01, 9);
  const auto isAttacking = [&] { return Assets::only<SpawnedEnemiesInfo>()->IsAttacking(*giant.EnemyAsset()); };
  ASSERT_TRUE(ring.until("an attack", isAttacking, 20));
  EXPECT_GT(giant.AttackPositionX(), Assets::only<CameraStatistics>()->RightBoundX());
  ring.pass(0.3f);
  EXPECT_TRUE(giant.HasUsableColliders());
  const float health = giant.DamageControl().CurrentGlobalHealth();
  engine::Object::create("shot").add<TestShot>().hit(
      *giant.GetEnemyBodyPartsByType(InteractableType::EnemyCore)->front(), 10);
  EXPECT_GT(giant.DamageControl().CurrentGlobalHealth(), health - 10) << "there he bears more";
}

// Whoever aims by himself asks for a point on its body at any moment, also while an animation shrinks half of it.
TEST_F(Enemies, EveryKindHasAPointToAimAtWheneverItCanBeHit) {
  for (const EnemyAssetType type : Ring::allKinds()) {
    SCOPED_TRACE(engine::Enum<EnemyAssetType>::nameOf(type));
    EnemyController& enemy = ring.send(type, 3);
    for (int frame = 0; frame < 8 * 60 && enemy.object().isActive(); ++frame) {
      ring.takeDamage();
      ring.pass(1.0f / 60);
      ASSERT_NO_THROW(enemy.GetRaycastHitOnRandomBodyPart()) << "after " << frame << " frames";
    }
    if (enemy.object().isActive()) PoolManager::Despawn(enemy.object());
  }
}

// They come mixed, fight a little, lose parts, die or are taken away in the middle of it.
TEST_F(Enemies, TenThousandLeaveNothingBehind) {
  constexpr int AT_A_TIME = 50, TIMES = 200;
  const auto& targets = *Assets::only<InteractablesInfo>();
  const size_t targetsBefore = targets.ByPlayerShootablesByCollider.size();
  const int rememberedBefore = RememberedByEnemy::count();
  const std::vector<EnemyAssetType> kinds = Ring::allKinds();
  size_t next = 0;
  for (int time = 0; time < TIMES; ++time) {
    std::vector<EnemyController*> crowd;
    for (int i = 0; i < AT_A_TIME; ++i) {
      crowd.push_back(&ring.send(kinds[next++ % kinds.size()], base::sharedRandom().range(-6.0f, 6.0f)));
    }
    pass(0.1f);
    for (EnemyController* enemy : crowd) {
      if (!enemy->object().isActive()) continue;  // some blow themselves up
      const auto& parts = RandomUtils::GetRandomElement(enemy->EnemyBodyPartsByIndex());
      hit(*parts.front(), base::sharedRandom().range(1.0f, 200.0f));
    }
    pass(0.1f);
    for (EnemyController* enemy : crowd) PoolManager::Despawn(enemy->object());
  }
  EXPECT_EQ(ring.killed, AT_A_TIME * TIMES);
  EXPECT_EQ(targets.ByPlayerShootablesByCollider.size(), targetsBefore);
  EXPECT_EQ(RememberedByEnemy::count(), rememberedBefore);
  EXPECT_TRUE(Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies().empty());
}

}  // namespace
