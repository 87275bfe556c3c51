// What each hero brings along when he is chosen, and the tune with which they walk off.
#include "Recipes.h"

using namespace synth;

namespace {

Wave metal(double pitch, double length) { return struck(pitch, {1, 1.58, 2.24, 2.92, 4.1}, length); }

Wave bolt() {  // of a rifle: back, forth, down
  Wave result = metal(980, 0.07);
  mix(result, noise(0.09, 610, 1200, 7000, [](double t) { return strike(t, 0.03, 0.07); }), 0.02, 0.5);
  mix(result, metal(760, 0.08), 0.15);
  mix(result, metal(520, 0.12), 0.26, 1.2);
  return withRoom(result, 0.4, 0.15);
}

Wave boiler() {  // lets off steam, and its door falls shut
  Wave result = noise(0.7, 620, 1800, 11000, [](double t) { return std::min(1.0, t / 0.05) * std::exp(-t * 4); });
  mix(result, metal(150, 0.4), 0.42, 1.4);
  return withRoom(result, 0.5, 0.15);
}

Wave blades() {  // three of them, quickly put away
  Wave result;
  for (int i = 0; i < 3; ++i) {
    mix(result,
        noise(0.08, static_cast<uint32_t>(630 + i), 3000, 13000, [](double t) { return strike(t, 0.04, 0.05); }),
        0.11 * i, 0.6);
    mix(result, struck(2300 + 320 * i, {1, 2.1, 3.3}, 0.25), 0.11 * i + 0.05, 0.4);
  }
  return withRoom(result, 0.4, 0.2);
}

Wave flockBell() {
  Wave result;
  for (const double at : {0.0, 0.17, 0.42})
    mix(result, struck(at == 0.17 ? 640 : 600, {1, 1.52, 2.34, 3.6}, 0.3), at, at == 0 ? 1 : 0.7);
  return withRoom(result, 1.1, 0.3);
}

Wave clockwork() {  // is wound up
  Wave result;
  for (int i = 0; i < 13; ++i) mix(result, metal(1500 + 45 * i, 0.03), 0.9 * std::sqrt(i / 13.0), 0.4 + 0.04 * i);
  mix(result, struck(1320, {1, 2.76, 5.4}, 0.7), 0.95, 0.8);
  return withRoom(result, 0.4, 0.12);
}

Wave shipBell() {
  Wave result = struck(780, {0.5, 1, 1.2, 1.5, 2, 2.6}, 1.3);
  mix(result, struck(780, {0.5, 1, 1.2, 1.5, 2, 2.6}, 1.6), 0.24, 1.1);
  return withRoom(result, 1.2, 0.25);
}

Wave pot() {  // and the ladle on it
  Wave result = metal(290, 0.7);
  mix(result, metal(335, 0.5), 0.2, 0.7);
  mix(result, noise(0.03, 660, 700, 6000, [](double t) { return strike(t, 0.0005, 0.02); }), 0, 0.6);
  return withRoom(result, 0.5, 0.15);
}

Wave whistle() {
  const struct {
    double at, hertz, length;
  } tune[] = {{0, 1175, 0.3},     {0.34, 1397, 0.14}, {0.51, 1319, 0.14}, {0.68, 1175, 0.3},
              {1.02, 1047, 0.14}, {1.19, 1175, 0.14}, {1.36, 880, 0.62}};
  Wave result;
  uint32_t seed = 670;
  for (const auto& note : tune) {
    Tone lips;
    Filter air;
    Random random(++seed);
    mix(result,
        render(note.length + 0.04,
               [&](double t) {
                 const double blow = std::min(1.0, t / 0.03) * std::clamp((note.length + 0.04 - t) / 0.06, 0.0, 1.0);
                 const double pitch = note.hertz * (1 + 0.012 * std::sin(2 * PI * 6 * t) * std::min(1.0, t * 4) -
                                                    0.05 * std::exp(-t * 60));
                 return (lips.sine(pitch) + 0.5 * air(random.noise(), pitch, 6).band) * blow;
               }),
        note.at);
  }
  return withRoom(result, 1.4, 0.25);
}

}  // namespace

void addHeroes(Recipes& recipes) {
  const std::pair<const char*, Wave (*)()> heroes[] = {{"brann", bolt},    {"biff", boiler},   {"rivu", blades},
                                                       {"ram", flockBell}, {"k47", clockwork}, {"vaska", shipBell},
                                                       {"berta", pot}};
  for (const auto& [name, make] : heroes) recipes[std::string("player/") + name] = one(make, -19);
  recipes["player/whistle"] = one(whistle, -24);
}
