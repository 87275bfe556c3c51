/*
 * Measures what the engine adds per object: hooks called directly and through a frame, a template
 * copied, and places read after their root has moved. The benchmarks create an App before any
 * object, since objects and frames belong to it. The static `registered` makes Empty known under
 * its name, which the template text uses.
 */
#include <benchmark/benchmark.h>

#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"

namespace {

class Empty : public engine::Component {
 public:
  // Keeps the body from being empty to the compiler, so the calls can't be removed.
  void onFrame() override { benchmark::DoNotOptimize(this); }
  int number = 3;
  Empty* other = nullptr;
  std::vector<int> list{1, 2, 3};

 private:
  friend void describe(engine::Type<Empty>& type) {
    type.field("number", &Empty::number);
    type.field("other", &Empty::other);
    type.field("list", &Empty::list);
  }
};
engine::Registered<Empty> registered;

std::vector<Empty*> crowd() {
  std::vector<Empty*> result;
  for (int i = 0; i < 5000; ++i) result.push_back(&engine::Object::create("one").add<Empty>());
  return result;
}

void VirtualCalls(benchmark::State& state) {
  engine::App app({});
  const auto components = crowd();
  for (auto _ : state) {
    for (Empty* each : components) each->onFrame();
  }
}
BENCHMARK(VirtualCalls)->Unit(benchmark::kMicrosecond);

void FrameOfEmptyHooks(benchmark::State& state) {  // at most 5 times the plain calls
  engine::App app({});
  // The returned pointers aren't needed here, as the frame reaches the components by itself.
  crowd();
  for (auto _ : state) app.frame(1.0f / 60);
}
BENCHMARK(FrameOfEmptyHooks)->Unit(benchmark::kMicrosecond);

void CopyTemplateOf30(benchmark::State& state) {  // well under 100 us
  engine::App app({});
  std::string text = "{ Empty: { other: '#n29' }, in: {";
  // The root and n1 to n29 make 30 objects. The root refers to the last child and each child to
  // the first, so a copy has references to resolve as well as objects to make.
  for (int i = 1; i < 30; ++i) text += " n" + std::to_string(i) + ": { at: [1, 2], Empty: { other: '#n1' } },";
  const auto tree = engine::Template::read(text + "} }", "tree");
  for (auto _ : state) {
    engine::Object& copy = engine::Template::instantiate(*tree);
    // Removing the copy isn't timed. Doing it in each round keeps the copies from piling up and
    // slowing later rounds.
    state.PauseTiming();
    copy.destroy();
    app.frame(0);
    state.ResumeTiming();
  }
}
BENCHMARK(CopyTemplateOf30)->Unit(benchmark::kMicrosecond);

void MoveRootAndReadPlaces(benchmark::State& state) {
  engine::App app({});
  engine::Object& root = engine::Object::create("root");
  std::vector<engine::Object*> all;
  // Each fifth part hangs from the root and the others from the part made just before, which gives
  // 1,000 chains of five. Parts 0 to 4 form the first chain, and part 5 starts the next.
  for (int i = 0; i < 5000; ++i) all.push_back(&(i % 5 ? *all.back() : root).addChild("part"));
  float x = 0;
  for (auto _ : state) {
    // x grows in each round, so the root really moves and places worked out earlier no longer
    // hold.
    root.setPosition({x += 1, 0});
    for (engine::Object* each : all) benchmark::DoNotOptimize(each->place());
  }
}
BENCHMARK(MoveRootAndReadPlaces)->Unit(benchmark::kMicrosecond);

}  // namespace
