#include "Instruments.h"

#include <algorithm>

namespace synth {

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

Wave stroke(int midi, double length, uint32_t seed) {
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

Wave organ(int midi, double length) {
  Tone pipes[5];
  const double ratios[] = {0.5, 1, 2, 3, 4}, strength[] = {0.35, 0.6, 0.4, 0.2, 0.14};
  return render(length, [&](double t) {
    double sum = 0;
    for (int i = 0; i < 5; ++i) sum += strength[i] * pipes[i].sine(hertz(midi) * ratios[i]);
    return sum * std::min(1.0, t / 0.03) * std::clamp((length - t) / 0.12, 0.0, 1.0) * 0.5;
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

Wave bell(int midi, double length) {
  return struck(hertz(midi), {0.5, 1, 1.19, 1.5, 2, 2.51, 3.01, 4.1}, length, 0.002);
}

}  // namespace synth
