/*
 * Checks who hears of triggers, in what order, and how long a meeting lasts. Tests move, switch,
 * relayer, reparent or destroy colliders and then run a step, which compares the overlaps with
 * what it knew before and tells both sides of entering, staying or leaving. Destroyed objects go
 * with the app's frame, which can tell of leavings too, so some tests run a frame between steps. A
 * long random run finally compares what each collider heard with a plain distance test.
 */
#include "base/Random.h"
#include "engine/core/LayerMask.h"
#include "tests/engine/physics/PhysicsFixture.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(PhysicsTest, BothSidesHearATriggerWhoeverMovesThem) {
  Collider& hit = box("hit", "PlayerHits", {0, 0});
  Collider& arm = box("arm", "EnemyBody", {5, 0});
  arm.object().add<Body>();  // moved by code
  EXPECT_THAT(step(), IsEmpty());
  // Unit boxes with centres 0.5 apart overlap. Moving the object tells nobody by itself; the next
  // step finds the new overlap.
  arm.object().setPosition({0.5f, 0, 0});
  EXPECT_THAT(step(), ElementsAre("hit enters arm", "arm enters hit"));
  EXPECT_THAT(step(), ElementsAre("hit stays with arm", "arm stays with hit"));
  hit.object().setPosition({-3, 0, 0});
  EXPECT_THAT(step(), ElementsAre("hit leaves arm", "arm leaves hit"));
  EXPECT_THAT(step(), IsEmpty());
}

TEST_F(PhysicsTest, OnlyLayersThatMeetAndOneTriggerOfTwoBodies) {
  struct Case {
    const char *layerA, *layerB;
    bool triggerA, triggerB, meet;
  };
  // Both conditions are needed: the layers must meet, and at least one side must be a trigger.
  // Thrown and Ground therefore count with one trigger and stay silent with none.
  const Case cases[] = {
      {"Player", "EnemyAttack", true, true, true},    {"Player", "EnemyBody", true, true, false},
      {"PlayerMines", "EnemyBody", true, true, true}, {"PlayerMines", "Prop", true, true, false},
      {"Thrown", "Ground", true, false, true},        {"Thrown", "Ground", false, false, false},
      {"EnemyWeapon", "Ground", true, false, true},   {"PlayerHits", "PlayerHits", true, true, false},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(std::string(each.layerA) + " and " + each.layerB);
    Collider& a = box("a", each.layerA, {0, 0}, each.triggerA);
    Collider& b = box("b", each.layerB, {0, 0}, each.triggerB);
    EXPECT_EQ(!step().empty(), each.meet);
    a.object().destroy();
    b.object().destroy();
    // The frame clears away the destroyed pair, so that the next case doesn't meet it at the same
    // spot.
    app.frame(0);
  }

  // Two parts of one body never touch.
  Object& enemy = make("enemy", "EnemyBody", {0, 0});
  enemy.add<Body>();
  // These two layers do meet, as the first case above shows, so the silence comes from the shared
  // body.
  for (const char* layer : {"Player", "EnemyAttack"}) {
    Object& part = enemy.addChild(layer);
    part.setLayer(Layers::of(layer));
    part.add<Witness>();
    part.add<BoxCollider>().setTrigger(true);
  }
  EXPECT_THAT(step(), IsEmpty());
}

TEST_F(PhysicsTest, AnArmHearsWhatItsHandTouches) {
  Object& arm = make("arm", "EnemyBody", {9, 9});
  arm.add<Witness>();
  Collider& hand = box("hand", "EnemyBody", {0, 0});
  // The arm has no collider and stands far off, yet hears in place of the hand. The other side
  // still gets the hand itself as what it touched.
  hand.setHearer(&arm);
  box("hit", "PlayerHits", {0, 0});
  EXPECT_THAT(step(), ElementsAre("arm enters hit", "hit enters hand"));
  // With its hearer destroyed the hand hears for itself again, even before a frame has run, and
  // the meeting goes on as a stay instead of starting anew.
  arm.destroy();
  EXPECT_THAT(step(), ElementsAre("hand stays with hit", "hit stays with hand"));
}

// What breaks off a thing and stays in the same level is a thing of its own, and outlives it.
TEST_F(PhysicsTest, APartThatLeavesItsBodyMeetsIt) {
  Object& level = make("level", "Ground", {0, 0});
  Object& crate = level.addChild("crate");
  crate.add<Body>();
  Collider& lid = box("lid", "Player", {0, 0});
  Collider& wall = box("wall", "EnemyAttack", {0, 0});
  // As parts of the crate, which has the body, the two overlap unheard although their layers meet.
  for (Collider* part : {&lid, &wall}) part->object().setParent(&crate);
  EXPECT_THAT(step(), IsEmpty());
  lid.object().setParent(&level);
  EXPECT_THAT(step(), ElementsAre("lid enters wall", "wall enters lid"));
  crate.destroy();
  // The wall goes with its parent, the crate, while the lid lives on under the level. Any leaving
  // told during this frame is wiped by the next step().
  app.frame(0);
  lid.object().setPosition({1, 0, 0});
  EXPECT_THAT(step(), IsEmpty());
}

TEST_F(PhysicsTest, SwitchingOnAndChangingLayerWhileOverlappingEnter) {
  Collider& player = box("player", "Player", {0, 0});
  Collider& claw = box("claw", "EnemyBody", {0, 0});
  // The layers Player and EnemyBody don't meet, so the overlap is silent until the layer changes.
  EXPECT_THAT(step(), IsEmpty());
  claw.object().setLayer(Layers::of("EnemyAttack"));
  EXPECT_THAT(step(), ElementsAre("player enters claw", "claw enters player"));

  // The one that was switched off hears nothing more.
  claw.setEnabled(false);
  EXPECT_THAT(step(), ElementsAre("player leaves claw"));
  claw.setEnabled(true);
  EXPECT_THAT(step(), ElementsAre("player enters claw", "claw enters player"));

  // Back in the same place before the next step, as from a pool: a new meeting.
  claw.object().setActive(false);
  claw.object().beginNewLife();
  claw.object().setActive(true);
  // The player hears the old meeting end before the new one starts. The claw was switched off in
  // between, so it hears only the new one.
  EXPECT_THAT(step(), ElementsAre("player leaves claw", "player enters claw", "claw enters player"));

  claw.object().setLayer(Layers::of("EnemyBody"));
  EXPECT_THAT(step(), ElementsAre("player leaves claw", "claw leaves player"));

  claw.object().setLayer(Layers::of("EnemyAttack"));
  step();
  player.object().setScale(0.001f);  // too small to touch
  // Both are still active, so unlike after switching off, both hear the leaving.
  EXPECT_THAT(step(), ElementsAre("player leaves claw", "claw leaves player"));
}

TEST_F(PhysicsTest, HooksMaySwitchOffAndDestroy) {
  Collider& blast = box("blast", "PlayerHits", {0, 0});
  Collider& first = box("first", "EnemyBody", {0, 0});
  Collider& second = box("second", "EnemyBody", {0, 0});
  witness(blast).react = [&](const std::string&, Collider& other) {
    // Acts on first alone, so that the later meeting with second leaves it be.
    if (&other != &first) return;
    first.object().destroy();
    second.setEnabled(false);
  };
  // One line only: first is destroyed before its own turn to hear, and second is switched off
  // before its pair is told.
  EXPECT_THAT(step(), ElementsAre("blast enters first"));
  // The destroyed one is gone before the next step, yet its leaving is told.
  Witness::heard.clear();
  app.frame(0);
  // Read straight from the list, as step() would empty it before it could be seen.
  EXPECT_THAT(Witness::heard, ElementsAre("blast leaves first"));
  EXPECT_THAT(step(), IsEmpty());

  second.setEnabled(true);
  EXPECT_THAT(step(), ElementsAre("blast enters second", "second enters blast"));
  // The blast destroys itself while hearing, so second must not be told of the stay afterwards.
  witness(blast).react = [&](const std::string&, Collider&) { blast.object().destroy(); };
  EXPECT_THAT(step(), ElementsAre("blast stays with second"));
}

TEST_F(PhysicsTest, MasksAreWrittenAsNames) {
  const auto read = [](const char* text) {
    const base::Json value = base::parseJson5(text, "shot.json5");
    Linker linker(nullptr);
    LayerMask mask;
    ContentValue<LayerMask>::read(mask, Content{value, "shot.json5", 1}, linker);
    return mask.bits;
  };
  EXPECT_EQ(read("'Ground'"), Layers::mask({"Ground"}));
  EXPECT_EQ(read("['Ground', 'Prop']"), Layers::mask({"Ground", "Prop"}));
  // A name that is no layer has to fail; passing over it would leave a mask that quietly lacks a
  // layer.
  EXPECT_THROW(read("['Ground', 'Probs']"), ContentError);
}

// However colliders come, go and move, each side hears every coming once and every leaving once.
TEST_F(PhysicsTest, ComingsAndLeavingsAlternate) {
  // Keeps the set of colliders that have entered and not yet left. Each hook checks that its call
  // fits: no second entering, and no stay or leaving without an entering.
  class Ledger : public Component {
   public:
    std::vector<Collider*> here;
    void onTriggerEnter(Collider& other) override {
      EXPECT_EQ(std::count(here.begin(), here.end(), &other), 0);
      here.push_back(&other);
    }
    void onTriggerStay(Collider& other) override { EXPECT_EQ(std::count(here.begin(), here.end(), &other), 1); }
    void onTriggerExit(Collider& other) override { EXPECT_EQ(std::erase(here, &other), 1u); }
    // A switched-off collider is not told of leavings, so its list has to start empty when it
    // comes back.
    void onDisable() override { here.clear(); }
  };
  base::MersenneTwister random(5);
  const std::vector<std::string> layers{"PlayerHits", "EnemyBody", "EnemyAttack", "Player"};
  std::vector<Collider*> all;
  const auto spot = [&] { return Vec2{random.range(-3.0f, 3.0f), random.range(-3.0f, 3.0f)}; };
  const auto layer = [&] { return layers[static_cast<size_t>(random.range(0, 4))]; };
  for (int i = 0; i < 30; ++i) {
    Object& object = make("thing", layer(), spot());
    object.add<Ledger>();
    all.push_back(&object.add<CircleCollider>());
    all.back()->setTrigger(random.range(0, 4) > 0);
  }
  for (int round = 0; round < 1000; ++round) {
    // A reference to the slot, so that the destroying case can put a new collider in its place.
    Collider*& one = all[static_cast<size_t>(random.range(0, 30))];
    switch (random.range(0, 6)) {
      case 0:
        one->object().setActive(!one->object().isActive());
        break;
      case 1:
        one->object().setLayer(Layers::of(layer()));
        break;
      case 2:
        one->object().destroy();
        // The slot is refilled at once, while the destroyed object may linger until a frame runs.
        one = &make("thing", layer(), spot()).add<CircleCollider>();
        one->setTrigger(true);
        one->object().add<Ledger>();
        break;
      // Three of the six values land here, so about half the rounds are plain moves.
      default:
        one->object().setPosition(spot());
    }
    // A frame comes only every third round, so steps also run while destroyed objects are still
    // waiting to be removed.
    if (round % 3 == 0) app.frame(0);
    physics.onStep();
    for (Collider* a : all) {
      for (Collider* b : all) {
        if (a == b || !a->isActive()) continue;
        // The expected answer, worked out without the physics: both active, one a trigger, layers
        // that meet, and centres no further apart than 1, the two radii together.
        const bool touch = b->isActive() && (a->isTrigger() || b->isTrigger()) &&
                           Physics::meet(a->object().layer(), b->object().layer()) &&
                           distance(a->object().position().xy(), b->object().position().xy()) <= 1;
        const auto& here = a->get<Ledger>()->here;
        // The count is compared with 0 or 1, so a collider listed twice fails as well.
        ASSERT_EQ(std::count(here.begin(), here.end(), b), touch) << "in round " << round;
      }
    }
  }
}

}  // namespace
}  // namespace engine
