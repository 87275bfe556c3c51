#include "Recipes.h"

using namespace synth;

namespace {

// A hush of many drops, and near ones on leaves.
Stereo rain() {
  constexpr double LENGTH = 6;
  Stereo result;
  for (const double side : {-0.7, 0.7}) {
    const auto seed = static_cast<uint32_t>(side > 0 ? 31 : 57);
    Random random(seed);
    Filter gust;
    Wave drops = noise(LENGTH, seed, 700, 6500, [&](double) { return 0.4 + 3 * gust(random.noise(), 0.6).low; });
    for (uint32_t i = 0; i < 130; ++i) {
      mix(drops, struck(random.range(1400, 4200), {1, 2.3}, 0.03), random.range(0, LENGTH - 0.1),
          random.range(0.02, 0.09));
    }
    result.add(looped(drops, 0.8), 0, 0.7, side);
  }
  return result;
}

// The dead round an arena: they mutter, and now and then all shout in time.
Stereo ring() {
  constexpr double LENGTH = 12, OVER = 1.5, BEAT = 0.75;
  Stereo result;
  for (int side = 0; side < 2; ++side) {
    auto seed = static_cast<uint32_t>(400 + 300 * side);
    Random random(seed);
    Wave crowd(static_cast<size_t>((LENGTH + OVER) * RATE));
    const auto shout = [&](double at, double length, double gain) {
      const double pitch = random.range(75, 190);
      const Throat throat{{{0, pitch}, {length * 0.3, pitch * random.range(1.1, 1.3)}, {length, pitch * 0.8}},
                          {{0, 0.6}, {length * 0.3, random.range(1.2, 2)}, {length, 0.5}},
                          {{0, 0}, {length * 0.15, 1}, {length * 0.6, 0.7}, {length, 0}},
                          random.range(0.6, 0.95),
                          0.5,
                          random.range(0.9, 1.25)};
      mix(crowd, voice(length, throat, ++seed), at, gain);
    };
    for (int i = 0; i < 90; ++i) shout(random.range(0, LENGTH), random.range(0.6, 1.6), random.range(0.1, 0.3));
    for (int beat : {4, 5, 6, 7, 12, 13, 14, 15}) {
      for (int i = 0; i < 7; ++i) shout(beat * BEAT + random.range(0, 0.08), 0.42, random.range(0.25, 0.5));
    }
    (side ? result.right : result.left) = looped(filtered(crowd, 110, 2400), OVER);
  }
  return result;
}

Wave thunder() {
  Wave result = noise(0.2, 41, 200, 9000, [](double t) { return strike(t, 0.002, 0.16); });
  Random random(42);
  Filter roll;
  const Path top{{0, 1400}, {0.5, 420}, {3.6, 90}};
  mix(result,
      noise(3.6, 43, 25, top, [&](double t) { return strike(t, 0.05, 3.4) * (0.7 + 5 * roll(random.noise(), 5).low); }),
      0.04, 3);
  return withRoom(driven(result, 1.8), 2.2, 0.3, 0.2);
}

}  // namespace

void addWeather(Recipes& recipes) {
  recipes["ambience/rain"] = {rain, -27, true, 0.0f, true};
  recipes["ambience/ring"] = {ring, -27, true, 0.0f, true};
  recipes["ambience/thunder"] = one(thunder, -17);
}
