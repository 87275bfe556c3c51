#include "Instruments.h"
#include "Recipes.h"

using namespace synth;

namespace {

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

// The hub later in the evening: they dance a little, three steps to the bar. A minor.
Stereo camp() {
  constexpr int BARS = 32;
  Piece piece(112, BARS * 3);
  const int am[] = {45, 57, 60, 64}, f[] = {41, 57, 60, 65}, c[] = {48, 55, 60, 64}, g[] = {43, 55, 59, 62},
            dm[] = {50, 57, 62, 65}, e[] = {40, 56, 59, 64};
  const int* const chords[BARS] = {am, am, f, c, dm, am, e, e, am, am, f, c,  dm, e, am, am,
                                   c,  g,  f, c, dm, am, e, e, f,  g,  c, am, dm, e, am, am};
  Random random(14);
  uint32_t seed = 6000;
  for (int bar = 0; bar < BARS; ++bar) {
    const int* chord = chords[bar];
    const double at = bar * 3;
    piece.play(plucked(hertz(chord[0]), 1.8, 0.35, ++seed), at, 0.55, -0.2, 0.2);
    piece.play(bass(chord[0] - (chord[0] > 45 ? 12 : 0), piece.beat() * 2.6, 0.12), at, 0.34, 0, 0.05);
    for (const int beat : {1, 2}) {
      for (int i = 1; i < 4; ++i)
        piece.play(plucked(hertz(chord[i]), 1.1, 0.4, ++seed), at + beat + 0.015 * i + random.range(0, 0.01), 0.22,
                   -0.35 + 0.1 * i, 0.25);
    }
    if (bar >= 16) {
      for (int i = 1; i < 4; ++i)
        piece.play(pad(chord[i], piece.beat() * 3, 0.3, ++seed), at, 0.2, -0.6 + 0.3 * i, 0.35);
    }
    if (bar >= 8) piece.play(shaker(0.08, ++seed), at + 2, 0.05, 0.4, 0.1);
  }
  const struct {
    double beat;
    int midi;
  } song[] = {{24, 76}, {26, 77}, {27, 76}, {29, 72}, {30, 69}, {32, 72}, {33, 76}, {36, 74}, {38, 77}, {39, 76},
              {41, 74}, {42, 72}, {44, 71}, {45, 69}, {48, 79}, {50, 76}, {51, 74}, {53, 71}, {54, 72}, {56, 69},
              {57, 67}, {60, 69}, {62, 74}, {63, 72}, {65, 69}, {66, 71}, {69, 68}, {72, 72}, {74, 77}, {75, 74},
              {77, 79}, {78, 76}, {80, 72}, {81, 69}, {84, 74}, {86, 77}, {87, 76}, {88, 74}, {89, 71}, {90, 69}};
  for (const auto& each : song) piece.play(plucked(hertz(each.midi), 2.2, 0.55, ++seed), each.beat, 0.4, 0.3, 0.5);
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

// Another fight: on horseback, three, three and two. A minor, and a call that climbs.
Stereo hunt() {
  constexpr int BARS = 28;
  Piece piece(150, BARS * 4);
  Random random(19);
  uint32_t seed = 7000;
  const Wave drumKick = kick(), drumSnare = snare(), low = tom(84, 23), high = tom(128, 24);
  const int roots[] = {33, 33, 29, 31, 33, 33, 36, 35};  // A, F, G, A, C, E below
  for (int bar = 0; bar < BARS; ++bar) {
    const double at = bar * 4;
    const int root = roots[bar % 8] == 35 ? 28 : roots[bar % 8], fifth = root + 7;
    const int part = bar / 8;
    const bool isTurn = bar % 8 == 7;
    for (const double beat : {0.0, 0.75, 1.5, 2.0, 2.75, 3.5})
      piece.play(bass(beat == 1.5 || beat == 3.5 ? fifth : root, piece.beat() * 0.6, 0.7), at + beat, 0.5, 0, 0.04);
    for (const double beat : {0.0, 1.5, 2.75}) piece.play(drumKick, at + beat, 0.8, 0, 0.03);
    for (const double beat : {1.0, 3.0}) piece.play(drumSnare, at + beat, 0.32, 0.05, 0.18);
    for (int i = 0; i < 8; ++i)
      piece.play(shaker(i % 2 ? 0.05 : 0.09, ++seed), at + i * 0.5, 0.06 * random.range(0.8, 1.1), 0.3, 0.05);
    if (part > 0) {
      for (const double beat : {0.0, 0.75, 1.5, 2.0, 2.5, 3.0, 3.5}) {
        piece.play(stroke(root + 24, 0.13, ++seed), at + beat, 0.2, -0.45, 0.25);
        piece.play(stroke(fifth + 24, 0.13, ++seed), at + beat, 0.17, 0.45, 0.25);
      }
      piece.play(low, at + 0.75, 0.3, -0.3, 0.2);
      piece.play(high, at + 2.25, 0.28, 0.3, 0.2);
    }
    if (isTurn) {
      for (int i = 0; i < 8; ++i)
        piece.play(i % 3 ? low : high, at + 2 + i * 0.25, 0.24 + 0.05 * i, 0.4 - i * 0.1, 0.25);
    }
  }
  const struct {
    double beat, beats;
    int midi;
  } call[] = {{64, 2, 57}, {66, 1, 60}, {67, 1, 64},  {68, 4, 69},  {72, 2, 65},  {74, 2, 69}, {76, 3, 67},
              {79, 1, 62}, {80, 2, 64}, {82, 2, 60},  {84, 4, 57},  {88, 2, 64},  {90, 2, 67}, {92, 4, 68},
              {96, 3, 69}, {99, 1, 72}, {100, 4, 76}, {104, 2, 72}, {106, 2, 69}, {108, 4, 71}};
  for (const auto& each : call) {
    piece.play(horn(each.midi, each.beats * piece.beat() + 0.2), each.beat, 0.4, -0.15, 0.4);
    piece.play(horn(each.midi - 12, each.beats * piece.beat() + 0.2), each.beat, 0.3, 0.15, 0.3);
  }
  return piece.finish(1.4, 0.4);
}

// Between two waves, while the tune rests: drums that call him on. Without a note they suit every tune.
Stereo onward() {
  Piece piece(120, 5);
  const Wave low = tom(98, 31), high = tom(147, 32), rim = struck(760, {1, 2.4, 3.9}, 0.09), skin = snare();
  for (const double beat : {0.5, 1.0, 1.5, 2.5, 3.0, 3.5, 4.0, 4.5}) {
    piece.play(low, beat, 0.3 + 0.05 * beat, -0.2, 0.3);
    piece.play(skin, beat, 0.2 + 0.05 * beat, -0.1, 0.3);
  }
  for (const double beat : {1.25, 2.0, 3.25, 3.75, 4.25}) {
    piece.play(high, beat, 0.25 + 0.05 * beat, 0.3, 0.3);
    piece.play(rim, beat, 0.25, 0.3, 0.4);
  }
  return piece.finish(1.4, 0.4);
}

}  // namespace

void addMusic(Recipes& recipes) {  // they take turns
  recipes["music/hub"] = {hub, -20, true, 0.2f};
  recipes["music/camp"] = {camp, -20, true, 0.2f};
  recipes["music/fight"] = {fight, -19.5, true, 0.2f};
  recipes["music/hunt"] = {hunt, -19.5, true, 0.2f};
  recipes["music/onward"] = {onward, -19, true, 0.2f};
}
