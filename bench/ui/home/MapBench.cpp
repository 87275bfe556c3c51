// The world map with all its islands.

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
    const float before = view.horizontalNormalizedPosition();
    view.setHorizontalNormalizedPosition(before + by);
    game_.frames();
    if (view.horizontalNormalizedPosition() == before) throw std::runtime_error("the map stands still");
  }

 private:
  MapGame game_{HubGame::Mode::Memory, 64, 36};  // all is drawn, but the pixels cost nothing
};

void DragTheMap(benchmark::State& state) {  // a frame; at most 2 ms
  OpenMap map;
  int frame = 0;
  for (auto _ : state) map.drag(++frame % 200 < 100 ? 0.01f : -0.01f);
}
BENCHMARK(DragTheMap)->Unit(benchmark::kMillisecond);

void ZoomIntoAnIsland(benchmark::State& state) {  // a frame of the way there and back; at most 2 ms
  OpenMap map;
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
BENCHMARK(ZoomIntoAnIsland)->Unit(benchmark::kMillisecond);

}  // namespace
