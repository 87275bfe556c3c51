#pragma once

#include <array>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Texts.h"

namespace KTV {

// What the game says to so many stars: each time the next text of their list.
class LevelHelperMessages : public engine::Asset {
 public:
  std::string GetRandomStringWithStars(int stars);
  void Initalize();  // once: each list begins somewhere else

 private:
  friend void describe(engine::Type<LevelHelperMessages>& type);
  std::vector<engine::LocalText> zeroStarStrings_, oneStarStrings_, twoStarStrings_, threeStarStrings_;
  std::array<size_t, 4> counters_{};  // by stars
  bool inited_ = false;
};

}  // namespace KTV
