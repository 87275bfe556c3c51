/*
 * Sets up props and two enemies in a street, shoots at a crate, a churn and a lamp, and checks
 * that they break, move or swing. Raising the event for the start of a game must then make them
 * whole and put them back. Pictures are saved before the shots, just after them and later. Shots
 * skip the flight of a bullet: the target is looked up by its collider and told of the hit
 * directly.
 */
#include "GCore/core/GCore.h"
#include "engine/core/Assets.h"
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/framework/EventsController.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/Bullet.h"
#include "tests/game/Street.h"

using engine::Object;
using engine::Template;
using namespace KTV;

namespace {

// A shot of which only the force counts.
class TestBullet : public Bullet {
 public:
  float MaxRange() const override { return 1; }
  float GetOriginalDamage() const override { return 10; }
  float GetDamage(const Object*) const override { return 10; }
  float EnvironmentForceAmount() const override { return 6; }
};
void describe(engine::Type<TestBullet>&) {}
// Makes the type known to the engine; describe is empty because content sets none of its fields.
engine::Registered<TestBullet> registered;

// The props of the levels in the dark: shots push or break them, and the next attempt finds them whole.
TEST(Props, AreHitAndComeBack) {
  Street street;
  engine::Renderer::get()->setAmbient({0.35f, 0.33f, 0.45f, 1});

  const auto put = [](const char* name, engine::Vec3 place) -> Object& {
    return Template::instantiate(Template::load(std::string("props/") + name), place);
  };
  // Lamp is a part of the post and the piece that swings, so it is what gets shot and measured.
  Object &crate = put("Crate", {-3.6f, 0.02f}), &churn = put("Churn", {-2, 0.02f}),
         &lamp = *put("LampPost", {0.2f, 0}).find("Lamp");
  put("Crate", {-3.9f, 0.95f});
  put("SignPost", {4.2f, 0});
  put("PortalLamp", {5.6f, 1.2f});
  Template::instantiate(Template::load("enemies/Walker"), {0.6f, 0});
  Template::instantiate(Template::load("enemies/Walker"), {3.4f, 0});
  street.pass(30);
  street.savePicture("props.png");

  auto& bullet = Object::create("bullet").add<TestBullet>();
  const auto& targets = *engine::Assets::only<InteractablesInfo>();
  const auto shoot = [&](Object& prop, engine::Vec2 direction) {
    const engine::Collider& collider = *prop.getInChildren<engine::Collider>();
    IByPlayerShootable* target = targets.GetPlayerShootable(collider);
    // Leaves only this lambda on failure; the test itself goes on.
    ASSERT_TRUE(target) << prop.name();
    // The hit lies 0.2 above the centre, so it isn't a push straight through the middle.
    target->OnBulletHit(bullet, collider.bounds().centre() + engine::Vec2{0, 0.2f}, direction);
  };
  const float start = churn.worldPosition().x;
  shoot(crate, {1, 0});
  shoot(churn, {1, 0});
  shoot(lamp, {1, 0});
  street.pass(5);
  street.savePicture("props_hit.png");
  street.pass(25);
  EXPECT_FALSE(crate.find("Whole")->isActive());
  EXPECT_GT(churn.worldPosition().x, start + 0.2f);
  EXPECT_GT(std::abs(engine::Quat(lamp.worldRotation()).eulerAngles().z), 1);
  street.savePicture("props_later.png");

  EventsController::OnGameInitialization.raise();
  EXPECT_TRUE(crate.find("Whole")->isActive());
  // Compared exactly: the churn is set back to the place where it was put, not pushed there, and
  // the next check wants it at rest.
  EXPECT_EQ(churn.worldPosition().x, -2);
  EXPECT_EQ(churn.get<engine::Body>()->velocity(), engine::Vec2{});

  // A shot from above lifts it, too.
  shoot(churn, {0, -1});
  EXPECT_GT(churn.get<engine::Body>()->velocity().y, 0);
}

}  // namespace
