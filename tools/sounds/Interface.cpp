#include "Recipes.h"

using namespace synth;

namespace {

// Everything in the menus is tuned to the music: notes of D minor, counted in half tones from D4.
double note(double halfTones) { return 293.66 * std::pow(2, halfTones / 12); }

Wave wood(double hertz, double length = 0.12) {  // a muted bar
  Wave result = struck(hertz, {1, 3.93, 9.2}, length, 0.0008);
  mix(result, noise(0.012, 3, 400, 4000, [](double t) { return strike(t, 0.0005, 0.009); }), 0, 0.35);
  return result;
}

Wave bell(double hertz, double length = 0.9) { return struck(hertz, {1, 2.004, 2.99, 4.17, 5.43}, length, 0.001); }

Wave coin(double hertz, uint32_t seed) {
  Wave result = struck(hertz, {1, 1.483, 2.36, 3.12}, 0.3, 0.0003);
  mix(result, struck(hertz * 1.335, {1, 1.51, 2.41}, 0.42, 0.0003), 0.055, 0.9);
  mix(result, noise(0.01, seed, 3000, 12000, [](double t) { return strike(t, 0.0003, 0.008); }), 0, 0.5);
  return result;
}

Wave air(double seconds, double from, double to, uint32_t seed) {
  const Path middle{{0, from}, {seconds, to}};
  Filter around;
  Random random(seed);
  return render(seconds, [&](double t) {
    return around(random.noise(), middle.at(t), 1.3).band * std::pow(std::sin(PI * t / seconds), 1.5);
  });
}

// Notes one after the other, each ringing on.
Wave run(const std::vector<double>& halfTones, double gap, double length, double octave = 12) {
  Wave result;
  for (size_t i = 0; i < halfTones.size(); ++i) {
    mix(result, bell(note(halfTones[i] + octave), length), gap * static_cast<double>(i), 0.5);
  }
  return result;
}

Wave chord(const std::vector<double>& halfTones, double length, double brightness) {
  Wave result;
  for (size_t i = 0; i < halfTones.size(); ++i) {
    const auto seed = static_cast<uint32_t>(300 + i);
    mix(result, plucked(note(halfTones[i]), length, brightness, seed), 0.018 * static_cast<double>(i), 0.7);
  }
  return result;
}

Wave creak(double seconds) {  // a lid that sticks and gives
  Random random(8);
  Filter a, b, c;
  double next = 0;
  return render(seconds, [&](double t) {
    double push = 0;
    if (t >= next) {
      push = random.range(6, 12);
      next = t + 1 / (38 + 75 * t / seconds + random.range(-8, 8));
    }
    return (a(push, 410, 9).band + b(push, 890, 12).band * 0.8 + c(push, 1730, 14).band * 0.4) *
           std::sin(PI * t / seconds);
  });
}

Wave brass(double hertz, double length) {
  Tone a, b(0.4), c(0.7);
  Filter tone;
  return render(length, [&](double t) {
    const double in = a.saw(hertz * 0.996) + b.saw(hertz * 1.004) + c.saw(hertz * 0.5) * 0.5;
    const double swell = std::min(1.0, t / 0.05) * std::min(1.0, (length - t) / 0.18);
    return tone(in, hertz * (1.5 + 4 * swell * std::exp(-t * 1.2)), 0.8).low * swell * 0.3;
  });
}

Wave drum(double hertz, double length, uint32_t seed) {
  Tone skin;
  const Path drop{{0, hertz * 1.8}, {0.06, hertz}};
  Wave result = render(length, [&](double t) { return skin.sine(drop.at(t)) * strike(t, 0.001, length); });
  mix(result, noise(0.08, seed, 150, 2200, [](double t) { return strike(t, 0.0008, 0.05); }), 0, 0.5);
  return result;
}

Wave won() {  // up into the light: D minor, B flat, C, D major
  Wave result;
  mix(result, drum(82, 0.5, 20), 0, 1);
  mix(result, drum(82, 0.5, 21), 0.36, 0.7);
  mix(result, drum(82, 0.5, 22), 0.48, 0.8);
  mix(result, drum(73, 0.9, 23), 0.96, 1.2);
  const struct {
    double at, length;
    std::vector<double> notes;
  } steps[] = {
      {0, 0.34, {-12, 0, 7}}, {0.36, 0.11, {-12, 3, 10}}, {0.48, 0.44, {-14, 5, 10}}, {0.96, 1.7, {-12, 4, 7, 12}}};
  for (const auto& step : steps) {
    for (double each : step.notes) mix(result, brass(note(each), step.length), step.at, 0.8);
  }
  mix(result, chord({0, 4, 7, 12, 16}, 2, 0.75), 0.96, 0.6);
  mix(result, run({12, 16, 19, 24}, 0.07, 1.2), 1.02, 0.25);
  return withRoom(result, 1.6, 0.22, 0.5);
}

Wave lost() {  // down and out
  Wave result;
  const double line[] = {3, 2, -2, -5};
  for (int i = 0; i < 4; ++i) {
    mix(result, plucked(note(line[i]), 1.6, 0.35, 330 + static_cast<uint32_t>(i)), 0.42 * i, 0.9);
    mix(result, plucked(note(line[i] - 12), 1.6, 0.25, 340 + static_cast<uint32_t>(i)), 0.42 * i, 0.6);
    mix(result, plucked(note(line[i] + 12), 1.2, 0.6, 350 + static_cast<uint32_t>(i)), 0.42 * i, 0.8);  // for phones
  }
  mix(result, struck(note(-24), {1, 2.01, 2.74, 4.1}, 2.6, 0.004), 1.26, 0.9);
  mix(result, brass(note(-17), 1.5), 1.26, 0.4);
  mix(result, brass(note(-14), 1.5), 1.26, 0.35);
  return withRoom(result, 2, 0.3, 0.3);
}

}  // namespace

void addInterface(Recipes& recipes) {
  recipes["interface/click"] = one([] { return wood(note(10)); }, -23);
  recipes["interface/tab"] = one([] { return wood(note(15), 0.09); }, -25);
  recipes["interface/error"] = one(
      [] {
        Wave result = wood(note(8), 0.16);
        mix(result, wood(note(2), 0.22), 0.11, 1.1);
        return driven(result, 2);
      },
      -22);
  recipes["interface/open"] = one(
      [] {
        Wave result = air(0.2, 350, 1700, 11);
        mix(result, wood(note(0), 0.2), 0.07, 0.4);
        mix(result, wood(note(7), 0.24), 0.13, 0.5);
        return result;
      },
      -23);
  recipes["interface/close"] = one(
      [] {
        Wave result = air(0.18, 1500, 320, 12);
        mix(result, wood(note(7), 0.16), 0.02, 0.4);
        mix(result, wood(note(0), 0.2), 0.08, 0.5);
        return result;
      },
      -24);
  recipes["interface/tick"] = one([] { return wood(note(24), 0.035); }, -28);
  for (uint32_t i = 1; i <= 2; ++i) {
    const std::string number = std::to_string(i);
    recipes["interface/letter" + number] = one(
        [=] {
          Wave result = wood(note(5 + 2 * i), 0.05);
          mix(result, noise(0.02, 13 + i, 900, 5000, [](double t) { return strike(t, 0.0004, 0.014); }), 0.004, 0.9);
          return result;
        },
        -24);
  }
  for (uint32_t i = 1; i <= 3; ++i) {
    recipes["rewards/coin" + std::to_string(i)] = one([=] { return coin(1760 * std::pow(1.06, i), 14 + i); }, -23);
  }
  recipes["rewards/crystal"] = one([] { return withRoom(run({12, 19, 24, 31}, 0.045, 0.7), 0.8, 0.2, 0.9); }, -22);
  recipes["rewards/token"] = one([] { return coin(1180, 18); }, -22);
  recipes["rewards/experience"] = one([] { return withRoom(run({0, 5, 12}, 0.06, 0.5), 0.5, 0.15, 0.7); }, -23);
  recipes["rewards/star"] = one(
      [] {
        Wave result = drum(150, 0.2, 24);
        mix(result, run({0, 7, 12, 19}, 0.03, 1.0), 0.01, 0.7);
        return withRoom(result, 1, 0.2, 0.8);
      },
      -19);
  recipes["rewards/chestdrop"] = one(
      [] {
        Wave result = drum(70, 0.3, 25);
        mix(result, wood(note(0), 0.2), 0, 0.9);
        for (int i = 0; i < 4; ++i) {
          mix(result, struck(900 + 330 * i, {1, 2.3, 3.7}, 0.12, 0.0003), 0.03 + 0.045 * i, 0.4);
        }
        return withRoom(result, 0.4, 0.15);
      },
      -18);
  recipes["rewards/chestopen"] = one(
      [] {
        Wave result = creak(0.5);
        mix(result, drum(95, 0.25, 26), 0.5, 0.7);
        mix(result, chord({0, 5, 9, 12, 17}, 1.6, 0.85), 0.52, 0.6);
        mix(result, run({12, 17, 21, 24, 29}, 0.06, 1.1), 0.55, 0.35);
        return withRoom(result, 1.4, 0.25, 0.8);
      },
      -18);
  recipes["rewards/card"] = one(
      [] {
        Wave result = air(0.16, 900, 3800, 27);
        mix(result, chord({5, 12, 17}, 1, 0.9), 0.09, 0.7);
        mix(result, bell(note(29), 0.8), 0.12, 0.35);
        return withRoom(result, 0.8, 0.2, 0.8);
      },
      -20);
  recipes["rewards/legendary"] = one(
      [] {
        Wave result = air(0.5, 300, 4200, 28);
        mix(result, drum(73, 0.9, 29), 0.45, 1);
        for (double each : {-12.0, 0.0, 4.0, 7.0}) mix(result, brass(note(each), 1.3), 0.45, 0.5);
        mix(result, run({12, 16, 19, 24, 28, 31}, 0.07, 1.3), 0.5, 0.4);
        return withRoom(result, 1.8, 0.3, 0.8);
      },
      -16);
  recipes["rewards/upgrade"] = one(
      [] {
        Wave result = air(0.35, 250, 2600, 30);
        mix(result, struck(620, {1, 2.32, 3.71, 5.43}, 0.4, 0.0003), 0.3, 0.4);
        mix(result, chord({0, 7, 12, 16}, 1.2, 0.85), 0.32, 0.8);
        return withRoom(result, 1, 0.2, 0.7);
      },
      -18);
  recipes["rewards/unlock"] = one(
      [] {
        Wave result = struck(720, {1, 2.32, 3.71, 5.43}, 0.12, 0.0003);
        mix(result, struck(510, {1, 2.32, 3.71, 5.43}, 0.2, 0.0003), 0.1, 1);
        mix(result, chord({0, 7, 12}, 1, 0.8), 0.18, 0.7);
        return withRoom(result, 0.8, 0.2, 0.7);
      },
      -19);
  recipes["level/won"] = one(won, -15);
  recipes["level/lost"] = one(lost, -17);
  recipes["level/wave"] = one(
      [] {  // a horn over the hill
        Wave result;
        for (double each : {-17.0, -12.0, -5.0, 7.0}) {  // the last one is what a phone can play
          mix(result, brass(note(each), 1.1), 0, 0.8);
          mix(result, brass(note(each + 1), 1.3), 1.05, 0.8);
        }
        return withRoom(driven(result, 1.5), 2, 0.4, 0.3);
      },
      -18);
  recipes["level/go"] = one([] { return withRoom(run({0, 7}, 0.12, 0.6, 0), 0.6, 0.2, 0.6); }, -21);
}
