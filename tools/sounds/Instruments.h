#pragma once

#include "Synth.h"

// What the music is played on.
namespace synth {

inline double hertz(int midi) { return 440 * std::pow(2, (midi - 69) / 12.0); }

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

Wave pad(int midi, double length, double brightness, uint32_t seed);  // a slow breath of strings
Wave bass(int midi, double length, double bite);
Wave stroke(int midi, double length, uint32_t seed);  // a bow that bites
Wave horn(int midi, double length);
Wave bell(int midi, double length);
Wave organ(int midi, double length);
Wave kick();
Wave tom(double pitch, uint32_t seed);
Wave snare();
Wave shaker(double length, uint32_t seed);

}  // namespace synth
