#include "Recipes.h"

using namespace synth;

namespace {

// Blood and cloth: a low blow, a slap and a few wet bubbles.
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
  mix(result, noise(0.05 * size, seed + 9, 700, 3600, [&](double t) { return strike(t, 0.0005, 0.045 * size); }), 0,
      2.2);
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

// Many throats at once.
Wave crowd() {
  Wave result;
  Random random(105);
  for (int i = 0; i < 7; ++i) {
    const double pitch = random.range(90, 190), length = random.range(0.7, 1.3);
    mix(result,
        voice(length,
              {{{0, pitch}, {0.2, pitch * 1.3}, {length, pitch * 0.6}},
               {{0, 1}, {0.2, 2}, {length, 0.8}},
               {{0, 0}, {0.05, 1}, {length * 0.6, 0.7}, {length, 0}},
               0.9,
               0.7,
               random.range(0.95, 1.3)},
              300 + static_cast<uint32_t>(i)),
        random.range(0, 0.35), random.range(0.5, 0.9));
  }
  return withRoom(result, 0.8, 0.2, 0.4);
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
  return withRoom(result, 0.5, 0.12, 0.3);
}

// A body meets the ground: the back first, then the head or an arm.
Wave fall(uint32_t seed) {
  Random random(seed);
  Tone back, arm;
  const Path drop{{0, random.range(88, 104)}, {0.16, 46}};
  Wave result = render(0.26, [&](double t) { return std::tanh(2 * back.sine(drop.at(t)) * strike(t, 0.002, 0.22)); });
  mix(result, noise(0.16, seed + 1, 90, Path{{0, 1300}, {0.16, 250}}, [](double t) { return strike(t, 0.002, 0.13); }),
      0, 1.5);
  mix(result, noise(0.09, seed + 3, 500, 2400, [](double t) { return strike(t, 0.001, 0.08); }), 0, 3.4);  // a slap
  mix(result, struck(random.range(480, 620), {1, 1.6, 2.7}, 0.07), 0.004, 0.3);  // bones and buckles
  const double second = random.range(0.09, 0.14);
  mix(result, render(0.1, [&](double t) { return arm.sine(112) * strike(t, 0.002, 0.08); }), second, 0.5);
  mix(result, noise(0.2, seed + 2, 500, 2600, [](double t) { return std::pow(std::sin(PI * t / 0.2), 2); }), 0.03,
      0.25);  // cloth
  return withRoom(result, 0.4, 0.1, 0.25);
}

Wave stomp() {
  Random random(140);
  Tone ground;
  const Path drop{{0, 88}, {0.15, 44}, {0.5, 30}};
  Wave result = render(0.55, [&](double t) { return std::tanh(3 * ground.sine(drop.at(t)) * strike(t, 0.002, 0.45)); });
  mix(result, noise(0.3, 141, 50, Path{{0, 1600}, {0.3, 180}}, [](double t) { return strike(t, 0.001, 0.25); }), 0, 2);
  mix(result, noise(0.14, 151, 450, 2200, [](double t) { return strike(t, 0.001, 0.12); }), 0, 4.2);  // stones give way
  mix(result, struck(560, {1, 1.47, 2.09, 2.9}, 0.12), 0.004, 0.4);
  for (uint32_t i = 0; i < 9; ++i) {
    mix(result, noise(0.03, 142 + i, 900, 4500, [](double t) { return strike(t, 0.001, 0.02); }),
        random.range(0.05, 0.4), random.range(0.06, 0.2));
  }
  return withRoom(result, 0.6, 0.2, 0.2);
}

Wave footstep(uint32_t seed);

// A joint gives way: a crack, and what held it tears.
Wave torn(uint32_t seed) {
  Wave result = struck(310 + 60.0 * (seed % 3), {1, 2.3, 3.9, 5.7}, 0.05);
  mix(result, noise(0.03, seed, 700, 5000, [](double t) { return strike(t, 0.0005, 0.025); }), 0, 1.6);
  Random random(seed);
  for (uint32_t i = 0; i < 9; ++i) {  // threads that break one by one
    mix(result, noise(0.02, seed * 17 + i, 500, 3200, [](double t) { return strike(t, 0.001, 0.016); }),
        0.03 + 0.018 * i + random.range(0, 0.01), random.range(0.3, 0.8));
  }
  mix(result, wetBlow(1.2, seed + 5), 0.05, 1.1);
  return driven(result, 1.3);
}

// A foot that is dragged along and then put down.
Wave shuffle(uint32_t seed) {
  Wave result = noise(0.26, seed, 300, Path{{0, 1400}, {0.2, 2600}, {0.26, 900}},
                      [](double t) { return std::pow(std::sin(PI * t / 0.26), 2) * 0.5; });
  mix(result, footstep(seed + 3), 0.2, 1.1);
  return result;
}

// Air between mandibles, with a tremble.
Wave hiss(double length, double high, uint32_t seed) {
  return noise(length, seed, high * 0.45, Path{{0, high * 0.7}, {length * 0.4, high}, {length, high * 0.6}},
               [=](double t) { return std::sin(PI * t / length) * (0.75 + 0.25 * std::sin(2 * PI * 31 * t)); });
}

// A small throat: thin, sharp and gone.
Wave screech(double length, double pitch, uint32_t seed) {
  const Path bend{{0, pitch}, {length * 0.3, pitch * 1.35}, {length, pitch * 0.7}};
  Tone throat, edge;
  Wave result = render(length, [&](double t) {
    const double shake = 1 + 0.03 * std::sin(2 * PI * 47 * t);
    return (throat.saw(bend.at(t) * shake) * 0.5 + edge.square(bend.at(t) * 1.51, 0.3) * 0.25) *
           std::pow(std::sin(PI * t / length), 0.6);
  });
  result = filtered(result, 900, 7000);
  mix(result, hiss(length, 6500, seed), 0, 0.5);
  return driven(result, 1.5);
}

Wave creatureDeath(uint32_t seed) {
  Wave result = screech(0.38, 820 + 90.0 * (seed % 2), seed);
  mix(result, wetBlow(0.7, seed + 2), 0.05, 0.9);
  return result;
}

Wave giantGroan(int kind) {
  const double low = kind == 1 ? 52 : 44;
  Wave result = voice(1.9,
                      {{{0, low}, {0.6, low * 1.25}, {1.9, low * 0.8}},
                       {{0, 0.2}, {0.7, 1.3}, {1.9, 0.3}},
                       {{0, 0}, {0.25, 0.9}, {1.3, 0.8}, {1.9, 0}},
                       0.9,
                       0.55,
                       1.5},
                      200 + static_cast<uint32_t>(kind));
  return withRoom(result, 0.7, 0.15, 0.3);
}

Wave giantDeath() {
  Wave result = voice(1.6,
                      {{{0, 88}, {0.25, 104}, {1.6, 34}},
                       {{0, 1.8}, {0.6, 1.3}, {1.6, 0.1}},
                       {{0, 0}, {0.03, 1}, {0.9, 0.8}, {1.6, 0}},
                       0.95,
                       0.7,
                       1.5},
                      210);
  mix(result, stomp(), 1.15, 1.2);
  return withRoom(driven(result, 1.3), 0.9, 0.18, 0.3);
}

// Something digs below.
Wave earth() {
  Random random(220);
  Wave result = noise(0.8, 221, 40, Path{{0, 200}, {0.35, 520}, {0.8, 160}},
                      [](double t) { return std::pow(std::sin(PI * t / 0.8), 0.7) * 2.5; });
  for (uint32_t i = 0; i < 26; ++i) {
    mix(result, noise(0.025, 222 + i, 500, 3800, [](double t) { return strike(t, 0.001, 0.02); }),
        0.12 + random.range(0, 0.6), random.range(0.1, 0.45));
  }
  return result;
}

Wave laugh() {  // six breaths, each lower than the last
  Wave result;
  for (int i = 0; i < 6; ++i) {
    const double pitch = 330 - 24 * i;
    mix(result,
        voice(0.17,
              {{{0, pitch * 1.15}, {0.17, pitch * 0.85}},
               {{0, 1.7}, {0.17, 1.1}},
               {{0, 0}, {0.02, 1}, {0.17, 0}},
               0.55,
               0.45,
               0.82},
              230 + static_cast<uint32_t>(i)),
        0.16 * i, 1 - 0.09 * i);
  }
  return withRoom(result, 1.2, 0.3, 0.5);
}

Wave scream() {
  Wave result = voice(1.1,
                      {{{0, 380}, {0.2, 620}, {0.9, 560}, {1.1, 300}},
                       {{0, 1.2}, {0.2, 2}, {1.1, 1.6}},
                       {{0, 0}, {0.05, 1}, {0.9, 0.9}, {1.1, 0}},
                       0.8,
                       0.6,
                       0.9},
                      240);
  mix(result, hiss(1.0, 5200, 241), 0.05, 0.4);
  return withRoom(driven(result, 1.7), 0.9, 0.2, 0.6);
}

// A great bell under a roof of leather: the blow, the hum below it, and the marsh that answers.
Wave toll() {
  Wave result = struck(98, {0.5, 1, 1.19, 1.5, 2, 2.51, 3.01, 4.1, 5.4}, 3.4, 0.002);
  mix(result, struck(98.9, {0.5, 1, 2}, 3.4, 0.002), 0, 0.5);                   // beats against the first
  mix(result, struck(392, {1, 1.19, 1.5, 2, 2.51, 3.01}, 2.2, 0.002), 0, 0.9);  // what a phone's speaker has of it
  mix(result, noise(0.05, 294, 300, 2600, [](double t) { return strike(t, 0.0008, 0.04); }), 0, 0.8);
  return withRoom(result, 1.8, 0.3, 0.35);
}

// What she draws together above her lamp before it flies.
Wave spell() {
  const Path rise{{0, 180}, {0.7, 620}, {0.9, 540}};
  Tone low, high;
  Wave result = render(0.9, [&](double t) {
    const double shake = 1 + 0.02 * std::sin(2 * PI * 9 * t);
    return (low.sine(rise.at(t) * shake) + 0.5 * high.sine(rise.at(t) * 2.76)) * std::pow(std::sin(PI * t / 0.9), 1.5);
  });
  mix(result,
      noise(0.9, 295, Path{{0, 600}, {0.9, 2600}}, Path{{0, 1800}, {0.9, 7000}},
            [](double t) { return std::pow(t / 0.9, 2) * (t < 0.85 ? 1 : (0.9 - t) / 0.05); }),
      0, 0.7);
  return withRoom(result, 0.9, 0.25, 0.6);
}

Wave caw(uint32_t seed) {
  return voice(0.3,
               {{{0, 420}, {0.08, 510}, {0.3, 380}},
                {{0, 1}, {0.1, 2}, {0.3, 1.5}},
                {{0, 0}, {0.02, 1}, {0.2, 0.8}, {0.3, 0}},
                1,
                0.7,
                0.6},
               seed);
}

Wave flap(uint32_t seed) {
  return noise(0.16, seed, 120, Path{{0, 500}, {0.07, 1500}, {0.16, 300}},
               [](double t) { return std::pow(std::sin(PI * t / 0.16), 2); });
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
    recipes["creatures/fall" + number] = one([=] { return fall(190 + 3 * static_cast<uint32_t>(i)); }, -19);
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
  for (uint32_t i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["creatures/torn" + number] = one([=] { return torn(250 + i); }, -17);
    recipes["creatures/squeal" + number] = one([=] { return creatureDeath(260 + i); }, -19);
    recipes["creatures/screech" + number] =
        one([=] { return screech(0.22 + 0.06 * i, 1250 - 180.0 * i, 265 + i); }, -23);
    recipes["creatures/hiss" + number] = one([=] { return hiss(0.45 + 0.2 * i, 5600 - 700.0 * i, 270 + i); }, -25);
    recipes["creatures/giant" + number] = one([=] { return giantGroan(static_cast<int>(i)); }, -18);
    recipes["creatures/caw" + number] = one([=] { return caw(280 + i); }, -22);
  }
  for (uint32_t i = 1; i <= 3; ++i) {
    recipes["creatures/shuffle" + std::to_string(i)] = one([=] { return shuffle(290 + i * 5); }, -30);
  }
  recipes["creatures/giantdeath"] = one(giantDeath, -14);
  recipes["creatures/crowd"] = one(crowd, -15);
  recipes["creatures/earth"] = one(earth, -19);
  recipes["creatures/laugh"] = one(laugh, -16);
  recipes["creatures/scream"] = one(scream, -16);
  recipes["creatures/toll"] = one(toll, -14);
  recipes["creatures/spell"] = one(spell, -20);
  recipes["creatures/flap"] = one([] { return flap(285); }, -27);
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
