#include "Recipes.h"

using namespace synth;

namespace {

// Blood and cloth: a low blow and a few wet bubbles.
Wave wetBlow(double size, uint32_t seed) {
  Random random(seed);
  Tone low;
  const Path drop{{0, 150 / size}, {0.1 * size, 55}};
  Wave result =
      render(0.16 * size, [&](double t) { return low.sine(drop.at(t)) * strike(t, 0.001, 0.13 * size) * 1.1; });
  mix(result,
      noise(0.12 * size, seed + 1, 90, Path{{0, 2800}, {0.08, 500}},
            [&](double t) { return strike(t, 0.001, 0.1 * size); }),
      0, 1.6);
  for (uint32_t i = 0; i < 7; ++i) {  // bubbles: noise through a mouth that opens or closes
    const double from = random.range(350, 1100), to = from * random.range(0.5, 2.2), length = random.range(0.02, 0.05);
    const Path middle{{0, from}, {length, to}};
    Filter mouth;
    mix(result,
        render(length,
               [&](double t) { return mouth(random.noise(), middle.at(t), 9).band / 3 * std::sin(PI * t / length); }),
        0.01 + random.range(0, 0.1) * size, random.range(0.3, 0.8) * (1 - 0.09 * i));
  }
  return driven(result, 1.4);
}

Wave groan(int kind) {
  switch (kind) {
    case 1:  // a long question
      return voice(1.5,
                   {{{0, 84}, {0.4, 104}, {1, 92}, {1.5, 66}},
                    {{0, 0.2}, {0.5, 1.5}, {1.1, 1.1}, {1.5, 0.3}},
                    {{0, 0}, {0.18, 0.9}, {0.9, 0.8}, {1.5, 0}},
                    0.75,
                    0.35,
                    1.12},
                   101);
    case 2:  // hungry
      return voice(1.15,
                   {{{0, 118}, {0.25, 150}, {1.15, 82}},
                    {{0, 1}, {0.3, 1.9}, {1.15, 0.7}},
                    {{0, 0}, {0.07, 1}, {0.6, 0.75}, {1.15, 0}},
                    0.85,
                    0.5,
                    1},
                   102);
    default: {  // in its throat
      Throat throat{{{0, 62}, {0.8, 54}, {1.7, 47}},
                    {{0, 0.6}, {0.9, 1.1}, {1.7, 0.2}},
                    {{0, 0}, {0.25, 0.8}, {1.1, 0.7}, {1.7, 0}},
                    0.95,
                    0.6,
                    1.25};
      return voice(1.7, throat, 103);
    }
  }
}

Wave death(int kind) {
  const double high = kind == 1 ? 150 : 112;
  Wave result = voice(1.0,
                      {{{0, high}, {0.15, high * 1.25}, {1, high * 0.4}},
                       {{0, 1.9}, {0.4, 1.4}, {1, 0.1}},
                       {{0, 0}, {0.02, 1}, {0.4, 0.8}, {1, 0}},
                       0.9,
                       0.6,
                       kind == 1 ? 1.0 : 1.18},
                      110 + kind);
  mix(result, wetBlow(1.3, 120 + static_cast<uint32_t>(kind)), 0, 0.7);
  Tone body;
  mix(result, render(0.2, [&](double t) { return body.sine(62) * strike(t, 0.002, 0.16); }), 0.78, 0.9);  // it drops
  mix(result, noise(0.12, 130, 90, 700, [](double t) { return strike(t, 0.002, 0.1); }), 0.78, 1.3);
  return withRoom(result, 0.5, 0.12, 0.3);
}

Wave stomp() {
  Random random(140);
  Tone ground;
  const Path drop{{0, 88}, {0.15, 44}, {0.5, 30}};
  Wave result = render(0.55, [&](double t) { return std::tanh(3 * ground.sine(drop.at(t)) * strike(t, 0.002, 0.45)); });
  mix(result, noise(0.3, 141, 50, Path{{0, 1600}, {0.3, 180}}, [](double t) { return strike(t, 0.001, 0.25); }), 0, 2);
  for (uint32_t i = 0; i < 9; ++i) {
    mix(result, noise(0.03, 142 + i, 900, 4500, [](double t) { return strike(t, 0.001, 0.02); }),
        random.range(0.05, 0.4), random.range(0.06, 0.2));
  }
  return withRoom(result, 0.6, 0.2, 0.2);
}

Wave footstep(uint32_t seed) {
  Random random(seed);
  const double weight = random.range(0.85, 1.15);
  Wave result = noise(0.09, seed, 60, 420 * weight, [](double t) { return strike(t, 0.003, 0.07); });
  for (float& each : result) each *= 2.5f;
  for (uint32_t i = 0; i < 14; ++i) {  // grit under the sole
    mix(result, noise(0.008, seed * 31 + i, 1800, 7000, [](double t) { return strike(t, 0.0005, 0.006); }),
        random.range(0.004, 0.085), random.range(0.05, 0.3));
  }
  return result;
}

Wave hurt(int kind) {
  const double pitch = kind == 1 ? 168 : 146;
  Wave result = voice(0.3,
                      {{{0, pitch}, {0.06, pitch * 1.12}, {0.3, pitch * 0.68}},
                       {{0, 1.2}, {0.1, 1.8}, {0.3, 0.9}},
                       {{0, 0}, {0.015, 1}, {0.14, 0.7}, {0.3, 0}},
                       0.15,
                       0.25,
                       0.98},
                      160 + static_cast<uint32_t>(kind));
  mix(result, wetBlow(0.8, 165), 0, 0.5);
  return result;
}

}  // namespace

void addCreatures(Recipes& recipes) {
  for (int i = 1; i <= 3; ++i) recipes["creatures/groan" + std::to_string(i)] = one([=] { return groan(i); }, -21);
  for (int i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["creatures/death" + number] = one([=] { return death(i); }, -17);
    recipes["creatures/hit" + number] =
        one([=] { return wetBlow(0.9 + 0.2 * i, 170 + static_cast<uint32_t>(i)); }, -18);
    recipes["player/hurt" + number] = one([=] { return hurt(i); }, -17);
  }
  recipes["creatures/attack"] = one(
      [] {
        return voice(0.55,
                     {{{0, 120}, {0.12, 185}, {0.55, 90}},
                      {{0, 0.8}, {0.12, 1.95}, {0.55, 1}},
                      {{0, 0}, {0.03, 1}, {0.3, 0.8}, {0.55, 0}},
                      0.95,
                      0.8,
                      1.05},
                     180);
      },
      -18);
  recipes["creatures/bite"] = one(
      [] {
        Wave result = wetBlow(0.7, 181);
        mix(result, noise(0.02, 182, 900, 5200, [](double t) { return strike(t, 0.0005, 0.015); }), 0.01, 1.4);
        return result;
      },
      -18);
  recipes["creatures/roar"] = one(
      [] {
        Wave result = voice(1.9,
                            {{{0, 58}, {0.3, 92}, {1.2, 74}, {1.9, 42}},
                             {{0, 0.4}, {0.35, 1.95}, {1.9, 0.8}},
                             {{0, 0}, {0.12, 1}, {1.2, 0.9}, {1.9, 0}},
                             0.95,
                             0.9,
                             1.5},
                            183);
        return withRoom(driven(result, 1.6), 1.1, 0.25, 0.3);
      },
      -14);
  recipes["creatures/stomp"] = one(stomp, -14);
  for (uint32_t i = 1; i <= 4; ++i) {
    recipes["player/step" + std::to_string(i)] = one([=] { return footstep(190 + i * 7); }, -27);
  }
  recipes["player/dodge"] = one(
      [] {
        Wave result =
            noise(0.32, 195, Path{{0, 300}, {0.12, 900}, {0.32, 250}}, Path{{0, 1200}, {0.12, 3200}, {0.32, 800}},
                  [](double t) { return std::sin(PI * t / 0.32); });
        mix(result, footstep(196), 0.24, 1.2);
        return result;
      },
      -21);
}
