// What is heard on the way through each act: quieter than a fight, so that the dead are heard, too.
#include "Instruments.h"
#include "Recipes.h"

using namespace synth;

namespace {

struct Note {
  double beat;
  int midi;
  double beats = 1;
};

// Air that moves, as long as the piece and without a seam.
void addWind(Piece& piece, int beats, double low, double high, double gain) {
  constexpr double OVER = 3;
  const double length = beats * piece.beat();
  for (const int side : {-1, 1}) {
    Random random(static_cast<uint32_t>(300 + side));
    Filter gust;
    const Wave air = noise(length + OVER, static_cast<uint32_t>(310 + side), low, high,
                           [&](double) { return std::max(0.15, 0.5 + 14 * gust(random.noise(), 0.5).low); });
    piece.play(looped(air, OVER), 0, gain, 0.8 * side, 0);
  }
}

// Chapel Road: a heart that beats, a guitar that keeps to itself, the chapel's bell behind the hills. D minor.
Stereo road() {
  Piece piece(84, 64);
  const int chords[][4] = {{38, 50, 57, 65}, {38, 50, 57, 62}, {34, 46, 58, 65}, {34, 46, 58, 62},
                           {31, 43, 58, 62}, {31, 43, 55, 62}, {33, 45, 57, 64}, {33, 45, 57, 61}};
  const int order[] = {0, 1, 2, 3, 4, 5, 6, 7, 0, 2, 4, 1, 6, 7, 0, 1};
  const Wave heart = tom(58, 11);
  Random random(12);
  uint32_t seed = 1200;
  for (int bar = 0; bar < 16; ++bar) {
    const int* chord = chords[order[bar]];
    const double at = bar * 4;
    for (const double beat : {0.0, 0.6, 2.0, 2.6})
      piece.play(heart, at + beat, beat == 0 || beat == 2 ? 0.42 : 0.26, 0, 0.1);
    piece.play(bass(chord[0], piece.beat() * 3.7, 0.1), at, 0.4, 0, 0.05);
    const int picked[] = {1, 2, 3, 2, 1, 3};
    const double beats[] = {0, 0.5, 1.5, 2, 2.5, 3.5};
    for (int i = 0; i < 6; ++i) {
      if (bar % 4 == 3 && i > 3) continue;
      piece.play(plucked(hertz(chord[picked[i]]), 2, 0.4, ++seed), at + beats[i] + random.range(0, 0.02),
                 0.34 * random.range(0.8, 1.1), -0.3 + 0.1 * i, 0.35);
    }
    if (bar >= 4) {
      for (int i = 2; i < 4; ++i)
        piece.play(pad(chord[i], piece.beat() * 4, 0.2, ++seed), at, 0.26, i == 2 ? -0.6 : 0.6, 0.3);
    }
  }
  for (const double beat : {0.0, 32.0}) piece.play(bell(62, 6), beat, 0.1, 0.5, 1.5);
  const Note song[] = {{32, 74}, {33.5, 77}, {34, 76}, {37, 74}, {38, 70}, {41.5, 69},
                       {42, 70}, {45, 74},   {48, 76}, {50, 73}, {52, 69}, {56, 74}};
  for (const Note& each : song) piece.play(plucked(hertz(each.midi), 2.4, 0.5, ++seed), each.beat, 0.3, 0.3, 0.7);
  return piece.finish(2.8, 0.35);
}

// Bell Marsh: frogs, drops, and a bell that lies under water. G, with the half tone above it.
Stereo marsh() {
  constexpr int BEATS = 48;
  Piece piece(69, BEATS);
  Random random(21);
  uint32_t seed = 2100;
  const int roots[] = {31, 31, 32, 31, 29, 31, 31, 34, 32, 31, 29, 31};
  const Wave low = tom(66, 13), deep = tom(50, 14);
  for (int bar = 0; bar < 12; ++bar) {
    const double at = bar * 4;
    piece.play(bass(roots[bar], piece.beat() * 3.9, 0.05), at, 0.28, 0, 0.1);
    piece.play(pad(roots[bar] + 24, piece.beat() * 4, 0.6, ++seed), at, 0.34, -0.5, 0.4);
    piece.play(pad(roots[bar] + 31, piece.beat() * 4, 0.6, ++seed), at, 0.26, 0.5, 0.4);
    piece.play(deep, at, 0.4, -0.1, 0.3);
    for (const double beat : {1.5, 2.75}) piece.play(low, at + beat, 0.2, 0.2, 0.4);
    const int drops[] = {67, 70, 72, 74, 79, 82};
    for (int i = 0; i < 3; ++i) {
      piece.play(plucked(hertz(drops[static_cast<int>(random.range(0, 5.99))]), 0.9, 0.3, ++seed),
                 at + 0.5 * static_cast<int>(random.range(0, 7.99)), 0.5, random.range(-0.8, 0.8), 1);
    }
  }
  for (const double beat : {0.0, 16.0, 36.0}) {
    piece.play(bell(43, 7), beat, 0.2, -0.2, 0.9);
    piece.play(bell(55, 5), beat + 2, 0.07, 0.3, 1);
  }
  // Somebody hums it from the reeds.
  const Note hum[] = {{8, 63, 2},  {10, 60, 2}, {12, 62, 3},   {15, 60, 1},     {16, 60, 3},
                      {19, 58, 1}, {20, 55, 4}, {32, 63, 1.5}, {33.5, 65, 0.5}, {34, 63, 2},
                      {36, 62, 2}, {38, 58, 2}, {40, 60, 2},   {42, 53, 2},     {44, 55, 4}};
  for (const Note& each : hum) piece.play(horn(each.midi, each.beats * piece.beat() + 0.3), each.beat, 0.22, 0.35, 0.9);
  for (int i = 0; i < 22; ++i) {
    const double pitch = random.range(150, 230), length = random.range(0.16, 0.3);
    Tone throat;
    Filter mouth;
    const Wave frog = render(length, [&](double t) {
      const double croak = std::pow(std::abs(std::sin(PI * 31 * t)), 3);
      return mouth(throat.saw(pitch), 620, 3).band * croak * std::sin(PI * t / length);
    });
    piece.play(frog, random.range(0, BEATS - 1), 0.1, random.range(-0.9, 0.9), 0.6);
  }
  return piece.finish(3.4, 0.25);
}

// Ember Yard: wheels on rails, iron on iron, a whistle far down the line. E minor.
Stereo yard() {
  Piece piece(116, 80);
  Random random(31);
  uint32_t seed = 3100;
  const int roots[] = {28, 28, 31, 28, 28, 28, 33, 35, 28, 28, 31, 33, 36, 35, 33, 31, 28, 28, 35, 35};
  const Wave beam = struck(392, {1, 2.76, 5.4, 8.9}, 0.5), plate = struck(277, {1, 1.58, 2.24, 3.6}, 0.35),
             boiler = kick();
  for (int bar = 0; bar < 20; ++bar) {
    const double at = bar * 4;
    const bool isBright = roots[bar] == 31 || roots[bar] == 36;  // G and C have the larger third
    const int line[] = {0, 0, 7, 0, isBright ? 4 : 3, 0, 7, isBright ? 11 : 10};
    for (int i = 0; i < 8; ++i)
      piece.play(bass(roots[bar] + line[i], piece.beat() * 0.42, 0.4), at + i * 0.5, i % 4 ? 0.3 : 0.42, 0, 0.05);
    for (int i = 0; i < 16; ++i) {  // da-dum, da-dum
      const int step = i % 8;
      if (step != 0 && step != 1 && step != 4 && step != 5) continue;
      piece.play(shaker(0.07, ++seed), at + i * 0.25, (step % 4 ? 0.1 : 0.06) * random.range(0.85, 1.1),
                 i < 8 ? -0.3 : 0.3, 0.1);
    }
    for (const double beat : {0.0, 2.0}) piece.play(boiler, at + beat, 0.42, 0, 0.1);
    piece.play(beam, at + 1.5, 0.1, 0.55, 0.5);
    if (bar % 2) piece.play(plate, at + 3.5, 0.12, -0.55, 0.5);
    if (bar >= 8) {
      for (const double beat : {0.0, 1.5, 3.0}) {
        piece.play(stroke(roots[bar] + 24, 0.16, ++seed), at + beat, 0.2, -0.4, 0.3);
        piece.play(stroke(roots[bar] + 31, 0.16, ++seed), at + beat, 0.17, 0.4, 0.3);
      }
    }
  }
  for (const double beat : {28.0, 60.0}) {
    for (const int midi : {69, 72, 75}) piece.play(horn(midi, 2.2), beat, 0.07, 0.6, 1.6);
  }
  return piece.finish(1.8, 0.4);
}

// Moon Pass: wind, ice, and somebody who calls and gets no answer. B minor, open and wide.
Stereo pass() {
  constexpr int BEATS = 56;
  Piece piece(72, BEATS);
  addWind(piece, BEATS, 260, 900, 0.16);
  const int chords[][3] = {{35, 54, 62}, {31, 55, 62}, {38, 57, 62}, {33, 57, 64}, {40, 55, 64},
                           {31, 55, 59}, {35, 54, 59}, {35, 54, 66}, {31, 55, 67}, {38, 57, 66},
                           {40, 55, 67}, {42, 54, 61}, {42, 54, 58}, {35, 54, 59}};
  const Wave deep = tom(46, 15), skin = tom(72, 16);
  Random random(41);
  uint32_t seed = 4100;
  for (int bar = 0; bar < 14; ++bar) {
    const double at = bar * 4;
    piece.play(bass(chords[bar][0], piece.beat() * 3.8, 0.06), at, 0.4, 0, 0.1);
    for (int i = 1; i < 3; ++i)
      piece.play(pad(chords[bar][i], piece.beat() * 4, 0.25, ++seed), at, 0.3, i == 1 ? -0.7 : 0.7, 0.45);
    piece.play(deep, at, 0.5, 0, 0.4);
    if (bar % 2) {
      for (const double beat : {2.5, 3.0, 3.5}) piece.play(skin, at + beat, 0.12 + 0.04 * beat, 0.2, 0.4);
    }
    for (int i = 0; i < 3; ++i) {
      piece.play(struck(hertz(chords[bar][1 + i % 2] + 24), {1, 2.76, 5.4}, 1.6),
                 at + 0.5 + i + 0.5 * static_cast<int>(random.range(0, 1.99)), 0.05, random.range(-0.7, 0.7), 1.2);
    }
  }
  const Note call[] = {{16, 66, 3}, {19, 64, 1}, {20, 62, 4}, {28, 66, 2}, {30, 69, 2}, {32, 71, 4},
                       {36, 69, 2}, {38, 66, 2}, {40, 67, 3}, {43, 66, 1}, {44, 61, 4}};
  for (const Note& each : call)
    piece.play(horn(each.midi, each.beats * piece.beat() + 0.3), each.beat, 0.24, -0.2, 0.9);
  return piece.finish(3.6, 0.4);
}

// Witch Castle: a march through the halls, an organ, and fingers that run over strings. C minor.
Stereo castle() {
  Piece piece(96, 64);
  const int chords[][4] = {{36, 60, 63, 67}, {32, 60, 63, 68}, {29, 60, 65, 68}, {31, 59, 62, 67},
                           {36, 60, 63, 67}, {39, 58, 63, 67}, {37, 61, 65, 68}, {31, 59, 65, 67}};
  const Wave boom = kick(), low = tom(64, 17), roll = snare();
  uint32_t seed = 5100;
  for (int bar = 0; bar < 16; ++bar) {
    const int* chord = chords[bar % 8];
    const double at = bar * 4;
    piece.play(bass(chord[0], piece.beat() * 1.9, 0.3), at, 0.42, 0, 0.1);
    piece.play(bass(chord[0] + 7, piece.beat() * 1.9, 0.2), at + 2, 0.34, 0, 0.1);
    for (int i = 1; i < 4; ++i) {
      piece.play(pad(chord[i], piece.beat() * 4, 0.6, ++seed), at, 0.26, -0.6 + 0.3 * i, 0.5);
      if (bar >= 8) piece.play(horn(chord[i], piece.beat() * 3.9), at, 0.07, 0.6 - 0.3 * i, 0.8);
    }
    piece.play(boom, at, 0.5, 0, 0.2);
    piece.play(low, at + 2, 0.36, 0.1, 0.3);
    for (const double beat : {1.0, 3.0, 3.25, 3.5, 3.75})
      piece.play(roll, at + beat, beat == 1 ? 0.12 : 0.05 + 0.02 * (beat - 3), -0.15, 0.4);
    if (bar % 4 == 0) piece.play(bell(48, 6), at, 0.14, 0.3, 1);
    const int run[] = {1, 2, 3, 2, 1, 3, 2, 3};
    for (int i = 0; i < 8; ++i) {
      const int up = bar >= 8 && i % 4 == 3 ? 24 : 12;
      piece.play(plucked(hertz(chord[run[i]] + up), 0.7, 0.85, ++seed), at + i * 0.5, i % 4 ? 0.3 : 0.4, 0.5 - 0.12 * i,
                 0.5);
    }
  }
  // The organ's right hand, once the horns are there.
  const Note song[] = {{32, 72},        {33, 75},    {34, 79, 2}, {36, 80, 2}, {38, 79},    {39, 75},
                       {40, 77, 2},     {42, 80},    {43, 77},    {44, 79, 3}, {47, 74},    {48, 75, 1.5},
                       {49.5, 74, 0.5}, {50, 72, 2}, {52, 82, 2}, {54, 79, 2}, {56, 80, 2}, {58, 77},
                       {59, 73},        {60, 74},    {61, 77},    {62, 71, 2}};
  for (const Note& each : song)
    piece.play(organ(each.midi, each.beats * piece.beat() + 0.1), each.beat, 0.26, -0.1, 0.8);
  return piece.finish(3.2, 0.35);
}

}  // namespace

void addActs(Recipes& recipes) {
  const std::pair<const char*, Stereo (*)()> acts[] = {
      {"road", road}, {"marsh", marsh}, {"yard", yard}, {"pass", pass}, {"castle", castle}};
  for (const auto& [name, make] : acts) recipes[std::string("music/") + name] = {make, -21.5, true, 0.15f, true};
}
