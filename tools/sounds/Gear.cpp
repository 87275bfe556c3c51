#include "Recipes.h"

using namespace synth;

namespace {

Wave iron(double hertz, double length, uint32_t seed, double scrape) {
  Wave result = struck(hertz, {1, 1.81, 2.94, 4.37, 6.6}, length, 0.0003);
  for (float& each : result) each *= 0.4f;
  mix(result, noise(0.04, seed, 900, 10000, [](double t) { return strike(t, 0.0004, 0.03); }), 0, scrape);
  return result;
}

// A blow that is felt rather than heard.
Wave thud(double hertz, double length) {
  Tone tone;
  const Path fall{{0, hertz}, {length * 0.3, hertz * 0.45}, {length, hertz * 0.3}};
  return render(length, [&](double t) { return std::tanh(2.6 * tone.sine(fall.at(t)) * strike(t, 0.001, length)); });
}

Wave trapSnap() {  // the spring, then teeth on teeth
  Wave result = noise(0.05, 301, Path{{0, 900}, {0.05, 3200}}, 9000, [](double t) { return t * 14; });
  mix(result, iron(520, 0.5, 302, 1.6), 0.045, 1.3);
  mix(result, iron(760, 0.35, 303, 1.2), 0.052, 0.9);
  mix(result, thud(150, 0.18), 0.045, 0.9);
  return withRoom(driven(result, 1.4), 0.4, 0.18);
}

Wave bottle() {  // glass, and the fire that takes a breath
  Wave result;
  Random random(310);
  for (int i = 0; i < 14; ++i) {
    const double at = i < 4 ? 0.002 * i : random.range(0.01, 0.3);
    mix(result, struck(random.range(2100, 6800), {1, 2.76, 5.4}, random.range(0.05, 0.2)), at, random.range(0.1, 0.4));
  }
  mix(result, noise(0.06, 311, 2500, 14000, [](double t) { return strike(t, 0.0004, 0.05); }), 0, 0.9);
  const Path rise{{0, 200}, {0.25, 1500}, {1.1, 180}};
  mix(result, noise(1.1, 312, 60, rise, [](double t) { return t < 0.2 ? t * 5 : strike(t - 0.2, 0.001, 0.9); }), 0.03,
      2.4);
  return withRoom(result, 0.4, 0.12);
}

Wave sunburst() {  // a bell of light, then the blow
  Wave result = struck(392, {1, 1.5, 2.01, 3.02, 4.5}, 1.6, 0.004);
  for (float& each : result) each *= 0.3f;
  mix(result, thud(120, 0.9), 0, 1.5);
  const Path fire{{0, 9000}, {0.2, 3000}, {1.4, 200}};
  mix(result, noise(1.5, 330, 120, fire, [](double t) { return strike(t, 0.002, 1.2); }), 0, 1.6);
  return withRoom(driven(result, 1.4), 1.4, 0.4);
}

Wave creak() {  // a rope that lets go of its weight
  Tone tone;
  Random random(340);
  double strength = 0;
  const Path pitch{{0, 95}, {0.25, 150}, {0.5, 120}};
  Wave groan = render(0.5, [&](double t) {
    if (random.unit() < 0.004) strength = random.range(0.2, 1);
    strength *= 0.9995;
    return tone.saw(pitch.at(t)) * strength * std::sin(PI * t / 0.5);
  });
  Wave result = filtered(groan, 300, 2600);
  const Path wind{{0, 200}, {0.5, 1100}, {1.1, 260}};
  mix(result, noise(1.1, 341, 90, wind, [](double t) { return std::pow(std::sin(PI * t / 1.1), 2.0); }), 0.15, 1.6);
  return result;
}

}  // namespace

void addGear(Recipes& recipes) {
  recipes["gear/snap"] = one(trapSnap, -15);
  recipes["gear/bottle"] = one(bottle, -15);
  recipes["gear/sunburst"] = one(sunburst, -12);
  recipes["gear/rope"] = one(creak, -17);
}
