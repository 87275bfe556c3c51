#pragma once

#include <map>
#include <string>

#include "Synth.h"

// What each file below content/sounds/ is made of. `level` is how loud it is beside the others, in decibels.
struct Recipe {
  std::function<synth::Stereo()> make;  // only the left side counts unless it is wide
  double level = -18;
  bool wide = false;
  float quality = 0.3f;
  bool loops = false;  // then its ends are left alone
};
using Recipes = std::map<std::string, Recipe>;

void addWeapons(Recipes& recipes);
void addGear(Recipes& recipes);
void addCreatures(Recipes& recipes);
void addThrown(Recipes& recipes);  // by the dead
void addHeroes(Recipes& recipes);
void addInterface(Recipes& recipes);
void addVehicles(Recipes& recipes);
void addMusic(Recipes& recipes);
void addActs(Recipes& recipes);
void addWeather(Recipes& recipes);

inline Recipe one(std::function<synth::Wave()> make, double level = -18) {
  return {[make] { return synth::Stereo{make(), {}}; }, level};
}
