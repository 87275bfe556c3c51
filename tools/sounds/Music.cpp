#include "Recipes.h"

using namespace synth;

namespace {

double hertz(int midi) { return 440 * std::pow(2, (midi - 69) / 12.0); }

// Notes on a grid; what still rings at the end is heard at the beginning, so that the piece can repeat for ever.
class Piece {
 public:
  Piece(double beatsPerMinute, int beats) : beat_(60 / beatsPerMinute), length_(beat_ * beats) {}

  void play(const Wave& what, double beat, double gain, double pan = 0, double echo = 0.2) {
    dry_.add(what, beat * beat_, gain, pan);
    if (echo > 0) wet_.add(what, beat * beat_, gain * echo, pan);
  }
  double beat() const { return beat_; }

  Stereo finish(double roomLength, double brightness) {
    dry_.add(room(wet_, roomLength, brightness), 0, 1);
    const auto frames = static_cast<size_t>(length_ * RATE);
    for (Wave* side : {&dry_.left, &dry_.right}) {
      for (size_t i = frames; i < side->size(); ++i) (*side)[i % frames] += (*side)[i];
      side->resize(frames);
    }
    return std::move(dry_);
  }

 private:
  double beat_, length_;
  Stereo dry_, wet_;
};

// A slow breath of strings.
Wave pad(int midi, double length, double brightness, uint32_t seed) {
  Random random(seed);
  Tone tones[4] = {Tone(random.unit()), Tone(random.unit()), Tone(random.unit()), Tone(random.unit())};
  const double detune[] = {0.9955, 0.9987, 1.0016, 1.0049};
  Filter soft;
  return render(length + 1.2, [&](double t) {
    double sum = 0;
    for (int i = 0; i < 4; ++i) sum += tones[i].saw(hertz(midi) * detune[i]);
    const double swell = std::min(1.0, t / 0.9) * std::clamp((length + 1.2 - t) / 1.2, 0.0, 1.0);
    return soft(sum, 260 + brightness * 900 * swell + hertz(midi), 0.6).low * swell * 0.12;
  });
}

Wave bass(int midi, double length, double bite) {
  Tone body, string;
  Filter soft;
  return render(length, [&](double t) {
    const double in = body.sine(hertz(midi)) * 0.9 + string.saw(hertz(midi)) * 0.45;
    const double end = std::min(1.0, (length - t) / 0.03);
    return soft(in, 120 + bite * 1500 * std::exp(-t * 9), 0.9).low * strike(t, 0.004, length * 2.2) * end;
  });
}

Wave stroke(int midi, double length, uint32_t seed) {  // a bow that bites
  Random random(seed);
  Tone tones[3] = {Tone(random.unit()), Tone(random.unit()), Tone(random.unit())};
  const double detune[] = {0.996, 1, 1.0045};
  Filter tone;
  return render(length + 0.12, [&](double t) {
    double sum = random.noise() * 0.15;
    for (int i = 0; i < 3; ++i) sum += tones[i].saw(hertz(midi) * detune[i]);
    const double bow = std::min(1.0, t / 0.012) * std::min(1.0, (length + 0.12 - t) / 0.12);
    return tone(sum, 500 + 2600 * std::exp(-t * 14) + hertz(midi), 0.9).low * bow * 0.3;
  });
}

Wave horn(int midi, double length) {
  Tone a, b(0.4);
  Filter tone;
  return render(length, [&](double t) {
    const double shake = 1 + 0.004 * std::sin(2 * PI * 5.2 * t) * std::min(1.0, t);
    const double swell = std::min(1.0, t / 0.07) * std::clamp((length - t) / 0.25, 0.0, 1.0);
    return tone(a.saw(hertz(midi) * shake) + b.saw(hertz(midi) * 1.004), 300 + hertz(midi) * 2.2 * swell, 0.8).low *
           swell * 0.3;
  });
}

Wave kick() {
  Tone skin;
  const Path drop{{0, 170}, {0.035, 68}, {0.25, 44}};
  Wave result = render(0.3, [&](double t) { return std::tanh(1.8 * skin.sine(drop.at(t)) * strike(t, 0.0008, 0.26)); });
  mix(result, noise(0.01, 1, 1500, 6000, [](double t) { return strike(t, 0.0003, 0.006); }), 0, 0.3);
  return result;
}

Wave tom(double pitch, uint32_t seed) {
  Tone skin;
  const Path drop{{0, pitch * 1.5}, {0.07, pitch}};
  Wave result = render(0.45, [&](double t) { return skin.sine(drop.at(t)) * strike(t, 0.001, 0.4); });
  mix(result, noise(0.07, seed, 200, 2400, [](double t) { return strike(t, 0.0008, 0.05); }), 0, 0.5);
  return result;
}

Wave snare() {
  Tone skin;
  Wave result = render(0.12, [&](double t) { return skin.sine(190) * strike(t, 0.0008, 0.09) * 0.7; });
  mix(result, noise(0.22, 2, 700, 7500, [](double t) { return strike(t, 0.0008, 0.17); }), 0, 1.1);
  return result;
}

Wave shaker(double length, uint32_t seed) {
  return noise(length, seed, 4800, 11000, [=](double t) { return strike(t, 0.012, length); });
}

// The hub at dusk: a guitar at the fire, strings behind it. D minor, slow.
Stereo hub() {
  Piece piece(76, 64);
  struct Bar {
    int root;
    std::vector<int> notes;  // for the fingers, low to high
  };
  const Bar dm{38, {50, 57, 62, 65, 69}}, bb{34, {46, 58, 62, 65, 70}}, f{41, {53, 57, 60, 65, 69}},
      c{36, {48, 55, 60, 64, 67}}, gm{43, {43, 58, 62, 67, 70}}, a{33, {45, 57, 61, 64, 69}};
  const Bar bars[] = {dm, dm, bb, f, gm, dm, c, a, dm, f, bb, c, gm, bb, a, a};
  const int pattern[] = {0, 2, 3, 4, 1, 3, 2, 3};  // eighths
  Random random(4);
  uint32_t seed = 500;
  for (int bar = 0; bar < 16; ++bar) {
    const Bar& chord = bars[bar];
    const double at = bar * 4;
    for (int i = 0; i < 8; ++i) {
      if (i == 7 && bar % 4 == 3) continue;  // a breath at the end of each line
      const double late = random.range(0, 0.02), force = (i % 4 == 0 ? 0.62 : 0.42) * random.range(0.85, 1.1);
      piece.play(plucked(hertz(chord.notes[pattern[i]]), 2.2, 0.42 + 0.2 * force, ++seed), at + i * 0.5 + late, force,
                 -0.25 + 0.12 * pattern[i], 0.3);
    }
    piece.play(bass(chord.root, piece.beat() * 3.6, 0.15), at, 0.42, 0, 0.05);
    for (int i = 1; i <= 3; ++i) {
      piece.play(pad(chord.notes[i] + 12, piece.beat() * 4, 0.35, ++seed), at, 0.3,
                 i == 1   ? -0.6
                 : i == 2 ? 0.6
                          : 0,
                 0.35);
    }
    if (bar >= 8) {
      for (int i = 0; i < 4; ++i)
        piece.play(shaker(0.09, ++seed), at + i + 0.5, 0.05 * random.range(0.7, 1.1), 0.4, 0.1);
    }
  }
  // A second guitar sings in the second half.
  const struct {
    double beat;
    int midi;
  } song[] = {{32, 81},   {33.5, 79}, {34, 77}, {36, 76},   {37.5, 77}, {38, 72}, {40, 74},
              {41.5, 77}, {42, 82},   {44, 79}, {45.5, 76}, {46, 79},   {48, 82}, {49.5, 81},
              {50, 79},   {52, 77},   {54, 74}, {56, 76},   {57.5, 73}, {58, 69}, {60, 76}};
  for (const auto& each : song) {
    piece.play(plucked(hertz(each.midi), 2.6, 0.5, ++seed), each.beat, 0.42, 0.3, 0.55);
  }
  return piece.finish(2.6, 0.45);
}

// A fight: drums that don't let go, a bass on one note that the half tone above it gnaws at. E, fast.
Stereo fight() {
  Piece piece(138, 96);
  Random random(9);
  uint32_t seed = 900;
  const Wave drumKick = kick(), drumSnare = snare(), low = tom(78, 3), middle = tom(108, 4), high = tom(146, 5);
  for (int bar = 0; bar < 24; ++bar) {
    const double at = bar * 4;
    const int part = bar / 8;  // each section adds something
    const bool isTurn = bar % 8 == 7;
    const int root = bar % 8 == 4 || bar % 8 == 5 ? 29 : isTurn ? 31 : 28;  // E, F, G
    const int line[] = {0, 0, 12, 0, 0, 1, 0, 12};
    for (int i = 0; i < 8; ++i) {
      const double force = i % 2 ? 0.42 : 0.56;
      piece.play(bass(root + line[i], piece.beat() * 0.46, 0.75), at + i * 0.5, force, 0, 0.04);
      // Strings in short strokes, three, three and two.
      if (part == 0) continue;
      const bool isAccent = i == 0 || i == 3 || i == 6;
      const int chord[] = {root + 24, root + 31, root + 36};
      for (int k = 0; k < 3; ++k) {
        piece.play(stroke(chord[k] - (k == 1 && bar % 4 == 3 ? 1 : 0), isAccent ? 0.2 : 0.12, ++seed), at + i * 0.5,
                   isAccent ? 0.3 : 0.15, -0.5 + 0.5 * k, 0.25);
      }
    }
    for (double beat : {0.0, 1.75, 2.5}) piece.play(drumKick, at + beat, 0.85, 0, 0.03);
    for (double beat : {1.0, 3.0}) piece.play(drumSnare, at + beat, 0.34, 0.05, 0.18);
    for (int i = 0; i < 16; ++i) {
      const double force = (i % 4 == 2 ? 0.085 : 0.045) * random.range(0.8, 1.1);
      piece.play(shaker(i % 4 == 2 ? 0.11 : 0.05, ++seed), at + i * 0.25, force, i % 2 ? 0.35 : 0.2, 0.05);
    }
    if (part != 0 || isTurn) {
      const struct {
        double beat;
        const Wave* drum;
        double pan;
      } rolls[] = {{0.5, &low, -0.4}, {1.5, &middle, 0}, {2.25, &low, -0.4}, {2.75, &middle, 0}, {3.5, &high, 0.4}};
      for (const auto& roll : rolls) piece.play(*roll.drum, at + roll.beat, 0.32, roll.pan, 0.2);
    }
    if (isTurn) {
      for (int i = 0; i < 8; ++i) {
        piece.play(i < 3 ? high : i < 6 ? middle : low, at + 2 + i * 0.25, 0.25 + 0.05 * i, 0.5 - i * 0.14, 0.25);
      }
    }
  }
  // Horns over the last section: the half tone again.
  const struct {
    double beat, beats;
    int midi;
  } call[] = {{64, 3, 64}, {67, 1, 65}, {68, 4, 64}, {72, 3, 67}, {75, 1, 65}, {76, 4, 64},
              {80, 3, 65}, {83, 1, 67}, {84, 4, 69}, {88, 2, 67}, {90, 2, 65}, {92, 4, 59}};
  for (const auto& each : call) {
    piece.play(horn(each.midi, each.beats * piece.beat() + 0.2), each.beat, 0.42, -0.15, 0.4);
    piece.play(horn(each.midi - 12, each.beats * piece.beat() + 0.2), each.beat, 0.36, 0.15, 0.3);
  }
  return piece.finish(1.4, 0.4);
}

// Wind over dead grass, crickets, now and then a crow far off.
Stereo dusk() {
  constexpr double LENGTH = 36, OVER = 4;
  Stereo result;
  for (int side = 0; side < 2; ++side) {
    const auto seed = static_cast<uint32_t>(700 + side * 50);
    Random random(seed);
    Filter gust, body, whistle;
    Wave wind = render(LENGTH + OVER, [&](double t) {
      const double strength = 0.5 + 0.28 * std::sin(2 * PI * t / 9 + side) + 0.2 * std::sin(2 * PI * t / 4 + 2 * side);
      const double in = random.noise();
      const double flutter = 1 + 10 * gust(random.noise(), 1.5).low;
      return (body(in, 170 + 260 * strength, 0.7).low * 1.3 +
              whistle(random.noise(), 480 + 420 * strength, 5).band * 0.09) *
             (0.35 + strength) * std::max(0.2, flutter);
    });
    Tone wing(0.2 * side);
    const double pitch = side ? 4350 : 4020, rhythm = side ? 0.72 : 0.9;
    for (size_t i = 0; i < wind.size(); ++i) {
      const double t = static_cast<double>(i) / RATE, beat = std::fmod(t, rhythm);
      const double chirp = beat < 0.24 ? std::pow(std::sin(PI * std::fmod(beat, 0.04) / 0.04), 2.0) : 0;
      wind[i] +=
          static_cast<float>(wing.sine(pitch) * chirp * 0.012 * (0.6 + 0.4 * std::sin(2 * PI * t / 12 + 3 * side)));
    }
    (side ? result.right : result.left) = looped(wind, OVER);
  }
  Stereo crows;
  for (double at : {7.0, 7.5, 8.05, 21.4, 22.0}) {
    crows.add(voice(0.3,
                    {{{0, 430}, {0.08, 520}, {0.3, 390}},
                     {{0, 1.4}, {0.1, 1.9}, {0.3, 1.5}},
                     {{0, 0}, {0.03, 1}, {0.2, 0.8}, {0.3, 0}},
                     0.6,
                     0.8,
                     0.62},
                    static_cast<uint32_t>(at * 10)),
              at, 0.05, at < 10 ? -0.6 : 0.5);
  }
  result.add(room(crows, 2.5, 0.25), 0, 0.5);
  result.left.resize(static_cast<size_t>(LENGTH * RATE));
  result.right.resize(static_cast<size_t>(LENGTH * RATE));
  return result;
}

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

void addMusic(Recipes& recipes) {
  recipes["music/hub"] = {hub, -20, true, 0.2f, true};
  recipes["music/fight"] = {fight, -19.5, true, 0.2f, true};
  recipes["ambience/rain"] = {rain, -27, true, 0.0f, true};
  recipes["ambience/thunder"] = one(thunder, -17);
  recipes["ambience/dusk"] = {dusk, -28, true, 0.0f, true};
}
