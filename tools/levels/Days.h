#pragma once

#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "game/player/AutomaticPlayer.h"

// What many players say of their first weeks, day by day.
class Days {
 public:
  // Lives them and writes them down; read() takes them in.
  static void live(int count, uint32_t seed, KTV::AutomaticPlayer::Skill skill, FILE* out);
  void read(FILE* in);
  void print() const;

 private:
  using Numbers = std::map<std::string, std::vector<double>>;  // one of each player who had any
  double mean(int day, const std::string& name) const;
  void printWay() const;
  void printScreens() const;
  void printAccounts() const;

  int players_ = 0, last_ = 0;
  std::map<int, Numbers> days_;
  std::map<std::string, Numbers> levels_;
};
