/*
 * Tests the flight of bullets, rail shots and sliding things, and how they end. Each test writes a
 * template, spawns it from the pools at the origin or a given place, passes time and compares the
 * targets' records with distances worked out from speed and range. Much of it concerns reuse: a
 * shot has to go back to its pool once, tell its holder once and carry nothing over into its next
 * life. Expected times allow for the frame length, as hits fall on whole frames.
 */
#include "engine/core/Type.h"
#include "engine/render/Line.h"
#include "game/player/shots/BurningGround.h"
#include "game/player/shots/CardPropertyGlobalMultiplierBullet.h"
#include "game/player/shots/CircleCastExplosion.h"
#include "game/player/shots/ProjectileBullet.h"
#include "game/player/shots/RailgunBullet.h"
#include "game/player/shots/SlidingBulletBase.h"
#include "tests/game/player/ShootingRange.h"

using namespace KTV;
using engine::Object;
using engine::Quat;
using engine::Vec3;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

// A piece of JSON5 without braces or a comma at its end, to be joined with further fields.
constexpr const char* SHOT =
    "cardUpgradeInfo: '@range/Card', collisionLayerMask: ['Support', 'EnemyBody'], weakSpotDamageMultiplier: 3";

// Slides and says when it has stopped.
class SlidingCrate : public SlidingBulletBase {
 public:
  float MaxRange() const override { return 1; }
  int stops = 0;

 private:
  // Counts instead of setting a flag, so that a second call for the same slide would show.
  void OnSlideComplete() override { ++stops; }
};
// Naming the base brings in its fields, such as followParticleSystemPrefabs, which the template
// below sets.
void describe(engine::Type<SlidingCrate>& type) { type.base<SlidingBulletBase>(); }
engine::Registered<SlidingCrate> registered;

class Shots : public ShootingRange {
 protected:
  // Without extra fields the text ends in a comma, which JSON5 allows. The child Gfx is the
  // picture that stays hidden inside the muzzle.
  const ProjectileBullet& writeBullet(const std::string& fields = "") {
    return write<ProjectileBullet>("Bullet",
                                   "{ ProjectileBullet: { " + (SHOT + (", " + fields)) + " }, in: { Gfx: {} } }");
  }
};

}  // namespace

TEST_F(Shots, FlyAsFarAndAsFastAsTheirNumbersSayAtAnyFrameRate) {
  const ProjectileBullet& bullet = writeBullet();
  EXPECT_FLOAT_EQ(bullet.MaxRange(), 20);
  for (int rate : {30, 60, 144}) {
    fps = rate;
    Target& inReach = addTarget({15, 0});
    Target& beyond = addTarget({22, 0});
    // The shot passes this target at no cost and flies on, so that the one beyond is spared by the
    // range of 20 and not because the shot was stopped.
    inReach.ignoresPenetration = true;
    const double start = TimeController::GameTime();
    PoolManager::Spawn(bullet, Vec3{});
    pass(0.6f);
    EXPECT_EQ(inReach.hits, 1) << rate;
    // The front of the box is at 15 - 0.25 = 14.75 and the speed is 40, which gives 0.369 seconds,
    // give or take a frame.
    EXPECT_NEAR(inReach.time - start, 14.75 / 40, 1.01 / rate) << rate;
    EXPECT_EQ(inReach.direction, engine::Vec2(1, 0));
    EXPECT_FLOAT_EQ(inReach.damage, 12);
    // 12 damage times the weak spot multiplier of 3.
    EXPECT_FLOAT_EQ(inReach.weakSpotDamage, 36);
    EXPECT_EQ(beyond.hits, 0) << rate;
    EXPECT_EQ(active("Bullet"), 0) << rate;
    inReach.object().destroy();
    beyond.object().destroy();
    pass(0.1f);
  }
}

TEST_F(Shots, AreUnseenUntilTheyLeaveTheMuzzle) {
  // Steps of a millisecond, or 0.04 units, are needed to look just before and just after the
  // muzzle at 1.3. After 31 frames the shot is at 1.24 and after 35 at 1.4.
  fps = 1000;
  const Object* picture = PoolManager::Spawn(writeBullet(), Vec3{}).object().find("Gfx");
  pass(0.031f);
  EXPECT_FALSE(picture->isActive());
  pass(0.004f);  // 1.3 / 40
  EXPECT_TRUE(picture->isActive());
}

// Rows of targets: what each of them is, and who is hit.
TEST_F(Shots, PassAsManyAsTheyCan) {
  // SameEnemy belongs to the target before it, so it can't be first in a row. Ground can't be
  // penetrated, and Prop is passed without using up penetration.
  enum What { Enemy, SameEnemy, Prop, Ground };
  struct Case {
    const char* what;
    int count;
    std::vector<What> row;
    std::vector<int> hits;
  };
  // A shot with a count of n hits n + 1 enemies, as the last one stops it: a count of 2 gives 1,
  // 1, 1, 0. A second part of an enemy already hit is neither hit nor counted.
  const Case CASES[] = {
      {"none", 0, {Enemy, Enemy}, {1, 0}},
      {"two, and the third stops it", 2, {Enemy, Enemy, Enemy, Enemy}, {1, 1, 1, 0}},
      {"parts of one enemy are one", 1, {Enemy, SameEnemy, Enemy, Enemy}, {1, 0, 1, 0}},
      {"props cost nothing", 1, {Prop, Enemy, Prop, Enemy, Enemy}, {1, 1, 1, 1, 0}},
      {"the ground stops everything", 9, {Enemy, Ground, Enemy}, {1, 1, 0}},
  };
  for (const Case& each : CASES) {
    for (const char* kind : {"ProjectileBullet", "RailgunBullet"}) {
      std::vector<Target*> row;
      for (What what : each.row) {
        Target& target = addTarget({2 + static_cast<float>(row.size()), 0});
        if (what == SameEnemy) target.owner = &row.back()->object();
        target.isPenetrable = what != Ground;
        target.ignoresPenetration = what == Prop;
        row.push_back(&target);
      }
      // Each kind and case gets a name of its own, since a template once loaded would otherwise be
      // found again with the old count.
      const std::string name = kind + std::string(each.what);
      PoolManager::Spawn(write<Bullet>(name, "{ " + std::string(kind) + ": { " + SHOT + ", penetrationCount: " +
                                                 std::to_string(each.count) + " }, in: { Rail: { Line: {} } } }"));
      // Long enough for both kinds: the bullet needs 20 / 40 = 0.5 seconds for its range, and the
      // rail has faded by then.
      pass(0.6f);
      std::vector<int> hits;
      for (Target* target : row) {
        hits.push_back(target->hits);
        target->object().destroy();
      }
      EXPECT_EQ(hits, each.hits) << kind << ": " << each.what;
      EXPECT_EQ(active(name), 0);
      // One frame at 60 a second, between destroying this row and placing the next one at the same
      // spots.
      pass(0.02f);
    }
  }
}

TEST_F(Shots, FindTheirWayToEquipmentThroughTheCrowdAroundIt) {
  Target& far = addTarget({3, 0});
  Target& near = addTarget({7, 0});
  Target& nearToo = addTarget({9, 0});
  Target& tank = addTarget({10, 0});
  tank.type = InteractableType::SupportEquipment;
  // One penetration is enough for two plain enemies, yet the first shot reaches all four because
  // the last is equipment.
  const ProjectileBullet& bullet = writeBullet("penetrationCount: 1");
  PoolManager::Spawn(bullet, Vec3{});
  pass(0.5f);
  EXPECT_THAT((std::vector{far.hits, near.hits, nearToo.hits, tank.hits}), ElementsAre(1, 1, 1, 1));
  // The same row without equipment: the second shot ends at the enemy at 7. The hits are totals,
  // so 2, 2, 1, 1 means that it added 1, 1, 0, 0.
  tank.type = InteractableType::EnemyCore;
  PoolManager::Spawn(bullet, Vec3{});
  pass(0.5f);
  EXPECT_THAT((std::vector{far.hits, near.hits, nearToo.hits, tank.hits}), ElementsAre(2, 2, 1, 1));
}

TEST_F(Shots, OfARailAreThereAtOnceAndFade) {
  Target& first = addTarget({4, 0});
  Target& last = addTarget({19, 0});
  const RailgunBullet& shot = write<RailgunBullet>(
      "Rail", std::string("{ RailgunBullet: { ") + SHOT + " }, in: { Rail: { Line: { startColor: '#ffffff80' } } } }");
  const engine::Line& line = *PoolManager::Spawn(shot, Vec3{}).object().getInChildren<engine::Line>();
  // No frame has passed since the spawn, so the hits must have happened within it.
  EXPECT_EQ(first.hits + last.hits, 2);
  EXPECT_FLOAT_EQ(last.damage, 12);
  EXPECT_EQ(last.damageType, DamageType::Electric);
  // The line runs from the muzzle at 1.3 to the full range of 20, past both targets.
  EXPECT_EQ(line.points(), (std::vector<Vec3>{{1.3f, 0}, {20, 0}}));
  pass(0.25f);
  // After 0.25 seconds the line is a quarter wider and its alpha has halved, from 0x80 / 255 = 0.5
  // to 0.25.
  EXPECT_NEAR(line.widthFactor(), 1.25f, 0.03f);
  EXPECT_NEAR(line.startColor().a, 0.25f, 0.03f);
  pass(0.3f);
  EXPECT_EQ(active("Rail"), 0);
}

TEST_F(Shots, ThatEndTheLevelStopThere) {
  Target& last = addTarget({2, 0});
  Target& behind = addTarget({3, 0});
  // The event arrives while the shot is still dealing with this hit. With 5 penetrations left to
  // use, only the event can keep it from the target behind.
  last.onHit = [] { EventsController::TriggerOnCherenDespawn(); };
  int returns = 0;
  PoolManager::Spawn(writeBullet("penetrationCount: 5"), Vec3{}, {},
                     [&](ProjectileBullet& each) { each.Initialize(0, 1, [&returns] { ++returns; }); });
  pass(0.3f);
  EXPECT_EQ(last.hits, 1);
  EXPECT_EQ(behind.hits, 0);
  EXPECT_EQ(returns, 1);
}

TEST_F(Shots, GoBackWhenALevelBeginsOrEndsAndTellItOnce) {
  // Without speed and with a lifetime of 100 seconds, nothing but the events can end these shots.
  const ProjectileBullet& bullet = writeBullet("minSpeed: 0, maxSpeed: 0, lifetime: 100");
  int returns = 0;
  for (base::Event<>* event : {&EventsController::OnGameInitialization, &EventsController::OnGameHubLoaded,
                               &EventsController::OnCherenDespawn}) {
    auto& shot = PoolManager::Spawn(bullet, Vec3{}, {}, [&](ProjectileBullet& each) {
      // The holder returns the shot to its pool from inside the callback, so the later raise and
      // the later Despawn() meet a shot that is already back and must not call again. Three events
      // give three calls.
      each.Initialize(0, 1, [&returns, &each] {
        ++returns;
        PoolManager::Despawn(each.object());
      });
    });
    event->raise();
    event->raise();
    PoolManager::Despawn(shot.object());
    EXPECT_EQ(active("Bullet"), 0);
  }
  EXPECT_EQ(returns, 3);
}

TEST_F(Shots, SlideForwardOnTheGround) {
  const SlidingCrate& slider =
      write<SlidingCrate>("SlidingCrate", "{ SlidingCrate: { followParticleSystemPrefabs: ['Loop'] } }");
  struct Case {
    float angle, override, end;
  };
  // From x = 5 the slide goes 2 units by itself: to 7, or to 3 when turned around. A distance of
  // 7.5 replaces that and ends at 12.5, while 0 keeps it. The first case comes again at the end to
  // show that a pooled crate has forgotten the 7.5.
  for (const auto& [angle, distance, end] : {Case{0, 0, 7}, {180, 0, 3}, {0, 7.5f, 12.5f}, {0, 0, 7}}) {
    SlidingCrate& thing =
        PoolManager::Spawn(slider, Vec3{5, 3}, Quat::aroundY(angle),
                           [distance = distance](SlidingCrate& each) { each.InitializeSlidingBullet(distance); });
    EXPECT_EQ(thing.object().worldPosition(), Vec3(5, 0));
    pass(0.4f);
    // The count is reset on reading because the same crate may come back from the pool with its
    // old value.
    EXPECT_EQ(std::exchange(thing.stops, 0), 0);
    pass(0.15f);
    EXPECT_EQ(std::exchange(thing.stops, 0), 1);
    EXPECT_NEAR(thing.object().worldPosition().x, end, 0.001f);
    PoolManager::Despawn(thing.object());
    EXPECT_EQ(active("Loop"), 1);  // its last particles
    pass(0.6f);
    EXPECT_EQ(active("Loop"), 0);
  }
  // Put back in the middle of its slide: the movement must end with it, or it would report a stop
  // from inside the pool.
  SlidingCrate& cut = PoolManager::Spawn(slider, Vec3{});
  pass(0.2f);
  PoolManager::Despawn(cut.object());
  pass(1);
  EXPECT_EQ(cut.stops, 0);
}

TEST_F(Shots, ThatOnlyMakeCardsBetterLastAsLongAsTheirOwn) {
  PoolManager::Spawn(write<CardPropertyGlobalMultiplierBullet>("Fury", R"({ CardPropertyGlobalMultiplierBullet: {
    cardUpgradeInfo: '@range/Card', globalMultiplierCardPropertyType: 'Damage', globalMultiplierCardPropertyAmount: 1.5 } })"));
  // The damage is asked of the template itself, so the multiplier reaches shots without any being
  // spawned: 12 * 1.5 = 18 until the 5 seconds of the card are over.
  const ProjectileBullet& bullet = writeBullet();
  pass(4.9f);
  EXPECT_FLOAT_EQ(bullet.GetDamage(nullptr), 18);
  pass(0.2f);
  EXPECT_FLOAT_EQ(bullet.GetDamage(nullptr), 12);
  EXPECT_EQ(active("Fury"), 0);
}
