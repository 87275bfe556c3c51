#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// What the status bar showed before a level: the result screen counts on from there.
class UIPreGameStatusBarData : public engine::Asset {
 public:
  // The bars' fills are parts from 0 to 1.
  void Initalize(float xp, int xpProgress, float medals, int medalsProgress, int crystals, int tokens, int gold);
  void Reset() { hasValidData_ = false; }

  bool HasValidData() const { return hasValidData_; }
  float XP() const { return xpProgressBarValue_; }
  int XPProgress() const { return xpProgress_; }
  float Medals() const { return medalsProgressBarValue_; }
  int MedalsProgress() const { return medalsProgress_; }
  int Crystals() const { return crystals_; }
  int Tokens() const { return tokens_; }
  int Gold() const { return gold_; }

 private:
  bool hasValidData_ = false;
  int xpProgress_ = 0;
  float xpProgressBarValue_ = 0;
  int medalsProgress_ = 0;
  float medalsProgressBarValue_ = 0;
  int crystals_ = 0, tokens_ = 0, gold_ = 0;
};

}  // namespace KTV
