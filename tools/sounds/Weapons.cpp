#include "Recipes.h"

using namespace synth;

namespace {

struct Shot {
  double weight = 1;  // how deep and long
  double crack = 1;   // the sharp front
  double brightness = 1;
  double tail = 0.5;
};

// A crack, a punch in the chest, hot gas, and the valley that answers.
Wave shot(Shot how, uint32_t seed) {
  Random random(seed);
  how.weight *= random.range(0.92, 1.08);  // no two shots are the same
  how.crack *= random.range(0.75, 1.25);
  how.tail *= random.range(0.85, 1.2);
  Wave result;
  mix(result, noise(0.02, seed, 900, 14000, [](double t) { return strike(t, 0.0002, 0.012); }), 0, 1.5 * how.crack);
  Tone punch;
  const Path drop{{0, 210 / how.weight}, {0.03, 105 / how.weight}, {0.2, 48 / how.weight}};
  mix(result,
      render(0.22 * how.weight,
             [&](double t) { return std::tanh(2.5 * punch.sine(drop.at(t)) * strike(t, 0.0008, 0.16 * how.weight)); }),
      0.0005, 1.1);
  const double wander = random.range(0.9, 1.1);
  const Path top{{0, 9000 * how.brightness * wander}, {0.05, 3800 * how.brightness}, {0.3, 700}};
  mix(result,
      noise(0.35 * how.weight, seed + 1, 160, top, [&](double t) { return strike(t, 0.0006, 0.2 * how.weight); }),
      0.0005, 2.1);
  result = driven(result, 1.6);
  return withRoom(result, how.tail, 0.3, 0.3);
}

// Steel on steel: partials that fit no scale, and the scrape between.
Wave clank(double hertz, double length, uint32_t seed, double scrape = 0.5) {
  Wave result = struck(hertz, {1, 2.32, 3.71, 5.43, 7.9}, length, 0.0003);
  for (float& each : result) each *= 0.35f;
  mix(result, noise(0.03, seed, 1200, 9000, [](double t) { return strike(t, 0.0005, 0.02); }), 0, scrape);
  return result;
}

Wave slide(double seconds, uint32_t seed, double from, double to) {
  return noise(seconds, seed, Path{{0, from}, {seconds, to}}, Path{{0, from * 2.5}, {seconds, to * 2.5}},
               [=](double t) { return std::sin(PI * t / seconds) * 0.5; });
}

Wave reload() {
  Wave result = clank(820, 0.09, 1);  // the catch
  mix(result, slide(0.12, 2, 1500, 2600), 0.05, 0.5);
  mix(result, clank(360, 0.14, 3, 0.9), 0.42, 1.3);  // the new clip goes home
  mix(result, noise(0.06, 4, 120, 900, [](double t) { return strike(t, 0.001, 0.05); }), 0.42, 1.2);
  mix(result, slide(0.1, 5, 1200, 3000), 0.66, 0.7);
  mix(result, clank(640, 0.1, 6, 0.9), 0.76, 1.1);  // the bolt, back and forth
  mix(result, clank(930, 0.12, 7, 1), 0.86, 1.2);
  return withRoom(result, 0.25, 0.12);
}

Wave swish(double seconds, double pitch, uint32_t seed) {
  const Path middle{{0, 350 * pitch}, {seconds * 0.45, 1900 * pitch}, {seconds, 500 * pitch}};
  Filter around;
  Random random(seed);
  return render(seconds, [&](double t) {
    const double part = t / seconds;
    return around(random.noise(), middle.at(t), 2.2).band * std::pow(std::sin(PI * std::pow(part, 0.7)), 2.0) * 0.8;
  });
}

// A blast: the front, the fire ball that rolls away, and what falls down.
Wave explosion(double size, uint32_t seed) {
  Random random(seed);
  Wave result = noise(0.04, seed, 300, 12000, [](double t) { return strike(t, 0.0003, 0.03); });
  Tone deep, deeper;
  const Path fall{{0, 130 / size}, {0.12, 62 / size}, {1.2, 28}};
  mix(result,
      render(1.3 * size,
             [&](double t) {
               const double hertz = fall.at(t);
               return std::tanh(3 * (deep.sine(hertz) + 0.5 * deeper.sine(hertz * 0.51)) *
                                strike(t, 0.002, 1.1 * size));
             }),
      0, 1.2);
  const Path fire{{0, 7000}, {0.08, 2600}, {0.5, 750}, {1.8 * size, 160}};
  Filter flicker;
  mix(result,
      noise(1.8 * size, seed + 1, 45, fire,
            [&](double t) { return strike(t, 0.003, 1.5 * size) * (1 + 2.5 * flicker(random.noise(), 24).low); }),
      0, 2.6);
  result = driven(result, 2.2);
  for (int i = 0; i < 16; ++i) {  // stones and splinters
    const double at = random.range(0.25, 1.3 * size);
    mix(result,
        noise(0.05, seed + 10 + static_cast<uint32_t>(i), random.range(500, 1800), random.range(2500, 6000),
              [](double t) { return strike(t, 0.001, 0.035); }),
        at, random.range(0.05, 0.2) * (1.6 - at));
  }
  return withRoom(result, 1.2, 0.25, 0.25);
}

Wave flame() {
  constexpr double LENGTH = 2.4;
  Random random(5);
  Filter lick, roar;
  Wave result = noise(LENGTH, 6, 90, 2600, [&](double) { return 0.55 + 3.5 * lick(random.noise(), 13).low; });
  mix(result, noise(LENGTH, 7, 35, 240, [&](double) { return 1.1 + 4 * roar(random.noise(), 7).low; }), 0, 1.5);
  return looped(result, 0.4);
}

Wave spark() {  // a hum that cracks
  Random random(67);
  Tone hum, edge;
  double strength = 0;
  const Wave result = render(1.1, [&](double) {
    if (random.unit() < 0.002) strength = random.range(0.4, 1);
    strength *= 0.996;
    const double buzz = edge.square(100, 0.2) * 0.35 + hum.sine(50) * 0.3;
    return random.noise() * strength + buzz * (0.3 + strength);
  });
  return looped(filtered(result, 180, 9000), 0.1);
}

// What is hit gives way: a low knock, and what flies off.
Wave earthHit(uint32_t seed) {
  Random random(seed);
  Wave result = noise(0.09, seed, 70, Path{{0, 1500}, {0.09, 260}}, [](double t) { return strike(t, 0.001, 0.08); });
  for (uint32_t i = 0; i < 6; ++i) {
    mix(result, noise(0.02, seed + 2 + i, 900, 4200, [](double t) { return strike(t, 0.001, 0.015); }),
        random.range(0.03, 0.16), random.range(0.08, 0.25));
  }
  return result;
}

Wave woodHit(uint32_t seed, double size = 1) {
  Wave result = struck((190 + 25 * (seed % 3)) / size, {1, 2.77, 4.3, 6.1}, 0.11 * size, 0.0006);
  mix(result, noise(0.05 * size, seed, 350, 5200, [=](double t) { return strike(t, 0.0005, 0.035 * size); }), 0, 1.1);
  return driven(result, 1.5);
}

Wave woodBreak() {
  Random random(81);
  Wave result = woodHit(82, 1.8);
  for (uint32_t i = 0; i < 9; ++i) {  // boards that fall on each other
    mix(result, woodHit(83 + i, random.range(0.5, 1.1)), random.range(0.04, 0.5), random.range(0.15, 0.6));
  }
  return result;
}

// A shell leaves a wide tube.
Wave tube(double hertz, double length, uint32_t seed) {
  Tone hollow, second;
  const Path fall{{0, hertz * 1.7}, {0.05, hertz}, {length, hertz * 0.8}};
  Wave result = render(length, [&](double t) {
    return std::tanh(2 * (hollow.sine(fall.at(t)) + 0.4 * second.sine(fall.at(t) * 2.76)) * strike(t, 0.002, length));
  });
  mix(result, noise(0.16, seed, 150, Path{{0, 5200}, {0.16, 600}}, [](double t) { return strike(t, 0.001, 0.13); }), 0,
      1.8);
  return result;
}

// Burning gas that pushes something away.
Wave jet(double length, uint32_t seed) {
  Random random(seed);
  Filter flicker;
  const Path low{{0, 500}, {0.1, 160}, {length, 420}}, high{{0, 7500}, {0.12, 3600}, {length, 900}};
  return noise(length, seed, low, high, [&](double t) {
    return (1 + 2 * flicker(random.noise(), 40).low) * std::min(t / 0.02, 1.0) * std::pow(1 - t / length, 1.4);
  });
}

// A whine that climbs until it is let go.
Wave charge(double length, double from, double to) {
  Tone whine, above, beat;
  const Path climb{{0, from}, {length, to}};
  return render(length, [&](double t) {
    const double hertz = climb.at(t), part = t / length;
    return (whine.saw(hertz) * 0.3 + above.sine(hertz * 2.01) * 0.4) * (0.7 + 0.3 * beat.sine(18 + 30 * part)) * part;
  });
}

// Electricity that finds its way at once.
Wave zap(double length, uint32_t seed) {
  Random random(seed);
  Tone buzz, ring;
  const Path fall{{0, 2400}, {0.04, 700}, {length, 90}};
  Wave result = render(length, [&](double t) {
    const double hertz = fall.at(t) * random.range(0.85, 1.15);
    return std::tanh(3 * (buzz.saw(hertz) + 0.5 * ring.sine(hertz * 3.1)) * strike(t, 0.0005, length));
  });
  mix(result, noise(0.05, seed + 1, 1500, 15000, [](double t) { return strike(t, 0.0002, 0.03); }), 0, 1.6);
  return result;
}

Wave saw() {  // a blade at full speed
  Tone motor, teeth, wobble;
  Wave result = render(1.3, [&](double) {
    const double speed = 1 + 0.015 * wobble.sine(100 / 13.0);
    return motor.saw(120 * speed) * 0.5 + teeth.square(840 * speed, 0.3) * 0.22;
  });
  mix(result, noise(1.3, 91, 1800, 7000, [](double) { return 0.35; }));
  return looped(filtered(result, 90, 8000), 0.15);
}

}  // namespace

void addWeapons(Recipes& recipes) {
  for (uint32_t i = 1; i <= 3; ++i) {
    const std::string number = std::to_string(i);
    recipes["weapons/rifle" + number] = one([=] { return shot({0.85, 1, 1.05, 0.9}, 10 + i); }, -15);
    recipes["weapons/pistol" + number] = one([=] { return shot({0.62, 0.9, 0.85, 0.7}, 20 + i); }, -16.5);
    recipes["weapons/swing" + number] = one([=] { return swish(0.26, 0.85 + 0.15 * i, 30 + i); }, -22);
  }
  for (uint32_t i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["weapons/shotgun" + number] = one(
        [=] {
          Wave result = shot({1.45, 1.1, 0.8, 1.2}, 40 + i);
          mix(result, clank(300, 0.12, 43, 0.9), 0.42, 0.22);
          mix(result, clank(420, 0.12, 44, 0.9), 0.55, 0.25);
          return result;
        },
        -13.5);
    recipes["weapons/explosion" + number] = one([=] { return explosion(0.85 + 0.25 * i, 50 + i); }, -12);
  }
  for (uint32_t i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["weapons/revolver" + number] = one([=] { return shot({1.2, 1.3, 0.75, 1.5}, 70 + i); }, -14);
    recipes["weapons/minigun" + number] = one([=] { return shot({0.5, 1.2, 1.25, 0.35}, 80 + i); }, -17);
    recipes["weapons/old_rifle" + number] = one(
        [=] {
          Wave result = shot({1.05, 1.3, 0.7, 0.9}, 75 + i);
          mix(result, clank(540, 0.07, 77, 0.9), 0.055, 0.35);  // its bolt is loose
          return result;
        },
        -14.5);
  }
  recipes["weapons/riot_gun"] = one(
      [] {
        Wave result = tube(128, 0.3, 90);
        mix(result, clank(380, 0.1, 91, 0.8), 0.4, 0.3);
        return withRoom(result, 0.6, 0.25);
      },
      -15);
  recipes["weapons/mortar"] = one(
      [] {
        Wave result = tube(82, 0.55, 92);
        mix(result, swish(0.7, 0.55, 93), 0.08, 0.5);
        return withRoom(result, 1, 0.3);
      },
      -14);
  recipes["weapons/bazooka"] = one(
      [] {
        Wave result = shot({1.1, 0.7, 0.6, 0.4}, 94);
        mix(result, jet(0.9, 95), 0.02, 2.4);
        return withRoom(result, 1, 0.25);
      },
      -13.5);
  recipes["weapons/saw_throw"] = one(
      [] {
        Wave result = struck(1150, {1, 1.51, 2.37, 3.9}, 0.6);
        for (float& each : result) each *= 0.35f;
        mix(result, swish(0.4, 1.2, 96), 0, 1.4);
        mix(result, clank(300, 0.1, 97, 1), 0, 0.9);
        return withRoom(result, 0.4, 0.2);
      },
      -17);
  recipes["weapons/saw"] = one(saw, -23);
  recipes["weapons/saw"].loops = true;
  recipes["weapons/rail_charge"] = one([] { return charge(0.4, 180, 2100); }, -21);
  recipes["weapons/rail_gun"] = one(
      [] {
        Wave result = zap(0.45, 98);
        mix(result, shot({0.9, 1.2, 1.2, 0.8}, 99), 0, 0.6);
        return withRoom(result, 1.1, 0.3);
      },
      -14);
  recipes["weapons/sun_charge"] = one([] { return charge(0.9, 55, 640); }, -19);
  recipes["weapons/sunbringer"] = one(
      [] {
        Wave result = tube(58, 0.9, 100);
        mix(result, zap(0.8, 101), 0, 0.5);
        mix(result, jet(1.1, 102), 0.02, 1.2);
        return withRoom(result, 1.4, 0.35);
      },
      -12.5);
  recipes["weapons/reload"] = one(reload, -20);
  recipes["weapons/pin"] = one(
      [] {
        Wave result = slide(0.07, 62, 2500, 5000);
        mix(result, struck(2780, {1, 1.52, 2.63, 3.9}, 0.45), 0.05, 0.4);
        return withRoom(result, 0.3, 0.1);
      },
      -23);
  recipes["weapons/reload_heavy"] = one(
      [] {
        Wave result = clank(300, 0.16, 110, 0.8);
        mix(result, slide(0.3, 111, 600, 1300), 0.1, 0.8);
        mix(result, clank(210, 0.25, 112, 1), 0.72, 1.5);
        mix(result, noise(0.1, 113, 70, 600, [](double t) { return strike(t, 0.001, 0.09); }), 0.72, 1.8);
        mix(result, clank(480, 0.14, 114, 1), 1.2, 1.2);
        return withRoom(result, 0.3, 0.15);
      },
      -19);
  recipes["weapons/throw"] = one([] { return swish(0.34, 0.7, 63); }, -20);
  recipes["weapons/bounce"] = one(
      [] {
        Wave result = clank(520, 0.12, 64, 0.6);
        mix(result, noise(0.06, 65, 80, 500, [](double t) { return strike(t, 0.001, 0.05); }), 0, 1.2);
        return result;
      },
      -21);
  for (uint32_t i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["weapons/earthhit" + number] = one([=] { return earthHit(70 + i); }, -24);
    recipes["weapons/woodhit" + number] = one([=] { return woodHit(76 + i); }, -21);
    recipes["weapons/metalhit" + number] =
        one([=] { return withRoom(clank(320 + 90 * i, 0.35, 65 + i, 1), 0.3, 0.15); }, -20);
    recipes["weapons/armourhit" + number] =
        one([=] { return withRoom(clank(640 + 130 * i, 0.2, 78 + i, 1.4), 0.2, 0.1); }, -20);
  }
  recipes["weapons/woodbreak"] = one(woodBreak, -17);
  recipes["weapons/flame"] = one(flame, -19);
  recipes["weapons/flame"].loops = true;
  recipes["weapons/spark"] = one(spark, -21);
  recipes["weapons/spark"].loops = true;
  recipes["weapons/change"] = one(
      [] {
        Wave result = slide(0.16, 68, 700, 1600);
        mix(result, clank(560, 0.1, 69, 0.7), 0.13, 0.9);
        return result;
      },
      -22);
}
