#pragma once

#include "GCore/core/Types.h"

namespace kvlib::Papka::Simulation {

// What the balancing tool wants played: a level, by a player with these cards, at this difficulty.
class Job {
 public:
  explicit Job(const std::string& text);  // throws when it can't be read
  std::string getWorldId() const;
  int getLevelIndex() const;
  int getHitPercentage() const;
  float getDifficultyRatio() const;
  int getLevelVersion() const;
  void initInventory(InventoryInternal& inventory) const;

 private:
  Json data_;
};

// How the run went, or why there was none.
class JobResult {
 public:
  static constexpr const char *PREF_COMPLETED = "c", *PREF_STARS = "s", *PREF_HIT_PER = "h", *PREF_DURATION = "t",
                              *PREF_REMAINING_HEALTH = "rh", *PREF_AUTO_AIM_PERCENTAGE = "aa", *PREF_ERROR = "er";
  static constexpr size_t LONGEST_ERROR = 5000;  // with every character escaped it still fits into a frame

  JobResult(bool completed, int stars, int hitPercentage, int durationSeconds, int remainingHealth,
            int autoAimPercentage);
  explicit JobResult(const std::string& error);
  Text getError() const;
  const Json& getData() const { return data_; }

 private:
  Json data_;
};

}  // namespace kvlib::Papka::Simulation
