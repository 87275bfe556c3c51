#include "Recipes.h"

using namespace synth;

namespace {

// A blade that goes in: a short ring, cloth and flesh.
Wave blade() {
  Wave result = struck(1850, {1, 1.47, 2.3}, 0.09);
  for (float& each : result) each *= 0.5f;
  mix(result, noise(0.1, 301, 200, Path{{0, 4200}, {0.1, 600}}, [](double t) { return strike(t, 0.001, 0.08); }), 0,
      1.6);
  Tone low;
  const Path drop{{0, 170}, {0.08, 70}};
  mix(result, render(0.12, [&](double t) { return low.sine(drop.at(t)) * strike(t, 0.001, 0.1); }), 0.01, 0.9);
  return result;
}

// Something thick that bursts on the ground.
Wave splash() {
  Random random(310);
  Wave result = noise(0.3, 311, 150, Path{{0, 5200}, {0.3, 700}}, [](double t) { return strike(t, 0.002, 0.2); });
  for (int i = 0; i < 12; ++i) {
    const double from = random.range(300, 1400), length = random.range(0.02, 0.06);
    const Path middle{{0, from}, {length, from * random.range(1.2, 2.4)}};
    Filter mouth;
    mix(result,
        render(length,
               [&](double t) { return mouth(random.noise(), middle.at(t), 8).band / 3 * std::sin(PI * t / length); }),
        random.range(0.02, 0.25), random.range(0.4, 0.9));
  }
  return result;
}

// Stone that shoots up through earth.
Wave spike() {
  Wave result = noise(0.4, 320, Path{{0, 300}, {0.1, 900}, {0.4, 120}}, Path{{0, 1500}, {0.08, 6500}, {0.4, 500}},
                      [](double t) { return strike(t, 0.03, 0.3); });
  Tone low;
  const Path drop{{0, 60}, {0.06, 120}, {0.3, 45}};
  mix(result, render(0.35, [&](double t) { return std::tanh(2 * low.sine(drop.at(t)) * strike(t, 0.01, 0.3)); }), 0,
      1.1);
  mix(result, struck(640, {1, 1.7, 2.9}, 0.16), 0.05, 0.6);
  mix(result, noise(0.12, 321, 500, 2000, [](double t) { return strike(t, 0.004, 0.1); }), 0.03,
      1.6);  // the earth splits
  return withRoom(result, 0.4, 0.15, 0.3);
}

// The ground works.
Wave movingEarth() {
  Random random(330);
  Filter swell;
  Wave result = noise(1.6, 331, 40, 260, [&](double) { return 1.4 + 6 * swell(random.noise(), 9).low; });
  for (uint32_t i = 0; i < 40; ++i) {
    mix(result, noise(0.02, 332 + i, 800, 4200, [](double t) { return strike(t, 0.001, 0.015); }), random.range(0, 1.5),
        random.range(0.1, 0.35));
  }
  mix(result, noise(1.6, 333, 350, 1500, [&](double) { return 0.5 + 3 * swell(random.noise(), 9).low; }), 0, 0.7);
  return looped(result, 0.3);
}

// A barrel on stones.
Wave rolling() {
  Random random(380);
  Wave result = noise(1.3, 381, 60, 420, [](double t) { return 0.8 + 0.4 * std::sin(2 * PI * t / 0.62); });
  for (int i = 0; i < 9; ++i) {
    mix(result, struck(random.range(180, 260), {1, 1.58, 2.24, 2.9}, 0.16), i * 0.145 + random.range(0, 0.03),
        random.range(0.2, 0.5));
  }
  return looped(result, 0.1);
}

}  // namespace

void addThrown(Recipes& recipes) {
  recipes["weapons/blade"] = one(blade, -18);
  recipes["weapons/splash"] = one(splash, -18);
  recipes["weapons/spike"] = one(spike, -16);
  recipes["weapons/earth"] = one(movingEarth, -21);
  recipes["weapons/earth"].loops = true;
  recipes["weapons/rolling"] = one(rolling, -20);
  recipes["weapons/rolling"].loops = true;
}
