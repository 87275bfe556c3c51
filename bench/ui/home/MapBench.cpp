// The world map with all its islands, without drawing.

#include <benchmark/benchmark.h>

#include <stdexcept>

#include "engine/ui/ScrollRect.h"
#include "tests/ui/home/MapGame.cpp"  // benchmarks open the same map as tests
#include "ui/home/map/MapObject.h"

namespace {

class OpenMap {
 public:
  OpenMap() {
    game_.win("Act1", 5);
    game_.win("Act2", 6);
    game_.openMap(KTV::MapScreenData{nullptr, 0, true});
    game_.pass(30);  // the air above the islands has filled
    if (!game_.screens().WorldMapScreen()->IsOpen()) throw std::runtime_error("the map didn't open");
  }
  MapGame& game() { return game_; }
  void drag(float by) {
    auto& view = *game_.map().object().getInChildren<engine::ScrollRect>();
    view.setHorizontalNormalizedPosition(view.horizontalNormalizedPosition() + by);
    game_.frames();
  }

 private:
  MapGame game_{HubGame::Mode::Nothing};
};

void DragTheMap(benchmark::State& state) {  // a frame; at most 2 ms
  OpenMap map;
  int frame = 0;
  for (auto _ : state) map.drag(++frame % 200 < 100 ? 0.01f : -0.01f);
}
BENCHMARK(DragTheMap)->Unit(benchmark::kMillisecond);

void ZoomIntoAnIsland(benchmark::State& state) {  // a frame of the way there and back; at most 2 ms
  OpenMap map;
  KTV::MapObject& island = *map.game().map().object().allInChildren<KTV::MapObject>().at(1);
  for (auto _ : state) {
    if (map.game().map().InStateTransition()) {
      map.game().frames();
      continue;
    }
    state.PauseTiming();
    KTV::ScreenBase& top = *map.game().main().Manager()->GetScreenOnTop();
    state.ResumeTiming();
    if (&top != map.game().screens().WorldMapScreen()) top.PerformBack();
    map.game().map().OnMapObjectClick(&island, false, false);
    map.game().frames();
  }
}
BENCHMARK(ZoomIntoAnIsland)->Unit(benchmark::kMillisecond);

}  // namespace
