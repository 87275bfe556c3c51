#include "Recipes.h"

using namespace synth;

namespace {

// An engine that turns over `beats` times a second: thuds through a pipe, no two alike. Made for a loop.
Wave engine(double length, double beats, double deep, uint32_t seed) {
  Random random(seed);
  Wave result = noise(length, seed + 1, 60, deep * 6, [](double) { return 0.25; });
  const int count = static_cast<int>(length * beats);
  for (int i = 0; i < count; ++i) {
    const double strength = random.range(0.7, 1) * (i % 4 == 0 ? 1.15 : 1);
    Tone tone;
    const Wave thud = render(
        0.09, [&](double t) { return tone.sine(deep * (1 + 0.8 * std::exp(-t * 60))) * strike(t, 0.002, 0.085); });
    mix(result, thud, i / beats, strength);
    mix(result,
        noise(0.05, seed + 10 + static_cast<uint32_t>(i), deep * 2, 1400,
              [](double t) { return strike(t, 0.001, 0.04); }),
        i / beats, 0.35 * strength);
    // Pipe and valves: all that a phone's speaker has of it.
    mix(result, struck(deep * (i % 2 ? 9.2 : 10.4), {1, 1.9, 3.1, 4.7}, 0.07), i / beats + 0.004, 0.55 * strength);
    mix(result,
        noise(0.06, seed + 90 + static_cast<uint32_t>(i), 500, 3200, [](double t) { return strike(t, 0.002, 0.05); }),
        i / beats, 0.6 * strength);
  }
  result.resize(static_cast<size_t>(length * RATE));
  return driven(result, 1.6);
}

Wave starter() {  // coughs three times, then catches
  Wave result;
  for (int i = 0; i < 3; ++i) mix(result, engine(0.16, 22, 95, 500 + static_cast<uint32_t>(i)), 0.22 * i, 0.55);
  mix(result, engine(0.9, 17, 62, 510), 0.7, 1);
  for (size_t i = result.size() / 2; i < result.size(); ++i) {
    result[i] *= static_cast<float>(result.size() - i) / static_cast<float>(result.size() - result.size() / 2);
  }
  return result;
}

Wave rotor() {  // blades and a small whine
  Tone whine, second, beat;
  const Wave air = noise(1.2, 520, 180, 1500,
                         [&](double t) { return 0.35 + 0.65 * std::pow(0.5 + 0.5 * std::sin(2 * PI * 20 * t), 3); });
  Wave result =
      render(1.2, [&](double) { return whine.saw(220) * 0.12 + second.sine(440) * 0.08 + beat.sine(20) * 0.1; });
  mix(result, air, 0, 1);
  return looped(result, 0.2);
}

Wave wheels() {  // small iron wheels on stones
  Random random(530);
  Wave result = noise(1.1, 531, 120, 900, [](double) { return 0.4; });
  for (int i = 0; i < 22; ++i) {
    mix(result, struck(random.range(700, 1900), {1, 1.7, 2.9}, 0.05), 0.05 * i + random.range(0, 0.02),
        random.range(0.05, 0.25));
  }
  return looped(result, 0.12);
}

Wave plates() {  // armour that comes apart
  Wave result = noise(0.09, 540, 200, 3000, [](double t) { return strike(t, 0.001, 0.08); });
  for (int i = 0; i < 4; ++i) mix(result, struck(620.0 + 170 * i, {1, 1.48, 2.31, 3.6}, 0.4 - 0.05 * i), 0.07 * i, 0.5);
  return withRoom(result, 0.5, 0.15);
}

}  // namespace

void addVehicles(Recipes& recipes) {
  const auto add = [&](const char* name, std::function<Wave()> make, double level, bool loops) {
    recipes[name] = one(std::move(make), level);
    recipes[name].loops = loops;
  };
  add(
      "vehicles/tank", [] { return engine(1.2, 10, 52, 501); }, -21, true);
  add(
      "vehicles/truck", [] { return engine(1, 16, 66, 502); }, -21, true);
  add("vehicles/start", starter, -17, false);
  add("vehicles/rotor", rotor, -27, true);
  add("vehicles/wheels", wheels, -26, true);
  add("player/vestbreaks", plates, -18, false);
}
