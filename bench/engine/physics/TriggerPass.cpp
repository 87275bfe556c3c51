// The trigger pass in a busy fight. It may take at most half as long again as moving the same boxes in a bare tree and
// asking it once for each.
#include <benchmark/benchmark.h>
#include <box2d/b2_dynamic_tree.h>

#include "base/Random.h"
#include "engine/core/App.h"
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

// All listeners add to one static counter, so it gives the total for the whole fight. It outlives
// a Fight, which is why triggerPass() sets it to zero before its loop.
class Listener : public Component {
 public:
  static inline int64_t heard = 0;
  void onTriggerEnter(Collider&) override { ++heard; }
  void onTriggerStay(Collider&) override { ++heard; }
};

// 600 colliders that all move in each frame: a crowd of enemies with their parts and weapons around the player.
class Fight {
 public:
  // The fixed seed gives both benchmarks the same figures, so their times can be compared.
  Fight() : physics(app.addSystem<Physics>()), random_(7) {
    app.start();
    // The colliders add up to 36 * 14 + 30 + 40 + 10 + 12 + 4 = 600. A change to one of these
    // counts changes the load of both benchmarks.
    for (int i = 0; i < 36; ++i) {
      Object& enemy = figure("EnemyBody", 14);
      // Two of the 14 parts move to another layer, so the 36 enemies have 72 parts in
      // "EnemyAttack" and 432 in "EnemyBody".
      enemy.children()[0]->setLayer(Layers::of("EnemyAttack"));
      enemy.children()[1]->setLayer(Layers::of("EnemyAttack"));
    }
    for (int i = 0; i < 30; ++i) figure("EnemyWeapon", 1);
    for (int i = 0; i < 40; ++i) figure("PlayerHits", 1);
    for (int i = 0; i < 10; ++i) figure("Thrown", 1);
    for (int i = 0; i < 12; ++i) figure("Prop", 1);
    figure("Player", 4);
    // The ground isn't made by figure(), so it is in neither `colliders` nor figures_: it never
    // moves and the bare tree doesn't hold it. It is no trigger either.
    Object& ground = Object::create("ground");
    ground.setLayer(Layers::of("Ground"));
    ground.setPosition({0, -0.5f, 0});
    ground.add<BoxCollider>().setSize({200, 1});
  }

  void move() {
    phase_ += 0.1f;
    for (size_t i = 0; i < figures_.size(); ++i) {
      // Each figure swings up to 1 to either side of its home, and its index shifts the phase so
      // that they don't move in step. Starting from home each time keeps them from drifting away.
      figures_[i].object->setPosition(figures_[i].home + Vec2{std::sin(phase_ + static_cast<float>(i)), 0});
    }
  }

  // The order of declaration matters: `physics` is made by a call on `app`, so `app` has to come
  // first.
  App app{App::Options{}};
  Physics& physics;
  std::vector<Collider*> colliders;

 private:
  struct Figure {
    Object* object;
    Vec2 home;
  };
  // Makes an object with a Body and hangs the colliders on child parts, which move along when
  // move() shifts the object. Circles and boxes take turns, beginning with a circle. The object is
  // returned so that the caller can still change its parts.
  Object& figure(const char* layer, int parts) {
    Object& object = Object::create(layer);
    const Vec2 home{random_.range(-16.0f, 16.0f), 0};
    object.add<Body>();
    for (int i = 0; i < parts; ++i) {
      Object& part = object.addChild("part");
      part.setLayer(Layers::of(layer));
      part.setPosition({random_.range(-0.5f, 0.5f), random_.range(0.3f, 2.5f), 0});
      part.setAngle(random_.range(0.0f, 360.0f));
      part.add<Listener>();
      // The cast gives both branches a common type; two unrelated collider classes couldn't be the
      // results of one conditional.
      Collider& collider = i % 2 ? static_cast<Collider&>(part.add<BoxCollider>()) : part.add<CircleCollider>();
      collider.setTrigger(true);
      part.setScale(0.6f);
      colliders.push_back(&collider);
    }
    figures_.push_back({&object, home});
    return object;
  }

  base::MersenneTwister random_;
  std::vector<Figure> figures_;
  float phase_ = 0;
};

void bareTree(benchmark::State& state) {
  Fight fight;
  struct Count {
    int found = 0;
    // The tree goes on with a query as long as this returns true. The count is already above zero
    // when it is returned, so no query stops early.
    bool QueryCallback(int) { return ++found; }
  } count;
  b2DynamicTree tree;
  // b2_nullNode marks a box that isn't in the tree yet. The first round creates the proxies, and
  // later rounds move them.
  std::vector<int> proxies(fight.colliders.size(), b2_nullNode);
  std::vector<b2AABB> boxes(fight.colliders.size());
  for (auto _ : state) {
    state.PauseTiming();
    fight.move();
    for (size_t i = 0; i < boxes.size(); ++i) {
      const Rect box = fight.colliders[i]->bounds();
      boxes[i].lowerBound.Set(box.x, box.y);
      boxes[i].upperBound.Set(box.max().x, box.max().y);
    }
    state.ResumeTiming();
    for (size_t i = 0; i < boxes.size(); ++i) {
      if (proxies[i] == b2_nullNode) {
        proxies[i] = tree.CreateProxy(boxes[i], nullptr);
      } else {
        // With no displacement the tree widens a box by its fixed margin but doesn't stretch it
        // ahead of the movement.
        tree.MoveProxy(proxies[i], boxes[i], b2Vec2_zero);
      }
    }
    // The queries start after all boxes have moved. Each box also finds itself, and a pair that
    // overlaps can be found from both sides, so `found` isn't a number of pairs.
    for (const b2AABB& box : boxes) tree.Query(&count, box);
  }
  state.counters["colliders"] = static_cast<double>(boxes.size());
  state.counters["found"] = benchmark::Counter(count.found, benchmark::Counter::kAvgIterations);
}
BENCHMARK(bareTree)->Unit(benchmark::kMicrosecond);

void triggerPass(benchmark::State& state) {
  Fight fight;
  Listener::heard = 0;
  for (auto _ : state) {
    state.PauseTiming();
    fight.move();
    for (Collider* each : fight.colliders) each->shape();  // as in the bare tree: boxes are ready
    state.ResumeTiming();
    // The step is called directly, so the rest of a frame isn't in the time.
    fight.physics.onStep();
  }
  state.counters["told"] = benchmark::Counter(static_cast<double>(Listener::heard), benchmark::Counter::kAvgIterations);
}
BENCHMARK(triggerPass)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
