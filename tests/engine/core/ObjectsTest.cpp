#include <gmock/gmock.h>

#include "TestGame.h"
#include "engine/core/Object.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"

using engine::Object;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> journal;
std::function<void(engine::Component&, const std::string& hook)> reaction;

// Writes down every hook that it gets, then does what the test asks.
class Witness : public engine::Component {
 public:
  void onCreate() override { note("create"); }
  void onEnable() override { note("enable"); }
  void onStart() override { note("start"); }
  void onFrame() override { note("frame"); }
  void onLateFrame() override { note("late"); }
  void onDisable() override { note("disable"); }
  void onDestroy() override { note("destroy"); }

 private:
  void note(const std::string& hook) {
    journal.push_back(object().name() + " " + hook);
    if (reaction) reaction(*this, object().name() + " " + hook);
  }
};

class EarlyWitness : public Witness {
  friend void describe(engine::Type<EarlyWitness>& type) { type.order(-10); }
};

class Objects : public testing::Test {
 protected:
  void SetUp() override {
    journal.clear();
    reaction = nullptr;
  }
  void TearDown() override { reaction = nullptr; }

  static std::vector<std::string> takeJournal() { return std::exchange(journal, {}); }
  static void on(const std::string& hook, std::function<void(engine::Component&)> act) {
    reaction = [hook, act, before = reaction](engine::Component& component, const std::string& now) {
      if (before) before(component, now);
      if (now == hook) act(component);
    };
  }
  TestGame game;
};

TEST_F(Objects, HooksComeInOrder) {
  auto tree = engine::Template::read("{ in: { a: { Witness: {} }, b: { Witness: {} } } }", "both");
  engine::Template::instantiate(*tree);
  Object::create("early").add<EarlyWitness>();
  EXPECT_THAT(takeJournal(),
              ElementsAre("a create", "b create", "a enable", "b enable", "early create", "early enable"));
  game.frames(1);
  EXPECT_THAT(takeJournal(), ElementsAre("early start", "a start", "b start", "early frame", "a frame", "b frame",
                                         "early late", "a late", "b late"));
}

TEST_F(Objects, OneDestroyedInItsCreationHookGetsNoOther) {
  on("a create", [](engine::Component& c) { c.object().destroy(); });
  Object::create("a").add<Witness>();
  engine::Template::instantiate(*engine::Template::read("{ Witness: {} }", "a"));
  game.frames(2);
  EXPECT_THAT(journal, ElementsAre("a create", "a create"));
}

TEST_F(Objects, DestructionEndsReferencesAtOnceAndMemoryLater) {
  Object& a = Object::create("a");
  Object& child = a.addChild("child");
  base::Ref<Witness> witness = &child.add<Witness>();
  game.frames(1);
  takeJournal();
  on("child frame", [&](engine::Component& c) {
    a.destroy();
    EXPECT_FALSE(witness);
    EXPECT_EQ(c.object().name(), "child");  // memory is still there
    EXPECT_THAT(takeJournal(), ElementsAre("child frame", "child disable"));
  });
  game.frames(2);
  EXPECT_THAT(journal, ElementsAre("child destroy"));
}

TEST_F(Objects, WhatIsAddedToADyingOneStaysUnborn) {
  Object& a = Object::create("a");
  a.add<Witness>();
  on("a disable", [](engine::Component& c) { c.object().add<EarlyWitness>(); });
  takeJournal();
  a.destroy();
  game.frames(1);
  EXPECT_THAT(journal, ElementsAre("a disable", "a destroy"));
}

// Objects that appear, leave or come back while the frame hooks are called.
TEST_F(Objects, ListsOfHooksChangeDuringTheirWalk) {
  for (const char* name : {"a", "b", "c"}) Object::create(name).add<Witness>();
  game.frames(1);
  takeJournal();
  const auto named = [](const char* name) {
    Object* found = nullptr;
    engine::Scenes::eachRoot([&](Object& root) { found = root.name() == name ? &root : found; });
    return found;
  };
  on("a frame", [&](engine::Component&) {
    named("b")->setActive(false);
    named("c")->setActive(false);
    named("c")->setActive(true);
    if (!named("new")) Object::create("new").add<Witness>();
  });
  game.frames(1);
  EXPECT_THAT(takeJournal(), ElementsAre("a frame", "b disable", "c disable", "c enable", "new create", "new enable",
                                         "c frame", "new start", "a late", "c late", "new late"));
  reaction = nullptr;
  named("b")->setActive(true);
  takeJournal();
  game.frames(1);
  EXPECT_THAT(takeJournal(),
              ElementsAre("a frame", "b frame", "c frame", "new frame", "a late", "b late", "c late", "new late"));
}

TEST_F(Objects, AnExceptionInAHookEndsOnlyThatCall) {
  Object::create("a").add<Witness>();
  Object::create("b").add<Witness>();
  on("a frame", [](engine::Component&) { throw std::runtime_error("out of ammo"); });
  game.frames(1);
  EXPECT_THAT(game.errors, ElementsAre(HasSubstr("Witness.onFrame on 'a': out of ammo")));
  EXPECT_THAT(journal, testing::IsSupersetOf({"b frame", "a late"}));
}

TEST_F(Objects, WhatADisableHookMovesAwayIsSaved) {
  Object& owner = Object::create("owner");
  owner.add<Witness>();
  Object& weapon = owner.addChild("weapon");
  on("owner disable", [&](engine::Component&) { weapon.setParent(nullptr); });
  owner.destroy();
  game.frames(1);
  EXPECT_FALSE(weapon.isDestroyed());
  EXPECT_TRUE(weapon.isActive());
}

TEST_F(Objects, PlacesFollowTheTree) {
  Object& body = Object::create("body");
  Object& hand = body.addChild("hand");
  body.setPosition({10, 0});
  hand.setPosition({2, 1});
  EXPECT_EQ(hand.worldPosition(), (engine::Vec3{12, 1}));
  const uint32_t version = hand.placeVersion();
  body.setRotation(engine::Quat::aroundY(180));  // faces left
  EXPECT_NE(hand.placeVersion(), version);
  EXPECT_NEAR(hand.worldPosition().x, 8, 1e-5);
  EXPECT_NEAR(hand.right().x, -1, 1e-5);

  body.setScale({2, 2, 1});
  const engine::Vec3 before = hand.worldPosition();
  hand.setParent(nullptr);
  EXPECT_NEAR((hand.worldPosition() - before).length(), 0, 1e-4);
  EXPECT_EQ(hand.scale(), (engine::Vec3{2, 2, 1}));
  hand.setParent(&body);
  EXPECT_NEAR((hand.worldPosition() - before).length(), 0, 1e-4);
  EXPECT_NEAR((hand.position() - engine::Vec3{2, 1}).length(), 0, 1e-4);
  EXPECT_THROW(body.setParent(&hand), std::logic_error);
}

TEST_F(Objects, TheFrameCountsItsTime) {
  class Stepper : public engine::Component {
   public:
    void onStep() override { ++steps, deltas += engine::Time::delta(); }
    void onRealStep() override { ++realSteps; }
    int steps = 0, realSteps = 0;
    float deltas = 0;
  };
  Stepper& stepper = Object::create("stepper").add<Stepper>();
  engine::Time::setFixedStep(0.1f);
  game.frames(1, 5);  // a stall counts as 0.333 s
  EXPECT_EQ(stepper.steps, 3);
  EXPECT_NEAR(stepper.deltas, 0.3, 1e-6);
  EXPECT_NEAR(engine::Time::now(), 0.333, 1e-6);
  engine::Time::setScale(0);
  game.frames(10, 0.1f);
  EXPECT_EQ(stepper.steps, 3);
  EXPECT_EQ(stepper.realSteps, 13);
  EXPECT_NEAR(engine::Time::realNow(), 1.333, 1e-5);
}

TEST_F(Objects, ASharedComponentIsFoundByItsClassWhileItLives) {
  const engine::Only<Witness> service;
  const auto original = engine::Template::read("{ Witness: {} }", "service");
  EXPECT_FALSE(service) << "a template serves nobody";
  EXPECT_THROW(service->isActive(), std::runtime_error);
  Witness* first = engine::Template::instantiate(*original).get<Witness>();
  Object::create("a second one").add<Witness>();
  EXPECT_TRUE(service == first);
  first->object().destroy();
  EXPECT_FALSE(service);
  const Witness& next = Object::create("of the next scene").add<Witness>();
  EXPECT_TRUE(service == &next);
}

engine::Registered<Witness> witness;

}  // namespace
