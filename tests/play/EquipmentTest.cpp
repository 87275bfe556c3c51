// What the player's weapons and the equipment of the levels do in a real level, with a hero and with his cards.
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/PoolManager.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/BulletSpawner.h"
#include "game/player/shots/SlidingBulletBase.h"
#include "game/player/support/SupportEquipmentBase.h"
#include "tests/play/GameRun.h"

using namespace KTV;
using engine::Template;
using engine::Vec3;
using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

// Notes where it appears.
class Mark : public engine::Component, public ISpawnable {
 public:
  void OnSpawn() override { places.push_back(object().worldPosition()), angles.push_back(object().angle()); }
  void OnDespawn() override {}
  static inline std::vector<Vec3> places;
  static inline std::vector<float> angles;
};
engine::Registered<Mark> registeredMark;

// Notes where it comes to rest.
class SlidingMark : public SlidingBulletBase {
 public:
  float MaxRange() const override { return 1; }

 private:
  void OnSlideComplete() override { Mark::places.push_back(object().worldPosition()); }
};
void describe(engine::Type<SlidingMark>& type) { type.base<SlidingBulletBase>(); }
engine::Registered<SlidingMark> registeredSlidingMark;

class Equipment : public testing::Test {
 protected:
  Equipment() : game(Game::Save::FirstLevel) {
    EXPECT_TRUE(game.until("start of the level", [] { return GameRun::state() == GameState::Gameplay; }));
    Mark::places.clear();
    Mark::angles.clear();
  }
  ~Equipment() override { EXPECT_THAT(game.errors, IsEmpty()); }

  static float hero() { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; }
  std::vector<float> row(const std::string& json5) {
    Mark::places.clear();
    trees.push_back(Template::read(json5, "row"));
    PoolManager::Spawn(*trees.back()->get<BulletSpawner>(), Vec3{hero(), 0});
    game.pass(0.6f);
    PoolManager::ClearPool(*trees.back());
    std::vector<float> result;
    for (const Vec3& place : Mark::places) result.push_back(place.x - hero());
    return result;
  }

  GameRun game;
  std::vector<std::unique_ptr<engine::Object>> trees;
};

}  // namespace

TEST_F(Equipment, RowsLieAroundThePlayer) {
  const auto at = [](float x) { return FloatNear(x, 0.01f); };
  const std::string plain = "nonBulletPrefab: '#Mark' }, in: { Mark: { active: false, Mark: {} } } }";
  EXPECT_THAT(row("{ BulletSpawner: { " + plain),
              ElementsAre(at(-12.5f), at(-7.5f), at(-2.5f), at(2.5f), at(7.5f), at(12.5f)));
  PlayerStats::Instance()->SetFacingDirection(CharacterFaceDirection::Left);
  EXPECT_THAT(row("{ BulletSpawner: { spawnCount: 3, spawnOffset: [1, 2], spawnRotationZ: 30, "
                  "mirrorFacingLeftRotation: true, " +
                  plain),
              ElementsAre(at(4), at(-1), at(-6)));
  EXPECT_FLOAT_EQ(Mark::angles.back(), 150);
  EXPECT_FLOAT_EQ(Mark::places.back().y, 2);
  EXPECT_THAT(row("{ BulletSpawner: { spawnCount: 2, slidingBulletPrefab: '#Mark' }, in: { Mark: { active: false, "
                  "SlidingMark: {} } } }"),
              ElementsAre(at(2.5f), at(-2.5f)));
}

TEST_F(Equipment, HangsOnItsRopeUntilItIsUsedAndComesAgain) {
  trees.push_back(Template::read(
      "{ use: 'support/BottleOnRope', DynamicSupportEquipmentSpawner: { autoRespawnTime: 2 } }", "rope"));
  engine::Object& spawner = Template::instantiate(*trees.back(), {hero() + 5, 0});
  const auto hanging = [] { return PoolManager::GetActivePoolSize("support/Bottle"); };
  game.pass(1.2f);
  ASSERT_EQ(hanging(), 1);
  game.savePicture("rope");
  auto& shot = Template::load("shots/RifleBullet");
  for (int i = 0; i < 30 && hanging(); ++i) {  // it swings
    PoolManager::Spawn(shot, {hero() + 2, 3.3f});
    game.pass(0.1f);
  }
  EXPECT_EQ(hanging(), 0);
  EXPECT_EQ(PoolManager::GetActivePoolSize("support/BurningGround"), 1);
  game.pass(1.2f);
  EXPECT_EQ(PoolManager::GetActivePoolSize("support/HangingBottle"), 0);  // pulled up
  game.pass(3.2f);
  EXPECT_EQ(hanging(), 1);
  spawner.destroy();
  game.pass(0.1f);
  EXPECT_EQ(hanging(), 0);
}
