#include "Synth.h"

#include <algorithm>

namespace synth {

double Path::at(double time) const {
  if (time <= points_.front().time) return points_.front().value;
  for (size_t i = 1; i < points_.size(); ++i) {
    const Point &a = points_[i - 1], &b = points_[i];
    if (time >= b.time) continue;
    const double part = (time - a.time) / (b.time - a.time);
    return a.value > 0 && b.value > 0 ? a.value * std::pow(b.value / a.value, part)
                                      : a.value + (b.value - a.value) * part;
  }
  return points_.back().value;
}

namespace {

// Rounds off the jump of a saw or square.
double edge(double phase, double width) {
  if (phase < width) {
    phase /= width;
    return phase + phase - phase * phase - 1;
  }
  if (phase > 1 - width) {
    phase = (phase - 1) / width;
    return phase * phase + phase + phase + 1;
  }
  return 0;
}

}  // namespace

double Tone::saw(double hertz) {
  const double phase = step(hertz);
  return 2 * phase - 1 - edge(phase, hertz / RATE);
}

double Tone::square(double hertz, double width) {
  const double phase = step(hertz), fall = phase - width < 0 ? phase - width + 1 : phase - width;
  return (phase < width ? 1 : -1) + edge(phase, hertz / RATE) - edge(fall, hertz / RATE);
}

Filter::Bands Filter::operator()(double in, double hertz, double narrow) {
  const double g = std::tan(PI * std::min(hertz, 0.47 * RATE) / RATE), k = 1 / narrow;
  const double high = (in - (k + g) * a_ - b_) / (1 + g * (g + k));
  const double band = a_ + g * high;
  const double low = b_ + g * band;
  a_ = band + g * high;
  b_ = low + g * band;
  return {low, band, high};
}

Wave render(double seconds, const std::function<double(double time)>& sample) {
  Wave result(static_cast<size_t>(seconds * RATE));
  for (size_t i = 0; i < result.size(); ++i) result[i] = static_cast<float>(sample(static_cast<double>(i) / RATE));
  return result;
}

void mix(Wave& into, const Wave& what, double at, double gain) {
  const auto from = static_cast<size_t>(at * RATE);
  if (into.size() < from + what.size()) into.resize(from + what.size());
  for (size_t i = 0; i < what.size(); ++i) into[from + i] += static_cast<float>(what[i] * gain);
}

Wave filtered(const Wave& in, const Path& low, const Path& high) {
  Filter bottom, top;
  size_t i = 0;
  return render(static_cast<double>(in.size()) / RATE + 0.5 / RATE, [&](double t) {
    return top(bottom(in[std::min(i++, in.size() - 1)], low.at(t)).high, high.at(t)).low;
  });
}

Wave driven(const Wave& in, double drive) {
  Wave result = in;
  for (float& each : result) each = static_cast<float>(std::tanh(each * drive) / std::tanh(drive));
  return result;
}

Wave looped(const Wave& in, double over) {
  const auto frames = static_cast<size_t>(over * RATE);
  Wave result(in.begin(), in.end() - static_cast<long>(frames));
  for (size_t i = 0; i < frames; ++i) {
    const double part = static_cast<double>(i) / static_cast<double>(frames);
    result[i] = static_cast<float>(result[i] * std::sqrt(part) + in[i + result.size()] * std::sqrt(1 - part));
  }
  return result;
}

Wave noise(double seconds, uint32_t seed, const Path& low, const Path& high,
           const std::function<double(double)>& strength) {
  Random random(seed);
  Filter bottom, top;
  return render(seconds,
                [&](double t) { return top(bottom(random.noise(), low.at(t)).high, high.at(t)).low * strength(t); });
}

Wave struck(double hertz, const std::vector<double>& ratios, double length, double attack) {
  std::vector<Tone> tones(ratios.size());
  return render(length, [&](double t) {
    double sum = 0;
    for (size_t i = 0; i < ratios.size(); ++i) {
      sum += tones[i].sine(hertz * ratios[i]) * strike(t, attack, length / std::sqrt(ratios[i])) /
             (1 + 0.6 * static_cast<double>(i));
    }
    return sum * std::min(1.0, (length - t) * 50);
  });
}

Wave plucked(double hertz, double length, double brightness, uint32_t seed) {
  Random random(seed);
  const double period = RATE / hertz;
  std::vector<double> string(static_cast<size_t>(period) + 2);
  Filter soft;
  for (double& each : string) each = soft(random.noise(), 800 + 7000 * brightness).low;
  const double loss = std::pow(0.001, 1 / (hertz * length));
  size_t head = 0;
  double last = 0, dc = 0;
  const size_t size = string.size();
  Wave result = render(length, [&](double t) {
    // Read one period back, between two samples, so that the string is in tune.
    const double back = static_cast<double>(head + 2 * size) - period + 0.5 - 0.5 * brightness;
    const auto whole = static_cast<size_t>(back);
    const double part = back - static_cast<double>(whole);
    const double now = string[whole % size] * (1 - part) + string[(whole + 1) % size] * part;
    const double damped = now * (0.5 + 0.5 * brightness) + last * (0.5 - 0.5 * brightness);
    last = now;
    string[head] = damped * loss;
    head = (head + 1) % size;
    dc += (now - dc) * 0.002;
    return (now - dc) * std::min(1.0, (length - t) * 20) * std::min(1.0, t * 1500);
  });
  double power = 0;
  const size_t heard = std::min(result.size(), static_cast<size_t>(0.3 * RATE));
  for (size_t i = 0; i < heard; ++i) power += result[i] * result[i];
  const double even = 0.12 / std::sqrt(power / heard + 1e-9);
  for (float& each : result) each *= static_cast<float>(even);
  return result;
}

Wave voice(double seconds, const Throat& throat, uint32_t seed) {
  // The first three resonances of oo, uh and ah.
  static constexpr double VOWELS[3][3] = {{330, 780, 2250}, {560, 1080, 2380}, {760, 1240, 2550}};
  static constexpr double STRENGTH[3] = {1, 0.6, 0.22};
  Random random(seed);
  Tone cords, second(0.3);
  Filter wander, formants[3], breath;
  return render(seconds, [&](double t) {
    const double shake = wander(random.noise(), 9).low * 6;
    const double pitch = throat.pitch.at(t) * (1 + 0.12 * shake);
    // Every other beat of a rough voice is weaker: an octave below shows through.
    const double rough = 1 - throat.growl * (0.5 + 0.5 * second.square(pitch / 2, 0.45));
    const double source = cords.saw(pitch) * rough + random.noise() * throat.breath;
    const double open = std::clamp(throat.open.at(t), 0.0, 1.999);
    const int vowel = static_cast<int>(open);
    const double part = open - vowel;
    double sum = 0;
    for (int i = 0; i < 3; ++i) {
      const double hertz = (VOWELS[vowel][i] * (1 - part) + VOWELS[vowel + 1][i] * part) / throat.size;
      sum += formants[i](source, hertz, 7).band / 3 * STRENGTH[i];
    }
    sum += breath(random.noise(), 2500).high * throat.breath * 0.05;
    return std::tanh(sum * 2.2) * throat.strength.at(t);
  });
}

void Stereo::add(const Wave& what, double at, double gain, double pan) {
  const double angle = (pan + 1) * PI / 4;
  mix(left, what, at, gain * std::cos(angle) * std::sqrt(2.0));
  mix(right, what, at, gain * std::sin(angle) * std::sqrt(2.0));
}

void Stereo::add(const Stereo& what, double at, double gain) {
  mix(left, what.left, at, gain);
  mix(right, what.right, at, gain);
}

Stereo room(const Stereo& in, double length, double brightness) {
  // Eight delays that feed each other.
  static constexpr std::array<size_t, 8> LENGTHS{1327, 1559, 1823, 2089, 2341, 2617, 2887, 3251};
  std::array<std::vector<double>, 8> lines;
  std::array<double, 8> damp{};
  std::array<double, 8> loss;
  for (size_t k = 0; k < 8; ++k) {
    lines[k].assign(LENGTHS[k], 0);
    loss[k] = std::pow(0.001, static_cast<double>(LENGTHS[k]) / RATE / length);
  }
  const size_t frames = std::max(in.left.size(), in.right.size()) + static_cast<size_t>(length * 0.9 * RATE);
  Stereo out{Wave(frames), Wave(frames)};
  for (size_t i = 0; i < frames; ++i) {
    const double left = i < in.left.size() ? in.left[i] : 0, right = i < in.right.size() ? in.right[i] : 0;
    std::array<double, 8> now;
    double sum = 0;
    for (size_t k = 0; k < 8; ++k) {
      const double read = lines[k][i % LENGTHS[k]];
      damp[k] += (read - damp[k]) * (0.15 + 0.8 * brightness);
      now[k] = damp[k] * loss[k];
      sum += now[k];
    }
    for (size_t k = 0; k < 8; ++k) lines[k][i % LENGTHS[k]] = now[k] - sum / 4 + (k % 2 ? right : left);
    out.left[i] = static_cast<float>((now[0] - now[2] + now[4] - now[6]) * 0.35);
    out.right[i] = static_cast<float>((now[1] - now[3] + now[5] - now[7]) * 0.35);
  }
  return out;
}

Stereo room(const Wave& in, double length, double brightness) { return room(Stereo{in, in}, length, brightness); }

Wave withRoom(const Wave& in, double length, double amount, double brightness) {
  const Stereo around = room(in, length, brightness);
  Wave result = in;
  mix(result, around.left, 0, amount * 0.7);
  mix(result, around.right, 0, amount * 0.7);
  return result;
}

}  // namespace synth
