#pragma once

#include <algorithm>

#include "engine/core/Asset.h"

namespace KTV {

// What the last level gave in stars beyond those that it had given before.
class UIStarsManager : public engine::Asset {
 public:
  void SetPreplayStars(int stars) { preplayStars_ = stars; }                               // when it begins
  void OnGameOverStars(int stars) { pendingStars_ = std::max(stars - preplayStars_, 0); }  // the best play counts
  int GetPendingStars() const { return pendingStars_; }  // not yet shown to the player
  void ClearData() { preplayStars_ = pendingStars_ = 0; }

 private:
  int preplayStars_ = 0, pendingStars_ = 0;
};

}  // namespace KTV
