/*
 * Drives bodies through falls, pushes, switches and odd shapes, then checks where they end up and
 * how fast they move. The tests build boxes or templates with the fixture, push or spin them and
 * run physics steps by hand, so elapsed time is a count of steps times Time::fixedStep(). Contacts
 * are read from the witnesses that box() attaches, while positions, velocities and spin come from
 * the objects and bodies themselves.
 */
#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "tests/engine/physics/PhysicsFixture.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(PhysicsTest, AThrownThingFallsAndLands) {
  // The unit box centred at -0.5 puts the ground's top at y 0. It is stretched to 100 wide so that
  // the crate, drifting at 3 units a second, still lands on it.
  Collider& ground = box("ground", "Ground", {0, -0.5f}, false);
  ground.object().setScale({100, 1, 1});
  Collider& crate = box("crate", "Thrown", {0, 5}, false);
  Body& body = dynamic(crate);
  body.setMass(2);
  body.push({6, 0});
  EXPECT_FLOAT_EQ(body.velocity().x, 3);  // at once: impulse by mass

  // Ends up as the number of steps run until the first contact; the limit of 200 ends the loop if
  // the crate never lands.
  int landing = 0;
  while (witness(crate).contacts.empty() && ++landing < 200) physics.onStep();
  const float seconds = static_cast<float>(landing) * Time::fixedStep();
  // The crate's underside starts at 5 - 0.5 = 4.5 above the ground, so free fall takes sqrt(9 /
  // 9.81), about 0.96 seconds.
  EXPECT_NEAR(seconds, std::sqrt(2 * 4.5f / 9.81f), 0.05f);
  ASSERT_EQ(witness(crate).contacts.size(), 1u);
  const Contact& contact = witness(crate).contacts[0];
  EXPECT_EQ(&contact.own, &crate);
  EXPECT_EQ(&contact.other, &ground);
  EXPECT_NEAR(contact.relativeVelocity.x, 3, 0.01f);
  // The contact must carry the speed of the impact, about -9.4, and not what is left after the
  // ground has stopped the crate.
  EXPECT_NEAR(contact.relativeVelocity.y, -9.81f * seconds, 0.3f);
  EXPECT_NEAR(contact.point.y, 0, 0.1f);
  // The ground hears of the same hit from its own side, so the sign of the relative velocity is
  // turned round.
  EXPECT_NEAR(witness(ground).contacts.at(0).relativeVelocity.x, -3, 0.01f);

  steps(300);
  EXPECT_NEAR(crate.object().position().y, 0.5f, 0.05f);
  EXPECT_NEAR(body.velocity().length(), 0, 0.01f);
}

TEST_F(PhysicsTest, ABodyWeighsWhatItShouldWhateverItsParts) {
  Collider& crate = box("crate", "Thrown", {0, 5}, false);
  // A second collider under the same body. The set mass of 2 must hold with it, without it and
  // wherever it lies, so a push of 2 adds a speed of 1.
  Collider& lid = crate.object().addChild("lid").add<BoxCollider>();
  Body& body = dynamic(crate);
  body.setMass(2);
  // Measures the change, as the body keeps the speed of the earlier pushes.
  const auto push = [&] {
    const float before = body.velocity().x;
    body.push({2, 0});
    return body.velocity().x - before;
  };
  EXPECT_FLOAT_EQ(push(), 1);
  lid.setEnabled(false);
  EXPECT_FLOAT_EQ(push(), 1);
  lid.setEnabled(true);
  lid.object().setPosition({30000, 0, 0});  // as what lies about in an interface's units
  steps(2);
  EXPECT_NEAR(push(), 1, 1e-3);
}

TEST_F(PhysicsTest, ContactsOfWhatWasSwitchedOffMeanwhileAreDropped) {
  box("ground", "Ground", {0, -0.5f}, false).object().setScale({10, 1, 1});
  Collider& left = box("left", "Thrown", {-2, 0.6f}, false);
  Collider& right = box("right", "Thrown", {2, 0.6f}, false);
  // Both boxes start at the same height with the same push, so they land in the same step.
  // Whichever reaction runs first switches both off, and the other's contact must then go unheard.
  for (Collider* each : {&left, &right}) {
    dynamic(*each).push({0, -5});
    witness(*each).react = [&](const std::string&, Collider&) {
      left.object().setActive(false);
      right.object().setActive(false);
    };
  }
  std::vector<std::string> heard;
  for (int i = 0; i < 30 && heard.empty(); ++i) heard = step();
  const std::vector<std::string> own = [&] {
    std::vector<std::string> result;
    for (const std::string& each : heard) {
      // The ground stays active and may write lines of its own, which don't count here.
      if (!each.starts_with("ground")) result.push_back(each);
    }
    return result;
  }();
  EXPECT_EQ(own.size(), 1u) << testing::PrintToString(heard);
}

TEST_F(PhysicsTest, MovementEndsWithTheSwitchAndTheKind) {
  Collider& bomb = box("bomb", "Thrown", {0, 0});
  Body& body = dynamic(bomb);
  const auto launch = [&] {
    body.push({5, 5});
    body.twist(1);
    EXPECT_GT(body.spin(), 0);
  };
  launch();
  bomb.object().setActive(false);
  bomb.object().setActive(true);
  EXPECT_EQ(body.velocity(), Vec2{});
  EXPECT_EQ(body.spin(), 0);
  launch();
  body.setKind(Body::Kind::Moved);
  // No step has run since the launch, so a leftover velocity would show as a move away from here.
  const Vec3 there = bomb.object().position();
  steps(10);
  EXPECT_EQ(bomb.object().position(), there);
  body.setKind(Body::Kind::Dynamic);
  EXPECT_EQ(body.velocity(), Vec2{});
}

TEST_F(PhysicsTest, ABodySwitchedOffByItselfStandsStillAndSolid) {
  Collider& shelf = box("shelf", "Ground", {0, 0}, false);
  Body& body = dynamic(shelf);
  body.setEnabled(false);
  Collider& crate = box("crate", "Thrown", {0, 2}, false);
  dynamic(crate);
  steps(200);
  EXPECT_EQ(shelf.object().position(), Vec3{});
  // The shelf's top is at 0.5 and the crate's centre half a unit above it. Had the shelf fallen or
  // let the crate through, the crate would be lower.
  EXPECT_NEAR(crate.object().position().y, 1, 0.05f);
  body.setEnabled(true);
  steps(20);
  EXPECT_LT(shelf.object().position().y, -0.1f);
}

TEST_F(PhysicsTest, WhatFacesLeftTumblesAndStillFacesLeft) {
  for (const bool byScale : {false, true}) {
    Collider& axe = box("axe", "EnemyWeapon", {0, 0});
    Object& object = axe.object();
    if (byScale) {
      object.setScale({-1, 1, 1});
    } else {
      object.setRotation(Quat::aroundY(180));
    }
    Body& body = dynamic(axe);
    body.setGravityScale(0);
    body.setSpinDrag(0);
    // Spin is in degrees a second: over 30 steps of Time::fixedStep() seconds this adds up to 90
    // degrees.
    body.setSpin(90 / Time::fixedStep() / 30);
    steps(30);
    // A quarter turn counter-clockwise takes the handle from the left to the bottom.
    const Vec3 handle = object.toWorld({1, 0, 0});
    EXPECT_NEAR(handle.x, 0, 0.01f);
    EXPECT_NEAR(handle.y, -1, 0.01f);
    const Vec3 top = object.toWorld({0, 1, 0});
    EXPECT_NEAR(top.x, -1, 0.01f);
  }
}

TEST_F(PhysicsTest, ALampSwingsBelowItsHook) {
  std::unique_ptr<Object> model = Template::read(
      "{ layer: 'Prop', Body: { kind: 'Dynamic', hangs: true, pivot: [0, 2], spinDrag: 0 }, CircleCollider: {} }",
      "lamp");
  Object& lamp = Template::instantiate(*model, {3, 4, 0});
  Body& body = *lamp.get<Body>();
  body.push({2, 0});
  float widest = 0;
  for (int i = 0; i < 240; ++i) {
    physics.onStep();
    // The hook is where the lamp starts plus its pivot: (3, 4) + (0, 2) = (3, 6). The arm must
    // stay 2 long while it swings.
    const Vec2 arm = lamp.position().xy() - Vec2{3, 6};
    ASSERT_NEAR(arm.length(), 2, 0.05f);
    widest = std::max(widest, std::abs(arm.x));
  }
  EXPECT_GT(widest, 0.3f);
}

TEST_F(PhysicsTest, SolidThingsOfAnySizeDoNoHarm) {
  box("ground", "Ground", {0, -0.5f}, false).object().setScale({10, 1, 1});
  auto& star = make("star", "Thrown", {0, 1}).add<PolygonCollider>();
  star.setPoints({{0, 2}, {-0.5f, 0.5f}, {-2, 0}, {-0.5f, -0.5f}, {0, -2}, {0.5f, -0.5f}, {2, 0}, {0.5f, 0.5f}});
  dynamic(star);
  // Each value is tried in x alone and then in all directions. The closing 1 shows that the star
  // recovers after zero, a mirrored scale and NAN.
  for (float scale : {1.0f, 0.1f, 0.01f, 0.004f, 1e-5f, 0.0f, -0.02f, NAN, 1.0f}) {
    star.object().setScale({scale, 1, 1});
    steps(3);
    star.object().setScale(scale);
    steps(3);
  }
  EXPECT_FALSE(std::isnan(star.object().position().y));

  auto& line = make("line", "Ground", {0, 0}).add<PolygonCollider>();  // it is hardly more
  // Three points almost on one line, over more than two thousand units. Nothing is expected of it
  // but that the step gets through.
  line.setPoints({{-390.497955f, 414.951752f}, {-1569.32764f, 1660.35156f}, {2.44532204f, -0.181582212f}});
  steps(1);
}

}  // namespace
}  // namespace engine
