// The armoury with every card of the game.

#include <benchmark/benchmark.h>
#include <time.h>

#include <stdexcept>

#include "engine/ui/ScrollRect.h"
#include "engine/ui/UiRect.h"
#include "tests/ui/framework/HubGame.cpp"  // benchmarks open the same hub as tests
#include "ui/chests_cards/cards/UIInventoryScreen.h"

namespace {

double processorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

class Armoury {
 public:
  Armoury() {
    rest();
    for (int i = 0; i < 2; ++i) {  // the first time it reads its pictures
      open();
      close();
    }
  }
  void open() {  // to the frame in which its cards are there
    manager_.OpenScreen(&screen_, KTV::UIInventoryScreenData(KTV::UIInventoryScreenTab::Weapons), true);
    game_.frames(2);
    if (!screen_.IsOpen() || screen_.AssetTiles().size() < 20) throw std::runtime_error("the armoury didn't open");
  }
  void close() {
    rest();
    manager_.CloseScreen(&screen_, false);
    rest();
  }
  void rest() {
    for (int i = 0; i < 30 || manager_.IsAnyScreenAnimating(); ++i) game_.frames();
  }
  void scroll(float by) {
    engine::UiRect& content = *screen_.object().allInChildren<engine::ScrollRect>(false).front()->content();
    content.setAnchoredX(content.anchoredPosition().x - by);
    game_.frames();
  }

 private:
  HubGame game_{HubGame::Mode::Memory, 64, 36};  // all is drawn, but the pixels cost nothing
  KTV::ScreenManagerBase& manager_ = *game_.main().Manager();
  KTV::UIInventoryScreen& screen_ = *game_.screens().Get<KTV::UIInventoryScreen>();
};

void OpenTheCollection(benchmark::State& state) {  // at most 5 ms of processor time
  Armoury armoury;
  for (auto _ : state) {
    const double before = processorSeconds();
    armoury.open();
    state.SetIterationTime(processorSeconds() - before);
    armoury.close();
  }
}
BENCHMARK(OpenTheCollection)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);

void ScrollTheCollection(benchmark::State& state) {  // a frame; at most 5 ms, so that it never jerks
  Armoury armoury;
  armoury.open();
  armoury.rest();
  for (auto _ : state) armoury.scroll(3);
}
BENCHMARK(ScrollTheCollection)->Unit(benchmark::kMillisecond);

}  // namespace
