// The world map with all its islands.

#include <benchmark/benchmark.h>

#include <stdexcept>

#include "engine/ui/ScrollRect.h"
#include "tests/ui/home/MapGame.cpp"  // benchmarks open the same map as tests
#include "ui/home/map/MapObject.h"
#include "ui/home/map/UIWorldMapScreen.h"

namespace {

using Mode = HubGame::Mode;

class OpenMap {
 public:
  explicit OpenMap(Mode mode) : game_(mode, 64, 36) {  // the pixels cost nothing
    game_.win("Act1", 5);
    game_.win("Act2", 6);
    game_.openMap(KTV::MapScreenData{nullptr, 0, true});
    game_.pass(30);  // the air above the islands has filled
    if (!game_.screens().Get<KTV::UIWorldMapScreen>()->IsOpen()) throw std::runtime_error("the map didn't open");
  }
  MapGame& game() { return game_; }
  void drag(float by) {
    auto& view = *game_.map().object().getInChildren<engine::ScrollRect>();
    const float before = view.horizontalNormalizedPosition();
    view.setHorizontalNormalizedPosition(before + by);
    game_.frames();
    if (view.horizontalNormalizedPosition() == before) throw std::runtime_error("the map stands still");
  }

 private:
  MapGame game_;
};

// A frame while a finger drags it. Without drawing at most 2 ms; drawn by a processor it takes longer.
void DragTheMap(benchmark::State& state, Mode mode) {
  OpenMap map(mode);
  int frame = 0;
  for (auto _ : state) map.drag(++frame % 200 < 100 ? 0.01f : -0.01f);
}
BENCHMARK_CAPTURE(DragTheMap, Undrawn, Mode::Nothing)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DragTheMap, Drawn, Mode::Memory)->Unit(benchmark::kMillisecond);

// A frame of the way there and back.
void ZoomIntoAnIsland(benchmark::State& state, Mode mode) {
  OpenMap map(mode);
  KTV::Map& country = map.game().map();
  KTV::MapObject& island = *country.object().allInChildren<KTV::MapObject>().at(1);
  for (auto _ : state) {
    if (!country.InStateTransition()) {
      if (country.CanSelectMapObject()) {
        country.OnMapObjectClick(&island, true, false);
      } else {
        map.game().main().Manager()->GetScreenOnTop()->PerformBack();
      }
    }
    map.game().frames();
  }
}
BENCHMARK_CAPTURE(ZoomIntoAnIsland, Undrawn, Mode::Nothing)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ZoomIntoAnIsland, Drawn, Mode::Memory)->Unit(benchmark::kMillisecond);

}  // namespace
