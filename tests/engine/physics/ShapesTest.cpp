/*
 * Checks the geometry of colliders through point, ray, overlap and nearest-point queries, and the
 * errors for shapes that can't be used. The first tests place a few shapes by hand and compare
 * with worked positions; a random one then holds the queries against contains(), which serves as
 * the measure for the rest. Queries are made straight after objects move, without a physics step
 * between. The last test only reads templates and looks at the error text.
 */
#include "base/Random.h"
#include "engine/core/Template.h"
#include "tests/engine/physics/PhysicsFixture.h"

namespace engine {
namespace {

using testing::HasSubstr;

// An L whose foot points right: shows which way round a collider lies.
const std::vector<Vec2> BOOT{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 4}, {0, 4}};

TEST_F(PhysicsTest, CollidersFollowTurnsAndMirrors) {
  struct Case {
    const char* name;
    Quat rotation;
    Vec3 scale;
    Vec2 inside, outside;  // of the boot
  };
  // Points follow from the foot at (2.5, 0.5). A quarter turn takes (x, y) to (-y, x), giving
  // (-0.5, 2.5); the product applies its right side first, so facing left afterwards gives (0.5,
  // 2.5). Doubled, (5.5, 1.5) is (2.75, 0.75) of the boot, within the foot, while (2.5, 2.5) is
  // (1.25, 1.25), just beyond the inner corner.
  const Case cases[] = {
      {"as it is", {}, {1, 1, 1}, {2.5f, 0.5f}, {-2.5f, 0.5f}},
      {"half a turn about y", Quat::aroundY(180), {1, 1, 1}, {-2.5f, 0.5f}, {2.5f, 0.5f}},
      {"mirrored in x", {}, {-1, 1, 1}, {-2.5f, 0.5f}, {2.5f, 0.5f}},
      {"mirrored in y", {}, {1, -1, 1}, {2.5f, -0.5f}, {2.5f, 0.5f}},
      {"a quarter turn", Quat::aroundZ(90), {1, 1, 1}, {-0.5f, 2.5f}, {2.5f, 0.5f}},
      {"turned, then facing left", Quat::aroundY(180) * Quat::aroundZ(90), {1, 1, 1}, {0.5f, 2.5f}, {-0.5f, 2.5f}},
      {"doubled", {}, {2, 2, 1}, {5.5f, 1.5f}, {2.5f, 2.5f}},
  };
  Object& figure = make("figure", "Default", {0, 0});
  Object& part = figure.addChild("part");
  part.setPosition({1, 0, 0});
  auto& boot = part.add<PolygonCollider>();
  boot.setPoints(BOOT);
  // Cancels the part's own position, so the figure's turns and mirrors swing the boot about its
  // corner at (0, 0).
  boot.setOffset({-1, 0});  // back to the figure's origin
  Collider* found[4];
  // A circle of radius 0 asks about a single point.
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    figure.setRotation(each.rotation);
    figure.setScale(each.scale);
    // The new place counts at once.
    EXPECT_EQ(Physics::overlapCircle(each.inside, 0, Physics::ALL_LAYERS, found), 1);
    EXPECT_EQ(Physics::overlapCircle(each.outside, 0, Physics::ALL_LAYERS, found), 0);
  }
}

TEST_F(PhysicsTest, RaysGiveTheNearestFirst) {
  Collider& around = box("around", "EnemyBody", {0, 0});
  Collider& far = box("far", "EnemyBody", {10, 0});
  Collider& near = box("near", "Prop", {5, 0}, false);
  box("off", "EnemyBody", {3, 0}).setEnabled(false);
  RayHit hits[8];
  // The direction has length 4, yet distances come out in world units: far's near side is at 9.5,
  // and 9.5 - 0.2 = 9.3. The disabled box at 3 is not counted.
  ASSERT_EQ(Physics::castRay({0.2f, 0}, {4, 0}, 20, Physics::ALL_LAYERS, hits), 3);
  EXPECT_EQ(hits[0].collider, &around);  // it contains the start
  EXPECT_EQ(hits[0].distance, 0);
  EXPECT_EQ(hits[1].collider, &near);
  EXPECT_FLOAT_EQ(hits[1].point.x, 4.5f);
  EXPECT_EQ(hits[2].collider, &far);
  EXPECT_FLOAT_EQ(hits[2].distance, 9.3f);

  EXPECT_EQ(Physics::castRay({0.2f, 0}, {1, 0}, 20, Layers::mask({"Prop"}), hits), 1);
  // The ray ends at 5.2, past the side of near at 4.5 but short of 9.5.
  EXPECT_EQ(Physics::castRay({0.2f, 0}, {1, 0}, 5, Physics::ALL_LAYERS, hits), 2);  // far is out of reach
  // Without a direction only what contains the start is hit.
  EXPECT_EQ(Physics::castRay({0.2f, 0}, {0, 0}, 5, Physics::ALL_LAYERS, hits), 1);
  EXPECT_EQ(Physics::castRay({NAN, 0}, {1, 0}, 5, Physics::ALL_LAYERS, hits), 0);
  // Both near and far lie ahead, but there is room for one: the count stops at the size of the
  // buffer, and the nearest is the one kept.
  RayHit one[1];
  ASSERT_EQ(Physics::castRay({2, 0}, {1, 0}, 20, Physics::ALL_LAYERS, one), 1);
  EXPECT_EQ(one[0].collider, &near);
}

TEST_F(PhysicsTest, ABlowLandsOnTheNearestPoint) {
  Collider& sword = box("sword", "PlayerHits", {0, 0});
  Collider& body = box("body", "EnemyBody", {3, 0.25f});
  EXPECT_FLOAT_EQ(body.closestPoint(sword).x, 2.5f);
  // Overlapping: the sword's centre, held on the body.
  sword.object().setPosition({2.25f, 0, 0});
  // The body spans x from 2.5 to 3.5 and y from -0.25 to 0.75. The sword's centre at (2.25, 0) is
  // therefore moved only in x, to the body's side; at 2.75 it is already inside and stays as it
  // is.
  EXPECT_EQ(body.closestPoint(sword), (Vec2{2.5f, 0}));
  sword.object().setPosition({2.75f, 0, 0});
  EXPECT_EQ(body.closestPoint(sword), (Vec2{2.75f, 0}));

  Collider* found[4];
  // The collider that asks is not among its own results.
  EXPECT_EQ(Physics::overlap(sword, Physics::ALL_LAYERS, found), 1);
  EXPECT_EQ(found[0], &body);
}

// Rays, overlaps and nearest points of all shapes agree with what they contain.
TEST_F(PhysicsTest, ShapesAgreeWithTheirPoints) {
  // The fixed seed makes a failure come back in the same round.
  base::MersenneTwister random(11);
  const auto place = [&](Collider& collider) -> Collider& {
    Object& object = collider.object();
    object.setPosition({random.range(-2.0f, 2.0f), random.range(-2.0f, 2.0f), 0});
    object.setRotation(Quat::aroundY(random.range(0, 2) ? 180.0f : 0.0f) * Quat::aroundZ(random.range(0.0f, 360.0f)));
    object.setScale({random.range(0.5f, 1.5f) * (random.range(0, 2) ? -1.0f : 1.0f), random.range(0.5f, 1.5f), 1});
    return collider;
  };
  std::vector<Collider*> colliders;
  colliders.push_back(&make("circle", "Default", {}).add<CircleCollider>());
  colliders.push_back(&make("box", "Default", {}).add<BoxCollider>());
  auto& boot = make("boot", "Default", {}).add<PolygonCollider>();
  boot.setPoints(BOOT);
  colliders.push_back(&boot);

  for (int round = 0; round < 200; ++round) {
    for (Collider* each : colliders) place(*each);
    for (Collider* a : colliders) {
      const Shape& shape = a->shape();
      const Vec2 from{random.range(-6.0f, 6.0f), random.range(-6.0f, 6.0f)};
      const Vec2 way = Vec2{random.range(-1.0f, 1.0f), random.range(-1.0f, 1.0f)}.normalized();
      const Vec2 nearest = shape.closestPoint(from);
      const std::optional<float> hit = shape.hit(from, way, 12);
      // Matters only when the start lies inside the shape. The nearest point is moved a thousandth
      // of the way to the centre first, so that rounding at the edge doesn't decide.
      EXPECT_TRUE(shape.contains(nearest + (shape.bounds().centre() - nearest) * 1e-3f) || !shape.contains(from));
      // Walks the ray in steps of 0.02 up to 600 * 0.02 = 12, the reach given to hit(), and notes
      // the first point inside; -1 means none was met.
      float first = -1;
      for (int i = 0; i <= 600 && first < 0; ++i) {
        if (shape.contains(from + way * (0.02f * static_cast<float>(i)))) first = 0.02f * static_cast<float>(i);
      }
      // Checked in one direction only: the walk can step over a thin corner that hit() rightly
      // finds. For the same reason the hit may come before the sampled point, but not after it.
      if (first >= 0) {
        ASSERT_TRUE(hit) << a->object().name();
        EXPECT_LE(*hit, first + 1e-3f);
        EXPECT_LE(distance(from, nearest), first + 1e-3f);
      }
      // A point on the shape is its own nearest point, so this distance shows how far the hit is
      // off the outline.
      if (hit) EXPECT_LT(distance(from + way * *hit, shape.closestPoint(from + way * *hit)), 2e-3f);

      for (Collider* b : colliders) {
        if (a == b) continue;
        const Vec2 on = a->closestPoint(*b);
        EXPECT_LT(distance(on, shape.closestPoint(on)), 2e-3f) << "not on the shape";
        EXPECT_EQ(shape.overlaps(b->shape()), b->shape().overlaps(shape));
        if (!shape.overlaps(b->shape())) {
          EXPECT_FALSE(b->shape().contains(on));
          const float gap = distance(on, b->shape().closestPoint(on));
          // The gap must be the same measured from either shape, though the points themselves may
          // differ where sides run parallel.
          EXPECT_NEAR(gap, distance(b->closestPoint(*a), shape.closestPoint(b->closestPoint(*a))), 5e-3f);
        }
        // A point found in both shapes proves an overlap; finding none proves nothing, so that
        // case is left open.
        for (int i = 0; i < 20; ++i) {
          const Vec2 probe =
              shape.bounds().min() + shape.bounds().size() * Vec2{random.range(0.0f, 1.0f), random.range(0.0f, 1.0f)};
          if (shape.contains(probe) && b->shape().contains(probe)) EXPECT_TRUE(shape.overlaps(b->shape()));
        }
      }
    }
  }
}

TEST_F(PhysicsTest, BrokenGeometryIsAnErrorWithItsPlace) {
  struct Case {
    const char *content, *message;
  };
  // The last two differ in area: the first crossing outline has a signed area of 0, the second of
  // 1.5. Both must be reported as crossing, so area alone can't tell. In the second, the sides
  // from (0, 0) to (3, 3) and from (3, 0) to (0, 2) meet at (1.2, 1.2).
  const Case cases[] = {
      {"{\n CircleCollider: { radius: 0 } }", "level.json5:2: expected a length above 0"},
      {"{\n BoxCollider: {\n size: [1, -2] } }", "level.json5:3: expected a length above 0"},
      {"{ PolygonCollider: {} }", "points"},
      {"{ PolygonCollider: { points: [[0, 0], [1, 0]] } }", "at least three points"},
      {"{ PolygonCollider: { points: [[0, 0], [1, 0], [2, 0]] } }", "no area"},
      {"{ PolygonCollider: { points: [[0, 0], [1, 1], [1, 0], [0, 1]] } }", "crosses itself"},
      {"{ PolygonCollider: { points: [[0, 0], [3, 3], [3, 0], [0, 2]] } }", "crosses itself"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.content);
    try {
      Template::read(each.content, "level.json5");
      // Reached only if reading didn't throw.
      ADD_FAILURE() << "was taken";
    } catch (const ContentError& error) {
      EXPECT_THAT(error.what(), HasSubstr(each.message));
    }
  }
}

}  // namespace
}  // namespace engine
