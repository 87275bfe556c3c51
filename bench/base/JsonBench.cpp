/*
 * Measures copying, finding one key, writing and parsing, all on the same document. Each benchmark
 * builds its input before the loop, so only the one operation is timed.
 */
#include <benchmark/benchmark.h>

#include "base/Json.h"

namespace base {
namespace {

Json document() {  // 10,000 values, 2,000 of them under keys of one object
  Json result = Json::object();
  for (int i = 0; i < 2000; ++i) {
    // Each entry is one value with four more inside, which makes 2,000 * 5 = 10,000.
    result.set("Act1_" + std::to_string(i) + "_c",
               Json::object({{"s", i}, {"name", "a text of some length"}, {"d", 0.5}, {"t", true}}));
  }
  return result;
}

void copyDocument(benchmark::State& state) {
  const Json json = document();
  for (auto _ : state) benchmark::DoNotOptimize(json.copy());
}
BENCHMARK(copyDocument)->Unit(benchmark::kMicrosecond);

void findKeys(benchmark::State& state) {
  const Json json = document();
  // The key belongs to entry 1,234 of 2,000, so it is neither the first nor the last.
  // DoNotOptimize keeps the compiler from dropping the unused result.
  for (auto _ : state) benchmark::DoNotOptimize(json.find("Act1_1234_c"));
}
BENCHMARK(findKeys);

void writeDocument(benchmark::State& state) {
  const Json json = document();
  for (auto _ : state) benchmark::DoNotOptimize(writeJson(json));
}
BENCHMARK(writeDocument)->Unit(benchmark::kMicrosecond);

void readDocument(benchmark::State& state) {
  const std::string text = writeJson(document());
  for (auto _ : state) benchmark::DoNotOptimize(parseJson(text));
}
BENCHMARK(readDocument)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace base
