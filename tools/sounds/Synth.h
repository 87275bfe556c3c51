#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// The maker's box of tones, noises and filters from which all sounds of the game are built. Times are in seconds.
namespace synth {

constexpr double RATE = 44100, PI = 3.14159265358979;
using Wave = std::vector<float>;

class Random {  // the same every time, so that a sound only changes when its recipe does
 public:
  explicit Random(uint32_t seed) : state_(seed * 2654435761u + 1) {}
  double unit() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    return state_ / 4294967296.0;
  }
  double range(double from, double to) { return from + (to - from) * unit(); }
  double noise() { return unit() * 2 - 1; }

 private:
  uint32_t state_;
};

// A value that moves through points {time, value}, straight or, where both are above 0, by ratio.
class Path {
 public:
  struct Point {
    double time, value;
  };
  Path(double value) : points_{{0, value}} {}
  Path(std::initializer_list<Point> points) : points_(points) {}
  double at(double time) const;

 private:
  std::vector<Point> points_;
};

// Rises within `attack` and dies away: a thousandth is left after `length`.
inline double strike(double time, double attack, double length) {
  return time < attack ? time / attack : std::exp(-6.9 * (time - attack) / length);
}

class Tone {  // an oscillator without harsh edges
 public:
  explicit Tone(double phase = 0) : phase_(phase) {}
  double sine(double hertz) { return std::sin(2 * PI * step(hertz)); }
  double saw(double hertz);
  double square(double hertz, double width = 0.5);

 private:
  double step(double hertz) {
    const double now = phase_;
    phase_ += hertz / RATE;
    phase_ -= std::floor(phase_);
    return now;
  }
  double phase_;
};

class Filter {  // low, band and high from one state; `narrow` above 0.7 rings
 public:
  struct Bands {
    double low, band, high;
  };
  Bands operator()(double in, double hertz, double narrow = 0.7);

 private:
  double a_ = 0, b_ = 0;
};

Wave render(double seconds, const std::function<double(double time)>& sample);
void mix(Wave& into, const Wave& what, double at = 0, double gain = 1);  // grows when it must
Wave filtered(const Wave& in, const Path& low, const Path& high);        // keeps what lies between the two
Wave driven(const Wave& in, double drive);                               // warm distortion at an even level

Wave looped(const Wave& in, double over);  // its last `over` seconds run into its beginning

// Noise whose colour and strength move.
Wave noise(double seconds, uint32_t seed, const Path& low, const Path& high,
           const std::function<double(double)>& strength);
// A struck thing: partials at ratios of `hertz`, the higher the shorter.
Wave struck(double hertz, const std::vector<double>& ratios, double length, double attack = 0.0005);
// A plucked string.
Wave plucked(double hertz, double length, double brightness, uint32_t seed);
// A throat: a rough voice through the vowels that `open` (0 oo, 1 uh, 2 ah) passes.
struct Throat {
  Path pitch, open, strength;
  double growl = 0.5, breath = 0.2, size = 1;  // of the body: above 1 is larger
};
Wave voice(double seconds, const Throat& throat, uint32_t seed);

struct Stereo {
  Wave left, right;
  void add(const Wave& what, double at, double gain, double pan = 0);  // pan -1 to 1
  void add(const Stereo& what, double at, double gain);
};
// The room around a sound, without the sound itself.
Stereo room(const Wave& in, double length, double brightness);
Stereo room(const Stereo& in, double length, double brightness);
Wave withRoom(const Wave& in, double length, double amount, double brightness = 0.5);

}  // namespace synth
