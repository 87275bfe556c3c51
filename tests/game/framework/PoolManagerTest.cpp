/*
 * Checks how pooled objects are handed out, returned, adopted, grown and forgotten. Shell
 * components write each notice they get into a shared journal, which the tests compare with the
 * expected order. Spawn takes an original and reuses an idle instance where there is one; Despawn
 * ends that life at once or after a delay. The fixture sets up the services and two originals,
 * named Shell and Crate, whose names are also those of their pools. The last test mixes these
 * operations at random and compares the pools with a simple list.
 */
#include <gmock/gmock.h>

#include "base/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/framework/pools/PoolExpander.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/engine/core/TestGame.h"

using engine::Object;
using KTV::PoolManager;
using testing::ElementsAre;

namespace {

// Global, because the pool makes the instances and the tests can't hand them a journal. It
// outlives a test, so SetUp empties it.
std::vector<std::string> journal;

// Checks on its own that notices alternate: a spawn must find it returned, a despawn must find it
// handed out and still active.
class Shell : public engine::Component, public KTV::ISpawnable {
 public:
  void onEnable() override { journal.push_back("enable"); }
  void OnSpawn() override {
    journal.push_back("spawn");
    EXPECT_FALSE(out);
    out = true;
    if (onSpawn) onSpawn(*this);
  }
  void OnDespawn() override {
    journal.push_back("despawn");
    EXPECT_TRUE(out && isActive());
    out = false;
    // This must do nothing; otherwise a second despawn would appear in the journal.
    PoolManager::Despawn(object());  // a return inside a return
  }
  bool out = false;
  // Static, since it has to be in place before an instance exists. TearDown clears it because a
  // test's function may refer to that test's locals.
  static inline std::function<void(Shell&)> onSpawn;
};
engine::Registered<Shell> registered;

class Pools : public testing::Test {
 protected:
  void SetUp() override { journal.clear(); }
  void TearDown() override { Shell::onSpawn = nullptr; }
  static std::vector<std::string> takeJournal() { return std::exchange(journal, {}); }

  TestGame game;
  PoolManager& pools = [] {
    Object& services = Object::create("services");
    services.add<KTV::TimeController>();
    // Without std::ref the lambda would return by value and try to copy the manager.
    return std::ref(services.add<PoolManager>());
  }();
  std::unique_ptr<Object> shellTree = engine::Template::read("{ Shell: {} }", "Shell");
  // Points into shellTree, which therefore has to be declared before it.
  Shell& shell = *shellTree->get<Shell>();
  std::unique_ptr<Object> crateTree = engine::Template::read("{ Shell: {} }", "Crate");
};

TEST_F(Pools, InstancesAreHandedOutAndReused) {
  const auto initialise = [](Shell& instance) {
    journal.push_back(instance.object().isActive() ? "init active" : "init");
  };
  // A new instance is already active when initialise runs. The reused one further down is
  // initialised while inactive and enabled afterwards.
  Shell& first = PoolManager::Spawn(shell, {3, 4}, engine::Quat::aroundZ(90), initialise);
  EXPECT_THAT(takeJournal(), ElementsAre("enable", "init active", "spawn"));
  EXPECT_EQ(first.object().name(), "Shell");
  // The two references differ after the return: the LifeRef is empty because that life is over,
  // while the plain one still finds the object, which lies in its pool.
  const engine::LifeRef<Shell> life = &first;
  base::Ref<Shell> plain = &first;
  PoolManager::Despawn(first.object());
  PoolManager::Despawn(first.object());
  EXPECT_THAT(takeJournal(), ElementsAre("despawn"));
  EXPECT_FALSE(first.object().isActive() || life);
  EXPECT_TRUE(plain);

  Object& frame = Object::create("frame");
  Shell& again = PoolManager::Spawn(shell, &frame, initialise);
  EXPECT_EQ(&again, &first);
  EXPECT_EQ(again.object().parent(), &frame);
  EXPECT_THAT(takeJournal(), ElementsAre("init", "enable", "spawn"));
  EXPECT_EQ(PoolManager::GetPoolSize("Shell"), 1);
}

TEST_F(Pools, DelayedReturnsNeverReachTheNextUser) {
  Object& instance = PoolManager::Spawn(*shellTree);
  PoolManager::Despawn(instance, 0.5f);
  PoolManager::Despawn(instance, 0.1f);  // the first request stands
  // 0.4 s is past the second request's 0.1 s but short of the first one's 0.5 s. Two more frames
  // make 0.6 s, and the instance is back.
  game.frames(4, 0.1f);
  EXPECT_TRUE(instance.isActive());
  game.frames(2, 0.1f);
  EXPECT_FALSE(instance.isActive());
  PoolManager::Despawn(instance, 0.1f);  // it lies in its pool

  PoolManager::Spawn(*shellTree);
  // This request belongs to a life that the next line ends. The same instance then goes out again
  // and must still be active after 1 s, long past the 0.3 s.
  PoolManager::Despawn(instance, 0.3f);
  PoolManager::Despawn(instance);
  PoolManager::Spawn(*shellTree);
  game.frames(10, 0.1f);
  EXPECT_TRUE(instance.isActive());
}

TEST_F(Pools, OneMayGoBackInsideItsOwnHandOut) {
  Shell::onSpawn = [](Shell& self) { PoolManager::Despawn(self.object()); };
  // Spawn still returns the instance, although it has already gone back.
  Object& instance = PoolManager::Spawn(*shellTree);
  EXPECT_FALSE(instance.isActive());
  takeJournal();
  // The instance is a reused one, so this function runs before it is activated, and a return at
  // that point leaves the journal empty.
  PoolManager::Spawn(*shellTree, [](Object& early) { PoolManager::Despawn(early); });
  EXPECT_THAT(takeJournal(), ElementsAre());  // never activated, so nothing to tell
  EXPECT_EQ(PoolManager::GetInactivePoolSize("Shell"), 1);
}

TEST_F(Pools, StrangersAreDestroyedAdoptedOnesStay) {
  // Bearing the name of a pool doesn't make an object part of it.
  Object& stranger = Object::create("Shell");
  PoolManager::Despawn(stranger);
  EXPECT_TRUE(stranger.isDestroyed());
  Object& adopted = Object::create("Prop");
  adopted.add<Shell>();
  // Adoption counts as a hand-out: it brings the spawn notice that the later despawn needs as its
  // counterpart.
  PoolManager::AddToPool(adopted);
  PoolManager::Despawn(adopted);
  EXPECT_FALSE(adopted.isDestroyed());
  EXPECT_THAT(journal, ElementsAre("enable", "spawn", "despawn"));
}

TEST_F(Pools, SurviveSceneLoadsAndForgetWhatDiedInAScene) {
  game.write("scenes/next.json5", "{}");
  Object& free = PoolManager::Spawn(*shellTree);
  PoolManager::Spawn(*shellTree, &Object::create("panel"));
  PoolManager::ExpandPoolWithSize(*shellTree, 1);
  // One instance is free, one hangs under the panel and one is idle. The scene load takes the
  // panel with its instance, which leaves one active and one idle.
  EXPECT_EQ(PoolManager::GetPoolSize("Shell"), 3);
  engine::Scenes::load("next");
  EXPECT_FALSE(free.isDestroyed());
  EXPECT_EQ(PoolManager::GetActivePoolSize("Shell"), 1);
  EXPECT_EQ(PoolManager::GetInactivePoolSize("Shell"), 1);
  PoolManager::ClearPool(*shellTree);
  EXPECT_EQ(PoolManager::GetPoolSize("Shell"), 0);
  // The emptied pool keeps its name in the list.
  EXPECT_THAT(PoolManager::PoolNames(), ElementsAre("Shell"));
}

TEST_F(Pools, GrowByOneInstanceAFrame) {
  KTV::PoolExpander expander;
  std::vector<std::string> grown;
  const KTV::PoolExpander::Callback note = [&](Object* original) { grown.push_back(original->name()); };
  // The second request adds its one to the first one's two, and the third adds nothing: three
  // shells in frames 1 to 3, the crate in frame 4, nothing in frame 5. The three shell requests
  // lead to a single call of note.
  expander.ExpandPoolPerFrame(shellTree.get(), 2, note);
  expander.ExpandPoolPerFrame(shellTree.get(), 1, note, true);
  expander.ExpandPoolPerFrame(shellTree.get(), 2, note);
  expander.ExpandPoolPerFrame(crateTree.get(), 1, note);
  std::vector<std::pair<int, int>> sizes;
  for (int i = 0; i < 5; ++i) {
    expander.OnUpdate();
    sizes.emplace_back(PoolManager::GetPoolSize("Shell"), PoolManager::GetPoolSize("Crate"));
  }
  using P = std::pair<int, int>;
  EXPECT_THAT(sizes, ElementsAre(P(1, 0), P(2, 0), P(3, 0), P(3, 1), P(3, 1)));
  EXPECT_THAT(grown, ElementsAre("Shell", "Crate"));
  // Three shells exist already, so note is called within this call and no growth is begun.
  expander.ExpandPoolPerFrame(shellTree.get(), 3, note);
  EXPECT_FALSE(expander.IsExpandingPoolWithObject(*shellTree));
  EXPECT_THAT(grown, ElementsAre("Shell", "Crate", "Shell"));
  // Growing a pool hands nothing out, so neither spawn nor despawn is noted.
  EXPECT_THAT(journal, testing::Each("enable"));
}

// Whatever is asked for in whatever order: notices alternate (the shells check that themselves), sizes add up, only
// returns end a life, and delayed ones end just the life for which they were asked, in time.
TEST_F(Pools, HoldTheirPromisesInAnyOrder) {
  // A fixed seed, so that a failing step can be repeated.
  base::MersenneTwister random(7);
  Object& panel = Object::create("panel");
  constexpr double NEVER = 1e9, FRAME = 0.02;
  // One expected life: the LifeRef empties when it ends, and end is the game time at which a
  // delayed return is due, or NEVER if none was asked for.
  struct Out {
    engine::LifeRef<Object> object;
    double end = NEVER;
  };
  std::vector<Out> out;
  Shell::onSpawn = [&](Shell& self) {
    if (random.range(0, 10) == 0) PoolManager::Despawn(self.object());
    // A nested hand-out is listed before the outer one, whose push_back starts once its Spawn has
    // returned.
    if (random.range(0, 10) == 0) out.push_back({&PoolManager::Spawn(*crateTree)});
  };
  for (int step = 0; step < 5000; ++step) {
    const int chosen = random.range(0, static_cast<int>(out.size()));
    Object* any = out.empty() ? nullptr : out[static_cast<size_t>(chosen)].object.get();
    const float delay = random.range(0.0f, 0.3f);
    switch (random.range(0, 8)) {
      case 0:
      case 1:
        out.push_back({&PoolManager::Spawn(random.range(0, 2) ? *shellTree : *crateTree)});
        break;
      case 2:
        out.push_back({&PoolManager::Spawn(*shellTree, &panel)});
        break;
      case 3:
        if (any) PoolManager::Despawn(*any);
        break;
      case 4:
        if (!any || !any->isActive()) break;  // it went back within its own hand-out
        PoolManager::Despawn(*any, delay);
        if (out[static_cast<size_t>(chosen)].end == NEVER) {  // else the earlier request stands
          out[static_cast<size_t>(chosen)].end = KTV::TimeController::GameTime() + delay;
        }
        break;
      case 5:
        if (any && random.range(0, 4) == 0) any->destroy();
        break;
      case 6:
        game.frames(1, FRAME);
        for (const Out& each : out) {
          const double late = KTV::TimeController::GameTime() - each.end;
          // Dead entries are removed after each step, so an empty one here ended in this frame and
          // must have been due. One that lives on may be late by less than two frames, 0.04 s;
          // with NEVER as its end it is never late.
          ASSERT_TRUE(each.object ? late < 2 * FRAME : late > -1e-4) << late << " s after step " << step;
        }
        break;
      case 7:
        if (random.range(0, 200) == 0) PoolManager::DespawnAllActiveObjects();
        break;
    }
    std::set<Object*> living;
    // An entry listed after its instance had already gone back is inactive and stays. When the
    // instance goes out again it has two entries, and the later one is dropped so that the
    // instance counts once.
    std::erase_if(out, [&](const Out& each) {  // also one that came twice: back and out again within its own hand-out
      return !each.object || (each.object->isActive() && !living.insert(each.object.get()).second);
    });
    int active = 0;
    for (const char* name : {"Shell", "Crate"}) active += PoolManager::GetActivePoolSize(name);
    ASSERT_EQ(active, static_cast<int>(living.size())) << "after step " << step;
  }
  EXPECT_THAT(game.errors, ElementsAre());
}

}  // namespace
